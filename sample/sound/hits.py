"""Hits, misses and explosions."""
from synth import *


def hull(name, note, size=1.0):
    """Metal takes a knock: a thud, a dull plate, a little debris."""
    rng = dice(name)
    plate = struck(note, .35 * size, PLATE, .001)
    debris = scatter(int(6 * size), .35, rng, lambda r: struck(r.uniform(700, 2400), .05, PLATE))
    thud = decay(tone(glide(160, 50, .18 * size, .6)), .22 * size)
    return finish(room(mix(thud, (burst(.4 * size, rng, 80, 5000), 0, .8), (plate, .004, .22), (debris, .03, .12)), .4, .2))


def shield(name, note):
    """Light gives way and springs back: a soft bell under water."""
    t = times(.55)
    ring = struck(note, .55, BELL, .006) * (1 + .35 * np.sin(2 * np.pi * 17 * t))
    press = decay(tone(glide(420, 190, .2)), .2)
    return finish(room(mix((ring, 0, .7), (press, 0, .6), (hiss(glide(3000, 900, .12), 800, dice(name)), 0, .12)), .7, .35, 5000), .14)


def ion(name, note):
    """A spark runs through everything."""
    rng = dice(name)
    sparks = scatter(16, .4, rng, lambda r: decay(band(noise(.03, r), 2500, 7000), .02), 1.5)
    hum = decay(tone(note, .5, [1, .6, .4, .3, .2]), .45) * (1 + np.sign(np.sin(2 * np.pi * 43 * times(.5)))) * .5
    return finish(room(mix((band(hum, high=2500), 0, .5), (sparks, 0, .9)), .4, .25), .13)


def crystal(name, note):
    rng = dice(name)
    splinters = scatter(18, .45, rng, lambda r: struck(r.uniform(1800, 6500), .12, GLASS), 2.5)
    return finish(room(mix((hull(name, note), 0, .8), (splinters, .01, .35)), .5, .25, 6000))


def scorch(name):
    """A beam crosses a room."""
    rng = dice(name)
    crackle = scatter(30, .5, rng, lambda r: decay(band(noise(.02, r), 1200, 5000), .015), 1.0)
    return finish(mix((swell(band(noise(.5, rng), 500, 2600), .15, 1.5), 0, .8), (crackle, 0, .7)), .11)


def mend(name, *notes):
    """Help has arrived: a few soft notes."""
    return finish(room(mix(*[(struck(n, .6, WOOD, .006), .07 * i, .8) for i, n in enumerate(notes)]), .7, .4), .12)


def miss(name, start, end, seconds=.4):
    """Something passes close by."""
    air = swell(hiss(glide(start, end, seconds), start * .35, dice(name)), .4, 2.2)
    return finish(room(air, .3, .2), .10)


def breach(name):
    """The wall gives way and the air leaves."""
    rng = dice(name)
    air = swell(hiss(glide(2600, 900, .9, .7), 1600, rng), .08, 1.2)
    return finish(mix(hull(name, 210, 1.4), (air, .06, .5)))


def explosion(name, size=1.0, bright=1.0):
    """Low and round, with a cloud of sparks on top."""
    rng = dice(name)
    seconds = .9 * size
    sparks = scatter(int(14 * size), seconds * .7, rng, lambda r: decay(band(noise(.05, r), 900, 4500), .035), 1.4)
    push = decay(tone(glide(120, 32, .45 * size, .55)), .6 * size)
    return finish(room(mix(burst(seconds, rng, 50, 6000 * bright, 1.1), (push, 0, 1.1), (sparks, .05, .3)), .8, .25, 2500), .19)
