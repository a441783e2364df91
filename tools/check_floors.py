"""Fails when a file includes one that stands above it in the house.

    check_floors.py ROOT FOLDER…    the folders of game/, from the ground up
"""
import pathlib
import re
import sys

root = pathlib.Path(sys.argv[1])
floors = ["engine/", "protocol/"] + [f"game/{folder}/" for folder in sys.argv[2:]]


def height(path):
    return next((i for i, floor in enumerate(floors) if path.startswith(floor)), len(floors))


faults = []
for file in (file for top in ("engine", "protocol", "game") for file in (root / top).rglob("*")):
    if file.suffix not in (".h", ".cpp", ".inl"):
        continue
    path = str(file.relative_to(root))
    if height(path) == len(floors):
        faults.append(f"{path}: error: its folder is not in game/CMakeLists.txt")
    for used in re.findall(r'^#include "([^"]+)"', file.read_text(), re.M):
        if height(used) > height(path):
            faults.append(f"{path}: error: includes {used}, which stands above it")
sys.exit("\n".join(faults) or None)
