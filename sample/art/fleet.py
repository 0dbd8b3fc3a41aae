"""The ships that players fly."""
import hull_lumen
from catalogue import picture, text
from hull_pictures import bubble_picture
from registry import blueprint, say, varn
from rooms import Plan
from shipyard import Hull, Layout

LUMEN = Hull('fed_cruiser', hull_lumen.lumen, ('LUMEN', '07', '#3a7f8e', '#2e6878', '#e3dcc6', '#d3923f'), hull_lumen.SIZE, hull_lumen.CORNER,
             [(20, 60), (20, 160), (170, 10), (200, 200), (330, 105), (470, 30), (470, 180)])
picture('ship/long_shields1.png', bubble_picture, 378, 210)

LUMEN_A = Layout(
    'fed_cruiser', LUMEN, Plan('''
        ....WWAA......
        ..OOWWTTNN....
        EEOOSSTTHHGPP.
        EEMMSSCCIIGPP.
        ..MMDDCCBB....
        ....DD11......
    ''', airlocks=[(0, 3, 'left'), (5, 0, 'up'), (5, 5, 'down')]),
    [(266, -82, 'up'), (180, -82, 'up'), (266, 292, 'down'), (180, 292, 'down'), (410, 105, 'no')],
    (378, 210, 10, 0), (22, 44), player=True)

STORE = [('drones', 2, 8), ('teleporter', 1, 3), ('cloaking', 1, 3), ('battery', 1, 2), ('clonebay', 1, 3), ('mind', 1, 3), ('hacking', 1, 3)]


SHIPS = [
    blueprint(
        'PLAYER_SHIP_HARD', 'fed_cruiser', LUMEN.img,
        [('shields', 2, 8), ('engines', 2, 8), ('oxygen', 1, 3), ('weapons', 3, 8), ('medbay', 1, 3), ('pilot', 1, 3), ('sensors', 1, 3), ('doors', 1, 3)], STORE,
        weapons=['LASER_BURST_2', 'MISSILES_2_PLAYER'], missiles=8, parts=2, crew=[('human', 3)],
        texts=say('lumen', class_='Lantern Cruiser', name='Lumen', unlock='Yours from the start.',
                  desc='The old lamp ship of the home waters. She does nothing best and nothing badly, and every harbour knows how to mend her.'),
        images=[('floorImage', 'fed_cruiser'), ('shieldImage', 'long')]),
]
text('data/dlcBlueprints.xml', lambda: varn(*SHIPS))
