#!/usr/bin/env python3
"""Of the lines "program journey" on the input, prints few that together meet every screen of an album's contents.txt."""
import collections
import re
import sys

screens = collections.defaultdict(set)
for line in open(sys.argv[1]):
    screen, journey, _ = re.split(": | ", line.strip())
    screens[journey].add(screen)

lines = {line.split()[1]: line for line in sys.stdin}
unmet = set().union(*(screens[journey] for journey in lines))
while unmet:
    best = max(lines, key=lambda journey: (len(screens[journey] & unmet), -len(screens[journey])))
    unmet -= screens[best]
    print(lines[best], end="")
