"""What the dialogs of the account show: log-in, profile and rankings."""
from sketch import *


def letter():
    sheet = rect(58, 14, 144, 130, 12, WHITE) + line("M84 48H176M84 74H150", LINE, 9)
    return (rect(20, 76, 220, 132, 18, GOLD_DARK), sheet,
            path("M20 92L130 160L240 92V190Q240 208 222 208H38Q20 208 20 190Z", GOLD),
            line("M30 198L104 146M230 198L156 146", GOLD_DARK, 5),
            circle(130, 160, 25, RED_DARK), circle(130, 157, 25, RED), line("M119 158L128 166L142 148", WHITE, 6))


def safe():
    shield = "M200 22Q270 66 348 70V196Q348 312 200 378Q52 312 52 196V70Q130 66 200 22Z"
    inner = "M200 58Q258 90 318 98V196Q318 290 200 344Q82 290 82 196V98Q142 90 200 58Z"
    return (at(0, 10, path(shield, GOLD_DARK)), path(shield, GOLD), path(inner, BLUE),
            path("M200 58Q258 90 318 98V196Q318 290 200 344Z", BLUE_DARK),
            line("M162 178V152A38 38 0 0 1 238 152V178", PAPER, 18),
            rect(138, 178, 124, 102, 20, CREAM_LIP), rect(138, 172, 124, 100, 20, PAPER),
            circle(200, 212, 14, INK), line("M200 216V242", INK, 12))


def place(colour):
    """A medal for one of the first three places; the screen writes the number on it."""
    ribbons = path("M30 62L14 106L34 100L44 116L58 74Z", RED_DARK) + path("M82 62L98 106L78 100L68 116L54 74Z", RED)
    return ribbons, circle(56, 52, 44, darker(colour)), circle(56, 48, 44, colour), circle(56, 48, 33, lighter(colour, 0.35))


if __name__ == "__main__":
    save("Login/Letter", 260, 220, *letter())
    save("Login/Safe", 400, 400, *safe())
    for rank, colour in enumerate((GOLD, "#B9C2CC", "#CE8A52"), 1):
        save(f"Leaderboards/Place_{rank}", 112, 120, *place(colour))
