"""Machine folk: a barrel on three legs with one bright eye. Layer 1 colours the shell."""
from figure import *

SHELL, DARK, CLAW = '#d7dedd', '#3d4a54', '#6f7f88'


def engi(f, p):
    flat = min(1, p.fall * 1.3)
    awake = p.fall < .45
    (side if p.view == 'right' else front)(f, p, flat, awake)


def claw(f, x, y, z, turn_=0):
    with f.moved(f'translate({x:.2f} {y:.2f}) rotate({turn_:.1f})'):
        f.path('M-1.9 -.4h3.8v1.6l-1 2.6h-.9v-2.2h-.7v2.2h-.9z', CLAW, z)


def front(f, p, flat, awake):
    back = p.view == 'up'
    for i, x in enumerate((12.4, 17.5, 22.6)):
        dy = (p.feet[0][1], (p.feet[0][1] + p.feet[1][1]) * .3, p.feet[1][1])[i]
        foot = x + (x - MID) * (.24 + .8 * flat)
        f.limb(x, 26 + p.bob * .5, foot, 30.4 + dy, 2.2, DARK, .3)
        f.ell(foot, 31 + dy, 2.1, 1.1, DARK, .4)
    with f.moved(f'translate({-5 * flat:.2f} {3.4 * flat:.2f}) rotate({20 * flat:.1f} {MID} 28) {hung(p)}'):
        def arms():
            for i, s in enumerate((-1, 1)):
                x, y = MID + s * 10.9 + p.hands[i][0], 23.6 + p.hands[i][1] + 1.5 * flat
                f.arm((MID + s * 8.7, 17), (x, y), 1.9, DARK, .78 if p.ahead and not back else .4, -s * 1.6)
                claw(f, x, y, .82 if p.ahead and not back else .5)
        if not p.ahead or back:
            arms()
        if back:
            hold(f, p, MID + (-9 if p.left_handed else 9) + 1, 12)
        with f.dyed(1, SHELL):
            f.path('M8.8 14Q8.8 5.6 17.5 5.6Q26.2 5.6 26.2 14L26.2 22Q25 27.6 17.5 27.6Q10 27.6 8.8 22Z', SHELL, .62)
        f.path('M8.8 18.4h17.4v1.4h-17.4z', DARK, .54)
        f.path('M9.4 23.2Q17.5 25.4 25.6 23.2L25 24.6Q17.5 26.8 10 24.6Z', '#e0913a', None)
        aerial(f, awake, 1.6 * math.sin(p.beat * 6.283) * (p.beat > 0))
        if back:
            for i in range(4):
                f.rect(12.6 + i * 2.7, 9.6, 1.5, 5.4, DARK, .5, r=.6)
        else:
            x = MID + p.head[0] * 1.4
            f.rect(10.6, 9.6, 13.8, 6, '#101a22', .50, r=3)
            f.circ(x, 12.6, 2.3, ICE if awake else '#2c4a52', None, lamp=awake)
            f.rect(12.3, 12.1, 10.4, 1, ICE if awake else '#2c4a52', None, lamp=.55 * awake)
        if p.ahead and not back:
            arms()
            hold(f, p, MID + (p.hands[0][0] + p.hands[1][0]) / 2, 23.6 + (p.hands[0][1] + p.hands[1][1]) / 2)


def aerial(f, awake, sway):
    f.limb(17.5, 5.6, 17.5 + sway * .6, 2.6, 1.3, DARK, .8)
    f.circ(17.5 + sway * .7, 2.4, 1.5, ICE if awake else '#2c4a52', .9, lamp=.9 * awake)


def side(f, p, flat, awake):
    for i, x in enumerate((16.6, 18.4)):
        dx, dy = p.feet[i][0] * .6, p.feet[i][1]
        f.limb(x, 26 + p.bob * .5, x + dx, 30.4 + dy, 2.2, DARK, .3)
        f.ell(x + dx, 31 + dy, 2.1, 1.1, DARK, .4)
    with f.moved(hung(p)):
        with f.dyed(1, SHELL):
            f.path('M10 14Q10 5.6 17.5 5.6Q25 5.6 25 14L25 22Q24 27.6 17.5 27.6Q11 27.6 10 22Z', SHELL, .62)
        f.path('M10 18.4h15v1.4h-15z', DARK, .54)
        f.path('M10.4 23.2Q17.5 25.4 24.6 23.2L24 24.6Q17.5 26.8 11 24.6Z', '#e0913a', None)
        aerial(f, awake, 1.6 * math.sin(p.beat * 6.283) * (p.beat > 0))
        f.path('M17 9.6h8v6h-8q-2.6-.6-2.6-3t2.6-3z', '#101a22', .5)
        f.circ(22, 12.6, 2.1, ICE, None, lamp=1)
        x, y = 19.8 + p.hands[1][0], 24.6 + p.hands[1][1]
        hold(f, p, x + 1, y + 1)
        f.arm((17, 20), (x, y), 1.9, DARK, .8, -1.2)
        claw(f, x, y, .84, -60 if p.ahead else 0)
