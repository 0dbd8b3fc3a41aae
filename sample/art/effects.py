"""What a battle leaves aboard a ship: fire, smoke, breaches, sparks, warning lights, crystal locks, and the marks around the crew."""
from catalogue import film, picture
from kit import *

LIGHT_ONLY = dict(relief=0, form=0, shadow=0, edge=0, rim=0, wear=0)
TILE = 35


def flames(n):
    """A burning tile; the noise that bends its tongues comes round again with the last frame."""
    q = 6
    m, turn_ = TILE * q, 216
    a = noise(2 * turn_, m, 46, 3, 4, .5)
    s = (np.arange(turn_) / turn_)[:, None]
    bend = np.tile((1 - s) * a[turn_:] + s * a[:turn_], (3, 1))
    y, x = np.mgrid[0:m, 0:m].astype(np.float32) / m
    stops = ((0, '#c22c14'), (.28, '#f2541f'), (.52, '#ff9a2e'), (.76, '#ffd75e'), (1, '#fffbe0'))
    colours, out = np.array([rgb(c) for _, c in stops]), []
    for i in range(n):
        w = (bend[int(i / n * turn_):][:m] - .5) * .40
        h = np.zeros((m, m), np.float32)
        for k, (cx, top, wide) in enumerate(((.50, .05, .30), (.25, .32, .20), (.76, .26, .21))):
            top = top + .09 * math.sin(i / n * 6.283 + k * 2.1)
            up = np.clip((.95 - y) / (.95 - top), 0, 1)
            half = wide * np.sqrt(np.clip(up * 5, 0, 1)) * (1 - up) ** .62
            h = np.maximum(h, np.where((y < .95) & (y > top), 1 - np.abs(x - cx + w * up * 1.1) / np.maximum(half, 1e-3), 0))
        h = np.clip(h, 0, 1)
        heat = np.clip(h * 1.25 * (.55 + .75 * y), 0, 1)
        col = np.stack([np.interp(heat, [t for t, _ in stops], colours[:, j]) for j in range(3)], -1)
        al = np.clip(h * 7, 0, 1)[..., None]
        im = down(np.concatenate([col * al, al], 2), q)
        im[..., :3] /= np.maximum(im[..., 3:], 1e-3)
        g = blob(TILE, TILE, '#ff7a2a', .5 + .06 * math.sin(i / n * 12.566), 1.5)
        out.append(add_glow(np.clip(im, 0, 1), g[..., :3] * g[..., 3:]).astype(np.float32))
    return grid(out, n)


def puffs(n, size, seed, colour='#8c98a2'):
    """Balls of smoke that rise, swell and thin out."""
    r = random.Random(seed)
    balls = [((r.random() - .5) * .5, .15 + .25 * r.random(), .14 + .12 * r.random(), r.random() * .3) for _ in range(11)]
    q = 4
    y, x = np.mgrid[0:size * q, 0:size * q].astype(np.float32) / (size * q) - .5
    rough, out = noise(size * q, size * q, size, seed, 4), []
    for i in range(n):
        t = (i + .4) / n
        col, al = np.zeros((*x.shape, 3), np.float32), np.zeros_like(x)
        for bx, by, br, late in balls:
            u = np.clip((t - late * .4) / (1 - late * .4), 0, 1)
            rad = br * (.55 + .75 * u)
            dx, dy = (x - bx * (1 + .4 * u) + (rough - .5) * .12) / rad, (y - by + u * .42 + (rough - .5) * .12) / rad
            d2 = dx * dx + dy * dy
            lit = np.clip(.45 - .5 * dy + .35 * np.sqrt(np.clip(1 - d2, 0, 1)), .15, 1)
            op = np.clip((1 - np.sqrt(d2)) * 2.2, 0, 1) * (1 - u) ** 1.2 * .85
            c = rgb(mix('#39434c', colour, min(1, .3 + u)))[None, None] * (.55 + .75 * lit)[..., None]
            col = col * (1 - op[..., None]) + c * op[..., None]
            al = al * (1 - op) + op
        im = down(np.concatenate([col, al[..., None]], 2), q)
        im[..., :3] /= np.maximum(im[..., 3:], 1e-3)
        out.append(np.clip(im, 0, 1))
    return out


def smoke():
    return grid(puffs(7, 34, 5), 7)


def cloud():
    """One puff of an extinguisher."""
    p = Piece(13, 13)
    for x, y, r in ((6.5, 7, 3.9), (4.4, 6, 2.6), (8.8, 6.2, 2.8), (6.6, 4.6, 2.6)):
        p.circ(x, y, r, '#d4e6ee', .6)
    s = p.render(10, relief=2, form=2, shadow=0, edge=.35, gloss=0, wear=0, amb=(.5, .56, .64))
    s[..., 3] *= .85
    return s


HOLE = [(3.4, 9.4), (6, 6.4), (9.6, 6), (12.6, 3.6), (14, 7), (17, 7.4), (15.6, 10), (17.2, 12.6), (13.6, 13.2), (12.4, 16.8), (9.8, 14.6), (6.6, 16.6),
        (6.4, 13), (3.4, 12.4)]
TORN = [(1, 9), (4.4, 5), (5, 1.4), (9.4, 4), (13, .8), (14.6, 5), (19.6, 5.4), (17.4, 9.6), (20.2, 13.6), (15.4, 14.6), (14, 19.8), (10, 16.6), (5.4, 19.6),
        (5, 14.6), (.8, 14)]


def breaches(n):
    """A hole in the floor with the stars below; towards the first frame it is covered with welded plates."""
    out = []
    for i in range(n):
        p, open_ = Piece(21, 21), (i + 1) / n
        k = .42 + .58 * open_
        near = lambda pts: [(10.5 + (x - 10.5) * k, 10.5 + (y - 10.5) * k) for x, y in pts]
        p.poly(near(TORN), '#8b8f8d', .55)
        p.poly(near(HOLE), '#070b16', .05)
        for x, y, c in ((8, 9, '#9fd4ff'), (12, 8, '#ffffff'), (10.4, 12, '#79f2fd'), (13.6, 11, '#bbccdd'), (7.4, 12.4, '#ffffff')):
            p.circ(10.5 + (x - 10.5) * k, 10.5 + (y - 10.5) * k, .5, c, None, lamp=1)
        for j, (x, y, w, h, a) in enumerate(((3.6, 3.8, 14, 4, -8), (3.2, 13, 14.4, 4, 6), (4, 8.4, 13, 4, -3))):
            if open_ < .72 - j * .22:
                with p.moved(f'rotate({a} 10.5 10.5)'):
                    p.rect(x, y, w, h, '#a9b4b6', .72, r=.6)
                    p.rect(x, y, w, .8, '#e0913a', None)
        out.append(p.render(10, relief=5, bevel=.3, form=0, shadow=2, bloom=.7, glow=.5, edge=.2))
    return out


def zigzag(r, x0, y0, x1, y1, steps=7):
    """A path of lightning between two points."""
    points = [(x0, y0)]
    for k in range(1, steps):
        t, off = k / steps, (r.random() - .5) * 7
        points.append((x0 + (x1 - x0) * t + off * (y1 - y0) / 30, y0 + (y1 - y0) * t - off * (x1 - x0) / 30))
    return 'M' + 'L'.join(f'{x:.1f} {y:.1f}' for x, y in points + [(x1, y1)])


def sparks(n, size, seed, colour):
    """Lightning that crawls over the floor. For small rooms the game uses halves and strips of it."""
    out = []
    for i in range(n):
        r, p = random.Random(seed * 51 + i // 2), Piece(size, size)
        alive = (1, .55)[i % 2]
        for _ in range(6):
            x, y, a, far = 8 + r.random() * (size - 16), 8 + r.random() * (size - 16), r.random() * 6.283, 14 + 16 * r.random()
            d = zigzag(r, x, y, min(max(x + math.cos(a) * far, 5), size - 5), min(max(y + math.sin(a) * far, 5), size - 5))
            p.path(d, None, None, stroke=colour, sw=2.1 * alive, lamp=1)
            p.path(d, None, None, stroke='#ffffff', sw=.8 * alive, lamp=1)
        for _ in range(9):
            p.circ(r.random() * size, r.random() * size, .5 + .5 * r.random(), '#ffffff', None, lamp=alive)
        s = p.render(5, bloom=1.7, glow=1.1 * alive, **LIGHT_ONLY)
        s[..., 3] *= .6 + .4 * alive
        out.append(s)
    return out


def warning_lamp(on):
    """A lamp on the lower wall of a room, and the red light that it throws when it flashes."""
    w, h = 70, 39
    if not on:
        p = Piece(w, h)
        p.rect(27, 31, 16, 4.6, '#39444e', .5, r=1.2)
        p.rect(29.4, 32, 11.2, 2.4, '#8a2b24', .7, r=1.1)
        return p.render(8, relief=4, bevel=.3, form=0, shadow=1.5, edge=.4)
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    d = np.sqrt(((x + .5 - 35) / 34) ** 2 + ((y + .5 - 33) / 32) ** 2)
    a = np.clip(1 - d, 0, 1) ** 1.7 * .62 * np.clip((h - 2 - y) / 3, 0, 1)
    lamp = np.clip(1.3 - np.sqrt(((x + .5 - 35) / 5.6) ** 2 + ((y + .5 - 33.2) / 1.5) ** 2), 0, 1)
    col = rgb('#ff4a34') * (1 - lamp[..., None]) + rgb('#ffe0c8') * lamp[..., None]
    return np.concatenate([col, np.clip(a + lamp, 0, 1)[..., None]], 2).astype(np.float32)


def stripes(w, h):
    """Slanting bands for a room that runs out of air."""
    body = ''.join(f'<path d="M{x} 0h7l{-h} {h}h-7z" fill="#e0483a" opacity=".46"/>' for x in range(-14, w + h + 14, 14))
    return from_svg(w, h, body)


def jump_glare(size):
    """A star of light, brightest along the way of the jump."""
    y, x = np.mgrid[0:size, 0:size].astype(np.float32)
    u, v = (x + .5) / size * 2 - 1, (y + .5) / size * 2 - 1
    d = np.sqrt(u * u + v * v)
    a = np.exp(-(d / .10) ** 2) + np.exp(-(d / .30) ** 2) * .55
    for turn_, long, thin in ((0, 1, .012), (90, .62, .010), (45, .34, .012), (135, .34, .012)):
        r = math.radians(turn_)
        p, q = u * math.cos(r) + v * math.sin(r), -u * math.sin(r) + v * math.cos(r)
        a += np.exp(-(q / (thin * (1.15 - np.clip(np.abs(p) / long, 0, 1)))) ** 2) * np.clip(1 - np.abs(p) / long, 0, 1) ** 1.3
    a = np.clip(a, 0, 1) * np.clip((1 - d) * 3, 0, 1)
    col = rgb('#79c8ff') * (1 - a[..., None]) + a[..., None]
    return np.concatenate([col, a[..., None]], 2).astype(np.float32)


def locks(n, w, h, seed):
    """Crystal that grows out of a wall; the wall is at (9, 14)."""
    r = random.Random(seed)
    spikes = sorted(((r.random() - .5) * 110, .55 + .45 * r.random(), 2.2 + 1.5 * r.random()) for _ in range(6))
    out = []
    for i in range(n):
        p, grow = Piece(w, h), ((i + 1) / n) ** .8
        for turn_, long, half in sorted(spikes, key=lambda s: s[1]):
            k, half = 19 * long * grow, half * (.5 + .5 * grow)
            with p.moved(f'translate({w / 2} {h * .72}) rotate({turn_ * .5:.1f})'):
                p.poly([(0, -k), (half, -k * .45), (half * .6, 4), (0, 5)], '#4c7fc4', .45 + .3 * long)
                p.poly([(0, -k), (-half, -k * .45), (-half * .6, 4), (0, 5)], '#c6e9fc', .55 + .35 * long)
        out.append(p.render(8, relief=4, bevel=.3, form=0, shadow=2, edge=.3, gloss=.5, amb=(.42, .48, .58)))
    return out


def mind_waves(n, w, h):
    """Violet rings that run up from the head of someone whose mind is held."""
    out = []
    for i in range(n):
        p = Piece(w, h)
        for k in range(3):
            t = (k + i / n) / 3
            o = math.sin(t * math.pi)
            p.ell(w / 2, 20 - 15 * t, 7 + 15 * t, 2.4 + 4.2 * t, None, None, stroke='#cf46fd', sw=1.5, lamp=max(.02, o))
        s = p.render(6, bloom=1.5, glow=1, **LIGHT_ONLY)
        s[..., 3] *= np.clip(s[..., :3].max(2) * 1.6, 0, 1)
        out.append(s)
    return out


def hacked_desk(n, size):
    """Violet static over the screens of a console."""
    out = []
    for i in range(n):
        r, p = random.Random(400 + i), Piece(size, size)
        for k in range(3):
            p.rect(8 + k * 6.9, 5.4, 5, 3.4, r.choice(('#cf46fd', '#7a2a9a', '#f0b0ff')), None, lamp=.5 + .5 * r.random())
        x, y = 7 + r.random() * 18, 6
        d = f'M{x:.1f} {y}' + ''.join(f'l{(r.random() - .5) * 8:.1f} {1.5 + 3 * r.random():.1f}' for _ in range(4))
        p.path(d, None, None, stroke='#cf46fd', sw=1.2, lamp=1)
        p.path(d, None, None, stroke='#ffffff', sw=.5, lamp=1)
        out.append(p.render(6, bloom=1.5, glow=1.1, **LIGHT_ONLY))
    return out


def healing():
    """Light that rises around crew in the medbay."""
    out, size, n = [], 32, 11
    r = random.Random(8)
    marks = [(5 + 22 * r.random(), r.random(), 1.3 + 1.1 * r.random()) for _ in range(7)]
    for i in range(n):
        p = Piece(size, size)
        for x, start, w in marks:
            t = (start + i / n) % 1
            y, o = 28 - 24 * t, math.sin(t * math.pi)
            cross = f'M{x - w:.2f} {y:.2f}H{x + w:.2f}M{x:.2f} {y - w:.2f}V{y + w:.2f}'
            p.path(cross, None, None, stroke='#24a83c', sw=w * 1.7, op=o)
            p.path(cross, None, None, stroke='#c8ffb4', sw=w * .7, op=o)
        s = p.render(8, bloom=0, amb=(1, 1, 1), grain=0, gloss=0, **LIGHT_ONLY)
        out.append(s)
    return grid(out, n)


def health_box(low):
    """A frame around a bar of 25 x 3 px at (5, 3)."""
    rim, back = ('#ff5546', '#3a1412') if low else ('#dfe8dc', '#101a22')
    return from_svg(35, 9, f'<path d="M3.5 .5H33.5V6.5L31.5 8.5H1.5V2.5Z" fill="{back}" stroke="{rim}"/>'
                    '<rect x="5" y="3" width="25" height="3" fill="#000" opacity=".55"/>')


def destination():
    """Marks the place to which a crew member is walking."""
    corner = ''.join(f'<path d="M5 12V5H12" transform="rotate({a} 17.5 17.5)" fill="none" stroke="{c}" stroke-width="{w}"/>'
                     for c, w in (('#12301a', 4.4), ('#64ff64', 2)) for a in (0, 90, 180, 270))
    return from_svg(TILE, TILE, corner + '<path d="M17.5 14.5l3 3-3 3-3-3z" fill="#64ff64" stroke="#12301a" stroke-width=".8"/>')


def beam_line(colour):
    """The aimed way of a beam: one column, 18 px high, that the game stretches. Its dark edge shows it on pale floors."""
    d = np.abs(np.arange(18) - 8.5)
    heart, edge, halo = np.clip(2.1 - d, 0, 1), np.clip(3.4 - d, 0, 1) * .55, np.exp(-(d / 3.8) ** 2) * .4
    col = rgb(colour)[None] * np.where(d < 3, np.maximum(heart, .3), 1)[:, None]
    return np.repeat(np.concatenate([col, np.maximum(heart, np.maximum(edge, halo))[:, None]], 1)[:, None], 4, 1).astype(np.float32)


picture('effects/largeFire.png', flames, 8)
picture('effects/fire_smoke.png', smoke)
picture('effects/light_base.png', warning_lamp, False)
picture('effects/light_glow.png', warning_lamp, True)
for w_, h_ in ((1, 2), (2, 1), (2, 2)):
    picture(f'effects/low_o2_stripes_{w_}x{h_}.png', stripes, w_ * TILE, h_ * TILE)
picture('effects/glowing_star.png', jump_glare, 332)
picture('people/firefight_cloud.png', cloud)
picture('people/healing_strip11.png', healing)
picture('people/health_box.png', health_box, False)
picture('people/health_box_red.png', health_box, True)
picture('people/green_destination.png', destination)
picture('misc/beam_center.png', beam_line, '#ff5546')
picture('misc/beam_center_yellow.png', beam_line, '#ffe24a')
film('breach', 'effects/breach.png', breaches, 7, 21, 21, 1, 7)
film('stun_spark_big', 'effects/stun_spark_big.png', sparks, 10, 70, 70, .8, 10, 70, 2, '#3f9cf0')
film('crystal_1', 'effects/crystal_1.png', locks, 6, 18, 28, .5, 6, 18, 28, 4)
film('crystal_2', 'effects/crystal_2.png', locks, 6, 18, 28, .5, 6, 18, 28, 9)
film('mindcontrol', 'effects/mindcontrol.png', mind_waves, 8, 54, 40, .8, 8, 54, 40)
film('hacked_console', 'effects/hacked_console.png', hacked_desk, 6, TILE, TILE, .5, 6, TILE)
