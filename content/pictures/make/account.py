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


def crop_window():
    """Darkens all but the round window in its middle."""
    hole = "M0 0H1100V600H0ZM320 300A230 230 0 1 0 780 300A230 230 0 1 0 320 300Z"
    return path(hole, "#1C100A", opacity=0.6, fill_rule="evenodd"), circle(550, 300, 230, stroke=PAPER, stroke_width=6)


def snapshot():
    sitter = (rect(0, 0, 204, 204, 6, "#9FD3F0"), circle(164, 42, 22, GOLD_LIGHT), path("M0 150Q60 110 120 146T204 132V204H0Z", GREEN),
              path("M40 204Q44 142 102 142Q160 142 164 204Z", RED), circle(102, 88, 46, WOOD_DARK), circle(102, 98, 38, "#F0BE96"),
              line("M88 94v3M116 94v3", INK, 7), line("M88 114Q102 126 116 114", INK, 4))
    card = rect(0, 6, 240, 276, 12, CREAM_LIP), rect(0, 0, 240, 276, 12, WHITE), at(18, 18, *sitter)
    return (at(46, 10, *card, turn=7),)


def draw():
    save("Profile/CropWindow", 1100, 600, *crop_window())
    save("Profile/Snapshot", 300, 330, *snapshot())
    save("Login/Letter", 260, 220, *letter())
    save("Login/Safe", 400, 400, *safe())
    for rank, colour in enumerate((GOLD, "#B9C2CC", "#CE8A52"), 1):
        save(f"Leaderboards/Place_{rank}", 112, 120, *place(colour))


if __name__ == "__main__":
    draw()
