"""Raiders: rust, bone and patched plates; hooks in front, never quite symmetrical."""
from rooms import Plan
from shell import *

CUTTER = Frame((300, 330), (80, 84), 70, Plan('''
    .PP.
    WSSO
    WSSO
    .EE.
    .EE.''', [(0, 1, 'left'), (3, 1, 'right')]), [(22, 24), (118, 24), (-46, 92), (186, 92)])


def cutter(paint):
    rust, deep, iron, bone, patch = paint
    s = Shell(CUTTER.size, CUTTER.corner, CUTTER.keel, True, seed=3)
    s.bells([(46, 194, 12), (70, 204, 14)], '#ff9a5c', '#4c4448')
    s.whole([(70, -34), (48, -20), (26, 10), (-10, 30), (-20, 110), (10, 150), (22, 184), (70, 190)], iron, .42, (40, 20), .14)
    s.both([(-4, 28), (-30, 36), (-54, 6), (-58, -34), (-36, -66), (-26, -40), (-28, -8), (-8, 14), (24, 12)], rust, .62, (50, 34), .12)
    s.both([(-36, -66), (-26, -40), (-28, -22), (-50, -18), (-54, -42)], bone, .74)
    s.both([(-14, 40), (-36, 60), (-40, 104), (-22, 136), (6, 146), (-2, 110), (-6, 46)], rust, .64, (44, 38), .12)
    s.both([(-36, 60), (-40, 104), (-54, 92), (-50, 70)], bone, .58)
    s.both([(8, 146), (-24, 176), (-18, 206), (2, 190), (24, 178)], deep, .60, (40, 30))
    s.both([(-24, 176), (-18, 206), (-32, 216), (-36, 190)], bone, .64)
    s.whole([(70, -66), (60, -46), (46, -18), (30, 4), (70, 6)], rust, .70, (40, 26), .1)
    s.plate([(70, -66), (80, -46), (94, -18), (110, 4), (70, 6)], patch, .72, (50, 26))
    s.whole([(70, -74), (62, -54), (60, -42), (70, -38)], bone, .82)
    s.whole([(60, -28), (58, -16), (70, -16), (70, -28)], '#ff7a4a', None, lamp=.85)
    x, y = s.point(-30, 78)
    s.path(f'M{x} {y}l16 5M{x - 1} {y + 11}l16 5M{x} {y + 22}l15 5', None, None, stroke=bone, sw=3, op=.8)
    s.lamps([(-48, 8), (-16, 140)], '#ff5a3c')
    s.deck(CUTTER.plan, '#3a3236', '#7d6a5f')
    return s.render(4, form=11, belly=.75, fall=.22, amb=(.26, .28, .36))
