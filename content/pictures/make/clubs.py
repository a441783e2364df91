"""What the club clash is played with."""
from sketch import *

SHIELD = "M64 6C80 16 98 20 114 20V62C114 92 92 112 64 122C36 112 14 92 14 62V20C30 20 48 16 64 6Z"


def card(turn, pip):
    return at(32, 52, rect(-13, -46, 26, 40, 5, CREAM_LIP), rect(-13, -48, 26, 39, 5, PAPER),
              path("M0 -38L7 -29L0 -20L-7 -29Z", pip), turn=turn)


save("Clubs/Shield", 128, 128,
     at(0, 4, path(SHIELD, GOLD_DARK)), path(SHIELD, GOLD),
     at(12.8, 12, path(SHIELD, BLUE), path("M64 6C80 16 98 20 114 20V62C114 92 92 112 64 122Z", BLUE_DARK), scale=0.8),
     path(star(64, 60, 27, 12), PAPER))
save("Clubs/Shield_Empty", 128, 128, path(SHIELD, "#000000", fill_opacity=0.22))
save("Clubs/Points", 64, 64,
     circle(32, 34, 30, darker("#8E5BC8")), circle(32, 31, 30, "#8E5BC8"),
     at(6.4, 8, card(-24, BLUE), card(24, RED), scale=0.8))
save("Clubs/Hex", 96, 96,
     path(polygon(polar(48, 48, 42, 30 + 60 * i) for i in range(6)), "#E6E6E6", stroke=WHITE, stroke_width=8,
          stroke_linejoin="round"))
save("Clubs/Versus", 128, 128,
     path(star(64, 64, 63, 44, 10), GOLD_DARK), path(star(64, 62, 56, 40, 10), GOLD),
     path("M72 26L44 68H60L54 98L84 54H67Z", PAPER))
save("Clubs/Chevron", 48, 32, line("M8 24L24 8L40 24", WHITE, 10))
