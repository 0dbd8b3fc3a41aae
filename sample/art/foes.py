"""The ships that players meet, and the lists they are drawn from."""
import hull_corsair
from catalogue import picture, text
from hull_pictures import bubble_picture
from registry import blueprint, names, say, varn
from shipyard import Hull, Layout

RUST = ('#a2432f', '#6e2d28', '#3a343a', '#dccfae', '#6d7a6f')
CORSAIR = Hull('corsair', hull_corsair.corsair, RUST, hull_corsair.SIZE, hull_corsair.CORNER, [(-30, -20), (240, -20), (105, 0), (0, 110), (210, 110), (105, 200)],
               folder='ships_glow')
picture('ship/enemy_shields.png', bubble_picture, 172, 186)

Layout('corsair', CORSAIR, hull_corsair.PLAN,
       [(37, 36, 'up'), (171, 36, 'up'), (10, 60, 'up'), (200, 60, 'up')], (172, 186, 0, -13), (0, 106))


SHIPS = [
    blueprint('REBEL_FAT', 'corsair', CORSAIR.img,
                  [('shields', 2, 6), ('engines', 1, 5), ('oxygen', 1, 2), ('weapons', 2, 7), ('pilot', 1, 3), ('medbay', 1, 2), ('sensors', 1, 2)],
                  [('drones', 2, 5)], weapon_list='WEAPONS_RAIDER', drone_list='DRONES_RAIDER', missiles=12, parts=4, slots=(3, 2),
                  crew=[('human', 3, 5)], hull=12, reactor=8, sectors=(0, 7), texts=say('rebel_fat', class_='Thornback Raider')),
]
LISTS = [
    names('SHIPS_REBEL', ['REBEL_FAT']),
]
text('data/autoBlueprints.xml', lambda: varn(*SHIPS, *LISTS))
