"""Insect fighters: two raised blades, six legs. Layer 1 colours the armour."""
from figure import *

SHELL, DARK, BLADE, EYE = '#d9822b', '#5b2a16', '#f4dfb0', '#1b0f0c'


def mantis(f, p):
    """Dead, it lies on its back with the legs drawn in."""
    over_ = min(1, p.fall * 1.25)
    with f.moved(f'translate({-9 * over_:.2f} {-7 * over_:.2f}) rotate({84 * over_:.1f} {MID} 28)'):
        (side if p.view == 'right' else front)(f, p, over_)


def blade(f, shoulder, elbow, hand, s, z):
    """An arm whose forearm ends in a blade; the blade turns with the forearm."""
    (ex, ey), (hx, hy) = elbow, hand
    with f.dyed(1, SHELL):
        f.limb(*shoulder, ex, ey, 2.3, SHELL, z)
        f.limb(ex, ey, hx, hy, 2.3, SHELL, z + .08)
    a = math.degrees(math.atan2(hy - ey, hx - ex)) + 90
    with f.moved(f'translate({hx:.2f} {hy:.2f}) rotate({a - 8 * s:.1f}) scale({s} 1)'):
        f.path('M-1.6 2Q-2.4 -6 2.2 -11.4Q3.4 -4.6 1.6 2Z', BLADE, z + .18)
        f.path('M.9 .6Q2.8 -4.4 2.2 -11.4Q3.7 -4.4 1.7 1.6Z', DARK, None, op=.55)


def front(f, p, dead):
    back = p.view == 'up'
    for i, s in enumerate((-1, 1)):
        dy, curl = p.feet[i][1], 1 - .6 * dead
        f.limb(MID + s * 2.5, 24 + p.bob, MID + s * 7 * curl, 27 + dy * .6, 1.5, DARK, .3)
        f.limb(MID + s * 7 * curl, 27 + dy * .6, MID + s * 7.6 * curl, 31 + dy, 1.3, DARK, .3)
        f.limb(MID + s * 2, 25 + p.bob, MID + s * 3 * curl, 31 + p.feet[1 - i][1], 1.5, DARK, .3)
    with f.moved(hung(p)):
        def arms():
            for i, s in enumerate((-1, 1)):
                dx, dy = p.hands[i][0] * .7 - s * 5 * dead, max(-3.5, p.hands[i][1] * .7) + 4 * dead
                elbow, hand = (MID + s * 9.5 + dx * .4, 19 + dy * .3), (MID + s * 11.2 + dx, 13 + dy + 3 * p.ahead)
                blade(f, (MID + s * 4, 17), elbow, hand, s, .86 if p.ahead and not back else .5)
        if not p.ahead or back:
            arms()
        with f.dyed(1, SHELL):
            f.path('M13.8 17Q17.5 14.6 21.2 17L20 22.4Q21.8 25.4 17.5 28.6Q13.2 25.4 15 22.4Z', SHELL, .58)
        for y in (19.4, 22.6, 25.2):
            f.path(f'M14.4 {y}Q17.5 {y + 1.3} 20.6 {y}', None, None, stroke=DARK, sw=1)
        with f.moved(f'translate({p.head[0]:.2f} {p.head[1]:.2f})'):
            with f.dyed(1, SHELL):
                f.path('M11.2 7.4Q17.5 4.2 23.8 7.4Q23 12.8 17.5 17.2Q12 12.8 11.2 7.4Z', SHELL, .80)
            if back:
                f.path('M17.5 5.2V16M13.6 8Q17.5 10.5 21.4 8', None, None, stroke=DARK, sw=1)
            else:
                f.path('M11.6 7.6Q15.4 7 16.4 11.4Q13 11.6 11.6 7.6Z', EYE, .86)
                f.path('M23.4 7.6Q19.6 7 18.6 11.4Q22 11.6 23.4 7.6Z', EYE, .86)
                f.circ(13.8, 8.8, .7, '#ffe9b8')
                f.circ(21.2, 8.8, .7, '#ffe9b8')
                f.path('M16 14.8L15.2 17.8M19 14.8L19.8 17.8', None, None, stroke=DARK, sw=1.1)
            w = math.sin(p.beat * 6.283)
            f.limb(15, 6, 12.6 + w * .8, 2.4, .9, DARK, .8)
            f.limb(20, 6, 22.4 + w * .8, 2.4, .9, DARK, .8)
        if p.ahead and not back:
            arms()
    tools(f, p, (p.hands[0][0] + p.hands[1][0]) / 2, back)


def tools(f, p, x, back):
    if p.tool and p.tool != 'gun':
        hold(f, p, MID + x + (9 if back else 0), 14 if back else 23 + p.bob)


def side(f, p, dead):
    for i, x in enumerate((11.5, 14.5, 18.5)):
        dx, dy = p.feet[i % 2][0] * .5, p.feet[i % 2][1]
        f.limb(15, 24 + p.bob, x + dx * .5, 27 + dy * .5, 1.5, DARK, .3)
        f.limb(x + dx * .5, 27 + dy * .5, x - 1 + dx, 31 + dy, 1.3, DARK, .3)
    with f.moved(hung(p)):
        with f.dyed(1, SHELL):
            f.path('M7.4 24.8Q8 19.6 14 19.6L19.6 15.6Q21.6 18.2 19 22Q14 28.4 9.4 27.2Z', SHELL, .55)
        for x in (10.4, 13, 15.8):
            f.path(f'M{x} 20.4Q{x + 1.6} 23.6 {x} 26.6', None, None, stroke=DARK, sw=1)
        dx, dy = min(2.6, p.hands[1][0] * .6), max(-2.5, p.hands[1][1] * .6)
        if p.tool and p.tool != 'gun':
            hold(f, p, 26, 21)
        blade(f, (19, 18), (23.6 + dx * .3, 20.6 + dy * .2), (25.6 + dx, 14.4 + dy + 2.5 * p.ahead), 1, .62)
        with f.dyed(1, SHELL):
            f.path('M14.2 6.2Q20.6 3.8 24.6 8.4Q25 13.4 21.4 16.4Q15.4 13.6 14.2 6.2Z', SHELL, .82)
        f.path('M18.8 6.6Q23 6.4 23.6 10.2Q20.4 11.4 18.8 6.6Z', EYE, .88)
        f.circ(21.4, 8.2, .7, '#ffe9b8')
        f.limb(18, 5.6, 21 + math.sin(p.beat * 6.283) * .8, 2, .9, DARK, .84)


def spit(f):
    f.path('M17.5 9Q21 14 19.6 22Q17.5 26 15.4 22Q14 14 17.5 9Z', '#f4dfb0', .7)
    f.path('M17.5 11V22', None, None, stroke='#c9572b', sw=1.2, lamp=.8)
