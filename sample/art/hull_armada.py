"""The Old Armada: tall and strictly symmetrical, like buildings; midnight plates, gold ribs, cold red windows."""
from rooms import Plan
from shell import *

WARDEN = Frame((330, 390), (95, 84), 70, Plan('''
    .PP.
    .WW.
    .WW.
    OSSM
    OSSM
    NEED
    .11.''', [(0, 3, 'left'), (3, 3, 'right')]), [(12, 34), (128, 34), (-20, 92), (160, 92)])
REGENT = Frame((392, 402), (91, 86), 105, Plan('''
    ..PP..
    ..WW..
    .OWWM.
    .OSSM.
    DDSSTT
    DDEETT
    .NEEG.''', [(0, 4, 'left'), (5, 4, 'right')]), [(40, 30), (170, 30), (4, 72), (206, 72)])
LIT = dict(form=12, belly=.7, fall=.25, amb=(.27, .29, .40))


def windows(s, x, y, n, step=16, red='#ff4d5e'):
    """A column of cold windows on each side."""
    for i in range(n):
        for px, py in s.sides(x, y + i * step):
            s.rect(px - 1.7, py, 3.4, 8, red, None, r=1, lamp=.9)


def spire(s, top, foot, tone, pale, gold):
    c = s.keel
    s.whole([(c, top), (c - 8, top + 34), (c - 18, foot - 20), (c - 34, foot), (c, foot + 4)], tone, .72, (30, 26), .08)
    s.whole([(c, top - 12), (c - 5, top + 24), (c - 9, foot - 10), (c, foot - 6)], pale, .82)
    s.whole([(c, top - 14), (c - 5, top + 18), (c - 6, top + 34), (c, top + 38)], gold, .90)


def warden(paint):
    night, mid, pale, gold, red = paint
    s = Shell(WARDEN.size, WARDEN.corner, WARDEN.keel, True, seed=9)
    s.bells([(70, 268, 15), (34, 258, 11)], '#ff8d9a', '#3b3f55')
    s.whole([(70, -40), (40, -16), (22, 24), (-22, 92), (-34, 170), (-20, 214), (14, 236), (20, 254), (70, 258)], night, .46, (34, 30))
    s.both([(8, 52), (-38, 100), (-66, 170), (-76, 240), (-54, 216), (-36, 200), (-26, 106)], mid, .58, (30, 34))
    s.both([(-66, 170), (-76, 240), (-84, 276), (-88, 214)], gold, .64)
    s.both([(-24, 206), (-44, 250), (-30, 280), (-12, 256), (12, 244)], mid, .56, (30, 30))
    for i in range(4):
        s.both([(-28 - i * 3, 112 + i * 24), (-58 - i * 5, 134 + i * 22), (-59 - i * 5, 139 + i * 22), (-28 - i * 3, 118 + i * 24)], gold, .74)
    s.both([(26, 0), (4, 30), (0, 58), (22, 50)], pale, .66)
    spire(s, -56, 0, mid, pale, gold)
    windows(s, 10, 20, 2, 14, red)
    windows(s, -8, 216, 2, 14, red)
    s.deck(WARDEN.plan, '#242840', gold)
    return s.render(4, **LIT)


def regent(paint):
    night, mid, pale, gold, red = paint
    s = Shell(REGENT.size, REGENT.corner, REGENT.keel, True, seed=10)
    s.bells([(105, 278, 17), (62, 268, 13), (24, 252, 10)], '#ff8d9a', '#3b3f55')
    s.whole([(105, -40), (74, -16), (58, 20), (22, 60), (-14, 128), (-26, 200), (-8, 236), (26, 252), (105, 264)], night, .46, (36, 32))
    s.both([(50, 36), (6, 66), (-40, 130), (-66, 206), (-70, 262), (-44, 236), (-28, 214), (-14, 130), (24, 72)], mid, .58, (34, 38))
    s.both([(-66, 206), (-70, 262), (-74, 300), (-86, 250)], gold, .64)
    s.both([(20, 60), (-26, 60), (-62, 96), (-80, 150), (-82, 90), (-58, 40), (-30, 6), (-18, 40), (30, 44)], night, .60, (34, 30))
    s.both([(-30, 6), (-58, 40), (-68, 66), (-52, 10), (-34, -30)], gold, .70)
    for i in range(5):
        s.both([(-18 - i * 3, 136 + i * 22), (-48 - i * 4, 156 + i * 20), (-49 - i * 4, 161 + i * 20), (-18 - i * 3, 142 + i * 22)], gold, .76)
    s.both([(64, -2), (38, 30), (34, 62), (60, 50)], pale, .66)
    spire(s, -58, 0, mid, pale, gold)
    windows(s, 46, 22, 2, 14, red)
    windows(s, -40, 70, 3, 15, red)
    windows(s, 8, 246, 1, 14, red)
    s.deck(REGENT.plan, '#242840', gold)
    return s.render(4, **LIT)
