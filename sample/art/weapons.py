"""The ships' weapons, seen from above with the muzzle up: 30 x 75 px a frame, eight frames each.

Frames 0-3 charge (the moving parts come forward), 4 is charged, 5-7 fire. A glow of its own fades in over the charging frames.
A weapon is one function that draws it for a `Gun` in some state, on a grid of 24 x 60, and one line in WEAPONS.
"""
from catalogue import entry, picture, sheet
from kit import *

FRAME_W, FRAME_H = 30, 75
CHARGED, FIRE, FRAMES = 4, 5, 8
LIGHT = dict(relief=6.2, bevel=.5, form=3.7, belly=.8, shadow=3.7, amb=(.34, .38, .46), edge=.5, wear=.5, gloss=.25)
STEEL_, DARK, PALE, BRASS = '#6f7e89', '#26313b', '#c4cdd0', '#c98b3c'
C = 12  # the middle of the grid


class Gun:
    """A weapon in one state: `ready` 0..1 how far it is charged, `lit` 0..1 its lamps, `back` px of recoil, `shot` 0..1 the muzzle flash."""

    def __init__(self, frame, hot, paint):
        self.piece = Piece(FRAME_W, FRAME_H)
        self.hot, self.paint, self.frame = hot, paint, frame
        self.ready = min(frame / CHARGED, 1)
        self.lit = (0, 0, 0, 0, .85, 1, .8, .45)[frame]
        self.back = (0, 0, 0, 0, 0, 2.4, 1.5, .5)[frame]
        self.shot = (0, 0, 0, 0, 0, 1, .45, .12)[frame]
        self.muzzles = []

    def lamp(self, tag, *a, **k):
        """A shape that gives light when the weapon is charged and is dark glass otherwise."""
        getattr(self.piece, tag)(*a, self.hot if self.lit else mix(self.hot, '#1a232d', .72), **k, lamp=self.lit)

    def foot(self, marks):
        """The block that sits in the hull; brass bands tell the mark."""
        p = self.piece
        p.rect(C - 8, 40, 16, 19, DARK, .35, r=2)
        p.rect(C - 6.4, 42, 12.8, 15, '#55636f', .5, r=2)
        for i in range(marks):
            p.rect(C - 6.4, 54 - i * 2.6, 12.8, 1.6, BRASS, .56)

    def muzzle(self, x, y, size=1.0):
        self.muzzles.append((x, y, size))


def barrel(g, x, top, width, length, hot=True):
    p, b = g.piece, g.back
    p.rect(x - width / 2, top + b, width, length, STEEL_, .60, r=1)
    p.rect(x - width * .7, top + b, width * 1.4, max(3, width), PALE, .72, r=.8)
    if hot:
        g.lamp('rect', x - width * .21, top + max(3, width) + 1.6 + b, width * .42, length * .5, r=.5)
    g.muzzle(x, top + b)


def laser(g, barrels, half, fins=0):
    """Barrels as (x, top, width) before a housing `half` wide."""
    p, b = g.piece, g.back
    for x, top, width in barrels:
        barrel(g, C + x, top, width, 36 - top)
    p.rect(C - half, 29 + b, half * 2, 18, g.paint, .68, r=2.2)
    p.rect(C - half, 34 + b, half * 2, 2, DARK, .6)
    for i in range(fins):
        for s in (1, -1):
            p.rect(C + s * (half + .6) - 1, 31 + i * 4 + b, 2, 2.6, BRASS, .7, r=.6)
    g.lamp('rect', C - half * .55, 39.5 + b, half * 1.1, 2.4, r=1)


def hull_laser(g):
    p, b = g.piece, g.back
    for s in (1, -1):
        p.poly([(C + s * 3, 30 + b), (C + s * 6.4, 22 + b), (C + s * 4.6, 8 + b), (C + s * 3, 19 + b)], PALE, .66)
    laser(g, [(0, 13, 4.6)], 6)


def chaingun(g):
    """Six barrels on a turning drum, three of which are visible."""
    p, b, turn_ = g.piece, g.back, g.frame * .31
    for i in range(6):
        a = turn_ + i * math.pi / 3
        if math.cos(a) > -.1:
            x, z = C + math.sin(a) * 5, .56 + math.cos(a) * .14
            p.rect(x - 1.3, 9 + b, 2.6, 26, mix(STEEL_, PALE, max(0, math.cos(a)) * .5), z, r=.8)
            g.lamp('rect', x - .5, 12 + b, 1, 8, r=.4)
    for y in (14, 23):
        p.rect(C - 6.6, y + b, 13.2, 2.4, DARK, .78, r=1)
    p.rect(C - 7.4, 30 + b, 14.8, 17, g.paint, .70, r=3)
    p.circ(C, 39 + b, 4, DARK, .6)
    g.lamp('circ', C, 39 + b, 2.2)
    g.muzzle(C, 9 + b, 1)


def coil_gun(g, coils, tip):
    """A barrel in coils that light up one by one while it stores shots."""
    p, b = g.piece, g.back
    barrel(g, C, tip, 4.4, 34 - tip, hot=False)
    for i in range(coils):
        y = 30 - i * (22 / coils) + b
        on = g.ready * coils > i + .5 or g.lit
        p.rect(C - 5.4, y - 1.8, 10.8, 4.2, DARK, .72, r=1.6)
        p.rect(C - 4, y - .7, 8, 2, g.hot if on else mix(g.hot, '#1a232d', .72), .76, r=1, lamp=(.5 + .5 * g.lit) if on else 0)
    p.rect(C - 6.4, 34 + b, 12.8, 13, g.paint, .68, r=2.2)
    g.lamp('circ', C, 40.5 + b, 2.2)


def ion(g, rings, tip, spires=(0,)):
    """Cups on a spire with a ball of light at the tip."""
    p, b = g.piece, g.back
    for x in spires:
        w = 1 if len(spires) == 1 else .58
        for i in range(rings):
            r, y = (7.4 - i * 1.3) * w, 33 - i * (22 / rings) + b
            p.ell(C + x, y, r, 2.5, STEEL_, .58 + i * .05)
            p.ell(C + x, y - .6, max(r - 1.6, .8), 1.5, DARK, .5)
        p.rect(C + x - 1.2, tip + b, 2.4, 37 - tip, PALE, .7, r=1)
        g.lamp('rect', C + x - .7, tip + 5 + b, 1.4, 24 - tip, r=.5)
        g.lamp('circ', C + x, tip + b, 3.1 * (w + .1))
        g.muzzle(C + x, tip + b, .9)
    p.rect(C - (4.6 if len(spires) == 1 else 7.4), 35 + b, 9.2 if len(spires) == 1 else 14.8, 12, g.paint, .66, r=2)


def rocket(p, x, y, length, width, nose, band, z=.64):
    w = width / 2
    p.path(f'M{x - w} {y + length}V{y + width * 1.5}Q{x} {y - width * .7} {x + w} {y + width * 1.5}V{y + length}Z', PALE, z)
    p.path(f'M{x - w} {y + width * 1.5}Q{x} {y - width * .7} {x + w} {y + width * 1.5}Z', nose, z + .04)
    p.rect(x - w, y + length * .45, width, 2, band, None)


def launcher(g, tubes, width, nose='#b5482f', head=None):
    """A rack of rockets that rise while it charges; the one that was fired is missing."""
    p = g.piece
    p.rect(C - 8.4, 15, 16.8, 32, g.paint, .60, r=2.6)
    p.rect(C - 6.6, 12, 13.2, 32, DARK, .42, r=1.6)
    n = len(tubes)
    for i, x in enumerate(tubes):
        gone = g.shot and i == n // 2
        if not gone:
            y = 22 - 9 * g.ready
            rocket(p, C + x, y, 42 - y, width, nose, g.hot)
            if head:
                head(p, C + x, y)
        g.muzzle(C + x, 13, .9 if i == n // 2 else 0)
    p.rect(C - 8.4, 27, 16.8, 3.2, g.paint, .78, r=1)
    p.rect(C - 8.4, 36, 16.8, 2, BRASS, .74)
    g.lamp('rect', C - 3, 43.4, 6, 2, r=.8)


def drill(p, x, y):
    p.poly([(x - 3, y + 3), (x, y - 4), (x + 3, y + 3)], BRASS, .74)
    p.path(f'M{x - 2} {y + 1.4}L{x + 1.4} {y - .4}M{x - 1} {y - 1.2}L{x + .8} {y - 2.2}', None, None, stroke=DARK, sw=.7)


def fork(p, x, y):
    for s in (1, -1):
        p.poly([(x + s * .6, y + 3), (x + s * 3.4, y - 4), (x + s * 3.8, y + 4)], BRASS, .74)


def revolver(g):
    """A drum of three rockets, one before the mouth."""
    p = g.piece
    p.rect(C - 4.6, 9, 9.2, 14, g.paint, .60, r=1.6)
    p.rect(C - 3, 8, 6, 14, DARK, .42, r=1.2)
    if not g.shot:
        rocket(p, C, 19 - 8 * g.ready, 12 + 8 * g.ready, 4.2, '#b5482f', g.hot)
    p.circ(C, 32, 11, g.paint, .66)
    for i in range(3):
        a = -math.pi / 2 + i * 2.094 + g.frame * .26
        x, y = C + math.cos(a) * 5.6, 32 + math.sin(a) * 5.6
        p.circ(x, y, 3.4, DARK, .56)
        if g.ready * 3 > i + .4:
            p.circ(x, y, 2.2, g.hot, .7, lamp=.35 + .5 * g.lit)
    p.circ(C, 32, 1.6, BRASS, .8)
    g.muzzle(C, 9, 1)


def beam(g, spread, top, prongs=False):
    """Two blades with a line of light between them. They close while the weapon charges."""
    p, gap = g.piece, 1.5 + 1.4 * (1 - g.ready)
    for s in (1, -1):
        X = lambda x: C + s * x
        p.poly([(X(spread + gap), 47), (X(spread + gap), 26), (X(gap + 2.4), top), (X(gap), top), (X(gap), 47)], g.paint, .66)
        p.poly([(X(gap + 2.4), top), (X(gap + spread * .65), top + 11), (X(gap), top + 11), (X(gap), top)], PALE, .74)
        if prongs:
            p.poly([(X(spread + gap), 30), (X(spread + gap + 2), 16), (X(spread + gap - 2.2), 23)], BRASS, .7)
    g.lamp('rect', C - 1.3, top + 5, 2.6, 41 - top, r=1)
    p.rect(C - 7.4, 31, 14.8, 2.4, DARK, .76)
    g.lamp('circ', C, 38.5, 2.8)
    g.muzzle(C, top + 1, .8)


def bomb(g, mark):
    """Two claws around a ball of light. The bomb disappears from between them: no shot leaves the weapon."""
    p, o = g.piece, 1.8 * (1 - g.ready)
    p.circ(C, 31, 9.6, g.paint, .62)
    p.circ(C, 31, 6.8, DARK, .46)
    for s in (1, -1):
        p.poly([(C + s * 9.2, 25), (C + s * (6.4 + o), 9), (C + s * (2.4 + o), 10), (C + s * 3.8, 24)], STEEL_, .7)
        p.poly([(C + s * (6.4 + o), 9), (C + s * (2.4 + o), 10), (C + s * 3, 15), (C + s * 7.4, 15)], PALE, .76)
    if g.shot < .9:
        g.lamp('circ', C, 31, 4.2)
    mark(p, C, 31)
    p.rect(C - 2, 39, 4, 8, PALE, .7, r=1)
    g.muzzle(C, 24, 1.2)


def mark_plain(p, x, y):
    p.circ(x, y, 1.3, DARK, .7)


def mark_star(p, x, y):
    p.path(f'M{x - 3} {y}H{x + 3}M{x} {y - 3}V{y + 3}M{x - 2} {y - 2}L{x + 2} {y + 2}M{x + 2} {y - 2}L{x - 2} {y + 2}', None, .7, stroke=DARK, sw=.8)


def mark_flame(p, x, y):
    p.path(f'M{x} {y - 3.2}Q{x + 3} {y} {x + 1.6} {y + 2.6}Q{x} {y + 3.6} {x - 1.6} {y + 2.6}Q{x - 2.6} {y} {x} {y - 3.2}Z', '#8a2f22', .7)


def mark_ring(p, x, y):
    p.circ(x, y, 2.2, None, .7, stroke=DARK, sw=.9)


def mark_cross(p, x, y):
    p.path(f'M{x - 2.4} {y}H{x + 2.4}M{x} {y - 2.4}V{y + 2.4}', None, .7, stroke='#1f5a34', sw=1.6)


def mark_lock(p, x, y):
    p.poly([(x, y - 3), (x + 2.4, y), (x, y + 3), (x - 2.4, y)], '#2f4f92', .7)


def mark_bolt(p, x, y):
    p.poly([(x + 1, y - 3), (x - 2, y + .6), (x, y + .6), (x - 1, y + 3), (x + 2, y - .6), (x, y - .6)], DARK, .7)


def mark_gear(p, x, y):
    p.circ(x, y, 2.2, None, .7, stroke='#1f5a34', sw=1.2, extra='stroke-dasharray="1.2 1"')


def crystal(g, shards):
    """Shards that grew out of the mount, as (x, top, half width)."""
    p, b = g.piece, g.back
    p.poly([(C - 8, 47), (C - 6, 34), (C, 30), (C + 6, 34), (C + 8, 47)], '#2f4f92', .55)
    for x, top, w in shards:
        t, cx = top + 5 * (1 - g.ready) + b, C + x
        foot = C + x * .45
        p.poly([(cx, t), (cx + w, t + 9), (foot + w * .8, 44), (foot, 46)], '#4c7fc4', .62)
        p.poly([(cx, t), (cx - w, t + 9), (foot - w * .8, 44), (foot, 46)], '#a8d6f6', .72)
        g.lamp('poly', [(cx - .5, t + 8), (cx + .5, t + 8), (foot + .7, 40), (foot - .7, 40)])
        g.muzzle(cx, t, .8)
    p.poly([(C - 8, 47), (C - 3, 38), (C + 2, 47)], '#7db4ea', .74)
    p.poly([(C + 8, 47), (C + 4, 40), (C, 47)], '#4c7fc4', .70)


def flak(g, tubes, width):
    """Short wide tubes in a pierced jacket."""
    p, b = g.piece, g.back * 1.4
    for x in tubes:
        p.rect(C + x - width / 2, 13 + b, width, 26, STEEL_, .58, r=1.4)
        p.rect(C + x - width / 2 - .8, 12 + b, width + 1.6, 4.6, PALE, .72, r=1)
        p.ell(C + x, 13 + b, width * .36, 1.5, DARK, .5)
        for i in range(3):
            g.lamp('rect', C + x - width * .22, 19 + i * 4 + b, width * .44, 2, r=.8)
        g.muzzle(C + x, 12 + b, 1)
    p.rect(C - 8.6, 31 + b, 17.2, 16, g.paint, .70, r=2.6)
    p.rect(C - 8.6, 36 + b, 17.2, 2.2, BRASS, .74)
    p.rect(C - 5, 41 + b, 10, 3, DARK, .6, r=1)


def artillery(g):
    """A great gun of the keel: three rings around one barrel."""
    p, b = g.piece, g.back
    barrel(g, C, 4, 6, 36)
    for i, y in enumerate((12, 20, 28)):
        p.rect(C - 6 - i, y + b, 12 + 2 * i, 4.4, g.paint, .74, r=1.6)
        g.lamp('rect', C - 3, y + 1.4 + b, 6, 1.6, r=.8)
    p.rect(C - 9, 34 + b, 18, 14, g.paint, .66, r=3)
    p.rect(C - 9, 39 + b, 18, 2.4, BRASS, .72)


RED, GOLD, BLUE, SUN = '#ff6a4d', '#ffb454', '#79d8fd', '#ffd9a0'
TEAL_, SLATE_, IVORY_, RUST, NAVY, OLIVE = '#3a7f8e', '#46617c', '#cfc9b4', '#a2432f', '#3a4470', '#5d7d58'

# name: (marks, lamp colour, paint, drawing, its arguments)
WEAPONS = {
    'laser_burst_1': (1, RED, TEAL_, laser, [(-3, 10, 3.2), (3, 10, 3.2)], 6.4),
    'laser_burst_2': (2, RED, TEAL_, laser, [(-5, 12, 3.2), (0, 7, 3.2), (5, 12, 3.2)], 7.4),
    'laser_burst_3': (3, RED, TEAL_, laser, [(-7, 15, 2.4), (-3.6, 11, 2.4), (0, 7, 2.4), (3.6, 11, 2.4), (7, 15, 2.4)], 8.6),
    'laser_heavy_1': (1, RED, TEAL_, laser, [(0, 7, 5.4)], 6, 2),
    'laser_heavy_2': (2, RED, TEAL_, laser, [(-4, 8, 5), (4, 8, 5)], 7.8, 3),
    'laser_hull_1': (1, RED, RUST, hull_laser),
    'laser_chaingun': (1, RED, TEAL_, chaingun),
    'laser_chaingun_damage': (2, '#ff9a4d', RUST, chaingun),
    'laser_chargegun': (1, RED, SLATE_, coil_gun, 3, 9),
    'laser_chargegun_player': (1, RED, TEAL_, coil_gun, 4, 6),
    'ion_1': (1, BLUE, SLATE_, ion, 2, 12),
    'ion_2': (2, BLUE, SLATE_, ion, 3, 8),
    'ion_4': (3, BLUE, SLATE_, ion, 3, 9, (-4.4, 4.4)),
    'ion_stun': (1, '#ffe27a', SLATE_, ion, 3, 9),
    'ion_chargegun': (1, BLUE, SLATE_, coil_gun, 3, 8),
    'missiles_1': (1, GOLD, IVORY_, launcher, (-3, 3), 4.4),
    'missiles_2_player': (2, GOLD, IVORY_, launcher, (-4.4, 0, 4.4), 3.6),
    'missiles_3': (3, GOLD, IVORY_, launcher, (0,), 8.4),
    'missiles_breach': (1, GOLD, IVORY_, launcher, (0,), 6.4, '#8a6a3a', drill),
    'missiles_hull': (1, GOLD, RUST, launcher, (0,), 5.6, '#5b3a2a', fork),
    'missiles_fire': (1, '#ff8a3c', IVORY_, launcher, (-3, 3), 4.4, '#ff8a3c'),
    'missile_chargegun': (1, GOLD, IVORY_, revolver),
    'beam_1': (1, SUN, TEAL_, beam, 4.6, 9),
    'beam_2': (2, SUN, TEAL_, beam, 5.8, 4),
    'beam_3': (3, SUN, TEAL_, beam, 7, 3, True),
    'beam_crew': (1, '#9df07a', SLATE_, beam, 4.4, 8),
    'beam_fire': (1, '#ff8a3c', RUST, beam, 5, 7),
    'beam_hull': (1, '#ff6a4d', NAVY, beam, 4.6, 7, True),
    'bomb_1': (1, '#ffe7a0', OLIVE, bomb, mark_plain),
    'bomb_breach_1': (1, '#d8dcdc', OLIVE, bomb, mark_star),
    'bomb_fire': (1, '#ff8a3c', OLIVE, bomb, mark_flame),
    'bomb_ion': (1, BLUE, OLIVE, bomb, mark_ring),
    'bomb_heal': (1, '#9df07a', IVORY_, bomb, mark_cross),
    'bomb_repair': (1, '#8ff0d0', IVORY_, bomb, mark_gear),
    'bomb_lock': (1, '#9fdcff', NAVY, bomb, mark_lock),
    'bomb_stun': (1, '#ffe27a', OLIVE, bomb, mark_bolt),
    'crystal_1': (1, '#dff6ff', NAVY, crystal, [(0, 14, 4)]),
    'crystal_burst_1': (1, '#dff6ff', NAVY, crystal, [(-5, 15, 2.8), (5, 15, 2.8), (0, 9, 3)]),
    'crystal_burst_2': (2, '#dff6ff', NAVY, crystal, [(-7.4, 18, 2.4), (7.4, 18, 2.4), (-3.8, 11, 2.8), (3.8, 11, 2.8), (0, 7, 2.8)]),
    'crystal_heavy_1': (1, '#dff6ff', NAVY, crystal, [(0, 6, 5)]),
    'crystal_heavy_2': (2, '#dff6ff', NAVY, crystal, [(-4.4, 10, 4), (4.4, 6, 4.4)]),
    'shotgun_player': (1, GOLD, RUST, flak, (0,), 9),
    'shotgun_2': (2, GOLD, RUST, flak, (-4.6, 4.6), 6.8),
    'artillery_beam': (1, SUN, SLATE_, artillery),
    'artillery_shell': (1, GOLD, RUST, artillery),
}


def flash(sprite, x, y, size, colour):
    """Adds a flash, white at the heart, at a point of the sprite."""
    h, w = sprite.shape[:2]
    v, u = np.mgrid[0:h, 0:w].astype(np.float32)
    u, v = (u - x + .5) / (12 * size), (v - y + .5) / (12 * size)
    d = np.sqrt(u * u + v * v)
    star = np.clip(1 - np.abs(u) * 7, 0, 1) * np.clip(1 - np.abs(v), 0, 1) + np.clip(1 - np.abs(v) * 7, 0, 1) * np.clip(1 - np.abs(u), 0, 1)
    a = np.clip(np.clip(1 - d, 0, 1) ** 1.6 + star * .8, 0, 1)[..., None]
    return add_glow(sprite, srgb(lin(rgb(colour)) * (1 - a) + a) * a)


def weapon(name, frame):
    marks, hot, paint, draw, *args = WEAPONS[name]
    g = Gun(frame, hot, paint)
    with g.piece.moved('scale(1.25)'):
        g.foot(marks)
        draw(g, *args)
    s = g.piece.render(8, bloom=1.5, glow=1.1 * g.lit, **LIGHT)
    for x, y, size in g.muzzles if g.shot > .2 else ():
        if size:
            s = flash(s, x * 1.25, max(y * 1.25, 5), size * g.shot / len(g.muzzles) ** .5, hot)
    return s


def frames(name):
    return grid([weapon(name, i) for i in range(FRAMES)], FRAMES)


def charge_glow(name):
    """The light of the lamps when the weapon is charged. The game fades it in."""
    dark, lit = weapon(name, CHARGED - 1), weapon(name, CHARGED)
    added = np.abs(lit * lit[..., 3:4] - dark * dark[..., 3:4])[..., :3].max(2, keepdims=True)
    return np.concatenate([lit[..., :3], np.clip(added * 2.4, 0, 1) * lit[..., 3:4]], 2)


def fire_point(name):
    marks, hot, paint, draw, *args = WEAPONS[name]
    g = Gun(CHARGED, hot, paint)
    draw(g, *args)
    return min(round(y * 1.25) for _, y, size in g.muzzles if size)


for name_ in WEAPONS:
    picture(f'weapons/{name_}.png', frames, name_)
    picture(f'weapons/{name_}_glow.png', charge_glow, name_)
    sheet('weapon_' + name_, f'weapons/{name_}.png', FRAMES, 1, FRAME_W, FRAME_H)
    entry(f'<weaponAnim name="{name_}"><sheet>weapon_{name_}</sheet><desc length="{FRAMES}" x="0" y="0"/><chargedFrame>{CHARGED}</chargedFrame>'
          f'<fireFrame>{FIRE}</fireFrame><firePoint x="15" y="{fire_point(name_)}"/><mountPoint x="15" y="62"/>'
          f'<chargeImage>weapons/{name_}_glow.png</chargeImage></weaponAnim>')
