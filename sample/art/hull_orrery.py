"""A wheel around a drum, put together from modules that can all be swapped: white shells on a dark frame."""
from shell import *

SIZE, CORNER, KEEL = (640, 416), (100, 103), 105
GUNS = [(262, -86), (166, -90)]
HUB = (205, 105)


def orrery(paint):
    name, white, grey, frame, band, lamp = paint
    s = Shell(SIZE, CORNER, KEEL, seed=21)
    s.bells([(-66, 105, 17), (-58, 62, 12)], '#bff1ff')
    # the wheel: a dark rim, white modules clipped onto it
    s.both(arc(*HUB, 160, 176, 178, 362, 40), frame, .40)
    for a in (250, 292):
        c, q = math.cos(math.radians(a)), math.sin(math.radians(a))
        s.both([(HUB[0] + c * 90 - q * 7, HUB[1] + q * 90 + c * 7), (HUB[0] + c * 166 - q * 7, HUB[1] + q * 166 + c * 7),
                (HUB[0] + c * 166 + q * 7, HUB[1] + q * 166 - c * 7), (HUB[0] + c * 90 + q * 7, HUB[1] + q * 90 - c * 7)], grey, .46)
    for a0, a1, colour in ((196, 222, grey), (226, 256, white), (260, 285, white), (289, 318, white), (322, 346, grey)):
        s.both(arc(*HUB, 150, 188, a0, a1), colour, .62, (34, 20), .05)
        s.both(arc(*HUB, 150, 188, (a0 + a1) / 2 - 1.2, (a0 + a1) / 2 + 1.2), band, .70)
        s.both(arc(*HUB, 163, 175, a0 + 4, a1 - 4), mix(colour, '#ffffff', .25), .70)
    # the drum
    s.whole([(-44, 72), (-20, 52), (22, 44), (56, 14), (112, -18), (300, -18), (362, 14), (398, 44), (440, 56), (470, 78), (476, 105)], frame, .50, (38, 12))
    for x0, x1, y in ((-14, 64, 30), (72, 134, -6), (142, 276, -14), (284, 346, -6), (354, 428, 30)):
        lift = 14 if x0 in (72, 354, -14, 284) else 0
        s.both([(x0, y + (lift if x0 in (72, -14) else 0)), (x1, y + (lift if x0 in (284, 354) else 0)), (x1, 64), (x0, 64)], white, .62, (30, 16), .05)
        s.both([(x0, 58), (x1, 58), (x1, 62), (x0, 62)], band, .68)
    s.spine(-6, 430, 78, grey, .66, band=band)
    for x in (105, 205, 305):
        px, py = s.point(x, KEEL)
        s.circ(px, py, 21, white, .80)
        s.circ(px, py, 15, frame, .66)
        s.circ(px, py, 8, lamp, None, lamp=.95)
        s.circ(px, py, 3.4, '#ffffff', None, lamp=1)
    # the bow module with its round window
    s.whole([(432, 70), (478, 74), (500, 90), (504, 105)], white, .72, (30, 14), .05)
    px, py = s.point(474, KEEL)
    s.ell(px, py, 17, 18, '#12303a', .78)
    s.path(f'M{px - 11} {py - 3}A12 13 0 0 1 {px + 11} {py - 3}Q{px} {py - 8} {px - 11} {py - 3}Z', '#8fe6f2', None, op=.9)
    s.vents([(200, -2), (104, 22), (310, 22)], 24, 7)
    s.lamps([(20, 36), (392, 40), (205, -72), (120, -44), (300, -36)], lamp, 1.6)
    s.clamps(GUNS)
    x, y = s.point(209, 49)
    s.text(x, y, name, 9, frame, .9)
    return s.render(4, form=9, belly=.7, fall=.24, amb=(.28, .32, .40))
