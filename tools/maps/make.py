#!/usr/bin/env python3
"""Builds the places where fights happen: python3 tools/maps/make.py OUTPUT [PLACE ...]

content/places has a plan of each (README.md there tells how to read one) and the kit of parts that they share."""
import os
import sys
from math import cos, hypot, pi, sin

import kit as parts
import sky
from ground import Ground, inside

sys.path += ["tools/mecha", "tools/tables"]
from solids import mixed  # noqa: E402
from source import fault, find_unread, is_right, read  # noqa: E402
from written import write  # noqa: E402

PLACES = "content/places"
SHADOWS = 45 # metres from the camera
LOWEST, WALL = -4, 60  # the invisible walls around a place: where they begin, and their height. Nobody is thrown higher
TIMES = {"day": "", "night": "_Night", "held": "_Held"}  # scenes and the endings of their names; held: with turrets that change hands
SOLID = {"battle/turrets/": 1.2, "battle/things/Generator": 1.7, "battle/things/Mill": 1.7}  # how far these things keep others away
PITS = {"battle/traps/Hole": 1.8}  # paths avoid these, but one can walk into them
# Where "behind" may be, by turn and distance, the best first; in a corner there are only the sides.
BEHIND = [(turn * pi / 180, away) for turns in ((180, 145, 215, 110, 250, 80, 280), (60, 300, 45, 315)) for away in (8, 13, 18, 24) for turn in turns]
WATER = "water", "brine"  # paints
# Materials that take their colours from the mesh. Lamps have an alpha of one half there: they shine with LIT and are dark with PAINT.
PAINT, LIT = "stages/Hull", "Models/Paint"
ABOVE = "Effects"  # the layer of lamps and the crowns of trees: marks of danger don't fall on them


def mesh(triangles, water=(), firm=0):
    """Triangles with their colours. They share no corners, so that colours end at edges. Water is a part of its own. The first so
    many are firm: they don't give way to the eye (engine/render/sight.h)."""
    positions = [[round(part, 2) for part in corner] for corners, _ in [*triangles, *water] for corner in corners]
    parts_ = {"parts": [{"first": 0, "count": 3 * len(triangles)}, {"first": 3 * len(triangles), "count": 3 * len(water)}]} if water else {}
    if firm:
        parts_["texturePlaces"] = [[1, 0]] * (3 * firm)
    return {"asset": "Mesh", "positions": positions, "colors": [color for _, color in [*triangles, *water] for _ in range(3)],
            "triangles": list(range(len(positions))), "closed": True} | parts_


def drawn(name, path, material, layer=None, collides=False, steps=None):
    with_ = {"MeshRenderer": {"mesh": path, "materials": [material]}}
    if name in ("Floor", "Lamps"):
        with_["MeshRenderer"]["shadow"] = False
    if collides:
        with_["MeshCollider"] = {"m_Mesh": path}
    if steps:
        with_["FootDustArea"] = {"particlePrefab": f"battle/steps/{steps}"}
    return {"name": name} | ({"layer": layer} if layer else {}) | {"with": with_}


class Place:
    def __init__(self, name, kit):
        self.name, self.place, self.kit = name, f"{PLACES}/{name}.yaml", kit
        self.plan = read(name, PLACES)
        self.paints = {**kit["paints"], **self.plan["paints"]}
        self.ground = Ground(self.plan["ground"])

    def complain(self, text):
        fault(f"{self.place}: {text}")

    def build(self, lines):
        """"Crane 24 38, turn 40, size 1.2, high 3": a part where it stands, on the ground if not said otherwise."""
        pile = parts.Pile(self.paints)
        for number, text in enumerate(lines or ()):
            line = parts.Line(text)
            words = str(text).split(",")[0].split()
            name = words[0]
            if name not in self.kit["parts"] or len(line.numbers) < 2:
                self.complain(f"\"{text}\": there is no such part, or no place for it")
                continue
            x, z = line.numbers[:2]
            at = (x, self.ground.height(x, z) + line.get("high", 0), z)
            paints = dict(zip(line.more.get("paint", [])[::2], line.more.get("paint", [])[1::2]))
            parts.put(pile, self.kit["parts"], self.kit["parts"][name], at, parts.turn_of(line), line.get("size", 1), number + 0.37 * x, self.complain, paints)
        return pile

    def tops(self):
        """What one stands on, and the steep sides of it."""
        top, side, water = [], [], []

        def shaded(color, corners, much):
            x, _, z = corners[0]
            return mixed(color, "#000000" if parts.chance(x, z) < 0.5 else "#ffffff", much * parts.chance(z, x))
        self.ground.build(lambda corners, paint: (water if paint in WATER else top).append((corners, shaded(self.paint(paint), corners, 0.06))),
                          lambda corners, paint: side.append((corners, shaded(self.paint(paint), corners, 0.1))))
        return top, side, water

    def paint(self, name):
        if name not in self.paints:
            self.complain(f"\"{name}\" is no paint")
        return self.paints.get(name, "#ff00ff")

    def write(self, output):
        base = f"Maps/{self.name}"
        top, side, water = self.tops()
        pile = self.build(self.plan["parts"])
        far = self.build(self.plan.get("far"))
        pieces = [("Floor", top, "Floor", True), ("Walls", side + pile.triangles("solid"), "Ground", True),
                  ("Things", pile.triangles("open") + [one for kind in far.solids for one in far.triangles(kind)], None, False),
                  ("Crowns", pile.triangles("crown"), ABOVE, False), ("Lamps", pile.triangles("lit"), ABOVE, False)]
        scenery = []
        for name, triangles, layer, collides in pieces:
            if triangles:
                write(f"{output}/{base}_{name}.yaml", mesh(triangles, water if name == "Floor" else (), len(side) if name == "Walls" else 0))
                scenery.append((name, f"{base}_{name}", layer, collides))
        self.lamps, self.has_water = pile.lamps, bool(water)
        for time, ending in TIMES.items():
            if time in self.plan:
                self.write_scene(output, ending, self.plan["day"] | self.plan[time], scenery)

    def daylight(self, children, features):
        """Lights, haze and sky that change with the hour."""
        known = {child["name"]: f"/Place/{child['name']}" for child in children}
        hazes = [known["Haze"]] + [f"/Features/{feature['name']}/Haze" for feature in features for child in feature["children"] if child["name"] == "Haze"]
        return {"name": "Daylight", "use": "battle/stage/Daylight",
                "set": {"self.sun": known["Sun"], "self.haze": hazes, "self.shade": [known[name] for name in ("Fill", "Shade") if name in known],
                        "self.sky": [known[name] for name in ("Sky", "Clouds") if name in known]}}

    def write_scene(self, output, ending, look, scenery):
        above = f"Maps/{self.name}_Sky{ending}"
        write(f"{output}/{above}.yaml", sky.dome(look["sky"], look.get("star")))
        features = [self.feature(output, ending, look, *one) for one in (self.plan["features"] | look.get("features", {})).items()]
        sun, fill = look["sun"], look.get("fill")
        lights = [{"name": "Sun", "place": {"turn": sun[:2] + [0]}, "with": {"Light": {"color": sun[2], "shadows": SHADOWS}}}]
        if fill:
            lights.append({"name": "Fill", "place": {"turn": fill[:2] + [0]}, "with": {"Light": {"color": fill[2]}}})
        lights.append({"name": "Shade", "with": {"Light": {"kind": "Ambient", "color": look["shade"]}}})
        haze = look["haze"]
        children = [{"name": "Sky", "with": {"MeshRenderer": {"mesh": above, "materials": ["stages/Far"], "order": -2}}},
                    {"name": "Haze", "with": {"SceneFog": {"color": haze[0], "start": haze[1], "end": haze[2]}}}, *lights]
        if "star" not in look:  # nothing drifts where there is no air
            write(f"{output}/{above}_Clouds.yaml", sky.clouds(look["sky"]))
            children.append({"name": "Clouds", "with": {"MeshRenderer": {"mesh": f"{above}_Clouds", "materials": ["stages/Far"], "order": -1}, "ClipPlayer": {"clip": "stages/Drifting"}}})
        if not ending:
            children.append(self.daylight(children, features))
        for name, path_of_mesh, layer, collides in scenery:
            children.append(drawn(name, path_of_mesh, LIT if name == "Lamps" and look.get("lamps", True) else PAINT, layer, collides,
                                  self.plan.get("steps") if name == "Floor" else None))
            if name == "Floor" and self.has_water:
                children[-1]["with"]["MeshRenderer"]["materials"].append("stages/Water")
        if self.lamps and look.get("lamps", True):
            glow = f"Maps/{self.name}_Glow{ending}"
            write(f"{output}/{glow}.yaml", sky.glow(self.lamps, self.ground.height, 1 if sky.is_dark(look["sky"][2]) else 0.6))
            children.append({"name": "Glow", "layer": "Glow", "with": {"MeshRenderer": {"mesh": glow, "materials": ["stages/Glow"], "order": -1}}})
        children.append({"name": "Air", "with": {"SoundSource": {"clip": f"Sounds/Air{self.plan['air']}", "loop": True, "volume": 0.6}, "ConfigControlledSFX": {}}})
        children += self.walls()
        children.append({"name": "Walkable", "with": {"Ground": {}}})
        children.append(self.kept_free(features))
        switched = [f"/Features/{feature['name']}" for feature in features]
        switched += [f"{path}/Flame" for path in switched if path.endswith("/Light")]
        roots = [{"name": "Place", "children": children}, self.spawner(look, switched)]
        write(f"{output}/Maps/Map_{self.name}{ending}.yaml", {"roots": roots + ([{"name": "Features", "children": features}] if features else [])})

    def feature(self, output, ending, look, name, written):
        """A part of the map that stages switch: built of the kit, or a template that does something."""
        made = {"name": name}
        if written.get("shut"):
            made["active"] = False
        children = []
        pile = self.build(written.get("parts"))
        for kind, material, layer in (("solid", PAINT, "Ground"), ("open", PAINT, None), ("crown", PAINT, ABOVE), ("lit", LIT, ABOVE)):
            if pile.triangles(kind):
                path = f"Maps/{self.name}_{name}_{kind}"
                write(f"{output}/{path}.yaml", mesh(pile.triangles(kind)))
                children.append(drawn(kind.title(), path, material, layer, kind == "solid"))
        for text in written.get("things", ()):
            line = parts.Line(text)
            template = str(text).split()[0]
            x, z = line.numbers[:2]
            children.append({"name": line.get("called", template.split("/")[-1]), "use": template,
                             "place": {"at": [x, round(self.ground.height(x, z) + line.get("high", 0), 2), z], "turn": [0, line.get("turn", 0), 0], "scale": line.get("size", 1)}})
        if "whiteout" in written:
            children.append(self.whiteout(output, ending, look["haze"], written["whiteout"]))
        if name == "Light":  # two bosses have a share in it each
            children = [{"name": "Flame", "children": children}]
        return made | {"children": children}

    def whiteout(self, output, ending, haze, seconds):
        """The haze closes in, stays for so many seconds, and is as before."""
        path = f"Maps/{self.name}_Whiteout{ending}"
        keys = {"start": [haze[1], 3], "end": [haze[2], 26]}
        tracks = [{"component": "SceneFog", "field": field, "keys": [[0, far], [1.5, near], [1.5 + seconds, near], [4 + seconds, far]]}
                  for field, (far, near) in keys.items()]
        write(f"{output}/{path}.yaml", {"asset": "AnimationClip", "length": 4 + seconds, "tracks": tracks})
        return {"name": "Haze", "with": {"SceneFog": {"color": haze[0], "start": haze[1], "end": haze[2]}, "ClipPlayer": {"clip": path}, "SoundSource": {"clip": "Sounds/AirStorm"}}}

    def walls(self):
        """Invisible walls, so that nobody leaves the place. The packer makes them along its edge and around its holes."""
        if not all(runs_clockwise(loop) for loop in self.plan["edge"] + self.plan.get("holes", [])):
            self.complain("edges and holes run clockwise, seen from above")
        for name, loops in (("Edge", self.plan["edge"]), ("Holes", self.plan.get("holes"))):
            if loops:
                groups = [{"name": f"group{number}", "children": [{"name": "point", "place": {"at": [x, LOWEST, z]}} for x, z in loop]}
                          for number, loop in enumerate(loops)]
                yield {"name": name, "with": {"BoxWallCreator": {"wallSize": [1, WALL, 1], "clockwiseConcave": name == "Edge", "generatedCollidersParent": "Walls"}},
                       "children": [{"name": "Walls", "layer": "Edge"}] + groups}

    def kept_free(self, features):
        """Colliders that paths avoid, also for hidden features: the walkable ground is worked out once for all stages."""
        def stands(thing, kinds):
            radius = next((radius for kind, radius in kinds.items() if thing["use"].startswith(kind)), 0)
            return [{"name": thing["name"], "place": {"at": thing["place"]["at"]}, "with": {"CapsuleCollider": {"m_Radius": radius, "m_Height": 3, "m_Center": [0, 1.5, 0]}}}] if radius else []
        things = [(thing, PITS | SOLID if feature.get("active") is False else PITS) for feature in features for thing in feature["children"] if "use" in thing]
        return {"name": "KeptFree", "with": {"NavMeshBakingRoot": {"colliderRoots": []}}, "children": [one for thing, kinds in things for one in stands(thing, kinds)]}

    def room(self, x, z):
        """How far it is from there to the nearest invisible wall."""
        return min(distance((x, z), loop[i - 1], loop[i]) for loop in self.plan["edge"] + self.plan.get("holes", []) for i in range(len(loop)))

    def is_free(self, x, z):
        """Somebody can come down there without falling off a step or onto a thing."""
        inside_ = inside(self.plan["edge"][0], x, z) and not any(inside(hole, x, z) for hole in self.plan.get("holes", []))
        even = all(abs(self.ground.height(x + dx, z + dz) - self.ground.height(x, z)) < 0.4 for dx in (-2.5, 0, 2.5) for dz in (-2.5, 0, 2.5))
        pits = (text for feature in self.plan["features"].values() for text in feature.get("things", ()) if text.startswith(tuple(PITS)))
        things = (parts.Line(text).numbers for text in (*self.plan["parts"], *pits))
        return inside_ and even and self.room(x, z) > 2.5 and all(hypot(x - thing[0], z - thing[1]) > 4 for thing in things)

    def behind(self):
        """Spawn points behind players who began at an entrance. Those of the first entrance are in the plan."""
        groups = {}
        for name, text in list(self.plan.get("entrances", {}).items())[1:]:
            line = parts.Line(text)
            (x, z), turn = line.numbers, line.get("turn", 0) * pi / 180
            if not self.ground.at(x, z) or self.room(x, z) < 2:
                self.complain(f"one begins against the edge at {name}")
            places = []
            for way, away in BEHIND:
                place = x + away * sin(turn + way), z + away * cos(turn + way)
                if self.is_free(*place) and all(hypot(place[0] - a, place[1] - b) > 6 for a, b in places):
                    places.append(place)
            if not places:
                self.complain(f"nobody has room behind {name}")
            groups[f"Behind{name}"] = [f"{a:.1f} {b:.1f}, wide 4" for a, b in places[:3]]
        return groups

    def spawner(self, look, features):
        """Where enemies come in: points for every stage, and groups that a wave may ask for."""
        children = []
        for group, lines in (look.get("enemies") or self.plan["enemies"] | self.behind()).items():
            points = []
            for number, text in enumerate(lines, 1):
                line = parts.Line(text)
                x, z = line.numbers[:2]
                if not self.ground.at(x, z) or not any(inside(loop, x, z) for loop in self.plan["edge"]):
                    self.complain(f"enemies of {group} come from outside at {x} {z}")
                facing = {"away": "BACKWARDS_PLAYER", "turn": "TRANSFORM_DIRECTION"}
                kind = next((facing[word] for word in facing if word in line.more), "TOWARDS_PLAYER")
                room = self.room(x, z)
                if room < 2:
                    self.complain(f"enemies of {group} come in against the edge at {x} {z}")
                wide = round(min(line.get("wide", 5), 1.5 * (room - 1)), 2)  # the largest still stands inside
                points.append({"name": f"{group}{number}", "place": {"at": [x, round(self.ground.height(x, z), 2), z], "turn": [0, line.get("turn", 0), 0],
                                                                     "scale": [wide, 1, wide]},
                               "with": {"EnemySpawnPoint": {"spawnDirectionType": kind}}})
            # Both teams of a versus fight have their places from the start, named by side and number: S1P3.
            children += points if group in ("Around", "S1P", "S2P") else [{"name": group, "active": False, "children": points}]
        values = {"self.clip": look["music"], "self.mapFeatures": features}
        if "boss" in look:
            values["self.bossMusic"] = look["boss"]
        return {"name": "EnemySpawnRoot", "use": "battle/stage/EnemySpawnRoot", "set": values, "children": children}


def distance(point, start, end):
    """From a point to a line that ends."""
    dx, dz = end[0] - start[0], end[1] - start[1]
    along = ((point[0] - start[0]) * dx + (point[1] - start[1]) * dz) / (dx * dx + dz * dz)
    along = min(max(along, 0), 1)
    return hypot(point[0] - start[0] - along * dx, point[1] - start[1] - along * dz)


def runs_clockwise(loop):
    return sum((bx - ax) * (bz + az) for (ax, az), (bx, bz) in zip(loop, loop[1:] + loop[:1])) > 0


def write_things(output, kit):
    """What stands on a map and does something, built like places: a mesh for each, which templates in content/battle move about."""
    things = read("things", PLACES)
    for number, (name, lines) in enumerate(things["things"].items()):
        pile = parts.Pile(kit["paints"] | things["paints"])
        parts.put(pile, kit["parts"], lines, (0, 0, 0), (0, 0, 0, 1), 1, number, lambda text: fault(f"{PLACES}/things.yaml: {name}: {text}"))
        write(f"{output}/Models/Things/{name}.yaml", mesh([triangle for kind in pile.solids for triangle in pile.triangles(kind)]))


def main():
    output = sys.argv[1] if len(sys.argv) > 1 else "build/made"
    kit = read("kit", PLACES)
    for name in sys.argv[2:] or sorted(name.removesuffix(".yaml") for name in os.listdir(PLACES) if name.endswith(".yaml") and name[0].isupper()):
        Place(name, kit).write(output)
    write_things(output, kit)
    find_unread(PLACES, but=f"{PLACES}/kit")  # which may have parts that no place needs yet


if __name__ == "__main__":
    sys.exit(not is_right(main))
