"""Reads what designers write in content/tables, and collects what is wrong with it."""
import os
import re
import sys

import yaml

FOLDER = "content/tables"
RARITIES = ["N", "N+", "R", "R+", "SR", "SSR", "UR"]
ELEMENTS = ["NONE", "PAPER", "SHEAR", "ROCK"]
ATTRIBUTES = ["hpMax", "luck", "phyAtk", "phyDef", "spAtk", "spDef"]


class Missing(KeyError):
    """A record lacks this field. The fault is already noted."""


class Block(dict):
    """A record as written, with its place in the file. It notes which of its fields somebody reads."""
    place = ""

    def __init__(self, *fields, **named):
        super().__init__(*fields, **named)
        self.read = set()

    def __missing__(self, key):
        fault(f"{self.place}: {key} is missing")
        raise Missing(key)

    def __getitem__(self, key):
        self.read.add(key)
        return super().__getitem__(key)

    def get(self, key, default=None):
        self.read.add(key)
        return super().get(key, default)

    def __iter__(self):  # whoever copies a record reads all of it
        self.read |= super().keys()
        return super().__iter__()

    def keys(self):
        self.read |= super().keys()
        return super().keys()

    def items(self):
        self.read |= super().keys()
        return super().items()


class _Loader(getattr(yaml, "CSafeLoader", yaml.SafeLoader)):
    pass


def _block(loader, node):
    block = Block()
    _blocks.setdefault(loader.name, []).append(block)
    yield block
    for key_node, value_node in node.value:
        key = loader.construct_object(key_node, deep=True)
        if key in block:
            fault(f"{loader.name} line {key_node.start_mark.line + 1}: {key} stands there twice")
        block[key] = loader.construct_object(value_node, deep=True)
    block.place = f"{loader.name} line {node.start_mark.line + 1}"


_Loader.add_constructor("tag:yaml.org,2002:map", _block)

faults = []
_blocks = {}  # by file
FOR_OTHERS = {"story"}  # for people
CHECKED_ELSEWHERE = ("moves", "shared", "waves/")  # what stands in the first two goes on to the packer as it is


def fault(text):
    faults.append(text)


def is_color(text):
    return re.fullmatch("#[0-9A-Fa-f]{6}", str(text))


def amount(name, value, place):
    """A price, a time or a strength."""
    if isinstance(value, (int, float)) and value >= 0:
        return value
    fault(f"{place}: {name} takes a number, and none below 0, not {value}")
    return 0


def find_unread():
    """A field that is read in no record of its file is misspelt, or there is no such thing to say."""
    for file, blocks in _blocks.items():
        if file.startswith(CHECKED_ELSEWHERE):
            continue
        known = FOR_OTHERS.union(*(block.read for block in blocks))
        for block in blocks:
            for key in dict.keys(block) - known:
                fault(f"{block.place}: nobody reads {key}")


def read(name):
    path = os.path.normpath(f"{FOLDER}/{name}.yaml")
    with open(path, encoding="utf-8") as file:
        loader = _Loader(file)
        loader.name = name.removeprefix("../") + ".yaml"
        try:
            return loader.get_single_data()
        except yaml.YAMLError as error:
            sys.exit(f"{path}: {error}")
        except UnicodeDecodeError:
            sys.exit(f"{path} is not saved as UTF-8")
        finally:
            loader.dispose()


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
