"""The ground of a place: areas of one height each, cut out of a net of triangles, with steep sides where heights differ."""
import sys
from math import cos, floor, hypot, pi, radians, sin

sys.path.insert(0, "tools/mecha")
from space import cross, dot, scale, sub  # noqa: E402

CELL = 4.0      # of the net, in metres
DEEP = 16.0     # how far the sides of the outermost ground go down, if an area doesn't say
SAME = 0.02     # heights that differ less count as equal
STEP = 0.5      # lower steps are painted like the ground, not like a cliff


def rounded(point):
    return round(point[0], 3), round(point[1], 3)


def chance(*numbers):
    """From 0 to 1, always the same for the same numbers."""
    value = sin(sum(number * factor for number, factor in zip(numbers, (12.9898, 78.233, 37.719)))) * 43758.5453
    return value - floor(value)


def outline(area):
    """The corners of an area: a list of them, or `round: [x, z, radius]`, `box: [x, z, wide, deep, turn]`, `way: [corners]` with `wide`."""
    if "round" in area:
        x, z, radius = area["round"]
        sides = area.get("sides", 24)
        return [(x + radius * sin(2 * pi * i / sides), z + radius * cos(2 * pi * i / sides)) for i in range(sides)]
    if "box" in area:
        x, z, wide, deep, turn = (list(area["box"]) + [0])[:5]
        c, s = cos(radians(turn)), sin(radians(turn))
        return [(x + dx * c + dz * s, z - dx * s + dz * c)
                for dx, dz in ((-wide / 2, -deep / 2), (-wide / 2, deep / 2), (wide / 2, deep / 2), (wide / 2, -deep / 2))]
    if "way" in area:
        return strip([tuple(corner) for corner in area["way"]], area["wide"] / 2)
    return [tuple(corner) for corner in area["area"]]


def strip(line, half):
    """Both sides of a line, its corners mitred."""
    sides = ([], [])
    for i, (x, z) in enumerate(line):
        before, after = line[max(i - 1, 0)], line[min(i + 1, len(line) - 1)]
        ways = [(b[0] - a[0], b[1] - a[1]) for a, b in ((before, (x, z)), ((x, z), after)) if a != b]
        normals = [(dz / hypot(dx, dz), -dx / hypot(dx, dz)) for dx, dz in ways]
        nx, nz = sum(n[0] for n in normals) / len(normals), sum(n[1] for n in normals) / len(normals)
        size = nx * nx + nz * nz
        for side, sign in zip(sides, (1, -1)):
            side.append((x + sign * half * nx / size, z + sign * half * nz / size))
    return sides[1] + sides[0][::-1]


def facets(area):
    """`ring: [x, z, inner, outer]` is a slope all round, made of flat pieces; `high` is its height inside and outside."""
    if "ring" not in area:
        return [area]
    x, z, inner, outer = area["ring"]
    sides = area.get("sides", 14)
    pieces = []
    for i in range(sides):
        (ax, az), (bx, bz) = ((sin(2 * pi * corner / sides), cos(2 * pi * corner / sides)) for corner in (i, i + 1))
        mx, mz = (ax + bx) / 2, (az + bz) / 2
        pieces.append(area | {"area": [(x + ax * inner, z + az * inner), (x + ax * outer, z + az * outer), (x + bx * outer, z + bz * outer), (x + bx * inner, z + bz * inner)],
                              "along": [x + mx * inner, z + mz * inner, x + mx * outer, z + mz * outer]})
    return pieces


def inside(corners, x, z):
    found = False
    for (ax, az), (bx, bz) in zip(corners, corners[1:] + corners[:1]):
        if (az > z) != (bz > z) and x < ax + (z - az) * (bx - ax) / (bz - az):
            found = not found
    return found


class Area:
    """Flat, or with `high: [from, to]` and `along: [x, z, x, z]` a slope between two places."""

    def __init__(self, written):
        self.corners = outline(written)
        self.high = written.get("high", 0)
        self.along = written.get("along")
        if "way" in written and isinstance(self.high, list) and not self.along:
            self.along = [*written["way"][0], *written["way"][-1]]
        self.paint = written.get("paint", "ground")
        self.side = written.get("side", "cliff")
        self.rough = written.get("rough", 0)
        self.deep = written.get("deep", DEEP)
        xs, zs = zip(*self.corners)
        self.bounds = min(xs), min(zs), max(xs), max(zs)

    def has(self, x, z):
        low_x, low_z, high_x, high_z = self.bounds
        return low_x <= x <= high_x and low_z <= z <= high_z and inside(self.corners, x, z)

    def height(self, x, z, rough=None):
        if isinstance(self.high, list):
            ax, az, bx, bz = self.along
            part = ((x - ax) * (bx - ax) + (z - az) * (bz - az)) / ((bx - ax) ** 2 + (bz - az) ** 2)
            return self.high[0] + (self.high[1] - self.high[0]) * min(max(part, 0), 1)
        return self.high + (self.rough if rough is None else rough) * (chance(*rounded((x, z))) - 0.5)


class Ground:
    def __init__(self, areas):
        self.areas = [Area(piece) for area in areas for piece in facets(area)]

    def at(self, x, z):
        """The area that counts there: later ones lie over earlier ones."""
        for area in reversed(self.areas):
            if area.has(x, z):
                return area
        return None

    def height(self, x, z):
        area = self.at(x, z)
        return area.height(x, z) if area else 0

    def build(self, top, side):
        """Calls `top(corners, paint)` for each triangle that one can stand on, and `side(corners, paint)` for each steep one.
        Their corners run clockwise, seen from outside of the ground."""
        pieces = self._pieces()
        # Where areas of equal height meet, both are as uneven as the smoother one; otherwise there would be a crack.
        smoothest = {}
        for corners, area in pieces:
            for x, z in corners:
                meeting = x, z, round(area.height(x, z, 0), 1)
                smoothest[meeting] = min(smoothest.get(meeting, area.rough), area.rough)

        def height(area, x, z):
            return area.height(x, z, smoothest[x, z, round(area.height(x, z, 0), 1)])
        edges = {}
        for corners, area in pieces:
            heights = [(x, height(area, x, z), z) for x, z in corners]
            for triangle in fan(heights):
                top(facing(triangle, (0, 1, 0)), area.paint)
            for (a, b) in zip(corners, corners[1:] + corners[:1]):
                edges.setdefault((min(a, b), max(a, b)), []).append((area, middle(corners)))
        for ((ax, az), (bx, bz)), neighbours in edges.items():
            areas = [area for area, _ in neighbours[:2]]
            x, z = neighbours[0][1]
            outwards = (ax + bx) / 2 - x, 0, (az + bz) / 2 - z  # from the first area
            heights = [(height(area, ax, az), height(area, bx, bz)) for area in areas]
            if len(areas) == 1:
                heights.append((heights[0][0] - areas[0].deep, heights[0][1] - areas[0].deep))
            (a, b), (c, d) = heights
            if abs(a - c) < SAME and abs(b - d) < SAME:
                continue
            higher = areas[0] if len(areas) == 1 or a + b > c + d else areas[1]
            corners = [(ax, a, az), (bx, b, bz), (bx, d, bz), (ax, c, az)]
            for triangle, drop in (((corners[0], corners[1], corners[2]), b - d), ((corners[0], corners[2], corners[3]), a - c)):
                if len(set(triangle)) == 3:
                    side(facing(triangle, scale(outwards, drop)), higher.side if max(abs(a - c), abs(b - d)) > STEP else higher.paint)

    def _pieces(self):
        low_x, low_z = min(a.bounds[0] for a in self.areas), min(a.bounds[1] for a in self.areas)
        columns = int((max(a.bounds[2] for a in self.areas) - low_x) / CELL) + 2
        rows = int((max(a.bounds[3] for a in self.areas) - low_z) / CELL) + 2

        def corner(i, j):
            return rounded((low_x + (i - 0.5 + 0.4 * (chance(i, j) - 0.5)) * CELL, low_z + (j - 0.5 + 0.4 * (chance(j, i, 1) - 0.5)) * CELL))
        lines = [(a, b) for area in self.areas for a, b in zip(area.corners, area.corners[1:] + area.corners[:1])]
        pieces = []
        for i in range(columns):
            for j in range(rows):
                a, b, c, d = corner(i, j), corner(i + 1, j), corner(i + 1, j + 1), corner(i, j + 1)
                for triangle in ([a, b, c], [a, c, d]) if (i + j) % 2 else ([a, b, d], [b, c, d]):
                    for piece in cut(triangle, lines):
                        x, z = middle(piece)
                        area = self.at(x, z)
                        if area:
                            pieces.append((piece, area))
        return meet(pieces)


def middle(corners):
    return sum(corner[0] for corner in corners) / len(corners), sum(corner[1] for corner in corners) / len(corners)


def facing(triangle, way):
    """The triangle with its corners in the order that is clockwise for whoever looks at it from there."""
    a, b, c = triangle
    return triangle if dot(cross(sub(b, a), sub(c, a)), way) >= 0 else (a, c, b)


def fan(corners):
    """Triangles of an outline without hollows. They meet in its middle, since several corners may lie on one line."""
    if len(corners) == 3:
        yield tuple(corners)
        return
    center = tuple(sum(along) / len(corners) for along in zip(*corners))
    for a, b in zip(corners, corners[1:] + corners[:1]):
        yield center, a, b


def cut(triangle, lines):
    """Cuts the triangle along all lines that run through it."""
    pieces = [triangle]
    low_x, high_x = min(c[0] for c in triangle), max(c[0] for c in triangle)
    low_z, high_z = min(c[1] for c in triangle), max(c[1] for c in triangle)
    for a, b in lines:
        if max(a[0], b[0]) < low_x or min(a[0], b[0]) > high_x or max(a[1], b[1]) < low_z or min(a[1], b[1]) > high_z:
            continue
        size = hypot(b[0] - a[0], b[1] - a[1])
        way = (b[0] - a[0]) / size, (b[1] - a[1]) / size
        split = []
        for piece in pieces:
            along = [(x - a[0]) * way[0] + (z - a[1]) * way[1] for x, z in piece]
            if max(along) < 0 or min(along) > size:
                split.append(piece)
                continue
            split += [part for part in halves(piece, a, way) if len(part) > 2]
        pieces = split
    return pieces


def halves(piece, start, way):
    off = [(x - start[0]) * way[1] - (z - start[1]) * way[0] for x, z in piece]
    off = [0 if abs(distance) < 0.02 else distance for distance in off]
    sides = [], []
    for (p, q), (here, there) in zip(zip(piece, piece[1:] + piece[:1]), zip(off, off[1:] + off[:1])):
        if here >= 0:
            sides[0].append(p)
        if here <= 0:
            sides[1].append(p)
        if here * there < 0:
            part = here / (here - there)
            between = rounded((p[0] + (q[0] - p[0]) * part, p[1] + (q[1] - p[1]) * part))
            sides[0].append(between)
            sides[1].append(between)
    if max(off) <= 0 or min(off) >= 0:
        return [piece]
    return sides


def meet(pieces):
    """Corners of one piece that lie on the side of its neighbour become corners of both, so that no gap opens."""
    near = {}
    for corners, _ in pieces:
        for x, z in corners:
            near.setdefault((floor(x / CELL), floor(z / CELL)), set()).add((x, z))

    def between(a, b):
        size = hypot(b[0] - a[0], b[1] - a[1])
        found = []
        for i in range(floor((min(a[0], b[0]) - 0.01) / CELL), floor((max(a[0], b[0]) + 0.01) / CELL) + 1):
            for j in range(floor((min(a[1], b[1]) - 0.01) / CELL), floor((max(a[1], b[1]) + 0.01) / CELL) + 1):
                for point in near.get((i, j), ()):
                    along = ((point[0] - a[0]) * (b[0] - a[0]) + (point[1] - a[1]) * (b[1] - a[1])) / size
                    off = ((point[0] - a[0]) * (b[1] - a[1]) - (point[1] - a[1]) * (b[0] - a[0])) / size
                    if 0.005 < along < size - 0.005 and abs(off) < 0.005:
                        found.append((along, point))
        return [point for _, point in sorted(found)]
    return [([corner for a, b in zip(corners, corners[1:] + corners[:1]) if a != b for corner in [a] + between(a, b)], area)
            for corners, area in pieces]
