"""Cursors and marks of the player's aim: red for manual fire, yellow for autofire."""
from catalogue import picture
from glyphs import sign
from kit import *
from panels import area, flat, label, line, octa

HAND, AUTO, SEND, TAKE, MIND, HACK = '#ff7878', '#ffe65e', '#8af28f', '#79f2fd', '#ff9ad8', '#cf46fd'
POINTER = 'M1 1L12.2 5.4L7.8 7.8L5.4 12.2Z'   # the system puts the picture's corner on the point that is meant


def pointer(colour):
    return line(POINTER, '#05090c', 3, 'stroke-linejoin="round" opacity=".8"') + area(POINTER, colour)


def badge(colour):
    return area(octa(13, 13, 17, 17, 4), '#05090c', 'opacity=".85"') + line(octa(13.6, 13.6, 15.8, 15.8, 3.6), colour, 1.5)


def gun_cursor(number, colour):
    return pointer(colour) + badge(colour) + label(21.5, 26, str(number), 12.5, colour, 'middle', 0)


def on_target(colour):
    """Added to a cursor over something that can be hit: four ticks around the point."""
    return line('M21.5 9.5V13M21.5 30V32M9.5 21.5H13M30 21.5H32', colour, 2)


def off_target(colour):
    """Added to a cursor over something that cannot be aimed at."""
    return area(octa(13, 13, 17, 17, 4), '#05090c', 'opacity=".45"') + line('M15 28L28 15', colour, 1.8)


def order_cursor(name, colour, valid):
    c = colour if valid else '#8d9aa1'
    return pointer(c) + badge(c) + sign(name, c, '#05090c', 15.2, 15.2, .84) + ('' if valid else line('M15 28L28 15', '#ff5546', 1.8))


def teleport_cursor(inward, valid):
    c = (TAKE if inward else SEND) if valid else '#8d9aa1'
    arrow = 'M21.5 26.5V17M17.8 20.5L21.5 16.6L25.2 20.5' if not inward else 'M21.5 16.5V26M17.8 22.5L21.5 26.4L25.2 22.5'
    return pointer(c) + badge(c) + line(arrow, c, 2) + ('' if valid else line('M15 28L28 15', '#ff5546', 1.8))


def placed_gun(number, colour):
    """The mark that stays on the room: 52 x 52 around the point. Each gun's number has a corner of its own: marks may lie on each other."""
    ring = '<circle cx="26" cy="26" r="14.5" stroke-dasharray="15.2 7.58" stroke-dashoffset="-3.8"/><path d="M26 4V16M26 36V48M4 26H16M36 26H48"/>'
    s = f'<g fill="none" stroke="#05090c" stroke-width="4.6" opacity=".6">{ring}</g><g fill="none" stroke="{colour}" stroke-width="2.1">{ring}</g>'
    x, y = ((36, 35), (2, 35), (36, 2), (2, 2))[number - 1]
    return s + area(octa(x, y, 14, 15, 3), '#05090c', 'opacity=".6"') + area(octa(x + .8, y + .8, 12.4, 13.4, 3), colour) + label(x + 7, y + 11.7, str(number), 11.5, '#1a0f10', 'middle', 0)


def placed_order(name, colour):
    """A mark of 40 x 40 around a room's centre."""
    corners = 'M4 12V4H12M28 4H36V12M36 28V36H28M12 36H4V28'
    s = line(corners, '#05090c', 5, 'opacity=".6"') + line(corners, colour, 2.4) + f'<circle cx="20" cy="20" r="10.5" fill="#05090c" opacity=".55"/>'
    if name in ('send', 'return'):
        d = 'M20 26V15M15.6 18.8L20 14.2L24.4 18.8' if name == 'send' else 'M20 14V25M15.6 21.2L20 25.8L24.4 21.2'
        return s + line(d, colour, 2.6)
    return s + sign(name, colour, '#05090c', 12.5, 12.5)


for number in (1, 2, 3, 4):
    picture(f'mouse/mouse_crosshairs2_{number}.png', flat, 32, 32, gun_cursor, number, HAND)
    picture(f'mouse/mouse_crosshairs3_{number}.png', flat, 32, 32, gun_cursor, number, AUTO)
    picture(f'misc/crosshairs_placed{number}.png', flat, 52, 52, placed_gun, number, HAND)
    picture(f'misc/crosshairs_placed{number}_yellow.png', flat, 52, 52, placed_gun, number, AUTO)
picture('mouse/mouse_crosshairs.png', flat, 32, 32, on_target, '#ffffff')
picture('mouse/mouse_crosshairs_valid.png', flat, 32, 32, off_target, HAND)
picture('mouse/mouse_crosshairs_valid2.png', flat, 32, 32, off_target, AUTO)
picture('mouse/mouse_mind.png', flat, 32, 32, order_cursor, 'mind', MIND, True)
picture('mouse/mouse_mind_valid.png', flat, 32, 32, order_cursor, 'mind', MIND, False)
picture('mouse/mouse_hacking.png', flat, 32, 32, order_cursor, 'hacking', HACK, True)
for way in ('out', 'in'):
    picture(f'mouse/mouse_teleport_{way}1.png', flat, 32, 32, teleport_cursor, way == 'in', True)
    picture(f'mouse/mouse_teleport_{way}2.png', flat, 32, 32, teleport_cursor, way == 'in', False)
picture('misc/hack_placed.png', flat, 40, 40, placed_order, 'hacking', HACK)
picture('misc/mind_placed.png', flat, 40, 40, placed_order, 'mind', MIND)
picture('misc/teleport_placed_send.png', flat, 40, 40, placed_order, 'send', SEND)
picture('misc/teleport_placed_return.png', flat, 40, 40, placed_order, 'return', TAKE)
