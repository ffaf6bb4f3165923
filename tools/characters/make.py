"""Makes the tables by which texts change between simplified and traditional characters, from those of the Unicode library.

make.py FOLDER writes share.txt (characters that both scripts use) and two pairs of files of which each holds the partner
of a character at the same place: *SortByChs.txt in the order of the simplified ones, *SortByCht.txt in that of the others.
"""
import os
import subprocess
import sys

HAN = [chr(code) for code in range(0x4E00, 0xA000)]


def converted(script):
    answer = subprocess.run(["uconv", "-f", "utf-8", "-t", "utf-8", "-x", script], input="\n".join(HAN).encode(),
                            capture_output=True, check=True).stdout.decode().split("\n")
    return {one: other for one, other in zip(HAN, answer) if other != one and len(other) == 1}


def has(character, encoding):
    try:
        return bool(character.encode(encoding))
    except UnicodeEncodeError:
        return False


to_traditional, to_simplified = converted("Hans-Hant"), converted("Hant-Hans")
punctuation = [chr(code) for code in range(0x20, 0x7F)] + list("·—‘’“”…、。《》「」！（），：；？")
share = punctuation + [one for one in HAN if one not in to_traditional and one not in to_simplified and has(one, "gb2312") and has(one, "big5")]

tables = {
    "share": share,
    "chsSortByChs": to_traditional.keys(),
    "chtSortByChs": to_traditional.values(),
    "chsSortByCht": to_simplified.values(),
    "chtSortByCht": to_simplified.keys(),
}
os.makedirs(sys.argv[1], exist_ok=True)
for name, characters in tables.items():
    with open(os.path.join(sys.argv[1], name + ".txt"), "w", encoding="utf-8") as file:
        file.write("".join(sorted(characters) if name == "share" else characters))
