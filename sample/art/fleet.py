"""The ships that players fly."""
import hull_lumen
from catalogue import picture, text
from hull_pictures import bubble_picture
from registry import blueprint, say, varn
from shipyard import Hull, Layout

LUMEN = Hull('fed_cruiser', hull_lumen.lumen, ('LUMEN', '07', '#3a7f8e', '#2e6878', '#e3dcc6', '#d3923f'), hull_lumen.SIZE, hull_lumen.CORNER,
             [(20, 60), (20, 160), (170, 10), (200, 200), (330, 105), (470, 30), (470, 180)])
picture('ship/long_shields1.png', bubble_picture, 378, 210)

LUMEN_A = Layout(
    'fed_cruiser', LUMEN,
    [('engines', 0, 2, 2, 2), ('oxygen', 2, 1, 2, 2), ('medbay', 2, 3, 2, 2), ('weapons', 4, 0, 2, 2), ('shields', 4, 2, 2, 2),
     ('drones', 4, 4, 2, 2), ('teleporter', 6, 1, 2, 2), ('cloaking', 6, 3, 2, 2), ('sensors', 8, 1, 2, 1), ('hacking', 8, 2, 2, 1),
     ('mind', 8, 3, 2, 1), ('battery', 8, 4, 2, 1), ('doors', 10, 2, 1, 2), ('pilot', 11, 2, 2, 2), ('artillery', 6, 0, 2, 1), ('', 6, 5, 2, 1)],
    [(2, 2, 1), (2, 3, 1), (4, 2, 1), (4, 3, 1), (4, 1, 1), (4, 4, 1), (5, 2, 0), (4, 4, 0), (6, 2, 1), (6, 3, 1), (6, 1, 1), (6, 4, 1), (8, 2, 1),
     (8, 3, 1), (8, 1, 1), (8, 4, 1), (9, 2, 0), (9, 4, 0), (10, 2, 1), (10, 3, 1), (11, 3, 1), (0, 3, 1), (3, 3, 0), (5, 0, 0), (5, 6, 0), (6, 0, 1), (7, 1, 0), (6, 5, 1), (7, 5, 0)],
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
