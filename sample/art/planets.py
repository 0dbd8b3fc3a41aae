"""Planets: globes cut out of solid noise, lit from the side, so that they still look right when the game turns them upside down."""
from catalogue import picture
from kit import *
from solid_noise import solid_noise


def ramp(v, stops):
    """Colours of a value 0..1; stops = (value, colour) in rising order."""
    colours = np.array([rgb(c) for _, c in stops])
    return np.stack([np.interp(v, [s for s, _ in stops], colours[:, i]) for i in range(3)], -1).astype(np.float32)


def smooth(a, b, x):
    t = np.clip((x - a) / (b - a), 0, 1)
    return t * t * (3 - 2 * t)


SEA, SHORE = 0.50, 0.54
DAYLIGHT = 0.46  # a planet stays behind the ships: less than half as bright as they are, but for its rim
# cell: biggest features per radius. land: colours from deep to high. cloud: cover 0..1. air: colour of the rim, None without air.
# relief: how rough the ground looks in slanting light. lights: colour of towns on the night side. bands: gas giant. glow: cracks.
KINDS = {
    'ocean': dict(land=[(0, '#0a2740'), (.42, '#12465f'), (SEA, '#27717d'), (SHORE, '#8f9068'), (.6, '#647a55'), (.75, '#8c7a5a'), (1, '#e8ecec')], cloud=.75, air='#8fe6f4', relief=.4),
    'desert': dict(land=[(0, '#5b3323'), (.4, '#8d5533'), (.55, '#c08a4f'), (.75, '#d9b27a'), (1, '#f0dcb4')], cloud=.18, air='#ffc98a', relief=.8, cell=2.0),
    'ice': dict(land=[(0, '#35536d'), (.42, '#6f97ab'), (.52, '#a9c8d2'), (.7, '#d3e5e8'), (1, '#f4fafa')], cloud=.35, air='#bfe9ff', relief=.8, cell=2.4),
    'moon': dict(land=[(0, '#3d434c'), (.45, '#696d72'), (.6, '#8b8b88'), (1, '#c4bcae')], cloud=0, air=None, relief=1.0, craters=70),
    'ember': dict(land=[(0, '#171319'), (.45, '#2b2126'), (.7, '#453035'), (1, '#6b4a45')], cloud=0, air='#ff8a5a', relief=1.2, cell=2.2, glow='#ff7a2e'),
    'moss': dict(land=[(0, '#14302f'), (.45, '#1f5548'), (.55, '#4f7d4c'), (.7, '#8c9a55'), (1, '#cfc98a')], cloud=.6, air='#a8f0c0', relief=.7, cell=2.6),
    'amethyst': dict(land=[(0, '#231d40'), (.45, '#43346b'), (.6, '#7a5a93'), (.8, '#b98db3'), (1, '#ead0dc')], cloud=.3, air='#d0b0ff', relief=1.0, cell=2.3),
    'cream': dict(land=[(0, '#6f4a3c'), (.25, '#b07f5c'), (.5, '#e2c79c'), (.7, '#c99a6a'), (1, '#f3e6cb')], cloud=0, air='#ffe2b8', relief=0, bands=9),
    'tide': dict(land=[(0, '#143247'), (.3, '#2b6378'), (.55, '#6fb0b4'), (.75, '#3f8091'), (1, '#c4e6e0')], cloud=0, air='#a6ecff', relief=0, bands=7),
    'rose': dict(land=[(0, '#4a2336'), (.3, '#8c4a58'), (.55, '#d09a8c'), (.75, '#a5606a'), (1, '#f2d6c4')], cloud=0, air='#ffc4c4', relief=0, bands=11),
}


def craters(points, count, seed):
    """Heights of round pits with raised rims at points on the unit sphere."""
    r, height = np.random.RandomState(seed), np.zeros(points.shape[:-1], np.float32)
    for _ in range(count):
        way = r.randn(3)
        way /= np.linalg.norm(way)
        size = 0.035 + 0.20 * r.rand() ** 3
        d = np.arccos(np.clip(points @ way.astype(np.float32), -1, 1)) / size
        height += size * (np.where(d < 1, d ** 2 * 1.25 - 1, 0) + np.exp(-((d - 1) / 0.22) ** 2) * 0.45)
    return height


def ground(points, radius, kind, seed):
    """Value 0..1 that picks the colour, and the height that catches the light, of points on the unit sphere."""
    octaves = int(np.clip(math.log2(max(radius, 8)) - 0.5, 4, 9))
    if kind.get('bands'):
        drift = solid_noise(points * [2.2, 5.0, 2.2], seed, octaves) - .5
        fine = solid_noise(points * [3.0, 22.0, 3.0], seed + 1, octaves) - .5
        latitude = points[..., 1] + drift * 0.13
        stripes = np.sin(latitude * kind['bands'] * 1.3) * .5 + np.sin(latitude * kind['bands'] * 2.9 + 1) * .3
        return np.clip(.5 + stripes * .42 + fine * .45, 0, 1), drift
    value = solid_noise(points * kind.get('cell', 1.7), seed, octaves, .55)
    height = np.maximum(value, SEA if kind['land'][2][0] == SEA else 0) * 0.30
    if kind.get('craters'):
        pits = craters(points, kind['craters'], seed)
        return np.clip(value * .7 + .15 + pits * 1.5, 0, 1), height * .25 + pits * 0.9
    return value, height


def town_lights(points, radius, value, seed):
    """Towns on the night side: bright knots along roads, only on land."""
    spread = smooth(SHORE, SHORE + .08, value) * smooth(.46, .72, solid_noise(points * 3.1, seed + 5, 4))
    roads = np.clip(1 - np.abs(solid_noise(points * 9, seed + 6, 3) - .5) * 16, 0, 1)
    dots = np.random.RandomState(seed + 7).rand(*value.shape).astype(np.float32) ** 14
    return ndi.gaussian_filter(dots, .55) * 9 * spread * (.25 + roads) + spread * roads * .16 * min(1, radius / 300)


def globe(w, h, cx, cy, radius, name, seed, sun=(-0.78, -0.22, 0.42), lights=None, night=0.010, turn=0.0):
    """A planet as picture of w x h; its centre may lie outside. sun: where the light comes from; turn: tilt of the axis in radians."""
    kind = KINDS[name]
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    u, v = (x + .5 - cx) / radius, (y + .5 - cy) / radius
    r = np.sqrt(u * u + v * v)
    squeeze = np.where(r > .999, .999 / np.maximum(r, 1e-6), 1)
    u1, v1 = u * squeeze, v * squeeze
    z = np.sqrt(np.clip(1 - u1 * u1 - v1 * v1, 0, 1))
    c, s = math.cos(turn), math.sin(turn)
    points = np.stack([u1 * c + v1 * s, v1 * c - u1 * s, z], -1)
    value, height = ground(points, radius, kind, seed)
    to_sun = np.array(sun, np.float32) / np.linalg.norm(sun)
    gy, gx = np.gradient(height * radius * kind['relief'] * .55)
    flat = u1 * to_sun[0] + v1 * to_sun[1] + z * to_sun[2]
    lit = flat - np.clip(gx * to_sun[0] + gy * to_sun[1], -.5, .5) * np.clip(z * 2.5, 0, 1)
    colour = lin(ramp(value, kind['land']))
    veil = 0
    if kind['cloud']:
        swirl = points * [1.9, 3.6, 1.9] + (solid_noise(points * 2.0, seed + 3, 3)[..., None] - .5) * 1.1
        veil = smooth(.53, .74, solid_noise(swirl, seed + 2, int(np.clip(math.log2(radius), 5, 9)), .56)) * kind['cloud']
        colour = colour * (1 - veil[..., None]) + lin(rgb('#eaf3f2')) * veil[..., None]
        lit = lit * (1 - veil * .6) + flat * veil * .6
    colour = colour * (smooth(-.12, 1.0, lit)[..., None] * DAYLIGHT + night)
    if kind.get('glow'):
        cracks = np.clip(1 - np.abs(solid_noise(points * 3.3, seed + 8, 5) - .5) * 15, 0, 1) ** 2 * smooth(.62, .35, value)
        colour = colour + lin(rgb(kind['glow'])) * (cracks * (.35 + .5 * smooth(.4, -.2, flat)))[..., None]
    if lights:
        towns = town_lights(points, radius, value, seed) * smooth(.16, -.10, flat) * (1 - veil * .9)
        colour = colour + lin(rgb(lights)) * np.clip(towns, 0, 1)[..., None]
    if kind['air']:
        rim = np.clip(1 - z, 0, 1) ** (3 + radius / 340) * smooth(-.25, .6, flat)
        colour = colour + lin(rgb(kind['air'])) * rim[..., None] * .75
    return with_air(srgb(colour), r, radius, u, v, to_sun, kind['air'])


def with_air(colour, r, radius, u, v, to_sun, air):
    """Cuts the disc out and lays a thin shine of air around its sunny side."""
    disc = np.clip((1 - r) * radius + .5, 0, 1)
    if not air:
        return np.dstack([colour, disc])
    away = np.clip((r - 1) * radius, 0, None)
    side = (u * to_sun[0] + v * to_sun[1]) / np.maximum(r, 1e-3)
    shine = (np.exp(-away / (1 + radius * .010)) * .62 + np.exp(-away / (2 + radius * .035)) * .20) * smooth(-.35, .75, side) * (1 - disc)
    shine = np.where(shine < .012, 0, shine)
    alpha = disc + shine
    mixed = (colour * disc[..., None] + rgb(air) * shine[..., None]) / np.maximum(alpha, 1e-4)[..., None]
    return np.dstack([np.clip(mixed, 0, 1), alpha])


def planet(name, radius, seed, lights=None, sun=(-0.78, -0.22, 0.42), turn=0.25):
    edge = int(6 + radius * (.10 if KINDS[name]['air'] else 0))
    size = 2 * (radius + edge)
    return globe(size, size, size / 2, size / 2, radius, name, seed, sun, lights, turn=turn)


def ringed(name, radius, seed, tilt=0.30, lean=-0.32, ring='#d8c6a4'):
    """A gas giant with a ring: the far half behind it, the near half before it, its shadow on both."""
    body = planet(name, radius, seed, turn=lean)
    w, h = int(radius * 4.7), int(radius * 2.9)
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    u, v = (x + .5 - w / 2) / radius, (y + .5 - h / 2) / radius
    c, s = math.cos(lean), math.sin(lean)
    a, b = u * c + v * s, (v * c - u * s) / tilt
    d = np.sqrt(a * a + b * b)
    grooves = np.interp(d, np.linspace(1.2, 2.3, 90), np.random.RandomState(seed + 9).rand(90) ** .7)
    band = smooth(1.30, 1.36, d) * smooth(2.22, 2.12, d) * (.28 + .62 * grooves) * (1 - .9 * np.exp(-((d - 1.86) / .03) ** 2))
    shade = 1 - .86 * smooth(1.06, .94, np.abs(v * .98 + u * .15)) * smooth(.2, .5, u)  # the planet's shadow, away from the sun
    colour = srgb(lin(rgb(ring)) * (shade * (.24 + .16 * grooves))[..., None])
    out = np.zeros((h, w, 4), np.float32)
    for part in ('far', 'body', 'near'):
        if part == 'body':
            layer, top, left = body, (h - body.shape[0]) // 2, (w - body.shape[1]) // 2
            layer = np.pad(layer, ((max(top, 0), max(h - top - body.shape[0], 0)), (max(left, 0), max(w - left - body.shape[1], 0)), (0, 0)))
            layer = layer[max(-top, 0):, max(-left, 0):][:h, :w]
        else:
            layer = np.dstack([colour, band * ((b < 0) if part == 'far' else (b >= 0))])
        la, oa = layer[..., 3:4], out[..., 3:4]
        alpha = la + oa * (1 - la)
        out = np.concatenate([(layer[..., :3] * la + out[..., :3] * oa * (1 - la)) / np.maximum(alpha, 1e-4), alpha], 2)
    return out


NIGHT_SIDE = (-0.80, -0.22, -0.16)  # for towns to shine, most of the disc lies in the dark
picture('planets/planet_ocean.png', planet, 'ocean', 132, 21)
picture('planets/planet_desert.png', planet, 'desert', 104, 4)
picture('planets/planet_ice.png', planet, 'ice', 88, 9)
picture('planets/planet_moon.png', planet, 'moon', 54, 3)
picture('planets/planet_ember.png', planet, 'ember', 96, 12)
picture('planets/planet_moss.png', planet, 'moss', 118, 15)
picture('planets/planet_amethyst.png', planet, 'amethyst', 76, 31)
picture('planets/planet_cream.png', planet, 'cream', 170, 6)
picture('planets/planet_tide.png', ringed, 'tide', 92, 8)
picture('planets/planet_rose.png', ringed, 'rose', 62, 18, .22, .35, '#e0b9a6')
picture('planets/pop_harbour.png', planet, 'ocean', 205, 40, '#ffb454', NIGHT_SIDE)
picture('planets/pop_dunes.png', planet, 'desert', 190, 44, '#ffd08a', NIGHT_SIDE)
picture('planets/pop_garden.png', planet, 'moss', 198, 48, '#ffc46a', NIGHT_SIDE)
