#!/usr/bin/env bash
# Plays the journeys of journeys.txt and prints what tests/play/player/Openings.h measures in them. The list is that of
# tools/fewest_journeys.py for an album of all of them.
cd "$(dirname "$0")/../../.."
KIVO_OPENINGS=$(mktemp) LP_NUM_THREADS=1
export KIVO_OPENINGS LP_NUM_THREADS
result=0
# A filter that fits no journey ends well, too.
xargs -L 1 -P $(($(nproc) / 2)) bash -c '
    output=$("build/run/journeys/$0" --gtest_filter="$1" 2>&1) && grep -q "PASSED.* 1 test" <<<"$output" ||
        { echo "$0 $1 fails" >&2; exit 1; }' <tests/bench/menu/journeys.txt || result=1
cat "$KIVO_OPENINGS"
rm "$KIVO_OPENINGS"
exit $result
