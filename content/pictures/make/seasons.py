"""The signs of the seasons' rooms."""
from sketch import *

save("Seasons/Summer", 152, 152,
     *[at(76, 76, path("M-11 -46L0 -73L11 -46Z", "#FF9E2C"), turn=turn) for turn in range(0, 360, 30)],
     circle(76, 79, 43, GOLD_DARK), circle(76, 75, 43, GOLD), circle(64, 62, 16, PAPER, fill_opacity=0.35))
save("Seasons/Spring", 152, 152,
     *[at(76, y, path("M0 0C-36 -24 -32 -66 -8 -70L0 -60L8 -70C32 -66 36 -24 0 0Z", colour), turn=turn)
       for y, colour in ((80, "#D9769C"), (76, "#FFC4DA")) for turn in range(0, 360, 72)],
     circle(76, 78, 18, GOLD_DARK), circle(76, 75, 18, GOLD))
LEAF = "M0 -68L14 -38L32 -46L28 -12L54 -28L50 -6L66 2L30 32L34 46L0 40"
save("Seasons/Autumn", 152, 152,
     at(76, 74, rect(-3, 20, 6, 50, 3, "#8A4A1E"), path(LEAF + "Z", "#E8792B"),
        '<g transform="scale(-1 1)">' + path(LEAF + "Z", "#FFA53D") + "</g>", turn=14))
save("Seasons/Winter", 152, 152,
     *[at(76, y, rect(-5, -68, 10, 68, 5, colour),
          *[at(0, -40, rect(-4, -24, 8, 26, 4, colour), turn=side) for side in (-48, 48)], turn=turn)
       for y, colour in ((79, "#7FA8D6"), (75, "#F2F9FF")) for turn in range(0, 360, 60)])
