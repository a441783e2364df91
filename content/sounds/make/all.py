"""Makes every sound again (about two minutes): /usr/bin/python3 content/sounds/make/all.py"""
import effects
import music
import voice

for family in (effects, voice, music):
    family.draw()
