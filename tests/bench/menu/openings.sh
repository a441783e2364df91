#!/usr/bin/env bash
# Plays the journeys of journeys.txt and prints what tests/play/player/Openings.h measures in them. The list is that of
# tools/fewest_journeys.py for an album of all of them.
cd "$(dirname "$0")/../../.."
KIVO_OPENINGS=$(mktemp) LP_NUM_THREADS=1
export KIVO_OPENINGS LP_NUM_THREADS
xargs -L 1 -P $(($(nproc) / 2)) bash -c '"build/run/journeys/$0" --gtest_filter="$1" >/dev/null 2>&1 || true' \
    <tests/bench/menu/journeys.txt
cat "$KIVO_OPENINGS"
rm "$KIVO_OPENINGS"
