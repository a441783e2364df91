#!/usr/bin/env bash
# Plays the journeys of journeys.txt and prints what tests/play/player/Openings.h measures in them. The list is that of
# tools/fewest_journeys.py for an album of all of them. A journey that fails, or that there is none of, would look like
# a quick one: it is named, and the measurement fails.
cd "$(dirname "$(readlink -f "$0")")/../../.."
KIVO_OPENINGS=$(mktemp) LP_NUM_THREADS=1 result=0
export KIVO_OPENINGS LP_NUM_THREADS
xargs -L 1 -P $((($(nproc) + 1) / 2)) bash -c '
    "build/run/journeys/$0" --gtest_filter="$1" >/dev/null 2>&1 || { echo "$1 has failed" >&2; exit 1; }' \
    <tests/bench/menu/journeys.txt || result=1
cat "$KIVO_OPENINGS"
rm "$KIVO_OPENINGS"
exit $result
