"""Sounds that go round and round. Everything is laid on a ring: what reaches past the end comes in at the beginning,
so the seam cannot be heard."""
from synth import *


def ring(seconds):
    return np.zeros(int(seconds * RATE))


def lay(out, x, at, gain=1.0):
    """Adds a sound to a ring, around the seam if need be."""
    np.add.at(out, (int(at * RATE) + np.arange(len(x))) % len(out), gain * x)
    return out


def ring_noise(seconds, rng, low, high, slope=0.0):
    """Noise between two pitches whose end runs into its beginning; slope above 0 favours the lows."""
    n = int(seconds * RATE)
    f = np.fft.rfftfreq(n, 1 / RATE)
    gain = 1 / (1 + (low / np.maximum(f, 1)) ** 4) / (1 + (f / high) ** 4) * (low / np.maximum(f, low)) ** slope
    x = np.fft.irfft(np.fft.rfft(rng.standard_normal(n)) * gain, n)
    return x / x.std() * .3


def wave(seconds, turns):
    """0..1, so many times up and down in a round."""
    return .5 - .5 * np.cos(2 * np.pi * turns * np.arange(int(seconds * RATE)) / int(seconds * RATE))


def even(out, level=.1):
    """The loudness of a loop, without touching its ends."""
    out = out - out.mean()
    out = out * level / loudness(np.tile(out, 2))
    return out * min(1, .8 / np.abs(out).max())


def fire(name, seconds=4.0):
    rng = dice(name)
    out = ring_noise(seconds, rng, 90, 420, .5) * (.6 + .5 * wave(seconds, 3) * wave(seconds, 5))
    for _ in range(90):
        lay(out, decay(band(noise(.04, rng), 900, 4500), .02), rng.uniform(0, seconds), rng.uniform(.1, 1) ** 2 * 2)
    return even(out)


def hammering(name, note, body, seconds=3.2):
    """Someone mends something: taps in groups, never quite regular."""
    rng, out, at = dice(name), ring(seconds), 0.0
    while at < seconds - .1:
        for _ in range(int(rng.integers(2, 5))):
            lay(out, struck(pitch(note) * rng.uniform(.94, 1.06), .09, body, .0008), at, rng.uniform(.5, 1))
            at += rng.uniform(.13, .17)
        at += rng.uniform(.15, .35)
    return even(out + .02 * ring_noise(seconds, rng, 300, 1500), .08)


def spray(name, seconds=3.0):
    """An extinguisher: three puffs a round."""
    return even(ring_noise(seconds, dice(name), 1100, 4200) * (.25 + wave(seconds, 3) ** .7), .08)


def healing(name, seconds=4.0):
    """Slow, warm breathing of a chord."""
    t = times(seconds)
    out = ring(seconds)
    for i, n in enumerate(('D4', 'A4', 'E5')):
        turns = round(pitch(n) * seconds)
        out += np.sin(2 * np.pi * turns * t / seconds) * (.35 + wave(seconds, i + 2)) / (i + 1)
    return even(out, .07)


def brawl(name, seconds=3.6):
    """Fists on clay."""
    rng, out = dice(name), ring(seconds)
    for i in range(9):
        at = (i + rng.uniform(-.25, .25)) * seconds / 9
        lay(out, decay(tone(glide(rng.uniform(190, 260), 70, .1)), .11), at, rng.uniform(.6, 1))
        lay(out, decay(band(noise(.06, rng), 300, 1600), .05), at, rng.uniform(.4, 1))
    return even(out)


def leak(name, seconds=4.0):
    return even(ring_noise(seconds, dice(name), 1300, 3600) * (.8 + .2 * wave(seconds, 2)) + .3 * ring_noise(seconds, dice(name + '2'), 200, 500), .07)


def hacked(name, seconds=2.4):
    """Sly little steps, round and round."""
    out = ring(seconds)
    for i, n in enumerate(('E4', 'Bb4', 'F4', 'B4', 'E4', 'C5', 'F#4', 'Bb4')):
        lay(out, fade(decay(tone(n, .2, [1, 0, .35, 0, .15]), .22), .006, .03), i * seconds / 8, .6 if i % 2 else 1)
    return even(out, .07)


def waiting(name, seconds=3.0):
    """The clone bay has no power: a slow, worried two-note call."""
    out = ring(seconds)
    for i, n in enumerate(('F4', 'D4')):
        lay(out, fade(band(tone(n, .6, [1, .6, .35, .2, .1]), high=1500), .05, .3), i * .7, .8)
    return even(out, .10)


def cloud(name, seconds=8.0):
    """Wind where there should be none."""
    rng = dice(name)
    low, high = ring_noise(seconds, rng, 60, 260, .5), ring_noise(seconds, rng, 380, 700)
    return even(low * (.6 + .4 * wave(seconds, 2)) + .5 * high * wave(seconds, 3), .07)


def distress(name, seconds=4.8):
    """Three short, three long, three short."""
    out, at = ring(seconds), .0
    for long in (0, 0, 0, 1, 1, 1, 0, 0, 0):
        length = .3 if long else .11
        lay(out, fade(tone('A5', length, [1, .15]), .008, .02), at, .6)
        lay(out, fade(tone('A5', length, [1, .15]), .008, .02), at + .23, .12)
        at += length + .12
    return even(out, .09)
