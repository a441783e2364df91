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


def draw():
    for number_ in range(1, 5):
        save(f"Match/Lightning_{number_}", 400, 200, bolt(number_))
    save("Match/Won", 128, 128, mark(GREEN, "M38 64L56 82L90 44"))
    save("Match/Lost", 128, 128, mark(RED, "M43 41L85 83M85 41L43 83"))
    save("Match/Socket", 128, 128, circle(64, 64, 58, "#C9AE82"), circle(64, 68, 53, "#E9D7B5"))


if __name__ == "__main__":
    draw()
