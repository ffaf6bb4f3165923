"""Simple solid pieces, each fixed to one bone and painted in one colour."""
from math import cos, pi, sin

from space import add, cross, dot, rotate, scale, sub, turned, unit


def mixed(color, other, factor):
    parts = [(int(color[i:i + 2], 16), int(other[i:i + 2], 16)) for i in (1, 3, 5)]
    return "#" + "".join(f"{round(a + (b - a) * factor):02x}" for a, b in parts)


def darker(color, factor=0.35):
    return mixed(color, "#000000", factor)


def lighter(color, factor=0.35):
    return mixed(color, "#ffffff", factor)


def backwards(face):
    return (face[0], *reversed(face[1:]))


def prism(count):
    """The faces of a piece between two outlines, all turned the same way."""
    sides = [(i, (i + 1) % count, (i + 1) % count + count, i + count) for i in range(count)]
    return [backwards(range(count)), tuple(range(count, 2 * count))] + sides


def triangles(faces):
    return [(face[0], face[i], face[i + 1]) for face in faces for i in range(1, len(face) - 1)]


class Solid:
    """Collects pieces. Places are relative to the bone that a piece is fixed to."""

    def __init__(self):
        self.points, self.colors, self.bones = [], [], []
        self.triangles, self.lights = [], []  # lights shine by themselves
        self.far = []                         # for the view from far away: small pieces left out, rods with four sides

    def piece(self, bone, corners, faces, color, light=False, far=None):
        first = len(self.points)
        size = max(max(along) - min(along) for along in zip(*corners))
        inside_out = sum(dot(corners[a], cross(corners[b], corners[c])) for a, b, c in triangles(faces)) < 0

        def placed(faces):
            return [tuple(first + corner for corner in (triangle[::-1] if inside_out else triangle)) for triangle in triangles(faces)]

        self.far += placed(far or faces) if size > 0.14 else []
        self.points += corners
        self.colors += [color] * len(corners)
        self.bones += [bone] * len(corners)
        (self.lights if light else self.triangles).extend(placed(faces))

    def block(self, bone, at, size, color, top=(1, 1), bottom=(1, 1), shift=(0, 0), turn=(0, 0, 0), light=False):
        """A box around `at`; its top and bottom may be wider or narrower, and the top moved along x and z."""
        x, y, z = (part / 2 for part in size)
        corners = []
        for height, (wide, deep), (dx, dz) in ((-y, bottom, (0, 0)), (y, top, shift)):
            corners += [(sx * x * wide + dx, height, sz * z * deep + dz) for sx, sz in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
        rotation = turned(turn)
        corners = [add(at, rotate(rotation, corner)) for corner in corners]
        self.piece(bone, corners, prism(4), color, light)

    def rod(self, bone, start, end, radius, color, end_radius=None, sides=6, light=False):
        """From one place to another, with a radius for each end; an `end_radius` of 0 makes a point."""
        way = unit(sub(end, start))
        side = unit(cross(way, (0, 0, 1) if abs(way[2]) < 0.9 else (1, 0, 0)))
        other = cross(way, side)
        corners = []
        for place, thick in ((start, radius), (end, radius if end_radius is None else end_radius)):
            for i in range(sides):
                angle = (i + 0.5) * 2 * pi / sides
                corners.append(add(place, add(scale(side, cos(angle) * thick), scale(other, sin(angle) * thick))))
        few = [end + i * sides // 4 for end in (0, sides) for i in range(4)]
        self.piece(bone, corners, prism(sides), color, light, [[few[corner] for corner in face] for face in prism(4)])

    def sheet(self, bone, corners, thick, color, light=False):
        """A plate with this outline, `thick` as a vector from its front to its back. An outline with a hollow must begin at the hollow corner."""
        both = [sub(corner, scale(thick, 0.5)) for corner in corners] + [add(corner, scale(thick, 0.5)) for corner in corners]
        faces = prism(len(corners))
        self.piece(bone, both, faces, color, light, [faces[0], backwards(faces[0])])

    def spike(self, bone, foot, tip, color, light=False):
        """From an outline to one point."""
        count = len(foot)
        sides = [(i, (i + 1) % count, count) for i in range(count)]
        self.piece(bone, list(foot) + [tip], [backwards(range(count))] + sides, color, light)
