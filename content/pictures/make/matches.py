"""What stands between two players, and the marks of a run."""
import random

from sketch import *


def bolt(seed):
    chance = random.Random(seed)
    points = [(10 + 380 * i / 9, 100 + (chance.uniform(-62, 62) if 0 < i < 9 else 0)) for i in range(10)]
    way = "M" + "L".join(f"{number(x)} {number(y)}" for x, y in points)
    return line(way, "#FFB931", 18, opacity=0.35) + line(way, "#FFD98A", 9) + line(way, WHITE, 4)


def mark(colour, way):
    return circle(64, 67, 56, darker(colour)) + circle(64, 62, 56, colour) + line(way, WHITE, 14)


def laurel(side):
    """Half of the wreath behind an arena's cup."""
    leaves = []
    for step in range(7):
        x, y = polar(140, 118, 104, 180 + side * (38 + 17 * step))
        leaves.append(at(x, y, ellipse(0, 0, 10, 22, "#E8A21F" if step % 2 else "#FFC94D"), turn=side * (100 + 17 * step)))
    return group(*leaves)


def pedestal():
    stone, shade = "#F4E7CF", "#D9C29A"
    flutes = [rect(88 + 23 * i, 226, 12, 70, 6, shade) for i in range(5)]
    return group(circle(140, 118, 92, "#1B3440"), circle(140, 118, 82, "#2A5262"), laurel(1), laurel(-1),
                 rect(74, 212, 132, 100, 0, stone), *flutes, rect(52, 198, 176, 26, 10, shade), rect(52, 192, 176, 24, 10, stone))


def draw():
    save("Match/Pedestal", 280, 312, pedestal())
    for number_ in range(1, 5):
        save(f"Match/Lightning_{number_}", 400, 200, bolt(number_))
    save("Match/Won", 128, 128, mark(GREEN, "M38 64L56 82L90 44"))
    save("Match/Lost", 128, 128, mark(RED, "M43 41L85 83M85 41L43 83"))
    save("Match/Socket", 128, 128, circle(64, 64, 58, "#C9AE82"), circle(64, 68, 53, "#E9D7B5"))


if __name__ == "__main__":
    draw()
