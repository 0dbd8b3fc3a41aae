"""What flies between the ships, and the light where a beam meets a hull.

Bolts and shards fly to the right; rockets point up with the nose in the middle of the top edge; bombs are solid in their first frame
and fade into light towards the last, because the game plays them backwards when they appear.
"""
from catalogue import film
from kit import *

METAL = dict(relief=5, bevel=.4, form=3, belly=.8, shadow=3, amb=(.34, .38, .46), edge=.5, wear=.5, gloss=.25)
LIGHT_ONLY = dict(relief=0, form=0, shadow=0, edge=0, rim=0, wear=0)


def bolts(n, w, h, length, width, colour, heads=(0,), rings=0):
    """A white heart in a coloured skin with a tail that thins out. heads: how far each bolt of a string lies back; rings: coils around it."""
    out = []
    y, x = np.mgrid[0:h * 3, 0:w * 3].astype(np.float32)
    x, y = (x + .5) / 3, (y + .5) / 3 - h / 2
    for i in range(n):
        glow, white = np.zeros_like(x), np.zeros_like(x)
        beat = 1 + .12 * math.sin(i * 2.4)
        for back in heads:
            nose = w - width * 1.8 - back
            t = np.clip((x - nose + length) / length, 0, 1)
            d = np.sqrt((x - (nose - length * (1 - t))) ** 2 + y ** 2)
            r = width * .5 * (.25 + .75 * t ** .7) * beat
            white = np.maximum(white, np.clip((r * .62 - d) / .8 + .5, 0, 1) * np.clip(t * 1.6, 0, 1))
            skin = np.clip((r * 1.15 - d) / 1.2 + .5, 0, 1) * np.clip(t * 2.2 + .1, 0, 1)
            halo = np.exp(-(d / (r * 2)) ** 2) * .5 * np.clip(t + .15, 0, 1)
            glow = np.maximum(glow, np.maximum(skin, halo))
            for k in range(rings):
                cx = nose - (k + .5 + i / n) * length / rings
                ring = np.exp(-((np.sqrt(((x - cx) * 2.6) ** 2 + y ** 2) - width * .95) / .7) ** 2) * np.clip((cx - nose + length) / length, 0, 1)
                glow = np.maximum(glow, ring * .95)
                white = np.maximum(white, ring * .45)
        fade = np.clip(np.minimum.reduce([x, w - x, h / 2 - np.abs(y)]) / (h * .22), 0, 1)
        col = srgb(lin(rgb(colour)) * (1 - white[..., None]) + white[..., None] * np.array([1, .95, .88]))
        out.append(premultiplied_down(np.concatenate([col, (np.clip(glow, 0, 1) * fade)[..., None]], 2), 3))
    return out


def premultiplied_down(s, k):
    s = s.copy()
    s[..., :3] *= s[..., 3:]
    s = down(s, k)
    s[..., :3] /= np.maximum(s[..., 3:], 1e-4)
    return s.astype(np.float32)


def ion_balls(n, size, r, colour, petals):
    """A crackling ball that turns as it flies."""
    out, q = [], 3
    y, x = np.mgrid[0:size * q, 0:size * q].astype(np.float32)
    u, v = ((x + .5) / q - size / 2) / r, ((y + .5) / q - size / 2) / r
    d, an = np.sqrt(u * u + v * v), np.arctan2(v, u)
    edge = np.clip((size / 2 / r - d) * 3, 0, 1)
    for i in range(n):
        ph = i / n * 2 * math.pi
        ring = np.exp(-((d - .80 - .09 * np.sin(an * petals + ph)) / .12) ** 2)
        arc = np.clip(1 - np.abs(np.sin(an * (petals - 1.5) + d * 5 - ph * 2)) * 5, 0, 1) * (d < .85)
        core = np.exp(-(d / (.30 + .05 * math.sin(ph * 2))) ** 2)
        halo = np.exp(-(d / 1.15) ** 2) * .42
        white = np.clip(core + arc * .6 + ring * .35, 0, 1)[..., None]
        a = np.clip(ring * .9 + arc * .75 + core + halo, 0, 1) * edge
        out.append(premultiplied_down(np.concatenate([srgb(lin(rgb(colour)) * (1 - white) + white), a[..., None]], 2), q))
    return out


def rockets(n, w, h, width, body, nose, head=None, flame='#ffd48a'):
    """The flame flickers; its length is what is left below the body."""
    out, c, half = [], w / 2, width / 2
    long = h * .62
    for i in range(n):
        p = Piece(w, h + 8)
        with p.moved('translate(0 8)'):
            for s in (1, -1):
                p.poly([(c + s * half * .9, long * .72), (c + s * half * 2.1, long * .98), (c + s * half * .9, long * .93)], nose, .5)
            p.path(f'M{c - half} {long}V{width * 1.3}Q{c} {-width * 1.1} {c + half} {width * 1.3}V{long}Z', body, .6)
            p.path(f'M{c - half} {width * 1.3}Q{c} {-width * 1.1} {c + half} {width * 1.3}Z', nose, .66)
            p.rect(c - half, long * .62, width, 2, '#26313b', .6)
            if head:
                head(p, c, half)
            p.rect(c - half * .75, long, width * .75, 1.8, '#26313b', .5)
            f = (h - long - 5) * (.78, 1, .7, .92)[i % 4]
            p.path(f'M{c - half * .6} {long + 1.6}Q{c} {long + 1.6 + f * 1.7} {c + half * .6} {long + 1.6}Z', flame, None, lamp=1)
            p.path(f'M{c - half * .3} {long + 1.6}Q{c} {long + 1.6 + f * .9} {c + half * .3} {long + 1.6}Z', '#ffffff', None, lamp=1)
        out.append(p.render(8, bloom=1.8, glow=1.0, **METAL)[8:])
    return out


def drill_head(p, c, half):
    p.poly([(c - half * 1.25, 7), (c, -.4), (c + half * 1.25, 7)], '#c98b3c', .8)
    p.path(f'M{c - half} 6L{c + half * .8} 4.4M{c - half * .6} 3.8L{c + half * .4} 2.6', None, None, stroke='#3a2a18', sw=.8)


def fork_head(p, c, half):
    for s in (1, -1):
        p.poly([(c + s * half * .3, 8), (c + s * half * 1.3, .2), (c + s * half * 1.5, 10)], '#c98b3c', .8)


def fire_head(p, c, half):
    p.circ(c, 6.4, half * .62, '#ff8a3c', None, lamp=1)


def crystal_rockets(n, w, h):
    """A long splinter that trails frost instead of fire."""
    out, c = [], w / 2
    for i in range(n):
        p = Piece(w, h + 8)
        with p.moved('translate(0 8)'):
            p.poly([(c, 0), (c + 4, 12), (c + 2, 25), (c, 27)], '#4c7fc4', .6)
            p.poly([(c, 0), (c - 4, 12), (c - 2, 25), (c, 27)], '#c6e9fc', .72)
            p.poly([(c, 6), (c + 1.2, 13), (c, 21), (c - 1.2, 13)], '#f2fbff', None, lamp=.8)
            for k in range(5):
                y = 28 + (k * 3 + i * 1.4) % (h - 33)
                p.circ(c + math.sin(k * 2.2 + i) * 2, y, 1.1 * (1 - (y - 28) / (h - 28)) + .3, '#9fdcff', None, lamp=.9)
        out.append(p.render(8, bloom=1.6, glow=.9, **METAL)[8:])
    return out


def shards(n, w, h):
    """A splinter that glints as it turns about its long axis."""
    out, y = [], h / 2
    for i in range(n):
        p, g = Piece(w, h), math.sin(i / n * 2 * math.pi)
        p.poly([(w - 4, y), (w * .55, y - 3.6), (4, y - .6), (4, y + .4)], mix('#7db4ea', '#e8f8ff', .5 + .5 * g), .72)
        p.poly([(w - 4, y), (w * .55, y + 3.6), (4, y + .4), (4, y - .6)], mix('#4c7fc4', '#a8d6f6', .5 - .5 * g), .6)
        p.path(f'M{w * .45} {y}H{w - 6}', None, None, stroke='#ffffff', sw=.9, lamp=.9)
        out.append(p.render(8, bloom=1.4, glow=.9, **METAL))
    return out


def scrap(n, size, seed):
    """Torn plates of a flak shell; each frame is another piece and one of them is seen for the whole flight."""
    out = []
    for i in range(n):
        r, p, c = random.Random(seed * 31 + i), Piece(size, size), size / 2
        pts = []
        for k in range(7):
            a, far = k / 7 * 6.283 + r.random() * .5, size * (.22 + .15 * r.random())
            pts.append((c + math.cos(a) * far * 1.25, c + math.sin(a) * far * .85))
        p.poly(pts, r.choice(('#8f9aa1', '#a2432f', '#77838c')), .6)
        p.poly([(c + (x - c) * .5, c + (y - c) * .5) for x, y in pts], r.choice(('#c4cdd0', '#b9714a')), .72)
        p.circ(pts[0][0] * .75 + c * .25, pts[0][1] * .75 + c * .25, 1.2, '#ffb454', None, lamp=1)
        p.circ(pts[3][0] * .8 + c * .2, pts[3][1] * .8 + c * .2, .9, '#ff7a3c', None, lamp=1)
        out.append(p.render(8, bloom=1.2, glow=1.0, **METAL))
    return out


def bombs(n, size, colour, shell, mark):
    """A ball of light in a studded shell; it dissolves into its own light towards the last frame."""
    p, c = Piece(size, size), size / 2
    p.circ(c, c, 8.4, shell, .55)
    for a in range(0, 360, 60):
        r = math.radians(a)
        p.circ(c + math.cos(r) * 7.4, c + math.sin(r) * 7.4, 2.1, '#c98b3c', .7)
    p.circ(c, c, 5.4, '#26313b', .66)
    mark(p, c, colour)
    solid = p.render(8, bloom=1.3, glow=.5, **METAL)
    y, x = np.mgrid[0:size, 0:size].astype(np.float32)
    d = np.sqrt((x - c + .5) ** 2 + (y - c + .5) ** 2)
    grain, out = noise(size, size, 6, 5, 2), []
    for i in range(n):
        t = i / (n - 1)
        s = solid.copy()
        s[..., 3] *= np.clip((grain - t * 1.15 + .35) * 5, 0, 1) if i else 1
        pillar = np.exp(-((x - c + .5) / (1.2 + 5 * (1 - t))) ** 2) * np.clip(1 - np.abs(y - c + .5) / (c - 1), 0, 1) * math.sin(t * math.pi) * .9
        ring = np.exp(-((d - 4 - 9 * t) / 1.3) ** 2) * math.sin(t * math.pi)
        light = np.clip(pillar + ring + np.exp(-(d / 8) ** 2) * math.sin(t * math.pi) * .45, 0, 1)[..., None]
        out.append(add_glow(s, light * (rgb(colour) * .75 + .25)))
    return out


def ball_heart(p, c, colour):
    p.circ(c, c, 3.3, colour, None, lamp=1)
    p.circ(c - .6, c - .6, 1.2, '#ffffff', None, lamp=1)


def star_heart(p, c, colour):
    for a in (0, 45, 90, 135):
        dx, dy = math.cos(math.radians(a)) * 4, math.sin(math.radians(a)) * 4
        p.path(f'M{c - dx} {c - dy}L{c + dx} {c + dy}', None, None, stroke=colour, sw=1.4, lamp=1)


def flame_heart(p, c, colour):
    p.path(f'M{c} {c - 4.6}Q{c + 4.4} {c} {c + 2.4} {c + 3}Q{c} {c + 4.6} {c - 2.4} {c + 3}Q{c - 3.6} {c} {c} {c - 4.6}Z', colour, None, lamp=1)
    p.circ(c, c + 1.6, 1.3, '#fff0c0', None, lamp=1)


def cross_heart(p, c, colour):
    p.path(f'M{c - 3.4} {c}H{c + 3.4}M{c} {c - 3.4}V{c + 3.4}', None, None, stroke=colour, sw=2.6, lamp=1)


def crystal_heart(p, c, colour):
    p.poly([(c, c - 4.6), (c + 3.4, c), (c, c + 4.6), (c - 3.4, c)], colour, .8, lamp=.9)
    p.path(f'M{c} {c - 4}V{c + 4}', None, None, stroke='#ffffff', sw=.8, lamp=1)


def bolt_heart(p, c, colour):
    p.poly([(c + 1.4, c - 4.6), (c - 3, c + .8), (c, c + .8), (c - 1.4, c + 4.6), (c + 3, c - .8), (c, c - .8)], colour, None, lamp=1)


def gear_heart(p, c, colour):
    p.circ(c, c, 3, None, None, stroke=colour, sw=1.8, lamp=1)
    for a in range(0, 360, 60):
        r = math.radians(a)
        p.circ(c + math.cos(r) * 4.2, c + math.sin(r) * 4.2, .8, colour, None, lamp=1)


def contact(n, w, h, burning=0):
    """White light and flying sparks where a beam touches; the game tints it with the beam's colour. The point touched is (24, 33)."""
    out = []
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    u, v = x + .5 - 24, y + .5 - 33
    d = np.sqrt(u * u + v * v)
    edge = np.clip(np.minimum.reduce([x, w - 1 - x, y, h - 1 - y]) / 5, 0, 1)
    for i in range(n):
        r = random.Random(70 + i + burning * 9)
        a = np.exp(-(d / 4.5) ** 2) + np.exp(-(d / 13) ** 2) * .55
        for _ in range(9 + 4 * burning):
            an, far, ln = -math.pi / 2 + (r.random() - .5) * 5, 7 + 13 * r.random(), 2 + 3 * r.random()
            px, py = u - math.cos(an) * far, v - math.sin(an) * far
            a += np.exp(-((px * math.cos(an) + py * math.sin(an)) / ln) ** 2 - ((-px * math.sin(an) + py * math.cos(an)) / .75) ** 2) * 1.1
        if burning:
            f = noise(h, w, 14, 80 + i, 3)
            tongue = np.clip(1 - np.abs(u + (f - .5) * 16) / np.maximum(9 + v * .34, .1), 0, 1) * (v < 3) * np.clip((v + 29) / 12, 0, 1)
            a += tongue * .85
        out.append(np.concatenate([np.ones((h, w, 3), np.float32), (np.clip(a, 0, 1) * edge)[..., None]], 2))
    return out


def shot(name, draw, length, w, h, seconds, *args):
    film(name, f'shots/{name}.png', draw, length, w, h, seconds, length, w, h, *args)


def square(name, draw, length, size, seconds, *args):
    film(name, f'shots/{name}.png', draw, length, size, size, seconds, length, size, *args)


IVORY_, RED_, STEEL_ = '#e3dcc6', '#b5482f', '#9aa6ac'

shot('laser_light', bolts, 4, 38, 18, .2, 24, 4.2, '#ff5a3c')
shot('laser_heavy', bolts, 4, 52, 32, .2, 32, 7, '#ff4a34')
shot('laser_hull', bolts, 4, 44, 24, .2, 28, 5, '#ff9a3c', (0,), 2)
shot('laser_chain', bolts, 4, 42, 16, .2, 13, 3.2, '#ff7a5c', (0, 11, 22))
shot('laser_charge', bolts, 4, 46, 26, .24, 30, 5.4, '#ff4a6a', (0,), 3)
shot('drone_laser', bolts, 4, 28, 14, .2, 18, 3, '#ff7a4a')
shot('artillery_shot', bolts, 4, 82, 52, .24, 54, 11, '#ffb454', (0,), 3)
shot('pds', bolts, 4, 26, 16, .2, 15, 3.4, '#ffd27a')
square('ion_small', ion_balls, 6, 28, .4, 7.5, '#79d8fd', 5)
square('ion_large', ion_balls, 6, 42, .4, 12, '#79d8fd', 6)
square('ion_stun', ion_balls, 6, 34, .4, 9.5, '#ffe27a', 5)
shot('missile_small', rockets, 4, 18, 40, .2, 6, IVORY_, RED_)
shot('missile_large', rockets, 4, 26, 54, .2, 9.6, IVORY_, RED_)
shot('missile_breach', rockets, 4, 24, 48, .2, 8, STEEL_, '#8a6a3a', drill_head)
shot('missile_hull', rockets, 4, 24, 48, .2, 7, '#8f5a44', '#5b3a2a', fork_head)
shot('missile_fire', rockets, 4, 20, 44, .2, 7, IVORY_, '#8a2f22', fire_head, '#ff9a4a')
shot('missile_crystal', crystal_rockets, 4, 18, 44, .3)
shot('crystal_shard', shards, 6, 32, 16, .4)
square('flak_piece_1', scrap, 4, 14, 1, 1)
square('flak_piece_2', scrap, 4, 18, 1, 2)
square('flak_piece_3', scrap, 4, 22, 1, 3)
for name_, colour_, shell_, heart_ in (
        ('bomb_hull', '#ffe7a0', '#3d4a54', ball_heart), ('bomb_breach', '#e8eef0', '#5b4a38', star_heart), ('bomb_fire', '#ff8a3c', '#5b2f26', flame_heart),
        ('bomb_ion', '#79d8fd', '#33475c', ball_heart), ('bomb_heal', '#9df07a', '#cfc9b4', cross_heart), ('bomb_lock', '#9fdcff', '#2f3f74', crystal_heart),
        ('bomb_stun', '#ffe27a', '#4a4a3a', bolt_heart), ('bomb_repair', '#8ff0d0', '#cfc9b4', gear_heart)):
    square(name_, bombs, 8, 32, .5, colour_, shell_, heart_)
shot('beam_contact', contact, 2, 48, 66, .2)
shot('beam_fire_contact', contact, 2, 48, 66, .2, 1)
shot('drone_beam_contact', contact, 2, 48, 66, .2)
