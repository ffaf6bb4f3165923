"""Checks that a folder includes only folders on lower floors. Folders on the same line don't include each other.

The functions of a class must be on its own floor, too. Otherwise a class could use higher floors from a source file there."""
import pathlib
import re
import sys

FLOORS = {
    "engine": [  # from the ground up
        "crypto",
        "net device",  # these two need each other
        "text",
        "reflect",
        "data event time math",
        "object",
        "scene",
        "physics navigation animation audio render",
        "particles",
        "input",
        "ui",
        "app",
    ],
    "game": [
        "core",
        "assets channels",
        "tables",
        "account",
        "ui",
        "net",
        "battle",
        "team prizes",
        "people",
        "scenes hub story roster shop guild rivals events missions social workbench",
        "lobby lessons",
    ],
    "game/battle": [
        "effects",  # what a fight looks like; knows nobody
        "attack",  # who strikes whom, and what it does
        "projectiles",
        "units",  # what a machine is and does, with rooms inside
        "minds models",  # who steers it; the same machine on show in a screen
        "stage",
        "modes",
        "hud",
    ],
    "server": [
        "world",  # who plays there, what is on offer, and what goes on by itself
        "replies rooms",
    ],
}
NEIGHBOURS = {("net", "device"), ("device", "net")}

# The definition of a member function, or DESCRIBE.
WRITTEN = re.compile(r"(?=\S)(?:[\w<>:,&* ]+[ &*>])?(\w+)::[\w:~]+\(|DESCRIBE(?:_AS)?\((\w+)")
DECLARED = re.compile(r"^(?:class|struct) (\w+)\b(?!::)[^;]*?\{", re.MULTILINE)

faults = []


def room(file):
    """Which list and which folder in it decide the floor of a file, such as ("game", "hub")."""
    parts = file.relative_to("src").parts
    house = "/".join(parts[:2]) if "/".join(parts[:2]) in FLOORS else parts[0]
    return house, "".join(parts[house.count("/") + 1 : -1][:1])


homes = {}  # class name: folders that declare such a class
for file in pathlib.Path("src").rglob("*"):
    if file.suffix in (".h", ".cpp"):
        for name in DECLARED.findall(file.read_text(encoding="utf-8")):
            homes.setdefault(name, set()).add(room(file))

for house, floors in FLOORS.items():
    height = {folder: floor for floor, folders in enumerate(floors) for folder in folders.split()}
    for file in sorted(pathlib.Path("src", house).rglob("*")):
        if file.suffix not in (".h", ".cpp", ".inc"):
            continue
        folder = file.relative_to("src", house).parts[0]
        if folder not in height:
            if file.parent != pathlib.Path("src", house):
                faults.append(f"{file}: {folder} stands on no floor yet; give it one in {sys.argv[0]}")
            continue
        for number, line in enumerate(file.read_text(encoding="utf-8").splitlines(), 1):
            written = WRITTEN.match(line)
            name = written and (written[1] or written[2])
            if room(file) not in homes.get(name, {room(file)}) and room(file)[0] == house:
                home = " or ".join("/".join(place) for place in sorted(homes[name]))
                faults.append(f"{file}:{number}: {name} belongs to {home}; write this there, or move the class here")
            if house == "engine" and (stranger := re.match(r'#include "(?!engine/)(\w+/\w+)/', line)):
                faults.append(f"{file}:{number}: the engine knows nothing of {stranger[1]}")
            included = re.match(rf'#include "{house}/(\w+)/', line)
            other = included and included[1]
            if other and other != folder and (folder, other) not in NEIGHBOURS and height[other] >= height[folder]:
                faults.append(f"{file}:{number}: {folder} does not stand above {other}")

print("\n".join(faults) or "Every folder includes only those below it and does its own work.")
sys.exit(bool(faults))
