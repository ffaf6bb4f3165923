#!/usr/bin/env bash
# Formats all code, as .clang-format says. With --check it only tells what differs.
set -euo pipefail
CDPATH='' cd "$(dirname "$0")/.."
options=(-i)
if [ "${1-}" = --check ]; then
    options=(--dry-run -Werror)
    clang-format --version | grep -q 'version 14\.' || exit 77 # others than Debian 12's lay some things out differently
fi
find src tests tools bench \( -name '*.h' -o -name '*.cpp' \) -print0 |
    xargs -0 -n 20 -P "$(nproc)" clang-format "${options[@]}"
