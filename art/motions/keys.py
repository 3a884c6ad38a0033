"""What a clip is written in: channels, places, steps and key poses. README.md explains each."""
from dataclasses import dataclass, field, replace

import numpy as np

SAMPLES_A_SECOND = 60
SIDES = {"L": -1, "R": 1}
PALM_FROM_WRIST, HALF_A_HAND = 0.07, 0.022
# In a springy clip these trail behind their keys and swing past them: swings a second, the looser the fewer.
SPRINGS = dict(bend=4.2, head=3.2, hand=3.8, wrist=3.0, shrug=3.4)
DAMPING = 0.5


@dataclass(frozen=True)
class Place:
    """Where a hand or a foot is. With `swing` it is a step, which ends here."""
    frame: str
    point: tuple
    outward: bool = True
    swing: float = 0
    lift: float = None
    heel: float = 0
    around: float = 0
    palm: tuple = None  # where the palm faces and where the fingers point, in the same frame


def at(x, y, z):
    """A wrist or the ball of a foot in the hall."""
    return Place("hall", (x, y, z), outward=False)


def level(out, up, forward):
    """A wrist from the middle of the shoulders, in upright axes however the chest leans."""
    return Place("level", (out, up, forward))


def by_hips(out, up, forward):
    """A wrist or the ball of a foot from the hips, in upright axes."""
    return Place("hips", (out, up, forward))


def resting_on(bone, point, faces, fingers):
    """A palm on the skin of "head", "pelvis" or its own "thigh", at (out, up, forward) from that bone's joint."""
    along, toward = (np.divide(way, np.linalg.norm(way)) for way in (fingers, faces))
    return Place(bone, tuple(point - PALM_FROM_WRIST * along - HALF_A_HAND * toward), palm=(faces, fingers))


def step(x, z, seconds=0.2, lift=None, heel=0, around=0):
    """The foot stays where it is until `seconds` before its key, swings, and lands here with this lift of the heel.

    A step across the other foot goes `around` it: by so much forward, or behind it when less than 0.
    """
    return Place("hall", (x, 0, z), outward=False, swing=seconds, lift=lift, heel=heel, around=around)


BODY_CHANNELS = dict(hips=(0, 1.1, 0), facing=0, tilt=(0, 0, 0), bend=(0, 0, 0), head=(0, 0, 0), look=0.85)
LIMB_CHANNELS = dict(hand=(0.29, -0.66, 0.05), elbow=0, wrist=(10, 5), curl=0.35, finger=0, spread=0, shrug=0,
                     foot=(0.14, 0, 0.13), heel=0, toe=9, knee=0, point=20, loose=0)
BOTH_SIDES = {("feet" if name == "foot" else name + "s"): name for name in LIMB_CHANNELS}
DEFAULTS = BODY_CHANNELS | {name + side: value for name, value in LIMB_CHANNELS.items() for side in SIDES}
PLAIN_FRAMES = dict(hand="chest", foot="hall")


def pose(*poses, **channels):
    """Poses laid over one another, then the channels; `hands`, `feet`, `elbows` and so on set both sides."""
    merged = {}
    for layer in (*poses, channels):
        merged.update({BOTH_SIDES[name] + side: layer[name] for name in layer if name in BOTH_SIDES for side in SIDES})
        merged.update({name: value for name, value in layer.items() if name not in BOTH_SIDES})
    if unknown := merged.keys() - DEFAULTS.keys():
        raise ValueError(f"no such channel: {unknown}")
    return merged


def key(time, *poses, **channels):
    return time, pose(*poses, **channels)


def later(seconds, keys):
    return [(time + seconds, channels) for time, channels in keys]


def in_turn(start, seconds, count, *poses):
    """So many keys, `seconds` apart, that go through the poses again and again."""
    return [key(start + n * seconds, poses[n % len(poses)]) for n in range(count)]


def moved(x, z, keys):
    """The same keys at another spot of the hall."""
    def shifted(name, value):
        if name == "hips":
            return value[0] + x, value[1], value[2] + z
        if name[:-1] in PLAIN_FRAMES and (place := as_place(name, value)).frame == "hall":
            return replace(place, point=(place.point[0] + x, place.point[1], place.point[2] + z))
        return value
    return [(time, {name: shifted(name, value) for name, value in channels.items()}) for time, channels in keys]


def mirror(channels):
    """A pose for the other side."""
    def flipped(name, value):
        if name == "hips":
            return -value[0], value[1], value[2]
        if name in ("tilt", "bend", "head"):
            return value[0], -value[1], -value[2]
        if isinstance(value, Place) and not value.outward:
            return replace(value, point=(-value.point[0], *value.point[1:]))
        return -value if name == "facing" else value
    other = {"L": "R", "R": "L"}
    return {name[:-1] + other.get(name[-1], name[-1]): flipped(name, value) for name, value in channels.items()}


def mirrored(keys):
    return [(time, mirror(channels)) for time, channels in keys]


def flight(takeoff, landing, start, end):
    """Keys of the hips in free fall between two points."""
    start, end, seconds = np.array(start), np.array(end), landing - takeoff
    return [key(takeoff + u * seconds, hips=tuple(start + (end - start) * u + (0, 4.9 * seconds**2 * u * (1 - u), 0)))
            for u in np.linspace(0, 1, 11)]


def as_place(channel, value):
    """The value of a hand or foot channel with x to the right."""
    place = value if isinstance(value, Place) else Place(PLAIN_FRAMES[channel[:-1]], value)
    if not place.outward:
        return place
    sided = lambda way: (way[0] * SIDES[channel[-1]], *way[1:])
    return replace(place, point=sided(place.point), palm=place.palm and tuple(map(sided, place.palm)), outward=False)


def curve(times, key_times, values):
    """A smooth curve through the keys that never overshoots them and rests at both ends."""
    key_times, values = np.asarray(key_times, float), np.asarray(values, float)
    if len(key_times) == 1:
        return np.repeat(values, len(times), 0)
    table = values.reshape(len(values), -1)
    spans = np.diff(key_times)[:, None]
    slopes = np.diff(table, axis=0) / spans
    before, after = 2 * spans[1:] + spans[:-1], spans[1:] + 2 * spans[:-1]
    steady = slopes[:-1] * slopes[1:] > 0
    tangents = np.zeros_like(table)
    tangents[1:-1] = steady * (before + after) * slopes[:-1] * slopes[1:] / np.where(
        steady, before * slopes[1:] + after * slopes[:-1], 1)
    i = np.clip(np.searchsorted(key_times, times, "right") - 1, 0, len(spans) - 1)
    u = np.clip((times - key_times[i])[:, None] / spans[i], 0, 1)
    found = (table[i] + (table[i + 1] - table[i]) * u * u * (3 - 2 * u)
             + spans[i] * u * (1 - u) * (tangents[i] * (1 - u) - tangents[i + 1] * u))
    return found.reshape((len(times),) + values.shape[1:])


def sprung(values, swings_a_second):
    """The values as a weight on a spring would follow them."""
    pace, followed, speed = 2 * np.pi * swings_a_second / SAMPLES_A_SECOND, [values[0]], 0
    for value in values[1:]:
        speed = (speed + pace**2 * (value - followed[-1])) / (1 + 2 * DAMPING * pace)
        followed.append(followed[-1] + speed)
    return np.array(followed)


@dataclass
class Clip:
    name: str
    length: float
    keys: list
    loop: bool = False
    stride: tuple = (0, 0)                       # x and z by which one round of a loop carries the body
    marks: dict = field(default_factory=dict)    # fields of the motion's record
    kinds: dict = None                           # kind -> marks, when the clip serves other motions than its name
    ball: tuple = None                           # what must meet the ball at the contact, and where the rules have it
    skids: tuple = ()                            # spans of time in which feet may slide
    shown: tuple = None                          # the span of time that a strip shows, if not all
    springy: bool = False                        # for gestures that have no mark to meet; not for loops
    on_the_spot: bool = False                    # the game plays it standing still, with the hips pinned

    @property
    def times(self):
        return np.linspace(0, self.length, round(self.length * SAMPLES_A_SECOND) + 1)

    def records(self):
        return self.kinds or {self.name: self.marks}

    def mark(self, name):
        return next(iter(self.records().values())).get(name)

    def keys_of(self, channel):
        """In the order of time; a later line wins over an earlier one; a loop has rounds before and after it."""
        own = {round(time, 4): channels[channel] for time, channels in self.keys if channel in channels}
        keys = [(time, {channel: value}) for time, value in (own or {0: DEFAULTS[channel]}).items()]
        if self.loop:
            x, z = self.stride
            keys = [one for n in (-2, -1, 1, 2, 0) for one in later(n * self.length, moved(n * x, n * z, keys))]
        return sorted({round(time, 3): (time, channels[channel]) for time, channels in keys}.values(),
                      key=lambda one: one[0])

    def sampled(self, channel):
        return self.followed(channel, curve(self.times, *zip(*self.keys_of(channel))))

    def followed(self, channel, values):
        spring = SPRINGS.get(channel.rstrip("LR"))
        return sprung(values, spring) if self.springy and spring else values
