"""The window that shows the enemy's ship and its status. The game tints it while the enemy is hostile, so it is drawn in pale neutral tones."""
from catalogue import picture
from kit import *
from panels import area, flat, line, octa
from status_panels import charge_box, hull_bar, shield_cell

WINDOWS = {'2': (410, 555, (6, 5, 388, 537), 12, 8), '_boss': (523, 598, (3, 3, 517, 592), 9, 3)}  # size, art, corner of the title's tab


def tab(x, y, w=90, h=21):
    return f'M{x} {y}H{x + w}L{x + w + h - 5} {y + h}H{x}Z'


def window(name):
    w, h, (x, y, aw, ah), tx, ty = WINDOWS[name]
    s = line(octa(x + 1, y + 1, aw - 2, ah - 2, 16), '#04080c', 6, 'opacity=".5"')
    s += area(octa(x + 1.5, y + 1.5, aw - 3, ah - 3, 16), '#0d1720', 'opacity=".84"') + line(octa(x + 1.5, y + 1.5, aw - 3, ah - 3, 16), 'url(#rim)', 2.4)
    s += line(octa(x + 6.5, y + 6.5, aw - 13, ah - 13, 13), '#7f9a9b', 1, 'opacity=".5"')
    for cx, cy, sx, sy in ((x + aw, y, -1, 1), (x + aw, y + ah, -1, -1), (x, y + ah, 1, -1)):
        s += line(f'M{cx + sx * 6} {cy + sy * 22}L{cx + sx * 22} {cy + sy * 6}', '#ffc27a', 2)
    return s + area(tab(tx, ty), 'url(#ivory)')


def opening(name):
    """The area in which the enemy is seen: the window without its border and title."""
    w, h, (x, y, aw, ah), tx, ty = WINDOWS[name]
    shape = octa(x + 8, y + 8, aw - 16, ah - 16, 12)
    return f'<mask id="view"><rect width="{w}" height="{h}" fill="#fff"/><path d="{tab(tx - 9, ty - 9, 100, 31)}" fill="#000"/></mask><g mask="url(#view)">{area(shape, "#fff")}</g>'


def small_tab(part):
    """The background of the words HULL and SHIELDS, 11 px high, in three parts: left end, middle, slanting right end."""
    return {'left': area('M0 0H9V11H0Z', 'url(#ivory)'), 'middle': area('M0 0H4V11H0Z', 'url(#ivory)'), 'right': area('M0 0H3L13 10V11H0Z', 'url(#ivory)')}[part]


def spare_box(w):
    return f'<rect x="1" y="1" width="{w - 2}" height="11" fill="#05090c" fill-opacity=".75" stroke="#c9f5d4" stroke-width="1.6"/>'


def gun_charge_box():
    return '<rect x="1" y="1" width="6" height="34" fill="#05090c" fill-opacity=".8" stroke="#cfe0d6" stroke-width="1.4"/>'


def gun_charge():
    return '<rect width="4" height="31" fill="#fff"/>' + ''.join(f'<rect y="{y}" width="4" height="1" fill="#000" opacity=".25"/>' for y in range(3, 31, 4))


for name, (w, h, *_) in WINDOWS.items():
    picture(f'combatUI/box_hostiles{name}.png', flat, w, h, window, name)
picture('combatUI/box_hostiles_mask.png', flat, 410, 555, opening, '2')
picture('combatUI/box_hostiles_boss_mask.png', flat, 523, 598, opening, '_boss')
picture('combatUI/box_hostiles_hull2.png', flat, 211, 12, hull_bar, 22, 211, 0)
for name, state in {'shield1': 'on', 'shield2': 'off', 'shield2_hacked_charged': 'hacked_charged', 'shield2_hacked': 'hacked'}.items():
    picture(f'combatUI/box_hostiles_{name}.png', flat, 22, 22, shield_cell, state, .5, 1.5)
picture('combatUI/box_hostiles_shield_charge.png', flat, 58, 12, charge_box, 58)
for points in (5, 12):
    picture(f'combatUI/box_hostiles_shield_super{points}.png', flat, 10 * points + 6, 13, spare_box, 10 * points + 6)
for part, w in (('left', 8), ('middle', 4), ('right', 13)):
    picture(f'combatUI/box_hostiles_smallbar_{part}.png', flat, w, 11, small_tab, part)
picture('combatUI/box_hostiles_weapon_charge.png', flat, 8, 36, gun_charge_box)
picture('combatUI/box_hostiles_weapon_chargebar.png', flat, 4, 31, gun_charge)
