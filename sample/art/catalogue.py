"""The list of everything that the art scripts draw.

A file that draws a kind of thing enters its pictures and animations here when it is loaded; `build.py` loads every file of this
folder and draws what changed. So a new piece, or a whole new kind, is one more entry or one more file, and touches no other.

    from catalogue import film, picture
    picture('ship/interior/glow.png', glow, 'blue')         # glow('blue') returns the picture, RGBA floats 0..1
    film('sparks', 'effects/sparks.png', sparks, 8, 32, 32, seconds=0.4)   # sparks() returns 8 frames of 32 x 32

Arguments must be plain data: they decide, with the source files, whether a picture has to be drawn again.
"""
import sys

PICTURES = {}    # path below img/ -> (function, arguments)
ALSO = {}        # path of a picture -> paths of those that are drawn together with it
OWN = set()      # paths of those that the program brings for any game: they lie below data/img
TEXTS = {}       # path below varn-data/ -> function that returns the content of the file
ANIMATIONS = {}  # file that entered them -> lines of data/animations.xml


def picture(path, draw, *args, also=(), own=False):
    """`also` names further pictures of the same drawing; `draw` then returns a list, its own picture first."""
    assert path not in PICTURES, f'{path} is drawn twice'
    PICTURES[path] = (draw, args)
    if also:
        ALSO[path] = also
    if own:
        OWN.add(path)


def text(path, write):
    """A data file that the art decides, for example the layout of a ship. Written at every run."""
    assert path not in TEXTS, f'{path} is written twice'
    TEXTS[path] = write


def entry(xml):
    """One line for data/animations.xml, in the order of entry within the calling file."""
    frame = sys._getframe(1)
    while frame.f_globals['__name__'] == __name__:
        frame = frame.f_back
    ANIMATIONS.setdefault(frame.f_globals['__name__'], []).append(xml)


def sheet(name, path, columns, rows, fw, fh):
    """Names a sheet of frames for the animations that follow. Its picture is entered with `picture`."""
    entry(f'<animSheet name="{name}" w="{columns * fw}" h="{rows * fh}" fw="{fw}" fh="{fh}">{path}</animSheet>')


def anim(name, on_sheet, length, column, row, seconds):
    """Frames of a sheet that run in `seconds`. The game counts rows from the bottom, starting at 0."""
    entry(f'<anim name="{name}"><sheet>{on_sheet}</sheet><desc length="{length}" x="{column}" y="{row}"/><time>{seconds}</time></anim>')


def film(name, path, draw, length, fw, fh, seconds, *args):
    """An animation with a picture of its own: `draw` returns its frames, which stand in one row."""
    picture(path, strip, draw, args)
    sheet(name, path, length, 1, fw, fh)
    anim(name, name, length, 0, 0, seconds)


def strip(draw, args):
    from kit import grid
    frames = draw(*args)
    return grid(frames, len(frames))
