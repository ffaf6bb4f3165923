"""The house stands on floors: a folder includes only folders below it. Folders on one line don't know each other."""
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
        "team",
        "scenes hub story roster shop",
        "lobby",
    ],
}
NEIGHBOURS = {("net", "device"), ("device", "net")}

faults = []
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
            included = re.match(r'#include "(\w+)/(\w+)/', line)
            if not included:
                continue
            other_half, other = included.groups()
            if half == "engine" and other_half != "engine":
                faults.append(f"{file}:{number}: the engine knows nothing of {other_half}/{other}")
            elif other_half == half and other != folder and (folder, other) not in NEIGHBOURS and height[other] >= height[folder]:
                faults.append(f"{file}:{number}: {folder} does not stand above {other}")

print("\n".join(faults) or "Every folder includes only those below it.")
sys.exit(bool(faults))
