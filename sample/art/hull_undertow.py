"""A drop with a long tail: soft shells that lap over each other, pearls along the seam."""
from shell import *

SIZE, CORNER, KEEL = (676, 418), (92, 104), 105
GUNS = [(344, -89), (244, -72)]


def undertow(paint):
    name, flesh, deep, pale, pearl = paint
    s = Shell(SIZE, CORNER, KEEL, seed=61)
    # tail fins and the veil behind
    s.grown('M70 40Q-10 -10 -84 -56Q-64 10 -34 50Q10 84 80 84Z', deep, .42)
    s.grown('M170 20Q70 -30 -30 -74Q0 -20 50 20Q110 60 170 60Z', flesh, .48)
    s.grown('M-22 -68Q70 -26 160 26', None, .56, stroke=pale, sw=2.4, op=.8)
    s.bells([(-70, 105, 15), (-54, 82, 8)], pearl, mix(deep, '#26313b', .5))
    # the drop
    s.grown('M-50 105Q-46 48 30 30Q120 8 196 -36Q280 -90 392 -74Q520 -50 552 105Z', deep, .46)
    s.grown('M130 26Q200 -20 224 -50Q300 -92 396 -72Q486 -54 524 6Q440 -20 360 -16Q220 -6 130 26Z', flesh, .62)
    s.grown('M224 -50Q300 -92 396 -72Q446 -62 480 -40Q400 -60 330 -54Q270 -48 224 -50Z', pale, .72)
    s.grown('M-44 92Q-30 46 50 34Q140 20 220 -8Q320 -20 430 -4Q500 10 530 60Q460 30 400 30Q300 30 230 48Q120 78 -44 92Z', mix(flesh, deep, .35), .58)
    for i, (x, w, h) in enumerate(((30, 66, 34), (110, 80, 44), (206, 90, 56), (310, 96, 64), (410, 88, 58))):
        px, py = s.point(x, KEEL)
        s.path(f'M{px - w * .5:.1f} {py - h}Q{px + w * .5:.1f} {py - h * .9:.1f} {px + w * .66:.1f} {py}Q{px + w * .5:.1f} {py + h * .9:.1f} {px - w * .5:.1f} {py + h}'
               f'Q{px - w * .2:.1f} {py} {px - w * .5:.1f} {py - h}Z', (flesh, mix(flesh, deep, .3))[i % 2], .60 + i * .03)
        s.path(f'M{px - w * .46:.1f} {py - h + 2}Q{px + w * .48:.1f} {py - h * .88:.1f} {px + w * .64:.1f} {py}Q{px + w * .48:.1f} {py + h * .88:.1f} {px - w * .46:.1f} {py + h - 2}',
               None, None, stroke=pale, sw=1.4, op=.55)
        s.circ(px + w * .2, py, 7, mix(deep, '#000000', .2), .70)
        s.circ(px + w * .2, py, 4.6, pearl, None, lamp=.9)
    # spots, and two eyes on stalks at the bow
    for x, y, r in ((300, -50, 7), (340, -30, 5), (262, -26, 5), (420, -44, 6), (452, -14, 4), (380, 2, 4), (200, 14, 4), (-4, 74, 4)):
        for px, py in s.sides(x, y):
            s.ell(px, py, r * 1.3, r, mix(deep, flesh, .3), None, op=.75)
    s.grown('M500 40Q540 30 560 44Q562 58 540 58Q520 62 500 62Z', pale, .78)
    for px, py in s.sides(552, 50):
        s.circ(px, py, 9, '#f2eefa', .86)
        s.circ(px + 2, py, 5, '#2a1636', .8)
        s.circ(px + 3.4, py - 2, 1.6, '#ffffff', None, lamp=1)
    s.lamps([(150, 30), (500, 10), (60, 56), (236, -36)], pearl, 1.7)
    s.clamps(GUNS, mix(deep, '#26313b', .5))
    return s.render(4, form=15, belly=1.0, fall=.24, amb=(.28, .28, .38), gloss=.45, wear=.15)
