"""Crystal that grew around a crew: facets, never a curve, and a light deep inside."""
from shell import *

SIZE, CORNER, KEEL = (680, 396), (92, 93), 105
GUNS = [(276, -72), (160, -84)]


def prism(paint):
    name, ice, deep, pale, glow = paint
    s = Shell(SIZE, CORNER, KEEL, seed=81)
    s.bells([(-66, 105, 16), (-54, 66, 11)], glow, mix(deep, '#26313b', .5))

    def shard(a, b, c, d, z):
        """A long crystal: root a, shoulder b, tip c, shoulder d; two facets, the upper one lighter."""
        ridge = ((a[0] * .55 + b[0] * .2 + d[0] * .25), (a[1] * .55 + b[1] * .2 + d[1] * .25))
        s.both([a, b, c, ridge], pale, z, op=.96)
        s.both([a, ridge, c, d], ice, z - .06)
        for (x0, y0), (x1, y1) in zip(s.sides(*ridge), s.sides(*c)):
            s.path(f'M{x0} {y0}L{x1} {y1}', None, None, stroke='#ffffff', sw=1.1, op=.65)
    shard((70, 40), (20, -30), (-70, -58), (-14, 30), .50)
    shard((130, 20), (70, -66), (-14, -90), (50, 0), .56)
    shard((330, 20), (380, -56), (486, -68), (420, 10), .54)
    s.whole([(-46, 70), (-20, 34), (70, 0), (130, -34), (290, -34), (360, -2), (440, 34), (486, 74), (500, 105)], deep, .48)
    facets = [((-46, 70), (-20, 34), (60, 4), (40, 60), (0, 84)), ((60, 4), (130, -34), (150, 30), (40, 60)), ((130, -64), (210, -78), (230, -10), (150, 30), (118, -20)),
              ((210, -78), (300, -62), (312, -18), (280, 32), (230, -10)), ((312, -18), (360, -2), (380, 46), (280, 32)), ((360, -2), (440, 34), (420, 66), (380, 46)),
              ((440, 34), (486, 74), (470, 90), (420, 66))]
    tones = (ice, pale, mix(ice, deep, .35), ice, mix(ice, pale, .5), mix(ice, deep, .25), pale)
    for i, f in enumerate(facets):
        s.both(list(f), tones[i], .60 + .035 * (i % 4))
        for (x0, y0), (x1, y1) in zip(s.sides(*f[0]), s.sides(*f[1])):
            s.path(f'M{x0} {y0}L{x1} {y1}', None, None, stroke='#ffffff', sw=1.2, op=.7)
    # the back: a row of cut stones over the light
    s.whole([(0, 84), (150, 30), (280, 32), (420, 66), (470, 92), (474, 105)], mix(deep, '#0a1420', .35), .54)
    for i, (x, w, h) in enumerate(((60, 80, 24), (156, 96, 40), (262, 100, 42), (364, 84, 30))):
        s.whole([(x - w / 2, KEEL), (x - w * .22, KEEL - h), (x + w * .24, KEEL - h), (x + w / 2, KEEL)], (ice, pale)[i % 2], .72)
        s.plate([(x - w * .22, KEEL - h), (x + w * .24, KEEL - h), (x + w * .12, KEEL - h * .4), (x - w * .12, KEEL - h * .4)], mix(pale, '#ffffff', .4), .78)
        s.whole([(x - w * .16, KEEL), (x - w * .08, KEEL - h * .34), (x + w * .08, KEEL - h * .34), (x + w * .16, KEEL)], glow, None, lamp=.85)
    # the bow: one long shard
    s.whole([(464, 78), (500, 76), (566, 100), (574, 105)], pale, .74)
    s.plate([(466, 105), (500, 94), (574, 105), (500, 118)], ice, .80)
    s.whole([(478, 98), (498, 96), (512, 105)], glow, None, lamp=.8)
    s.lamps([(-10, 40), (420, 40), (222, -64), (100, -10)], glow, 1.7)
    s.clamps(GUNS, mix(deep, '#26313b', .4))
    return s.render(4, form=6, belly=.5, fall=.22, amb=(.32, .35, .45), gloss=.5, wear=.3, bevel=.4)
