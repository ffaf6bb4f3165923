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
from source import find_unread, is_right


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
    find_unread("content/tables/", but=("content/tables/moves", "content/tables/shared"))  # these go on to the packer as they are


def main():
    root = nodes.Node("StaticTables")
    if not is_right(lambda: lay_out(root)):
        return 1
    folder = sys.argv[1] if len(sys.argv) > 1 else "build/made"
    nodes.write(root, folder)
    moves.write(folder)
    waves.write(folder)
    return 0


sys.exit(main())
