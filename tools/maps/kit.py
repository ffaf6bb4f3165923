"""The parts that places are built of, as content/places/kit.yaml describes them."""
import sys
from math import cos, pi, sin

sys.path.insert(0, "tools/mecha")
from ground import chance  # noqa: E402
from solids import Solid, backwards  # noqa: E402
from space import add, multiply, rotate, scale, turned  # noqa: E402

LARGEST_LAMP = 1.2  # metres; larger ones, such as long strips, get no glow around them
FORMS = {"box": 6, "rod": 7, "rock": 6, "part": 3}


class Line:
    """"box 0 0 0 3 2 3 wood, turn 30, lit": a word, numbers, a paint, and what else is to be said."""

    def __init__(self, text):
        first, *more = [part.split() for part in str(text).split(",")]
        self.word, *rest = first if not is_number(first[0]) else ["", *first]
        self.numbers = [float(part) for part in rest if is_number(part)]
        self.name = " ".join(part for part in rest if not is_number(part))
        self.more = {}
        for name, *values in more:
            self.more[name] = [float(value) if is_number(value) else value for value in values]

    def get(self, name, standard):
        values = self.more.get(name)
        return standard if values is None else values[0] if len(values) == 1 else values


def is_number(text):
    try:
        float(text)
    except ValueError:
        return False
    return True


class Pile:
    """What has been put up so far, sorted by how it is drawn: solid, open (one walks through it), crown (one walks below it), lit (it shines)."""

    def __init__(self, paints):
        self.paints = paints
        self.solids = {"solid": Solid(), "open": Solid(), "crown": Solid(), "lit": Solid()}
        self.lamps = []  # the middle of each thing that shines, how wide it is, its colour

    def triangles(self, kind):
        solid = self.solids[kind]
        alpha = "80" if kind == "lit" else ""
        return [([solid.points[corner] for corner in triangle], solid.colors[triangle[0]] + alpha) for triangle in solid.triangles]


def turn_of(line):
    """"turn 30" about the upright axis, "turn 10 30 0" about all three."""
    turn = line.get("turn", 0)
    return turned(turn if isinstance(turn, list) else (0, turn, 0))


def put(pile, kit, lines, at, rotation, size, seed, complain, paints=None):
    """Adds a part of the kit, and the parts that it consists of."""
    for number, text in enumerate(lines):
        line = Line(text)
        if line.word not in FORMS or len(line.numbers) < FORMS[line.word]:
            complain(f"\"{text}\" is no piece of a part")
            continue
        x, y, z, *sizes = line.numbers
        place = add(at, scale(rotate(rotation, (x, y, z)), size))
        if line.word == "part":
            if line.name not in kit:
                complain(f"\"{line.name}\" is no part of the kit")
                continue
            put(pile, kit, kit[line.name], place, multiply(rotation, turn_of(line)), size * line.get("size", 1), seed + number, complain, paints)
            continue
        paint = (paints or {}).get(line.name, line.name)
        if paint not in pile.paints:
            complain(f"\"{paint}\" is no paint; known are {', '.join(pile.paints)}")
            continue
        color = pile.paints[paint]
        solid = pile.solids[next((kind for kind in ("lit", "crown", "open") if kind in line.more), "solid")]
        first = len(solid.points)
        if line.word == "box":
            box(solid, line, sizes, color)
        elif line.word == "rod":
            solid.rod(0, (0, 0, 0), tuple(sizes[:3] if len(sizes) > 3 else sizes), sizes[3], color, line.get("end", None), int(line.get("sides", 6)))
        elif line.word == "rock":
            rock(solid, sizes, color, seed + number)
        solid.points[first:] = [add(place, scale(rotate(rotation, point), size)) for point in solid.points[first:]]
        if "lit" in line.more:
            spans = [(min(along), max(along)) for along in zip(*solid.points[first:])]
            wide = max(high - low for low, high in spans) / 2
            if wide < LARGEST_LAMP:
                pile.lamps.append((tuple((low + high) / 2 for low, high in spans), wide, color))


def box(solid, line, sizes, color):
    """Stands on its place; `top` says how much narrower it is above, `shift` where that is."""
    top = line.get("top", 1)
    first = len(solid.points)
    solid.block(0, (0, sizes[1] / 2, 0), sizes, color, top=top if isinstance(top, list) else (top, top), shift=line.get("shift", (0, 0)))
    solid.points[first:] = [rotate(turn_of(line), point) for point in solid.points[first:]]


def rock(solid, sizes, color, seed):
    """Four layers of uneven corners, one over the other."""
    wide, high, deep = sizes
    sides = 7
    layers = []
    for height, breadth in ((-0.15, 1.06), (0.35, 0.98), (0.75, 0.9), (1, 0.66)):
        ring = []
        for i in range(sides):
            angle = 2 * pi * (i + 0.5 * chance(seed, i)) / sides
            reach = breadth * (0.78 + 0.34 * chance(seed, i, height)) / 2
            ring.append((sin(angle) * reach * wide, (height + (0.12 * (chance(i, seed, height) - 0.5) if height > 0 else 0)) * high,
                         cos(angle) * reach * deep))
        layers.append(ring)
    corners = [corner for ring in layers for corner in ring]
    faces = [(a * sides + i, a * sides + (i + 1) % sides, (a + 1) * sides + (i + 1) % sides, (a + 1) * sides + i)
             for a in range(len(layers) - 1) for i in range(sides)]
    faces.append(tuple(range((len(layers) - 1) * sides, len(layers) * sides)))
    faces.append(backwards(range(sides)))
    solid.piece(0, corners, faces, color)
