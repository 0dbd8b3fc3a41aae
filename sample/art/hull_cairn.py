"""Slabs of stone piled around a fire: no two plates are alike, and the cracks glow."""
from shell import *

SIZE, CORNER, KEEL = (660, 426), (92, 108), 105
GUNS = [(256, -86), (160, -93)]


def cairn(paint):
    name, stone, dark, pale, ember = paint
    s = Shell(SIZE, CORNER, KEEL, seed=41)
    s.bells([(-70, 84, 18), (-58, 30, 15)], ember, '#3c3634')
    s.whole([(-52, 0), (-30, -40), (60, -74), (260, -70), (380, -30), (470, 30), (520, 64), (530, 105)], dark, .42, (40, 18))
    tone = [stone, mix(stone, pale, .35), mix(stone, dark, .35), mix(stone, pale, .15), mix(stone, dark, .18)]
    slabs = [[(-56, 4), (-34, -46), (34, -58), (40, -8), (-10, 24)], [(38, -62), (112, -86), (124, -30), (44, -6)],
             [(118, -90), (214, -88), (206, -36), (130, -30)], [(220, -88), (300, -66), (292, -20), (212, -34)],
             [(306, -64), (376, -32), (372, 16), (298, -18)], [(382, -28), (444, 10), (430, 52), (378, 18)],
             [(448, 14), (506, 56), (496, 84), (436, 56)], [(-54, 12), (-12, 30), (-16, 70), (-56, 72)],
             [(-6, 28), (42, 0), (120, -22), (124, 24), (40, 40), (-8, 66)], [(130, -22), (292, -12), (296, 26), (130, 28)],
             [(302, -8), (372, 24), (428, 60), (420, 84), (302, 34)]]
    for i, slab in enumerate(slabs):
        s.both(slab, tone[i % 5], .58 + .05 * (i % 3), (70, 40), .06)
        (x0, y0), (x1, y1), (x2, y2) = slab[0], slab[1], slab[2]
        s.both([(x0 + 3, y0 + 2), (x1, y1 + 2), (x1 * .9 + x2 * .1, y1 * .9 + y2 * .1 + 4), (x0 * .9 + x2 * .1 + 3, y0 * .9 + y2 * .1 + 4)], mix(tone[i % 5], pale, .35), None, op=.6)
    # the back: three great stones
    for x0, x1, w in ((-4, 128, 34), (136, 300, 42), (308, 426, 32)):
        s.whole([(x0, KEEL - w * .7), (x0 + 16, KEEL - w), (x1 - 18, KEEL - w * .92), (x1, KEEL - w * .5), (x1, KEEL)], mix(stone, pale, .12), .70, (60, 30), .06)
        s.whole([(x0 + 26, KEEL - w * .5), (x1 - 34, KEEL - w * .46), (x1 - 24, KEEL)], mix(stone, dark, .3), .62)
        for i in range(3):
            x = x0 + 36 + i * (x1 - x0 - 80) / 2
            s.whole([(x, KEEL - w * .34), (x + 7, KEEL - w * .34), (x + 7, KEEL)], ember, None, lamp=.85)
    # fire in the cracks
    for d in ((40, -58, 44, -8, 36, 12), (214, -86, 208, -36, 130, -26), (302, -62, 296, -18, 372, 18), (380, -26, 376, 18, 434, 56), (-10, 28, -12, 66)):
        pts = list(zip(d[::2], d[1::2]))
        for a, b in zip(pts, pts[1:]):
            for p, q in ((a, b), (s.across(*a), s.across(*b))):
                (x0, y0), (x1, y1) = s.point(*p), s.point(*q)
                s.path(f'M{x0} {y0}Q{(x0 + x1) / 2 + 3} {(y0 + y1) / 2 - 2} {x1} {y1}', None, None, stroke=ember, sw=1.5, lamp=.8)
    # the bow: a split stone with a window
    s.whole([(470, 62), (520, 66), (556, 92), (560, 105)], pale, .74, (40, 24), .06)
    s.whole([(476, 84), (508, 88), (522, 105)], '#2a1512', .66)
    s.whole([(482, 91), (504, 94), (513, 105)], ember, None, lamp=.75)
    s.clamps(GUNS, '#3c3634')
    x, y = s.point(250, 8)
    s.text(x, y, name, 10, pale, .55)
    return s.render(4, form=10, belly=1.0, fall=.26, amb=(.27, .28, .34), gloss=.08, wear=.7, grain=.06)
