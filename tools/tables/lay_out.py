#!/usr/bin/env python3
"""Lays the tables out: content/tables in, build/made/StaticTables.yaml, the texts and the skills beside it out.

Says what is wrong with file, line and record, and then makes nothing."""
import sys

import moves
import nodes
import progress
import road
import roster
import waves
from source import faults


def lay_out(root):
    # The road first, because cards of units and pilots say whether their shards are won there.
    road.lay_out(root)
    road.lay_out_fronts(root)
    road.lay_out_items(root)
    progress.lay_out(root)
    roster.lay_out_pilot_skills(root)
    roster.lay_out(root)
    for stage, place in roster.quest_stages:
        road.stage_ref(stage, place)
    waves.lay_out()


def main():
    root = nodes.Node("StaticTables")
    try:
        lay_out(root)
    except Exception:
        if not faults:  # no fault in the tables, so it is an error of this program
            raise
    for fault in dict.fromkeys(faults):
        print(fault, file=sys.stderr)
    if faults:
        return 1
    folder = sys.argv[1] if len(sys.argv) > 1 else "build/made"
    nodes.write(root, folder)
    moves.write(folder)
    waves.write(folder)
    return 0


sys.exit(main())
