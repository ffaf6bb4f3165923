#!/usr/bin/env bash
# players_folder.sh PROGRAM PACKS: players have these two and nothing of content/. They must get to the login page.
set -euo pipefail
program=$(realpath "$1") packs=$(realpath "$2")
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"
seconds=8
XDG_DATA_HOME=$folder "$program" --packs "$packs" --pictures pictures --frames $((60 * seconds)) >/dev/null
if grep -E '^(warning|error): ' tarvex/log.txt; then exit 1; fi
# A page without its look or its texts is a nearly empty picture.
page=pictures/$(printf %04d $((seconds - 1))).png
[ "$(stat -c %s "$page")" -gt 100000 ] || { echo "The login page is not seen"; exit 1; }
