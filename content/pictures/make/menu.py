"""The rooms behind the menu, and the tables that stand in them."""
import random

from sketch import *

# A room is one bay that repeats sideways. The wall meets the floor a little below the window's middle.
WIDTH, HEIGHT, FLOOR = 840, 1500, 860
MIDDLE = WIDTH / 2


def wall(upper, lower, trim):
    return (fade("wall", [(0, darker(upper, 0.45)), (0.45, upper), (1, upper)]) + rect(0, 0, WIDTH, FLOOR, fill="url(#wall)")
            + rect(0, 250, WIDTH, 26, fill=trim) + rect(0, 276, WIDTH, 8, fill="#000000", opacity=0.15)
            + rect(0, 770, WIDTH, FLOOR - 770, fill=lower) + rect(0, 762, WIDTH, 14, fill=trim)
            + "".join(rect(14 + i * 140, 792, 112, 44, 6, fill=darker(lower, 0.16)) for i in range(6))
            + rect(0, FLOOR - 14, WIDTH, 14, fill=darker(trim, 0.2)))


def floor(one, other, width, chequered=False):
    """Rows that grow towards the viewer: planks, or tiles of two colours."""
    shapes, y, height, row = rect(0, FLOOR, WIDTH, HEIGHT - FLOOR, fill=one), FLOOR, 22.0, 0
    while y < HEIGHT:
        for column in range(-1, WIDTH // width + 1):
            if chequered:
                shapes += rect(column * width, y, width, height, fill=other) if (row + column) % 2 else ""
            else:
                shapes += rect(column * width + row * 97 % width, y, 3, height, fill=other)
        shapes += "" if chequered else rect(0, y + height - 3, WIDTH, 3, fill=other)
        y, height, row = y + height, height * 1.2, row + 1
    return shapes + fade("floor", [(0, "#1A0C04", 0.4), (0.12, "#1A0C04", 0.05), (1, "#1A0C04", 0.45)]) + rect(
        0, FLOOR, WIDTH, HEIGHT - FLOOR, fill="url(#floor)")


def arch(x, half, top, bottom):
    return f"M{x - half} {bottom}V{top + half * 0.7}A{half} {half * 0.7} 0 0 1 {x + half} {top + half * 0.7}V{bottom}Z"


def window(view, frame, half=250, bars=(-84, 84)):
    shape = arch(MIDDLE, half, 330, 740)
    return (clipped("view", path(shape, WHITE), view) + "".join(line(f"M{MIDDLE + x} 345V740", frame, 8) for x in bars)
            + line(f"M{MIDDLE - half} 505H{MIDDLE + half}", frame, 8) + line(shape, frame, 20)
            + rect(MIDDLE - half - 26, 732, half * 2 + 52, 20, 6, fill=lighter(frame, 0.15)))


def sky(top, bottom):
    return fade("sky", [(0, top), (1, bottom)]) + rect(100, 320, 640, 420, fill="url(#sky)")


def cloud(x, y, size):
    return at(x, y, rect(-50, -8, 100, 26, 13, WHITE), circle(-14, -10, 20, WHITE), circle(16, -4, 16, WHITE), scale=size, opacity=0.85)


def between_bays(*shapes):
    return at(0, 0, *shapes) + at(WIDTH, 0, *shapes)


def lamp(y, metal=GOLD_DARK):
    return (circle(0, y, 110, "url(#lamp)") + line(f"M0 {y + 20}V{y + 62}", metal, 8) + ellipse(0, y + 66, 16, 8, metal)
            + path(f"M-20 {y - 30}H20L34 {y + 22}H-34Z", "#FFE9B0") + rect(-36, y + 18, 72, 7, 3, metal))


LAMPLIGHT = glow("lamp", [(0, "#FFDF9A", 0.6), (1, "#FFDF9A", 0)])


def plant(pot):
    leaves = "".join(at(0, 800, ellipse(0, -95, 20, 85, colour), turn=turn)
                     for turn, colour in ((-48, "#2F7A46"), (48, "#2F7A46"), (-24, "#3F9456"), (24, "#3F9456"), (0, "#57AD68")))
    return ellipse(0, 892, 62, 12, "#000000", opacity=0.25) + leaves + path("M-46 800H46L34 890H-34Z", pot) + rect(
        -52, 790, 104, 22, 6, lighter(pot, 0.15))


def curtains(colour):
    half = path("M-20 300H110C104 470 70 570 22 620C40 670 46 730 44 800H-20Z", colour) + line(
        "M66 310C62 450 40 550 10 612M26 310C26 450 16 550 2 612M14 640V792", darker(colour, 0.25), 6) + line("M-16 622L26 618", GOLD, 12)
    return at(150, 0, half) + at(WIDTH - 150, 0, half, scale=(-1, 1)) + rect(110, 288, WIDTH - 220, 20, 10, GOLD_DARK)


def garden():
    chance = random.Random(3)
    view = (sky("#8FD0F0", "#E4F5E4") + cloud(300, 430, 1.0) + cloud(540, 470, 0.7)
            + ellipse(280, 700, 260, 110, "#9CCB7A") + ellipse(600, 720, 250, 110, "#84BD68")
            + "".join(rect(x - 6, y, 12, 90, fill=WOOD) + circle(x, y, r, "#4E9A56") + circle(x - 12, y - 12, r * 0.6, "#66B06A")
                      for x, y, r in ((240, 570, 52), (590, 590, 44)))
            + "".join(circle(170 + i * 50, 735, 44, "#3F8A4C") for i in range(11))
            + "".join(circle(chance.randint(180, 660), chance.randint(700, 730), 7, chance.choice(["#FF9DB0", "#FFF1A8", WHITE]))
                      for _ in range(26)))
    vine = "".join(at(x, 292 + 14 * math.sin(x / WIDTH * math.tau * 3), ellipse(0, 12, 11, 22, chance.choice(["#3F9456", "#57AD68"])),
                      turn=chance.randint(-50, 50)) for x in range(20, WIDTH - 10, 20))
    return wall("#8FB584", "#E9E2C6", "#F4EEDA") + window(view, "#F8F3E2") + vine + floor(
        "#B9744A", "#A9663F", 140, True) + between_bays(plant("#C9683F"))


def harbour():
    def boat(x, y, size, hull):
        return at(x, y, path("M-46 0H46L30 20H-32Z", hull), path("M2 -6V-96L48 -6Z", WHITE), path("M-6 -6V-72L-38 -6Z", "#FFE9C4"), scale=size)
    view = (sky("#5FA9DE", "#FFE2B8") + circle(330, 600, 44, "#FFF1C2") + cloud(520, 420, 0.9)
            + rect(100, 620, 640, 130, fill="#2F7FB5") + ellipse(620, 630, 90, 24, "#5C6B70")
            + path("M596 614L604 510H628L636 614Z", WHITE) + path("M600 566L602 540H630L632 566Z", RED) + path("M598 510L616 484L634 510Z", RED)
            + boat(260, 660, 0.9, RED) + boat(440, 640, 0.5, WOOD)
            + "".join(line(f"M{x} {y}h44", "#8CC6EA", 4) for x, y in ((340, 700), (470, 680), (560, 712), (190, 716))))
    boards = "".join(rect(x, 284, 3, 478, fill="#000000", opacity=0.1) for x in range(30, WIDTH, 60))
    lifebelt = circle(0, 540, 52, stroke="#F8F3E2", stroke_width=30) + circle(
        0, 540, 52, stroke=RED, stroke_width=30, stroke_dasharray="40.84 40.84") + line("M0 474V430", "#D9B98A", 5)
    return wall("#39658C", "#E8E4D8", "#D9B98A") + boards + window(view, "#C79A5E") + between_bays(lifebelt) + floor("#A5825A", "#80613F", 420)


def library():
    chance = random.Random(7)
    shelves = rect(120, 316, 600, 446, 10, WOOD_DARK) + rect(138, 334, 564, 420, fill="#2B170B")
    for bottom in (434, 540, 646, 752):
        x = 144
        while x < 668:
            width, height = chance.randint(16, 30), chance.randint(62, 88)
            colour = chance.choice(["#9C3D32", "#2F6B52", "#33557F", "#B98A3C", "#6D3F6B", "#D8C39A", "#7B4A2A"])
            shelves += rect(x, bottom - height, width - 2, height, 3, colour) + rect(x + 2, bottom - height + 12, width - 6, 4, fill=GOLD_LIGHT, opacity=0.7)
            x += width + (22 if chance.random() < 0.07 else 0)
        shelves += rect(130, bottom, 580, 12, fill=WOOD_LIGHT)
    return (LAMPLIGHT + wall("#2F4F41", WOOD, WOOD_LIGHT) + shelves + rect(106, 302, 628, 24, 8, WOOD_LIGHT) + between_bays(lamp(500))
            + floor("#6E4226", "#523019", 280))


def salon():
    chance = random.Random(5)
    town = ""
    for x in range(170, 670, 56):
        top = chance.randint(540, 650)
        town += rect(x, top, 52, 200, fill="#2B2148") + "".join(
            rect(x + 9 + column * 20, y, 12, 14, fill="#FFD97A") for y in range(top + 14, 730, 28) for column in (0, 1) if chance.random() < 0.5)
    view = sky("#3A2C6E", "#F09A7A") + circle(480, 430, 30, "#FFF1C2") + town
    return (LAMPLIGHT + wall("#6E2F45", "#4A1F2E", "#D9A650") + window(view, "#EAD2A0") + curtains("#B5373F") + between_bays(lamp(500))
            + floor("#C9B79C", "#9B8468", 140, True))


def royal():
    chance = random.Random(2)
    castle = "".join(rect(x - w, top, w * 2, 240, fill="#2A3570") + path(f"M{x - w - 6} {top}L{x} {top - w * 2.4}L{x + w + 6} {top}Z", "#3F4C94")
                     + rect(x - 5, top + 22, 10, 20, 5, GOLD_LIGHT) for x, w, top in ((420, 34, 560), (350, 22, 620), (490, 22, 620), (290, 18, 664), (550, 18, 664)))
    view = sky("#0F1745", "#5A54A8") + "".join(path(star(chance.randint(190, 650), chance.randint(350, 560), 7, 3, 4), WHITE) for _ in range(22)) + castle
    column = (rect(-52, 284, 104, 576, fill="#EFE6D2") + "".join(rect(x, 330, 7, 490, 3, "#D3C5A6") for x in (-36, -14, 8, 30))
              + rect(-66, 284, 132, 36, 8, GOLD) + rect(-66, 830, 132, 40, 8, GOLD_DARK)
              + path("M-44 380H44V600L0 566L-44 600Z", "#5B2E91") + path("M-26 490V448L-12 466L0 440L12 466L26 448V490Z", GOLD))
    return (wall("#3B2A72", "#281B52", GOLD) + window(view, GOLD, bars=()) + curtains("#6F3BAE") + floor("#3A2F66", "#2A2050", 140, True)
            + between_bays(column))


def foyer():
    def picture(x, y, turn, sign, colour):
        return at(x, y, rect(-80, -104, 160, 208, 8, GOLD_DARK), rect(-66, -90, 132, 180, 4, CREAM), path(sign, colour), turn=turn)
    heart = "M0 44C-70 -6 -34 -62 0 -24C34 -62 70 -6 0 44Z"
    spade = "M0 -48C70 2 34 50 6 22L16 50H-16L-6 22C-34 50 -70 2 0 -48Z"
    stripes = "".join(rect(x, 284, 35, 478, fill=WHITE, opacity=0.06) for x in range(0, WIDTH, 70))
    return (LAMPLIGHT + wall("#A66B3C", WOOD, WOOD_LIGHT) + stripes + picture(210, 520, -2, heart, RED) + picture(420, 500, 0, spade, INK)
            + picture(630, 520, 2, "M0 -50L38 0L0 50L-38 0Z", RED) + between_bays(lamp(500)) + floor("#8A5731", "#6B4022", 280))


def table(felt, wood, trim):
    """A round table with two hands of cards, seen from a chair's height."""
    def hand(x, y, turn):
        return at(x, y, *(at(i * 11, 0, rect(-14, -20, 28, 40, 4, RED, stroke=CREAM, stroke_width=3), turn=turn + i * 12) for i in (-1, 0, 1)),
                  scale=(1, 0.55))
    return (ellipse(150, 226, 132, 20, "#000000", opacity=0.3)
            + "".join(line(f"M{x} 110L{foot} 222", darker(wood, 0.3), 18) for x, foot in ((74, 52), (226, 248)))
            + path("M4 76V98A146 68 0 0 0 296 98V76Z", darker(wood, 0.25)) + ellipse(150, 76, 146, 68, wood)
            + ellipse(150, 75, 128, 56, darker(felt, 0.25), stroke=trim, stroke_width=4) + ellipse(150, 78, 124, 51, felt)
            + ellipse(150, 76, 84, 32, lighter(felt, 0.1)) + hand(62, 80, -30) + hand(238, 80, 30))


def plaque(colour, trim):
    return (rect(0, 10, 160, 110, 28, darker(colour, 0.4)) + rect(0, 0, 160, 110, 28, colour)
            + rect(7, 7, 146, 96, 22, stroke=trim, stroke_width=3, opacity=0.8))


ROOMS = {  # what is drawn; felt, wood, trim and sign of its tables
    "RoomA": (garden, "#3E9A5F", "#E9DDBE", "#FFF6E6", "#2F8548"),
    "RoomB": (harbour, "#2F7FB5", "#C79A5E", "#F8F3E2", "#2A629D"),
    "RoomC": (library, "#9C3540", WOOD_LIGHT, GOLD_LIGHT, "#8C2F38"),
    "RoomD": (salon, "#23808A", "#A87445", GOLD, "#1F6F78"),
    "RoomE": (royal, "#6F3BAE", GOLD_DARK, GOLD_LIGHT, "#5B2E91"),
}

for name, (draw, felt, wood, trim, sign) in ROOMS.items():
    save(f"Menu/{name}_Wall", WIDTH, HEIGHT, draw())
    save(f"Menu/{name}_Table", 300, 250, table(felt, wood, trim))
    save(f"Menu/{name}_Sign", 160, 120, plaque(sign, trim), border="40 44 40 36")
save("Menu/Foyer_Wall", WIDTH, HEIGHT, foyer())

save("Menu/Bar", 64, 160, fade("bar", [(0, "#6A3E20"), (1, "#452510")]), rect(0, 0, 64, 160, fill="url(#bar)"),
     rect(0, 0, 64, 6, fill=GOLD_DARK), rect(0, 6, 64, 5, fill="#000000", opacity=0.25), border="8 8 8 16")
save("Menu/Medallion", 120, 124, circle(60, 64, 58, darker(GOLD_DARK, 0.35)), circle(60, 59, 58, GOLD), circle(60, 59, 51, "#4A2913"),
     glow("light", [(0, GOLD_LIGHT, 0.45), (1, GOLD_LIGHT, 0)]), circle(60, 59, 51, "url(#light)"))


def friend(x, y, size, shirt, skin, hair):
    return at(x, y, path("M-19 30C-19 4 19 4 19 30Z", shirt), circle(0, -4, 13, skin), path("M-13 -5C-15 -23 15 -23 13 -5C6 -13 -6 -13 -13 -5Z", hair),
              scale=size)


save("Menu/Friends", 64, 64, friend(43, 27, 0.95, GREEN, "#C98E62", INK), friend(23, 30, 1.05, BLUE, "#F6C9A0", "#B5652A"))


def miniature(wood, felt, trim, starred=False):
    sign = path(star(180, 112, 44, 19), trim, opacity=0.7) if starred else at(
        180, 112, *(at(i * 22, abs(i) * 5, rect(-24, -34, 48, 68, 6, CREAM, stroke=LINE, stroke_width=2), path("M0 -14L11 0L0 14L-11 0Z", RED), turn=i * 14)
                    for i in (-1, 0, 1)))
    return (rect(0, 10, 360, 224, 72, darker(wood, 0.3)) + rect(0, 0, 360, 224, 72, wood) + rect(20, 20, 320, 184, 54, darker(felt, 0.25))
            + rect(20, 26, 320, 178, 54, felt) + rect(38, 42, 284, 146, 40, stroke=trim, stroke_width=3, opacity=0.6) + sign)


for name, (_, felt, wood, trim, _) in ROOMS.items():
    save(f"Miniatures/tournament_popup_{name}", 360, 234, miniature(WOOD if name == "RoomA" else wood, felt, trim))
for rank, look in enumerate([("#6E4028", "#9A5B38", "#E9B083"), ("#59493F", "#64798E", "#E3EAF2"), (WOOD, "#B27E1C", GOLD_LIGHT),
                             ("#5A3A24", "#1F7A56", GOLD), ("#4E2A2A", "#A32C3E", GOLD)], 1):
    save(f"Miniatures/tournament_popup_Table_Tournament_{rank}", 360, 234, miniature(*look, starred=True))
save("Miniatures/tournament_miniature_desaturated", 360, 234, miniature("#5E5852", "#827C75", "#C9C4BD", starred=True))
