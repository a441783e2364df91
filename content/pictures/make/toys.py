"""The reward games: wheels, scratch cards and lucky boxes."""
import random

from icons import BRONZE, SILVER, VIOLET, coin, soft
from signs import suit
from sketch import (BLUE, CREAM, GOLD, GOLD_DARK, GOLD_LIGHT, GREEN, GREEN_DARK, RED, RED_DARK, WHITE, WOOD, WOOD_DARK, WOOD_LIGHT,
                    at, blur, circle, clipped, darker, ellipse, fade, glow, group, lighter, line, path, polar, polygon, rect, save, star)

SUITS = ("Spades", "Hearts", "Clubs", "Diamonds")
# The free wheel, then the paid tiers: rim, and the two colours of the small picture's fields.
WHEELS = {"Free": (WOOD_LIGHT, RED, BLUE), "0": (BRONZE, "#C8553D", "#F0A24A"), "1": (SILVER, BLUE, "#27508C"), "2": (GOLD, RED, "#8E2A33"),
          "3": ("#3FBF8A", "#1F7A5A", "#14513F"), "4": ("#E2506B", "#A82445", "#5E1730"), "5": ("#B68AF0", VIOLET, "#43266E")}
CARDS = ("#2F8F5B", "#2F6FBF", "#C2413B", "#7447B0")
BOXES = ((GREEN, GOLD), (BLUE, WHITE), (RED, GOLD), (VIOLET, GOLD_LIGHT))


def ring(x, y, r, width, colour, **more):
    return circle(x, y, r, stroke=colour, stroke_width=width, **more)


def rays(x, y, r, count, colour, **more):
    step = 360 / count
    return path("".join(polygon([(x, y), polar(x, y, r, i * step), polar(x, y, r, (i + 0.5) * step)]) for i in range(count)), colour, **more)


def rim(colour):
    sockets = "".join(circle(*polar(450, 450, 412, i * 15), 15, darker(colour, 0.5)) + circle(*polar(450, 450, 412, i * 15), 11, "#C9A56A") for i in range(24))
    return (fade("metal", [(0, lighter(colour, 0.3)), (0.5, colour), (1, darker(colour, 0.2))]) + ring(450, 456, 412, 64, darker(colour, 0.5))
            + ring(450, 450, 412, 64, "url(#metal)") + ring(450, 450, 441, 5, lighter(colour, 0.45), opacity=0.8) + ring(450, 450, 382, 8, darker(colour, 0.4)) + sockets)


def small_wheel(colours):
    edge, one, two = colours
    fields = "".join(path(polygon([(80, 84), polar(80, 84, 68, i * 45 - 112.5), polar(80, 84, 72, i * 45 - 90), polar(80, 84, 68, i * 45 - 67.5)]), (one, CREAM, two, CREAM)[i % 4]) for i in range(8))
    return (circle(80, 88, 72, darker(edge, 0.45)) + fields + ring(80, 84, 66, 13, edge) + "".join(circle(*polar(80, 84, 66, i * 30), 3.2, "#FFF6D0") for i in range(12))
            + circle(80, 86, 17, darker(edge, 0.4)) + circle(80, 84, 16, edge) + path(star(80, 84, 10, 4.5), WHITE) + soft("M68 6H92L80 32Z", RED_DARK, 7) + soft("M69 5H91L80 28Z", RED, 5))


def wheels():
    save("Wheel/Disc", 780, 780, circle(390, 390, 390, WHITE))
    save("Wheel/Shade", 780, 780, glow("g", [(0, "#2A1408", 0.5), (0.32, "#2A1408", 0.06), (0.6, WHITE, 0.07), (0.88, "#2A1408", 0), (1, "#2A1408", 0.4)]), circle(390, 390, 390, "url(#g)"))
    save("Wheel/Spoke", 390, 32, rect(0, 12.5, 384, 7, 3, GOLD_LIGHT), circle(366, 16, 14, WOOD_DARK), circle(366, 16, 11.5, GOLD), circle(366, 16, 6, "#FFF6D0"))
    save("Wheel/Bulbs", 900, 900, glow("g", [(0, WHITE), (0.3, "#FFF3C0"), (0.42, GOLD_LIGHT, 0.6), (1, GOLD, 0)]), *(circle(*polar(450, 450, 412, i * 30), 34, "url(#g)") for i in range(12)))
    save("Wheel/Hub", 180, 180, circle(90, 96, 80, "#2A1408", opacity=0.35), ring(90, 90, 74, 12, WOOD_DARK), coin(90, 87, 68))
    save("Wheel/Pointer", 100, 150, soft("M14 48A36 36 0 1 1 86 48L50 140Z", darker(RED_DARK, 0.3), 10), soft("M16 45A34 34 0 1 1 84 45L50 132Z", RED, 6),
         path("M50 8A34 34 0 0 1 86 46L50 134Z", RED_DARK, opacity=0.45), circle(50, 44, 19, GOLD_DARK), circle(50, 42, 17, GOLD), circle(45, 37, 6, "#FFF6D0"))
    save("Wheel/Stand", 620, 260, soft("M220 0H400L480 200H140Z", WOOD_DARK, 12), soft("M240 0H380L446 200H174Z", WOOD, 8), rect(30, 194, 560, 62, 26, WOOD_DARK), rect(30, 186, 560, 54, 26, WOOD_LIGHT), rect(70, 198, 480, 8, 4, GOLD, opacity=0.8))
    for name, colours in WHEELS.items():
        save(f"Wheel/Rim_{name}", 900, 900, rim(colours[0]))
        save(f"Wheel/Small_{name}", 160, 164, small_wheel(colours))
    for number in (1, 2, 3):
        chance = random.Random(number)
        d = "M" + "L".join(f"{100 + chance.randint(-55, 55)} {20 + i * 52}" for i in range(9))
        save(f"Wheel/Lightning_{number}", 200, 460, blur("b", 9), line(d, "#8FD0FF", 22, filter="url(#b)"), line(d, WHITE, 7))


def cards():
    for number, colour in enumerate(CARDS):
        shape = rect(0, 0, 1360, 860, 48)
        signs = "".join(at(70 + x * 122 + y % 2 * 61, 60 + y * 106, suit(SUITS[(x + y) % 4], 0, 0, 44, WHITE), turn=-15, opacity=0.06) for x in range(11) for y in range(8))
        notches = "".join(circle(520, 46 + i * 32, 5, darker(colour, 0.45)) for i in range(25))
        save(f"Scratch/Card_{number}", 1360, 874, glow("g", [(0, lighter(colour, 0.28)), (1, darker(colour, 0.18))], cx=0.2, cy=0.4, r=0.9), rect(0, 14, 1360, 860, 48, darker(colour, 0.55)),
             clipped("card", shape, rect(0, 0, 1360, 860, 0, "url(#g)"), rays(260, 380, 1400, 18, WHITE, opacity=0.06), signs), notches,
             rect(16, 16, 1328, 828, 36, stroke=GOLD, stroke_width=7), rect(548, 48, 764, 764, 34, darker(colour, 0.5), opacity=0.7))
    for name in SUITS:
        stripes = "".join(line(f"M{i * 28 - 230} 230l230 -230", WHITE, 7, opacity=0.16) for i in range(17))
        save(f"Scratch/Cover_{name}", 228, 228, fade("g", [(0, "#E9EEF3"), (0.45, "#B4BFCB"), (0.55, "#CDD5DE"), (1, "#93A1B1")], x2=1),
             clipped("c", rect(0, 0, 228, 228, 24), rect(0, 0, 228, 228, 0, "url(#g)"), stripes), ring(114, 116, 74, 7, WHITE, opacity=0.6), ring(114, 113, 74, 7, "#8493A5"),
             suit(name, 114, 117, 88, "#F4F7FA"), suit(name, 114, 113, 88, "#7C8B9E"))
    save("Scratch/Square", 228, 228, glow("g", [(0, WHITE), (1, "#EADCC0")], r=0.75), rect(1, 1, 226, 226, 24, "url(#g)"))
    save("Scratch/Square_Gold", 228, 228, glow("g", [(0, "#FFF3C0"), (1, GOLD)], r=0.75), clipped("c", rect(0, 0, 228, 228, 24), rect(0, 0, 228, 228, 0, "url(#g)"), rays(114, 96, 240, 12, WHITE, opacity=0.3)), rect(4, 4, 220, 220, 21, stroke=GOLD_DARK, stroke_width=8))


def clover(x, y, size):
    leaf = path("M0 0C-46 -22 -40 -62 -16 -62C-6 -62 0 -54 0 -48C0 -54 6 -62 16 -62C40 -62 46 -22 0 0Z", GREEN) + path("M0 0V-48C0 -54 6 -62 16 -62C40 -62 46 -22 0 0Z", GREEN_DARK, opacity=0.45) + line("M0 -8V-36", lighter(GREEN, 0.5), 3.5)
    leaves = [at(0, 0, leaf, turn=45 + i * 90) for i in range(4)]
    return at(x, y, line("M0 0Q0 50 18 70", GREEN_DARK, 9), at(0, 4, *(at(0, 0, leaf.replace(GREEN, darker(GREEN_DARK)), turn=45 + i * 90) for i in range(4))), *leaves, scale=size / 150)


def box_parts(colour, band):
    back = soft("M34 40L58 8H242L266 40V60H34Z", darker(colour, 0.55), 6)
    front = (rect(30, 36, 240, 196, 18, darker(colour, 0.3)) + rect(30, 36, 240, 182, 18, colour) + path("M226 36H252Q270 36 270 54V200Q270 218 252 218H226Z", darker(colour, 0.14))
             + rect(126, 36, 48, 196, 0, darker(band, 0.2)) + rect(126, 36, 48, 182, 0, band) + "".join(path(star(x, y, 13, 6), WHITE, opacity=0.3) for x, y in ((62, 100), (96, 150), (60, 190), (204, 104), (240, 150), (204, 190))))
    loop = path("M150 78C110 0 50 20 78 62C92 80 130 80 150 78Z", band) + path("M150 78C118 34 88 40 98 58C106 72 134 76 150 78Z", darker(band, 0.3))
    lid = (loop + at(300, 0, loop, scale=(-1, 1)) + rect(12, 76, 276, 72, 18, darker(colour, 0.3)) + rect(12, 72, 276, 64, 18, lighter(colour, 0.14))
           + rect(122, 72, 56, 76, 0, darker(band, 0.2)) + rect(122, 72, 56, 64, 0, band) + rect(130, 56, 40, 32, 14, darker(band, 0.1)) + line("M34 86H100", WHITE, 6, opacity=0.35))
    return back, front, lid


def boxes():
    for tier, colours in enumerate(BOXES):
        back, front, lid = box_parts(*colours)
        save(f"LuckyBox/Back_{tier}", 300, 236, back)
        save(f"LuckyBox/Front_{tier}", 300, 236, front)
        save(f"LuckyBox/Lid_{tier}", 300, 150, lid)
    save("LuckyBox/Clover", 160, 170, clover(80, 76, 160))
    save("LuckyBox/Shadow", 340, 70, glow("g", [(0, "#0B1A10", 0.6), (1, "#0B1A10", 0)]), ellipse(170, 35, 170, 35, "url(#g)"))
    curtain = path("M0 0H190C180 260 130 430 56 520C90 620 100 760 104 900H0Z", RED_DARK) + "".join(line(f"M{x} 0C{x} 240 {x * 0.7} 420 {x * 0.26} 520C{x * 0.45} 640 {x * 0.5} 760 {x * 0.52} 900", RED, 22) for x in (40, 100, 160)) + line("M0 526Q34 536 62 516", GOLD, 16)
    swags = "".join(path(f"M{i * 170} 0h170v36q-85 70 -170 0Z", RED) + line(f"M{i * 170} 36q85 70 170 0", GOLD, 7) for i in range(8))
    save("LuckyBox/Stage", 1360, 914, glow("g", [(0, "#2F7D6B"), (1, "#12332F")], cy=0.5, r=0.7), fade("f", [(0, WOOD_LIGHT), (1, WOOD)]), rect(0, 14, 1360, 900, 44, darker(WOOD_DARK, 0.4)),
         clipped("c", rect(0, 0, 1360, 900, 44), rect(0, 0, 1360, 900, 0, "url(#g)"), rays(680, 560, 1200, 16, WHITE, opacity=0.04), rect(0, 590, 1360, 310, 0, "url(#f)"),
                 *(line(f"M{680 + i * 130} 592L{680 + i * 175} 900", WOOD_DARK, 3, opacity=0.35) for i in range(-5, 6)), rect(0, 584, 1360, 12, 0, WOOD_DARK), curtain, at(1360, 0, curtain, scale=(-1, 1)), swags),
         rect(5, 5, 1350, 890, 40, stroke=GOLD_DARK, stroke_width=10))


def draw():
    wheels()
    cards()
    boxes()


if __name__ == "__main__":
    draw()
