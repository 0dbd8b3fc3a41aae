"""Buttons, trade and prizes. All notes belong to D major pentatonic, so that they sit well on top of the music."""
from synth import *


def notes(name, line, step=.07, seconds=.3, body=WOOD, level=.11, wet=.25):
    """Struck notes one after the other: up for yes, down for no."""
    line = line.split()
    return finish(room(mix(*[(struck(n, seconds, body, .002), step * i, .8) for i, n in enumerate(line)]), .5, wet), level)


def tick(name):
    """The pointer touches a button: barely there."""
    return finish(struck('D6', .05, WOOD, .001), .07)


def refuse(name):
    """A felt-covered no."""
    thump = lambda n: mix((struck(n, .12, WOOD, .003), 0, .8), (decay(tone(glide(140, 90, .08)), .1), 0, .8))
    return finish(room(band(mix(thump('A3'), (thump('F3'), .1)), high=900), .3, .2), .12)


def coins(name):
    """Scrap changes hands."""
    rng = dice(name)
    coin = lambda r: struck(r.choice([1760, 1975, 2349, 2637, 2960]), .16, BELL, .0008)
    return finish(room(scatter(7, .22, rng, coin, 1.0), .4, .25, 6000), .10)


def prize(name, line, last):
    """A little music box, then a warm chord under it."""
    line, last = line.split(), last.split()
    box = [(struck(n, .9, BELL, .002), .1 * i, .5) for i, n in enumerate(line)]
    warm = [(fade(decay(tone(n, 1.5, soft_saw(5, 2)), 1.7), .06, .3), .1 * len(line), .25) for n in last]
    return finish(room(mix(*box, *warm), 1.3, .4, 5000), .14)
