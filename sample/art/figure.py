"""A crew figure: shapes that know which of its owner's colours they take, and the tools that every race can hold."""
from kit import *

CELL = 35
MID = 17.5
LIGHT = dict(relief=4.2, bevel=.32, shadow=2.2, ao=.5, gloss=.10, wear=.25, edge=.30, grain=.012, amb=(.44, .46, .52), bloom=1.1, glow=.75)
SHARP = 6   # drawn this many times larger, then shrunk


class Figure(Piece):
    def __init__(self, form=(3.4, .85)):
        super().__init__(CELL, CELL)
        self.form = form        # how far and how much the outline rounds off
        self.mask = []          # the same shapes in red, green or blue for colour layer 1, 2 or 3, else in black
        self.pictures.append(self.mask)
        self.dye, self.dyes = 0, {}

    @contextlib.contextmanager
    def dyed(self, layer, colour):
        """Shapes drawn inside can be recoloured: layer 1, 2 or 3 of the race, `colour` being what the plain figure wears."""
        before, self.dye = self.dye, layer
        self.dyes[layer] = colour
        yield colour
        self.dye = before

    def shape(self, tag, fill=None, z=None, op=1, stroke=None, sw=0, lamp=0, zs=None, clip=None, extra=''):
        super().shape(tag, fill, z, op, stroke, sw, lamp, zs, clip, extra)
        c = ('#000', '#f00', '#0f0', '#00f')[self.dye]
        line = f' stroke="{c}" stroke-width="{sw}" stroke-linejoin="round" stroke-linecap="round"' if stroke else ''
        self.mask.append(f'<{tag} fill="{c if fill else "none"}" opacity="{op}"{line} {extra}/>')
        return self

    def limb(self, x1, y1, x2, y2, w, fill, z):
        self.path(f'M{x1:.2f} {y1:.2f}L{x2:.2f} {y2:.2f}', None, z, stroke=fill, sw=w)

    def arm(self, shoulder, hand, w, fill, z, bend=0.0):
        """An arm with its elbow out by `bend` px."""
        (x1, y1), (x2, y2) = shoulder, hand
        mx, my, n = (x1 + x2) / 2, (y1 + y2) / 2, math.hypot(x2 - x1, y2 - y1) or 1
        mx, my = mx - (y2 - y1) / n * bend, my + (x2 - x1) / n * bend
        self.path(f'M{x1:.2f} {y1:.2f}Q{mx:.2f} {my:.2f} {x2:.2f} {y2:.2f}', None, z, stroke=fill, sw=w)

    def body(self, colour=None, lamps=None):
        return light(self.colour if colour is None else colour, self.height, self.lamps if lamps is None else lamps, SHARP,
                     form=self.form[0], belly=self.form[1], **LIGHT)

    def outline(self):
        """A white edge around the body that the game colours by side and selection."""
        far = ndi.distance_transform_edt(self.colour[..., 3] < .5) / SHARP
        a = down(np.clip(1.45 - far, 0, 1)[..., None], SHARP)
        return np.concatenate([np.ones_like(a).repeat(3, 2), a * .9], 2)

    def layer(self, number):
        """The parts of one colour layer in grey, lit like the body, to be multiplied by a colour."""
        if number not in self.dyes:
            return np.zeros((CELL, CELL, 4), np.float32)
        mask = self.masks[..., number - 1:number]
        weight = np.array([.3, .55, .15], np.float32)
        full = max(float(rgb(self.dyes[number]) @ weight), .05)

        def grey(picture):
            g = np.clip((picture[..., :3] @ weight) / full, 0, 1)[..., None]
            return np.concatenate([g * mask + picture[..., :3] * (1 - mask), picture[..., 3:]], 2)
        lit = self.body(grey(self.colour), grey(self.lamps) if self.lit else None)
        return np.concatenate([lit[..., :3], lit[..., 3:] * down(mask, SHARP)], 2)


def raster(figures):
    """Paints a row of figures at once: their colours, heights, lamps, and the masks of their colour layers."""
    n, size = len(figures), CELL * SHARP

    def flat(parts, bg=None):
        cells = ''.join(f'<svg x="{i * CELL}" width="{CELL}" height="{CELL}" viewBox="0 0 {CELL} {CELL}">{"".join(p)}</svg>' for i, p in enumerate(parts))
        r = rsvg(doc(CELL * n, CELL, cells, bg=bg), size * n, size)
        return [r[:, i * size:(i + 1) * size] for i in range(n)]

    for f, colour, height, lamps, masks in zip(figures, flat([f.col for f in figures]), flat([f.hgt for f in figures], '#000'),
                                               flat([f.lamp for f in figures]), flat([f.mask for f in figures], '#000')):
        f.colour, f.height, f.lamps, f.masks = colour, height[..., 0], lamps if f.lit else None, masks[..., :3]


def hung(pose, foot=30):
    """The transform of all that hangs on the hips."""
    return f'translate(0 {pose.bob:.2f}) rotate({pose.lean:.2f} {MID} {foot})'


def crumbled(t, x, y, spin, floor=24):
    """The position of a piece of a stone or crystal figure that is falling apart. t: 0 whole, 1 fallen."""
    return f'translate({(x - MID) * .3 * t:.2f} {(floor - y) * t * t:.2f}) rotate({spin * t:.1f} {x} {y})'


def hold(f, pose, x, y, size=1.0):
    """The tool of a pose, held at a point."""
    if not pose.tool:
        return
    with f.moved(f'translate({x:.2f} {y:.2f}) rotate({pose.aim:.1f}) scale({size})'):
        if pose.tool == 'gun':
            f.rect(-2.6, -1.5, 7.6, 3, '#33414d', .90, r=.8)
            f.rect(3, -1, 3.4, 2, '#a9b8bf', .94, r=.5)
            f.rect(-.6, -.6, 2.8, 1.2, '#ffb454', None, lamp=.8)
        elif pose.tool == 'foam':
            f.rect(-5, -2, 6.4, 4, '#c8402f', .90, r=1.6)
            f.rect(1, -1, 3, 2, '#26313b', .94, r=.5)
            f.poly([(3.6, -1), (6, -2), (6, 2), (3.6, 1)], '#a9b8bf', .96)
        elif pose.tool == 'torch':
            f.rect(-3.4, -1, 4.6, 2, '#33414d', .90, r=.6)
            s = pose.spark
            f.circ(2.6, 0, .9 + .9 * s, '#bfe6ff', None, lamp=1)
            f.circ(2.6, 0, .5 + .6 * s, '#ffffff', None, lamp=1)
            for k in range(5):
                a, far = pose.beat * 37 + k * 1.9, 2 + 3.4 * s * ((k * 37 + pose.beat * 91) % 1 + .4)
                f.circ(2.6 + math.cos(a) * far * .6, math.sin(a) * far, .45, '#ffd48a', None, lamp=.9)
