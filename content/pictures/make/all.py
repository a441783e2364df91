"""Draws every picture again: python3 content/pictures/make/all.py"""
import importlib

FAMILIES = [
    "account",
    "cards",
    "collectables",
    "emotes",
    "events",
    "flags",
    "giftboxes",
    "glyphs",
    "hostess",
    "icons",
    "interface",
    "matches",
    "people",
    "photos",
    "prizes",
    "ranks",
    "store",
    "table",
    "toys",
    "trophies",
]

for family in FAMILIES:
    importlib.import_module(family).draw()
for script in ("clubs", "menu", "season_pass", "seasons"):  # these draw as they are read
    importlib.import_module(script)
