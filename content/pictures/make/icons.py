"""The coloured icons: things that are owned, won or opened. Two or three tones each, lit from above."""
from signs import suit
from sketch import (BLUE, BLUE_DARK, FELT, FELT_DARK, GOLD, GOLD_DARK, GOLD_LIGHT, GREEN, GREEN_DARK, RED, RED_DARK, WHITE, WOOD, WOOD_DARK, WOOD_LIGHT,
                    at, circle, clipped, darker, ellipse, group, lighter, line, mix, path, polar, polygon, rect, save, star)

SILVER, SILVER_DARK, SILVER_LIGHT = "#C7D0DA", "#93A1B1", "#E8EEF4"
BRONZE, BRONZE_DARK, BRONZE_LIGHT = "#D08A52", "#A2602F", "#E9B083"
VIOLET, VIOLET_DARK = "#8A5BC0", "#653D96"
STEEL = "#5B6675"


def coin(x, y, r, tones=(GOLD, GOLD_DARK, GOLD_LIGHT)):
    face, shade, light = tones
    return (circle(x, y + r * 0.1, r, darker(shade, 0.12)) + circle(x, y, r, light) + circle(x, y + r * 0.05, r * 0.95, face)
            + circle(x, y, r * 0.74, shade) + circle(x, y + r * 0.05, r * 0.7, mix(face, shade, 0.25)) + suit("Spades", x, y + r * 0.02, r * 0.92, light))


def lying(x, y, w):
    """A coin seen from the side, lying on others."""
    h = w * 0.3
    return (path(f"M{x - w / 2} {y}v{h * 0.75}a{w / 2} {h} 0 0 0 {w} 0v{-h * 0.75}Z", GOLD_DARK)
            + path(f"M{x - w * 0.3} {y + h * 0.85}v{h * 0.72}M{x} {y + h}v{h * 0.75}M{x + w * 0.3} {y + h * 0.85}v{h * 0.72}", stroke=mix(GOLD_DARK, GOLD, 0.5), stroke_width=w * 0.05)
            + ellipse(x, y, w / 2, h, GOLD_LIGHT) + ellipse(x, y + 0.6, w * 0.43, h * 0.8, GOLD) + ellipse(x, y + 0.4, w * 0.25, h * 0.46, mix(GOLD, GOLD_DARK, 0.45)))


def stack(x, y, count, w=38):
    step = w * 0.21
    return "".join(lying(x + (1.5 if i % 3 == 1 else -1 if i % 3 == 2 else 0), y - i * step, w) for i in range(count))


def soft(d, colour, width=4, **more):
    return path(d, colour, stroke=colour, stroke_width=width, stroke_linejoin="round", **more)


def pile(size):
    """Five piles of coins, from a handful to a chest, in a 128 x 120 picture."""
    if size == 1:
        return stack(64, 88, 2) + stack(36, 95, 1) + stack(90, 97, 1) + coin(52, 52, 22)
    if size == 2:
        return stack(42, 84, 4) + stack(84, 86, 6) + stack(62, 98, 2)
    if size == 3:
        return stack(34, 80, 6) + stack(66, 76, 9) + stack(99, 82, 5) + stack(50, 98, 2) + stack(86, 98, 3)
    if size == 4:
        bag = (soft("M46 38C20 58 12 100 28 104H100C116 100 108 58 82 38Z", "#B07A45") + path("M82 38C108 58 116 100 100 104H78C98 92 92 58 74 38Z", "#8F5E31")
               + soft("M40 16Q52 24 64 16Q76 24 88 16L80 36H48Z", "#C9935B") + line("M46 38H82", RED, 8))
        return bag + coin(62, 74, 20) + stack(22, 98, 2, 34) + stack(108, 97, 3, 34)
    chest = rect(14, 56, 100, 50, 8, WOOD) + rect(14, 92, 100, 14, 7, WOOD_DARK) + "".join(rect(x, 56, 12, 50, 3, GOLD_DARK) + rect(x, 56, 12, 44, 3, GOLD) for x in (26, 90))
    lid = path("M12 42C12 8 116 8 116 42V46H12Z", WOOD_DARK) + path("M20 44C22 16 106 16 108 44Z", darker(WOOD_DARK, 0.45))
    heap = "".join(coin(x, y, 13) for x, y in ((32, 50), (96, 50), (50, 42), (80, 41), (64, 34), (42, 56), (86, 56), (64, 52)))
    return at(0, 10, lid + heap + chest + rect(10, 54, 108, 9, 4, WOOD_LIGHT) + rect(53, 54, 22, 26, 6, GOLD_DARK) + rect(53, 54, 22, 22, 6, GOLD) + circle(64, 63, 3.6, WOOD_DARK) + line("M64 64V70", WOOD_DARK, 3.4))


def chip(x, y, r, face, shade):
    edge = "".join(path(polygon([polar(x, y, r, a - 13), polar(x, y, r, a + 13), polar(x, y, r * 0.76, a + 13), polar(x, y, r * 0.76, a - 13)]), "#FFF8EC") for a in range(0, 360, 60))
    return circle(x, y + r * 0.1, r, shade) + circle(x, y, r, face) + edge + circle(x, y, r * 0.7, shade) + circle(x, y + r * 0.03, r * 0.66, lighter(face, 0.12))


CROWN = "M10 46L6 20L21 31L32 12L43 31L58 20L54 46Z"


def crown():
    return (soft(CROWN, GOLD) + rect(9, 42, 46, 11, 5, GOLD_DARK) + "".join(circle(x, y, 4.2, GOLD_LIGHT) for x, y in ((6, 18), (32, 10), (58, 18)))
            + circle(32, 47.5, 3.4, RED) + circle(19, 47.5, 2.6, WHITE) + circle(45, 47.5, 2.6, WHITE))


def trophy(face, shade, light):
    return (line("M16 14C2 12 4 32 19 33M48 14C62 12 60 32 45 33", shade, 5.5) + path("M14 6H50V20C50 34 42 42 32 42C22 42 14 34 14 20Z", face)
            + path("M40 6H50V20C50 34 42 42 32 42C40 36 40 22 40 6Z", shade) + line("M21 13V22", light, 5) + rect(12, 4, 40, 7, 3.5, light)
            + rect(27.5, 40, 9, 10, 0, shade) + rect(17, 48, 30, 12, 4, WOOD_DARK) + rect(17, 47, 30, 10, 4, WOOD))


def shield(face, shade, sign):
    return (path("M32 3C40 9 48 11 57 11V31C57 46 46 56 32 62C18 56 7 46 7 31V11C16 11 24 9 32 3Z", GOLD_DARK)
            + path("M32 2C40 8 48 10 57 10V29C57 44 46 53 32 59C18 53 7 44 7 29V10C16 10 24 8 32 2Z", GOLD)
            + path("M32 9C38 13 44 15 51 15.5V29C51 41 42 48 32 53C22 48 13 41 13 29V15.5C20 15 26 13 32 9Z", face)
            + path("M32 9C38 13 44 15 51 15.5V29C51 41 42 48 32 53Z", shade) + sign)


def dice(face="#FFFDF6", shade="#DCCBAB", spots=RED):
    return (at(32, 32, rect(-23, -19, 46, 46, 11, shade), rect(-23, -23, 46, 46, 11, face),
               *(circle(x, y, 4.8, spots) for x, y in ((-12, -12), (12, 12), (0, 0), (12, -12), (-12, 12))), turn=-10))


BOLT = "M36 8L17 36H29L26 56L47 26H34Z"


def charge():
    return at(32, 32, rect(-25, -20, 50, 50, 13, VIOLET_DARK), rect(-25, -25, 50, 50, 13, VIOLET), rect(-19, -21, 38, 5, 2.5, lighter(VIOLET, 0.35)), turn=-8) + at(
        0, -1, soft(BOLT, darker(VIOLET_DARK, 0.2), 9), soft(BOLT, GOLD, 4), path("M36 8L17 36H24L40 8Z", GOLD_LIGHT))


def wheel():
    colours = (RED, "#FFF1D0", BLUE, GOLD, GREEN, "#FFF1D0", VIOLET, GOLD)
    parts = "".join(path(f"M32 34L{polar(32, 34, 24, a)[0]:.2f} {polar(32, 34, 24, a)[1]:.2f}A24 24 0 0 1 {polar(32, 34, 24, a + 45)[0]:.2f} {polar(32, 34, 24, a + 45)[1]:.2f}Z", c)
                    for a, c in zip(range(0, 360, 45), colours))
    return circle(32, 36, 28, GOLD_DARK) + circle(32, 34, 28, GOLD) + parts + circle(32, 34, 7.5, GOLD_DARK) + circle(32, 33, 7, "#FFF8EC") + soft("M25 3H39L32 15Z", RED_DARK, 4)


def pig():
    pink, shade, light = "#F29CA3", "#D97781", "#FBC4C6"
    return (rect(15, 44, 10, 14, 4, shade) + rect(38, 44, 10, 14, 4, shade) + path("M43 16L56 10L54 26Z", shade, stroke=shade, stroke_width=3, stroke_linejoin="round")
            + ellipse(30, 36, 25, 19, shade) + ellipse(30, 34.5, 25, 18.5, pink) + ellipse(50, 35, 10, 12, pink) + rect(51, 30, 11, 14, 5, light) + circle(56, 34.5, 1.6, shade)
            + circle(56, 39.5, 1.6, shade) + circle(46, 28, 2.8, "#33241C") + line("M5 32C1 30 2 25 6 26", shade, 4) + rect(20, 17.5, 18, 5, 2.5, darker(shade, 0.3)) + coin(29, 10, 8.5))


def smiley(x, y, r):
    return circle(x, y + r * 0.1, r, GOLD_DARK) + circle(x, y, r, "#FFCB4D")


def podium():
    return (rect(4, 34, 19, 24, 4, SILVER_DARK) + rect(4, 32, 19, 23, 4, SILVER) + rect(41, 40, 19, 18, 4, BRONZE_DARK) + rect(41, 38, 19, 17, 4, BRONZE)
            + rect(20, 22, 24, 36, 4, GOLD_DARK) + rect(20, 20, 24, 35, 4, GOLD) + path(star(32, 11, 9, 4.2), RED, stroke=RED, stroke_width=2.5, stroke_linejoin="round") + rect(26, 28, 12, 5, 2.5, GOLD_LIGHT))


def ticket(face, shade, inner):
    d = "M7 17H57Q60 17 60 20V26A6 6 0 0 0 60 38V44Q60 47 57 47H7Q4 47 4 44V38A6 6 0 0 0 4 26V20Q4 17 7 17Z"
    return at(32, 32, path(d, shade, transform="translate(-32 -28)"), path(d, face, transform="translate(-32 -32)"), inner, turn=-12)


def calendar():
    days = "".join(rect(13 + 10.5 * i, 30 + 9.5 * j, 7, 6, 2, RED if (i, j) == (2, 1) else "#D9C6A4") for i in range(4) for j in range(3) if (i, j) != (3, 2))
    return rect(6, 10, 52, 51, 9, "#D9C6A4") + rect(6, 9, 52, 48, 9, "#FFFDF6") + path("M6 25V18Q6 9 15 9H49Q58 9 58 18V25Z", RED) + line("M19 5V14M45 5V14", STEEL, 5) + days


def cards_fan():
    def one(turn, sign, ink):
        return at(32, 66, rect(-15, -61, 30, 43, 6, "#D9C6A4"), rect(-14, -60, 28, 40, 5, "#FFFDF6"), suit(sign, 0, -43, 17, ink), turn=turn)
    return at(32, 36, at(-32, -36, one(-30, "Clubs", "#2C8A4B") + one(30, "Diamonds", BLUE) + one(0, "Hearts", RED)), scale=0.78)


ICONS = {
    "Coin": coin(32, 31, 28),
    "Coin_Silver": coin(32, 31, 28, (SILVER, SILVER_DARK, SILVER_LIGHT)),
    "Experience": soft(star(32, 37, 25, 12.5), "#1F6FB0", 7) + soft(star(32, 34, 25, 12.5), "#45B4EE", 7) + path(star(32, 34, 15, 7.5), "#A9E0FB"),
    "Charge": charge(),
    "Bolt": soft(BOLT, GOLD_DARK, 6, transform="translate(0 2)") + soft(BOLT, GOLD, 6),
    "Win": chip(32, 31, 28, GREEN, GREEN_DARK) + at(32, 32, soft(CROWN, GOLD, 4, transform="translate(-32 -32)"), scale=0.44),
    "Trophy": trophy(GOLD, GOLD_DARK, GOLD_LIGHT),
    "Trophy_Silver": trophy(SILVER, SILVER_DARK, SILVER_LIGHT),
    "Trophy_Bronze": trophy(BRONZE, BRONZE_DARK, BRONZE_LIGHT),
    "Crown": crown(),
    "Club": shield(BLUE, BLUE_DARK, suit("Clubs", 32, 31, 25, "#FFF8EC")),
    "Quests": rect(11, 6, 42, 54, 7, "#B98A58") + rect(15, 12, 34, 43, 4, "#FFFDF6") + rect(23, 3, 18, 11, 5, STEEL)
    + line("M21 24L24 27L29 21M21 36L24 39L29 33", GREEN, 4) + line("M35 25H43M35 37H43M22 48H43", "#D9C6A4", 4),
    "Leaderboard": podium(),
    "Store": line("M22 24C22 4 42 4 42 24", RED_DARK, 5) + soft("M12 20H52L56 56H8Z", RED_DARK, 6) + soft("M12 20H52L55 51H9Z", RED, 6) + coin(32, 37, 11),
    "Advert": rect(4, 12, 56, 42, 9, "#2A3340") + rect(4, 10, 56, 40, 9, "#465266") + rect(9, 15, 46, 30, 5, "#8FC5F0") + soft("M27 22L40 30L27 38Z", "#FFFDF6", 5) + line("M22 58H42", "#465266", 5),
    "Bell": circle(32, 53, 6.5, GOLD_DARK) + line("M32 5V10", GOLD_DARK, 6) + path("M32 8C48 8 50 22 51 34C52 42 56 44 57 49H7C8 44 12 42 13 34C14 22 16 8 32 8Z", GOLD)
    + path("M40 10C50 14 50 24 51 34C52 42 56 44 57 49H42C46 38 46 20 40 10Z", GOLD_DARK) + line("M23 21C21 25 21 29 21 33", GOLD_LIGHT, 4.5),
    "Horn": at(1, 2, line("M20 42L40 30", GOLD_DARK, 8) + line("M20 40L40 28", GOLD, 7) + circle(13, 45, 10.5, RED_DARK) + circle(13, 43, 10.5, RED) + ellipse(10, 39, 3.5, 2.5, lighter(RED, 0.45))
    + path("M35 25C43 22 48 16 50 7L62 41C54 36 46 35 39 36Z", GOLD) + path("M37 31C46 29 53 30 58 30L62 41C54 36 46 35 39 36Z", GOLD_DARK)
    + at(56, 24, ellipse(0, 0, 6.5, 18.5, GOLD_LIGHT), ellipse(0.5, 0, 4, 14.5, GOLD_DARK), turn=-19), scale=0.95),
    "Star_Full": soft(star(32, 37, 24, 11.5), GOLD_DARK, 7) + soft(star(32, 34, 24, 11.5), GOLD, 7) + path(star(32, 33, 13, 6.5), GOLD_LIGHT),
    "Star_Empty": soft(star(32, 34, 24, 11.5), "#CDB48A", 7) + soft(star(32, 35.5, 20, 9.5), "#E2CBA3", 6),
    "Dice": dice(),
    "Wheel": wheel(),
    "Scratch_Card": at(32, 32, rect(-25, -21, 50, 46, 7, BLUE_DARK), rect(-25, -24, 50, 45, 7, BLUE), rect(-19, -10, 38, 24, 5, "#FFFDF6"), suit("Hearts", -9, 2, 13, RED),
                       path("M-2-10H14Q19-10 19-5V9Q19 14 14 14H3L7 8L-1 5L5-1L-3-4Z", SILVER), line("M-14-17H14", GOLD, 4.5), turn=-8) + coin(50, 50, 10.5),
    "Piggy_Bank": pig(),
    "Calendar": calendar(),
    "Key": at(32, 32, circle(0, -15, 12, "none", stroke=GOLD_DARK, stroke_width=8), line("M0-2V25M1 13H10M1 22H8", GOLD_DARK, 7), at(0, -2, circle(0, -15, 12, "none", stroke=GOLD, stroke_width=7), line("M0-2V25M1 13H10M1 22H8", GOLD, 6)), turn=40),
    "Ticket": ticket("#F4A340", "#C97719", path(star(0, 0, 9.5, 4.6), "#FFF8EC", stroke="#FFF8EC", stroke_width=2, stroke_linejoin="round") + line("M-17-10V-9M-17-2V-1M-17 6V7M17-10V-9M17-2V-1M17 6V7", "#C97719", 3.4)),
    "Boards": rect(4, 12, 56, 46, 9, WOOD_DARK) + rect(4, 9, 56, 45, 9, WOOD) + rect(10, 15, 44, 33, 5, FELT_DARK) + rect(10, 17, 44, 31, 5, FELT)
    + at(25, 32, rect(-7, -10, 14, 20, 3, "#FFFDF6"), suit("Hearts", 0, 0, 9, RED), turn=-9) + at(40, 33, rect(-7, -10, 14, 20, 3, "#FFFDF6"), suit("Spades", 0, 0, 9, "#1E2530"), turn=10),
    "Tables": rect(26, 36, 12, 20, 3, WOOD_DARK) + rect(16, 53, 32, 7, 3.5, WOOD_DARK) + ellipse(32, 30, 29, 15, WOOD_DARK) + ellipse(32, 26, 29, 15, WOOD_LIGHT) + ellipse(32, 26, 23, 11, FELT) + ellipse(32, 25, 10, 4, lighter(FELT, 0.18)),
    "Frames": circle(32, 34, 27, GOLD_DARK) + circle(32, 31, 27, GOLD) + circle(32, 31, 20, "#BFE0F7")
    + clipped("round", circle(32, 31, 20), circle(32, 27, 8.5, "#F8D5B4"), path("M14 56C14 40 22 37 32 37C42 37 50 40 50 56Z", BLUE)) + suit("Diamonds", 32, 4.5, 12, RED),
    "Emotes": smiley(32, 31, 27) + circle(23, 26, 3.8, "#5A3219") + circle(41, 26, 3.8, "#5A3219") + path("M17 35H47C46 52 18 52 17 35Z", "#8C3B2A") + path("M22 46C26 40 38 40 42 46C36 50 28 50 22 46Z", "#F08A7A"),
    "Cards": cards_fan(),
    "Gift_Coins": coin(22, 40, 17) + coin(44, 40, 17) + coin(33, 23, 17),
    "Medal": soft("M20 4H30L38 24L28 28Z", BLUE, 3) + soft("M44 4H34L26 24L36 28Z", BLUE_DARK, 3) + coin(32, 41, 19),
    "Gem": soft("M18 12H46L57 27L32 56L7 27Z", "#2EA7C9", 5) + path("M18 12L24 27H7ZM46 12L40 27H57Z", "#8FE0F0") + path("M24 27H40L32 56Z", "#5CCBE2") + path("M18 12H46L40 27H24Z", "#C5F2FA"),
    "Fire": path("M34 3C38 16 54 22 54 40C54 53 44 61 32 61C20 61 10 53 10 40C10 30 16 25 19 17C24 20 26 24 27 28C33 22 35 13 34 3Z", "#F0692F") + path("M33 30C36 38 44 40 44 49C44 56 39 60 32 60C25 60 20 56 20 49C20 42 25 41 26 35C29 37 30 39 30 41C32 38 33 34 33 30Z", GOLD),
}


def draw():
    for name, shapes in ICONS.items():
        save(f"Icons/{name}", 64, 64, shapes)
    for size in range(1, 6):
        save(f"Icons/Coins_{size}", 128, 120, pile(size))


if __name__ == "__main__":
    draw()
