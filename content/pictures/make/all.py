"""Draws every picture again: python3 content/pictures/make/all.py"""
import cards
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

for family in (cards, interface, glyphs, icons, table, hostess, people, photos, flags, prizes, ranks):
    family.draw()
