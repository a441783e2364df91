"""What is too large or too much for the screens and travels in bundles: the photographs of invented opponents and a board.

They go to content/assets, from where the build packs them.
"""
import random

from people import (BLACK_HAIR, BROWN, DEEP, FAIR, GLASSES, GOLDEN, TAN, afro, beard, body, brows, curls, face, fringe, long_back,
                    middle, short, side)
from sketch import GOLD, WHITE, at, circle, clipped, darker, fade, group, lighter, line, mix, path, rect, save
from table import TOP, Room, top

BUNDLES = "../assets/AssetBundleAssets"
SIZE = 512

# Skin, and the hair that goes with it.
LOOKS = [(FAIR, ("#6B4128", "#E6AE4C", "#C4603A", "#A9772B", "#4A3226")), (TAN, ("#3B2A22", "#5A3520", BLACK_HAIR)), (GOLDEN, (BLACK_HAIR, "#3B2A22")),
         (BROWN, ("#2B1D19", "#33211C")), (DEEP, ("#231A18", "#1E1412"))]
CLOTHES = ["#3E5C86", "#C4523F", "#4E7D4A", "#7A4AA0", "#2F8C8C", "#E2B04A", "#2F3A4C", "#B5533F", "#F1E3C8", "#8A9BA8"]
# The light behind the person: sky and ground, and the colour of the blurred spots.
PLACES = [("#9CCBEA", "#7FAE6B", "#DCEFC8"), ("#F3C58E", "#B5694A", "#FFE9BE"), ("#5C6E91", "#2E3850", "#FFD27A"), ("#D9CDBD", "#A08C78", "#FFFFFF"),
          ("#BFE3E8", "#4F9AAE", "#F4FFFF"), ("#8FB58A", "#3F6B4A", "#E9F6B8"), ("#E6B8C4", "#93607A", "#FFE6EE")]

WOMEN = [
    lambda hair: (long_back(hair), side(hair)),
    lambda hair: (long_back(hair, 180), fringe(hair)),
    lambda hair: (long_back(hair, 224), middle(hair)),
    lambda hair: (afro(hair), line("M84 92Q128 62 172 92", GOLD, 12)),
    lambda hair: (circle(128, 38, 28, hair), path("M82 112C74 56 104 44 128 44C152 44 182 56 174 112Q166 80 128 72Q90 80 82 112Z", hair)),
    lambda hair: (curls(hair, ((76, 84, 24), (180, 84, 24), (66, 116, 24), (190, 116, 24), (70, 148, 24), (186, 148, 24), (128, 56, 34))),
                  curls(hair, ((96, 70, 19), (120, 60, 20), (146, 62, 19), (166, 78, 15), (86, 90, 12)))),
]
CAP = "M78 90C76 46 108 36 132 38C162 40 180 58 178 90Z", "M74 92C96 78 160 78 200 92C204 102 196 104 186 102C150 92 110 92 82 98Q72 98 74 92Z"
MEN = [
    lambda hair: ("", short(hair)),
    lambda hair: ("", side(hair)),
    lambda hair: ("", path("M82 106C74 58 104 44 128 44C152 44 182 58 174 106Q168 84 152 78H104Q88 84 82 106Z", hair)),
    lambda hair: ("", path(CAP[0], "#3E86CF") + path(CAP[1], "#2A629D")),
    lambda hair: ("", fringe(hair)),
    lambda hair: ("", ""),
]


def place(dice, number):
    """Somewhere out of focus."""
    sky, ground, spot = PLACES[number % len(PLACES)]
    horizon = dice.uniform(0.45, 0.75)
    spots = "".join(circle(dice.randint(0, 256), dice.randint(0, 230), dice.randint(8, 26), spot, opacity=dice.choice((0.12, 0.2, 0.3))) for _ in range(11))
    stops = [(0, lighter(sky, 0.2)), (horizon - 0.08, sky), (horizon + 0.08, ground), (1, darker(ground, 0.1))]
    return fade("place", stops) + rect(0, 0, 256, 256, 0, "url(#place)") + spots


def person(dice, number, woman):
    skin, colours = LOOKS[(number * 2 + woman) % len(LOOKS)]
    hair = dice.choice(colours)
    styles = WOMEN if woman else MEN
    behind, before = styles[number % len(styles)](hair)
    cloth = CLOTHES[(number * 3 + woman) % len(CLOTHES)]
    collar = dice.choice(("vee", "round", "scarf") if woman else ("shirt", "round", "hood", "tie"))
    grin = dice.random() < 0.5
    mouth = mix(skin, "#B93A44", 0.75) if woman else None
    parts = behind + body(skin, cloth, collar) + face(skin, bool(woman), mouth, grin) + brows(darker(hair, 0.2), 0 if woman else 1)
    if not woman and (before == "" or dice.random() < 0.3):  # a bald one always has a beard
        parts += beard(hair) + line("M114 150Q128 160 142 150", mix(skin, "#8C2A2A", 0.5), 5)
    parts += before
    if number % 4 == 3:
        parts += GLASSES[dice.choice("1234")]()
    return parts


def photo(number, woman):
    """Nobody stands exactly in the middle of a snapshot, or quite upright."""
    dice = random.Random(number * 2 + woman)
    zoom = dice.uniform(0.98, 1.2)
    shift = dice.uniform(-10, 10)
    figure = at(128 + shift, 262, at(-128, -256, person(dice, number, woman)), scale=zoom, turn=dice.uniform(-5, 5))
    light = fade("light", [(0, WHITE, 0.22), (0.5, WHITE, 0), (1, "#2A1408", 0.25)], x2=1)
    return group(clipped("picture", rect(0, 0, 256, 256), place(dice, number), figure, light, rect(0, 0, 256, 256, 0, "url(#light)")), transform=f"scale({SIZE // 256})")


def draw():
    for folder, name, count in (("Male", "man", 27), ("Female", "woman", 16)):
        for number in range(1, count + 1):
            save(f"{BUNDLES}/FakeProfilePictures/{folder}/Avatar_photo_{name}_{number:03}", SIZE, SIZE, photo(number, name == "woman"))
    save(f"{BUNDLES}/Boards/Board_010", *TOP, top(Room("#4A3A33", "#31456E", "#2E3850", "carpet", ornament="fan"), 10))


if __name__ == "__main__":
    draw()
