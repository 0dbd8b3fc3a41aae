"""Humans: a big head over a blue suit. Layer 1 colours the suit, layer 2 the hair."""
from figure import *

SKIN, DARK, BELT, EYE = '#e0a67e', '#0c1422', '#24303f', '#1d1512'


def human(f, pose, female=False):
    """Everything above the feet hangs on the hips, so a step or a bow moves it as one."""
    with f.moved(fallen(pose)):
        (side if pose.view == 'right' else front)(f, pose, female)


def fallen(pose):
    """Down on the knees, then over onto the side."""
    t = pose.fall
    knees, over_ = min(1, t * 2.4), max(0, (t - .3) / .7)
    return f'translate({-13 * over_:.2f} {4.5 * knees * (1 - over_) - 7 * over_:.2f}) rotate({88 * over_:.1f} {MID} 30)'


def front(f, p, female):
    suit, back = '#3c6ea8', p.view == 'up'
    with f.dyed(1, suit):
        leg = mix(suit, DARK, .45)
        for i, (hx, fx) in enumerate(((14.6, 14.4), (20.4, 20.6))):
            dx, dy = p.feet[i]
            f.limb(hx, 26 + p.bob * .8, fx + dx, 30 + dy, 4.2, leg, .35)
    with f.moved(f'translate(0 {p.bob:.2f}) rotate({p.lean:.2f} {MID} 30)'):
        hands = [(10.2 + p.hands[0][0], 25 + p.hands[0][1]), (24.8 + p.hands[1][0], 25 + p.hands[1][1])]

        def arms():
            z = .70 if p.ahead and not back else .45
            for (sx, (hx, hy), bend) in ((11.8, hands[0], 1), (23.2, hands[1], -1)):
                with f.dyed(1, suit):
                    f.arm((sx, 19), (hx, hy - .6), 3.5, mix(suit, '#ffffff', .05 if p.ahead else 0), z, bend * (2.2 if p.ahead else .6))
                f.circ(hx, hy, 1.8, SKIN, z + .07)
        if back and p.tool:
            hold(f, p, *hands[0 if p.left_handed else 1])
        if not p.ahead or back:
            arms()
        with f.dyed(1, suit):
            f.path('M11.5 18.5Q17.5 15.5 23.5 18.5L22.6 27.5Q17.5 29 12.4 27.5Z', suit, .55)
        f.rect(12.3, 24.4, 10.4, 1.9, BELT, .60)
        if back:
            f.rect(13.6, 18.6, 7.8, 5.6, mix(suit, DARK, .3), .72, r=1.4)
            f.rect(15.2, 20.4, 4.6, 1.2, AMBER, None)
        else:
            f.path('M14.6 17.4L17.5 21L20.4 17.4Z', '#e8eef0', None)
            f.rect(19.4, 20.2, 2.4, 1.6, AMBER, None)
        if p.ahead and not back:
            arms()
            hold(f, p, (hands[0][0] + hands[1][0]) / 2, (hands[0][1] + hands[1][1]) / 2)
        with f.moved(f'translate({p.head[0]:.2f} {p.head[1]:.2f})'):
            head_front(f, back, female, p.fall > .5)


def head_front(f, back, female, asleep):
    hair = '#4a2f22'
    f.circ(MID, 11.2, 6.2, SKIN, .75)
    if back:
        with f.dyed(2, hair):
            f.path('M10.9 12.5Q10.2 3.6 17.5 3.6Q24.8 3.6 24.1 12.5Q23.6 16 17.5 16.6Q11.4 16 10.9 12.5Z', hair, .86)
            if female:
                f.path('M11 11Q9.6 17 11.4 19.6Q17.5 21.4 23.6 19.6Q25.4 17 24 11Z', hair, .88)
        return
    if asleep:
        f.path('M14 12.4h2.2M18.8 12.4h2.2', None, None, stroke=EYE, sw=.8)
    else:
        f.ell(15.1, 12.1, .95, 1.25, EYE)
        f.ell(19.9, 12.1, .95, 1.25, EYE)
    with f.dyed(2, hair):
        f.path('M10.9 11.8Q10.2 3.6 17.5 3.6Q24.8 3.6 24.1 11.8Q23 8.4 19.5 8.2Q15 8.4 13.4 7.9Q11.6 9.2 10.9 11.8Z', hair, .86)
        if female:
            f.path('M11.2 9Q8.8 16.4 11 19.2L13.2 17.6Q11.8 13 13.6 8.4Z', hair, .84)
            f.path('M23.8 9Q26.2 16.4 24 19.2L21.8 17.6Q23.2 13 21.4 8.4Z', hair, .84)


def side(f, p, female):
    suit = '#3c6ea8'
    with f.dyed(1, suit):
        leg = mix(suit, DARK, .45)
        for i, (hx, fx, z) in enumerate(((17.2, 17.2, .32), (17.8, 17.8, .38))):
            dx, dy = p.feet[i]
            f.limb(hx, 26 + p.bob * .8, fx + dx, 30 + dy, 4.2, mix(leg, '#000000', .12 * (1 - i)), z)
    with f.moved(f'translate(0 {p.bob:.2f}) rotate({p.lean:.2f} {MID} 30)'):
        far, near = (18.4 + p.hands[0][0], 24.6 + p.hands[0][1]), (18.6 + p.hands[1][0], 24.6 + p.hands[1][1])
        with f.dyed(1, suit):
            f.arm((17.2, 19.4), far, 3.3, mix(suit, DARK, .25), .45, -1)
        f.circ(*far, 1.7, mix(SKIN, '#5a3a2a', .2), .46)
        with f.dyed(1, suit):
            f.path('M13.6 18.3Q17.5 16 21.3 18.3L21 27.4Q17.5 28.8 14 27.4Z', suit, .5)
        f.rect(11.9, 18.8, 3.2, 5.8, mix(suit, DARK, .35), .5, r=1.2)
        f.rect(14, 24.4, 7.1, 1.9, BELT, .56)
        hold(f, p, near[0] + .6, near[1])
        with f.dyed(1, suit):
            f.arm((17.7, 19.4), near, 3.5, mix(suit, '#ffffff', .08), .66, -1)
        f.circ(near[0], near[1] + .6, 1.8, SKIN, .7)
        with f.moved(f'translate({p.head[0]:.2f} {p.head[1]:.2f})'):
            hair = '#4a2f22'
            f.circ(17.9, 11.2, 6.1, SKIN, .75)
            f.ell(21.6, 12.1, .9, 1.25, EYE)
            with f.dyed(2, hair):
                f.path('M23.2 8.3Q21 3.5 16.4 3.7Q10.9 4.4 11.4 11.4Q11.8 15.4 14.6 16.2Q15.4 12.4 16.6 11.4Q17 8.8 19.6 8.3Z', hair, .86)
                if female:
                    f.path('M12 8Q9.6 16 11.2 20L15.8 19.4Q16.8 14 15.8 9.4Z', hair, .88)


def woman(f, pose):
    human(f, pose, True)
