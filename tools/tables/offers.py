#!/usr/bin/env python3
"""Looks through what the servers offer, content/server/offers.yaml, for goods that do not exist and rows that do not fit their columns.

The servers themselves tell what is wrong with a season, when they start."""
import re
import sys

from catalogue import NAMED, PLAIN, items, offers, one_of, units
from nodes import is_text
from source import Block, amount, fault, is_right


def check_all():
    for name in ("prizes", "calendar"):
        check_rows(["ResourceType", "ResourceId", "Qty"], offers[name], f"content/server/offers.yaml: {name}")
    for machine in offers["machines"]:
        units.ref(machine, "content/server/offers.yaml: machines")
    for part in offers.values():
        if isinstance(part, Block):
            check(part)


def check(part):
    if not part.keys() & {"columns", "rows", "steps"}:
        check_values(part, part.place)
    elif "steps" in part:  # the last three columns are for their prizes, which the server adds
        check_rows(part["columns"].split()[:-3], [re.sub(r" x\d+$", "", str(step)) for step in part["steps"]], part.place)
    else:
        check_rows(part["columns"].split(), part["rows"], part.place)


def check_rows(columns, rows, place):
    for row in rows:
        row = row["row"] if isinstance(row, Block) else row  # with a season of its own
        parts = row if isinstance(row, list) else [row]  # a pair among them is a text
        cells = [cell for part in parts for cell in ([part] if isinstance(part, list) else str(part).split(" "))]
        named = f"{place}: \"{parts[0]}\""
        if len(cells) == len(columns):
            check_values({name: int(cell) if str(cell).lstrip("-").isdigit() else cell for name, cell in zip(columns, cells)}, named)
        else:
            fault(f"{named} has {len(cells)} cells for {len(columns)} columns: {' '.join(columns)}")


def check_values(named, place):
    """Those of a row, or of a part without rows."""
    kind = named.get("ResourceType")
    if kind and one_of(kind, [*PLAIN, *NAMED], place, "reward") in NAMED and named["ResourceId"] != "<machine>":
        NAMED[kind].ref(named["ResourceId"], place)
    for name, value in named.items():
        if isinstance(value, Block):
            check(value)
        elif isinstance(value, list):
            is_text(value, place)
        elif name.endswith("ItemId") and value:
            items.ref(value, place)
        elif "Cost" in name or name == "Qty":
            amount(name, value, place)


sys.exit(not is_right(check_all))
