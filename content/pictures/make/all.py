"""Draws every picture again: python3 content/pictures/make/all.py"""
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
import store
import table
import toys

for family in (cards, interface, glyphs, icons, table, hostess, people, photos, flags, prizes, ranks):
for family in (cards, toys, events, interface, glyphs, icons, table, hostess, people, photos, flags, prizes):
for family in (cards, interface, glyphs, icons, table, hostess, people, photos, flags, prizes, store, ranks):
    family.draw()
