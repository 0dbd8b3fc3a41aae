"""The Assembly: plain modules on a frame, white shells, every part can be swapped."""
from rooms import Plan
from shell import *

PICKET = Frame((360, 350), (75, 84), 105, Plan('''
    ..PP..
    WWSSDD
    WWSSDD
    .OEEN.
    .OEEN.''', [(0, 1, 'left'), (5, 1, 'right')]), [(34, 26), (176, 26), (-12, 32), (222, 32)])
SENTRY = Frame((320, 372), (90, 96), 70, Plan('''
    .WW.
    .WW.
    PSSD
    PSSD
    .EE.
    .EE.'''), [(8, 48), (132, 48), (-26, 62), (166, 62)])
LIT = dict(form=7, belly=.7, fall=.2, amb=(.28, .31, .38))


def module(s, x, y, w, h, shell, band, lamp, seed=0):
    """A box with cut corners that is clipped onto the frame, a band and a row of lamps."""
    s.both([(x, y + 8), (x + 8, y), (x + w - 8, y), (x + w, y + 8), (x + w, y + h - 8), (x + w - 8, y + h), (x + 8, y + h), (x, y + h - 8)], shell, .62, (26, 18), .05)
    s.both([(x, y + h * .42), (x + w, y + h * .42), (x + w, y + h * .42 + 4), (x, y + h * .42 + 4)], band, .70)
    for i in range(2):
        for px, py in s.sides(x + w / 2, y + h * .64 + i * 7):
            s.rect(px - 5, py, 10, 3, lamp, None, r=1, lamp=.9)


def picket(paint):
    shell, grey, frame, band, lamp = paint
    s = Shell(PICKET.size, PICKET.corner, PICKET.keel, True, seed=5)
    s.bells([(105, 204, 16), (66, 196, 11)], '#9fefff', grey)
    s.whole([(105, -30), (70, -24), (58, 20), (-30, 24), (-34, 118), (20, 124), (26, 186), (105, 192)], frame, .44, (30, 16))
    for y in (40, 92):
        s.both([(-60, y), (0, y), (0, y + 9), (-60, y + 9)], grey, .40)
    module(s, -66, 18, 34, 62, shell, band, lamp)
    module(s, -58, 90, 28, 46, grey, band, lamp)
    module(s, -8, 130, 26, 56, shell, band, lamp)
    s.both([(-56, 18), (-52, -18), (-46, -18), (-42, 18)], grey, .52)
    s.whole([(105, -62), (84, -48), (62, -30), (60, -4), (105, -4)], shell, .70, (26, 16), .05)
    s.whole([(66, -16), (66, -11), (105, -11), (105, -16)], band, .76)
    x, y = s.point(105, -36)
    s.circ(x, y, 12, frame, .78)
    s.circ(x, y, 7, lamp, None, lamp=.95)
    s.circ(x, y, 3, '#ffffff', None, lamp=1)
    s.deck(PICKET.plan, '#3a444c', grey)
    return s.render(4, **LIT)


def sentry(paint):
    shell, grey, frame, band, lamp = paint
    s = Shell(SENTRY.size, SENTRY.corner, SENTRY.keel, True, seed=6)
    s.bells([(70, 238, 17), (38, 224, 10)], '#ffb0a0', grey)
    s.whole([(70, -70), (52, -44), (22, -8), (20, 58), (-14, 64), (-18, 150), (24, 158), (28, 218), (70, 226)], frame, .44, (30, 16))
    s.both([(-14, 70), (-52, 50), (-64, 8), (-60, -40), (-46, 10), (-14, 36), (14, 40), (16, 66)], shell, .60, (34, 20), .05)
    s.both([(-64, 8), (-60, -40), (-54, -16), (-52, 12)], band, .68)
    s.both([(-18, 84), (-56, 96), (-66, 150), (-44, 190), (-30, 150), (-16, 144)], grey, .58, (30, 20))
    s.both([(-66, 150), (-44, 190), (-54, 210), (-74, 176)], shell, .64)
    module(s, -2, 160, 28, 52, shell, band, lamp)
    s.whole([(70, -88), (60, -58), (42, -30), (30, -6), (70, -6)], shell, .70, (24, 18), .05)
    x, y = s.point(70, -38)
    s.rect(x - 13, y - 5, 26, 10, frame, .78, r=3)
    s.rect(x - 10, y - 2.4, 20, 4.8, lamp, None, r=2, lamp=.95)
    s.lamps([(-58, -10), (-56, 170)], lamp, 1.7)
    s.deck(SENTRY.plan, '#3a444c', grey)
    return s.render(4, **LIT)
