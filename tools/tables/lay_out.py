#!/usr/bin/env python3
"""Lays the tables out: content/tables in, build/made/StaticTables.yaml, the texts and the skills beside it out.

Says what is wrong with file, line and record, and then makes nothing."""
import sys
import traceback

import moves
import nodes
import progress
import road
import roster
import waves
from source import fault, faults, find_unread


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
    find_unread()


def where(error):
    """The record that was being laid out, and the line of this program."""
    place = None
    for frame, line in traceback.walk_tb(error.__traceback__):
        for known in (getattr(frame.f_locals.get("record"), "place", None), frame.f_locals.get("place")):
            place = known if " line " in str(known) else place
    return place, f"{frame.f_code.co_filename.rpartition('/')[2]} line {line}"


def main():
    root = nodes.Node("StaticTables")
    try:
        lay_out(root)
    except Exception as error:
        if not faults:  # a text where a number belongs, a list that is too short
            place, program = where(error)
            if not place:  # not in the tables, so it is an error of this program
                raise
            fault(f"{place}: something there is written otherwise than in its neighbours ({error}; {program})")
    for told in dict.fromkeys(faults):
        print(told, file=sys.stderr)
    if faults:
        return 1
    folder = sys.argv[1] if len(sys.argv) > 1 else "build/made"
    nodes.write(root, folder)
    moves.write(folder)
    waves.write(folder)
    return 0


sys.exit(main())
