"""Crystal folk: facets and spikes. Layer 1 colours the crystal."""
from figure import *

A, B, C, E, W = '#4c7fc4', '#7db4ea', '#b9e2fb', '#2f4f92', '#f2fbff'


def crystal(f, p):
    (side if p.view == 'right' else front)(f, p)


def facets(f, p, spin, *shapes):
    """Facets that hold together; when the figure dies, they fall as one piece."""
    x = sum(q[0] for q in shapes[0][0]) / len(shapes[0][0])
    y = sum(q[1] for q in shapes[0][0]) / len(shapes[0][0])
    with f.moved(crumbled(p.fall, round(x, 2), round(y, 2), spin)), f.dyed(1, B):
        for points, colour, z in shapes:
            f.poly(points, colour, z)


def front(f, p):
    back, (l, r) = p.view == 'up', p.feet
    facets(f, p, -60, ([(12, 24 + p.bob), (16.4, 24.6 + p.bob), (15 + l[0], 31.4 + l[1]), (12.4 + l[0], 30 + l[1])], E, .4))
    facets(f, p, 60, ([(23, 24 + p.bob), (18.6, 24.6 + p.bob), (20 + r[0], 31.4 + r[1]), (22.6 + r[0], 30 + r[1])], E, .4))
    with f.moved(hung(p)):
        def arms():
            for i, s in enumerate((-1, 1)):
                dx, dy = p.hands[i]
                far = lambda y: max(0, min(1, (y - 12) / 12))
                pts = [(MID + s * x + dx * far(y), y + dy * far(y)) for x, y in ((8.1, 14), (13.3, 9.6), (10.9, 16.4), (11.9, 24.8), (6.9, 20))]
                facets(f, p, s * 110, (pts, B if s < 0 else A, .84 if p.ahead and not back else .52))
        if back:
            hold(f, p, 5 if p.left_handed else 30, 12)
        if not p.ahead or back:
            arms()
        facets(f, p, 25, ([(9, 13.6), (17.5, 11), (26, 13.6), (22.8, 25.6), (17.5, 28.4), (12.2, 25.6)], A, .6))
        facets(f, p, -80, ([(9, 13.6), (17.5, 11), (17.5, 20)], C, .68), ([(9, 13.6), (17.5, 20), (12.2, 25.6)], B, .62))
        facets(f, p, 80, ([(26, 13.6), (17.5, 20), (22.8, 25.6)], E, .56))
        with f.moved(f'translate({p.head[0]:.2f} {p.head[1]:.2f})'):
            facets(f, p, 140, ([(17.5, 1.4), (22.6, 7), (20.6, 13.6), (17.5, 15), (14.4, 13.6), (12.4, 7)], B, .8), ([(17.5, 1.4), (12.4, 7), (17.5, 9)], W, .88),
                   ([(17.5, 1.4), (22.6, 7), (17.5, 9)], B, .84), ([(22.6, 7), (20.6, 13.6), (17.5, 15), (17.5, 9)], A, .8),
                   ([(12.4, 7), (14.4, 13.6), (17.5, 15), (17.5, 9)], C, .8))
            facets(f, p, -150, ([(13, 4.6), (10.4, 1.4), (11.6, 7)], C, .7))
            facets(f, p, 150, ([(22, 4.6), (24.6, 1.4), (23.4, 7)], A, .7))
            if not back and p.fall < .2:
                f.poly([(13.8, 8.8), (16.6, 10), (16, 11.6), (14.2, 10.6)], '#14224a')
                f.poly([(21.2, 8.8), (18.4, 10), (19, 11.6), (20.8, 10.6)], '#14224a')
        if not back and p.fall < .5:
            f.poly([(17.5, 16.4), (19.2, 19), (17.5, 21.6), (15.8, 19)], W, .8, lamp=.55)
        if p.ahead and not back:
            arms()
            hold(f, p, MID, 23)


def side(f, p):
    (ax, ay), (bx, by) = p.feet
    facets(f, p, 0, ([(15, 24), (19, 25), (17.4 + ax, 31.4 + ay), (14.4 + ax, 30 + ay)], E, .36))
    facets(f, p, 0, ([(16.4, 24.6), (20.4, 24), (20.6 + bx, 30 + by), (18 + bx, 31.4 + by)], A, .42))
    with f.moved(hung(p)):
        facets(f, p, 0, ([(13, 13.4), (6.4, 8.2), (9.4, 15.8), (8, 23), (13.6, 21)], B, .5))
        facets(f, p, 0, ([(12.4, 13.6), (18.6, 11), (23.2, 14.4), (21.6, 25.6), (17.4, 28.2), (13.6, 25)], A, .58), ([(12.4, 13.6), (18.6, 11), (18, 20)], C, .66),
               ([(12.4, 13.6), (18, 20), (13.6, 25)], B, .62), ([(23.2, 14.4), (18, 20), (21.6, 25.6)], E, .56))
        facets(f, p, 0, ([(17, 1.4), (23.2, 5.8), (24, 11), (20.4, 14.6), (15.4, 13.4), (13.2, 7)], B, .8), ([(17, 1.4), (13.2, 7), (19, 8.6)], W, .86),
               ([(17, 1.4), (23.2, 5.8), (19, 8.6)], C, .84), ([(23.2, 5.8), (24, 11), (20.4, 14.6), (19, 8.6)], A, .78))
        f.poly([(20.6, 8.8), (23.6, 8.4), (23.4, 10.6), (21, 10.8)], '#14224a')
        dx, dy = p.hands[1][0] * .8, p.hands[1][1]
        hold(f, p, 24 + dx, 24 + dy)
        facets(f, p, 0, ([(17, 16), (22 + dx * .5, 18.6 + dy * .5), (24.4 + dx, 24.6 + dy), (19 + dx * .5, 22 + dy * .6)], C, .74))


def splinter(f):
    f.poly([(17.5, 8), (20.4, 17), (17.5, 25)], '#5f93d8', .6)
    f.poly([(17.5, 8), (14.6, 17), (17.5, 25)], '#d6f0ff', .75)
    f.path('M17.5 11V21', None, None, stroke='#ffffff', sw=.8, lamp=.9)
