"""Panels, buttons and everything else that screens are built of. White ones take their colour from the screen."""
from sketch import (
    BLUE, BLUE_DARK, CREAM, CREAM_LIP, FIELD, GOLD, GOLD_DARK, GOLD_LIGHT, GREEN, GREEN_DARK, GREY, GREY_DARK, LINE, RED, RED_DARK,
    WHITE, WOOD, WOOD_DARK, WOOD_LIGHT, blur, circle, darker, fade, glow, group, lighter, line, path, polar, polygon, rect, save, star)

SHADE = "#1C100A"
COLOURS = {"Green": (GREEN, GREEN_DARK), "Blue": (BLUE, BLUE_DARK), "Red": (RED, RED_DARK), "Grey": (GREY, GREY_DARK),
           "Gold": (GOLD, GOLD_DARK), "Cream": ("#FFF9EE", CREAM_LIP), "Wood": (WOOD, WOOD_DARK)}


def slab(w, h, r, face, lip, depth=8, light=None):
    """A surface with a soft lower edge and, if wanted, a lighter upper one."""
    top = rect(0, 0, w, h - depth, r, light) + rect(0, 4, w, h - depth - 4, r, face) if light else rect(0, 0, w, h - depth, r, face)
    return rect(0, 2 * r // 3, w, h - 2 * r // 3, r, lip) + top


def sunk(w, h, r, face, edge, depth=5):
    """A hollow: the darker edge is above."""
    return rect(0, 0, w, h, r, edge) + rect(0, depth, w, h - depth, r, face)


def cross(x, y, size, colour, width):
    s = size / 2
    return line(f"M{x - s} {y - s}L{x + s} {y + s}M{x + s} {y - s}L{x - s} {y + s}", colour, width)


def panels():
    save("Interface/Panel", 96, 104, slab(96, 104, 32, CREAM, CREAM_LIP), border="36 44 36 36")
    save("Interface/Panel_Wood", 96, 104, slab(96, 104, 32, WOOD, WOOD_DARK, light=WOOD_LIGHT), border="36 44 36 36")
    save("Interface/Panel_Dark", 80, 80, rect(0, 0, 80, 80, 28, SHADE, fill_opacity=0.72), border="32 32 32 32")
    save("Interface/Row", 64, 70, slab(64, 70, 20, "#FFFAF0", "#EBD9B8", 6), border="24 30 24 24")
    save("Interface/Row_Gold", 64, 70, slab(64, 70, 20, "#FFEFC2", "#F0C766", 6), border="24 30 24 24")
    save("Interface/Field", 56, 56, sunk(56, 56, 18, FIELD, LINE), border="22 22 22 26")
    save("Interface/TitleBar", 96, 88, path("M0 88V32A32 32 0 0 1 32 0H64A32 32 0 0 1 96 32V88Z", WOOD_LIGHT)
         + path("M0 88V36A32 32 0 0 1 32 4H64A32 32 0 0 1 96 36V88Z", WOOD) + rect(0, 80, 96, 8, 0, WOOD_DARK), border="36 12 36 40")
    save("Interface/Tab", 80, 80, path("M0 80V24A24 24 0 0 1 24 0H56A24 24 0 0 1 80 24V80Z", CREAM_LIP)
         + rect(0, 74, 80, 6, 0, darker(CREAM_LIP, 0.12)), border="28 10 28 28")
    save("Interface/Tab_Active", 80, 80, path("M0 80V24A24 24 0 0 1 24 0H56A24 24 0 0 1 80 24V80Z", CREAM), border="28 10 28 28")
    save("Interface/Divider", 32, 4, rect(0, 0, 32, 4, 2, LINE), border="4 0 4 0")
    save("Interface/Frame", 80, 80, rect(5, 5, 70, 70, 23, "none", stroke=WHITE, stroke_width=10), border="30 30 30 30")
    save("Interface/Shadow", 160, 160, blur("soft", 12), rect(36, 36, 88, 88, 28, SHADE, filter="url(#soft)", opacity=0.55), border="70 70 70 70")


def bars():
    save("Interface/Bar", 48, 40, sunk(48, 40, 20, "#CDB48A", "#B0946A", 5), border="22 19 22 20")
    save("Interface/Bar_Dark", 48, 40, rect(0, 0, 48, 40, 20, SHADE, fill_opacity=0.6), border="22 19 22 20")
    save("Interface/Bar_Fill", 40, 28, rect(0, 0, 40, 28, 14, GOLD_DARK) + rect(0, 0, 40, 24, 12, GOLD) + rect(8, 5, 24, 6, 3, GOLD_LIGHT), border="16 13 16 14")
    save("Interface/Bar_FillWhite", 40, 28, rect(0, 0, 40, 28, 14, "#D2D2D2") + rect(0, 0, 40, 24, 12, WHITE), border="16 13 16 14")
    save("Interface/Slider", 40, 24, sunk(40, 24, 12, "#CDB48A", "#B0946A", 4), border="16 11 16 12")
    save("Interface/Slider_Fill", 40, 24, rect(0, 0, 40, 24, 12, GREEN_DARK) + rect(0, 0, 40, 20, 10, GREEN), border="16 11 16 12")
    save("Interface/Slider_Knob", 64, 68, circle(32, 36, 32, "#C9B48F") + circle(32, 32, 32, "#FFFDF8") + circle(32, 32, 12, CREAM_LIP))
    save("Interface/Scroll", 20, 40, rect(0, 0, 20, 40, 10, "#D9C49C", fill_opacity=0.55), border="9 14 9 14")
    save("Interface/Scroll_Thumb", 20, 40, rect(0, 0, 20, 40, 10, "#A98A5F"), border="9 14 9 14")
    for name, track, edge, x in (("Off", "#B7AA97", "#978A78", 6), ("On", GREEN, GREEN_DARK, 58)):
        save(f"Interface/Toggle_{name}", 120, 68, sunk(120, 68, 34, track, edge, 6), circle(x + 28, 38, 28, darker(track, 0.28)), circle(x + 28, 35, 27, "#FFFDF8"))
    save("Interface/Toggle_Track", 120, 68, sunk(120, 68, 34, WHITE, "#D2D2D2", 6))
    save("Interface/Toggle_Knob", 56, 60, circle(28, 32, 28, "#C9B48F") + circle(28, 28, 28, "#FFFDF8"))


def buttons():
    for name, (face, lip) in COLOURS.items():
        light = lighter(face, 0.28)
        save(f"Interface/Button_{name}", 88, 96, slab(88, 96, 24, face, lip, light=light), border="30 36 30 34")
        save(f"Interface/Round_{name}", 112, 118, circle(56, 62, 56, lip) + circle(56, 55, 55, light) + circle(56, 58, 53.5, face))
    save("Interface/Button_White", 88, 96, slab(88, 96, 24, WHITE, "#C8C8C8"), border="30 36 30 34")
    save("Interface/Close", 88, 94, circle(44, 50, 44, RED_DARK) + circle(44, 43.5, 43.5, lighter(RED, 0.28)) + circle(44, 46, 42, RED) + cross(44, 45, 30, WHITE, 11))
    save("Interface/Cross", 64, 64, cross(32, 32, 36, WHITE, 12))
    save("Interface/Check", 64, 64, line("M12 34L27 48L52 17", WHITE, 12))
    save("Interface/Box", 64, 64, sunk(64, 64, 16, "#FFFAF0", "#C9AE80"), rect(2, 2, 60, 60, 15, "none", stroke=LINE, stroke_width=4))
    save("Interface/Box_Checked", 64, 64, sunk(64, 64, 16, GREEN, GREEN_DARK), line("M16 35L28 46L48 22", WHITE, 9))
    save("Interface/Radio", 64, 64, circle(32, 32, 32, "#C9AE80"), circle(32, 34, 28, "#FFFAF0"))
    save("Interface/Radio_On", 64, 64, circle(32, 32, 32, GREEN_DARK), circle(32, 34, 28, "#FFFAF0"), circle(32, 33, 16, GREEN))
    save("Interface/DropArrow", 48, 32, line("M8 8L24 24L40 8", WHITE, 9))


def bubble(tail, face, edge, r=28):
    """A rounded bubble in a 120 x 120 picture; its tail stands in a corner that slicing leaves alone."""
    body = lambda colour, drop: rect(0, 24 + drop, 120, 68, r, colour) + path(tail, colour, transform=f"translate(0 {drop})")
    return body(edge, 6) + body(face, 0)


def bubbles():
    left, right = "M34 86H68C60 100 46 112 26 114C36 106 38 96 34 86Z", "M86 86H52C60 100 74 112 94 114C84 106 82 96 86 86Z"
    for name, tail in (("Left", left), ("Right", right)):
        save(f"Interface/Speech_{name}", 120, 120, bubble(tail, "#FFFDF6", CREAM_LIP),
             border="72 62 32 54" if name == "Left" else "32 62 72 54")
    save("Interface/Tooltip", 72, 72, rect(0, 0, 72, 72, 24, "#2E1D13"), border="28 28 28 28")
    save("Interface/Tooltip_Tail", 48, 28, path("M0 0H48C38 4 32 18 27 25Q24 29 21 25C16 18 10 4 0 0Z", "#2E1D13"))
    save("Interface/Bubble", 80, 86, slab(80, 86, 28, "#FFFDF6", CREAM_LIP, 6), border="32 38 32 32")
    save("Interface/Bubble_Tail", 48, 32, path("M0 0H48C38 4 32 18 27 28Q24 32 21 28C16 18 10 4 0 0Z", CREAM_LIP) + path("M0 0H48C38 3 32 14 27 22Q24 26 21 22C16 14 10 3 0 0Z", "#FFFDF6"))


def badges():
    save("Interface/Badge", 48, 52, rect(0, 4, 48, 48, 24, RED_DARK) + rect(0, 0, 48, 48, 24, RED), border="22 26 22 22")
    save("Interface/Badge_Gold", 48, 52, rect(0, 4, 48, 48, 24, GOLD_DARK) + rect(0, 0, 48, 48, 24, GOLD), border="22 26 22 22")
    save("Interface/Chip", 64, 64, rect(0, 0, 64, 64, 32, SHADE, fill_opacity=0.62) + rect(0, 0, 64, 64, 32, "none"), border="30 31 30 31")
    save("Interface/Chip_Cream", 64, 64, sunk(64, 64, 32, FIELD, LINE, 4), border="30 31 30 31")
    for name, (face, lip) in (("Red", COLOURS["Red"]), ("Gold", COLOURS["Gold"]), ("Blue", COLOURS["Blue"])):
        deep = darker(lip, 0.3)
        end = path("M4 24H60V104H4L24 64Z", lip) + path("M40 88H60V104Z", deep)
        save(f"Interface/Ribbon_{name}", 240, 108, end, group(end, transform="translate(240 0) scale(-1 1)"),
             rect(40, 0, 160, 88, 10, lip), rect(40, 0, 160, 80, 10, lighter(face, 0.28)), rect(40, 4, 160, 76, 10, face), border="70 40 70 40")
    save("Interface/Corner", 128, 128, path("M40 0H92L128 36V88Z", RED), path("M40 0H92L128 36V88Z", RED), path("M128 88L121 81V88Z", RED_DARK))
    save("Interface/Burst", 128, 132, path(star(64, 69, 63, 54, 16), RED_DARK, stroke=RED_DARK, stroke_width=3, stroke_linejoin="round"),
         path(star(64, 64, 62, 53, 16), RED, stroke=RED, stroke_width=3, stroke_linejoin="round"))


def lights():
    save("Interface/Glow", 256, 256, glow("g", [(0, WHITE, 0.9), (0.3, WHITE, 0.5), (0.65, WHITE, 0.13), (1, WHITE, 0)]), circle(128, 128, 128, "url(#g)"))
    rays = "".join(path(polygon([(256, 256), polar(256, 256, 256, a - w), polar(256, 256, 256, a + w)]), "url(#g)")
                   for i, a in enumerate(range(0, 360, 30)) for w in (6.5 if i % 2 else 9,))
    save("Interface/Rays", 512, 512, glow("g", [(0, WHITE, 0.85), (0.45, WHITE, 0.4), (1, WHITE, 0)], gradientUnits="userSpaceOnUse", cx=256, cy=256, r=256), rays)
    save("Interface/Shine", 160, 160, fade("g", [(0, WHITE, 0), (0.5, WHITE, 0.6), (1, WHITE, 0)], down=False), path("M50 0H150L110 160H10Z", "url(#g)"))
    save("Interface/Sparkle", 64, 64, path("M32 0C34 22 42 30 64 32C42 34 34 42 32 64C30 42 22 34 0 32C22 30 30 22 32 0Z", WHITE))
    spokes = "".join(circle(*polar(64, 64, 46, a), 11 - i * 0.75, WHITE, opacity=round(1 - i * 0.11, 2)) for i, a in enumerate(range(0, -360, -45)))
    save("Interface/Spinner", 128, 128, spokes)
    # A comet's tail: its head is at the right, sparks fly off its upper side.
    flame = path("M512 64C512 96 486 118 450 118C330 118 150 92 0 74C150 66 330 24 450 10C486 10 512 32 512 64Z", "url(#g)")
    sparks = "".join(circle(x, y, r, WHITE, fill_opacity=a) for x, y, r, a in ((372, 14, 6, 0.9), (300, 26, 4, 0.7), (238, 20, 5, 0.55), (170, 38, 3, 0.4), (96, 48, 3, 0.25)))
    save("Interface/Comet", 512, 128, fade("g", [(0, WHITE, 0), (0.6, WHITE, 0.4), (1, WHITE, 1)], down=False), flame, sparks)
    save("Interface/Dot", 24, 24, circle(12, 12, 10, WHITE, fill_opacity=0.35))
    save("Interface/Dot_Active", 24, 24, circle(12, 12, 12, WHITE))
    save("Interface/Fade", 8, 128, fade("g", [(0, WHITE, 0), (1, WHITE, 1)]), rect(0, 0, 8, 128, 0, "url(#g)"))
    save("Interface/Fade_Side", 128, 8, fade("g", [(0, WHITE, 0), (1, WHITE, 1)], down=False), rect(0, 0, 128, 8, 0, "url(#g)"))
    save("Interface/Square", 8, 8, rect(0, 0, 8, 8, 0, WHITE))
    save("Interface/Rounded", 80, 80, rect(0, 0, 80, 80, 32, WHITE), border="34 34 34 34")
    save("Interface/Rounded_Small", 48, 48, rect(0, 0, 48, 48, 18, WHITE), border="20 20 20 20")
    save("Interface/Circle", 128, 128, circle(64, 64, 64, WHITE))
    save("Interface/Ring", 128, 128, circle(64, 64, 57, "none", stroke=WHITE, stroke_width=14))


def draw():
    panels()
    bars()
    buttons()
    bubbles()
    badges()
    lights()


if __name__ == "__main__":
    draw()
