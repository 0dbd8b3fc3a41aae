"""What guns sound like as they fire."""
from synth import *


def laser(name, note, seconds=.24, weight=.3):
    """A round little drop of light. weight adds a push from below."""
    top = pitch(note)
    voice = decay(tone(glide(top * 2.2, top * .55, seconds, .55), harmonics=soft_saw(5, 1.8)), seconds * 1.1)
    air = decay(hiss(glide(top * 5, top * 1.6, seconds * .7), 900, dice(name)), seconds * .5)
    push = decay(tone(glide(150, 55, .14)), .16)
    return finish(room(mix(fade(voice), (air, 0, .25), (push, 0, weight)), .3, .2))


def ion(name, note):
    """A cold needle: glass that bends downwards and trembles."""
    top = pitch(note)
    t = times(.45)
    curve = glide(top * 1.5, top * .7, .45, .7) * (1 + .03 * np.sin(2 * np.pi * 31 * t))
    voice = decay(tone(curve, harmonics=[1, 0, .35, 0, .12]), .42)
    return finish(room(mix(fade(voice, .004), (struck(top * 4, .3, GLASS), 0, .2)), .6, .35, 5000), .14)


def saved_shot(name, note):
    """A small breath in, then the shot."""
    breath = swell(hiss(glide(400, 2200, .09), 500, dice(name)), .9, 1.5)
    return finish(mix((breath, 0, .3), (laser(name, note, .2), .075)))


def beam(name, note, seconds, rough=.3):
    """A drawn-out ray: close tones that beat against each other under a thin hiss."""
    base = pitch(note)
    voice = sum(tone(base * d, seconds, soft_saw(7, 1.3), phase=i) for i, d in enumerate((1, 1.006, 1.498, 2.01)))
    air = hiss(glide(2500, 3800, seconds), 1500, dice(name))
    return finish(room(fade(swell(voice * .3 + rough * air, .18, 1.1), .01, .1), .5, .25), .13)


def launch(name, seconds, depth):
    """A missile leaves its tube: a soft knock, then air."""
    rng = dice(name)
    knock = decay(tone(glide(190 * depth, 60 * depth, .1)), .12)
    air = swell(hiss(glide(350 * depth, 1500 * depth, seconds, 1.5), 700, rng), .22, 1.4)
    rumble = swell(band(noise(seconds, rng), 50, 240), .15, 1.2) * 3
    return finish(room(mix(knock, (air, .02, .7), (rumble, .01, .5)), .4, .2), .14)


def shard(name, note):
    """Crystal let go: a clear ping and a few splinters."""
    rng = dice(name)
    splinters = scatter(7, .25, rng, lambda r: struck(r.uniform(2500, 6000), .08, GLASS))
    return finish(room(mix(struck(note, .5, GLASS), (splinters, .01, .25), (laser(name, pitch(note) / 2, .16), 0, .5)), .6, .3, 6000), .14)


def scatter_gun(name, count, depth=1.0):
    """A thump and a handful of metal."""
    rng = dice(name)
    metal = scatter(count, .3, rng, lambda r: struck(r.uniform(900, 2600) * depth, .09, PLATE))
    return finish(room(mix(burst(.35, rng, 70 * depth, 3000), (decay(tone(glide(170 * depth, 48, .2)), .25), 0, .9), (metal, .015, .2)), .4, .2))


def parcel(name, note):
    """Something is there that was not there before: a swell played backwards, then a cork."""
    inward = struck(note, .4, BELL)[::-1]
    cork = decay(tone(glide(pitch(note), pitch(note) * 2.6, .05)), .07)
    return finish(room(mix((fade(inward, .05, .003), 0, .6), (cork, .39)), .4, .3), .14)


def cannon(name, seconds=1.3, far=False):
    """A very large gun, or a large one far away."""
    rng = dice(name)
    boom = mix(burst(seconds, rng, 45, 4000, 1.3), (decay(tone(glide(130, 34, .5, .6)), .7), 0, 1.2))
    return finish(room(band(boom, high=700) if far else boom, 1.0, .45 if far else .25, 1500))
