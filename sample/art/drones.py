"""Drones in space, seen from above with the nose up, 46 x 46 px and 64 x 64 where they are charged.

States: base = no power, on = flying, charged = waiting at a turn of its way (a defence drone: powered). A defence drone has its gun in
pictures of its own, because only the gun turns.
"""
from catalogue import anim, film, picture, sheet
from kit import *

SIZE, C = 46, 23
METAL = dict(relief=5, bevel=.4, form=3, belly=.8, shadow=3, amb=(.34, .38, .46), edge=.5, wear=.5, gloss=.25)
STEEL_, DARK, PALE, IVORY_, BRASS = '#6f7e89', '#26313b', '#c4cdd0', '#e3dcc6', '#c98b3c'
TEAL_, RUST, NAVY = '#3a7f8e', '#a2432f', '#3a4470'
RED, GOLD, BLUE, MINT, HACK = '#ff6a4d', '#ffb454', '#79d8fd', '#9df07a', '#cf46fd'
LAMPS = {'base': 0, 'on': .85, 'charged': 1, 'off': 0, 'gun': 0, 'gun_on': .7, 'gun_charged': 1}


class Hull(Piece):
    """A drone with one lamp colour that is dark glass without power."""

    def __init__(self, state, hot):
        super().__init__(SIZE, SIZE)
        self.on, self.hot = LAMPS[state], hot

    def glow(self, tag, *a, **k):
        getattr(self, tag)(*a, self.hot if self.on else mix(self.hot, '#1a232d', .7), **k, lamp=self.on)

    def both(self):
        """Draw for the right and the left half: `for s, X in p.both()`, X(x) is x px from the middle."""
        return [(s, lambda x, s=s: C + s * x) for s in (1, -1)]

    def finished(self):
        return self.render(8, bloom=1.8, glow=self.on, **METAL)


def body(p, paint=PALE):
    p.poly([(C, 6), (C + 5, 16), (C + 5.4, 32), (C + 2.6, 37), (C - 2.6, 37), (C - 5.4, 32), (C - 5, 16)], paint, .72)
    p.poly([(C, 9), (C + 2.6, 16), (C + 2, 22), (C - 2, 22), (C - 2.6, 16)], '#0f2b38', .6)
    p.rect(C - 2.4, 34.6, 4.8, 3, DARK, .5)


def combat(p, paint, guns):
    """A winged gunship; guns as (distance from the middle, top)."""
    for s, X in p.both():
        p.poly([(X(3), 16), (X(15), 24), (X(17), 36), (X(13), 33), (X(4), 31)], paint, .55)
        p.poly([(X(12.6), 22.4), (X(15), 24), (X(17), 36), (X(14.4), 34)], IVORY_, .64)
        for x, top in guns:
            p.rect(X(x) - 1.3, top, 2.6, 27 - top, STEEL_, .6, r=1)
            p.glow('circ', X(x), top + .8, 1.1)
    body(p)
    p.glow('ell', C, 18, 1.3, 2.2)


def beamer(p, paint, prongs):
    """A beam drone: two long blades with the beam between them."""
    for s, X in p.both():
        p.poly([(X(2), 30), (X(13), 33), (X(16), 25), (X(9), 20), (X(4), 18)], paint, .55)
        p.poly([(X(1.6), 26), (X(1.6), 7), (X(5.6), 14), (X(7), 28)], PALE, .70)
        for i in range(prongs):
            p.poly([(X(8 + i * 4), 22 + i * 2), (X(9 + i * 4), 11 + i * 5), (X(11 + i * 4), 23 + i * 2)], BRASS, .66)
    p.glow('rect', C - .9, 9, 1.8, 18, r=.8)
    p.ell(C, 29, 6, 7, STEEL_, .74)
    p.glow('circ', C, 28, 2.4)
    p.rect(C - 2.4, 34.6, 4.8, 3, DARK, .5)


def torcher(p, paint):
    """A beak full of embers."""
    for s, X in p.both():
        p.poly([(X(3), 20), (X(16), 30), (X(11), 36), (X(3), 33)], paint, .55)
        p.poly([(X(.8), 6), (X(6.6), 13), (X(5), 22), (X(2), 20)], BRASS, .76)
        p.circ(X(10), 29.6, 2.8, DARK, .62)
        p.glow('circ', X(10), 29.6, 1.5)
    p.ell(C, 26, 6.6, 9, PALE, .70)
    p.glow('poly', [(C, 11), (C + 2, 17), (C, 21), (C - 2, 17)])
    p.glow('rect', C - 3, 26.4, 6, 1.6, r=.7)


def mender(p):
    p.ell(C, 25, 11, 9, IVORY_, .62)
    p.ell(C, 25, 7.4, 5.6, TEAL_, .74)
    p.rect(C - 11, 24, 22, 2, BRASS, .7)
    for s, X in p.both():
        p.path(f'M{X(8)} 20L{X(13)} 13L{X(8.4)} 8', None, .7, stroke=STEEL_, sw=2.8)
        p.path(f'M{X(8.4)} 9.4L{X(5)} 7M{X(8.4)} 9.4L{X(8.8)} 5', None, .74, stroke=PALE, sw=1.6)
        p.rect(X(8.5) - 2, 32, 4, 5, DARK, .5, r=1)
    p.glow('circ', C, 25, 2.8)
    if p.on == 1:
        p.circ(C, 7, 1.6, '#ffe9b0', None, lamp=1)


def turret_base(p, arms, paint, ring):
    """The body of a defence drone, below its gun: arms with lamps around a ring."""
    for i in range(arms):
        a = math.radians((45 if arms == 4 else 90) + i * 360 / arms)
        x, y = C + math.cos(a) * 13, C + math.sin(a) * 13
        p.path(f'M{C} {C}L{x:.2f} {y:.2f}', None, .5, stroke=STEEL_, sw=4)
        p.circ(x, y, 4.4, paint, .62)
        p.glow('circ', x, y, 1.7)
    p.circ(C, C, 9, IVORY_, .66)
    p.circ(C, C, ring, DARK, .56)


def turret_gun(p, barrels):
    p.rect(C - 3.6 - len(barrels), 16, 7.2 + 2 * len(barrels), 12.5, STEEL_, .74, r=2)
    for x in barrels:
        p.rect(C + x - 1.5, 6, 3, 14, PALE, .8, r=1)
        p.glow('rect', C + x - .6, 8, 1.2, 9)
    p.circ(C, 23, 2.2, BRASS, .84)


def shield(p):
    p.circ(C, C, 15, STEEL_, .5)
    p.circ(C, C, 12, DARK, .4)
    for a in range(30, 390, 60):
        r = math.radians(a)
        p.circ(C + math.cos(r) * 13.4, C + math.sin(r) * 13.4, 2.8, TEAL_, .66)
    p.circ(C, C, 7.8, IVORY_, .72)
    p.glow('circ', C, C, 5.2)
    if p.on:
        p.circ(C, C, 2.2, '#ffffff', None, lamp=1)


def hacker(p, open_=0.0, reach=0.0):
    """Folded for the flight; it opens its legs, then drives a needle of violet light into the hull before it."""
    for s, X in p.both():
        for k, y in enumerate((18, 30)):
            a = math.radians((-62, 12)[k] + (1 - open_) * (-26, 62)[k])
            kx, ky = 5 + math.cos(a) * 8, y + math.sin(a) * 8
            tip = (kx + 5 * open_ + 1, ky - 8 - 2 * k * open_)
            p.path(f'M{X(4)} {y}L{X(kx):.2f} {ky:.2f}L{X(tip[0]):.2f} {tip[1]:.2f}', None, .62, stroke=STEEL_, sw=2.4)
            p.circ(X(kx), ky, 1.7, BRASS, .68)
    if reach:
        top = 14 - 12 * reach
        p.rect(C - 1.4, top + 3, 2.8, 14, PALE, .64, r=.8)
        p.poly([(C - 1.6, top + 4), (C, top), (C + 1.6, top + 4)], PALE, .7)
        for i in range(int(reach * 3 + .5)):
            p.circ(C, top + 6 + i * 2.6, .9, HACK, None, lamp=1)
    p.poly([(C, 12), (C + 6.6, 17), (C + 7, 29), (C + 3, 35), (C - 3, 35), (C - 7, 29), (C - 6.6, 17)], NAVY, .72)
    p.poly([(C, 14.4), (C + 3.4, 18), (C, 21), (C - 3.4, 18)], PALE, .80)
    p.glow('circ', C, 25.6, 3.2)
    p.glow('rect', C - 4.6, 31, 9.2, 1.4, r=.6)


def drone(draw, hot, state, *args):
    p = Hull(state, hot)
    draw(p, *args)
    return p.finished()


def charged_drone(*args):
    """A drone in the state "charged". The game also shows this picture as an icon beside a name, so it has an empty margin."""
    return np.pad(drone(*args), ((9, 9), (9, 9), (0, 0)))


def hack_frames(n, extending):
    out = []
    for i in range(n):
        p, t = Hull('on', HACK), (i + 1) / n
        hacker(p, 1 if extending else t, t if extending else 0)
        out.append(p.finished())
    return out


def charge_glow():
    """Light that runs along the ring of a shield drone before it adds a layer."""
    y, x = np.mgrid[0:SIZE, 0:SIZE].astype(np.float32)
    d = np.sqrt((x + .5 - C) ** 2 + (y + .5 - C) ** 2)
    a = np.clip(np.exp(-((d - 13) / 2.6) ** 2) + np.exp(-(d / 7) ** 2) * .9, 0, 1) * np.clip((C - d) / 4, 0, 1)
    return np.concatenate([np.ones((SIZE, SIZE, 1), np.float32) * (rgb('#9ff4ff') * .7 + .3), a[..., None]], 2)


def flames(nozzles, long, colour):
    """Engine light behind a drone, to lie under its picture."""
    p = Piece(SIZE, SIZE + 12)
    for x, y, w in nozzles:
        p.path(f'M{C + x - w} {y + 6}Q{C + x} {y + 6 + long * 2} {C + x + w} {y + 6}Z', colour, None, lamp=1)
        p.path(f'M{C + x - w * .5} {y + 6}Q{C + x} {y + 6 + long} {C + x + w * .5} {y + 6}Z', '#ffffff', None, lamp=1)
    return p.render(8, relief=0, form=0, shadow=0, edge=0, rim=0, wear=0, bloom=1.8, glow=1.1)


def crew_body(race):
    """The store shows a drone that walks aboard by its standing figure."""
    from crew import RACES, frames
    return frames(race, RACES[race].keys['walk_down'][:1])[0][0]


FLYING = {
    'combat_1': (RED, combat, TEAL_, [(9, 12)]),
    'combat_2': (RED, combat, RUST, [(8, 9), (13, 15)]),
    'combat_beam': ('#ffd9a0', beamer, TEAL_, 0),
    'combat_beam_2': ('#ffd9a0', beamer, RUST, 2),
    'combat_fire': ('#ff8a3c', torcher, RUST),
    'ship_repair': (MINT, mender),
}
TURRETS = {
    'defense_1': (GOLD, (4, TEAL_, 6.8), (0,)),
    'defense_2': (BLUE, (3, NAVY, 6.8), (-2.4, 2.4)),
    'anti_drone': (RED, (5, RUST, 6.8), (-3.4, 0, 3.4)),
}

for name_, (hot_, *draw_) in FLYING.items():
    for state_ in ('base', 'on', 'charged'):
        picture(f'ship/drones/{name_}_{state_}.png', charged_drone if state_ == 'charged' else drone, draw_[0], hot_, state_, *draw_[1:])
for name_, (hot_, base_, barrels_) in TURRETS.items():
    for state_ in ('base', 'charged'):
        picture(f'ship/drones/{name_}_{state_}.png', charged_drone if state_ == 'charged' else drone, turret_base, hot_, state_, *base_)
    for state_ in ('gun', 'gun_on', 'gun_charged'):
        picture(f'ship/drones/{name_}_{state_}.png', drone, turret_gun, hot_, state_, barrels_)
for name_, state_ in (('drone_shield_off', 'off'), ('drone_shield_charged', 'charged'), ('drone_shield_player_base', 'off'), ('drone_shield_player_charged', 'charged')):
    picture(f'ship/drones/{name_}.png', drone, shield, ICE, state_)
picture('ship/drones/drone_shield_glow.png', charge_glow)
for state_ in ('base', 'on'):
    picture(f'ship/drones/drone_hack_{state_}.png', drone, hacker, HACK, state_)
    sheet(f'drone_hack_{state_}', f'ship/drones/drone_hack_{state_}.png', 1, 1, SIZE, SIZE)
    anim(f'drone_hack_{state_}', f'drone_hack_{state_}', 1, 0, 0, 1)
film('drone_hack_land', 'ship/drones/drone_hack_land.png', hack_frames, 8, SIZE, SIZE, .6, 8, False)
film('drone_hack_extend', 'ship/drones/drone_hack_extend.png', hack_frames, 8, SIZE, SIZE, .6, 8, True)
picture('ship/drones/drone_engine.png', flames, [(0, 36.5, 2.2)], 7, '#ffb46a')
picture('ship/drones/boarder_engine.png', flames, [(-4, 35, 1.8), (4, 35, 1.8)], 9, '#ffb46a')
for name_, race_ in (('battle', 'battle'), ('boarder', 'battle'), ('repair', 'repair'), ('boarder_ion', 'boarder_ion')):
    picture(f'ship/drones/{name_}_base.png', crew_body, race_)
