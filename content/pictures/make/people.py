"""Avatars with their glasses and frames, and the tutorial's hand and arrow.

Every avatar fills 256 x 256 and has its eyes at (110, 116) and (146, 116), so that all glasses fit all faces.
"""
from sketch import (
    BLUE, GOLD, GOLD_DARK, GOLD_LIGHT, GREEN, RED, RED_DARK, WHITE, WOOD, WOOD_LIGHT, at, circle, darker, ellipse, group, lighter, line,
    mix, path, polar, rect, save, star)
from signs import suit

EYE = "#33241C"
FAIR, TAN, GOLDEN, BROWN, DEEP = "#F8D5B4", "#E9B98F", "#F3CB9B", "#9A6240", "#6F432B"
BLACK_HAIR = "#2E2728"


def mirrored(*parts):
    part = "".join(parts)
    return part + group(part, transform="translate(256 0) scale(-1 1)")


def face(skin, lashes=False, lips=None, grin=False):
    shade, blush = darker(skin, 0.16), mix(skin, "#E0634F", 0.32)
    lips = lips or mix(skin, "#8C2A2A", 0.6)
    eye = ellipse(146, 116, 5.6, 7, EYE) + circle(148.2, 113.4, 2, WHITE) + (line("M152 111L159 106", EYE, 3.4) if lashes else "")
    mouth = (path("M110 144Q128 150 146 144C144 164 112 164 110 144Z", WHITE, stroke=lips, stroke_width=4, stroke_linejoin="round") if grin
             else line("M114 147Q128 158 142 147", lips, 5))
    return (mirrored(ellipse(172, 120, 9, 13, shade)) + path("M84 108C82 60 174 60 172 108C174 148 150 176 128 176C106 176 82 148 84 108Z", skin)
            + mirrored(eye + ellipse(157, 134, 8.5, 5.5, blush, opacity=0.6)) + line("M128 120Q124 130 129 132", shade, 4) + mouth)


def body(skin, cloth, collar="round"):
    neck = path("M108 150H148V206Q128 222 108 206Z", darker(skin, 0.16))
    coat = path("M22 260C24 216 62 202 106 194Q128 214 150 194C194 202 232 216 234 260Z", cloth)
    trim = {
        "round": line("M104 195Q128 222 152 195", darker(cloth, 0.28), 8),
        "shirt": path("M104 190L92 204L118 232L128 216L138 232L164 204L152 190L128 214Z", WHITE) + line("M128 222V256", darker(cloth, 0.28), 5),
        "tie": path("M104 190L90 206L128 256L166 206L152 190L128 212Z", WHITE) + path("M119 214H137L132 224L139 256H117L124 224Z", RED),
        "hood": line("M88 204Q128 250 168 204", darker(cloth, 0.22), 17) + line("M114 228V246M142 228V246", WHITE, 5),
        "vee": path("M104 193L128 238L152 193Q128 212 104 193Z", skin) + line("M102 195L128 240L154 195", darker(cloth, 0.28), 7),
        "scarf": line("M100 196Q128 224 156 196", GOLD, 20) + line("M148 210L156 244", GOLD_DARK, 17),
    }[collar]
    return neck + coat + trim


def brows(colour, lift=0):
    return mirrored(line(f"M136 {101 - lift}Q147 {95 - lift} 158 {102 - lift}", colour, 4.6))


def curls(colour, spots):
    return "".join(circle(x, y, r, colour) for x, y, r in spots)


def short(colour):
    return path("M82 112C72 66 96 42 134 44C170 44 184 72 174 112C168 100 166 92 162 84C140 90 112 86 98 78C92 88 88 100 82 112Z", colour)


def side(colour):
    return path("M82 114C70 66 100 40 142 48C174 50 184 80 174 114C170 98 160 86 146 76C132 88 104 94 90 92C86 98 84 106 82 114Z", colour)


def beard(colour):
    return path("M83 112C84 158 106 184 128 184C150 184 172 158 173 112C168 132 160 138 148 138Q128 132 108 138C96 138 88 132 83 112Z", colour)


def long_back(colour, low=214):
    return path(f"M128 42C74 42 66 92 70 132C72 160 62 180 66 {low}Q84 {low + 14} 104 {low - 4}H152Q172 {low + 14} 190 {low}C194 180 184 160 186 132C190 92 182 42 128 42Z", colour)


def afro(colour):
    return curls(colour, ((128, 66, 44), (86, 78, 32), (170, 78, 32), (70, 108, 26), (186, 108, 26), (104, 52, 30), (152, 52, 30), (74, 134, 18), (182, 134, 18)))


def fringe(colour):
    return path("M82 116C72 60 100 42 128 42C156 42 184 60 174 116L168 98Q150 88 128 88Q106 88 88 98Z", colour)


def middle(colour):
    return mirrored(path("M127 54C150 48 180 62 174 118C164 104 142 96 127 72Z", colour))


# In the order of the catalogue: sex and colour of skin are listed in the README. Never reorder them.
AVATARS = [
    ("#8CC7E8", lambda: body(FAIR, "#3E5C86", "shirt") + face(FAIR) + brows("#5A3520") + short("#6B4128")),
    ("#F4B98A", lambda: long_back("#E6AE4C") + body(FAIR, RED, "vee") + face(FAIR, True, "#C8352C") + brows("#A9772B") + side("#E6AE4C")),
    ("#F2D27A", lambda: body(DEEP, GREEN, "hood") + face(DEEP, grin=True) + brows("#231A18") + path("M82 106C74 58 104 44 128 44C152 44 182 58 174 106Q168 84 152 78H104Q88 84 82 106Z", "#231A18")),
    ("#A9D8B4", lambda: afro("#33211C") + body(BROWN, "#E08E2E", "round") + face(BROWN, True, "#A62E36") + brows("#33211C") + line("M84 92Q128 62 172 92", RED, 13) + mirrored(circle(172, 142, 6, GOLD))),
    ("#C9B6E4", lambda: body(GOLDEN, "#2F3A4C", "tie") + face(GOLDEN) + brows(BLACK_HAIR) + side(BLACK_HAIR)),
    ("#F3A9A0", lambda: long_back(BLACK_HAIR, 220) + body(GOLDEN, "#2F8C8C", "vee") + face(GOLDEN, True, "#C8352C") + brows(BLACK_HAIR) + fringe(BLACK_HAIR)),
    ("#A7C7B8", lambda: body(FAIR, "#7A4A38", "shirt") + face(FAIR) + beard("#C9C3BB") + line("M116 152Q128 159 140 152", "#B5533F", 5) + path("M128 136C140 130 152 136 158 146C146 148 134 148 128 142C122 148 110 148 98 146C104 136 116 130 128 136Z", "#E2DDD6")
     + brows("#B8B1A8", 1) + short("#C9C3BB")),
    ("#9FC4EA", lambda: curls("#B5502B", ((76, 84, 24), (180, 84, 24), (66, 116, 24), (190, 116, 24), (70, 148, 24), (186, 148, 24), (82, 176, 20), (174, 176, 20), (128, 56, 34)))
     + body(FAIR, "#4E7D4A", "round") + face(FAIR, True, "#B5403A", True) + brows("#8E3D20")
     + curls("#C4603A", ((96, 70, 19), (120, 60, 20), (146, 62, 19), (166, 78, 15), (86, 90, 12)))),
    ("#E8A66E", lambda: body(BROWN, "#F1E3C8", "round") + face(BROWN) + beard("#2B1D19") + line("M114 150Q128 160 142 150", "#D98A74", 5) + brows("#2B1D19", 1)),
    ("#F7CF8F", lambda: circle(128, 40, 30, "#2B1D19") + body(DEEP, "#7A4AA0", "scarf") + face(DEEP, True, "#C23B4B", True) + brows("#1E1412") + path("M82 110C74 56 104 46 128 46C152 46 182 56 174 110Q166 78 128 72Q90 78 82 110Z", "#2B1D19")
     + line("M108 54Q112 62 110 72M128 50V70M148 54Q144 62 146 72", "#5A3E35", 4) + mirrored(circle(172, 144, 7, "none", stroke=GOLD, stroke_width=4))),
    ("#B5CF8E", lambda: body(TAN, "#C4523F", "hood") + face(TAN, grin=True) + brows(BLACK_HAIR) + mirrored(path("M174 118C178 104 174 92 168 88L164 104Z", BLACK_HAIR))
     + path("M78 90C76 46 108 36 132 38C162 40 180 58 178 90Z", BLUE) + path("M74 92C96 78 160 78 200 92C204 102 196 104 186 102C150 92 110 92 82 98Q72 98 74 92Z", darker(BLUE, 0.25)) + suit("Spades", 128, 62, 26, WHITE)),
    ("#F0B7C6", lambda: circle(178, 52, 24, BLACK_HAIR) + circle(78, 52, 24, BLACK_HAIR) + body(TAN, "#E2B04A", "vee") + face(TAN, True, "#B93A44") + brows(BLACK_HAIR)
     + path("M82 116C72 62 100 42 128 42C156 42 184 62 174 116C168 96 146 88 128 66C110 88 88 96 82 116Z", BLACK_HAIR) + circle(128, 82, 4, RED)),
]

GLASSES = {
    "1": lambda: mirrored(circle(148, 117, 18, WHITE, fill_opacity=0.2, stroke="#3A2A22", stroke_width=5.5), line("M167 113L175 111", "#3A2A22", 5.5)) + line("M121 115Q128 110 135 115", "#3A2A22", 5.5),
    "2": lambda: mirrored(rect(131, 102, 37, 28, 9, "#2A2426"), line("M167 110L175 109", "#2A2426", 6), line("M139 110L146 108", "#7C7680", 4)) + line("M124 110H132", "#2A2426", 7),
    "3": lambda: mirrored(path("M131 104H170C170 126 160 134 150 134C138 134 131 124 131 104Z", "#7A4A2A", fill_opacity=0.75, stroke=GOLD, stroke_width=4, stroke_linejoin="round"), line("M169 107L175 108", GOLD, 4)) + line("M124 106H132", GOLD, 4.5),
    "4": lambda: mirrored(path("M132 106Q150 98 174 98C174 122 164 132 150 132C138 132 132 122 132 106Z", WHITE, fill_opacity=0.2, stroke=RED, stroke_width=6, stroke_linejoin="round")) + line("M123 112Q128 108 133 112", RED, 6),
    "5": lambda: mirrored(suit("Hearts", 150, 117, 42, RED), line("M142 108L147 106", "#F6A79C", 4)) + line("M124 110H132", RED_DARK, 6),
}


def ring(face_colour, shade, light):
    return (circle(150, 153, 136, "none", stroke=darker(shade, 0.15), stroke_width=22) + circle(150, 150, 136, "none", stroke=shade, stroke_width=22)
            + circle(150, 150, 138, "none", stroke=face_colour, stroke_width=16) + circle(150, 150, 143, "none", stroke=light, stroke_width=4))


def frames():
    """Round frames, 300 x 300, for an avatar of 256 in their middle."""
    jewels = "".join(at(150, 150, suit(s, 0, -126, 30, c), turn=a) for s, c, a in (("Spades", "#1E2530", 0), ("Hearts", RED, 90), ("Clubs", "#1E2530", 180), ("Diamonds", RED, 270)))
    discs = "".join(circle(*polar(150, 150, 126, a), 23.5, GOLD_DARK) + circle(*polar(150, 148, 126, a), 22.5, "#FFF8EC") for a in (0, 90, 180, 270))
    save("People/Frame_Gold", 300, 300, ring(GOLD, GOLD_DARK, GOLD_LIGHT), discs, jewels)
    leaf = path("M0 0C8-16 26-22 40-14C32 2 14 8 0 0Z", GREEN) + path("M0 0C14 8 32 2 40-14C26-8 12-4 0 0Z", darker(GREEN, 0.25))
    wreath = "".join(at(*polar(150, 150, 133, a), leaf, turn=a - 90 + t) for a in range(105, 256, 15) for t in (-28, 28))
    save("People/Frame_Laurel", 300, 300, ring(WOOD_LIGHT, WOOD, lighter(WOOD_LIGHT, 0.25)), wreath, group(wreath, transform="translate(300 0) scale(-1 1)"),
         path(star(150, 20, 17, 8), GOLD, stroke=GOLD, stroke_width=5, stroke_linejoin="round"))
    save("People/Frame_Silver", 300, 300, ring("#C7D0DA", "#93A1B1", "#EEF3F8"))
    save("People/Frame_Blue", 300, 300, ring(BLUE, darker(BLUE, 0.3), lighter(BLUE, 0.4)), *(circle(*polar(150, 150, 137, a), 5.5, GOLD_LIGHT) for a in range(0, 360, 20)))


def pointing(pressed):
    """The hand that shows where to tap; its finger tip is at (62, 22), or (62, 34) when it presses."""
    tip = 46 if pressed else 34
    strokes = [(f"M62 {tip}V128", 28), ("M90 106V140", 27), ("M115 112V144", 26), ("M138 122V148", 24), ("M34 150L56 172", 27)]
    palm = "M48 120H150V160C150 190 134 206 120 210V236H66V206C54 196 48 180 48 160Z"
    skin, shade = FAIR, "#DFA67F"
    outline = path(palm, WHITE, stroke=WHITE, stroke_width=14, stroke_linejoin="round") + "".join(line(d, WHITE, w + 14) for d, w in strokes)
    inner = path(palm, skin) + "".join(line(d, skin, w) for d, w in strokes)
    lines = line("M77 112V138M103 116V142M127 126V146", shade, 4.5) + line(f"M56 {tip - 2}Q62 {tip - 8} 68 {tip - 2}", "#FCE9D8", 6)
    return outline + rect(49, 201, 90, 48, 16, WHITE) + inner + lines + rect(56, 212, 76, 30, 10, RED_DARK) + rect(56, 208, 76, 28, 10, RED)


def draw():
    for number, (ground, person) in enumerate(AVATARS, 1):
        save(f"People/Avatar_{number}", 256, 256, rect(0, 0, 256, 256, 0, ground), circle(128, 120, 104, lighter(ground, 0.28)), person())
    save("People/Avatar_Unknown", 256, 256, rect(0, 0, 256, 256, 0, "#DCC59C"), circle(128, 106, 50, "#B89A6C"), ellipse(128, 250, 92, 82, "#B89A6C"))
    for name, shapes in GLASSES.items():
        save(f"People/Glasses_{name}", 256, 256, shapes())
    frames()
    save("People/Hand_Up", 176, 250, pointing(False))
    save("People/Hand_Down", 176, 250, pointing(True))
    arrow = "M44 10H84V70H112Q120 72 114 80L70 130Q64 136 58 130L14 80Q8 72 16 70H44Z"
    save("People/Arrow", 128, 152, path(arrow, WHITE, stroke=WHITE, stroke_width=16, stroke_linejoin="round", transform="translate(0 6)"),
         path(arrow, GOLD_DARK, stroke=GOLD_DARK, stroke_width=5, stroke_linejoin="round", transform="translate(0 9)"),
         path(arrow, GOLD, stroke=GOLD, stroke_width=5, stroke_linejoin="round", transform="translate(0 4)"), line("M54 20V62", GOLD_LIGHT, 7))


if __name__ == "__main__":
    draw()
