"""The house stands on floors: a folder includes only folders below it. Folders on one line don't know each other.

What a class does is written on its own floor, too: else it would call up through the back door, and nobody would find it."""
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
}
NEIGHBOURS = {("net", "device"), ("device", "net")}

# An operation outside its class, or what is described of it.
WRITTEN = re.compile(r"(?=\S)(?:[\w<>:,&* ]+[ &*>])?(\w+)::[\w:~]+\(|DESCRIBE(?:_AS)?\((\w+)")
DECLARED = re.compile(r"^(?:class|struct) (\w+)\b(?!::)[^;]*?\{", re.MULTILINE)

faults = []
homes = {}  # the folders in which a class of this name is declared
for file in pathlib.Path("src").rglob("*"):
    if file.suffix in (".h", ".cpp"):
        for name in DECLARED.findall(file.read_text()):
            homes.setdefault(name, set()).add(file.parts[1:3])

for half, floors in FLOORS.items():
    height = {folder: floor for floor, folders in enumerate(floors) for folder in folders.split()}
    for file in sorted(pathlib.Path("src", half).rglob("*")):
        if file.suffix not in (".h", ".cpp", ".inc"):
            continue
        folder = file.relative_to("src", half).parts[0]
        if folder not in height:
            if file.parent != pathlib.Path("src", half):
                faults.append(f"{file}: {folder} stands on no floor yet; give it one in {sys.argv[0]}")
            continue
        for number, line in enumerate(file.read_text().splitlines(), 1):
            written = WRITTEN.match(line)
            name = written and (written[1] or written[2])
            if file.parts[1:3] not in homes.get(name, {file.parts[1:3]}):
                home = " or ".join("/".join(place) for place in sorted(homes[name]))
                faults.append(f"{file}:{number}: {name} belongs to {home}; write this there, or move the class here")
            included = re.match(r'#include "(\w+)/(\w+)/', line)
            if not included:
                continue
            other_half, other = included.groups()
            if half == "engine" and other_half != "engine":
                faults.append(f"{file}:{number}: the engine knows nothing of {other_half}/{other}")
            elif other_half == half and other != folder and (folder, other) not in NEIGHBOURS and height[other] >= height[folder]:
                faults.append(f"{file}:{number}: {folder} does not stand above {other}")

print("\n".join(faults) or "Every folder includes only those below it and does its own work.")
sys.exit(bool(faults))
