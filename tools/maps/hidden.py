#!/usr/bin/env python3
"""Tells where on a place the player's machine is hidden from the camera, and by what: python3 tools/maps/hidden.py [PLACE [TURN]]

Each spot shows how much of a machine is covered there, in quarters: `.` nothing, 4 all of it. What lies ahead is above. Without a turn
there is a line for each entrance, since the camera looks another way from each."""
import os
import sys
from math import cos, radians, sin

from make import PLACES, Place, inside, parts, read  # before anything that knows the make.py of the machines

UP, BACK = 6, 10.8  # where the camera is, from the machine's feet
LEFT_OUT = 0.37  # part of the way from the camera to the machine in which nothing is drawn: it is nearer than Camera.nearest
PARTS_OF_BODY = 0.5, 1.2, 1.9, 2.6
STEP = 2


def cuts(line, start, end):
    """Whether two lines of the plane cross."""
    (az, ay), (bz, by) = line
    dz, dy, ez, ey = end[0] - start[0], end[1] - start[1], bz - az, by - ay
    cross = dz * ey - dy * ez
    if not cross:
        return False
    along = ((az - start[0]) * ey - (ay - start[1]) * ez) / cross
    return 0 < along < 1 and 0 <= ((az - start[0]) * dy - (ay - start[1]) * dz) / cross <= 1


class View:
    """The place, turned as the camera sees it. The camera itself never turns, so a vertical cut for each x is enough."""

    def __init__(self, place, turn):
        self.place, self.sin, self.cos = place, sin(radians(turn)), cos(radians(turn))
        top, side, water = place.tops()
        self.things = [("the ground", self.turned([*top, *side, *water]))]
        for line in place.plan["parts"]:
            pile = place.build([line])
            self.things.append((str(line), [one for kind in pile.solids for one in self.turned(pile.triangles(kind))]))

    def turned(self, triangles):
        return [[(*self.seen(x, z), y) for x, y, z in corners] for corners, _ in triangles]

    def seen(self, x, z):
        """How far to the right and how far ahead a spot lies, as the camera looks."""
        return x * self.cos - z * self.sin, x * self.sin + z * self.cos

    def on_plan(self, x, z):
        return x * self.cos + z * self.sin, z * self.cos - x * self.sin

    def cut(self, x):
        for name, triangles in self.things:
            for corners in triangles:
                ends = []
                for one, other in zip(corners, corners[1:] + corners[:1]):
                    if (one[0] < x) != (other[0] < x):
                        share = (x - one[0]) / (other[0] - one[0])
                        ends.append((one[1] + share * (other[1] - one[1]), one[2] + share * (other[2] - one[2])))
                if len(ends) == 2:
                    yield name, ends

    def column(self, x, depths):
        """For each depth what hides how much there; None where nobody can stand."""
        lines = list(self.cut(x))
        for z in depths:
            plan, ground, spot = self.place.plan, self.place.ground, self.on_plan(x, z)
            if not ground.at(*spot) or not any(inside(loop, *spot) for loop in plan["edge"]) or any(inside(loop, *spot) for loop in plan.get("holes", [])):
                yield None
                continue
            feet = ground.height(*spot)
            near = [(name, line) for name, line in lines if z - BACK < max(line[0][0], line[1][0]) and min(line[0][0], line[1][0]) < z + 0.1]
            if sum(cuts(line, (z, feet + 0.2), (z + 0.01, feet + 40)) for name, line in lines if name != "the ground"):
                yield None  # something stands there already
                continue
            yield [next((name for name, line in near if cuts(line, (z - BACK * (1 - LEFT_OUT), feet + UP + (part - UP) * LEFT_OUT), (z - 0.2, feet + part))), None)
                   for part in PARTS_OF_BODY]


def spots_of(view):
    corners = [view.seen(*corner) for loop in view.place.plan["edge"] for corner in loop]
    depths = [z + 0.53 for z in range(int(max(z for _, z in corners)), int(min(z for _, z in corners)) - 1, -STEP)]
    return depths, [list(view.column(x + 0.53, depths)) for x in range(int(min(x for x, _ in corners)), int(max(x for x, _ in corners)), STEP)]


def show(name, kit, turn):
    depths, columns = spots_of(View(Place(name, kit), turn))
    guilty = {}
    for column in columns:
        for spot in column:
            for thing in {thing for thing in spot or () if thing and sum(map(bool, spot)) > 1}:
                guilty[thing] = guilty.get(thing, 0) + 1
    print(name, f"turn {turn:g}")
    for row, z in enumerate(depths):
        print(f"{int(z - 0.5):4} " + "".join(" " if column[row] is None else ".1234"[sum(map(bool, column[row]))] for column in columns))
    for thing, spots in sorted(guilty.items(), key=lambda one: -one[1]):
        print(f"{spots:4} spots half hidden by {thing}")


def main():
    kit = read("kit", PLACES)
    if len(sys.argv) > 2:
        show(sys.argv[1], kit, float(sys.argv[2]))
        return 0
    for name in sys.argv[1:] or sorted(name.removesuffix(".yaml") for name in os.listdir(PLACES) if name.endswith(".yaml") and name[0].isupper()):
        place = Place(name, kit)
        for entrance, text in place.plan.get("entrances", {"The start": "0 0"}).items():
            turn = parts.Line(text).get("turn", 0)
            spots = [spot for column in spots_of(View(place, turn))[1] for spot in column if spot]
            print(f"{name:13} {entrance:10} turn {turn:3g}: half hidden at {100 * sum(sum(map(bool, spot)) > 1 for spot in spots) / len(spots):4.1f} of 100 spots")
    return 0


if __name__ == "__main__":
    sys.exit(main())
