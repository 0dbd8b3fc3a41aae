"""How the crew moves: every animation as a list of poses that any race can take.

A pose is seen from the front ('down'), from behind ('up') or from the side ('right'); the left side is the right one mirrored.
Hands and feet are moved from where the race lets them rest. From the front and behind the first of a pair is the one on the left of the
picture; from the side the first is the far one.
"""
import math
from dataclasses import dataclass, replace

TURN = 2 * math.pi


@dataclass(frozen=True)
class Pose:
    view: str = 'down'
    beat: float = 0.0                  # 0..1 through the loop: flames, tails and lamps follow it
    bob: float = 0.0                   # px the body sinks; negative = rises
    lean: float = 0.0                  # degrees about the feet, clockwise
    hands: tuple = ((0, 0), (0, 0))    # px from rest
    feet: tuple = ((0, 0), (0, 0))     # px from rest
    head: tuple = (0, 0)
    ahead: bool = False                # the hands are before the body
    tool: str = ''                     # gun, torch, foam
    aim: float = 0.0                   # where the tool points, degrees, 0 = right, 90 = down
    spark: float = 0.0                 # 0..1 how strongly the tool works right now
    fall: float = 0.0                  # 0..1 from standing to lying dead
    asleep: float = 0.0                # 0..1 a drone that is switched off

    @property
    def left_handed(self):
        """From behind the tool is held beside the body, on the side it points to."""
        return self.aim < -110


def walk(view, n=8):
    """Frame 0 stands still: it is also the picture of someone who waits."""
    out = []
    for i in range(n):
        a = i / n * TURN
        s, c = math.sin(a), math.cos(a)
        if view == 'right':
            feet = ((-4.2 * s, -max(0, -c) * abs(s) ** .5 * 2.2), (4.2 * s, -max(0, c) * abs(s) ** .5 * 2.2))
            hands = ((3.2 * s, -abs(s)), (-3.2 * s, -abs(s)))
            out.append(Pose(view, i / n, -.5 * (1 - abs(s)) if i else 0, 2.5 * abs(s), hands, feet))
        else:
            feet = ((0, -2.6 * max(0, s)), (0, -2.6 * max(0, -s)))
            hands = ((.5 * s, 1.5 * min(0, -s)), (.5 * s, 1.5 * min(0, s)))
            out.append(Pose(view, i / n, -.7 * abs(s), 2.2 * s, hands, feet))
    return out


def repair():
    """Kneeling over the floor with a torch."""
    return [Pose('down', i / 8, 3.2, 0, ((5.6, .4 + .5 * (i % 2)), (-4.6, .9 - .5 * (i % 2))), ((-1.6, -.6), (1.6, -.6)), (.4 * math.sin(i / 8 * TURN), 1.6), True,
                 'torch', 90, (1, .5, .9, .25, 1, .7, .35, .8)[i]) for i in range(8)]


def type_(view):
    out = []
    for i, tap in enumerate((0, 1.6, 0, -1.6)):
        if view == 'right':
            hands = ((5, -4.4 + max(0, -tap)), (6.2, -3.6 + max(0, tap)))
        else:
            hands = ((3.6, -2.2 + max(0, tap)), (-3.6, -2.2 + max(0, -tap))) if view == 'down' else ((-.6, -5 + max(0, tap)), (.6, -5 + max(0, -tap)))
        out.append(Pose(view, i / 4, 0, 1.5 if view == 'right' else 0, hands, head=(.3 * (i // 2), .5), ahead=True))
    return out


AIM = {'right': (0, 32, -32), 'down': (90, 122, 58), 'up': (-90, -58, -122)}   # straight, and to either side


def shoot(view):
    out = []
    for i, a in enumerate(AIM[view]):
        r = math.radians(a)
        reach = ((math.cos(r) * 6 + 1, math.sin(r) * 6 - 5), (math.cos(r) * 6.5, math.sin(r) * 6 - 4))
        if view != 'right':
            dx, dy = math.cos(r) * 5, {'down': -3.4, 'up': -6}[view]
            reach = ((6 + dx, dy), (-6 + dx, dy)) if view == 'down' else \
                ((-.6, -12), (-2, -6)) if i == 2 else ((2, -6), (.6, -12))
        out.append(Pose(view, i / 3, .4, (-2 if view == 'right' else 0), reach, ((-1.4, 0), (1.6, 0)), ahead=True, tool='gun', aim=a))
    return out


def throw(view):
    """Four frames of a throw. The stone or blade leaves the hand in the last one."""
    out = []
    for i in range(4):
        back, far = (-2, -5.5, -3, 7)[i], (-2, -9, -11, -5)[i]
        hands = ((1, 0), (back, far)) if view == 'right' else ((-1, 0), ((0, 1.4, .6, -3)[i], (-3, -10, -12, (1 if view == 'down' else -9))[i]))
        out.append(Pose(view, i / 4, (0, .6, -.6, .8)[i], (0, -7, -4, 8)[i] if view == 'right' else (0, 4, 2, -5)[i], hands, ((-1.4, 0), (1.6, 0)), ahead=view != 'up'))
    return out


def punch(view):
    out = []
    for i in range(6):
        s = math.sin(i / 6 * TURN)
        left, right = max(0, s), max(0, -s)
        hands = ((1 + 3.5 * left, -5 + 4.5 * left), (-1 - 3.5 * right, -5 + 4.5 * right)) if view == 'down' else \
                ((-1 + 2 * left, -5 - 4 * left), (1 - 2 * right, -5 - 4 * right))
        out.append(Pose(view, i / 6, .5 * abs(s), 6 * s, hands, ((-1.2, 0), (1.2, 0)), (1.4 * s, 0), True))
    return out


def extinguish(view):
    out = []
    for i in range(4):
        a = AIM[view][0] + 14 * math.sin(i / 4 * TURN)
        hands = ((4, -3), (4.4, -3.4)) if view == 'right' else ((4.6, -2.6), (-2.6, -1.4)) if view == 'down' else ((2, -5), (0, -10))
        out.append(Pose(view, i / 4, .3 * (i % 2), -2 if view == 'right' else 0, hands, ((-1.4, 0), (1.4, 0)), ahead=True, tool='foam', aim=a, spark=.6 + .4 * (i % 2)))
    return out


def die(n=8):
    out = []
    for i in range(n):
        t = i / (n - 1)
        up = max(0, 1 - t * 2.2)
        out.append(Pose('down', t, 0, -5 * up, ((-2.5 * up - 1, -7 * up), (2.5 * up + 1, -6 * up)), fall=max(0, (t - .14) / .86) ** 1.4, head=(0, -.6 * up)))
    return out


def power(n, up):
    """A drone that rises from its folded rest, or folds up again."""
    steps = [i / (n - 1) for i in range(n)]
    return [Pose('down', t, 5.5 * (1 - t), 0, ((2.4 * (1 - t), 1 * (1 - t)), (-2.4 * (1 - t), 1 * (1 - t))), asleep=1 - t) for t in (steps if up else steps[::-1])]


def charge():
    """An ion boarder that gathers its light."""
    return [Pose('down', i / 8, .8 * (i % 2), 0, ((1.5 * i / 7, 3 * i / 7), (-1.5 * i / 7, 3 * i / 7)), ahead=True, spark=i / 7) for i in range(8)]


def mirrored(poses):
    return [replace(p, view='left') for p in poses]


VIEWS = ('down', 'up', 'left', 'right')


def each_view(key, make):
    return {f'{key}_{v}': mirrored(make('right')) if v == 'left' else make(v) for v in VIEWS}


def animations(throws=False):
    """Key -> poses, in the order of the sheets."""
    keys = each_view('walk', walk)
    keys['repair'] = repair()
    for key, make in (('type', type_), ('shoot', throw if throws else shoot), ('fire', extinguish)):
        keys.update(each_view(key, make))
    keys.update(punch_down=punch('down'), punch_up=punch('up'), death_right=die())
    return keys


# Seconds of one loop. Walking takes a second, the time that the game gives a step of a tile.
SECONDS = dict(walk=1.0, repair=.8, type=.6, shoot=1.0, fire=.5, punch=.7, death=1.0, teleport=.5, power=1.0, ion=1.0)
