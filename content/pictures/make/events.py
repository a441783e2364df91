"""Live events: for each a sign, and a banner in its own colours that heads its dialog."""
import random

from icons import VIOLET, coin, soft
from signs import suit
from sketch import (BLUE, BLUE_DARK, CREAM, GOLD, GOLD_DARK, GOLD_LIGHT, GREEN, GREEN_DARK, INK, RED, RED_DARK, WHITE, WOOD, WOOD_DARK, WOOD_LIGHT,
                    at, circle, clipped, darker, ellipse, glow, lighter, line, path, polar, rect, save, star)
from toys import WHEELS, rays, ring, small_wheel

# Signs are drawn round (0, 0) and about 140 across.


def heart():
    return suit("Hearts", 0, 6, 128, "#A82445") + suit("Hearts", 0, 0, 128, "#EE5577") + line("M-44 -22Q-42 -42 -24 -44", WHITE, 9, opacity=0.6)


def cane():
    d = "M-30 -16V-26A31 31 0 0 1 32 -26V60"
    return at(0, 0, at(0, 5, line(d, RED_DARK, 28)), line(d, WHITE, 28), path(d, stroke=RED, stroke_width=28, stroke_dasharray="15 15"), soft("M32 14L8 2V28ZM32 14L56 2V28Z", GREEN, 6), circle(32, 14, 8, GREEN_DARK), turn=14)


def egg():
    d = "M0 -68C34 -68 54 -10 54 18A54 50 0 0 1 -54 18C-54 -10 -34 -68 0 -68Z"
    return at(0, 5, path(d, "#3C8FA8")) + clipped("egg", path(d), path(d, "#7FD3E6"), line("M-60 6l15 -14l15 14l15 -14l15 14l15 -14l15 14l15 -14l15 14", "#FFE27A", 14), line("M-60 36Q0 56 60 36", "#F48FB1", 14), *(circle(x, -34, 6, WHITE) for x in (-22, 0, 22)))


def die(colour, pips):
    return rect(-40, -35, 80, 80, 17, darker(colour, 0.3)) + rect(-40, -40, 80, 78, 17, colour) + "".join(circle(x * 20, y * 20 - 1, 7.5, INK if colour == WHITE else WHITE) for x, y in pips)


def dice():
    return at(-24, -20, die(RED, ((-1, -1), (0, 0), (1, 1))), turn=-18) + at(24, 22, die(WHITE, ((-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1))), turn=14)


def seven():
    d = "M-44 -54H48V-32Q12 8 8 58H-26Q-20 8 12 -26H-44Z"
    return at(0, 5, soft(d, GOLD_DARK, 22)) + soft(d, GOLD, 22) + soft(d, RED, 6)


def blast():
    return soft(star(0, 4, 68, 44, 10), RED_DARK, 5) + soft(star(0, 0, 68, 44, 10), "#F2793A", 5) + path(star(0, 0, 50, 34, 10), GOLD) + soft("M-6 -28L-28 4H-14L-18 28L4 -6H-10ZM22 -28L0 4H14L10 28L32 -6H18Z", WHITE, 3)


def pumpkin():
    return (line("M0 -38Q0 -56 12 -62", GREEN_DARK, 13) + ellipse(0, 14, 68, 52, "#B8561A") + "".join(ellipse(x, 9, 34, 50, c) for x, c in ((-33, "#E97A22"), (33, "#E97A22"), (0, "#FF9833")))
            + soft("M-38 2L-24 -18L-12 2ZM38 2L24 -18L12 2ZM-38 20L-20 28L-10 20L0 30L10 20L20 28L38 20Q24 48 0 46Q-24 48 -38 20Z", INK, 3))


def tag():
    d = "M-64 0L-30 -40H60V40H-30Z"
    return at(0, 0, at(0, 5, soft(d, GOLD_DARK, 12)), soft(d, GOLD, 12), circle(-40, 0, 8, INK), ring(0, -14, 9, 7, INK), ring(36, 14, 9, 7, INK), line("M34 -22L2 22", INK, 7), turn=-24)


def flake():
    return "".join(at(0, 0, line("M0 0V-62M-15 -50L0 -36L15 -50", WHITE, 9), turn=i * 60) for i in range(6)) + circle(0, 0, 13, WHITE)


def tree():
    return (rect(-10, 44, 20, 24, 4, WOOD) + "".join(soft(f"M0 {y - 44}L{w} {y + 4}H{-w}Z", GREEN_DARK, 8) + soft(f"M0 {y - 44}L{w - 2} {y - 2}H{2 - w}Z", GREEN, 8) for y, w in ((44, 54), (16, 42), (-10, 28)))
            + "".join(circle(x, y, 6, c) for x, y, c in ((-26, 34, RED), (20, 32, GOLD), (10, 4, RED), (-12, -16, GOLD))) + soft(star(0, -56, 15, 7), GOLD, 3))


def mystery():
    return circle(0, 5, 64, darker(VIOLET, 0.4)) + circle(0, 0, 64, VIOLET) + ring(0, 0, 55, 5, GOLD) + line("M-20 -18C-20 -44 22 -44 22 -18C22 -2 0 -4 0 14", WHITE, 14) + circle(0, 37, 8.5, WHITE)


def flame():
    d = "M4 -68C10 -36 52 -20 52 18A52 48 0 0 1 -52 18C-52 -4 -42 -18 -32 -30C-28 -20 -24 -14 -18 -12C-20 -36 -12 -54 4 -68Z"
    return at(0, 4, path(d, RED_DARK)) + path(d, "#F0602F") + at(0, 24, path(d, GOLD), scale=0.62) + at(0, 42, path(d, "#FFF3C0"), scale=0.3)


def card(name, colour):
    return rect(-34, -46, 68, 98, 9, "#C9B48F") + rect(-34, -48, 68, 96, 9, WHITE) + suit(name, 0, 0, 44, colour)


def hand():
    return at(-32, 6, card("Clubs", INK), turn=-22) + at(0, -4, card("Diamonds", RED)) + at(32, 6, card("Spades", INK), turn=22)


def brawl():
    return (at(-26, 16, card("Spades", INK), turn=-20) + at(26, 16, card("Hearts", RED), turn=20)
            + soft("M-32 -26L-38 -60L-16 -44L0 -66L16 -44L38 -60L32 -26Z", GOLD, 6) + rect(-35, -30, 70, 10, 5, GOLD_DARK))


def peace():
    return circle(0, 5, 66, "#B0487F") + circle(0, 0, 66, "#F48FB1") + ring(0, 0, 48, 11, WHITE) + line("M0 -48V48M0 4L-33 35M0 4L33 35", WHITE, 11)


def key():
    shape = lambda c: ring(-34, 0, 22, 15, c) + line("M-10 0H58M34 0V22M54 0V26", c, 15)
    return at(0, 0, at(-3, 4, shape(GOLD_DARK)), shape(GOLD), turn=-40)


def wheel(name):
    return lambda: at(-72, -74, small_wheel(WHEELS[name]), scale=0.9)


def ticket():
    return at(0, 0, rect(-64, -40, 128, 88, 12, darker(GREEN_DARK)), rect(-64, -44, 128, 86, 12, GREEN), *(rect(x, -30, 34, 58, 7, "#CDD5DE") for x in (-17, 21)), rect(-55, -30, 34, 58, 7, CREAM), coin(-38, -2, 14), coin(34, 32, 24), turn=-12)


def gem():
    return soft("M-34 -44H34L62 -10L0 58L-62 -10Z", BLUE_DARK, 8) + path("M-34 -44H34L62 -10L0 54L-62 -10Z", "#5FB4F2") + path("M-24 -10H24L0 54ZM-34 -44L-24 -10H-62ZM34 -44L62 -10H24ZM0 -44L24 -10H-24Z", WHITE, opacity=0.35)


def sparkle():
    return path(star(0, 0, 60, 14, 4), WHITE)


# The event's sign, its colour, and what drifts through its banner.
THEMES = {
    "Hearts": (heart, "#C93A6B", heart), "CandyCane": (cane, "#2E7D5B", flake), "Eggs": (egg, "#5DA84E", egg),
    "DiceMadness": (dice, "#2F6FBF", sparkle), "LuckySeven": (seven, "#1F6B4A", sparkle), "DoubleBlast": (blast, "#5B3AA0", sparkle),
    "Spinomania": (wheel("2"), "#B5352F", sparkle), "Halloween": (pumpkin, "#43266E", pumpkin), "BlackFriday": (tag, "#2B2B33", tag),
    "Christmas": (tree, "#A82D35", flake), "Frenzy": (dice, "#D9691F", sparkle), "Spinsanity": (wheel("5"), "#1F7A8C", sparkle),
    "Mystery": (mystery, "#2E2566", sparkle), "WildSpins": (wheel("3"), "#3F7D2C", sparkle), "Treasure": (gem, "#1D4F86", gem),
    "Fire": (flame, "#7E1F1F", flame), "Scratch": (ticket, "#23826B", sparkle), "Brawl": (brawl, "#27508C", sparkle),
    "Peace": (peace, "#7A4BB0", peace), "HotBoard": (flame, "#B93A1E", flame), "JustGin": (hand, "#17605A", sparkle),
    "Winter": (key, "#27508C", flake), "Welcome": (lambda: coin(0, -3, 62), "#2F8548", sparkle),
}


def banner(sign, colour, drift, seed):
    chance = random.Random(seed)
    drifting = [at(40 + i * 62 + chance.randint(-14, 14), chance.randint(15, 205), drift(), scale=chance.uniform(0.14, 0.36), turn=chance.randint(-30, 30), opacity=0.2) for i in range(22)]
    shape = path("M0 220V36Q0 0 36 0H1324Q1360 0 1360 36V220Z")
    return (glow("sky", [(0, lighter(colour, 0.2)), (1, darker(colour, 0.28))], cy=0.9, r=0.75)
            + clipped("banner", shape, rect(0, 0, 1360, 220, 0, "url(#sky)"), rays(680, 300, 900, 22, WHITE, opacity=0.05), *drifting, rect(0, 208, 1360, 12, 0, GOLD_DARK), rect(0, 206, 1360, 8, 0, GOLD))
            + at(130, 104, sign(), scale=1.15, turn=-8) + at(1200, 112, sign(), scale=0.9, turn=10))


def door(colour, opened):
    frame = path("M4 196V78A76 74 0 0 1 156 78V196Z", darker(WOOD_DARK, 0.3))
    opening = "M15 196V80A65 65 0 0 1 145 80V196Z"
    snow = path("M4 62C10 -16 150 -16 156 62C146 66 142 44 128 42C118 26 106 34 96 24C82 30 72 18 60 28C46 26 42 42 30 42C20 48 16 68 4 62Z", WHITE)
    if opened:
        return glow("warm", [(0, "#FFF3C0"), (1, GOLD_DARK)], cy=0.6, r=0.7) + frame + path(opening, "url(#warm)") + path("M15 196V80Q18 56 40 50V184Z", colour) + line("M62 122L84 144L124 92", GREEN_DARK, 14) + snow
    planks = "".join(line(f"M{x} 20V196", darker(colour, 0.25), 3) for x in (47, 80, 113))
    return frame + clipped("door", path(opening), path(opening, colour), planks) + circle(80, 88, 37, darker(colour, 0.35)) + circle(80, 86, 34, CREAM) + snow


def draw():
    for seed, (name, (sign, colour, drift)) in enumerate(THEMES.items()):
        save(f"Events/Banner_{name}", 1360, 220, banner(sign, colour, drift, seed))
        save(f"Events/{name}", 152, 152, at(76, 75, sign()))
    save("Events/Door_Brown", 160, 196, door(WOOD_LIGHT, False))
    save("Events/Door_Open", 160, 196, door(WOOD_LIGHT, True))


if __name__ == "__main__":
    draw()
