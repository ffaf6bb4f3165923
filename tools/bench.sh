#!/usr/bin/env bash
# Runs the benchmarks whose names match $1 and prints each measure as a ratio to its limit from the same run. Both are
# medians of short runs in mixed order, so that a busy machine disturbs both alike.
set -euo pipefail
CDPATH='' cd "$(dirname "$0")/.."
tools/setup.sh build/release release
cmake --build build/release --target benchmarks -- --quiet >&2
build/release/benchmarks --benchmark_filter="${1:-.}" --benchmark_format=csv --benchmark_min_time=0.03 \
    --benchmark_repetitions=9 --benchmark_enable_random_interleaving=true 2>/dev/null |
awk -F, '$9 == "true" { gsub(/"/, ""); print $1 " failed: " $10 }
     $1 ~ /_median"$/ { gsub(/"/, ""); sub(/_median$/, "", $1); sub(/\/iterations:[0-9]+/, "", $1)
               spent = sub(/\/(real|manual)_time$/, "", $1) ? $3 : $4 # waiting counts only where it was asked for
               label[$1] = $8; time[$1] = spent * ($5 == "ms" ? 1e6 : $5 == "us" ? 1e3 : 1); order[++n] = $1 }
     END { for (i = 1; i <= n; ++i) { name = order[i]; limit = name; if (sub(/_Limit/, "", limit)) continue
               limit = name; if (!sub(/\//, "_Limit/", limit)) limit = name "_Limit"
               if (limit in time) printf "%-40s %12.0f ns   %6.2f times its limit\n", name, time[name], time[name] / time[limit]
               else printf "%-40s %12.0f ns   %s\n", name, time[name], label[name] } }' | sort -u
