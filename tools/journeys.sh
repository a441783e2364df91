#!/usr/bin/env bash
# Prints "program journey" for every journey that fits the pattern. The monkey takes its own course.
#   tools/journeys.sh [PATTERN]
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."
for program in build/run/journeys/journeys_*; do
    [[ $program == *_monkey ]] || "$program" --gtest_list_tests | awk -v p="$program" '/^[^ ]/ { s = $1; next } { print p, s $1 }'
done | { grep -E -- "${1:-.}" || { echo "no journey fits ${1:-.}" >&2; exit 1; }; }
