"""Checks that no two types of a program share a name. The linker would take functions of one for those of the other."""
import itertools
import pathlib
import re
import sys

NOISE = re.compile(
    r'R"(\w*)\((?s:.*?)\)\1"|"(?:\\.|[^"\\\n])*"' r"|'(?:\\.|[^'\\])'|//.*|/\*(?s:.*?)\*/|#define(?:.*\\\n)*.*"
)
BRACE = re.compile(
    r"\bnamespace(?P<space>[\w: ]*){"
    r"|\b(?:class|struct|union|enum|enum class) (?P<type>\w+)(?: final)?(?: :[^;{]*)?\s*{"
    r"|[{}]"
)


def types(text):
    """Names of those that stand in no class, function or unnamed namespace."""
    around = []  # the names of namespaces that are open; "" is anything else
    for brace in BRACE.finditer(NOISE.sub("", text)):
        if brace[0] == "}":
            del around[-1:]
            continue
        if brace["type"] and all(around):
            yield "::".join([*around, brace["type"]])
        around.append((brace["space"] or "").strip())


def program(file):
    """The folder of its program, or that of src whose files are linked to programs."""
    folders = file.parent.parts
    return folders[: 3 if folders[:2] in (("tests", "engine"), ("tests", "game")) else 2]


def meet(one, other):
    """Whether a program has both."""
    if one[0] == "src":
        return one[1] == "engine" or other[:2] != ("tests", "engine")  # which know only the engine
    return one == other[: len(one)]


homes = {}  # name: files with a type of that name
for house in ("src", "tools", "tests", "bench"):
    for file in sorted(pathlib.Path(house).rglob("*")):
        if file.suffix in (".h", ".cpp", ".inc"):
            for name in set(types(file.read_text(encoding="utf-8"))):
                homes.setdefault(name, []).append(file)

faults = [
    f"{other}: {name} is another type in {one}; rename it, or put it into a namespace without a name"
    for name, files in homes.items()
    for one, other in itertools.combinations(files, 2)
    if meet(program(one), program(other))
]
print("\n".join(faults) or "Every name stands for one type.")
sys.exit(bool(faults))
