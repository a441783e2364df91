#!/usr/bin/env python3
"""Chooses a way to every screen for somebody in a hurry, and one for each gesture.

    hasty_runs.py CONTENTS SEED [PATTERN] <JOURNEYS    lines "program journey", as tools/journeys.sh prints them

CONTENTS is an album's contents.txt. Prints lines "program journey touch:gesture:frames screen" for KIVO_IMPATIENT. The
seed decides between several ways to a screen, and how soon the gesture comes.
"""
import pathlib
import random
import re
import sys

contents, seed, pattern = sys.argv[1], int(sys.argv[2]), sys.argv[3] if len(sys.argv) > 3 else "."
header = pathlib.Path(__file__).parent.parent / "tests/play/player/Impatience.h"
gestures = re.search(r"KIVO_ENUM\(Gesture, ([^)]+)\)", header.read_text()).group(1).split(", ")
programs = {line.split()[1]: line.split()[0] for line in sys.stdin if "journeys_console" not in line}  # testers are patient
ways = {}
for line in open(contents):
    screen, journey, touch = re.split(": | ", line.strip())
    screen = re.sub("_.*", "", screen)  # one way to a dialog is enough, however often it is photographed
    if journey in programs and touch.isdigit() and int(touch) > 0 and not screen.startswith("failed"):
        ways.setdefault(screen, set()).add((journey, int(touch)))

chance = random.Random(seed)
moments = [0, 1, 3, 6, 12, 25]  # frames after the touch
made = set()
for screen in sorted(ways):
    # Long ways cost time and rarely show more.
    near = sorted(ways[screen], key=lambda way: (way[1], way[0]))[:6]
    for gesture in gestures:
        journey, touch = chance.choice(near)
        order = f"{touch}:{gesture}:{chance.choice(moments)}"
        if re.search(pattern, f"{screen} {journey} {gesture}") and (journey, touch, gesture) not in made:
            made.add((journey, touch, gesture))
            print(programs[journey], journey, order, screen)
