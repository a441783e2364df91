"""What players collect and show: emotes, club emblems, dice."""
from icons import BOLT, CROWN, dice
from signs import suit
from sketch import (
    BLUE, BLUE_DARK, FELT, GOLD, GOLD_DARK, GOLD_LIGHT, GREEN, GREEN_DARK, RED, RED_DARK, WHITE, at, circle, clipped, darker, ellipse, group,
    lighter, line, path, rect, save, star)

FACE, FACE_DARK, FACE_LIGHT, FEATURE, INSIDE, TONGUE, TEAR = "#FFCB4D", "#E39A22", "#FFE08A", "#5A3219", "#8C3B2A", "#F08A7A", "#6CBCF0"


# Emotes, 128 x 128

def head(colour=FACE, shade=FACE_DARK):
    return circle(64, 68, 54, shade) + circle(64, 62, 54, colour) + path("M24 44C30 28 42 20 56 18", stroke=lighter(colour, 0.45), stroke_width=8, stroke_linecap="round")


def both(part):
    return part + group(part, transform="translate(128 0) scale(-1 1)")


def eyes(y=54):
    return both(ellipse(83, y, 7, 9.5, FEATURE) + circle(85.5, y - 3.5, 2.6, WHITE))


def grin(y=72):
    shape = f"M34 {y}H94C92 {y + 34} 36 {y + 34} 34 {y}Z"
    return clipped("mouth", path(shape), path(shape, INSIDE), ellipse(64, y + 30, 21, 14, TONGUE), rect(30, y - 2, 68, 9, 0, WHITE))


def arcs(y=56):
    return both(line(f"M73 {y}Q83 {y - 15} 93 {y}", FEATURE, 7))


EMOTES = {
    "Smile": lambda: head() + eyes() + line("M40 78Q64 100 88 78", FEATURE, 7),
    "Laugh": lambda: head() + arcs() + grin() + both(path("M104 54C114 62 118 74 110 78C102 80 100 68 104 54Z", TEAR)),
    "Wink": lambda: head() + ellipse(45, 54, 7, 9.5, FEATURE) + line("M73 55Q83 46 94 53", FEATURE, 7) + line("M42 78Q66 98 88 74", FEATURE, 7),
    "Love": lambda: head() + both(suit("Hearts", 84, 52, 33, RED)) + grin(76),
    "Cool": lambda: head() + both(path("M64 42H106C106 66 96 70 86 70C74 70 68 62 66 50H64Z", "#2A2426") + line("M78 50L86 47", "#7C7680", 5)) + line("M44 86Q66 98 86 80", FEATURE, 7),
    "Wow": lambda: head() + eyes(50) + both(line("M74 32Q84 26 94 32", FEATURE, 5.5)) + ellipse(64, 88, 13, 17, INSIDE) + ellipse(64, 97, 8.5, 6.5, TONGUE),
    "Sad": lambda: head() + eyes(58) + both(line("M74 38L92 45", FEATURE, 5.5)) + line("M44 94Q64 76 84 94", FEATURE, 7),
    "Cry": lambda: head() + both(line("M74 54Q84 64 94 54", FEATURE, 7) + rect(78, 62, 12, 44, 6, TEAR)) + ellipse(64, 86, 12, 11, INSIDE),
    "Angry": lambda: head("#F0743E", "#BF4A1E") + eyes(60) + both(line("M73 48L96 38", FEATURE, 7.5)) + line("M46 94Q64 82 82 94", FEATURE, 7),
    "Sleepy": lambda: head() + both(line("M73 58Q83 66 93 58", FEATURE, 7)) + ellipse(64, 88, 9, 8, INSIDE) + line("M92 14H108L92 30H108", BLUE, 6.5),
    "Thinking": lambda: head() + eyes(52) + line("M36 34Q46 28 55 33M74 28Q86 20 95 29", FEATURE, 5.5) + line("M46 82H76", FEATURE, 7)
    + line("M40 118L52 100", FACE_DARK, 19) + line("M40 116L52 98M50 104L70 98", "#FFD873", 13),
    "ThumbsUp": lambda: path("M36 60L56 16C60 8 76 10 76 24L72 50H102C114 50 114 64 106 68C114 72 112 86 104 88C108 94 104 106 96 106H58C48 106 42 102 36 98Z", FACE_DARK, transform="translate(0 6)")
    + path("M36 60L56 16C60 8 76 10 76 24L72 50H102C114 50 114 64 106 68C114 72 112 86 104 88C108 94 104 106 96 106H58C48 106 42 102 36 98Z", FACE)
    + line("M82 68H103M82 87H101", FACE_DARK, 5) + rect(12, 52, 26, 62, 8, BLUE_DARK) + rect(12, 52, 26, 56, 8, BLUE),
}


# Club emblems, 128 x 128: a shield, two tones, and a sign of 64

SHIELDS = {
    "point": "M64 6C80 16 96 20 114 20V62C114 92 92 112 64 124C36 112 14 92 14 62V20C32 20 48 16 64 6Z",
    "round": "M64 6C96 6 120 30 120 62C120 96 96 122 64 122C32 122 8 96 8 62C8 30 32 6 64 6Z",
    "flat": "M14 10H114V72C114 100 88 110 64 124C40 110 14 100 14 72Z",
    "crest": "M14 18C28 22 40 16 46 8C54 14 74 14 82 8C88 16 100 22 114 18C108 38 118 52 114 74C108 102 84 112 64 124C44 112 20 102 14 74C10 52 20 38 14 18Z",
}
CREAM = "#FFF8EC"


def stroke(d, width=7):
    return line(d, CREAM, width)


SIGNS = {
    "spade": suit("Spades", 32, 32, 52, CREAM), "heart": suit("Hearts", 32, 33, 50, CREAM), "diamond": suit("Diamonds", 32, 32, 54, CREAM), "clover": suit("Clubs", 32, 32, 54, CREAM),
    "crown": path(CROWN, CREAM, stroke=CREAM, stroke_width=5, stroke_linejoin="round") + stroke("M11 55H53", 6),
    "star": path(star(32, 34, 25, 11.5), CREAM, stroke=CREAM, stroke_width=5, stroke_linejoin="round"),
    "bolt": path(BOLT, CREAM, stroke=CREAM, stroke_width=5, stroke_linejoin="round"),
    "flame": path("M34 4C38 17 53 23 53 40C53 52 44 60 32 60C20 60 11 52 11 40C11 31 17 26 20 18C25 21 26 25 27 29C33 23 35 14 34 4Z", CREAM),
    "moon": path("M40 6C20 10 8 26 12 42C17 58 38 64 54 50C36 50 26 36 30 22C32 14 36 9 40 6Z", CREAM) + path(star(49, 19, 8, 3.2, 4), CREAM),
    "sun": circle(32, 32, 13, CREAM) + stroke("M32 5V10M32 54V59M5 32H10M54 32H59M13 13L16.5 16.5M47.5 47.5L51 51M51 13L47.5 16.5M16.5 47.5L13 51", 6),
    "horseshoe": stroke("M18 54C8 36 10 10 32 10C54 10 56 36 46 54", 12) + stroke("M11 56H23M41 56H53", 7),
    "anchor": circle(32, 12, 6, "none", stroke=CREAM, stroke_width=5.5) + stroke("M32 19V56M21 27H43M9 38C11 62 53 62 55 38", 6.5),
    "tree": path("M32 3L49 26H42L55 46H9L22 26H15Z", CREAM, stroke=CREAM, stroke_width=4, stroke_linejoin="round") + stroke("M32 46V59", 9),
    "waves": stroke("M6 20Q15 10 24 20T42 20T60 20M6 34Q15 24 24 34T42 34T60 34M6 48Q15 38 24 48T42 48T60 48", 6.5),
    "mountain": path("M4 54L24 18L34 34L42 24L60 54Z", CREAM, stroke=CREAM, stroke_width=5, stroke_linejoin="round") + circle(48, 12, 6, CREAM),
    "cat": path("M10 8L24 18Q32 15 40 18L54 8V36C54 50 44 58 32 58C20 58 10 50 10 36Z", CREAM, stroke=CREAM, stroke_width=3, stroke_linejoin="round"),
}
VIOLET, TEAL, ORANGE, NIGHT = "#7E56B5", "#23808A", "#DE7A2C", "#34466A"
EMBLEMS = [("point", BLUE, "clover"), ("round", RED, "heart"), ("flat", GREEN, "spade"), ("crest", ORANGE, "diamond"), ("point", VIOLET, "crown"), ("round", NIGHT, "moon"),
           ("flat", RED, "star"), ("crest", TEAL, "bolt"), ("point", ORANGE, "flame"), ("round", "#D99A1E", "sun"), ("flat", "#8A5430", "horseshoe"), ("crest", BLUE, "anchor"),
           ("point", FELT, "tree"), ("round", TEAL, "waves"), ("flat", NIGHT, "mountain"), ("crest", VIOLET, "cat")]


def emblem(shape, colour, sign):
    d = SHIELDS[shape]
    eyes_of_cat = ellipse(55, 68, 4, 5.5, colour) + ellipse(73, 68, 4, 5.5, colour) + path("M60 77H68L64 81Z", colour) if sign == "cat" else ""
    return (path(d, darker(GOLD_DARK, 0.15), transform="translate(0 3)") + path(d, GOLD) + at(64, 64, at(-64, -64, path(d, colour)), scale=0.86)
            + clipped("half", rect(64, 0, 64, 128), at(64, 64, at(-64, -64, path(d, darker(colour, 0.2))), scale=0.86)) + at(64, 64, at(-32, -33, SIGNS[sign]), scale=0.98) + eyes_of_cat)


DICE = {"White": ("#FFFDF6", "#DCCBAB", RED), "Red": (RED, RED_DARK, CREAM), "Blue": (BLUE, BLUE_DARK, CREAM), "Green": (GREEN, GREEN_DARK, CREAM),
        "Gold": (GOLD, GOLD_DARK, "#7A4A12"), "Black": ("#3A3E48", "#23262D", GOLD_LIGHT), "Violet": (VIOLET, darker(VIOLET, 0.3), CREAM), "Wood": ("#B07A45", "#7E5229", CREAM)}


def draw():
    for name, shapes in EMOTES.items():
        save(f"Emotes/{name}", 128, 128, shapes())
    for number, looks in enumerate(EMBLEMS, 1):
        save(f"Emblems/{number}", 128, 128, emblem(*looks))
    for name, colours in DICE.items():
        save(f"Dice/{name}", 64, 64, dice(*colours))


if __name__ == "__main__":
    draw()
