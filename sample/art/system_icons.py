"""Icons of the ship's systems and what happens to them.

An icon is a plate of 21 x 21 px in the middle of 64 x 64. Its state is told twice, by colour and by the plate: solid = powered,
hollow = no power, corner chipped off = damaged, split from corner to corner = broken, notched rim = ion."""
from catalogue import picture
from glyphs import SYSTEMS, cut_sign, sign
from kit import *
from panels import area, flat, label, line

COLOURS = {'green': '#8af28f', 'orange': '#ffa63d', 'red': '#ff5546', 'grey': '#8d9aa1', 'blue': '#7fdcf5'}
DARK = '#0d1a20'
PLATE = 'M3 .5H18L20.5 3V18L18 20.5H3L.5 18V3Z'
EDGE = 'M3.2 1H17.8L20 3.2V17.8L17.8 20H3.2L1 17.8V3.2Z'  # half a pixel further in, for a line of one pixel
CHIPPED = 'M3 .5H13L14.2 4L17 4.6L17.6 7.4L20.5 8.4V18L18 20.5H3L.5 18V3Z'
NOTCHED = 'M3 .5H8.5L10.5 2.4L12.5 .5H18L20.5 3V8.5L18.6 10.5L20.5 12.5V18L18 20.5H12.5L10.5 18.6L8.5 20.5H3L.5 18V12.5L2.4 10.5L.5 8.5V3Z'


def icon(name, state):
    """The plate alone, 21 x 21."""
    c = COLOURS[state]
    if state == 'grey':
        return area(PLATE, '#16222b') + line(EDGE, c, 1) + sign(name, c, '#16222b', 3, 3)
    if state == 'orange':
        return area(CHIPPED, c) + sign(name, DARK, c, 3, 3) + area('M15.6 .4L17 2.4L20.6 3.6V.4Z', c, 'opacity=".75"')
    if state == 'red':
        split = line('M-2 17.4L8.4 12.2L11.6 9.2L23 2.6', '#000', 1.9)
        return (f'<mask id="split" maskUnits="userSpaceOnUse" x="-3" y="-3" width="27" height="27"><rect x="-3" y="-3" width="27" height="27" fill="#fff"/>{split}</mask>'
                f'<g mask="url(#split)">{area(PLATE, "#3a1417")}{line(EDGE, c, 1.2)}{sign(name, c, "#3a1417", 3, 3)}</g>')
    shape = NOTCHED if state == 'blue' else PLATE
    return area(shape, c) + line('M3.2 1.2H17.8' if state == 'green' else 'M3.2 1.2H8M13 1.2H17.8', '#fff', 1, 'opacity=".55"') + sign(name, DARK, c, 3, 3)


def system_icon(name, state, pointed_at):
    c = COLOURS[state]
    s = ''
    if pointed_at:
        s = area('M3 -3H18L24 3V18L18 24H3L-3 18V3Z', c, 'opacity=".55" filter="url(#soft2)"') + line('M2 -2.5H19L23.5 2V19L19 23.5H2L-2.5 19V2Z', '#ffffff', 1.4)
    return f'<g transform="translate(21.5 21.5)">{s}{icon(name, state)}</g>'


def room_sign(name):
    """The mark in the middle of a room, white so that the game can colour it."""
    return cut_sign(name, '#fff', 7, 7, 1.2)


def room_sign_border(name):
    """The edge around the same mark while the system is hacked."""
    a = from_svg(32, 32, room_sign(name))[..., 3]
    big = from_svg(256, 256, f'<g transform="scale(8)">{room_sign(name)}</g>')[..., 3]
    grown = down((ndi.distance_transform_edt(big < .5) < 8 * 1.7).astype(np.float32)[..., None], 8)[..., 0]
    glow = ndi.gaussian_filter(grown, 1.5) * .6
    alpha = np.clip(np.maximum(grown, glow) - a, 0, 1)
    return np.dstack([np.ones((32, 32, 3), np.float32), alpha])


def status(name, colour, w, h, size):
    """A sign above the power bars, dark around it so that it stands on any sky."""
    x, y, k = (w - size) / 2, (h - size) / 2, size / 15
    back = sign(name, '#05090c', '#05090c', x, y, k)
    return f'<g filter="url(#soft1)">{back}{back}</g><g stroke="#05090c" stroke-width="2" stroke-linejoin="round">{back}</g>' + sign(name, colour, '#10181e', x, y, k)


def lock_icon(shape, units):
    """The seat of the ion lock's clock with the units that are left; its ring runs under `lock_clock`."""
    seat = '<circle cx="32" cy="32" r="17.6" fill="#071019"/><circle cx="32" cy="32" r="14.9" fill="none" stroke="#1f4a5c" stroke-width="4"/>'
    if shape == 'octa':
        seat = area(octagon(17.9), '#071019') + line(octagon(15), '#1f4a5c', 3.8)
    return seat + label(32, 37.4, str(units), 15.5, '#eafcff', 'middle', 0)


def octagon(r):
    pts = [(32 + r * math.cos(math.pi * (i + .5) / 4), 32 + r * math.sin(math.pi * (i + .5) / 4)) for i in range(8)]
    return 'M' + 'L'.join(f'{x:.2f} {y:.2f}' for x, y in pts) + 'Z'


def lock_clock(shape):
    """The ring that the game shows as much of as there is time left; it lies inside a radius of 17 px."""
    if shape == 'octa':
        return line(octagon(15), '#79f2fd', 2.8)
    return '<circle cx="32" cy="32" r="14.9" fill="none" stroke="#79f2fd" stroke-width="3"/>'


def skill_sign(name):
    """A crew member's skill, white so that the game can colour it by level."""
    return cut_sign(name, '#fff', 4, 4, 1.2)


def arrow():
    """An arrow that points down. The game rotates it."""
    return area('M10 19L2.5 10.5H7V2H13V10.5H17.5Z', '#fff')


for system in SYSTEMS:
    for state in COLOURS:
        for variant in (1, 2):
            picture(f'icons/s_{system}_{state}{variant}.png', flat, 64, 64, system_icon, system, state, variant == 2)
for mark in SYSTEMS + ['combat', 'repair']:
    picture(f'icons/s_{mark}_overlay.png', flat, 32, 32, room_sign, mark)
for skill in ('pilot', 'engines', 'shields', 'weapons', 'repair', 'combat'):
    picture(f'people/skill_{skill}_white.png', flat, 26, 26, skill_sign, skill)
for system in SYSTEMS:
    picture(f'icons/s_{system}_overlay2.png', room_sign_border, system)
for shape in ('ring', 'octa'):
    picture(f'icons/locking/s_{shape}_timer.png', flat, 64, 64, lock_clock, shape)
    for units in range(1, 10):
        picture(f'icons/locking/s_{shape}_{units}_base.png', flat, 64, 64, lock_icon, shape, units)
picture('icons/locking/s_lock.png', flat, 24, 21, status, 'lock', '#79f2fd', 24, 21, 16)
picture('icons/locking/s_lock_white.png', flat, 24, 21, status, 'lock', '#ffffff', 24, 21, 16)
picture('icons/s_hacked.png', flat, 32, 22, status, 'hacking', '#cf46fd', 32, 22, 17)
picture('icons/s_sabatoge.png', flat, 34, 24, status, 'sabotage', '#ff5546', 34, 24, 19)
picture('icons/s_fire2.png', flat, 34, 22, status, 'fire', '#ff9a3c', 34, 22, 18)
picture('icons/arrow.png', flat, 20, 21, arrow)
