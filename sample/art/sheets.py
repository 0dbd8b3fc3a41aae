"""Contact sheets of the finished pictures, at real size and enlarged, into sample/tmp: `python3 sheets.py [NAME...]`."""
import sys

from build import DATA
from kit import *

OUT = os.path.join(os.path.dirname(os.path.abspath(__file__)), '..', 'tmp')
SKY, FLOOR = '#101a26', '#e6e2db'


def img(path):
    return load(os.path.join(DATA, 'img', path))


def big(sprite, k):
    return np.repeat(np.repeat(sprite, k, 0), k, 1)


def canvas(w, h, colour=SKY):
    return np.ones((h, w, 3), np.float32) * rgb(colour)


def cells(sheet_, fw, fh=None):
    fh = fh or sheet_.shape[0]
    return [sheet_[y:y + fh, x:x + fw] for y in range(0, sheet_.shape[0], fh) for x in range(0, sheet_.shape[1], fw)]


def weapons():
    """Every weapon: at rest, charging, charged, firing; enlarged twice, and at real size below."""
    import weapons as w
    columns, shown = 10, (0, 2, 4, 5)
    rows = -(-len(w.WEAPONS) // columns)
    out = canvas(columns * 156 + 8, rows * 200 + 80 * 4)
    for i, name in enumerate(w.WEAPONS):
        f = cells(img(f'weapons/{name}.png'), w.FRAME_W)
        x, y = 6 + i % columns * 156, 4 + i // columns * 200
        for j, k in enumerate((0, 4, 5)):
            over(out, big(f[k], 2), x + j * 50 - 6, y)
        over(out, from_svg(150, 16, f'<text x="2" y="12" font-family="Play" font-size="11" fill="#a9b8bf">{name}</text>'), x, y + 152)
        for j, k in enumerate(shown):
            over(out, f[k], 6 + (i % 13) * 120 + j * 29, rows * 200 + i // 13 * 78)
    return out


SHEETS = {'weapons': weapons}

if __name__ == '__main__':
    for name_ in sys.argv[1:] or SHEETS:
        save(SHEETS[name_](), os.path.join(OUT, name_ + '.png'))
        print(os.path.normpath(os.path.join(OUT, name_ + '.png')))
