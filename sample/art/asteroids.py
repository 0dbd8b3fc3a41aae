"""Asteroids: ten that fly and spin, and three layers of a field that scrolls without a seam."""
from catalogue import picture
from kit import *
from planets import craters
from solid_noise import solid_noise

OVERHEAD, HEAD_ON = (0, -.72, .60), (0, -.48, .88)  # a spinning rock must not carry its shadow around


def rock(size, seed, sun=HEAD_ON, tone='#82766c', squeeze=1.0):
    """Draws one boulder, size x size pixels."""
    q = 3
    n = size * q
    y, x = np.mgrid[0:n, 0:n].astype(np.float32)
    turned = seed * 1.7
    a, b = (x + .5) / n * 2 - 1, (y + .5) / n * 2 - 1
    u, v = a * math.cos(turned) + b * math.sin(turned), (b * math.cos(turned) - a * math.sin(turned)) * (1 + .35 * squeeze)
    r = np.sqrt(u * u + v * v) + 1e-5
    ring = np.dstack([u / r, v / r, np.zeros_like(u)])
    rim = .62 + .34 * solid_noise(ring * 1.1, seed, 3) + .05 * (solid_noise(ring * 4, seed + 1, 3) - .5)
    d = r / np.clip(rim, .4, .93)
    z = np.sqrt(np.clip(1 - d * d, 0, 1))
    points = np.dstack([u / rim, v / rim, z])
    facets = solid_noise(points * 1.9, seed + 2, 2)
    rough = solid_noise(points * 4, seed + 3, 5, .6)
    height = z * .55 + np.round(facets * 5) / 5 * .14 + facets * .16 + rough * .10 + craters(points, 9, seed + 4) * .5
    gy, gx = np.gradient(ndi.gaussian_filter(height, q * .35) * n / 2)
    norm = 1 / np.sqrt(gx * gx + gy * gy + 1)
    to_sun = np.array(sun) / np.linalg.norm(sun)
    lit = np.clip((-gx * to_sun[0] - gy * to_sun[1] + to_sun[2]) * norm, 0, 1)
    colour = lin(rgb(tone)) * (.62 + .7 * rough)[..., None]
    colour = colour * (np.array([.10, .13, .19]) + np.array([1.05, .98, .88]) * lit[..., None] ** 1.3)
    alpha = np.clip((1 - d) * rim * n / 2 + .5, 0, 1)[..., None]
    small, cover = down(colour * alpha, q), down(alpha, q)
    return np.dstack([srgb(small / np.maximum(cover, 1e-4)), cover])


def wrap(canvas, sprite, x, y):
    """Lays a sprite on a transparent tile; what leaves on one side comes back on the other."""
    h, w = sprite.shape[:2]
    at = np.ix_((int(y) + np.arange(h)) % canvas.shape[0], (int(x) + np.arange(w)) % canvas.shape[1])
    below, a = canvas[at], sprite[..., 3:4]
    alpha = a + below[..., 3:4] * (1 - a)
    colour = (sprite[..., :3] * a + below[..., :3] * below[..., 3:4] * (1 - a)) / np.maximum(alpha, 1e-4)
    canvas[at] = np.dstack([colour, alpha])


def field(w, h, seed, count, smallest, biggest, tone, haze):
    """A tile of the asteroid field; haze = how far it sinks into the sky behind it."""
    r, out = random.Random(seed), np.zeros((h, w, 4), np.float32)
    sizes = sorted(int(smallest + (biggest - smallest) * r.random() ** 4) for _ in range(count))
    for i, size in enumerate(sizes):
        s = rock(size, seed * 100 + i, OVERHEAD, tone, r.uniform(.2, 1.2))
        s[..., :3] = s[..., :3] * (1 - haze) + rgb('#101a2a') * haze
        wrap(out, s, r.randrange(w), r.randrange(h))
    return out


for i in range(10):
    picture(f'asteroids/asteroid{i}.png', rock, (34, 42, 30, 46, 38, 52, 32, 44, 36, 40)[i], i + 3)
picture('asteroids/asteroid_back1.png', field, 546, 309, 5, 60, 5, 26, '#6b6a72', .62)
picture('asteroids/asteroid_back2.png', field, 388, 446, 6, 26, 10, 56, '#77706c', .42)
picture('asteroids/asteroid_back3.png', field, 476, 439, 8, 12, 14, 70, '#7c7168', .30)
