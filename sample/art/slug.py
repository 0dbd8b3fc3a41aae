"""Slug telepaths: a drop with eye stalks. Layer 1 colours the skin."""
from figure import *

SKIN, BELLY, DARK, GEM = '#b0568f', '#f0c6cf', '#5c2450', '#ffd1f4'


def slug(f, p):
    """It creeps by stretching and shrinking; dead, it melts."""
    wave = math.sin(p.beat * 6.283) if p.feet != ((0, 0), (0, 0)) else 0
    tall = 1 - .05 * wave - .68 * p.fall
    wide = 1 + .05 * wave + .14 * p.fall
    with f.moved(f'translate({MID * (1 - wide):.2f} {31 * (1 - tall):.2f}) scale({wide:.3f} {tall:.3f})'):
        (side if p.view == 'right' else front)(f, p, wave)


def front(f, p, wave):
    back = p.view == 'up'
    lean = p.lean * .5
    with f.moved(f'skewX({-lean:.2f}) translate({31 * math.tan(math.radians(lean)):.2f} {p.bob * .5:.2f})'):
        with f.dyed(1, SKIN):
            f.path(f'M{6.4 - wave} 30.4Q6 26.6 10 24Q10.6 14 12.2 11Q17.5 6.6 22.8 11Q24.4 14 25 24Q29 26.6 {28.6 + wave} 30.4Q17.5 33.4 {6.4 - wave} 30.4Z', SKIN, .55)
        if back:
            for x, y, r in ((14, 16, 1.5), (20.6, 18, 1.9), (15.4, 22.4, 2), (20, 26, 1.6), (12, 27, 1.4)):
                f.circ(x, y, r, DARK, .60, op=.75)
        else:
            f.path('M12.8 30.6Q12.6 18.6 14.4 15.6Q17.5 13.8 20.6 15.6Q22.4 18.6 22.2 30.6Q17.5 31.6 12.8 30.6Z', BELLY, .62)
            for y in (20, 23.2, 26.4):
                f.path(f'M13.4 {y}Q17.5 {y + 1.4} 21.6 {y}', None, None, stroke=mix(BELLY, DARK, .4), sw=.8)
            f.path('M15 13.4Q17.5 14.8 20 13.4', None, None, stroke=DARK, sw=.9)
        for i, s in enumerate((-1, 1)):
            sway = .8 * math.sin(p.beat * 6.283 + i) * (p.beat > 0) + p.head[0]
            with f.dyed(1, SKIN):
                f.limb(MID + s * 3.2, 10.6, MID + s * 5 + sway * .8, 5, 2, SKIN, .7)
            if back:
                with f.dyed(1, SKIN):
                    f.circ(MID + s * 5.2 + sway, 4.4, 2.5, SKIN, .85)
            else:
                f.circ(MID + s * 5.2 + sway, 4.4, 2.5, '#fff4dc', .85)
                f.circ(MID + s * 4.9 + sway * 1.2, 4.7, 1.15, '#201018')
        f.circ(MID, 10.2, 1.6, GEM, .8, lamp=0 if back or p.fall > .5 else .9)
        if back:
            hold(f, p, 8 if p.left_handed else 27, 15)
        for i, s in enumerate((-1, 1)):
            x, y = MID + s * 9.4 + p.hands[i][0] * .7, 21.4 + p.hands[i][1] * .7
            with f.dyed(1, SKIN):
                f.arm((MID + s * 6.6, 18), (x, y), 2.5, mix(SKIN, '#ffffff', .08), .76 if p.ahead and not back else .6, -s)
        if not back:
            hold(f, p, MID + (p.hands[0][0] + p.hands[1][0]) * .35, 21.4 + (p.hands[0][1] + p.hands[1][1]) * .35)


def side(f, p, wave):
    with f.moved(f'translate(0 {p.bob * .5:.2f})'):
        with f.dyed(1, SKIN):
            f.path(f'M{2.8 - wave * 1.4:.2f} 30.6Q4.6 27 10 26.4Q12.6 24 13 15Q13.4 9 18 9Q23.4 9.6 23.2 15.4Q23.6 24 25.6 26.8'
                   f'Q{27.8 + wave:.2f} 28.6 {27 + wave:.2f} 30.6Q15 33 {2.8 - wave * 1.4:.2f} 30.6Z', SKIN, .55)
        f.path('M20 30.8Q19.6 18 20.6 14.6Q23 14.4 23.2 17Q23.6 24 25.6 26.8Q27.6 28.8 27 30.6Z', BELLY, .6)
        for x, y, r in ((16, 15, 1.4), (14.8, 20, 1.8), (11, 28, 1.3), (17, 26, 1.5)):
            f.circ(x, y, r, DARK, None, op=.7)
        sway = .8 * math.sin(p.beat * 6.283) * (p.beat > 0)
        with f.dyed(1, SKIN):
            f.limb(17, 10, 17.2 + sway * .8, 4.8, 2, SKIN, .66)
            f.circ(17.6 + sway, 4.4, 2.3, mix(SKIN, '#fff4dc', .6), .74)
            f.limb(20.4, 10.2, 22.4 + sway * .8, 5.2, 2, SKIN, .78)
        f.circ(22.8 + sway, 4.6, 2.5, '#fff4dc', .86)
        f.circ(23.9 + sway, 4.8, 1.15, '#201018')
        x, y = 22.6 + p.hands[1][0] * .7, 21.6 + p.hands[1][1] * .7
        hold(f, p, x + 1, y)
        with f.dyed(1, SKIN):
            f.arm((19.4, 18.6), (x, y), 2.5, mix(SKIN, '#ffffff', .08), .75, -1)
        f.circ(22, 11.4, 1.4, GEM, .8, lamp=.8)
