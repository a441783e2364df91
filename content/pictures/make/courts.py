"""The twelve court figures. Each is a half figure above the card's centre (0, 0); the card turns it for the lower half.

Measures: shoulders at -46, chin at -62, eyes at -88, hat from -106 up to -146; 58 to either side.
"""
from dataclasses import dataclass

from sketch import GOLD, GOLD_DARK, GOLD_LIGHT, WHITE, at, circle, darker, ellipse, group, lighter, line, mix, path, rect
from signs import suit

SKIN, SKIN_SHADE, CHEEK, EYE = "#F8D5B4", "#E9B68E", "#F0A58A", "#33241C"
BLOND, AUBURN, BROWN, BLACK, SILVER, COPPER = "#E8B04A", "#A34A26", "#6B4128", "#332A2A", "#CFC8C0", "#C9702E"


@dataclass
class Cloth:
    """The tones of a suit's court: the robe, its folds, the trimming and the ground behind the figure."""
    main: str
    trim: str
    ground: str

    @property
    def fold(self):
        return darker(self.main, 0.32)


CLOTHS = {
    "Hearts": Cloth("#CB3A30", "#F4A18B", "#FBE6DC"),
    "Diamonds": Cloth("#D9572B", "#F7B267", "#FDEBD6"),
    "Spades": Cloth("#34466A", "#8FA6CC", "#E3E8F1"),
    "Clubs": Cloth("#3B4A4C", "#8DB3A3", "#E4ECE7"),
    "DiamondsFour": Cloth("#2F74C8", "#93BFEE", "#E0ECFA"),
    "ClubsFour": Cloth("#2C8A4B", "#8FCB9E", "#E1F2E4"),
}


def mirrored(part):
    return part + group(part, transform="scale(-1 1)")


# Faces

def face(lashes=False, lips="#B5533F", smile=5):
    eye = ellipse(9.5, -88, 3.1, 3.9, EYE) + circle(10.6, -89.6, 1.1, WHITE)
    if lashes:
        eye += line("M13-90.5L16.5-93", EYE, 1.8)
    return (path("M-23-94C-23-118 23-118 23-94C23-76 13-61 0-61C-13-61-23-76-23-94Z", SKIN)
            + mirrored(eye + ellipse(15, -79.5, 4.6, 3, CHEEK, opacity=0.75))
            + line("M0-86V-81", SKIN_SHADE, 3) + line(f"M-6-73Q0{-73 + smile} 6-73", lips, 3))


def brows(colour, lift=0):
    return mirrored(line(f"M5.5{-95 - lift}Q10{-98 - lift} 14.5{-94.5 - lift}", colour, 2.6))


NECK = path("M-9-68H9V-46Q0-36-9-46Z", SKIN_SHADE)


# Hair: what falls behind the face, and what lies on the forehead

def long_hair(colour, curl):
    side = {
        "wavy": "M0-119C26-120 33-104 31-88C29-76 38-70 36-56C34-44 22-40 14-44L0-60Z",
        "straight": "M0-119C25-120 30-106 30-90L32-46Q22-40 12-46L0-60Z",
        "bun": "M0-119C25-119 28-104 27-90C26-78 22-70 14-66H0Z",
        "braid": "M0-119C25-120 30-104 29-90C28-80 26-74 22-68L0-60Z",
    }[curl]
    more = {"braid": "".join(ellipse(27 + i * 1.5, -64 + i * 11, 7.5, 7, mix(colour, "#2A1408", 0.06 * (i % 2))) for i in range(3))
            + circle(31, -33, 4, GOLD), "bun": circle(29, -99, 9.5, darker(colour, 0.12))}.get(curl, "")
    return mirrored(more + path(side, colour))


def parted(colour):
    return mirrored(path("M0-114C16-116 25-106 24-88C18-92 8-98 0-108Z", colour))


def swept(colour):
    return path("M-24-88C-27-108-14-117 2-116C18-115 26-106 24-88C18-98 4-99-6-105C-10-98-18-96-24-88Z", colour)


def fringe(colour):
    return path("M-25-86C-28-110-12-117 0-117C12-117 28-110 25-86L21-97Q10-101 0-101Q-10-101-21-97Z", colour)


def bob(colour):
    return mirrored(path("M0-118C24-120 32-104 31-86C31-74 32-66 26-62C18-62 12-66 10-74H0Z", colour))


def kings_hair(colour):
    return mirrored(path("M0-116C24-118 30-104 29-90C28-80 34-76 31-68C27-62 18-64 16-70L0-70Z", colour))


def beard(colour, cut):
    shape = {
        "full": "M24-92C27-66 18-43 0-41V-79C12-80 20-82 24-92Z",
        "forked": "M24-92C27-68 22-46 11-40C6-44 2-50 0-54V-79C12-80 20-82 24-92Z",
        "square": "M24-92C26-76 25-58 20-46H0V-79C12-80 20-82 24-92Z",
        "pointed": "M24-92C25-70 12-50 0-34V-79C12-80 20-82 24-92Z",
    }[cut]
    return (mirrored(path(shape, colour, stroke=colour, stroke_width=1)) + line("M-4-69Q0-66.5 4-69", "#B5533F", 3.4)
            + mirrored(path("M0-79C6-82 13-80 19-73C12-69 4-71 0-75Z", lighter(colour, 0.22))))


# Hats

def crown(shape, cloth):
    tips = {
        "lily": ("M-27-108L-32-136L-17-124L0-142L17-124L32-136L27-108Z", [(-32, -137), (0, -141), (32, -137)]),
        "arches": ("M-27-108L-30-130Q-22-124-15-130Q-8-142 0-142Q8-142 15-130Q22-124 30-130L27-108Z", [(-30, -131), (0, -143), (30, -131)]),
        "towers": ("M-27-108L-31-137H-19L-17-126H-7L-6-141H6L7-126H17L19-137H31L27-108Z", []),
        "points": ("M-27-108L-33-133L-21-122L-13-140L0-123L13-140L21-122L33-133L27-108Z", [(-33, -134), (-13, -141), (13, -141), (33, -134)]),
    }[shape]
    cap = path("M-24-110C-24-136 24-136 24-110Z", cloth.main)
    return (cap + path(tips[0], GOLD) + "".join(circle(x, y, 4.2, GOLD_LIGHT) for x, y in tips[1])
            + rect(-28, -115, 56, 10, 5, GOLD_DARK) + circle(0, -110, 3.6, WHITE)
            + mirrored(circle(14, -110, 3, cloth.trim)))


def tiara(shape, cloth):
    tips = {
        "heart": path("M-24-108Q-20-124-10-120Q-4-136 0-138Q4-136 10-120Q20-124 24-108Q0-118-24-108Z", GOLD),
        "fan": path("M-25-108L-28-128L-14-121L0-140L14-121L28-128L25-108Q0-118-25-108Z", GOLD),
        "leaves": path("M-25-106Q-30-122-20-126Q-14-120-12-116Q-12-130-0-138Q12-130 12-116Q14-120 20-126Q30-122 25-106Q0-118-25-106Z", GOLD),
        "moon": path("M-25-107C-24-130-10-126 0-142C10-126 24-130 25-107Q0-118-25-107Z", GOLD),
    }[shape]
    return tips + line("M-23-108Q0-118 23-108", GOLD_DARK, 4.5) + circle(0, -123, 4.4, cloth.main) + mirrored(circle(14, -117, 2.8, WHITE))


def cap(shape, cloth):
    feather = path("M18-118C34-122 46-136 44-150C32-150 20-138 14-122Z", cloth.trim) + line("M17-119Q32-128 40-144", lighter(cloth.trim, 0.5), 2)
    return {
        "beret": feather + path("M-31-108C-40-126-20-138 4-134C28-132 36-118 29-107Q0-117-31-108Z", cloth.main)
        + line("M-28-108Q0-117 28-108", cloth.fold, 6),
        "tall": feather + path("M-22-110L-16-138Q2-145 18-136L23-110Z", cloth.main)
        + line("M-30-107Q0-118 30-107", cloth.fold, 7) + circle(14, -115, 4, GOLD),
        "band": feather + line("M-26-104Q0-116 26-104", GOLD, 6.5) + circle(17, -110, 4.4, cloth.main),
        "floppy": path("M-28-107C-30-134 8-146 26-132C40-128 46-112 38-98C34-104 30-108 26-108Q0-117-28-107Z", cloth.main)
        + line("M-27-107Q0-117 26-108", GOLD, 5.5) + circle(38, -97, 5, GOLD_LIGHT),
    }[shape]


# Clothes

SHOULDERS = "M-66 30V-14C-64-36-40-42-15-49Q0-40 15-49C40-42 64-36 66-14V30Z"


def ermine(cloth):
    spots = "".join(path(f"M{x} {y}l2.6 7h-5.2Z", "#4A3A36") for x, y in ((-38, -32), (-25, -22), (-10, -14), (10, -14), (25, -22), (38, -32)))
    return (path(SHOULDERS, cloth.main) + path("M-14 30V-20H14V30Z", cloth.fold)
            + path("M-54-31C-44-40-28-44-14-49Q0-36 14-49C28-44 44-40 54-31C42-14 20-4 0-3C-20-4-42-14-54-31Z", "#FFF8EC") + spots
            + circle(0, -3, 6.5, GOLD) + circle(0, -3, 3, cloth.main))


def gown(cloth):
    return (path(SHOULDERS, cloth.main) + path("M-21-47Q-14-20 0-20Q14-20 21-47Q12-43 9-50H-9Q-12-43-21-47Z", SKIN)
            + line("M-22-46Q-14-18 0-18Q14-18 22-46", GOLD, 5)
            + mirrored(path("M66-18C52-28 38-28 32-40C44-41 64-38 66-18Z", cloth.trim) + line("M28-22Q30 0 26 30", cloth.fold, 5))
            + line("M-10-45Q0-33 10-45", WHITE, 3.2, stroke_dasharray="0.1 5") + circle(0, -35, 3.6, cloth.main))


def doublet(cloth):
    return (path(SHOULDERS, cloth.main)
            + mirrored(path("M24-44C30-20 30 0 28 30H42C44 4 42-20 36-40Z", cloth.trim) + path("M52-35C58-14 58 8 56 30H68V-14C66-26 60-31 52-35Z", cloth.fold))
            + line("M0-30V30", GOLD, 5, stroke_dasharray="0.1 12")
            + path("M-24-50Q-20-54-15-51Q-11-56-6-52Q0-56 6-52Q11-56 15-51Q20-54 24-50Q27-44 22-41Q18-35 12-38Q6-32 0-36Q-6-32-12-38Q-18-35-22-41Q-27-44-24-50Z", "#FFF8EC"))


# What they hold, in a hand beside the shoulder

def hand(x, y):
    return ellipse(x, y, 7.5, 6.5, SKIN) + line(f"M{x - 3} {y - 2}h5M{x - 3} {y + 2}h5", SKIN_SHADE, 1.6)


def staff(top):
    return line("M45-92V34", GOLD_DARK, 5) + top + hand(45, -26)


HELD = {
    "sceptre": lambda c: staff(suit("Hearts", 45, -100, 21, c.main) + circle(45, -87, 4, GOLD)),
    "sword": lambda c: path("M41-44V-112L45-121L49-112V-44Z", "#C9D2DE") + path("M45-121L49-112V-44H45Z", "#9EABBD")
    + line("M35-42H55", GOLD, 6) + line("M45-40V-22", GOLD_DARK, 6) + hand(45, -30),
    "orb": lambda c: circle(43, -42, 12.5, GOLD) + line("M31-42H55M43-54V-42", GOLD_DARK, 3.4) + line("M43-66V-57M38.5-62H47.5", GOLD_DARK, 3.4)
    + path("M32-33Q43-22 54-33Q54-20 43-19Q32-20 32-33Z", SKIN),
    "crook": lambda c: line("M45 34V-92C45-112 27-110 29-98", GOLD_DARK, 5) + hand(45, -26),
    "rose": lambda c: line("M44-72Q46-50 43-18", "#4E8B50", 3.6) + path("M45-52Q56-62 58-50Q52-44 45-48Z", "#4E8B50")
    + circle(43, -78, 10.5, c.main) + line("M38-80Q43-87 48-80Q47-72 40-74", lighter(c.main, 0.45), 2.8) + hand(43, -26),
    "fan": lambda c: path("M43-30L24-66Q43-82 62-66Z", c.trim) + line("M43-30L33-72M43-30V-75M43-30L53-72", c.main, 2.6)
    + line("M24-66Q43-82 62-66", GOLD, 4) + hand(43, -27),
    "mirror": lambda c: line("M43-62V-20", GOLD_DARK, 5) + ellipse(43, -78, 13, 16, GOLD) + ellipse(43, -78, 9, 12, "#DCEBF5")
    + line("M39-80L45-87", WHITE, 2.6) + hand(43, -30),
    "clover": lambda c: line("M44-74Q46-50 43-18", "#4E8B50", 3.6) + suit("Clubs", 44, -82, 24, "#4E9B5C") + hand(43, -26),
    "letter": lambda c: at(43, -52, rect(-15, -11, 30, 22, 3, "#FFF8EC") + line("M-12-8L0 2L12-8", "#D9C6A4", 2.6) + suit("Hearts", 0, 2, 10, c.main), turn=-12) + hand(42, -36),
    "halberd": lambda c: line("M45-112V34", "#8A5A35", 4.6) + path("M45-100C56-106 60-94 58-82C54-88 50-88 45-86Z", "#C9D2DE")
    + path("M45-98L36-92L45-88Z", "#9EABBD") + path("M41-110L45-126L49-110Z", "#C9D2DE") + hand(45, -26),
    "key": lambda c: circle(43, -78, 9, "none", stroke=GOLD, stroke_width=5.5) + line("M43-68V-20M43-48H51M43-56H50", GOLD, 5) + hand(43, -26),
    "flute": lambda c: at(36, -52, line("M0-34V30", "#B9773F", 7) + "".join(circle(0, y, 1.7, "#5A3219") for y in (-24, -16, -8, 0)), turn=28) + hand(36, -50) + hand(44, -36),
}


def king(cloth, colour, cut, hat, held):
    return (kings_hair(colour) + NECK + ermine(cloth) + face(smile=0) + beard(colour, cut) + brows(darker(colour), 1)
            + swept(colour) + crown(hat, cloth) + HELD[held](cloth))


def queen(cloth, colour, curl, hat, held):
    front = parted(colour) if curl in ("wavy", "braid") else swept(colour)
    earrings = mirrored(circle(24.5, -76, 3.2, GOLD))
    return (long_hair(colour, curl) + NECK + gown(cloth) + face(lashes=True, lips="#C8352C", smile=5) + brows(darker(colour), 1)
            + front + earrings + tiara(hat, cloth) + HELD[held](cloth))


def jack(cloth, colour, front, hat, held):
    return (bob(colour) + NECK + doublet(cloth) + face(smile=6) + brows(darker(colour)) + front(colour) + cap(hat, cloth) + HELD[held](cloth))


FIGURES = {
    ("Hearts", 13): (king, AUBURN, "full", "arches", "sceptre"),
    ("Hearts", 12): (queen, BLOND, "wavy", "heart", "rose"),
    ("Hearts", 11): (jack, BROWN, fringe, "beret", "letter"),
    ("Spades", 13): (king, SILVER, "pointed", "points", "sword"),
    ("Spades", 12): (queen, BLACK, "straight", "moon", "fan"),
    ("Spades", 11): (jack, BLOND, swept, "tall", "halberd"),
    ("Diamonds", 13): (king, BROWN, "square", "towers", "orb"),
    ("Diamonds", 12): (queen, COPPER, "bun", "fan", "mirror"),
    ("Diamonds", 11): (jack, BLACK, parted, "floppy", "key"),
    ("Clubs", 13): (king, BLOND, "forked", "lily", "crook"),
    ("Clubs", 12): (queen, BROWN, "braid", "leaves", "clover"),
    ("Clubs", 11): (jack, COPPER, fringe, "band", "flute"),
}


def figure(suit_name, value, cloth):
    draw, *looks = FIGURES[suit_name, value]
    return draw(cloth, *looks)
