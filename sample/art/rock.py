"""Rock folk: a broad block with embers in its cracks. Layer 1 colours the stone."""
from figure import *

STONE, LIGHT_, DARK, HOT = '#84705f', '#a38f7a', '#4b3d35', '#ff8a3c'


def rock(f, p):
    (side if p.view == 'right' else front)(f, p)


def slab(f, p, spin, *shapes):
    """Shapes that hold together; when the figure dies, they fall as one piece."""
    x = sum(q[0] for q in shapes[0][0]) / len(shapes[0][0])
    y = sum(q[1] for q in shapes[0][0]) / len(shapes[0][0])
    with f.moved(crumbled(p.fall, round(x, 2), round(y, 2), spin)):
        for points, colour, z in shapes:
            with f.dyed(1, LIGHT_):
                f.poly(points, colour, z)


def ember(f, p, tag, *a, lamp=1.0, **k):
    if p.fall < .2:
        getattr(f, tag)(*a, lamp=max(.05, lamp * (1 - 1.4 * p.fall)), **k)


def front(f, p):
    back, (l, r) = p.view == 'up', p.feet
    slab(f, p, -20, ([(10, 25 + p.bob), (16.4, 25 + p.bob), (16.4 + l[0], 31.4 + l[1]), (9 + l[0], 31.4 + l[1])], DARK, .35))
    slab(f, p, 20, ([(18.6, 25 + p.bob), (25, 25 + p.bob), (26 + r[0], 31.4 + r[1]), (18.6 + r[0], 31.4 + r[1])], DARK, .35))
    with f.moved(hung(p)):
        def arms():
            for i, s in enumerate((-1, 1)):
                dx, dy = p.hands[i][0] * .8, p.hands[i][1] * .8
                z = .86 if p.ahead and not back else .5
                pts = [(13.1, -2.5), (8.5, -5.7), (6.9, -.5), (7.9, 9.3), (12.9, 9.5), (14.3, 3.5)]
                far = lambda y: max(0, min(1, (y + 6) / 15))   # the shoulder stays, the fist goes all the way
                slab(f, p, s * 70, ([(MID + s * x + dx * far(y), 17.5 + y + dy * far(y)) for x, y in pts], STONE, z))
        if back:
            hold(f, p, 5 if p.left_handed else 30, 12)
        if not p.ahead or back:
            arms()
        slab(f, p, 12, ([(7.6, 12.4), (13, 9.6), (22, 9.6), (27.4, 12.4), (26.4, 22), (23, 27), (12, 27), (8.6, 22)], STONE, .62))
        slab(f, p, -50, ([(7.6, 12.4), (13, 9.6), (17, 12.6), (14, 18), (9, 17)], LIGHT_, .72))
        slab(f, p, 50, ([(27.4, 12.4), (22, 9.6), (20, 13.6), (22, 18), (26.6, 17)], mix(LIGHT_, STONE, .5), .68))
        with f.moved(f'translate({p.head[0]:.2f} {p.head[1]:.2f})'):
            head = [([(11.4, 6.4), (14.6, 3.4), (20.8, 3.2), (23.8, 6.6), (23, 13), (12.4, 13.2)], LIGHT_, .82)]
            slab(f, p, 35, *head, *([([(14, 5), (19, 4.4), (17, 8)], STONE, .88)] if back else []))
            if not back:
                ember(f, p, 'poly', [(12.6, 8), (16.6, 9), (16.6, 10.6), (13, 10.2)], HOT, None)
                ember(f, p, 'poly', [(22.6, 8), (18.6, 9), (18.6, 10.6), (22.2, 10.2)], HOT, None)
        if back:
            f.path('M14 16L17 20L15.4 24.4M17 20L21.6 18.6', None, None, stroke=DARK, sw=1.2, op=1 - p.fall)
        else:
            ember(f, p, 'path', 'M15 19L17.4 21.4L16.4 24M17.4 21.4L20.4 20.2', None, None, stroke=HOT, sw=1, lamp=.85)
        if p.ahead and not back:
            arms()
            hold(f, p, MID, 24)


def side(f, p):
    (ax, ay), (bx, by) = p.feet
    slab(f, p, 0, ([(12, 25), (18, 25), (17.4 + ax * .8, 31.4 + ay), (10.6 + ax * .8, 31.4 + ay)], DARK, .32))
    slab(f, p, 0, ([(15, 25), (21.4, 25), (22 + bx * .8, 31.4 + by), (15 + bx * .8, 31.4 + by)], mix(DARK, STONE, .3), .38))
    with f.moved(hung(p)):
        slab(f, p, 0, ([(9.4, 13), (14.6, 9.8), (22.6, 11), (25.4, 16), (23.6, 26.6), (12, 27), (8.6, 20)], STONE, .55))
        slab(f, p, 0, ([(14, 6), (17.4, 3.2), (23.6, 3.8), (26.4, 7.2), (25, 13), (15, 13.2)], LIGHT_, .78))
        ember(f, p, 'poly', [(22, 8), (26, 8.2), (25.4, 10.4), (22.4, 10.2)], HOT, None)
        dx, dy = p.hands[1][0], p.hands[1][1] * .9
        far = lambda y: max(0, min(1, (y - 13) / 13))
        hold(f, p, 19 + dx, 25 + dy)
        slab(f, p, 0, ([(x + dx * far(y), y + dy * far(y)) for x, y in ((12.6, 14), (19, 12.6), (20.8, 18), (20.2, 27.4), (14.4, 27.6), (13, 21))], LIGHT_, .74))
        ember(f, p, 'path', f'M{15.4 + dx * .3:.2f} {18 + dy * .3:.2f}l2.2 2.4l-.8 3.2', None, None, stroke=HOT, sw=1, lamp=.8)


def stone(f):
    f.poly([(17.5, 11), (21, 14), (20.6, 20), (17.5, 23), (14.2, 19.6), (14.4, 14)], '#a38f7a', .7)
    f.poly([(17.5, 11), (21, 14), (18, 17)], '#c4b29c', .8)
    f.path('M16 18L18 20', None, None, stroke=HOT, sw=1, lamp=.9)
