"""Reads what designers write in content/tables, and collects what is wrong with it."""
import os
import sys

import yaml

FOLDER = "content/tables"
RARITIES = ["N", "N+", "R", "R+", "SR", "SSR", "UR"]
ELEMENTS = ["NONE", "PAPER", "SHEAR", "ROCK"]
ATTRIBUTES = ["hpMax", "luck", "phyAtk", "phyDef", "spAtk", "spDef"]


class Block(dict):
    """A record as written, with its place in the file."""
    place = ""

    def __missing__(self, key):
        fault(f"{self.place}: {key} is missing")
        raise KeyError(key)


class _Loader(getattr(yaml, "CSafeLoader", yaml.SafeLoader)):
    pass


def _block(loader, node):
    block = Block()
    yield block
    for key_node, value_node in node.value:
        key = loader.construct_object(key_node, deep=True)
        if key in block:
            fault(f"{loader.name} line {key_node.start_mark.line + 1}: {key} stands there twice")
        block[key] = loader.construct_object(value_node, deep=True)
    block.place = f"{loader.name} line {node.start_mark.line + 1}"


_Loader.add_constructor("tag:yaml.org,2002:map", _block)

faults = []


def fault(text):
    faults.append(text)


def read(name):
    path = os.path.join(FOLDER, name + ".yaml")
    with open(path, encoding="utf-8") as file:
        loader = _Loader(file)
        loader.name = name + ".yaml"
        try:
            return loader.get_single_data()
        except yaml.YAMLError as error:
            sys.exit(f"{path}: {error}")
        finally:
            loader.dispose()


class Table:
    """The records of one file by id; the first of a doubled id stays, the other is a fault."""

    def __init__(self, name, key, records, path):
        self.name, self.path, self.records = name, path, {}
        for record in records:
            if record[key] in self.records:
                fault(f"{record.place}: {key} {record[key]} is used by {self.records[record[key]].place} already")
            else:
                self.records[record[key]] = record

    def __iter__(self):
        return iter(self.records.values())

    def __getitem__(self, id):
        return self.records[id]

    def __contains__(self, id):
        return id in self.records

    def ref(self, id, place):
        """The path of a record inside the tables; a fault when there is none."""
        if id not in self.records:
            fault(f"{place}: there is no {self.name} {id}")
            return None
        return f"{self.path}/{id}"
