"""Buttons and marks beside the power bars: doors, teleporter, cloak and its kin, artillery, clone queue, manning. Also the wires from the reactor.

The pictures of a button all begin at the corner of its control. A pipe leads from its seat down to the system's icon on the left."""
from catalogue import picture
from kit import *
from panels import STATES, area, flat, glass, line, octa, pane

INK = '#193133'


def pipe(bottom, to_y):
    """The pipe from a button's lower edge to the system's icon, whose edge lies at x 6."""
    d = f'M20 {bottom - 1}V{to_y - 5}L15 {to_y}H7'
    return line(d, '#04080c', 5, 'opacity=".5"') + line(d, '#5d7b82', 2.4) + line(d, '#a9c0bf', .8, 'transform="translate(-.5 -.6)"')


def seat(top, h, to_y):
    return pipe(top + h, to_y) + glass(5, top, 30, h, 6, '1010', False)


def face(y, h, state, mark):
    s = area(octa(10, y, 20, h, 3), f'url(#{STATES[state]})') + line(f'M13 {y + .5}H27', '#fff', 1, 'opacity=".7"')
    if state == 'select2':
        s = area(octa(8, y - 2, 24, h + 4, 4), '#ffe65e', 'opacity=".55" filter="url(#soft2)"') + s
    ink = '#5c6660' if state == 'off' else INK
    return s + f'<g transform="translate(20 {y + h / 2})" fill="none" stroke="{ink}" stroke-width="2.1">{mark}</g>'


DOORS = ('<path d="M-8 0H-2.4M-5 -3L-2 0L-5 3M8 0H2.4M5 -3L2 0L5 3"/>', '<path d="M-2 0H-7.6M-5 -3L-8 0L-5 3M2 0H7.6M5 -3L8 0L5 3"/>')
TELEPORT = ('<path d="M0 6V-5M-4.6 -.6L0 -5.4L4.6 -.6"/>', '<path d="M0 -6V5M-4.6 .6L0 5.4L4.6 .6"/>')
POWER = '<path d="M0 -6.4V-.6M-3.7 -4A5.2 5.2 0 1 0 3.7 -4"/>'


def pair_seat():
    """The background of two buttons, one above the other. The top 57 rows are also used alone, so they have no lower edge."""
    return pipe(61, 67) + pane(octa(5.5, 4.5, 29, 56, 6, '1010'))


def half(lower, state, marks):
    return face(33 if lower else 10, 20, state, marks[lower])


def tower_seat(level):
    top = 59 - 12 * level
    return seat(top - 5, 17 + 12 * level, 82) + f'<rect x="9" y="{top - 1}" width="22" height="{9 + 12 * level}" fill="#05090c" opacity=".8"/>'


def tower_face(level, state):
    """A button that is as high as the system's power, with a notch for each level."""
    top, h = 59 - 12 * level, 7 + 12 * level
    notches = ''.join(line(f'M-4.5 {-h / 2 + 5 + 8 * i + (level > 1) * 1}H4.5', '#5c6660' if state == 'off' else INK, 2.2) for i in range(level - 1))
    return face(top, h, state, f'<g transform="translate(0 {h / 2 - 9.5:.1f})">{POWER}</g>{notches}')


def tower_charge(level):
    """The time that is left for the effect, in cells of 4 px that vanish from the top. The lowest one ends at y 66."""
    s = ''
    for i in range((5, 8, 11, 14)[level - 1]):
        s += f'<rect x="10" y="{62 - 4 * i}" width="20" height="3" fill="#ffe65e"/><rect x="10" y="{62 - 4 * i}" width="20" height="1" fill="#fff8c8"/>'
    return s


def hack_face(state):
    """The button that launches the hacking drone."""
    return face(8, 20, state, '<g transform="translate(-7.5 -7.5)" stroke="none">' + sign_of_drone('#5c6660' if state == 'off' else INK) + '</g>')


def sign_of_drone(ink):
    return f'<path d="M7.5 0L11 6L10 12H5L4 6Z" fill="{ink}"/><path d="M3 7L0 13L4 11ZM12 7L15 13L11 11ZM6 13H9V15H6Z" fill="{ink}"/>'


def artillery_tube(level):
    """The tube is as long as the gun needs to charge: the more power, the shorter."""
    top = 59 - (52, 43, 34, 26)[level - 1]
    s = pane(octa(4.5, top - 4.5, 14, 68 - top, 4, '1111')) + f'<rect x="8" y="{top - 1}" width="7" height="{61 - top}" fill="#05090c"/>'
    return line('M11.5 64V66.5L8 70H3', '#04080c', 5, 'opacity=".5"') + line('M11.5 63V66.5L8 70H3', '#5d7b82', 2.4) + s


def clone_frame(part):
    """A part of the frame around the clone bay's queue, which shows one to three places of 34 x 20, one above the other."""
    top, h = {'solo': (6, 26), 'top': (6, 40), 'middle': (-20, 70), 'bottom': (-20, 46)}[part]
    s = pane(octa(6.5, top + .5, 39, h - 1, 5, '1010' if part != 'bottom' else '0010'))
    for y in {'solo': [9], 'top': [9], 'middle': [3], 'bottom': [3]}[part]:
        s += f'<rect x="9" y="{y}" width="34" height="20" fill="#05090c" opacity=".75"/><rect x="9.5" y="{y + .5}" width="33" height="19" fill="none" stroke="#3c5260"/>'
    return s


def clone_fill():
    return '<rect width="34" height="20" fill="#ffffff" opacity=".62"/>' + ''.join(f'<rect y="{y}" width="34" height="1" fill="#fff" opacity=".5"/>' for y in range(0, 20, 4))


def manned(fill, rim, pips=0):
    """The mark of a manned system, with pips for the skill of the crew member."""
    body = '<circle cx="7" cy="4" r="2.7"/><path d="M1.5 13.5Q1.5 7.6 7 7.6Q12.5 7.6 12.5 13.5Z"/>'
    s = f'<g fill="#05090c" stroke="#05090c" stroke-width="2.6" opacity=".55">{body}</g><g fill="{fill}" stroke="{rim}" stroke-width="1">{body}</g>'
    return s + ''.join(f'<rect x="11" y="{1 + 3 * i}" width="3" height="2" fill="{fill}"/>' for i in range(pips))


def manning_bar(on):
    return (f'<rect x=".5" y=".5" width="15" height="5" fill="{"#ffffff" if on else "#0a1218"}" stroke="{"#ffffff" if on else "#9fb0b4"}"/>' +
            (area('M5 3L8 .9L11 3L8 5.1Z', '#14242a') if on else ''))


# ---- wires: every link begins under its own icon and runs to the next; the last one also rises to it
def wire(d):
    return line(d, '#04080c', 4.4, 'opacity=".45" stroke-linejoin="round"') + line(d, '#5fe07a', 1.8, 'stroke-linejoin="round"')


def link(length, last):
    return wire(f'M1 12V23H{length + 1}' + ('V12' if last else ''))


def reactor_wire():
    """The wire from the reactor's column to below the first icon. The game erases what would lie above the column."""
    return wire('M10 36V302L16 308H57')


def solid():
    return '<rect width="60" height="264" fill="#fff"/>'


for kind, marks in (('door', DOORS), ('teleport', TELEPORT)):
    picture(f'systemUI/button_{kind}_base.png', flat, 40, 79, pair_seat)
    for state in STATES:
        picture(f'systemUI/button_{kind}_top_{state}.png', flat, 40, 79, half, 0, state, marks)
        picture(f'systemUI/button_{kind}_bottom_{state}.png', flat, 40, 79, half, 1, state, marks)
for level in (1, 2, 3, 4):
    picture(f'systemUI/button_cloaking{level}_base.png', flat, 40, 92, tower_seat, level)
    picture(f'systemUI/button_cloaking{level}_charging_on.png', flat, 40, 70, tower_charge, level)
    picture(f'systemUI/button_artillery_{level}.png', flat, 23, 75, artillery_tube, level)
    for state in STATES:
        picture(f'systemUI/button_cloaking{level}_{state}.png', flat, 40, 70, tower_face, level, state)
picture('systemUI/button_battery3_base.png', flat, 40, 91, tower_seat, 3)
picture('systemUI/button_hack_base.png', flat, 40, 79, seat, 29, 30, 71)
for state in STATES:
    picture(f'systemUI/button_hack_drone_{state}.png', flat, 40, 36, hack_face, state)
for part, h in (('solo', 38), ('top', 29), ('middle', 23), ('bottom', 32)):
    picture(f'systemUI/clonebar_small_{part}.png', flat, 52, h, clone_frame, part)
picture('systemUI/clonebar_small_fill.png', flat, 34, 20, clone_fill)
for name, args in {'outline': ('none', '#c4d2d2'), 'white': ('#ffffff', 'none'), 'green': ('#64ff64', 'none', 1), 'yellow': ('#ffe65e', 'none', 2)}.items():
    picture(f'systemUI/manning_{name}.png', flat, 14, 16, manned, *args)
for state in ('on', 'off'):
    picture(f'systemUI/manning_bar_{state}.png', flat, 16, 6, manning_bar, state == 'on')
for name, length in (('36', 36), ('54', 54), ('456_2weapon', 242), ('456_3weapon', 339), ('456', 436)):
    if length < 100:
        picture(f'wireUI/wire_{name}.png', flat, length + 4, 27, link, length, False)
    picture(f'wireUI/wire_{name}_cap.png', flat, length + 4, 27, link, length, True)
picture('wireUI/wire_full.png', flat, 60, 314, reactor_wire)
picture('wire_left_mask.png', flat, 60, 264, solid)
