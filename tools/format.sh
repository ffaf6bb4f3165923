#!/usr/bin/env bash
# Formats all code, as .clang-format says. With --check it only tells what differs.
set -euo pipefail
cd "$(dirname "$0")/.."
options=(-i)
[ "${1-}" != --check ] || options=(--dry-run -Werror)
find src tests tools bench \( -name '*.h' -o -name '*.cpp' \) -print0 |
    xargs -0 -n 20 -P "$(nproc)" clang-format "${options[@]}"
