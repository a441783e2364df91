"""Draws every picture again: python3 content/pictures/make/all.py"""
import importlib

FAMILIES = [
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
import account
import cards
import events
import flags
import glyphs
import hostess
import icons
import interface
import people
import photos
import prizes
import ranks
import table
import toys

for family in (cards, interface, glyphs, icons, table, hostess, people, photos, flags, prizes, ranks):
for family in (cards, toys, events, interface, glyphs, icons, table, hostess, people, photos, flags, prizes):
for family in (account, cards, interface, glyphs, icons, table, hostess, people, photos, flags, prizes, ranks):
    family.draw()
