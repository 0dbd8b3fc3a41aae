"""A flying wing as thin as a blade: dark enamel, cold lamps, nothing that stands up."""
from shell import *

SIZE, CORNER, KEEL = (690, 372), (96, 116), 70
GUNS = [(356, -40), (262, -84)]


def whisper(paint):
    name, night, deep, pale, band, lamp = paint
    s = Shell(SIZE, CORNER, KEEL, seed=11)
    s.bells([(-74, 52, 12), (-62, 22, 9)], lamp)
    # the wing: swept back, tips cut
    s.both([(440, 20), (300, -66), (116, -108), (40, -112), (14, -98), (60, -70), (70, -22), (60, 70), (440, 70)], deep, .46, (58, 12), .09)
    s.both([(470, 26), (318, -64), (130, -108), (34, -114), (50, -104), (130, -92), (300, -44), (430, 28)], night, .62, (64, 20))
    s.both([(148, -106), (34, -114), (2, -96), (44, -98), (126, -89)], pale, .70, (40, 20), .05)
    s.both([(168, -102), (178, -100), (160, -83), (150, -85)], band, .74)
    # the body
    s.whole([(-52, 34), (-20, 18), (60, -8), (330, -14), (430, 12), (520, 44), (586, 66), (590, 70)], night, .60, (52, 13))
    s.both([(60, -8), (330, -14), (430, 12), (470, 28), (424, 24), (320, 2), (70, 6)], mix(night, '#ffffff', .10), .68, (60, 30), .05)
    s.both([(-52, 34), (-20, 18), (34, 4), (44, 18), (0, 32), (-40, 50)], pale, .66, (30, 20), .05)
    s.spine(-8, 478, 74, mix(night, deep, .4), band=band)
    # the bow: a long dark pane
    s.whole([(486, 52), (530, 54), (566, 66), (570, 70)], '#0f2230', .72)
    s.plate([(492, 56), (528, 58), (556, 68), (492, 68)], '#6f8fd2', None, op=.85)
    s.vents([(200, -78), (110, -58), (164, -40)])
    s.hatches([(250, -30)], mix(night, '#ffffff', .16), 5)
    s.lamps([(10, -98), (400, 14), (300, -52), (60, -100)], lamp)
    s.clamps(GUNS)
    x, y = s.point(300, -22)
    s.text(x, y, name, 10, pale, .8, turn=14)
    return s.render(4, form=12, belly=.7, fall=.28, amb=(.25, .30, .42))
