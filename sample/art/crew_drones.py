"""Drones that walk aboard: the mender, the guard and the ion boarder. Layer 1 is the plate that shows whose they are."""
from figure import *

STEEL_, DARK, PALE, BRASS, PLATE = '#77868f', '#2b3640', '#c9d2d2', '#c98b3c', '#ffffff'


def legs(f, p, xs, w, foot):
    for i, x in enumerate(xs):
        dx, dy = p.feet[i % 2]
        x2 = x + dx + (x - MID) * .5 * p.fall
        f.limb(x, 25 + p.bob * .7 + 3 * p.fall, x2, 30 + dy, w, DARK, .32)
        f.ell(x2, 30.8 + dy, foot, 1.5, STEEL_, .44)


def broken(p):
    """The pose of a destroyed drone: the body drops between its legs and tips over."""
    return f'translate({-2 * p.fall:.2f} {6 * p.fall:.2f}) rotate({24 * p.fall:.1f} {MID} 26) {hung(p)}'


def awake(p):
    """The brightness of the lamps, 0 to 1."""
    return max(0, 1 - p.fall * 3 - p.asleep * 1.3)


def gripper(f, x, y, z, turn_=0):
    with f.moved(f'translate({x:.2f} {y:.2f}) rotate({turn_:.1f})'):
        f.path('M-2 -1h4v2l-.8 2.6h-1v-2.4h-.6v2.4h-1z', PALE, z)


def repair(f, p):
    """A round little cart-horse with a lamp for a face and a wrench hand."""
    side, back, on = p.view == 'right', p.view == 'up', awake(p)
    legs(f, p, (17, 18) if side else (13, 22), 2.2, 2.6)
    with f.moved(broken(p)):
        def arms(z):
            for i, s in ((1, 1),) if side else ((0, -1), (1, 1)):
                x, y = (21 if side else MID + s * 11) + p.hands[i][0], 24 + p.hands[i][1]
                f.arm((18 if side else MID + s * 7.6, 18.6), (x, y), 1.9, STEEL_, z, -1.5 * s)
                gripper(f, x, y, z + .06, -50 if side and p.ahead else 0)
        if back or not (p.ahead or side):
            arms(.45)
        if back:
            hold(f, p, MID + (-10 if p.left_handed else 10), 13)
        f.path('M9.4 20Q9 11.4 17.5 11Q26 11.4 25.6 20Q25.4 26.8 17.5 27.2Q9.6 26.8 9.4 20Z', BRASS, .6)
        with f.dyed(1, PLATE):
            f.path('M10.4 17.4Q11.6 12 17.5 11.8Q23.4 12 24.6 17.4Q17.5 15.6 10.4 17.4Z', '#e8eceb', .74)
        f.rect(12, 22.8, 11, 2.2, DARK, .66, r=1)
        f.limb(MID, 11.4, MID + p.head[0], 8, 1.4, DARK, .6)
        f.path('M12 8.4Q12 3.4 17.5 3.4Q23 3.4 23 8.4Q17.5 10.4 12 8.4Z', PALE, .8)
        if not back:
            f.circ(20.4 if side else MID, 7, 1.9, '#ffe27a', None, lamp=on)
            f.circ(21.2 if side else MID, 19.6, 2.2, DARK, .6)
        if side or p.ahead and not back:
            arms(.84)
            x = 22 + p.hands[1][0] if side else MID + (p.hands[0][0] + p.hands[1][0]) / 2
            hold(f, p, x, 24 + p.hands[1][1])


def battle(f, p):
    """Broad shoulders, a low head and two blades."""
    side, back, on = p.view == 'right', p.view == 'up', awake(p)
    legs(f, p, (17, 18.4) if side else (13.4, 21.6), 3.4, 3)
    with f.moved(broken(p)):
        def arms(z):
            for i, s in ((1, 1),) if side else ((0, -1), (1, 1)):
                dx, dy = p.hands[i][0] * .7, p.hands[i][1] * .7
                x, y = (20.4 if side else MID + s * 11.4) + dx, 22 + dy
                f.limb(18 if side else MID + s * 9.4, 15.6, x, y, 3.2, STEEL_, z)
                turn_ = (-62 if p.ahead else 0) if side else s * (-18 + 3 * dy)
                with f.moved(f'translate({x:.2f} {y:.2f}) rotate({turn_:.1f})'):
                    f.poly([(-1.8, -1), (1.8, -1), (1.4, 5.4), (-.4, 8.6), (-1.8, 4)], PALE, z + .08)
                    f.rect(-2.1, -1.6, 4.2, 1.8, BRASS, z + .1)
        if back or not (p.ahead or side):
            arms(.5)
        if back:
            hold(f, p, MID + (-11 if p.left_handed else 11), 12)
        if side:
            f.poly([(12.6, 14), (16, 10.6), (22.4, 11.6), (23.4, 17), (21, 26), (14.4, 26)], STEEL_, .6)
        else:
            f.poly([(6.8, 13.4), (12, 10.4), (23, 10.4), (28.2, 13.4), (24.2, 22), (22, 26.4), (13, 26.4), (10.8, 22)], STEEL_, .6)
        with f.dyed(1, PLATE):
            if side:
                f.poly([(14.4, 11.6), (20.6, 11), (22, 15.6), (17.4, 17.6), (13.4, 15)], '#e8eceb', .78)
            else:
                f.poly([(6.8, 13.4), (12, 10.4), (14.2, 13.6), (10, 17)], '#e8eceb', .76)
                f.poly([(28.2, 13.4), (23, 10.4), (20.8, 13.6), (25, 17)], '#e8eceb', .76)
        f.rect(14, 22.4, 7.4, 1.8, BRASS, .7)
        x = 1.8 if side else 0
        with f.moved(f'translate({p.head[0] + x:.2f} {p.head[1]:.2f})'):
            f.path('M12.8 11.4L13.6 5.6L17.5 3.4L21.4 5.6L22.2 11.4L17.5 13.6Z', DARK, .82)
            if not back:
                f.rect(14.6 + x, 7.6, 5.8 - x * .6, 1.8, '#ff6a4d', None, lamp=on)
        if not back:
            f.circ(MID + x, 17.6, 1.5, '#ff6a4d', None, lamp=.8 * on)
        if side or p.ahead and not back:
            arms(.86)
            if p.tool != 'gun':
                hold(f, p, 23 if side else MID, 24)


def boarder_ion(f, p):
    """A caged ball of ion light on claws; `spark` is its charge."""
    side, back, on = p.view == 'right', p.view == 'up', awake(p)
    legs(f, p, (14.6, 17.5, 20.4) if side else (11.4, 17.5, 23.6), 2, 1.9)
    with f.moved(broken(p)):
        for i, s in enumerate((-1, 1)):
            dx, dy = p.hands[i][0] * .6, p.hands[i][1] * .6
            x, y = MID + s * 12 + dx, 12 + dy
            f.path(f'M{MID + s * 8} 17Q{MID + s * 13.6 + dx:.2f} {18 + dy * .5:.2f} {x:.2f} {y:.2f}', None, .7, stroke=STEEL_, sw=2)
            f.poly([(x - 1.5, y + 1), (x + 1.5, y + 1), (x - s * .8, y - 4.6)], PALE, .78)
        f.circ(MID, 16, 10.2, STEEL_, .6)
        with f.dyed(1, PLATE):
            f.path('M8.2 12.4A10.2 10.2 0 0 1 26.8 12.4L22.6 13.4A6.4 6.4 0 0 0 12.4 13.4Z', '#e8eceb', .76)
        x = MID + (2 if side else 0)
        f.circ(x, 16.4, 6.6, DARK, .5)
        if back:
            for k in range(3):
                f.rect(13.4, 13.6 + k * 2.4, 8.2, 1.1, STEEL_, .7, r=.5)
        else:
            f.circ(x, 16.4, 3.4 + 1.2 * p.spark, '#79d8fd', None, lamp=on * (.8 + .2 * p.spark))
            f.circ(x, 16.4, 1.4 + 1.6 * p.spark, '#ffffff', None, lamp=on)
        f.path(f'M{x - 6.4} 16.4H{x + 6.4}M{x} 10V22.8', None, .8, stroke=BRASS, sw=1)
        if p.tool == 'gun':
            a = math.radians(p.aim)
            f.path(f'M{x} 16.4L{x + math.cos(a) * 9:.2f} {16.4 + math.sin(a) * 8:.2f}', None, None, stroke='#79d8fd', sw=1.6, lamp=1)
            f.circ(x + math.cos(a) * 9, 16.4 + math.sin(a) * 8, 1.6, '#ffffff', None, lamp=1)


def drone_bolt(f):
    """Drones' shots keep their colour."""
    f.path('M17.5 9Q19.6 12 18.6 23Q17.5 27 16.4 23Q15.4 12 17.5 9Z', '#ffb454', None, lamp=1)
    f.path('M17.5 10V20', None, None, stroke='#ffffff', sw=1.2, lamp=1)
