"""The long hull with the forked bow."""
from plating import *
from shell import *

SIZE, CORNER, KEEL = (706, 394), (104, 92), 105
GUNS = [(260, -81), (174, -81)]


def lumen(paint):
    """Deep enamel, ivory guards, brass lamps; long lines, cut corners, a forked bow."""
    ox, oy, W, H = 104, 92, 706, 394
    c = oy + 105
    p = Shell(SIZE, CORNER, KEEL, seed=7)
    name, number, hull, hull2, ivory, brass = paint
    dark = '#303e4b'

    def up(pts):
        return shift(pts, ox, oy)

    def both(pts, fill, z, **k):
        q = up(pts)
        p.poly(q, fill, z, **k)
        p.poly(flip(q, c), fill, z, **k)
        return q, flip(q, c)

    # engines: three bells at the stern
    for y, r in ((105, 25), (47, 15), (163, 15)):
        yy = oy + y
        p.poly([(ox - 78, yy - r), (ox - 30, yy - r * .8), (ox - 30, yy + r * .8), (ox - 78, yy + r)], '#3a4753', .46)
        for i in range(4):
            p.rect(ox - 74 + i * 11, yy - r * .97, 4, r * 1.94, '#55636f', .54, r=1)
        p.rect(ox - 82, yy - r - 1, 7, 2 * r + 2, '#7b8790', .62, r=2)
        p.ell(ox - 80, yy, 3.4, r * .74, '#ffd9a0', None, lamp=.95)
    # keel: the dark body under the armour
    keel = mirror([(-52, 36), (-10, 24), (44, 20), (66, -8), (100, -18), (110, -40), (292, -40), (326, -14), (400, 6), (460, 34), (484, 62), (488, 105)], 105)
    p.poly(up(keel), dark, .40)
    k = p.clip_poly(up(keel))
    p.panels((ox - 60, oy - 50, 600, 310), k, (30, 9), 4, .14, .6)
    p.both([(8, -28), (92, -32), (104, 2), (8, -3)], STEEL_DARK, .46)          # outer engines, whose flames the game draws
    p.both([(4, -30), (14, -30), (14, -1), (4, -1)], STEEL_PALE, .60)
    p.both([(26, -30), (32, -30), (32, -2), (26, -2)], '#55636f', .54)
    p.both([(44, -31), (50, -31), (50, -1), (44, -1)], '#55636f', .54)
    # the back, seen while the rooms are hidden
    p.whole([(20, 70), (70, 34), (130, 16), (330, 16), (400, 44), (446, 76), (446, 105)], mix(hull2, dark, .55), .56, (52, 14))
    p.spine(-10, 448, 84, mix(hull, dark, .35), .66, band=brass)
    p.both([(150, 26), (300, 26), (312, 38), (296, 50), (156, 50), (140, 38)], mix(hull, dark, .15), .66, (50, 20))
    p.both([(154, 30), (158, 30), (150, 47), (146, 40)], brass, .72)
    # forked bow
    fork = [(320, 6), (336, -3), (420, 2), (520, 24), (574, 52), (582, 62), (560, 68), (506, 66), (470, 54), (338, 48), (320, 38)]
    for q in both(fork, hull, .62):
        k = p.clip_poly(q)
        p.panels((ox + 320, oy - 10, 280, 240), k, (52, 13), 8, .07)
    for q in both([(496, 17), (574, 51), (584, 62), (560, 69), (522, 67), (505, 44)], ivory, .72):
        k = p.clip_poly(q)
        p.panels((ox + 480, oy, 120, 220), k, (44, 40), 9, .05, .6)
    both([(478, 12.5), (492, 16), (503, 66), (490, 64)], brass, .68)
    # shoulders that carry the weapons
    wing = [(58, -52), (112, -62), (160, -72), (268, -72), (306, -60), (338, -26), (322, -6), (218, 6), (216, -8), (136, -8), (134, 8), (90, 12), (96, -20)]
    for q in both(wing, hull2, .60):
        k = p.clip_poly(q)
        p.panels((ox + 80, oy - 75, 270, 370), k, (46, 13), 12, .08)
    for q in both([(30, -62), (110, -66), (160, -75), (270, -75), (310, -62), (334, -32), (306, -34), (280, -52), (160, -50), (112, -46), (74, -48)], ivory, .74):
        k = p.clip_poly(q)
        p.panels((ox + 120, oy - 75, 230, 370), k, (58, 40), 3, .04, .6)
    both([(232, -75), (245, -75), (241, -51), (228, -51)], brass, .78)
    both([(250, -75), (254, -75), (250, -51), (246, -51)], brass, .78)
    # stern guards
    for q in both([(-56, 40), (-14, 20), (46, 14), (62, -8), (84, -8), (84, 20), (52, 48), (-20, 62), (-56, 62)], hull, .64):
        k = p.clip_poly(q)
        p.panels((ox - 60, oy - 10, 170, 240), k, (36, 12), 21, .08)
    both([(-56, 40), (-36, 31), (-36, 62), (-56, 62)], ivory, .70)
    both([(-30, 29), (-25, 27), (-25, 61.5), (-30, 62)], brass, .70)
    # nose between the fork: the pilot's canopy
    nose = mirror([(440, 52), (482, 58), (504, 76), (512, 105)], 105)
    p.poly(up(nose), '#3b4a57', .66)
    can = mirror([(462, 72), (484, 76), (497, 90), (500, 105)], 105)
    p.poly(up(can), '#0f2b38', .74)
    p.poly(up([(466, 76), (483, 79), (494, 92), (474, 93), (466, 90)]), '#6cc6d2', None, op=.9)
    p.poly(up([(466, 94), (476, 97), (496, 96), (498, 102), (478, 103), (466, 100)]), '#6cc6d2', None, op=.28)
    for y in (112, 120, 128):
        p.rect(ox + 470, oy + y, 14 - (y - 112) * .4, 2.4, AMBER, None, lamp=.55, r=1)
    # fittings
    for yy in (oy - 24, 2 * c - oy + 24 - 8):
        vent(p, ox + 236, yy, 40, 8, 8)
        vent(p, ox + 150, yy, 22, 8, 5)
    for s in (1, -1):
        f = lambda y: oy + y if s == 1 else 2 * c - oy - y
        hatch(p, ox + 112, f(-30), 5, '#4a7c88')
        hatch(p, ox + 372, f(24), 5, '#4a7c88')
        vent(p, ox + 400, f(26) - 4, 26, 8, 6)
        vent(p, ox + 8, f(36) - 4, 24, 8, 5)
        p.rect(ox + 340, f(34) - 2, 20, 4, '#22303b', .5, r=2)
        for x, y in ((300, -50), (126, -55), (578, 61), (-46, 51), (446, 14), (70, 2)):
            lampdot(p, ox + x, f(y), 1.4, AMBER if x != 578 else '#ff6a4d')
    p.text(ox + 205, oy - 20, name, 10, ivory, .85)
    p.text(ox + 449, oy + 38, number, 13, ivory, .9)
    for s in (1, -1):   # clamps that hold the feet of the weapons, above the edge of the guard
        for x in (174, 260):
            y = oy - 81 if s == 1 else 2 * c - oy + 81
            p.poly([(ox + x - 12, y + s * 13), (ox + x - 9, y - s * 10), (ox + x + 7, y - s * 10), (ox + x + 13, y + s * 13)], '#3a4753', .84)
            p.rect(ox + x - 6, y - 6, 11, 12, '#7b8790', .95, r=2)
            p.rect(ox + x - 2, y - 3, 3, 6, '#c98b3c', 1.0, r=1)
    return p.render(4, form=13, belly=.75, fall=.28, amb=(.24, .30, .40))
