#!/usr/bin/env python3
"""Looks through what the servers offer, content/server/offers.yaml, for goods that do not exist and rows that do not fit their columns."""
import sys

from catalogue import NAMED, PLAIN, items, one_of
from source import Block, Missing, fault, faults, read


def cells(row):
    """A row is a text, or a list of texts and of pairs in both languages."""
    return [cell for part in (row if isinstance(row, list) else [row]) for cell in ([part] if isinstance(part, list) else str(part).split())]


def check_goods(kind, id, place):
    if one_of(kind, [*PLAIN, *NAMED], place, "reward") in NAMED and id != "<machine>":
        NAMED[kind].ref(int(id) if id.isdigit() else id, place)


def check_table(table):
    columns, rows = table["columns"].split(), []
    for row in table["rows"] if "steps" not in table else ():
        if isinstance(row, Block):  # with a season of its own
            check(row)
        rows.append(row["row"] if isinstance(row, Block) else row)
    for row in rows + [f"{step} CASH 0 0" for step in table.get("steps", ())]:  # the server adds the prizes of steps
        known, place = cells(row), f"{table.place}: \"{row[0] if isinstance(row, list) else row}\""
        if len(known) != len(columns):
            fault(f"{place} has {len(known)} cells for {len(columns)} columns: {' '.join(columns)}")
            continue
        named = dict(zip(columns, known))
        if "ResourceType" in named:
            check_goods(named["ResourceType"], named["ResourceId"], place)
        for name, value in named.items():
            if ("Cost" in name or name == "Qty") and not str(value).isdigit():
                fault(f"{place}: {name} takes a number, and none below 0, not {value}")
            elif name.endswith("ItemId") and value != "0":
                items.ref(int(value) if value.isdigit() else value, place)


def check(part):
    if "season" in part:
        one_of(part["season"], offers["seasons"], part.place, "season")
    if part.keys() & {"columns", "rows", "steps"}:
        check_table(part)
        return
    for one in part.values():
        if isinstance(one, Block):
            check(one)


offers = read("../server/offers")
try:
    check(offers)
    for name in ("prizes", "calendar"):
        gifts = Block(columns="ResourceType ResourceId Qty", rows=offers[name])
        gifts.place = f"{offers.place}, {name}"
        check_table(gifts)
except Missing:
    pass  # noted
for told in dict.fromkeys(faults):
    print(told, file=sys.stderr)
sys.exit(bool(faults))
