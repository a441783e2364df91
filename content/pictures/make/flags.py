"""Flags, 96 x 64 with rounded corners, named by their country's ISO code. Coats of arms are only hinted at."""
from sketch import at, circle, clipped, ellipse, line, path, polygon, rect, save, star

RED, WHITE, BLACK, GOLD = "#D5322F", "#FFFFFF", "#23262B", "#F7C331"


def bands(*colours, upright=False, shares=None):
    shares = shares or [1] * len(colours)
    total, start, parts = sum(shares), 0, []
    for colour, share in zip(colours, shares):
        length = (96 if upright else 64) * share / total
        parts.append(rect(start, 0, length + 0.6, 64, 0, colour) if upright else rect(0, start, 96, length + 0.6, 0, colour))
        start += length
    return "".join(parts)


def stars(places, colour=WHITE, points=5):
    return "".join(path(star(x, y, r, r * (0.4 if points == 5 else 0.5), points), colour) for x, y, r in places)


def union(w=96, h=64):
    """The crosses of the United Kingdom, `w` wide."""
    return at(0, 0, rect(0, 0, 96, 64, 0, "#21468B"), path("M0 0L96 64M96 0L0 64", stroke=WHITE, stroke_width=14), path("M0 0L96 64M96 0L0 64", stroke=RED, stroke_width=5),
              path("M48 0V64M0 32H96", stroke=WHITE, stroke_width=21), path("M48 0V64M0 32H96", stroke=RED, stroke_width=12), scale=(w / 96, h / 64))


MAPLE = [(0, -50), (9, -32), (20, -38), (15, -12), (28, -24), (31, -15), (46, -18), (41, -3), (48, 2), (25, 20), (28, 30), (3, 26), (4, 48)]
HEXAGRAM = "M48 18L61 40H35ZM48 46L35 24H61Z"

FLAGS = {
    "AE": lambda: bands("#178A4C", WHITE, BLACK) + rect(0, 0, 26, 64, 0, RED),
    "AR": lambda: bands("#74ACDF", WHITE, "#74ACDF") + path(star(48, 32, 9.5, 5.5, 12), GOLD),
    "AT": lambda: bands(RED, WHITE, RED),
    "AU": lambda: rect(0, 0, 96, 64, 0, "#21468B") + clipped("canton", rect(0, 0, 46, 32), union(46, 32)) + stars([(23, 49, 8), (72, 12, 5), (60, 28, 5), (84, 25, 5), (72, 52, 5), (78, 36, 3)]),
    "BE": lambda: bands(BLACK, GOLD, RED, upright=True),
    "CA": lambda: bands(RED, WHITE, RED, upright=True, shares=[1, 2, 1]) + at(48, 32, path(polygon(MAPLE + [(-x, y) for x, y in reversed(MAPLE)]), RED), scale=0.44),
    "CH": lambda: rect(0, 0, 96, 64, 0, RED) + rect(42, 14, 12, 36, 0, WHITE) + rect(30, 26, 36, 12, 0, WHITE),
    "CL": lambda: bands(WHITE, RED) + rect(0, 0, 32, 32, 0, "#21468B") + stars([(16, 16, 9)]),
    "CN": lambda: rect(0, 0, 96, 64, 0, RED) + stars([(18, 19, 11), (35, 8, 4), (42, 15, 4), (42, 25, 4), (35, 32, 4)], GOLD),
    "CO": lambda: bands(GOLD, "#21468B", RED, shares=[2, 1, 1]),
    "DE": lambda: bands(BLACK, RED, GOLD),
    "EG": lambda: bands(RED, WHITE, BLACK) + path("M48 23C51 25 55 24 57 24V34C57 38 52 40 48 42C44 40 39 38 39 34V24C41 24 45 25 48 23Z", "#C9952C"),
    "ES": lambda: bands(RED, GOLD, RED, shares=[1, 2, 1]) + path("M22 25H36V36Q36 41 29 43Q22 41 22 36Z", RED) + rect(23, 20, 12, 4, 2, "#C9781F") + line("M18 26V41M40 26V41", "#E8E2D6", 3),
    "FR": lambda: bands("#21468B", WHITE, RED, upright=True),
    "GB": union,
    "GR": lambda: bands(*("#2B6CB8", WHITE) * 4, "#2B6CB8") + rect(0, 0, 35.6, 35.6, 0, "#2B6CB8") + path("M17.8 0V35.6M0 17.8H35.6", stroke=WHITE, stroke_width=7.1),
    "IE": lambda: bands("#209A5B", WHITE, "#F28A3C", upright=True),
    "IL": lambda: rect(0, 0, 96, 64, 0, WHITE) + rect(0, 7, 96, 9, 0, "#2B5DB0") + rect(0, 48, 96, 9, 0, "#2B5DB0") + path(HEXAGRAM, stroke="#2B5DB0", stroke_width=3.4),
    "IT": lambda: bands("#209A5B", WHITE, RED, upright=True),
    "MA": lambda: rect(0, 0, 96, 64, 0, RED) + path("M48 16L57.5 45L32.8 27H63.2L38.5 45Z", stroke="#17713F", stroke_width=4, stroke_linejoin="round"),
    "MX": lambda: bands("#17713F", WHITE, RED, upright=True) + path("M40 36Q48 46 56 36", stroke="#4E8B50", stroke_width=4) + ellipse(48, 30, 6, 7.5, "#8A5A35") + circle(51, 24, 3, "#8A5A35"),
    "PL": lambda: bands(WHITE, RED),
    "RO": lambda: bands("#21468B", GOLD, RED, upright=True),
    "RU": lambda: bands(WHITE, "#2B5DB0", RED),
    "TR": lambda: rect(0, 0, 96, 64, 0, RED) + circle(38, 32, 17, WHITE) + circle(43, 32, 13.5, RED) + at(60, 32, path(star(0, 0, 9, 3.6), WHITE), turn=-18),
    "US": lambda: bands(*(RED, WHITE) * 6, RED) + rect(0, 0, 42, 34.5, 0, "#2B4479") + stars([(5 + x * 8 + (4 if y % 2 else 0), 5 + y * 6.1, 2.9) for y in range(5) for x in range(4 if y % 2 else 5)]),
    "Unknown": lambda: rect(0, 0, 96, 64, 0, "#B9C6D2") + circle(48, 32, 20, "none", stroke=WHITE, stroke_width=5) + ellipse(48, 32, 9, 20, "none", stroke=WHITE, stroke_width=4) + line("M29 32H67", WHITE, 4),
}


def draw():
    for code, shapes in FLAGS.items():
        save(f"Flags/{code}", 96, 64, clipped("flag", rect(0, 0, 96, 64, 9), shapes()), rect(1, 1, 94, 62, 8, "none", stroke="#1C100A", stroke_width=2, stroke_opacity=0.14))


if __name__ == "__main__":
    draw()
