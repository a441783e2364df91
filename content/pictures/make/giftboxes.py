"""The tiles and cards of the collections, and the giftbox in pieces, so that it can be opened."""
from icons import SILVER_DARK, SILVER_LIGHT, charge
from motifs import motif
from sketch import (
    BLUE, BLUE_DARK, CREAM, CREAM_LIP, GOLD, GOLD_DARK, GOLD_LIGHT, RED, RED_DARK, WHITE, at, circle, clipped, darker, ellipse, fade, glow, group, lighter, line, path, rect,
    save, star)

RARITIES = {"Plain": "#B9925A", "Common": "#4FA866", "Rare": "#3E86CF", "Legendary": "#9446C9"}
PATTERNS = {"Tables": "clover", "Boards": "diamond", "Emotes": "mask", "Frames": "star", "Dice": "die", "Trophies": "crown"}
BOXES = {1: ("#C98A55", "#9E6537", BLUE, BLUE_DARK), 2: (BLUE, BLUE_DARK, SILVER_LIGHT, SILVER_DARK), 3: (RED, RED_DARK, GOLD, GOLD_DARK)}
WRAPPINGS = {1: "clover", 2: "diamond", 3: "crown"}
PIECE = "M10 18H22C14 0 42 0 34 18H46V30C64 22 64 50 46 42H46V56H10V42C24 48 24 24 10 30Z"


def rays(x, y, count, opacity):
    return group(*(at(x, y, path("M0 0L-44-420H44Z", WHITE), turn=360 * i / count) for i in range(count)), opacity=opacity)


def card(w, h, name, foot):
    """A stage in the rarity's colour over a cream foot for the name."""
    colour = RARITIES[name]
    rim = {"Legendary": GOLD, "Rare": "#DDE5EE"}.get(name, CREAM)
    stage = rect(10, 10, w - 20, h - foot - 10, 18)
    return (glow("g", [(0, lighter(colour, 0.55)), (1, colour)], r=0.7) + rect(0, 6, w, h - 6, 26, darker(rim, 0.3)) + rect(0, 0, w, h - 7, 26, rim)
            + rect(10, 40, w - 20, h - 56, 18, CREAM)
            + clipped("stage", stage, rect(0, 0, w, h - foot, 0, "url(#g)"), rays(w / 2, (h - foot) / 2, 14, 0.16) if name in ("Rare", "Legendary") else "")
            + ("".join(path(star(x, y, r, r * 0.3, 4), GOLD_LIGHT) for x, y, r in ((34, h - foot - 30, 13), (w - 30, h - foot - 52, 9), (w - 34, 34, 12))) if name == "Legendary" else ""))


def card_back():
    deep = "#5B2F8F"
    diamonds = "".join(motif("diamond", x + 25 * (row % 2), 44 * row, 24, lighter(deep, 0.12), deep) for row in range(12) for x in range(0, 400, 50))
    return (rect(0, 6, 360, 492, 26, GOLD_DARK) + rect(0, 0, 360, 491, 26, GOLD) + clipped("cloth", rect(12, 12, 336, 467, 17), rect(0, 0, 360, 498, 0, deep), diamonds)
            + rect(28, 28, 304, 435, 10, "none", stroke=GOLD, stroke_width=4) + circle(180, 245, 96, darker(deep, 0.3), stroke=GOLD, stroke_width=7) + motif("gift", 180, 242, 116, GOLD_LIGHT, darker(deep, 0.3)))


def bow(x, y, ribbon, shade):
    wing = path("M0 0C8-18 34-26 38-12C42 2 22 8 0 2Z", ribbon) + path("M6-1C14-10 26-14 29-8C31-2 20 2 6 1Z", shade)
    return at(x, y, wing, group(wing, transform="scale(-1 1)"), rect(-8, -8, 16, 14, 6, lighter(ribbon, 0.2)))


def giftbox(tier, opened=False):
    """A present in a 128 x 128 picture; the third is the richest."""
    face, shade, ribbon, ribbon_shade = BOXES[tier]
    body = (rect(20, 58, 88, 62, 9, shade) + rect(20, 58, 88, 54, 9, face) + rect(54, 58, 20, 62, 0, ribbon_shade) + rect(54, 58, 20, 54, 0, ribbon)
            + rect(20, 58, 88, 8, 0, shade, opacity=0.55))
    body += "".join(motif(WRAPPINGS[tier], x, y, 14, lighter(face, 0.3), face, turn=12) for x, y in ((32, 78), (42, 100), (86, 100), (96, 78)))
    if tier > 1:
        body += circle(64, 90, 15, GOLD, stroke=GOLD_DARK, stroke_width=2.5) + motif("star" if tier == 2 else "gem", 64, 90, 19, face, GOLD)
    lid = rect(12, 38, 104, 26, 8, shade) + rect(12, 36, 104, 23, 8, lighter(face, 0.16)) + rect(52, 36, 24, 28, 0, ribbon_shade) + rect(52, 36, 24, 23, 0, ribbon) + bow(64, 34, ribbon, ribbon_shade)
    if not opened:
        return body + lid
    light = path("M24 60L10 8H118L104 60Z", GOLD_LIGHT, opacity=0.45) + path("M38 60L32 10H96L90 60Z", "#FFF4CF", opacity=0.6)
    return light + rect(20, 52, 88, 14, 6, darker(shade, 0.4)) + body + "".join(
        path(star(x, y, r, r * 0.4, 4), WHITE) for x, y, r in ((36, 34, 9), (88, 26, 12), (62, 14, 7), (66, 42, 6)))


def box(tier):
    """The body, 400 x 300, and the lid with its bow, 460 x 280."""
    face, shade, ribbon, ribbon_shade = BOXES[tier]
    paper = "".join(motif(WRAPPINGS[tier], x + 40 * (row % 2), 40 + 58 * row, 34, lighter(face, 0.22), face, turn=12) for row in range(5) for x in range(0, 440, 80))
    corners = "".join(path(f"M{x} 220V270Q{x} 296 {x + 26 * s} 296H{x + 76 * s}Z", GOLD, stroke=GOLD_DARK, stroke_width=4) for x, s in ((4, 1), (396, -1))) if tier == 3 else ""
    save(f"Giftboxes/Body_{tier}", 400, 300, fade("side", [(0, WHITE, 0.16), (0.3, WHITE, 0), (0.7, "#1C100A", 0), (1, "#1C100A", 0.25)], down=False),
         rect(4, 0, 392, 40, 14, darker(shade, 0.55)), ellipse(200, 22, 170, 16, GOLD_LIGHT),
         clipped("body", rect(4, 24, 392, 272, 26), rect(0, 0, 400, 300, 0, face), paper, rect(0, 272, 400, 30, 0, shade), rect(158, 0, 84, 300, 0, ribbon),
                 rect(158, 272, 84, 30, 0, ribbon_shade), line("M168 24V272M232 24V272", lighter(ribbon, 0.4), 4), rect(0, 0, 400, 300, 0, "url(#side)")), corners,
         circle(200, 170, 58, GOLD, stroke=GOLD_DARK, stroke_width=7) + motif("star" if tier == 2 else "gem", 200, 170, 70, face, GOLD) if tier > 1 else "")
    save(f"Giftboxes/Lid_{tier}", 460, 280, rect(4, 178, 452, 100, 26, shade), rect(4, 170, 452, 92, 26, lighter(face, 0.16)), line("M34 188H140", lighter(face, 0.5), 8),
         rect(180, 170, 100, 108, 0, ribbon_shade), rect(180, 170, 100, 92, 0, ribbon), at(230, 162, bow(0, 0, ribbon, ribbon_shade), scale=4.4))


def draw():
    for name in RARITIES:
        save(f"Collections/Tile_{name}", 240, 280, card(240, 280, name, 76))
        save(f"Collections/Card_{name}", 360, 498, card(360, 498, name, 150))
    save("Collections/Card_Back", 360, 498, card_back())
    save("Collections/Piece", 64, 64, at(0, 3, path(PIECE, GOLD_DARK, stroke=GOLD_DARK, stroke_width=5, stroke_linejoin="round")), path(PIECE, GOLD, stroke=GOLD, stroke_width=4, stroke_linejoin="round"),
         line("M14 23H20M27 10H30", "#FFF0C0", 4))
    save("Collections/Unknown", 128, 128, circle(64, 68, 54, CREAM_LIP), circle(64, 63, 54, CREAM), line("M46 48C46 24 84 24 84 48C84 62 64 62 64 76M64 95V96", RARITIES["Plain"], 13))
    for name, sign in PATTERNS.items():
        save(f"Collections/Pattern_{name}", 200, 200, motif(sign, 50, 50, 56, WHITE, "#888888", turn=-14), motif(sign, 150, 150, 56, WHITE, "#888888", turn=12))
    save("Collections/Charges_2", 128, 104, at(2, 34, charge()), at(62, 34, charge()), at(26, 4, charge(), scale=1.2))
    save("Collections/Charges_3", 160, 136, *(at(x, y, charge()) for x, y in ((0, 68), (96, 68), (16, 24), (80, 24), (48, 0))), at(35, 44, charge(), scale=1.4))
    for tier in BOXES:
        box(tier)
        save(f"Icons/Giftbox_{tier}", 128, 128, giftbox(tier))
        save(f"Icons/Giftbox_{tier}_Open", 128, 128, giftbox(tier, opened=True))


if __name__ == "__main__":
    draw()
