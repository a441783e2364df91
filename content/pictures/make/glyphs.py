"""The one-colour icons: white, for the screen to tint. Strokes are 7 wide; a second part is fainter, details are holes."""
from signs import suit
from sketch import WHITE, at, circle, ellipse, group, line, path, rect, save, star, tag

HOLE = "#000000"

def stroke(d, width=7, colour=WHITE):
    return line(d, colour, width)


def solid(d, colour=WHITE, soft=5):
    """A filled shape with rounded corners; draw it `soft` / 2 smaller than it shall look."""
    return path(d, colour, stroke=colour, stroke_width=soft, stroke_linejoin="round")


def faint(*parts):
    return group(*parts, opacity=0.6)


def cut(shape, *holes):
    """The shape without its holes, which are drawn in HOLE."""
    return tag("mask", shape + "".join(holes), id="cut", maskUnits="userSpaceOnUse", x=0, y=0, width=64, height=64) + group(
        rect(0, 0, 64, 64, 0, WHITE), mask="url(#cut)")


def person(x, y, s):
    return at(x, y, circle(0, -14, 11.5, WHITE), path("M-22 24C-22 8-12 1 0 1C12 1 22 8 22 24Q22 27 19 27H-19Q-22 27-22 24Z", WHITE), scale=s)


def ring(inner):
    return circle(32, 32, 25.5, "none", stroke=WHITE, stroke_width=7) + inner


def speaker():
    return solid("M9 25H18L31 14V50L18 39H9Z")


def note():
    return stroke("M23 47V16L49 10V41") + ellipse(16.5, 47, 9.5, 7.5, WHITE) + ellipse(42.5, 41, 9.5, 7.5, WHITE) + solid("M24 17L48 11.5V17L24 22.5Z", soft=3)


def card(x, y, turn=0, scale=1.0, colour=WHITE):
    return at(x, y, rect(-10, -15, 20, 30, 5, colour), turn=turn, scale=scale)


def fist():
    """Knuckles down on the table."""
    fingers = "".join(rect(x, 20, 10.6, 28, 5.3, WHITE) for x in (11, 21.5, 32, 42.5))
    hand = rect(21, 0, 24, 20, 6, WHITE) + path("M11 32C11 16 16 10 27 9H42C50 10 53 18 53 32Z", WHITE) + fingers
    gaps = line("M21.5 31V50M32 33V50M42.5 31V50", HOLE, 2.6)
    thumb = line("M12 22L28 27", HOLE, 15) + line("M10 21L27 26", WHITE, 9.5)
    return cut(hand, gaps, thumb) + stroke("M7 58H57", 7) + stroke("M3 40L6 47M61 40L58 47", 5)


def fan():
    behind = faint(card(15, 35, -38, 0.88), card(49, 35, 38, 0.88))
    front = card(22, 29, -19) + card(42, 29, 19)
    gap = card(32, 26, 0, 1.25, HOLE)
    star_shape = star(32, 51, 10.5, 4.8)
    return behind + cut(front + gap + card(32, 26, 0, 1.05), suit("Spades", 32, 25, 15, HOLE), path(star_shape, HOLE, stroke=HOLE, stroke_width=8)) + path(
        star_shape, WHITE, stroke=WHITE, stroke_width=2.5, stroke_linejoin="round")


GEAR = circle(32, 32, 15, "none", stroke=WHITE, stroke_width=12) + "".join(
    at(32, 32, rect(-6, -29, 12, 12, 4, WHITE), turn=a) for a in range(0, 360, 45))

GLYPHS = {
    "Menu": stroke("M11 17H53M11 32H53M11 47H53", 8),
    "Settings": GEAR,
    "More": "".join(circle(x, 32, 6, WHITE) for x in (13, 32, 51)),
    "Person": person(32, 32, 1.08),
    "Friends": faint(person(46, 27, 0.72)) + cut(person(24, 35, 0.95)),
    "Friend_Add": person(25, 33, 0.98) + stroke("M51 12V30M42 21H60"),
    "Chat": cut(solid("M15 11H49Q55 11 55 17V37Q55 43 49 43H31L19 53V43H15Q9 43 9 37V17Q9 11 15 11Z", soft=4), *(circle(x, 27, 4, HOLE) for x in (20, 32, 44))),
    "Lock": cut(stroke("M20 30V20C20 5 44 5 44 20V30") + rect(11, 27, 42, 31, 9, WHITE), circle(32, 40, 4.8, HOLE), stroke("M32 42V48", 4.8, HOLE)),
    "Unlock": cut(stroke("M20 30V19C20 5 42 4 44 16") + rect(11, 27, 42, 31, 9, WHITE), circle(32, 40, 4.8, HOLE), stroke("M32 42V48", 4.8, HOLE)),
    "Info": ring(circle(32, 20.5, 4.4, WHITE) + stroke("M32 31V44", 7.5)),
    "Question": ring(stroke("M24 25C24 15 40 15 40 25C40 31 32 31 32 36", 6.5) + circle(32, 45.5, 4, WHITE)),
    "Warning": cut(solid("M32 11L56 52H8Z", soft=9), stroke("M32 25V36", 6, HOLE), circle(32, 46, 3.6, HOLE)),
    "Plus": stroke("M32 12V52M12 32H52", 10),
    "Facebook": stroke("M43 13C33 10 29 16 29 24V54M19 33H41", 9.5),
    "Minus": stroke("M12 32H52", 10),
    "Fullscreen": stroke("M11 24V11H24M40 11H53V24M53 40V53H40M24 53H11V40", 8),
    "Fullscreen_Leave": stroke("M24 10V24H10M54 24H40V10M40 54V40H54M10 40H24V54", 8),
    "Arrow_Left": stroke("M40 12L20 32L40 52", 10),
    "Arrow_Right": stroke("M24 12L44 32L24 52", 10),
    "Arrow_Up": stroke("M12 42L32 22L52 42", 10),
    "Arrow_Down": stroke("M12 22L32 42L52 22", 10),
    "Back": stroke("M54 32H13M30 13L11 32L30 51", 9),
    "Refresh": stroke("M50 24C44 9 22 7 14 22C6 38 18 54 34 53C42 52 48 48 51 41", 7.5) + solid("M54 11V27H39Z", soft=4),
    "Share": stroke("M18 32L45 16M18 32L45 48", 6) + circle(17, 32, 9, WHITE) + circle(46, 15, 9, WHITE) + circle(46, 49, 9, WHITE),
    "Send": solid("M9 12L56 32L9 52L15 35L34 32L15 29Z", soft=5),
    "Copy": faint(rect(8, 8, 32, 36, 8, WHITE)) + rect(22, 18, 34, 39, 8, WHITE),
    "Link": stroke("M28 14H18Q10 14 10 22V46Q10 54 18 54H42Q50 54 50 46V36M36 10H54V28M52 12L30 34"),
    "Camera": cut(solid("M10 20H20L25 12H39L44 20H54V50H10Z", soft=7), circle(32, 34, 11.5, HOLE), circle(32, 34, 6, WHITE)),
    "Gallery": cut(rect(6, 11, 52, 42, 9, WHITE), circle(20, 24, 5, HOLE), solid("M13 45L26 33L34 40L43 28L52 45Z", HOLE, 3)),
    "Microphone": rect(21, 5, 22, 34, 11, WHITE) + stroke("M12 30C12 52 52 52 52 30M32 47V57M21 58H43", 6.5),
    "Pencil": at(32, 32, solid("M-7-18H7V18L0 30L-7 18Z", soft=4), faint(rect(-9.5, -30, 19, 9, 4, WHITE)), turn=45),
    "Bin": cut(stroke("M10 17H54M24 15V10H40V15", 6.5) + solid("M16 26H48L45 54H19Z", soft=6), stroke("M26.5 33L27.5 47M37.5 33L36.5 47", 4.5, HOLE)),
    "Search": circle(27, 27, 17.5, "none", stroke=WHITE, stroke_width=8) + stroke("M41 41L54 54", 10),
    "Flag": stroke("M14 8V58") + solid("M18 12C28 6 36 18 50 11V34C36 41 28 29 18 35Z", soft=4),
    "Heart": suit("Hearts", 32, 33, 52, WHITE),
    "Clock": ring(stroke("M32 17V33L42 39", 6.5)),
    "Wifi": stroke("M7 25C21 11 43 11 57 25M17 36C25 28 39 28 47 36") + circle(32, 48, 6, WHITE),
    "Wifi_Off": cut(stroke("M7 25C21 11 43 11 57 25M17 36C25 28 39 28 47 36") + circle(32, 48, 6, WHITE), line("M10 10L54 54", HOLE, 15), stroke("M10 10L54 54", 6.5)),
    "Sound_On": speaker() + stroke("M41 23C46 28 46 36 41 41M49 15C59 25 59 39 49 49", 6),
    "Sound_Off": speaker() + stroke("M42 25L56 39M56 25L42 39", 6.5),
    "Music_On": note(),
    "Music_Off": cut(note(), line("M8 12L56 56", HOLE, 15), stroke("M8 12L56 56", 6.5)),
    "Globe": ring(ellipse(32, 32, 11, 25, "none", stroke=WHITE, stroke_width=5.5) + stroke("M8 32H56M12 19.5H52M12 44.5H52", 5)),
    "Mail": cut(rect(6, 13, 52, 39, 9, WHITE), stroke("M14 22L32 36L50 22", 5.5, HOLE)),
    "Play": solid("M20 14L50 32L20 50Z", soft=9),
    "Pause": rect(14, 10, 13, 44, 5, WHITE) + rect(37, 10, 13, 44, 5, WHITE),
    "Fast_Forward": solid("M9 17L30 32L9 47ZM34 17L55 32L34 47Z", soft=7),
    "Log_Out": stroke("M34 10H18Q11 10 11 17V47Q11 54 18 54H34M26 32H54M43 20L55 32L43 44", 7.5),
    "Filter": stroke("M10 16H54M18 32H46M26 48H38", 8),
    "Vibration": cut(rect(20, 8, 24, 48, 7, WHITE) + stroke("M11 22V42M53 22V42", 6), stroke("M28 48H36", 4, HOLE)),
    "Eye": cut(path("M3 32C16 10 48 10 61 32C48 54 16 54 3 32Z", WHITE), circle(32, 32, 11, HOLE), circle(32, 32, 5, WHITE)),
    "Star": path(star(32, 34, 25, 12), WHITE, stroke=WHITE, stroke_width=5, stroke_linejoin="round"),
    "Knock": fist(),
    "Gin": fan(),
    "Pass": faint(card(14, 42)) + card(50, 42) + stroke("M13 18C20 5 40 5 47 15", 6.5) + solid("M51 7V19H39Z", soft=4),
    "Sort": faint(card(11, 22, 0, 0.95), card(53, 22, 0, 0.95)) + card(32, 22, 0, 0.95) + stroke("M9 51H55M16 44L9 51L16 58M48 44L55 51L48 58", 6.5),
}


def draw():
    for name, shapes in GLYPHS.items():
        save(f"Icons/{name}", 64, 64, shapes)


if __name__ == "__main__":
    draw()
