"""names.py FOLDER: writes the names of each group of content/texts into a header of its own, such as FOLDER/texts/PopupText.h.

A header says nothing of the wording, and stays as it is while no name, number or filling changes."""
import pathlib
import re
import sys

ENTRY = re.compile(r"(\d+)(?: ([A-Z][A-Z0-9_]*))?(?: \(([^)]*)\))?(?: |$)")

folder = pathlib.Path(sys.argv[1], "texts")
folder.mkdir(parents=True, exist_ok=True)
faults = []
for file in sorted(pathlib.Path("content/texts").glob("*.txt")):
    group = file.stem
    names = {}
    try:
        written = file.read_text(encoding="utf-8")
    except UnicodeDecodeError:
        faults.append(f"{file}: this is not saved as UTF-8")
        continue
    for number, line in enumerate(written.splitlines(), 1):
        entry = ENTRY.match(line)
        if not entry or not entry[2]:
            continue
        if entry[2] in names:
            faults.append(f"{file}:{number}: another text of this group is called {entry[2]}")
        fillings = len(entry[3].split(", ")) if entry[3] else 0
        names[entry[2]] = f"    static constexpr TextName<{fillings}> {entry[2]}{{TextResGroupEnum::{group}, {entry[1]}}};\n"
    title = group.removesuffix("Text") + "Text"
    header = (f"// Made by tools/texts/names.py of {file}.\n#pragma once\n"
              f'#include "game/core/text/say.h"\n\nstruct {title} {{\n{"".join(names.values())}}};\n')
    path = folder / f"{title}.h"
    if not path.exists() or path.read_text(encoding="utf-8") != header:
        path.write_text(header, encoding="utf-8")
print("\n".join(faults), end="\n" if faults else "", file=sys.stderr)
sys.exit(bool(faults))
