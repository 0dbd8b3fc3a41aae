"""Energy beings: a green flame in two hoops, without feet. Layer 1 colours the flame."""
from figure import *

CORE, MIDDLE, LITE, BAND = '#f6ffd8', '#57ad35', '#a6e85c', '#2b4650'


def energy(f, p):
    """A floating, flickering flame. When it dies, the flame shrinks to a spark and the hoops fall."""
    beat, x = p.beat * 6.283, 1 if p.view == 'right' else 0
    float_ = 1.1 * math.sin(beat) if p.beat else 0
    k = 1 - .85 * p.fall
    with f.moved(f'translate({MID * (1 - k):.2f} {(20 * (1 - k) + float_ + p.bob * .6):.2f}) scale({k:.3f}) rotate({p.lean * .8:.2f} {MID} 24)'):
        for i, s in enumerate((-1, 1)):
            wing(f, p, i, s)
        tip, tail = 1.2 * math.sin(beat + 1) * (p.beat > 0), 2 * math.sin(beat) * (p.beat > 0)
        with f.dyed(1, LITE):
            f.path(f'M{MID + tip:.2f} .9Q{20} 5.2 {24.4 + x} 8.4Q27 16.4 23.2 22Q20.6 26.8 {MID - 2 * x + tail:.2f} 32.4Q13.6 27 11.8 22Q8 16.4 {10.6 + x} 8.4'
                   f'Q15 5.2 {MID + tip:.2f} .9Z', MIDDLE, .55)
        glow = 1 if p.fall else 0
        with f.dyed(1, LITE):
            f.ell(MID + x, 10.6, 5.7, 5.2, LITE, .74, lamp=.3 + .6 * glow)
            f.path(f'M{MID} 15.6Q21.4 17.6 20.6 21Q19.2 25 {17.2 + tail * .4:.2f} 29Q15.4 25 14.4 21Q13.6 17.6 {MID} 15.6Z', LITE, .6, lamp=.6)
        f.ell(MID, 20, 1.7, 3.4, CORE, None, lamp=1)
        if p.fall:
            f.ell(MID, 16, 7 * p.fall + 2, 8 * p.fall + 2, CORE, None, lamp=min(1, p.fall * 1.6))
        elif p.view == 'down':
            for ex in (14.9, 20.1):
                f.ell(ex + p.head[0], 10.8, 1.6, 2.1, '#0c2412', .74)
        elif p.view == 'right':
            f.ell(21.6, 10.8, 1.25, 1.8, '#123018', .74)
            f.ell(17.4, 10.8, 1.1, 1.7, '#123018', .74)
    for y, r, fall in ((16, 7.6, 13), (24.4, 4.9, 5.4)):
        hoop(f, r * (1 + .15 * p.fall), y + float_ + p.bob * .6 + fall * p.fall ** 2)
    if p.tool:
        a = math.radians(p.aim)
        hold(f, p, MID + math.cos(a) * 8 + (9 if p.view == 'up' and not p.left_handed else -8 if p.view == 'up' else 0), 19 + math.sin(a) * 5)


def wing(f, p, i, s):
    """A flame used as a hand."""
    dx, dy = p.hands[i][0] * .9, p.hands[i][1] * .9
    with f.dyed(1, LITE):
        f.path(f'M{MID + s * 8.9} 15Q{MID + s * 12.5 + dx * .6:.2f} {19.4 + dy * .6:.2f} {MID + s * 11.7 + dx:.2f} {25.6 + dy:.2f}'
               f'Q{MID + s * 7.5 + dx * .6:.2f} {22.6 + dy * .6:.2f} {MID + s * 5.9} 18.4Z',
               mix(MIDDLE, LITE, .5 if p.ahead else 0), .78 if p.ahead and p.view == 'down' else .5)


def hoop(f, r, y):
    f.path(f'M{MID - r} {y - 1}Q{MID} {y + 1.8} {MID + r} {y - 1}L{MID + r} {y + 1.1}Q{MID} {y + 4.1} {MID - r} {y + 1.1}Z', BAND, .82)
    f.path(f'M{MID - r} {y - .9}Q{MID} {y + 1.9} {MID + r} {y - .9}', None, None, stroke='#e0b65c', sw=.8)
