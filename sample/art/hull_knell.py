"""A bell that flies on its side: ribs of raw iron, a hollow ring for a bow, nothing that needs air."""
from shell import *

SIZE, CORNER, KEEL = (668, 392), (96, 108), 87.5
GUNS = [(216, -70), (128, -78)]


def knell(paint):
    name, iron, dark, pale, rust, lamp = paint
    s = Shell(SIZE, CORNER, KEEL, seed=91)
    s.bells([(-74, 87.5, 16), (-70, 46, 14), (-62, 6, 11)], lamp, '#34383c')
    # the lip of the bell, at the stern, and its flanks
    s.whole([(-56, -40), (-30, -92), (-6, -100), (20, -84), (30, -40), (30, 87.5)], dark, .46, (20, 16))
    s.whole([(-46, -44), (-26, -84), (-10, -92), (6, -80), (10, -40), (10, 87.5)], iron, .60, (24, 16), .06)
    s.whole([(20, -82), (110, -72), (230, -56), (330, -30), (400, 14), (424, 50), (428, 87.5)], dark, .48, (32, 12))
    tones = (iron, mix(iron, dark, .3))
    for i, (x, w, top0, top1) in enumerate(((24, 46, -80, -74), (76, 46, -74, -68), (128, 46, -67, -60), (180, 46, -60, -52), (232, 46, -52, -40), (284, 42, -40, -24), (332, 38, -22, 2), (376, 34, 4, 34))):
        s.whole([(x, top0), (x + w, top1), (x + w, KEEL)], tones[i % 2], .60, (60, 26), .07)
        s.whole([(x + w, top1 - 3), (x + w + 5, top1 - 1), (x + w + 5, KEEL)], pale, .72)
    s.both([(24, -80), (124, -67), (124, -58), (24, -70)], rust, .68, (30, 20))
    s.both([(180, -60), (278, -40), (278, -30), (180, -49)], rust, .68, (30, 20))
    s.spine(20, 420, 76, dark, .74, 42, rust)
    # the hollow ring
    px, py = s.point(470, KEEL)
    s.path(f'M{px - 66} {py}A66 66 0 1 1 {px + 66} {py}A66 66 0 1 1 {px - 66} {py}ZM{px - 42} {py}A42 42 0 1 0 {px + 42} {py}A42 42 0 1 0 {px - 42} {py}Z', iron, .66, extra='fill-rule="evenodd"')
    for a in range(0, 360, 30):
        x, y = px + math.cos(math.radians(a + 15)) * 54, py + math.sin(math.radians(a + 15)) * 54
        s.circ(x, y, 4.4, pale, .76)
        s.circ(x, y, 1.8, dark, .66)
    for a in (-60, 0, 60):
        x, y = px + math.cos(math.radians(a)) * 66, py + math.sin(math.radians(a)) * 66
        s.poly([(x - 8 * math.sin(math.radians(a)), y + 8 * math.cos(math.radians(a))), (x + 26 * math.cos(math.radians(a)), y + 26 * math.sin(math.radians(a))),
                (x + 8 * math.sin(math.radians(a)), y - 8 * math.cos(math.radians(a)))], rust, .70)
    s.circ(px, py, 15, dark, .6)
    s.circ(px, py, 10, lamp, None, lamp=.95)
    s.circ(px, py, 4, '#ffffff', None, lamp=1)
    for p0, p1 in (((404, 87.5), (456, 87.5)), ((484, 87.5), (514, 87.5))):
        (x0, y0), (x1, y1) = s.point(*p0), s.point(*p1)
        s.path(f'M{x0} {y0}L{x1} {y1}', None, .58, stroke=pale, sw=7)
    s.vents([(100, -44), (206, -34)], 30, 8)
    s.hatches([(50, -50), (300, -8)], pale, 6)
    s.lamps([(-16, -78), (348, 0), (160, -46), (270, -26)], lamp, 1.7)
    s.clamps(GUNS, '#34383c')
    x, y = s.point(152, -20)
    s.text(x, y, name, 10, pale, .8)
    return s.render(4, form=10, belly=.8, fall=.26, amb=(.26, .30, .36), wear=.8, grain=.05)
