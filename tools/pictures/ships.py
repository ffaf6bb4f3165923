"""Puts the ships together: python3 tools/pictures/ships.py OUTPUT

content/pictures/ships.yaml says from which solids."""
import os
import sys
from math import cos, pi, sin

import yaml

sys.path.append(os.path.join(os.path.dirname(__file__), "../mecha"))
from solids import Solid  # noqa: E402
from written import write  # noqa: E402


def add(ship, part, color):
    light = part.get("light", False)
    if "block" in part:
        shape = {key: part[key] for key in ("top", "bottom", "shift", "turn") if key in part}
        ship.block(None, part["block"], part["size"], color, light=light, **shape)
    elif "rod" in part:
        ship.rod(None, part["rod"], part["to"], part["radius"], color, part.get("end"), part.get("sides", 6), light)
    elif "sheet" in part:
        ship.sheet(None, part["sheet"], part["thick"], color, light)
    elif "spike" in part:
        ship.spike(None, [tuple(corner) for corner in part["spike"]], tuple(part["to"]), color, light)
    elif "ring" in part:
        x, y, z = part["ring"]
        places = [(x + cos(2 * pi * i / part["count"]) * part["radius"], y, z + sin(2 * pi * i / part["count"]) * part["radius"])
                  for i in range(part["count"] + 1)]
        for start, end in zip(places, places[1:]):
            ship.rod(None, start, end, part["thick"], color, sides=4, light=light)
    else:
        raise ValueError(f"{part} is no solid")


def built(description):
    ship = Solid()
    for part in description["parts"]:
        first, triangles, lights = len(ship.points), len(ship.triangles), len(ship.lights)
        add(ship, part, description["colours"][part["color"]])
        if part.get("both"):
            count = len(ship.points) - first
            ship.points += [(-x, y, z) for x, y, z in ship.points[first:]]
            ship.colors += ship.colors[first:]
            for faces, begin in ((ship.triangles, triangles), (ship.lights, lights)):
                faces += [tuple(index + count for index in face) for face in faces[begin:]]
    return ship


def main():
    with open("content/pictures/ships.yaml", encoding="utf-8") as file:
        ships = yaml.safe_load(file)
    for id, description in ships.items():
        ship = built(description)
        path = f"Models/Ships/{id}"
        lit = 3 * len(ship.triangles)
        write(f"{sys.argv[1]}/{path}_body.yaml", {
            "asset": "Mesh", "positions": [[round(float(part), 4) for part in point] for point in ship.points], "colors": ship.colors,
            "triangles": [index for triangle in ship.triangles + ship.lights for index in triangle],
            "parts": [{"first": 0, "count": lit}, {"first": lit, "count": 3 * len(ship.lights)}]})
        write(f"{sys.argv[1]}/{path}.yaml", {"name": str(id), "with": {"MeshRenderer": {
            "mesh": path + "_body", "materials": ["Models/Paint", "Models/Light"]}}})


main()
