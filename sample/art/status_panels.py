"""The ship's state at the top left: hull, shields, evasion and air, stores. Each picture lies where the HUD draws it, its corner is the origin."""
from catalogue import picture
from glyphs import sign
from kit import *
from panels import area, flat, glass, key, label, line, octa, pane

STORES = {
    'fuel': '<path d="M8 0Q14 7 14 11.4A6 6 0 0 1 2 11.4Q2 7 8 0Z" fill="#ffb454"/><path d="M8 4Q5 8 5 11" stroke="#fff3d0" stroke-width="1.6" fill="none"/>',
    'missiles': '<path d="M5 14V6Q8 -1 11 6V14Z" fill="#e3dcc6"/><path d="M5.2 5.6Q8 -1 10.8 5.6Z" fill="#f2643d"/><path d="M5 10L2 15.6H5ZM11 10L14 15.6H11Z" fill="#f2643d"/><path d="M6.4 15H9.6V17H6.4Z" fill="#ffd48a"/>',
    'drones': '<path d="M3 4L13 14M13 4L3 14" stroke="#8fd9de" stroke-width="2"/><circle cx="3" cy="4" r="2.7" fill="#8fd9de"/><circle cx="13" cy="4" r="2.7" fill="#8fd9de"/><circle cx="3" cy="14" r="2.7" fill="#8fd9de"/><circle cx="13" cy="14" r="2.7" fill="#8fd9de"/><rect x="5.4" y="6.4" width="5.2" height="5.2" rx="1" fill="#ebf5e5"/>',
    'scrap': '<path d="M9 0L17 4.6V13.4L9 18L1 13.4V4.6Z" fill="#d9b25c"/><path d="M9 0L17 4.6L9 9L1 4.6Z" fill="#f6dc94"/><path d="M9 9V18L1 13.4V4.6Z" fill="#b98a3a"/><circle cx="9" cy="9" r="3.2" fill="#12202a"/>',
}


def hull_frame(look=''):
    """A long bar with a shoulder at the left that carries the label."""
    edge = 'M-2 5.5H118L136 23.5H373L380.5 31V37L373 44.5H-2Z'
    return pane(edge, look) + area('M10 28H372V42H10Z', '#05090c', 'opacity=".85"') + line('M10.5 28.5H371.5', '#000', 1, 'opacity=".6"')


def hull_label(fill):
    """Columns 0-16 plate, 17-50 its slanting end, 51 the thin rail that runs on."""
    return area('M0 10H35L50 25V27H0Z', f'url(#{fill})') + line('M0 10.5H35', '#fff', 1, 'opacity=".7"') + area('M50 25H60V27H50Z', f'url(#{fill})')


def hull_bar(count=30, w=360, top=29, h=12):
    """The cells of the hull bar. The game colours them, and cuts them off at the hull that is left."""
    s, step = '', w / count
    for i in range(count):
        x = f'x="{i * step + .5:.2f}" y="{top}" width="{step - 1:.2f}" height="{h}"'
        s += f'<rect {x} fill="#fff"/><rect {x} fill="url(#shine)"/>'
    return s


def shields_frame(lit, look=''):
    s = pane('M-2 3.5H120L127.5 11V41L123 45.5H-2Z', look)
    return s + sign('shields', {'': '#8fd9f2' if lit else '#52646f', 'red': '#ff8a78'}[look], '#12202a', 7, 12, 1.15)


def shields_hacked():
    d = 'M1.5 1.5H107L113.5 8V33L110 36.5H1.5Z'
    return line(d, '#cf46fd', 3, 'opacity=".5" filter="url(#soft2)"') + area(d, '#cf46fd', 'opacity=".16"') + line(d, 'url(#violetrim)', 1.6)


SHIELD_FILLS = {'on': ('#2f8fe0', '#bfeaff', '#79c9ff'), 'off': ('#0d1a24', '#4d6a7c', None),
                'hacked_charged': ('#a338cc', '#f3c8ff', '#df8cff'), 'hacked': ('#22102c', '#9a4bb8', None)}


def shield_cell(state, x=.5, y=3.5):
    """The cell of one shield layer, lit or empty."""
    body, rim, heart = SHIELD_FILLS[state]
    s = area(octa(x, y, 19, 19, 5), body) + line(octa(x, y, 19, 19, 5), rim, 1.4)
    return s + (area(octa(x + 3.5, y + 3.5, 12, 12, 3), heart, 'opacity=".75"') + line(f'M{x + 5.5} {y + 3}H{x + 13.5}', '#fff', 1.6, 'opacity=".85"') if heart else '')


def charge_box(w):
    """The frame for a charging bar, which is six pixels high."""
    r = w - 2.2
    return area(f'M1.5 1.5H{r}V7.6L{r - 2.9} 10.5H1.5Z', '#05090c') + line(f'M1.5 10.5V1.5H{r}', '#000', 1) + line(f'M1.5 10.5H{r - 2.9}L{r} 7.6V1.5', '#3d545f', 1)


def spare_shield(middle):
    """The cell of one point of the super shield. The middle one of five has a mark."""
    s = '<rect x="0" y="0" width="17" height="6" fill="#5df0a0"/><rect x="0" y="0" width="17" height="6" fill="url(#shine)" opacity=".7"/>'
    return s + (area('M8.5 -1L12.5 3L8.5 7L4.5 3Z', '#eafff2') if middle else '')


def evasion_air(evasion, air):
    """The box with evasion and air. A row is red if its number is bad."""
    look = 'red' if evasion and air else ''
    s = pane('M-2 1.5H92L102.5 12V45L93 54.5H-2Z', look)
    for y, bad in ((7, evasion), (29, air)):
        s += area(f'M1 {y - 2}H{97 if y < 20 else 95}V{y + 19}H1Z', '#c23a32', 'opacity=".38"') if bad and not look else ''
    s += line('M3 28.5H96', '#47606a', 1)
    for y, name, bad in ((21.5, 'DODGE', evasion), (43.5, 'AIR', air)):
        s += label(6, y, name, 10.5, '#ff9a8c' if bad else '#b9cbc3', spacing=.4)
    return s


def hacked_row(upper):
    y = 4.5 if upper else 29.5
    d = f'M.8 {y}H{92 if upper else 97}V{y + 22}H.8Z'
    return line(d, '#cf46fd', 3, 'opacity=".5" filter="url(#soft2)"') + area(d, '#cf46fd', 'opacity=".20"') + line(d, 'url(#violetrim)', 1.4)


def store_box(kind, x, w, look=''):
    """A counter; its number is drawn by the game, centred a little right of the middle."""
    return glass(x, 9, w, 26, 6, '1010', False, look) + f'<g transform="translate({x + 6} 13.4)">{STORES[kind]}</g>'


def scrap_box():
    return glass(13, 13, 114, 33, 8, '1010') + f'<g transform="translate(28 20.5)">{STORES["scrap"]}</g>'


def cog(x, y, ink):
    teeth = ''.join(f'<rect x="-1.9" y="-11.4" width="3.8" height="5" fill="{ink}" transform="rotate({a})"/>' for a in range(0, 360, 45))
    return f'<g transform="translate({x} {y})"><circle r="6.4" fill="none" stroke="{ink}" stroke-width="3.6"/>{teeth}</g>'


def options_button(state):
    return key(10, 9, 36, 35, state) + cog(28, 26.5, '#193133')


def ship_button(state):
    return key(9, 9, 56, 35, state) + label(37.3, 32, 'SHIP', 15, '#55605a' if state == 'off' else '#193133', 'middle')


def store_button():
    """Plate behind the word STORE at a trading post."""
    return key(9, 9, 84, 35, 'on')


STATION = {'assign': '<path d="M0 -6.5V2.5M-3.8 -1L0 3L3.8 -1M-6 1.5V6.5H6V1.5"/>', 'return': '<path d="M5.5 5.5V1A4 4 0 0 0 1.5 -3H-4M-1 -6.6L-4.8 -3L-1 .6"/>'}


def station_button(kind, state):
    """The buttons that save the crew's stations and send the crew back to them."""
    return area(octa(0, 0, 20, 20, 3), f'url(#{"gold" if state == "select2" else "ivory"})') + f'<g transform="translate(10 10)" fill="none" stroke="#193133" stroke-width="2.2">{STATION[kind]}</g>'


picture('statusUI/top_hull.png', flat, 386, 48, hull_frame)
picture('statusUI/top_hull_red.png', flat, 386, 48, hull_frame, 'red')
picture('statusUI/top_hull_label.png', flat, 60, 48, hull_label, 'ivory')
picture('statusUI/top_hull_red_label.png', flat, 60, 48, hull_label, 'coral')
picture('statusUI/top_hull_bar_mask.png', flat, 360, 48, hull_bar)
for name, args in {'on': (True,), 'off': (False,), 'red': (True, 'red')}.items():
    picture(f'statusUI/top_shields4_{name}.png', flat, 131, 49, shields_frame, *args)
picture('statusUI/top_shields4_purple.png', flat, 118, 40, shields_hacked)
for state in SHIELD_FILLS:
    picture(f'statusUI/top_shieldsquare1_{state}.png', flat, 22, 26, shield_cell, state)
picture('statusUI/energy_shield_box.png', flat, 98, 12, charge_box, 98)
picture('statusUI/energy_shield_bar.png', flat, 17, 6, spare_shield, False)
picture('statusUI/energy_shield_bar2.png', flat, 17, 6, spare_shield, True)
for name, args in {'': (False, False), '_up_red': (True, False), '_down_red': (False, True), '_both_red': (True, True)}.items():
    picture(f'statusUI/top_evade_oxygen{name}.png', flat, 106, 58, evasion_air, *args)
picture('statusUI/top_evade_oxygen_up_purple.png', flat, 106, 58, hacked_row, True)
picture('statusUI/top_evade_oxygen_down_purple.png', flat, 106, 58, hacked_row, False)
for kind, x, w in (('fuel', 10, 58), ('missiles', 5, 65), ('drones', 3, 63)):
    picture(f'statusUI/top_{kind}_on.png', flat, 72, 39, store_box, kind, x, w)
    picture(f'statusUI/top_{kind}_on_red.png', flat, 72, 39, store_box, kind, x, w, 'red')
picture('statusUI/top_scrap.png', flat, 130, 50, scrap_box)
for state in ('on', 'select2'):
    picture(f'statusUI/top_optionswrench_{state}.png', flat, 55, 55, options_button, state)
    for kind in STATION:
        picture(f'statusUI/button_station_{kind}_{state}.png', flat, 20, 20, station_button, kind, state)
for state in ('on', 'off', 'select2'):
    picture(f'statusUI/top_ship_{state}.png', flat, 74, 55, ship_button, state)
picture('statusUI/top_store_base.png', flat, 102, 55, store_button)
picture('statusUI/button_station_base.png', flat, 44, 44, glass, 7, 7, 30, 30, 5, '1111', False)
