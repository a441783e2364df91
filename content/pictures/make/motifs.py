"""Small signs of 64 x 64 for everything that is collected: dice, mats, tables, frames and the seals of rings."""
from prizes import CREAM, SIGNS
from sketch import at, circle, ellipse, group, line, path, polar, polygon, rect, star

INK, HOLE = CREAM, "#010203"  # both are replaced: the sign's colour, and that of what it lies on


def solid(d, width=3):
    return path(d, INK, stroke=INK, stroke_width=width, stroke_linejoin="round")


def bar(d, width=6):
    return line(d, INK, width)


def cut(d, width=3.5):
    return line(d, HOLE, width)


def holes(r, *places):
    return "".join(circle(x, y, r, HOLE) for x, y in places)


def around(count, *parts):
    """The parts, drawn about (0, 0), so many times round the middle."""
    return "".join(at(32, 32, *parts, turn=360 * i / count) for i in range(count))


def both(part):
    return part + group(part, transform="translate(64 0) scale(-1 1)")


LAUREL = both("".join(at(*polar(32, 32, 25, a), ellipse(0, 0, 3.6, 7, INK), turn=a - 18) for a in (-45, -15, 15, 45, 72)))

MOTIFS = SIGNS | {
    "snow": around(6, bar("M0 0V-27M-8-24L0-16L8-24", 4.5)),
    "note": ellipse(17, 50, 10, 8, INK) + ellipse(46, 44, 10, 8, INK) + bar("M24 49V14M53 43V8", 5.5) + solid("M24 12L53 6V16L24 22Z"),
    "skull": solid("M32 6C48 6 56 16 56 28C56 38 50 42 45 44V56H19V44C14 42 8 38 8 28C8 16 16 6 32 6Z") + holes(7, (21, 29), (43, 29)) + cut("M27 50V57M37 50V57M32 38V41"),
    "gear": around(8, rect(-6, -29, 12, 14, 3, INK)) + circle(32, 32, 21, INK) + holes(9, (32, 32)),
    "hourglass": bar("M13 7H51M13 57H51") + solid("M18 10H46C46 24 36 27 36 32C36 37 46 40 46 54H18C18 40 28 37 28 32C28 27 18 24 18 10Z") + path("M24 16H40C39 22 35 24 32 28C29 24 25 22 24 16Z", HOLE),
    "scales": bar("M32 7V56M20 57H44M12 15H52", 5) + both(bar("M12 15L4 36M12 15L20 36", 3) + solid("M3 37H21C20 47 4 47 3 37Z")),
    "book": both(solid("M35 15C43 9 52 9 59 11V50C52 48 43 48 35 54Z") + cut("M41 22Q47 19 53 20M41 32Q47 29 53 30", 3)),
    "egg": solid("M32 5C45 5 54 26 54 38C54 51 44 59 32 59C20 59 10 51 10 38C10 26 19 5 32 5Z") + cut("M11 36L21 29L32 37L43 29L53 36", 4.5) + holes(3, (22, 47), (42, 47), (32, 19)),
    "mask": solid("M9 8Q32 16 55 8V32C55 48 44 59 32 59C20 59 9 48 9 32Z") + both(cut("M39 28Q44 21 49 28", 4)) + path("M19 38H45C43 54 21 54 19 38Z", HOLE),
    "lens": circle(26, 26, 17, "none", stroke=INK, stroke_width=7) + bar("M40 40L56 56", 10),
    "cap": solid("M32 10L61 24L32 38L3 24Z") + solid("M16 37L32 45L48 37V49C40 57 24 57 16 49Z") + bar("M58 26V46", 3.5),
    "pyramid": solid("M32 8L61 54H3Z") + cut("M32 9L40 55M21 26H35M12 41H37", 3),
    "bulb": solid("M32 5C54 5 57 28 45 37C42 40 41 42 41 45H23C23 42 22 40 19 37C7 28 10 5 32 5Z") + bar("M24 52H40M28 59H36", 5) + cut("M26 25L32 32L38 25M32 32V44", 3),
    "puzzle": solid("M10 20H44V54H10Z") + circle(27, 13, 8, INK) + circle(52, 37, 8, INK) + holes(7, (13, 37), (27, 51)),
    "swords": both(bar("M54 8L19 45", 7) + bar("M13 37L27 51M19 45L9 56", 5)),
    "serpent": bar("M44 13C14 4 10 28 32 32C56 36 50 60 12 53", 9) + ellipse(46, 14, 10, 8, INK) + holes(2.2, (48, 11)),
    "weights": bar("M4 32H60") + both(rect(42, 13, 9, 38, 3, INK) + rect(53, 20, 7, 24, 3, INK)),
    "helmet": solid("M14 44C14 12 50 12 50 44Z") + rect(11, 47, 42, 9, 3, INK) + both(solid("M49 35C62 31 63 17 57 7C57 18 52 22 45 24Z", 2)) + cut("M32 22V45"),
    "hat": solid("M18 38L21 14Q27 11 32 16Q37 11 43 14L46 38Z") + solid("M2 32C14 44 50 44 62 32C60 56 4 56 2 32Z") + cut("M19 35Q32 39 45 35"),
    "football": circle(32, 32, 28, INK) + path(polygon([polar(32, 32, 11, -90 + 72 * i) for i in range(5)]), HOLE) + around(5, cut("M0-10V-19L-10-26M0-19L10-26", 3)),
    "basketball": circle(32, 32, 28, INK) + cut("M32 4V60M4 32H60") + both(cut("M52 12C40 24 40 40 52 52")),
    "shield": solid("M32 4L55 12V32C55 46 44 55 32 60C20 55 9 46 9 32V12Z") + cut("M32 15V48M19 27H45", 6),
    "leaf": solid("M56 7C58 38 44 54 17 48C8 24 26 7 56 7Z") + bar("M8 58L18 46", 5) + cut("M18 46L44 20M28 36V24M33 31H44", 3),
    "rocket": at(32, 32, solid("M0-30C13-19 13 2 9 14H-9C-13 2-13-19 0-30Z"), solid("M11 2L20 18H9ZM-11 2L-20 18H-9ZM-5 20H5L0 31Z", 2), circle(0, -8, 5.5, HOLE), turn=40),
    "can": rect(12, 22, 26, 38, 5, INK) + solid("M17 18Q25 9 33 18Z") + rect(21, 4, 8, 8, 2, INK) + cut("M12 34H38M12 48H38") + "".join(circle(x, y, 2.8, INK) for x, y in ((40, 8), (49, 4), (49, 13), (58, 9), (57, 19))),
    "guitar": circle(20, 45, 16, INK) + circle(30, 33, 11, INK) + bar("M30 34L52 12", 6) + bar("M52 12L57 7", 10) + holes(5, (25, 39)) + cut("M13 45L20 52"),
    "temple": solid("M32 5L59 20H5Z") + bar("M13 28V48M26 28V48M38 28V48M51 28V48M6 57H58"),
    "gift": rect(10, 34, 44, 25, 3, INK) + rect(6, 20, 52, 11, 3, INK) + both(bar("M32 18C38 0 56 10 40 18", 4.5)) + cut("M32 21V60", 5),
    "die": at(32, 32, rect(-23, -23, 46, 46, 10, INK), holes(4.8, (-12, -12), (12, 12), (0, 0), (12, -12), (-12, 12)), turn=-10),
    "first": LAUREL + bar("M32 16V42", 7), "second": LAUREL + bar("M26 17V41M38 17V41", 6), "third": LAUREL + bar("M23 18V40M32 18V40M41 18V40", 5),
    "feather": solid("M56 5C58 30 42 50 16 48C16 26 32 9 56 5Z") + bar("M7 59L18 46", 4) + cut("M18 46L46 16M43 38H35M26 21V28", 2.5),
    "compass": solid(star(32, 32, 29, 8, 4), 2) + circle(32, 32, 19, "none", stroke=INK, stroke_width=3.5) + holes(4, (32, 32)),
    "castle": solid("M9 57V10H17V17H24V10H40V17H47V10H55V57Z") + path("M24 59V44C24 32 40 32 40 44V59Z", HOLE) + cut("M18 25V31M46 25V31", 4),
    "paw": solid("M32 30C42 30 52 44 49 52C46 59 38 53 32 53C26 53 18 59 15 52C12 44 22 30 32 30Z") + both(ellipse(41, 15, 7, 10, INK) + ellipse(55, 30, 6, 8, INK)),
    "owl": solid("M10 6L22 13H42L54 6V38C54 66 10 66 10 38Z") + both(holes(8.5, (43, 28)) + circle(43, 28, 3.6, INK)) + path("M27 38H37L32 48Z", HOLE),
    "whale": solid("M4 38C4 18 34 18 42 34C46 39 50 36 51 30L45 22L54 24L61 18C62 44 50 55 26 55C12 55 4 49 4 38Z") + holes(2.8, (15, 38)) + bar("M22 18V12M14 8Q20 6 22 12Q24 6 30 8", 3.5),
    "robot": rect(9, 18, 46, 39, 8, INK) + bar("M32 18V9M4 33V42M60 33V42", 4.5) + circle(32, 7, 5, INK) + holes(5.5, (22, 33), (42, 33)) + cut("M22 47H42", 4),
    "wizard": solid("M15 47L29 8L48 4L40 15L49 47Z") + ellipse(32, 52, 29, 7, INK) + path(star(32, 33, 8, 3.5), HOLE),
    "gem": solid("M17 10H47L60 26L32 57L4 26Z") + cut("M4 26H60M25 10L20 26L32 56L44 26L39 10", 2.5),
    "rainbow": bar("M5 48A27 30 0 0 1 59 48M15 48A17 20 0 0 1 49 48M25 48A7 10 0 0 1 39 48"),
    "comet": solid(star(21, 43, 17, 8)) + bar("M33 25L51 7M42 33L59 16M46 44L57 33", 4.5),
    "cloud": circle(17, 39, 12, INK) + circle(32, 28, 16, INK) + circle(48, 39, 12, INK) + rect(17, 37, 31, 14, 0, INK),
    "tulip": solid("M16 7L26 15L32 5L38 15L48 7V22C48 42 16 42 16 22Z") + bar("M32 36V59", 5) + both(solid("M34 57C36 47 44 44 53 43C51 53 44 57 34 57Z", 1)),
    "pumpkin": both(ellipse(41, 37, 19, 21, INK)) + bar("M32 17Q31 8 38 6") + both(path("M37 35L43 26L49 35Z", HOLE)) + cut("M19 44L26 49L32 44L38 49L45 44"),
    "candy": at(32, 32, circle(0, 0, 15, INK), solid("M13 0L29-11V11ZM-13 0L-29-11V11Z"), cut("M-7-12Q2 0-5 13M4-13Q12 0 6 12", 3), turn=-30),
    "lantern": ellipse(32, 32, 23, 20, INK) + bar("M23 9H41M23 55H41M32 55V62", 5) + both(cut("M37 14Q50 32 37 50", 2.5)),
    "wing": solid("M8 56C6 28 26 10 60 6C58 16 52 20 44 23L54 25C50 33 44 35 36 36L44 40C36 50 22 48 8 56Z"),
    "horn": solid("M14 59C12 40 20 22 34 18L38 11L42 19C48 22 56 32 58 40L51 45L39 37C38 46 42 52 45 59Z") + solid("M44 18L60 3L50 24Z", 1) + holes(2.4, (42, 28)),
    "cherry": circle(18, 46, 12, INK) + circle(46, 48, 12, INK) + bar("M19 36Q24 16 40 6Q40 24 46 38", 4),
    "flower": around(5, ellipse(0, -16, 11, 13, INK)) + holes(7, (32, 32)),
    "shell": solid("M32 8C52 8 64 28 56 38L40 50V57H24V50L8 38C0 28 12 8 32 8Z") + cut("M32 10V46") + both(cut("M48 16L37 46M57 31L41 47", 3)),
    "planet": circle(32, 32, 18, INK) + at(32, 32, cut("M-19 4Q0 12 19 4", 4), ellipse(0, 2, 29, 8, "none", stroke=INK, stroke_width=3.5), turn=-22),
    "drop": solid("M32 5C40 20 51 29 51 40C51 65 13 65 13 40C13 29 24 20 32 5Z") + cut("M22 41Q23 49 30 50"),
    "hexagon": solid(polygon([polar(32, 32, 27, 30 + 60 * i) for i in range(6)])) + path(polygon([polar(32, 32, 15, 30 + 60 * i) for i in range(6)]), HOLE),
}
MOTIFS["cat"] += holes(4, (23, 36), (41, 36))


def motif(name, x, y, size, colour, ground, **more):
    """A sign of this size with its middle at (x, y)."""
    return at(x, y, at(-32, -32, MOTIFS[name].replace(INK, colour).replace(HOLE, ground)), scale=size / 64, **more)
