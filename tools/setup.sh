#!/usr/bin/env bash
# Brings a Debian machine to where the game builds, and configures the build folder given as $1 with the preset $2, unless
# somebody has done so. A new one compiles sources together, see cmake/together.cmake.
set -euo pipefail
CDPATH='' cd "$(dirname "$0")/.."

missing=()
while read -r -a names; do # the first of a line is installed unless one of them is there
    [[ $(dpkg-query -W -f='${Status}\n' "${names[@]}" 2>/dev/null) == *'ok installed'* ]] || missing+=("${names[0]}")
done < tools/packages.txt
if [ ${#missing[@]} -gt 0 ]; then
    echo "Installing: ${missing[*]}"
    run=()
    [ "$(id -u)" = 0 ] || run=(sudo)
    # Some other source of packages that can't be read, as an old CD, is no reason to stop; the system's own updates are waited for.
    "${run[@]}" sh -c "apt-get update -q; DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends \
        -o DPkg::Lock::Timeout=600 ${missing[*]}" ||
        { echo "Not installed. Root can do it: apt-get install --no-install-recommends ${missing[*]}" >&2; exit 1; }
fi

[ $# -eq 0 ] && exit 0
if [ ! -w . ] || [ -n "$(find build ! -writable -print -quit 2>/dev/null)" ]; then
    echo "You may not write here. If that comes of \`sudo ./play\`, take it back: sudo chown -R $(id -un) ${PWD@Q}" >&2
    exit 1
fi
# A build folder is of no use any more when the whole tree was moved or copied.
[ -f "$1/build.ninja" ] && [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$1/CMakeCache.txt")" -ef . ] ||
    cmake --fresh --preset "$2" -B "$1" -DTOGETHER=ON >/dev/null
