"""The pictures that are made from a drawn hull: its pieces, its cloak; and the frame of the rooms and the shield."""
import plating
from kit import *
from plating import T


def hull_pictures(draw, paint, hearts, mini, cloak):
    """The hull, the pieces it breaks into, and if asked for its button in the hangar and its cloak."""
    img = draw(paint)
    pieces = [gib(img, hearts, n) for n in range(len(hearts))]
    return [img, *pieces] + [small(img)] * mini + [cloaked(img)] * cloak


def cells(size, hearts):
    """For each pixel the piece it belongs to: the nearest heart, with torn borders."""
    w, h = size
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    x = x + (noise(h, w, 46, 3, 4, .6) - .5) * 60
    y = y + (noise(h, w, 46, 4, 4, .6) - .5) * 60
    return np.argmin(np.stack([(x - a) ** 2 + (y - b) ** 2 for a, b in hearts]), 0)


def box(mask):
    ys, xs = np.where(mask.any(1))[0], np.where(mask.any(0))[0]
    return int(xs[0]), int(ys[0]), int(xs[-1]) + 1, int(ys[-1]) + 1


def gib(hull, hearts, n):
    """A piece of the broken hull: its edges are torn, sooty and still glowing."""
    mine = cells((hull.shape[1], hull.shape[0]), hearts) == n
    x0, y0, x1, y1 = box(mine)
    img = hull.copy()
    deep = ndi.distance_transform_edt(np.pad(mine, 1, mode='edge'))[1:-1, 1:-1]
    soot = np.clip(1 - deep / 7, 0, 1)[..., None]
    ember = (np.exp(-((deep - 1.2) / 1.1) ** 2) * (noise(*deep.shape, 18, 9, 3) > .5))[..., None]
    img[..., :3] = img[..., :3] * (1 - .75 * soot) + ember * .8 * rgb('#ff7a34')
    img[..., 3] *= mine
    return np.clip(img[y0:y1, x0:x1], 0, 1)


def small(img, size=(191, 121), margin=8):
    """The ship as it stands on its button in the hangar."""
    k = min((size[0] - 2 * margin) / img.shape[1], (size[1] - 2 * margin) / img.shape[0])
    ship = scale(img, k)
    out = np.zeros((size[1], size[0], 4), np.float32)
    y, x = (size[1] - ship.shape[0]) // 2, (size[0] - ship.shape[1]) // 2
    out[y:y + ship.shape[0], x:x + ship.shape[1]] = ship
    return out


def cloaked(img):
    """The hull as a cloak shows it: a cold rim and a breath of light across."""
    a = np.clip((img[..., 3] - .5) * 4, 0, 1)
    rim = np.clip(a - ndi.gaussian_filter(a, 2.2), 0, 1) * 1.9 + np.clip(a - ndi.gaussian_filter(a, 9), 0, 1) * .5
    h, w = a.shape
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    wave = (.5 + .5 * np.sin((x * .5 + y + noise(h, w, 120, 5, 3) * 90) / 9)) ** 3 * .10
    alpha = np.clip(rim + (wave + .12) * a, 0, .9) * a
    col = rgb('#5a86d8') * (1 - np.clip(rim, 0, 1))[..., None] + rgb('#c9ecff') * np.clip(rim, 0, 1)[..., None]
    return np.dstack([col, alpha])


def floor_picture(rooms, margin):
    """The frame around the rooms of a player ship."""
    w, h = max(r[0] + r[2] for r in rooms) * T + 2 * margin, max(r[1] + r[3] for r in rooms) * T + 2 * margin
    p = Piece(w, h, 2)
    plating.cutaway(p, rooms, margin, margin)
    s = p.render(4, form=0, amb=(.24, .30, .40), wear=.6)
    shade = np.roll(ndi.gaussian_filter(s[..., 3], 3), 2, 0) * .55   # the frame stands up from the hull
    a = s[..., 3] + shade * (1 - s[..., 3])
    return np.dstack([s[..., :3] * (s[..., 3] / np.maximum(a, 1e-4))[..., None], a])


def bubble_picture(rx, ry):
    """The shield: a thin bright skin, lighter on top, almost nothing inside."""
    y, x = np.mgrid[0:2 * ry, 0:2 * rx].astype(np.float32)
    u, v = (x - rx + .5) / rx, (y - ry + .5) / ry
    d = np.sqrt(u * u + v * v) + 1e-6
    px = (1 - d) / (np.sqrt((u / rx) ** 2 + (v / ry) ** 2) + 1e-9) * d - 1.5   # pixels in from the skin
    top = np.clip(.66 - .46 * v, .16, 1.1)
    inside = np.clip(px + .5, 0, 1)
    skin = np.exp(-(px / 1.1) ** 2)
    a = skin * .95 + inside * (np.exp(-np.clip(px, 0, None) / 7) * .36 + np.exp(-np.clip(px, 0, None) / 36) * .24 + .045)
    white = np.clip(skin * .55, 0, 1)[..., None]
    return np.dstack([rgb('#5ec8ff') * (1 - white) + rgb('#e6f7ff') * white, np.clip(a * top, 0, 1)])
