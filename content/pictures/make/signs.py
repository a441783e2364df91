"""The suits, and the ranks as strokes: one hand-drawn alphabet for everything that shows a card's value."""
from sketch import line, path

HEART = "M0 47C-10 33-47 10-47-17C-47-35-35-46-22-46C-12-46-4-40 0-30C4-40 12-46 22-46C35-46 47-35 47-17C47 10 10 33 0 47Z"
DIAMOND = "M0-50C9-33 24-13 39 0C24 13 9 33 0 50C-9 33-24 13-39 0C-24-13-9-33 0-50Z"
SPADE = ("M0-49C9-30 46-10 46 15C46 30 36 38 25 38C16 38 9 34 5 27C6 37 10 45 18 50H-18C-10 45-6 37-5 27"
         "C-9 34-16 38-25 38C-36 38-46 30-46 15C-46-10-9-30 0-49Z")
CLUB = ("M0-49A22 22 0 0 1 17-12A22 22 0 1 1 6 22C7 34 10 44 18 50H-18C-10 44-7 34-6 22A22 22 0 1 1-17-12A22 22 0 0 1 0-49Z")
SUITS = {"Hearts": HEART, "Diamonds": DIAMOND, "Spades": SPADE, "Clubs": CLUB}

# Centre lines in a box 60 high, drawn from the left edge; the second value is the width.
RANKS = {
    1: ("M0 60L18 0L36 60M7.5 40H28.5", 36),
    2: ("M2 15C3-5 34-5 34 16C34 32 10 43 2 60H35", 36),
    3: ("M3 11C8-5 33-4 33 14C33 25 25 29 15 29C27 29 35 34 35 44C35 64 6 65 1 48", 35),
    4: ("M26 60V0L0 43H36", 36),
    5: ("M31 0H7L4 27C14 18 35 21 35 41C35 64 7 66 1 49", 35),
    6: ("M27 0C13 8 2 23 1 41C1 66 35 66 35 42C35 20 7 20 1 39", 36),
    7: ("M0 0H34L12 60", 34),
    8: ("M18 28C-2 24-1 0 18 0C37 0 38 24 18 28C-5 33-5 60 18 60C41 60 41 33 18 28Z", 36),
    9: ("M9 60C23 52 34 37 35 19C35-6 1-6 1 18C1 40 29 40 35 21", 36),
    10: ("M0 10L8 0V60M34 0C45 0 45 16 45 30C45 44 45 60 34 60C23 60 23 44 23 30C23 16 23 0 34 0Z", 45),
    11: ("M25 0V42C25 65 2 65 0 46", 25),
    12: ("M19 0C35 0 38 14 38 30C38 46 35 60 19 60C3 60 0 46 0 30C0 14 3 0 19 0ZM23 44L38 63", 38),
    13: ("M0 0V60M33 0L1 37M13 25L35 60", 35),
}


def suit(name, x, y, size, colour):
    """A suit sign, `size` high, centred on x and y."""
    s = size / 100
    return path(SUITS[name], colour, transform=f"translate({x:g} {y:g}) scale({s:g})")


def rank(value, x, y, height, colour, weight=11.5):
    """A rank centred on x, its top edge at y."""
    d, width = RANKS[value]
    s = height / (60 + weight)
    return line(d, colour, weight, transform=f"translate({x - width * s / 2:g} {y + weight * s / 2:g}) scale({s:g})")
