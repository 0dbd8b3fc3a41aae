"""The sheets of the crew: for each race its body, its outline and its colour layers, all with the same frames of 35 x 35 px.

A race is one function that draws a `Figure` in a `Pose`. The sheet holds the animations row by row; the second cell of the bottom row is
the shot that the race fires by hand, pointing up.
"""
from dataclasses import replace

from catalogue import anim, film, picture, sheet
from figure import *
from anaerobic import anaerobic
from crew_drones import battle, boarder_ion, drone_bolt, repair
from crystal import crystal, splinter
from energy import energy
from engi import engi
from human import human, woman
from mantis import mantis, spit
from poses import SECONDS, animations, charge, power
from rock import rock, stone
from slug import slug

COLUMNS = 8


class Race:
    def __init__(self, draw, shot, layers=1, throws=False, drone=False, form=(3.4, .85)):
        self.draw, self.shot, self.layers, self.drone, self.form = draw, shot, layers, drone, form
        self.keys = animations(throws)
        if drone:
            self.keys.update(power_up=power(8, True), power_down=power(8, False))


def bolt(f):
    """A grey bolt that the game colours by side."""
    f.path('M17.5 9Q19.6 12 18.6 23Q17.5 27 16.4 23Q15.4 12 17.5 9Z', '#ffffff', None, lamp=1)


RACES = {
    'human': Race(human, bolt, 2),
    'female': Race(woman, bolt, 2),
    'engi': Race(engi, bolt),
    'mantis': Race(mantis, spit, throws=True),
    'slug': Race(slug, bolt),
    'rock': Race(rock, stone, throws=True, form=(2.2, .8)),
    'energy': Race(energy, bolt),
    'crystal': Race(crystal, splinter, form=(1.4, .5)),
    'anaerobic': Race(anaerobic, bolt, form=(2.6, .9)),
    'repair': Race(repair, drone_bolt, drone=True),
    'battle': Race(battle, drone_bolt, drone=True, form=(2.4, .8)),
    'boarder_ion': Race(boarder_ion, drone_bolt, drone=True),
}


RACES['boarder_ion'].keys['ion'] = charge()


def rows(race):
    """The sheet from the top: each row a list of (animation, number of frames), as many as fit beside each other."""
    out, free = [], 0
    for key, poses in [*race.keys.items(), ('teleport', [None] * 8)]:
        if len(poses) > free:
            out.append([])
            free = COLUMNS
        out[-1].append((key, len(poses)))
        free -= len(poses)
    return out + [[('shot', 2)]]


def threads():
    """Upright streaks of noise. The teleporter dissolves bodies along them."""
    return noise(CELL, CELL, 5, 9, 2, stretch=.25)


def beam_out(cell, progress):
    """A crew member who is being teleported away, dissolved into rising lines of light."""
    y, x = np.mgrid[0:CELL, 0:CELL].astype(np.float32)
    lines = threads()
    out = cell.copy()
    glow = np.clip(progress * 1.6, 0, 1)
    out[..., :3] = out[..., :3] * (1 - glow * .75) + rgb('#bff4ff') * glow * .75
    out[..., 3] *= np.clip((lines - progress + .42) * 5, 0, 1)
    beam = np.exp(-((x - 17) / 9) ** 4) * np.clip((lines - .45) * 5, 0, 1) * math.sin(progress * math.pi) * np.clip((33 - y) / 6, 0, 1) * np.clip(y / 6, 0, 1)
    return add_glow(out, beam[..., None] * rgb('#7fe4ff') * .8)


def figures(name, poses):
    race, out = RACES[name], []
    for pose in poses:
        out.append(Figure(race.form))
        race.draw(out[-1], replace(pose, view='right') if pose.view == 'left' else pose)
    raster(out)
    return out


def frames(name, poses):
    """Each pose as [body, outline, colour layers...]."""
    out = []
    for f, pose in zip(figures(name, poses), poses):
        cells = [f.body(), f.outline(), *(f.layer(i + 1) for i in range(RACES[name].layers))]
        out.append([c[:, ::-1] for c in cells] if pose.view == 'left' else cells)
    return out


def beamed_out(name):
    still, *rest = frames(name, RACES[name].keys['walk_down'][:1])[0]
    out = []
    for i in range(8):
        t = i / 7
        left = np.clip((threads() - t + .42) * 5, 0, 1) * max(0, 1 - 1.3 * t)   # colours and outline make way for the light
        out.append([beam_out(still, t), *(np.concatenate([c[..., :3], c[..., 3:] * left[..., None]], 2) for c in rest)])
    return out


def hand_shot(name):
    f = Figure(RACES[name].form)
    RACES[name].shot(f)
    raster([f])
    empty = np.zeros((CELL, CELL, 4), np.float32)
    blank = [empty] * (2 + RACES[name].layers)
    return [blank, [f.body(), *blank[1:]]]


def people(name):
    """All sheets of a race: body, outline, colour layers."""
    race, out = RACES[name], []
    empty = [np.zeros((CELL, CELL, 4), np.float32)] * (2 + race.layers)
    for row in rows(race):
        cells = []
        for key, _ in row:
            cells += beamed_out(name) if key == 'teleport' else hand_shot(name) if key == 'shot' else frames(name, race.keys[key])
        out += cells + [empty] * (COLUMNS - len(cells))
    return [grid(list(sheet_), COLUMNS) for sheet_ in zip(*out)]


def enter(name):
    """The pictures of one race, which are drawn together."""
    layers = [f'people/{name}_layer{i + 1}.png' for i in range(RACES[name].layers)]
    picture(f'people/{name}_base.png', people, name, also=(f'people/{name}_color.png', *layers))


def ghost_death(n):
    """A ghost grows pale and rises out of its own outline."""
    still = frames('human', RACES['human'].keys['walk_down'][:1])[0][0]
    out = []
    for i in range(n):
        t = i / (n - 1)
        cell = np.zeros_like(still)
        up = int(t * 9)
        cell[:CELL - up] = still[up:]
        cell[..., :3] = cell[..., :3] * (1 - t) + rgb('#cfe6f4') * t
        out.append(beam_out(cell, t * .9))
    return out


def ion_glow(n, size):
    return [blob(size, size, '#79d8fd', .75, 1.8)] * n


def places(race):
    """The position of each animation on the sheet: key -> (frames, column, row from the bottom)."""
    out = {}
    for y, row in enumerate(reversed(rows(race))):
        x = 0
        for key, n in row:
            out[key] = (n, x, y)
            x += n
    return out


def animate(name, race, key):
    anim(name, f'{race}_base', *places(RACES[race])[key], SECONDS[key.split('_')[0]])


for name_, race_ in RACES.items():
    enter(name_)
    if name_ != 'female':
        sheet(f'{name_}_base', f'people/{name_}_base.png', COLUMNS, len(rows(race_)), CELL, CELL)
        for key_ in places(race_):
            if key_ != 'shot':
                animate(f'{name_}_{key_}', name_, key_)
for key_ in places(RACES['human']):
    if key_ not in ('shot', 'death_right'):
        animate(f'ghost_{key_}', 'human', key_)
film('ghost_death', 'people/ghost_death.png', ghost_death, 8, CELL, CELL, 1.0, 8)
film('boarder_ion_glow', 'people/boarder_ion_glow.png', ion_glow, 1, 61, 61, 1, 1, 61)
# Figures behind the ships of the hangar.
animate('custom_repair', 'engi', 'repair')
animate('custom_rock', 'rock', 'walk_down')
