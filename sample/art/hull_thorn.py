"""A shell that was grown and not built: one curve runs into the next, thorns point forward."""
from shell import *

SIZE, CORNER, KEEL = (690, 400), (104, 112), 87.5
GUNS = [(278, -35), (196, -35)]


def thorn(paint):
    name, shell, bark, pale, skin, lamp = paint
    s = Shell(SIZE, CORNER, KEEL, seed=51)
    for x, y, r in ((-72, 87.5, 15), (-56, 52, 11)):
        for px, py in s.sides(x, y):
            s.ell(px + 14, py, 24, r + 3, bark, .5)
            s.ell(px, py, 5, r * .8, lamp, None, lamp=.95)
    # legs and leaves behind
    s.grown('M150 10Q80 -50 -46 -82Q-10 -40 40 0Q90 30 150 30Z', skin, .44)
    s.grown('M200 0Q140 -92 12 -104Q70 -62 100 -20Q150 20 200 20Z', shell, .52)
    s.grown('M16 -102Q130 -88 186 -24', None, .62, stroke=pale, sw=3)
    s.grown('M70 -80Q120 -54 150 -14M46 -90Q94 -66 122 -24', None, .60, stroke=bark, sw=2)
    # jaws
    s.grown('M360 10Q440 -64 560 -24Q588 6 580 56Q548 12 500 14Q440 20 400 60Z', shell, .60)
    s.grown('M500 -32Q580 -26 580 56Q560 10 520 4Z', pale, .70)
    s.grown('M372 16Q440 -46 540 -24', None, .68, stroke=pale, sw=2.4)
    # the body, ring after ring
    s.whole([(-60, 60), (-40, 20), (20, -8), (120, -26), (300, -26), (400, 0), (450, 44), (462, 87.5)], bark, .46)
    for i, (x, w, h) in enumerate(((-14, 70, 66), (58, 92, 96), (146, 104, 116), (240, 104, 118), (330, 100, 108), (410, 84, 84))):
        px, py = s.point(x, KEEL)
        d = (f'M{px - w * .42:.1f} {py - h}Q{px + w * .55:.1f} {py - h * .86:.1f} {px + w * .72:.1f} {py}Q{px + w * .55:.1f} {py + h * .86:.1f} {px - w * .42:.1f} {py + h}'
             f'Q{px - w * .1:.1f} {py} {px - w * .42:.1f} {py - h}Z')
        s.path(d, (shell, mix(shell, skin, .4))[i % 2], .56 + i * .035)
        s.path(f'M{px - w * .40:.1f} {py - h + 2}Q{px + w * .53:.1f} {py - h * .85:.1f} {px + w * .70:.1f} {py}Q{px + w * .53:.1f} {py + h * .85:.1f} {px - w * .40:.1f} {py + h - 2}',
               None, None, stroke=pale, sw=1.7, op=.65)
    # the head
    s.whole([(424, 50), (470, 52), (506, 70), (516, 87.5)], pale, .84)
    s.grown('M470 62Q486 60 494 74Q480 80 468 74Z', lamp, None, lamp=.95)
    s.grown('M508 78Q546 72 576 84Q546 86 510 86Z', pale, .80)
    s.lamps([(330, -4), (404, 14), (230, -8)], lamp, 2)
    s.clamps(GUNS, bark)
    return s.render(4, form=11, belly=1.0, fall=.22, amb=(.28, .29, .34), gloss=.4, wear=.2)
