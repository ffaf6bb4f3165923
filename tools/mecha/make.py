"""Puts the fighting machines together: python3 tools/mecha/make.py OUTPUT [ID ...]

Proportions, colours, head, back and weapons come from `look` and `weaponCategories` in content/tables; the rest follows
from the school. For each unit a template and its meshes, for all of them together the movements."""
import sys

import yaml

import bodies
import heads
import things
import weapons
from blows import SHARED, movement
from figure import HIP, Figure
from finish import finish, paint
from machine import machine, other_shape, style_of
from solids import Solid
from written import write


def mesh(solid, figure, bones):
    """A mesh for the engine. Bodies are built with unrotated bones, so each bind pose only moves."""
    numbers = {name: i for i, name in enumerate(bones)}
    places = {name: figure.place(name) for name in bones}
    near = solid.triangles + solid.lights
    shining = {point for triangle in solid.lights for point in triangle}  # the paint shines where alpha is a half
    return {
        "asset": "Mesh",
        "positions": [[round(a + b, 4) for a, b in zip(point, places[bone])] for point, bone in zip(solid.points, solid.bones)],
        "colors": [color + "80" if point in shining else color for point, color in enumerate(solid.colors)],
        "bones": [numbers[bone] for bone in solid.bones],
        "bindPoses": [[1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1,
                       0] + [round(-part, 4) for part in places[name]] + [1] for name in bones],
        "triangles": [index for triangle in near + solid.far for index in triangle],
        "parts": [{"first": 0, "count": 3 * len(near)}],
        "far": {"first": 3 * len(near), "count": 3 * len(solid.far)},
        "closed": True,
    }


def renderer(figure, name, path, bones):
    return {"name": name, "with": {"SkinnedRenderer": {"mesh": path, "materials": ["Models/Paint"],
                                                       "bones": [figure.path(bone) for bone in bones]}}}


def bone(figure, name, extras):
    """The object of a bone with everything below it."""
    _, place = figure.bones[name]
    made = {"name": name}
    if name == "Root_01":
        made["place"] = {"scale": round(figure.grown, 4)}
    elif name == "Hips":  # undoes the root's scale, which only fits the shared movements of the hips to these legs
        made["place"] = {"at": [0, HIP, 0], "scale": round(1 / figure.grown, 4)}
    else:
        made["place"] = {"at": [round(part, 4) for part in place]}
    made["place"] |= extras.get(name, {}).get("place", {})
    made |= {key: extras[name][key] for key in ("active", "with") if key in extras.get(name, {})}
    below = [bone(figure, child, extras) for child, (parent, _) in figure.bones.items() if parent == name]
    if below:
        made["children"] = below
    return made


THRUST = {"ParticleEmitter": {"emitting": False, "rate": 70, "glows": True, "lifetime": {"from": 0.12, "to": 0.22},
                              "speed": {"from": 5, "to": 7},
                              "width": {"from": 0.22, "to": 0.34}, "widthOverLife": [[0, 1], [1, 0.2]], "stretch": 0.03,
                              "colorOverLife": ["#ffffff", "#ffb454", "#e5604d00"]}}

# A smaller flame while a machine moves.
CRUISE = {"emitting": True, "rate": 36, "speed": {"from": 3, "to": 4}, "width": {"from": 0.12, "to": 0.2}}

# Dust around the feet, when the machine lands.
DUST = {"ParticleEmitter": {"picture": "Pictures/Effects/Puff", "emitting": False, "rate": 110, "shape": "Sphere", "radius": 0.6, "lifetime": {"from": 0.25, "to": 0.5},
                            "speed": {"from": 3, "to": 6}, "speedOverLife": [[0, 1], [1, 0.1]], "gravity": -0.08, "width": {"from": 0.5, "to": 0.9},
                            "widthOverLife": [[0, 0.4], [0.3, 0.9], [1, 1.3]], "turn": {"from": -25, "to": 25}, "colors": ["#e6d6be", "#cdb99c"],
                            "colorOverLife": ["#ffffff90", "#ffffff60", "#ffffff00"]}}

# A hit unit flashes. While a unit runs, it shows the small flames.
FLAMES = [f"Root_01/Hips/Spine/Chest/Back/Ef_vernier_{number:02}/Run_{number:02}" for number in range(2)]
FEATURES = {"ModelFeature": {"featureSetups": [{"featureType": "Hitted", "autoOffTime": 0.1, "onStateAction": "Trigger"},
                                               {"featureType": "RunVernier", "onStateAction": [flame + ".setOn(true)" for flame in FLAMES],
                                                "offStateAction": [flame + ".setOn(false)" for flame in FLAMES]}]},
            "HittedFlashEffect": {"enabled": False, "targetRenderer": "Body"}}


def read(table):
    with open(f"content/tables/{table}.yaml", encoding="utf-8") as file:
        return yaml.load(file, Loader=getattr(yaml, "CSafeLoader", yaml.SafeLoader))


def movements(unit, output, path, skills, pace):
    """The unit's machine, and the movements that it shares with others of its school and weapon."""
    style = style_of(unit)
    known = unit.get("skillAttacks") or [{"kind": name} for name, _ in unit.get("skills") or [unit["skill"]]]
    names = [skills["kinds"][one["kind"]]["animationName"] for one in known]
    moves = f"Models/Motions/{unit['defaultDamageElementType'].title()}{style.title()}_"
    write(f"{output}/{path}_machine.yaml", machine(moves, names, pace))
    if "shape" in unit:
        write(f"{output}/{path}_shape_machine.yaml", other_shape(moves))
        names += ["ShapeIdle", "ShapeWalk"]
    return {(moves, unit["defaultDamageElementType"], style,
             name) for name in [*SHARED, *names, *("Melee_" + letter for letter in "ABCD")]}


def make(unit, output, path):
    look, school = unit["look"], unit["defaultDamageElementType"]
    figure = Figure(look, school)
    rare = unit.get("rare", "R")
    colors = paint(look["colours"], rare)
    extras = {"Halo": {"with": {"ClipPlayer": {"clip": "Models/Motions/Orbit"}}}, "Root_01": {"with": DUST}}

    body = Solid()
    bodies.BUILD.get(school, bodies.shear)(body, figure, *colors)
    heads.head(body, figure, *colors)
    heads.back(body, figure, *colors)
    finish(body, figure, rare, *colors)
    bones = list(dict.fromkeys(body.bones))
    write(f"{output}/{path}_body.yaml", mesh(body, figure, bones))
    parts = [renderer(figure, "Body", path + "_body", bones)]

    muzzles = []
    for number, kind in enumerate(unit.get("weaponCategories") or [unit.get("weapon", "NONE")]):
        held = Solid()
        for hand, place in weapons.weapon(held, figure, kind, *colors):
            name = f"Ef_muzzle_{len(muzzles):02}"
            muzzles.append((hand, place))
            figure.add(name, hand, place)
            extras[name] = {"place": {"turn": [90, 0, 0]}}
        if not held.points:
            continue
        own = list(dict.fromkeys(held.bones))
        write(f"{output}/{path}_weapon{number}.yaml", mesh(held, figure, own))
        part = renderer(figure, f"Weapon{number}" if number else "Weapon", f"{path}_weapon{number}", own)
        parts.append(part if not number else part | {"active": False})

    # Every machine has two muzzles, for volleys take turns. A single gun has both; without any they are at the hands.
    for number in range(len(muzzles), 2):
        name = f"Ef_muzzle_{number:02}"
        hand, place = muzzles[0] if muzzles else (("RightHand", "LeftHand")[number], (0, -0.15 * figure.tall, 0))
        figure.add(name, hand, place)
        extras[name] = {"place": {"turn": [90, 0, 0]}}

    for number, (parent, place) in enumerate((("Back", (-0.16 * figure.broad, -0.18 * figure.tall, -0.16 * figure.broad)),
                                              ("Back", (0.16 * figure.broad, -0.18 * figure.tall, -0.16 * figure.broad)))):
        figure.add(f"Ef_vernier_{number:02}", parent, place)
        extras[f"Ef_vernier_{number:02}"] = {"place": {"turn": [60, 180, 0]}, "with": THRUST}
        figure.add(f"Run_{number:02}", f"Ef_vernier_{number:02}", (0, 0, 0))
        extras[f"Run_{number:02}"] = {"active": False, "with": {"ParticleEmitter": THRUST["ParticleEmitter"] | CRUISE}}

    # The camera for the cut-in of a skill, which shows the machine from the hips up.
    head = figure.place("Head")[1] / figure.grown  # for the scale of Root_01 holds here, too
    figure.add("SP_cam", "Root_01", (-0.35 * head, 0.55 * head, 0.95 * head))
    extras["SP_cam"] = {"place": {"turn": [-9, 160, 0]}}

    write(f"{output}/{path}.yaml", {"name": str(unit["charInfoId"]), "with": {"Animator": {"machine": path + "_machine"}} | FEATURES,
                                    "children": parts + [bone(figure, "Root_01", extras)]})
    if "shape" in unit:  # the same body without weapons, with larger wings or a smaller back
        for name, scale in (("Back", 0.4),) if school == "ROCK" else (("LeftWing", 1.5), ("RightWing", 1.5)):
            extras[name] = {"place": {"scale": scale}}
        write(f"{output}/{path}_shape.yaml", {"name": f"{unit['charInfoId']} Shape", "with": {"Animator": {"machine": path + "_shape_machine"}} | FEATURES,
                                              "children": parts[:1] + [bone(figure, "Root_01", extras)]})


def make_thing(unit, output, path):
    box = things.Crate(unit["look"])
    solid = box.build(*unit["look"]["colours"])
    bones = list(dict.fromkeys(solid.bones))
    write(f"{output}/{path}_body.yaml", mesh(solid, box, bones))
    below = {"name": "Box", "children": [{"name": "Lid", "place": {"at": [round(part, 4) for part in box.bones["Lid"][1]]}}]}
    write(f"{output}/{path}.yaml", {"name": str(unit["charInfoId"]),
                                    "with": {"Animator": {"machine": "Models/Motions/Crate_Machine"}},
                                    "children": [renderer(box, "Body", path + "_body", bones),
                                                 {"name": "Root_01", "children": [below]}]})


def main():
    output, wanted = sys.argv[1], set(sys.argv[2:])
    write(f"{output}/Models/Paint.yaml", {"asset": "Material", "shader": "Painted"})
    write(f"{output}/Models/Light.yaml", {"asset": "Material", "shader": "Effect"})
    write(f"{output}/Models/Motions/Orbit.yaml", {"asset": "AnimationClip", "length": 9, "loop": True,
                                                   "tracks": [{"field": "rotation", "keys": [[3 * i, 0, 0, 120 * i] for i in range(4)]}]})
    write(f"{output}/Models/Motions/Crate_Machine.yaml", things.machine("Models/Motions/Crate_"))
    for name, clip in things.CLIPS.items():
        write(f"{output}/Models/Motions/Crate_{name}.yaml", clip)
    skills, clips = read("skills"), set()
    enemies = read("enemies")
    for records, folder in ((read("units"), "Units"), (enemies["records"], "Enemies")):
        for unit in records:
            path = f"Models/{folder}/{unit['charInfoId']}"
            if wanted and str(unit["charInfoId"]) not in wanted:
                continue
            if not unit["look"]["legs"]:
                make_thing(unit, output, path)
                continue
            make(unit, output, path)
            clips |= movements(unit, output, path, skills, enemies["ranks"].get(unit.get("rank"), {}).get("pace", 1))
    for moves, school, style, name in sorted(clips):
        write(f"{output}/{moves}{name}.yaml", movement(school, style, name))


main()
