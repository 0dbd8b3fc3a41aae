"""Doors in their walls, and the flames of the main engines."""
from catalogue import picture
from kit import *

T = 35
LEAVES = (('#e0913a', '#2a2118'), ('#e6b04c', '#7a4a1c'), ('#c9ced0', '#3c79b8'), ('#8fa2ac', '#d8433a'), ('#b06cc9', '#4b1f63'))  # levels 1 to 4, hacked


def door(open_, leaf, mark, bent=False):
    """One frame of a door in an upright wall: two leaves, and a post at each end."""
    p = Piece(T, T)
    half = 10.2 * (1 - open_)
    for s in (1, -1):
        y0 = 17.5 - s * 10.5
        if half > 1.2:
            y = min(y0, y0 + s * half)
            turn = f'transform="rotate({9 * s} 17.5 {y0})"' if bent else ''
            p.rect(14.4, y, 6.2, half, leaf, .7, r=1, extra=turn)
            p.rect(15.7, y + half * .5 - .8, 3.6, 1.6, mark, None, op=.9, extra=turn)
    for y in (6.2, 26.4):
        p.rect(13.4, y, 8.2, 2.4, '#39444e', .8, r=.8)
    return p.render(8, relief=4, bevel=.3, form=0, shadow=1.5, ao=.4, edge=.5, wear=.3)


def door_sheet():
    frames = [door((0, .28, .55, .72, 1)[i], leaf, mark, i == 3) for leaf, mark in LEAVES for i in range(5)]
    return grid(frames, 5)


def door_highlight():
    p = np.zeros((T, T, 4), np.float32)
    y, x = np.mgrid[0:T, 0:T].astype(np.float32)
    d = np.maximum(np.abs(x - 17) - 4, 0) ** 2 + np.maximum(np.abs(y - 17) - 11, 0) ** 2
    p[..., :3] = rgb('#fff2a8')
    p[..., 3] = np.exp(-d / 14) * .95
    return p


def thrusters():
    """Four frames of the flame of an outer engine. It burns to the left, beginning at x 100."""
    frames = []
    for n in range(4):
        h, w = 65, 100
        y, x = np.mgrid[0:h, 0:w].astype(np.float32)
        u, v = (w - 4 - x) / (74 + 6 * math.sin(n * 1.57)), (y + .5 - h / 2) / (h / 2)
        u = np.clip(u, 0, None)
        wide = .24 * np.clip(1 - u, 0, 1) ** .8 * np.clip(.45 + u * 5, 0, 1) + .03
        body = np.exp(-(v / wide) ** 2) * np.clip(1 - u, 0, 1) ** 1.3 * (.86 + .14 * np.cos(u * 24 - n * 1.57))
        heart = np.exp(-(v / (wide * .42)) ** 2) * np.clip(1 - u * 1.5, 0, 1)
        ends = np.clip((w - 1 - x) / 9, 0, 1)
        lit = (lin(rgb('#ff8f3c')) * body[..., None] * .95 + lin(rgb('#fff0cc')) * heart[..., None]) * ends[..., None]
        frames.append(add_glow(np.zeros((h, w, 4), np.float32), srgb(np.clip(lit, 0, 1))))
    return grid(frames, 4)


picture('effects/door_sheet.png', door_sheet)
picture('effects/door_highlight.png', door_highlight)
picture('effects/thrusters_on.png', thrusters)
