"""Fleets that lie far behind a battle, their great gun ship, and the bolt that it or a planet fires."""
from catalogue import film, picture
from kit import *

HAZE = '#0f1a2c'  # distance: hulls sink into the colour of the sky, lamps do not


def mirrored(pts, c):
    return pts + [(x, 2 * c - y) for x, y in reversed(pts)]


def spire(p, x, y, k, ribs=5):
    """A hunter's ship, bow to the right: a long needle through strict ribs, gold edges, red windows."""
    at = lambda pts: mirrored([(x + a * k, y + b * k) for a, b in pts], y)
    for i in range(ribs):
        a, reach = -62 + i * 22, 34 - 4.5 * abs(i - 1.4)
        p.poly(at([(a, -4), (a - 13, -reach), (a - 5, -reach - 2), (a + 11, -4)]), '#2a2f4c', .50)
        p.poly(at([(a - 11, -reach + 3), (a - 16, -reach - 4), (a - 7, -reach + 2)]), '#c9a24d', .58)
    p.poly(at([(-92, -7), (-60, -12), (10, -10), (60, -5), (104, 0)]), '#3a4065', .70)
    p.poly(at([(-40, -4), (40, -3), (66, 0)]), '#4b5280', .85)
    p.poly(at([(76, -2.6), (104, 0)]), '#c9a24d', .8)
    for i in range(6):
        p.circ(x + (-34 + i * 14) * k, y, max(.8, 1.5 * k), '#ff5a4a', None, lamp=1)
    for b in (-4.5, 0, 4.5):
        p.ell(x - 92 * k, y + b * k, 3.2 * k, 1.8 * k, '#ff8a6a', None, lamp=1)


def lantern(p, x, y, k, wide=1.0):
    """A ship of the home fleet: forked bow, swept guards, warm lamps."""
    at = lambda pts: [(x + a * k, y + b * k * wide) for a, b in pts]
    both = lambda pts, c, z: (p.poly(at(pts), c, z), p.poly(at([(a, -b) for a, b in pts]), c, z))
    p.poly(mirrored(at([(-70, -10), (-20, -16), (40, -13), (62, 0)]), y), '#32414e', .45)
    both([(-30, -12), (10, -26), (78, -19), (100, -8), (64, -8), (20, -11)], '#3a7f8e', .64)
    both([(60, -21), (78, -19), (100, -8), (80, -8)], '#e3dcc6', .74)
    both([(-76, -14), (-50, -24), (-8, -25), (-22, -13), (-58, -8)], '#2e6878', .60)
    both([(-86, -30), (-40, -32), (16, -27), (-30, -25)], '#e3dcc6', .74)
    p.poly(mirrored(at([(-36, -5), (30, -4), (44, 0)]), y), '#4a6472', .8)
    for i in range(5):
        p.circ(x + (-22 + i * 12) * k, y, max(.8, 1.4 * k), AMBER, None, lamp=1)
    for b in (-10, 0, 10):
        p.ell(x - 76 * k, y + b * k * wide, 3.4 * k, 2.2 * k, '#ffc890', None, lamp=1)


def far(piece, haze):
    """Renders a piece as a dim shape in the sky, and its lamps as bright as ever."""
    lamps, piece.lamp = ''.join(piece.lamp), []
    s = piece.render(4, relief=4, form=4, shadow=3, grain=.01, rim=.15)
    s[..., :3] = s[..., :3] * (1 - haze) + rgb(HAZE) * haze
    shine = down(rsvg(doc(piece.w, piece.h, lamps), piece.w * 4, piece.h * 4), 4)
    shine = shine[..., :3] * shine[..., 3:]
    return add_glow(s, np.clip(shine * .8 + ndi.gaussian_filter(shine, (1.8, 1.8, 0)) * 1.3, 0, 1))


SHIPS = {'spire': spire, 'lantern': lantern}


def squadron(kind, ships, haze):
    """Ships as (x, y, scale) on 300 x 300, the far ones first."""
    p = Piece(300, 300)
    for x, y, k in ships:
        SHIPS[kind](p, x, y, k)
    return far(p, haze)


def gun_ship():
    """The hunters' great ship, 568 x 157: a hull full of ribs around one long gun."""
    p = Piece(568, 157, 4)
    c = 78
    at = lambda pts: mirrored([(x, c + y) for x, y in pts], c)
    for i in range(11):
        x, reach = 70 + i * 31, 62 - 3.4 * abs(i - 3.5)
        p.poly(at([(x, -14), (x - 20, -reach), (x - 8, -reach - 3), (x + 16, -14)]), '#2a2f4c', .48)
        p.poly(at([(x - 18, -reach + 5), (x - 25, -reach - 7), (x - 11, -reach + 3)]), '#c9a24d', .58)
    body = at([(20, -16), (60, -30), (300, -32), (380, -20), (430, -12), (520, -8), (520, 0)])
    p.poly(body, '#363c60', .62)
    p.panels((20, c - 34, 500, 68), p.clip_poly(body), (34, 8), 6, .08)
    p.poly(at([(90, -17), (330, -17), (372, 0)]), '#464d7a', .78)
    p.rect(350, c - 5, 200, 10, '#222742', .80, r=2)
    p.rect(538, c - 7, 14, 14, '#c9a24d', .86, r=2)
    for i in range(7):
        p.rect(372 + i * 22, c - 8, 5, 16, '#5b6290', .9, r=1)
    p.ell(553, c, 3.5, 4.5, '#ffb26a', None, lamp=1)
    for row in (-11, 11):
        for i in range(14):
            p.rect(104 + i * 16, c + row - 1, 6, 2, '#ff6a55', None, lamp=.9)
    for y in (-20, -7, 7, 20):
        p.ell(20, c + y, 6, 4.4, '#ff9a78', None, lamp=1)
    return far(p, .45)


def defence_bolt():
    """A heavy bolt that comes from far away: it is drawn up to eight times as large, so it is soft all through."""
    frames, (w, h) = [], (26, 26)
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    for i in range(4):
        beat = 1 + .12 * math.sin(i * math.pi / 2)
        u, v = (x + .5 - w / 2) / 3.1, (y + .5 - h / 2 + 1.5) / (5.6 * beat)
        v = np.where(v > 0, v * .72, v * 1.25)  # a blunt head that flies upwards, a tail that thins out
        d = u * u * (1 + np.clip(v, 0, 2)) + v * v
        skin, heart = np.exp(-d * 1.1), np.exp(-d * 3.6)
        edge = np.clip(np.minimum(np.minimum(x, w - 1 - x), np.minimum(y, h - 1 - y)) / 4, 0, 1)
        colour = rgb('#ff7a3a') * (1 - heart[..., None]) + rgb('#fff4d8') * heart[..., None]
        frames.append(np.dstack([colour, np.clip(skin * 1.1, 0, 1) * edge]))
    return frames


picture('ship/fleet/fleet_1_med.png', squadron, 'spire', [(96, 84, .42), (150, 152, 1.12), (220, 236, .5)], .66)
picture('ship/fleet/fleet_2_med.png', squadron, 'spire', [(206, 92, .55), (110, 196, .95)], .66)
picture('ship/fleet/fleet_1_small.png', squadron, 'spire', [(110, 110, .34), (176, 150, .5), (118, 192, .38)], .76)
picture('ship/fleet/fleet_2_small.png', squadron, 'spire', [(150, 128, .42), (206, 180, .3), (92, 186, .28)], .76)
picture('ship/fleet/fleetfed_1_med.png', squadron, 'lantern', [(212, 76, .45), (146, 156, 1.1), (78, 238, .5)], .66)
picture('ship/fleet/fleetfed_2_med.png', squadron, 'lantern', [(108, 96, .92), (208, 204, .6)], .66)
picture('ship/fleet/fleetfed_1_small.png', squadron, 'lantern', [(182, 108, .34), (132, 150, .5), (190, 196, .36)], .76)
picture('ship/fleet/fleetfed_2_small.png', squadron, 'lantern', [(140, 132, .42), (92, 176, .28), (204, 186, .3)], .76)
picture('ship/fleet/fleet_big.png', gun_ship)
film('pds', 'effects/defence_bolt.png', defence_bolt, 4, 26, 26, 0.3)
