"""Airless metal folk: a ribbed bell with a hollow ring for a head. Layer 1 colours the ribs."""
from figure import *

IRON, RIB, COPPER, HOLLOW = '#4d565f', '#8c979d', '#c97a45', '#0a0d12'


def anaerobic(f, p):
    """The bell swings as it walks. Dead, the ribs drop onto each other and the ring rolls off."""
    (side if p.view == 'right' else front)(f, p, math.sin(p.beat * 6.283) if p.feet != ((0, 0), (0, 0)) else 0)


def front(f, p, swing):
    back, t = p.view == 'up', p.fall
    for i, x in enumerate((15, 20)):
        f.ell(x, 30.8 + p.feet[i][1] * .7, 2.4, 1.6, IRON, .4)
    with f.moved(hung(p)):
        if back:
            hold(f, p, 7 if p.left_handed else 28, 12)
        with f.moved(f'translate(0 {31 * .62 * t:.2f}) scale(1 {1 - .62 * t:.3f})'):
            f.path(f'M13 13Q17.5 11 22 13L{25.8 + swing:.2f} 27Q21.4 28 21 30.4Q17.5 32 14 30.4Q13.6 28 {9.2 + swing:.2f} 27Z', IRON, .5)
            for i, (y, w) in enumerate(((14.6, 5.4), (18.2, 6.6), (21.8, 7.6), (25.4, 8.6))):
                c = MID + swing * i * .3
                with f.dyed(1, RIB):
                    f.path(f'M{c - w:.2f} {y}Q{c:.2f} {y + 3} {c + w:.2f} {y}L{c + w + .5:.2f} {y + 1.9}'
                           f'Q{c:.2f} {y + 5} {c - w - .5:.2f} {y + 1.9}Z', RIB if i % 2 else mix(RIB, IRON, .35), .66)
            for i, s in enumerate((-1, 1)):
                arm_front(f, p, i, s, .84 if p.ahead and not back else .6)
        if not back:
            hold(f, p, MID + (p.hands[0][0] + p.hands[1][0]) / 2, 24 + (p.hands[0][1] + p.hands[1][1]) / 2)
        with f.moved(f'translate({p.head[0] + 9.5 * t:.2f} {p.head[1] + 17.6 * t ** 1.5:.2f}) rotate({115 * t:.1f} {MID} 7.8)'):
            f.path('M11.6 5.2L10.2 .9L14 2.6ZM23.4 5.2L24.8 .9L21 2.6Z', COPPER, .8)
            with f.dyed(1, RIB):
                f.circ(MID, 7.8, 6.3, RIB, .82)
            f.circ(MID, 7.8, 4.0, IRON if back else HOLLOW, .8 if back else .45)
            if not back and t < .5:
                f.circ(MID, 7.8, 1.25, '#ffffff', None, lamp=1)


def arm_front(f, p, i, s, z):
    dx, dy = p.hands[i]
    f.path(f'M{MID + s * 8.1} 14.6Q{MID + s * 12.3 + dx * .5:.2f} {17.6 + dy * .4:.2f} {MID + s * 11.1 + dx:.2f} {24.8 + dy:.2f}'
           f'Q{MID + s * 9.1 + dx:.2f} {25.6 + dy:.2f} {MID + s * 8.3 + dx * .9:.2f} {23.6 + dy * .9:.2f}'
           f'Q{MID + s * 8.5 + dx * .4:.2f} {19 + dy * .4:.2f} {MID + s * 5.7} 17Z', mix(IRON, RIB, .25), z)
    f.path(f'M{MID + s * 8.9} 14.8Q{MID + s * 7.1} 11 {MID + s * 2.9} 12L{MID + s * 4.5} 16.4Q{MID + s * 7.1} 15.6 {MID + s * 8.9} 14.8Z', COPPER, .75)


def side(f, p, swing):
    for i, x in enumerate((16.4, 18.4)):
        f.ell(x + p.feet[i][0] * .5, 30.8 + p.feet[i][1] * .7, 2.4, 1.6, IRON, .4)
    with f.moved(hung(p)):
        f.path(f'M14 13Q18 11 21 13L{23.6 + swing:.2f} 27Q20.6 28 20.4 30.4Q17.6 32 14.8 30.4Q14 28 {9.6 + swing:.2f} 27.6Z', IRON, .5)
        for i, (y, l, r) in enumerate(((14.6, 4.4, 3.8), (18.2, 5.4, 4.4), (21.8, 6.6, 5), (25.4, 7.8, 5.6))):
            c = MID + swing * i * .3
            with f.dyed(1, RIB):
                f.path(f'M{c - l:.2f} {y + .6}Q{c:.2f} {y + 3} {c + r:.2f} {y}L{c + r + .4:.2f} {y + 1.9}'
                       f'Q{c:.2f} {y + 5} {c - l - .5:.2f} {y + 2.4}Z', RIB if i % 2 else mix(RIB, IRON, .35), .66)
        dx, dy = p.hands[1]
        hold(f, p, 20.6 + dx, 24.4 + dy)
        f.path(f'M16 16.6Q{21.4 + dx * .5:.2f} {18.6 + dy * .4:.2f} {21.8 + dx:.2f} {25 + dy:.2f}'
               f'Q{19.8 + dx:.2f} {26 + dy:.2f} {18.8 + dx * .9:.2f} {24.2 + dy * .9:.2f}Q{18.6 + dx * .3:.2f} {20 + dy * .3:.2f} 15.4 18.6Z', mix(IRON, RIB, .25), .8)
        f.path('M14 14.4Q16.8 11.6 20.8 13.4L19.6 17.4Q16 17 14 14.4Z', COPPER, .82)
        f.path('M15.6 3.4L13.4 .2L18 1.6Z', COPPER, .86)
        with f.dyed(1, RIB):
            f.ell(18.4, 7.8, 5.2, 6.3, RIB, .82)
        f.ell(20.2, 7.8, 2.7, 4.1, HOLLOW, .45)
        f.circ(20.7, 7.8, 1.15, '#ffffff', None, lamp=1)
