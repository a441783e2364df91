"""The rooms: a table top and a floor for each, seen from above, and the light that lies over them."""
import random
from dataclasses import dataclass

from signs import suit
from sketch import (
    FELT, GOLD, GOLD_LIGHT, WHITE, WOOD, at, circle, clipped, darker, ellipse, glow, lighter, line, mix, path, polygon, rect, save, star)

TOP = (1920, 1200)


@dataclass
class Room:
    wood: str
    felt: str
    floor: str
    pattern: str
    inlay: str = GOLD
    ornament: str = "suits"


ROOMS = {
    "RoomA": Room(WOOD, FELT, "#8A5A38", "planks"),
    "RoomB": Room("#6A3B22", "#2B5F8C", "#33506E", "carpet"),
    "RoomC": Room("#7D3A26", "#8C2F38", "#A06A42", "herringbone"),
    "RoomD": Room("#A87445", "#23808A", "#D8BE94", "tiles"),
    "RoomE": Room("#4A2A38", "#5B3F8F", "#4B3A52", "checks"),
    "Justgin": Room("#8A5430", "#B0612F", "#6E4630", "planks", ornament="fan"),
    "Tournament_1": Room("#6E4028", "#9A5B38", "#5C4036", "carpet", "#E9B083", "star"),
    "Tournament_2": Room("#59493F", "#64798E", "#49525E", "carpet", "#E3EAF2", "star"),
    "Tournament_3": Room("#7B4A2A", "#B27E1C", "#6B4A28", "carpet", GOLD_LIGHT, "star"),
    "Tournament_4": Room("#5A3A24", "#1F7A56", "#2B4F42", "carpet", GOLD, "star"),
    "Tournament_5": Room("#4E2A2A", "#A32C3E", "#4E2530", "carpet", GOLD, "star"),
}


def grain(dice, x, y, w, h, colour, count):
    """Long soft lines along a plank. They end inside it, so planks may be laid side by side."""
    lines = []
    for _ in range(count):
        length = dice.uniform(0.25, 0.7) * w
        left, top, bend = x + dice.uniform(0.03, 0.95) * (w - length), y + dice.uniform(0.15, 0.85) * h, dice.uniform(-0.08, 0.08) * h
        lines.append(f"M{left:.0f} {top:.1f}q{length / 2:.0f} {bend:.1f} {length:.0f} 0")
    return line("".join(lines), colour, round(max(2.5, h * 0.03), 1), opacity=0.5)


def planks(size, colour, rows, seed):
    """A square of planks that repeats in both directions."""
    dice, high, parts = random.Random(seed), size / rows, []
    for row in range(rows):
        cut = dice.uniform(0.15, 0.85) * size
        for x, w in ((cut - size, size), (cut, size)):
            tone = mix(colour, *((WHITE, 0.06), ("#2A1408", 0.07), (colour, 0), ("#2A1408", 0.03))[(row * 3) % 4])
            parts.append(rect(x, row * high, w, high, 0, tone))
        state = dice.getstate()
        for x in (cut - size, cut):
            dice.setstate(state)
            parts.append(grain(dice, x, row * high, size, high, darker(colour, 0.22), 6))
        parts.append(path(f"M0 {(row + 1) * high - 2:g}H{size}M{cut:.0f} {row * high:g}v{high:g}", stroke=darker(colour, 0.38), stroke_width=4))
    return "".join(parts)


def herringbone(size, colour):
    step, parts = size / 4, []
    for i in range(-5, 12):
        for j in range(-1, 5):
            x, y = j * step * 2, i * step / 2
            for turned, tone in ((False, lighter(colour, 0.05)), (True, darker(colour, 0.09))):
                ox = x + step if turned else x
                points = [(ox, y), (ox + step, y + (step if not turned else -step)),
                          (ox + step, y + (step if not turned else -step) + step / 2), (ox, y + step / 2)]
                parts.append(path(polygon(points), tone, stroke=darker(colour, 0.32), stroke_width=3))
    return "".join(parts)


def checks(size, one, two, gap):
    half = size / 2
    return rect(0, 0, size, size, 0, gap) + "".join(
        rect(x * half + 3, y * half + 3, half - 6, half - 6, 6, one if (x + y) % 2 else two) for x in (0, 1) for y in (0, 1))


def carpet(size, colour):
    light, dark = lighter(colour, 0.09), darker(colour, 0.14)
    half = size / 2
    diamonds = "".join(path(polygon([(x, y - half * 0.8), (x + half * 0.8, y), (x, y + half * 0.8), (x - half * 0.8, y)]), dark)
                       + path(polygon([(x, y - half * 0.62), (x + half * 0.62, y), (x, y + half * 0.62), (x - half * 0.62, y)]), colour)
                       + path(star(x, y, half * 0.3, half * 0.12, 4), light) for x in (0, size) for y in (0, size))
    return rect(0, 0, size, size, 0, colour) + diamonds + path(
        polygon([(half, half * 0.2), (half * 1.8, half), (half, half * 1.8), (half * 0.2, half)]), light) + path(
        polygon([(half, half * 0.38), (half * 1.62, half), (half, half * 1.62), (half * 0.38, half)]), colour) + suit("Diamonds", half, half, half * 0.5, light)


def floor(room, seed):
    if room.pattern == "planks":
        return 1024, planks(1024, room.floor, 6, seed)
    if room.pattern == "herringbone":
        return 512, herringbone(512, room.floor)
    if room.pattern == "tiles":
        return 320, checks(320, lighter(room.floor, 0.12), room.floor, darker(room.floor, 0.2)) + "".join(
            suit("Diamonds", x, y, 56, "#4E9AA6") for x in (0, 160, 320) for y in (0, 160, 320))
    if room.pattern == "checks":
        return 320, checks(320, lighter(room.floor, 0.07), darker(room.floor, 0.16), darker(room.floor, 0.4))
    return 256, carpet(256, room.floor)


def ornament(room):
    """A large faint sign woven into the felt."""
    tone = lighter(room.felt, 0.1)  # the piles lie on it
    if room.ornament == "suits":
        signs = "".join(at(0, 0, suit(s, 0, -108, 104, tone), turn=a) for s, a in (("Spades", 0), ("Hearts", 90), ("Clubs", 180), ("Diamonds", 270)))
        return signs + circle(0, 0, 196, "none", stroke=tone, stroke_width=9) + circle(0, 0, 22, tone)
    if room.ornament == "fan":
        card = lambda a: at(0, 150, rect(-62, -330, 124, 178, 16, tone, stroke=room.felt, stroke_width=9), suit("Spades", 0, -242, 66, room.felt), turn=a)
        return "".join(card(a) for a in (-44, -22, 0, 22, 44))
    rays = "".join(at(0, 0, path("M-8-226L0-262L8-226Z", tone), turn=a) for a in range(0, 360, 15))
    return path(star(0, 0, 150, 70), tone, stroke=tone, stroke_width=20, stroke_linejoin="round") + circle(0, 0, 202, "none", stroke=tone, stroke_width=9) + rays


def top(room, seed):
    """A table top with a wooden rim and a felt inlay."""
    w, h = TOP
    wood, felt = room.wood, room.felt
    rim = clipped("rim", rect(0, 0, w, h - 16, 230), rect(0, 0, w, h, 0, wood), grain(random.Random(seed), 0, 0, w, 92, darker(wood, 0.25), 16),
                  grain(random.Random(seed + 1), 0, h - 106, w, 92, darker(wood, 0.25), 16))
    return (glow("light", [(0, mix(felt, "#F2DFA4", 0.15)), (0.6, felt), (1, darker(felt, 0.24))], cx=0.5, cy=0.46, r=0.62)
            + rect(0, 16, w, h - 16, 230, darker(wood, 0.45)) + rim
            + rect(8, 8, w - 16, h - 32, 222, "none", stroke=lighter(wood, 0.2), stroke_width=8)
            + rect(84, 84, w - 168, h - 184, 160, darker(wood, 0.45)) + rect(96, 92, w - 192, h - 196, 150, room.inlay)
            + rect(106, 102, w - 212, h - 216, 141, darker(felt, 0.42)) + rect(106, 112, w - 212, h - 226, 141, "url(#light)")
            + rect(150, 154, w - 300, h - 310, 104, "none", stroke=lighter(felt, 0.1), stroke_width=7) + at(w / 2, h / 2, ornament(room)))


def draw():
    for seed, (name, room) in enumerate(ROOMS.items()):
        save(f"Table/{name}_Top", *TOP, top(room, seed))
        size, pattern = floor(room, seed)
        save(f"Table/{name}_Floor", size, size, clipped("square", rect(0, 0, size, size), pattern))
    save("Table/Wood", 1024, 1024, clipped("square", rect(0, 0, 1024, 1024), planks(1024, WOOD, 5, 40)))
    save("Table/Felt", 256, 256, rect(0, 0, 256, 256, 0, FELT), *(
        suit(s, x, y, 40, lighter(FELT, 0.045)) for s, x, y in (("Spades", 64, 64), ("Hearts", 192, 64), ("Diamonds", 64, 192), ("Clubs", 192, 192))))
    light()


def light():
    save("Table/Light", 512, 512, glow("g", [(0, "#FFE2A8", 0.3), (0.35, "#FFD48A", 0.18), (0.7, "#FFC46B", 0.06), (1, "#FFC46B", 0)]), circle(256, 256, 256, "url(#g)"))
    save("Table/Vignette", 960, 540, glow("g", [(0, "#1C100A", 0), (0.55, "#1C100A", 0), (0.8, "#1C100A", 0.28), (1, "#1C100A", 0.62)], r=0.72), rect(0, 0, 960, 540, 0, "url(#g)"))
    save("Table/Shadow", 960, 600, glow("g", [(0, "#1C100A", 0.75), (0.72, "#1C100A", 0.6), (1, "#1C100A", 0)]), ellipse(480, 300, 480, 300, "url(#g)"))


if __name__ == "__main__":
    draw()
