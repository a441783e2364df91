"""The season pass: a badge and a ground for each season, its point, its tickets."""
from sketch import *


def blossom():
    return "".join(at(0, 0, ellipse(0, -27, 19, 26, "#FFC2D4"), turn=72 * i) for i in range(5)) + circle(0, 0, 15, GOLD)


def sun():
    return path(star(0, 0, 56, 38, 12), GOLD_LIGHT) + circle(0, 0, 33, GOLD) + circle(-8, -8, 16, GOLD_LIGHT, opacity=0.6)


def leaf():
    return at(0, 0, path("M0 -56C44 -26 44 22 0 44C-44 22 -44 -26 0 -56Z", "#FFB35C"),
              line("M0 -34V58M0 -4L18 -20M0 18L22 0M0 -4L-18 -20M0 18L-22 0", "#B5562A", 5), turn=20)


SEASONS = [(blossom, "#3F9470"), (sun, "#2F7FB5"), (leaf, "#9C4A35")]

for season, (sign, colour) in enumerate(SEASONS, 1):
    ribbons = "".join(at(100, 110, path("M-20 0H20V96L0 80L-20 96Z", RED_DARK), turn=turn) for turn in (-24, 24))
    save(f"Pass/Logo_{season}", 200, 210, ribbons, path(star(100, 96, 92, 80, 16), GOLD_DARK), path(star(100, 92, 92, 80, 16), GOLD),
         circle(100, 92, 72, darker(colour, 0.3)), circle(100, 92, 66, colour), at(100, 92, sign()))
    save(f"Pass/Ground_{season}", 120, 240, fade("ground", [(0, lighter(colour, 0.12)), (1, darker(colour, 0.35))]),
         rect(0, 0, 120, 240, 28, "url(#ground)"), border="32 32 32 32")

save("Pass/Point", 64, 64, path(star(32, 34, 30, 24, 6), "#5B2E91"), path(star(32, 31, 30, 24, 6), "#9A62E0"), path(star(32, 32, 17, 8), WHITE))


def ticket(colour, mark):
    shape = "M14 0H206Q220 0 220 14V44A20 20 0 0 0 220 84V114Q220 128 206 128H14Q0 128 0 114V84A20 20 0 0 0 0 44V14Q0 0 14 0Z"
    return at(120, 84, at(-110, -64, at(0, 8, path(shape, darker(colour, 0.3))), path(shape, colour),
                          rect(30, 14, 160, 100, 12, stroke=lighter(colour, 0.6), stroke_width=4, stroke_dasharray="10 8"), mark), turn=-8)


STAR = path(star(110, 66, 40, 18), WHITE)
save("Pass/Ticket_Free", 240, 170, ticket(BLUE, circle(110, 64, 26, WHITE)))
save("Pass/Ticket_Gold", 240, 170, ticket(GOLD, STAR))
save("Pass/Ticket_Boost", 240, 170, ticket("#9A62E0", path("M122 22L80 72H106L96 108L140 54H113Z", GOLD_LIGHT)))
