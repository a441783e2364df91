"""The ranks of the club clash, and the emblem of a club that has none."""
from prizes import SHIELDS
from sketch import GREY, GREY_DARK, WHITE, at, circle, darker, lighter, line, path, save, star

DIVISIONS = {"Bronze": "#C9804A", "Silver": "#B4BDC9", "Gold": "#FFB931", "Platinum": "#5CC9B5", "Diamond": "#7C9CF5"}
BADGE = "M64 8L102 28V76L64 98L26 76V28Z"
WING = "M28 {0}C16 {0} 8 {1} 3 {2}C14 {2} 22 {1} 28 {1}Z"


def badge(colour, feathers):
    wing = "".join(path(WING.format(50 + 14 * i, 38 + 14 * i, 28 + 15 * i), darker(colour, 0.1 + 0.08 * i)) for i in range(feathers))
    return (wing + at(128, 0, wing, scale=(-1, 1)) + at(0, 4, path(BADGE, darker(colour, 0.35))) + path(BADGE, lighter(colour, 0.3))
            + at(64, 53, at(-64, -53, path(BADGE, colour)), scale=0.8))


def gem(colour):
    return path("M50 36H78L87 49L64 76L41 49Z", WHITE) + line("M41 49H87M56 49L64 75L72 49", lighter(colour, 0.3), 3)


def tier(colour, count):
    places = [64 + 28 * (i - (count - 1) / 2) for i in range(count)]
    return "".join(circle(x, 106, 15, darker(colour, 0.45)) + at(x, 106, path(star(0, 0, 12, 5.5), "#FFF6E6")) for x in places)


def draw():
    for feathers, (name, colour) in enumerate(DIVISIONS.items()):
        for count in (1, 2, 3):
            save(f"Ranks/{name}_{count}", 128, 128, badge(colour, min(feathers, 3)), gem(colour), tier(colour, count))
    save("Ranks/Unknown", 128, 128, at(0, 10, badge(GREY, 0), line("M53 44C53 30 76 30 76 44C76 53 64 52 64 61", WHITE, 7), circle(64, 73, 4.5, WHITE)))
    shield = SHIELDS["point"]
    save("Emblems/Plain", 128, 128, at(0, 3, path(shield, GREY_DARK)), path(shield, lighter(GREY)), at(64, 64, at(-64, -64, path(shield, GREY)), scale=0.86))


if __name__ == "__main__":
    draw()
