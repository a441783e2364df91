"""The cards: 52 faces, the four-colour diamonds and clubs, backs, shadows and highlights."""
from courts import CLOTHS, figure
from signs import rank, suit
from sketch import (
    GOLD, GOLD_DARK, GOLD_LIGHT, GREEN_DARK, RED_DARK, WHITE, at, blur, circle, clipped, fade, group, line, mix, path, polygon, rect,
    save, star)

WIDTH, HEIGHT, CORNER = 240, 336, 20
FACE, EDGE = "#FFFDF8", "#D8CAB2"
INKS = {"Hearts": "#D8352A", "Diamonds": "#D8352A", "Spades": "#1E2530", "Clubs": "#1E2530",
        "DiamondsFour": "#2F74C8", "ClubsFour": "#2C8A4B"}

LEFT, MIDDLE, RIGHT = 93, 120, 147
ROWS = {2: (70, 266), 3: (70, 168, 266), 4: (58, 131, 205, 278)}


def places(value):
    """Where the pips of a number card stand."""
    sides = {4: 2, 5: 2, 6: 3, 7: 3, 8: 3, 9: 4, 10: 4}.get(value)
    if not sides:
        return [(MIDDLE, y) for y in ROWS[value]]
    rows = ROWS[sides]
    centre = {5: [168], 7: [119], 8: [119, 217], 9: [168], 10: [94.5, 241.5]}.get(value, [])
    return [(x, y) for y in rows for x in (LEFT, RIGHT)] + [(MIDDLE, y) for y in centre]


def pips(value, sign, ink):
    size = 46 if value < 4 else 37 if value < 9 else 35
    return "".join(at(x, y, suit(sign, 0, 0, size, ink), turn=180 if y > 168 else None) for x, y in places(value))


def ace(sign, ink):
    return circle(120, 168, 62, mix(ink, FACE, 0.9)) + suit(sign, 120, 168, 92, ink)


def court(sign, value, cloth):
    """The figure and its twin, parted by a sash that runs through the middle."""
    half = clipped("half", path("M-58-160H58V-14L-58 14Z"), figure(sign, value, cloth))
    sash = line("M-70 17L70-17", cloth.fold, 19) + line("M-70 17L70-17", GOLD, 13) + jewel(cloth)
    return clipped("panel", rect(64, 20, 112, 296, 14), rect(64, 20, 112, 296, 14, cloth.ground),
                   at(120, 168, half + group(half.replace('id="half"', 'id="twin"'), transform="rotate(180)") + sash))


def jewel(cloth):
    return path(polygon([(0, -13), (13, 0), (0, 13), (-13, 0)]), GOLD_LIGHT, stroke=GOLD_DARK, stroke_width=3, stroke_linejoin="round") + circle(0, 0, 5, cloth.main)


def face(sign, value, colours):
    ink = INKS[colours]
    index = rank(value, 36, 16, 66, ink) + suit(sign, 36, 111, 42, ink)
    if value == 1:
        middle = ace(sign, ink)
    elif value > 10:
        middle = court(sign, value, CLOTHS[colours])
    else:
        middle = pips(value, sign, ink)
    return paper() + middle + index + group(index, transform="rotate(180 120 168)")


def paper():
    return rect(0, 0, WIDTH, HEIGHT, CORNER, EDGE) + rect(2, 2, WIDTH - 4, HEIGHT - 4, CORNER - 2, FACE)


def back(colour, pattern):
    deep = mix(colour, "#1A0F08", 0.28)
    soft = mix(colour, WHITE, 0.16)
    field = rect(14, 14, 212, 308, 12)
    return (paper() + clipped("field", field, rect(14, 14, 212, 308, 12, colour), pattern(soft, deep))
            + rect(23, 23, 194, 290, 8, "none", stroke=mix(colour, "#FFE9C2", 0.55), stroke_width=4))


def lattice(soft, deep):
    lines = "".join(f"M{x} 14l308 308M{x} 322l308-308" for x in range(-300, 240, 44))
    dots = "".join(circle(14 + 22 * i, 14 + 22 * j, 4.5, soft) for i in range(11) for j in range(15) if (i + j) % 2)
    return line(lines, deep, 5) + dots + medal(soft, deep)


def medal(soft, deep):
    """Four suits round a jewel: the middle of every back, the same from either end."""
    petal = suit("Hearts", 0, -24, 30, soft)
    return circle(120, 168, 52, deep) + circle(120, 168, 44, "none", stroke=GOLD, stroke_width=5) + at(
        120, 168, *(group(petal, transform=f"rotate({a})") for a in (0, 90, 180, 270)), circle(0, 0, 5.5, GOLD))


def waves(soft, deep):
    rows = "".join("".join(circle(x + (18 if row % 2 else 0), 340 - row * 18, 19, c) + circle(x + (18 if row % 2 else 0), 340 - row * 18, 11, d)
                           for x in range(0, 250, 36)) for row in range(19, -1, -1) for c, d in [(deep, soft) if row % 2 else (soft, deep)])
    return rows + medal(soft, deep)


def stars(soft, deep):
    sky = "".join(path(star(x + (24 if j % 2 else 0), 38 + j * 32.5, 9, 4, 4), soft) for j in range(9) for x in range(24, 240, 48))
    return sky + medal(soft, deep)


def stripes(soft, deep):
    bands = "".join(path(f"M{x} 0h20v336h-20Z", deep) for x in range(10, 240, 40))
    hearts = "".join(suit("Diamonds", x, y, 20, soft) for x in range(40, 240, 40) for y in range(48, 320, 48))
    return bands + hearts + medal(soft, deep)


def leaves(soft, deep):
    leaf = path("M0 0C14-10 26-8 34 0C26 8 14 10 0 0Z", soft) + line("M4 0H24", deep, 2.4)
    twigs = "".join(at(x, y, leaf, turn=t) for x in range(20, 240, 50) for y in range(26, 340, 48) for t in (-50, -130, 90))
    return twigs + medal(soft, deep)


BACKS = {"Red": (RED_DARK, lattice), "Blue": ("#2A5C94", waves), "Green": (GREEN_DARK, leaves),
         "Violet": ("#6A4385", stars), "Wood": ("#8A5430", stripes)}


def draw():
    for sign in ("Hearts", "Diamonds", "Spades", "Clubs"):
        for value in range(1, 14):
            save(f"Cards/{sign}_{value}", WIDTH, HEIGHT, face(sign, value, sign))
            if sign in ("Diamonds", "Clubs"):
                save(f"Cards/Four/{sign}_{value}", WIDTH, HEIGHT, face(sign, value, sign + "Four"))
    for name, (colour, pattern) in BACKS.items():
        save(f"Cards/Back_{name}", WIDTH, HEIGHT, back(colour, pattern))
    save("Cards/Blank", WIDTH, HEIGHT, paper())
    highlights()


def highlights():
    """White, for the code to tint. The shadows and the glow reach beyond the card: their card stands in the middle."""
    save("Cards/Shadow", 300, 396, blur("soft", 10), rect(30, 34, 240, 336, 22, "#1C100A", filter="url(#soft)", opacity=0.5), border="70 70 70 70")
    save("Cards/ShadowSlight", 272, 368, blur("soft", 4), rect(16, 19, 240, 336, 22, "#1C100A", filter="url(#soft)", opacity=0.4), border="50 50 50 50")
    save("Cards/Highlight_Border", WIDTH, HEIGHT, rect(5, 5, 230, 326, 16, "none", stroke=WHITE, stroke_width=10), border="40 40 40 40")
    save("Cards/Highlight_Solid", WIDTH, HEIGHT, rect(0, 0, WIDTH, HEIGHT, CORNER, WHITE), border="40 40 40 40")
    save("Cards/Highlight_Edge", WIDTH, HEIGHT, fade("edge", [(0, WHITE, 0.08), (0.42, WHITE, 0.12), (1, WHITE, 0.75)]),  # the corner's number stays clear
         rect(0, 0, WIDTH, HEIGHT, CORNER, "url(#edge)"), rect(5, 5, 230, 326, 16, "none", stroke=WHITE, stroke_width=10), border="40 40 40 40")
    save("Cards/Glow", 320, 416, blur("soft", 12), rect(34, 34, 252, 348, 26, WHITE, filter="url(#soft)"), border="80 80 80 80")
    save("Cards/Bulb", 64, 64, blur("soft", 5), circle(32, 32, 18, WHITE, filter="url(#soft)", opacity=0.8), circle(32, 32, 11, WHITE))
    save("Cards/Slot", WIDTH, HEIGHT, rect(4, 4, 232, 328, 18, WHITE, fill_opacity=0.14, stroke=WHITE, stroke_width=6, stroke_opacity=0.45), border="40 40 40 40")


if __name__ == "__main__":
    draw()
