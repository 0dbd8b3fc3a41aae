"""What the HUD is made of: dark glass with a pale rim, ivory plates, brass ticks. Flat SVG shapes in pixels of the frame; corners are cut, never
round."""
from xml.sax.saxutils import escape

from kit import *

PALE, INK, RED = '#ebf5e5', '#193133', '#fd5446'


def fade(name, *stops):
    marks = ''.join(f'<stop offset="{at}" stop-color="{c}" stop-opacity="{o[0] if o else 1}"/>' for at, c, *o in stops)
    return f'<linearGradient id="{name}" x1="0" y1="0" x2="0" y2="1">{marks}</linearGradient>'


DEFS = (
    fade('glass', (0, '#22343f', .94), (.5, '#142029', .93), (1, '#0d161d', .95)) +
    fade('redglass', (0, '#57282b', .95), (.5, '#371a1f', .94), (1, '#220f14', .95)) +
    fade('rim', (0, '#cfe0d6'), (.35, '#7f9a9b'), (1, '#47606a')) +
    fade('redrim', (0, '#ffc2b4'), (.35, '#fd6a58'), (1, '#9a322e')) +
    fade('violetrim', (0, '#f3c8ff'), (.35, '#cf46fd'), (1, '#7b2a9a')) +
    fade('ivory', (0, '#f7fcf1'), (.5, '#e6f0e0'), (1, '#c3d0c3')) +
    fade('gold', (0, '#fff3b0'), (.5, '#ffe65e'), (1, '#e0ae36')) +
    fade('dull', (0, '#b4bbb0'), (1, '#8a938a')) +
    fade('coral', (0, '#ffb7aa'), (.5, '#fd7a68'), (1, '#cf4a40')) +
    fade('shine', (0, '#ffffff', .60), (.45, '#ffffff', 0), (1, '#000000', .40)) +
    ''.join(f'<filter id="soft{n}" x="-60%" y="-60%" width="220%" height="220%"><feGaussianBlur stdDeviation="{n}"/></filter>' for n in (1, 2, 3, 5)))


def flat(w, h, shapes, *args):
    """The picture of a function that returns SVG."""
    return from_svg(w, h, shapes(*args), DEFS)


def label(x, y, s, size=12, fill=PALE, anchor='start', spacing=.6, bold=True):
    return (f'<text x="{x}" y="{y}" font-family="Play" font-size="{size}" font-weight="{"bold" if bold else "normal"}" text-anchor="{anchor}" '
            f'letter-spacing="{spacing}" fill="{fill}">{escape(s)}</text>')


def line(d, stroke, width, extra=''):
    return f'<path d="{d}" fill="none" stroke="{stroke}" stroke-width="{width}" {extra}/>'


def area(d, fill, extra=''):
    return f'<path d="{d}" fill="{fill}" {extra}/>'


def octa(x, y, w, h, c, which='1111'):
    """Rectangle with cut corners; which = top left, top right, bottom right, bottom left."""
    a, b, d, e = [c if k == '1' else 0 for k in which]
    return f'M{x + a} {y}H{x + w - b}L{x + w} {y + b}V{y + h - d}L{x + w - d} {y + h}H{x + e}L{x} {y + h - e}V{y + a}Z'


def pane(d, look=''):
    """Any closed outline as a sheet of dark glass. look: '' or 'red'."""
    return (line(d, '#04080c', 3.4, 'opacity=".45"') + area(d, f'url(#{look}glass)') + line(d, f'url(#{look}rim)', 1.4))


def tick(x, y, c, colour=AMBER):
    """The brass mark in a cut top left corner."""
    return line(f'M{x + 3} {y + c + 3}L{x + c + 3} {y + 3}', colour, 1.6)


def glass(x, y, w, h, c=7, which='1010', mark=True, look=''):
    s = pane(octa(x + .5, y + .5, w - 1, h - 1, c, which), look)
    return s + (tick(x, y, c) if mark and which[0] == '1' else '')


def plate(x, y, w, h, c=4, fill='ivory', glow=None, which='1111'):
    s = area(octa(x - 3, y - 3, w + 6, h + 6, c + 2, which), glow, 'opacity=".5" filter="url(#soft3)"') if glow else ''
    s += area(octa(x - 1, y - 1, w + 2, h + 2, c, which), '#0a1216', 'opacity=".8"') + area(octa(x, y, w, h, c, which), f'url(#{fill})')
    return s + line(f'M{x + c} {y + .5}H{x + w - c}', '#fff', 1, 'opacity=".7"')


STATES = {'on': 'ivory', 'off': 'dull', 'select2': 'gold'}


def key(x, y, w, h, state='on', c=4):
    """A button that can be pressed, in its dark seat."""
    s = area(octa(x - 4, y - 4, w + 8, h + 8, c + 3), '#0d161d', 'opacity=".92"') + line(octa(x - 3.5, y - 3.5, w + 7, h + 7, c + 3), 'url(#rim)', 1)
    return s + plate(x, y, w, h, c, STATES[state], '#ffe65e' if state == 'select2' else None)
