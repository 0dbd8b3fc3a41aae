"""Ships of the peoples who belong to no fleet: stone, crystal, veils, lanterns and bells."""
from rooms import Plan
from shell import *

BOULDER = Frame((372, 360), (81, 92), 105, Plan('''
    ..PP..
    WWSSMM
    WWSSMM
    OOEEDD
    .NEEG.''', [(0, 1, 'left'), (5, 1, 'right')]), [(8, 6), (202, 6), (-28, 28), (238, 28)])
SPLINTER = Frame((336, 384), (98, 96), 70, Plan('''
    .PP.
    .WW.
    OSSM
    OSSM
    .EE.
    .DD.''', [(0, 2, 'left'), (3, 2, 'right')]), [(10, 36), (130, 36), (-12, 76), (152, 76)])
VEIL = Frame((352, 372), (71, 84), 105, Plan('''
    ..PP..
    .WWMM.
    .WWMM.
    IISSOO
    IISSOO
    ..EE..''', [(0, 3, 'left'), (5, 3, 'right')]), [(22, -38), (188, -38), (-20, 12), (230, 12)])
LANTERN = Frame((336, 380), (98, 92), 70, Plan('''
    .PP.
    WSSO
    WSSO
    MEED
    MEED
    .11.''', [(0, 1, 'left'), (3, 1, 'right')]), [(-2, 36), (142, 36), (-24, 66), (164, 66)])
GONG = Frame((356, 364), (73, 96), 105, Plan('''
    ..PP..
    .WWSS.
    .WWSS.
    HHEETT
    HHEETT
    .NDDG.''', [(0, 3, 'left'), (5, 3, 'right')]), [(46, 30), (164, 30), (14, 92), (196, 92)])


def boulder(paint):
    stone, dark, pale, ember = paint
    s = Shell(BOULDER.size, BOULDER.corner, BOULDER.keel, True, seed=12)
    s.bells([(82, 214, 15), (36, 206, 13)], ember, '#3c3634')
    s.whole([(105, -56), (52, -34), (14, 4), (-36, 24), (-50, 90), (-40, 168), (8, 196), (105, 204)], dark, .44, (40, 24))
    slabs = [[(98, -76), (58, -58), (34, -14), (60, 0), (100, -6)], [(50, -46), (2, -20), (-14, 12), (28, 26), (54, 4)], [(-22, 8), (-58, 26), (-70, 74), (-18, 78), (-8, 26)],
             [(-72, 80), (-66, 134), (-16, 142), (-16, 84)], [(-62, 140), (-36, 186), (6, 200), (4, 148)], [(6, 168), (12, 208), (56, 212), (60, 180)]]
    for i, slab in enumerate(slabs):
        s.both(slab, (stone, mix(stone, pale, .3), mix(stone, dark, .3))[i % 3], .58 + .05 * (i % 3), (60, 34), .06)
    for a, b in (((54, -50), (32, -10)), ((-16, 10), (-14, 80)), ((-68, 80), (-18, 82)), ((-58, 138), (2, 146))):
        for (x0, y0), (x1, y1) in zip(s.sides(*a), s.sides(*b)):
            s.path(f'M{x0} {y0}Q{(x0 + x1) / 2 + 2} {(y0 + y1) / 2 + 2} {x1} {y1}', None, None, stroke=ember, sw=1.7, lamp=.85)
    s.whole([(92, -36), (90, -22), (105, -22), (105, -36)], ember, None, lamp=.85)
    s.deck(BOULDER.plan, '#3a302c', mix(stone, pale, .2))
    return s.render(4, form=10, belly=1.0, fall=.24, amb=(.27, .28, .34), gloss=.08, wear=.7, grain=.06)


def splinter(paint):
    ice, deep, pale, glow = paint
    s = Shell(SPLINTER.size, SPLINTER.corner, SPLINTER.keel, True, seed=13)
    s.bells([(70, 234, 15), (40, 222, 11)], glow, mix(deep, '#26313b', .5))

    def shard(a, b, c, d, z):
        ridge = (a[0] * .5 + b[0] * .25 + d[0] * .25, a[1] * .5 + b[1] * .25 + d[1] * .25)
        s.both([a, b, c, ridge], pale, z)
        s.both([a, ridge, c, d], ice, z - .05)
        for (x0, y0), (x1, y1) in zip(s.sides(*ridge), s.sides(*c)):
            s.path(f'M{x0} {y0}L{x1} {y1}', None, None, stroke='#ffffff', sw=1.1, op=.65)
    shard((10, 150), (-34, 150), (-78, 246), (0, 196), .46)
    shard((10, 110), (-40, 84), (-88, 130), (-16, 160), .50)
    shard((20, 80), (-26, 40), (-64, -56), (20, 20), .56)
    s.whole([(70, -60), (40, -20), (20, 30), (-12, 64), (-20, 142), (20, 156), (24, 214), (70, 222)], deep, .48)
    facets = [((70, -84), (46, -36), (30, 0), (70, -10)), ((46, -36), (24, 4), (16, 44), (34, 30), (30, 0)), ((16, 44), (-16, 62), (-28, 104), (-4, 96), (2, 64), (34, 62)),
              ((-28, 104), (-20, 150), (2, 146), (-4, 96)), ((-20, 150), (16, 170), (20, 220), (36, 216), (32, 146))]
    for i, f in enumerate(facets):
        s.both(list(f), (pale, ice, mix(ice, pale, .4), mix(ice, deep, .25), ice)[i], .62 + .03 * (i % 3))
        for (x0, y0), (x1, y1) in zip(s.sides(*f[0]), s.sides(*f[1])):
            s.path(f'M{x0} {y0}L{x1} {y1}', None, None, stroke='#ffffff', sw=1.2, op=.7)
    s.whole([(64, -40), (62, -24), (70, -20), (70, -46)], glow, None, lamp=.9)
    s.deck(SPLINTER.plan, mix(deep, '#0a1420', .45), pale)
    return s.render(4, form=6, belly=.5, fall=.22, amb=(.32, .35, .45), gloss=.5, wear=.3, bevel=.4)


def veil(paint):
    flesh, deep, pale, pearl = paint
    s = Shell(VEIL.size, VEIL.corner, VEIL.keel, True, seed=14)
    for x, bend in ((20, -46), (54, -10), (84, 14)):   # trailing arms
        s.grown(f'M{x - 14} 190Q{x - 26 + bend * .3} 226 {x + bend * .6} 272Q{x + 6} 236 {x + 16} 196Z', deep if x != 54 else flesh, .44)
    s.bells([(105, 222, 13)], pearl, mix(deep, '#26313b', .5))
    s.grown('M105 -64Q30 -60 -8 6Q-56 40 -58 112Q-50 190 30 206Q80 214 105 212Z', deep, .48)
    s.grown('M96 -72Q20 -66 -18 8Q-66 44 -60 120Q-56 150 -40 170Q-40 110 -10 60Q16 4 96 -20Z', flesh, .62)
    s.grown('M96 -74Q30 -70 -6 -12Q20 -40 96 -50Z', pale, .74)
    s.grown('M-58 96Q-64 150 -34 178Q-10 200 30 206Q-16 176 -24 128Z', mix(flesh, deep, .35), .60)
    s.grown('M-48 60Q-74 70 -70 20Q-62 40 -36 34Z', pale, .56)
    for x, y, r in ((30, -36, 6), (4, -4, 5), (-30, 40, 6), (-44, 84, 5), (-46, 126, 4), (60, -50, 4)):
        for px, py in s.sides(x, y):
            s.ell(px, py, r, r * 1.2, mix(deep, flesh, .3), None, op=.75)
    for px, py in s.sides(78, -46):
        s.circ(px, py, 10, '#f2eefa', .86)
        s.circ(px, py - 2.4, 5.4, '#2a1636', .8)
        s.circ(px - 1.6, py - 4, 1.7, '#ffffff', None, lamp=1)
    s.lamps([(-50, 106), (-20, 186), (-20, 22)], pearl, 1.8)
    s.deck(VEIL.plan, mix(deep, '#0a1420', .35), pale)
    return s.render(4, form=13, belly=1.0, fall=.22, amb=(.28, .28, .38), gloss=.45, wear=.15)


def lantern(paint):
    shell, deep, brass, glow = paint
    s = Shell(LANTERN.size, LANTERN.corner, LANTERN.keel, True, seed=15)
    s.bells([(70, 232, 15), (36, 220, 10)], glow, '#3b4a44')
    s.both([(0, 50), (-50, 16), (-72, -36), (-40, -16), (10, 20)], deep, .46, (30, 12))
    s.both([(-50, 16), (-72, -36), (-56, -26), (-36, 10)], shell, .58)
    s.both([(0, 160), (-56, 190), (-80, 250), (-40, 226), (14, 190)], deep, .46, (30, 12))
    s.both([(-56, 190), (-80, 250), (-62, 238), (-40, 200)], shell, .58)
    for a, b in (((-58, -22), (0, 34)), ((-46, -16), (8, 30)), ((-64, 234), (4, 178)), ((-50, 228), (12, 186))):
        for (x0, y0), (x1, y1) in zip(s.sides(*a), s.sides(*b)):
            s.path(f'M{x0} {y0}L{x1} {y1}', None, None, stroke=glow, sw=1.5, lamp=.75)
    s.whole([(70, -52), (34, -24), (12, 14), (-22, 40), (-30, 110), (-20, 176), (16, 212), (70, 222)], deep, .48, (30, 14))
    s.both([(6, 24), (-26, 46), (-34, 106), (-6, 106), (-6, 34)], shell, .62, (24, 16), .05)
    s.both([(-34, 114), (-24, 174), (8, 200), (28, 206), (28, 184), (-6, 176), (-6, 114)], shell, .62, (24, 16), .05)
    s.whole([(70, -64), (48, -44), (26, -12), (26, -4), (70, -4)], shell, .66, (26, 16), .05)
    s.whole([(58, -46), (50, -20), (70, -20), (70, -54)], glow, None, lamp=.85)
    for y in (-8, 110):
        reach = 46 if y < 0 else 112
        s.whole([(70 - reach, y), (70 - reach, y + 6), (70, y + 6), (70, y)], brass, .78)
    s.whole([(70, -82), (66, -66), (62, -58), (70, -56)], brass, .84)
    s.lamps([(-66, -28), (-74, 242), (-20, 150)], glow, 1.7)
    s.deck(LANTERN.plan, '#1c2f26', brass)
    return s.render(4, form=10, belly=.75, fall=.24, amb=(.27, .32, .36))


def gong(paint):
    iron, dark, pale, rust, lamp = paint
    s = Shell(GONG.size, GONG.corner, GONG.keel, True, seed=16)
    s.bells([(105, 236, 14), (64, 234, 13), (24, 228, 11)], lamp, '#34383c')
    s.whole([(105, -30), (70, -22), (36, 6), (10, 60), (-22, 130), (-44, 190), (-40, 216), (105, 222)], dark, .46, (30, 20))
    for i, (y, top, foot) in enumerate(((-20, 72, 44), (16, 42, 22), (52, 20, 4), (88, 2, -14), (124, -16, -32), (160, -34, -48))):
        s.whole([(top, y), (foot, y + 32), (105, y + 32), (105, y)], iron if i % 2 else mix(iron, dark, .3), .60, (26, 40), .07)
        s.whole([(foot - 3, y + 32), (foot - 4, y + 37), (105, y + 37), (105, y + 32)], pale, .72)
    s.whole([(-52, 196), (-58, 214), (-44, 226), (105, 226), (105, 200)], iron, .74, (30, 14), .06)
    s.both([(-50, 204), (0, 204), (0, 210), (-54, 210)], rust, .80)
    x, y = s.point(105, -50)
    s.path(f'M{x - 36} {y}A36 36 0 1 1 {x + 36} {y}A36 36 0 1 1 {x - 36} {y}ZM{x - 21} {y}A21 21 0 1 0 {x + 21} {y}A21 21 0 1 0 {x - 21} {y}Z', iron, .68, extra='fill-rule="evenodd"')
    for a in range(15, 375, 45):
        s.circ(x + math.cos(math.radians(a)) * 28.5, y + math.sin(math.radians(a)) * 28.5, 2.8, pale, .78)
    s.circ(x, y, 9, dark, .6)
    s.circ(x, y, 6, lamp, None, lamp=.95)
    s.whole([(103, -41), (103, -22), (105, -22), (105, -41)], pale, .6)
    s.lamps([(-36, 184), (24, 44), (-2, 112)], lamp, 1.7)
    s.deck(GONG.plan, '#2a2e31', rust)
    return s.render(4, form=9, belly=.8, fall=.26, amb=(.26, .30, .36), wear=.8, grain=.05)
