"""Reads what designers write in content, and collects what is wrong with it."""
import re
import sys
import traceback

import yaml

RARITIES = ["N", "N+", "R", "R+", "SR", "SSR", "UR"]
ELEMENTS = ["NONE", "PAPER", "SHEAR", "ROCK"]
ATTRIBUTES = ["hpMax", "luck", "phyAtk", "phyDef", "spAtk", "spDef"]

faults = []


def fault(text):
    faults.append(text)


class Missing(KeyError):
    """A record lacks this field. The fault is already noted."""


class Block(dict):
    """A record as written, with its place in the file. It notes for which fields somebody asks."""
    place = ""
    asked = {"story"}  # for people

    def __missing__(self, key):
        fault(f"{self.place}: {key} is missing")
        raise Missing(key)

    def __getitem__(self, key):
        self.asked.add(key)
        return super().__getitem__(key)

    def get(self, key, default=None):
        self.asked.add(key)
        return super().get(key, default)

    def items(self):  # whoever goes through a record reads all of it
        self.asked.update(super().keys())
        return super().items()

    def __iter__(self):
        self.asked.update(super().keys())
        return super().__iter__()

    def __or__(self, changes):
        """The same record with other values."""
        made = Block([*super().items(), *dict.items(changes)])
        made.place = self.place
        return made


class _Loader(getattr(yaml, "CSafeLoader", yaml.SafeLoader)):
    pass


def _block(loader, node):
    block = Block()
    _blocks.append(block)
    yield block
    for key_node, value_node in node.value:
        key = loader.construct_object(key_node, deep=True)
        if key in block:
            fault(f"{_place(key_node)}: {key} stands there twice")
        block[key] = loader.construct_object(value_node, deep=True)
    block.place = _place(node)


def _place(node):
    return f"{node.start_mark.name}:{node.start_mark.line + 1}"


_Loader.add_constructor("tag:yaml.org,2002:map", _block)
_blocks = []


def read(name, folder="content/tables"):
    path = f"{folder}/{name}.yaml"
    with open(path, encoding="utf-8") as file:
        loader = _Loader(file)
        try:
            return loader.get_single_data()
        except yaml.YAMLError as error:
            sys.exit(f"{path}: {error}")
        except UnicodeDecodeError:
            sys.exit(f"{path}: this is not saved as UTF-8")
        finally:
            loader.dispose()


def find_unread(folder, but=()):
    """A field for which nobody asks is misspelt, or there is no such thing to say."""
    if faults:
        return  # whatever was wrong may have been left out
    for block in _blocks:
        if block.place.startswith(folder) and not block.place.startswith(but):
            for key in dict.keys(block) - Block.asked:
                fault(f"{block.place}: nobody reads {key}")


def is_right(work):
    """Does this work, and prints what was found wrong meanwhile."""
    try:
        work()
    except Exception as error:
        if not faults:  # a text where a number belongs, a list that is too short
            place, program = where(error)
            if not place:  # not in what designers write, so it is an error of this program
                raise
            fault(f"{place}: something there is written otherwise than in its neighbours ({error}; {program})")
    for told in dict.fromkeys(faults):
        print(told, file=sys.stderr)
    return not faults


def where(error):
    """The record that was being laid out, and the line of this program."""
    place = None
    for frame, line in traceback.walk_tb(error.__traceback__):
        names = frame.f_locals
        for known in (getattr(names.get("record"), "place", None), getattr(names.get("self"), "place", None), names.get("place")):
            place = known if str(known).startswith("content/") else place
    return place, f"{frame.f_code.co_filename.rpartition('/')[2]} line {line}"


def is_color(text):
    return re.fullmatch("#[0-9A-Fa-f]{6}", str(text))


def amount(name, value, place):
    """A price, a time or a strength."""
    if isinstance(value, (int, float)) and value >= 0:
        return value
    fault(f"{place}: {name} takes a number, and none below 0, not {value}")
    return 0


def each(records, lay_out):
    """Goes on with the next record after a missing field, so that all faults are found at once."""
    for record in records:
        try:
            lay_out(record)
        except Missing:
            pass


class Table:
    """The records of one file by id. Using an id twice is a fault; the first record counts."""

    def __init__(self, name, key, records, path):
        self.name, self.path, self.records = name, path, {}

        def add(record):
            if not isinstance(record[key], int):
                fault(f"{record.place}: {key} takes a number, not {record[key]}")
            elif record[key] in self.records:
                fault(f"{record.place}: {key} {record[key]} is used by {self.records[record[key]].place} already")
            else:
                self.records[record[key]] = record
        each(records, add)

    def __iter__(self):
        return iter(self.records.values())

    def __getitem__(self, id):
        return self.records[id]

    def __contains__(self, id):
        return id in self.records

    def lay_out(self, root, array, lay_out_one):
        """The table with its list, and below it whatever `lay_out_one(table, record)` makes of each record."""
        table = root.add(self.path, {self.path: {array: [str(id) for id in self.records]}})
        each(self, lambda record: lay_out_one(table, record))

    def ref(self, id, place):
        """The path of a record inside the tables; a fault when there is none."""
        if id not in self.records:
            fault(f"{place}: there is no {self.name} {id}")
            return None
        return f"{self.path}/{id}"
