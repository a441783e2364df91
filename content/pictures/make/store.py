"""Piggy banks, packs, wrappings and the grounds of offers: python3 content/pictures/make/store.py"""
import subprocess

from giftboxes import giftbox
from icons import coin, pile, soft
from signs import suit
from sketch import *

PIGGIES = {  # skin, shade
    "Pink": ("#F29CA3", "#D97781"),
    "Gold": ("#FFC23F", "#DE9214"),
    "Diamond": ("#8FDDF0", "#45AECE"),
    "Ruby": ("#E8596B", "#B5334A"),
    "Emerald": ("#55C98A", "#2E9A61"),
    "Secret": ("#A98BE0", "#7C5CBE"),
}
WRAPPINGS = [(RED, GOLD, None), (BLUE, PAPER, "dots"), (GREEN, RED, "stripes"), ("#8E62CF", GOLD_LIGHT, "stars")]
STAGES = {"Blue": "#2F6FB8", "Green": "#2F8A5C", "Violet": "#6B45B0", "Red": "#B8402F", "Night": "#2B2F5E", "Amber": "#C9771C"}
OTHER_GAME = "".join(at(x, y, rect(-38, -54, 76, 108, 10, "#FFFDF6"), suit(kind, 0, 0, 48, tone), turn=turn)
                     for x, y, turn, kind, tone in ((72, 100, -14, "Spades", INK), (126, 98, 12, "Hearts", RED)))


def sparkle(x, y, r):
    return path(star(x, y, r, r * 0.28, 4), WHITE)


def piggy(skin, shade):
    """In a 400 x 340 picture, looking to the right."""
    light = lighter(skin, 0.4)
    return (ellipse(196, 318, 140, 14, "#000000", opacity=0.18)
            + rect(112, 250, 46, 62, 18, darker(shade, 0.12)) + rect(262, 250, 46, 62, 18, darker(shade, 0.12))
            + line("M52 176C20 176 16 140 38 140C56 140 48 166 22 160", shade, 11)
            + soft("M292 92L334 58L336 122Z", shade, 16)
            + ellipse(196, 190, 152, 110, shade) + rect(82, 252, 52, 68, 20, shade) + rect(226, 252, 52, 68, 20, shade)
            + ellipse(196, 182, 152, 106, skin)
            + line("M84 160C96 128 124 108 156 102", light, 13)
            + soft("M240 100L264 52L290 112Z", skin, 16) + soft("M256 98L265 76L276 103Z", shade, 8)
            + rect(318, 158, 62, 72, 28, shade) + rect(320, 154, 62, 68, 28, light)
            + ellipse(343, 188, 5, 10, shade) + ellipse(364, 188, 5, 10, shade)
            + circle(286, 156, 13, INK) + circle(290, 151, 4.5, WHITE)
            + ellipse(262, 200, 22, 14, light, opacity=0.7) + line("M282 226C294 238 310 238 318 232", darker(shade, 0.25), 6)
            + rect(142, 84, 84, 15, 7.5, darker(shade, 0.45)))


def wrapping(paper, ribbon, pattern):
    box = rect(34, 104, 172, 122, 14)
    marks = {
        "dots": "".join(circle(48 + x * 36 + y % 2 * 18, 128 + y * 28, 7, lighter(paper, 0.45)) for x in range(5) for y in range(4)),
        "stripes": "".join(line(f"M{x} 230L{x + 110} 100", lighter(paper, 0.3), 12) for x in range(-80, 210, 38)),
        "stars": "".join(path(star(56 + x * 42 + y % 2 * 14, 140 + y * 32, 11, 5), lighter(paper, 0.45)) for x in range(4) for y in range(3)),
    }.get(pattern, "")
    bow = path("M120 74C84 12 36 42 66 68C80 78 104 78 120 74Z", "none", stroke=ribbon, stroke_width=15, stroke_linejoin="round")
    return (rect(34, 110, 172, 122, 14, darker(paper, 0.3)) + rect(34, 104, 172, 122, 14, paper) + clipped("box", box, marks)
            + rect(103, 104, 34, 122, 0, ribbon) + rect(34, 112, 172, 12, 0, "#000000", opacity=0.18)
            + bow + at(240, 0, bow, scale=(-1, 1)) + rect(22, 76, 196, 40, 12, lighter(paper, 0.14))
            + rect(100, 76, 40, 40, 0, lighter(ribbon, 0.15)) + circle(120, 70, 15, darker(ribbon, 0.12)))


def level_pack(tone, chevrons):
    arrows = "".join(line(f"M112 {y}L150 {y - 30}L188 {y}", PAPER, 20) for y in range(138 - 17 * (chevrons - 1), 139 + 17 * (chevrons - 1), 34))
    return (soft(star(150, 130, 116, 96, 12), GOLD_DARK, 10) + soft(star(150, 124, 116, 96, 12), GOLD, 10)
            + circle(150, 124, 84, darker(tone, 0.25)) + circle(150, 128, 78, tone) + arrows
            + at(-4, 150, pile(2), scale=1.05) + at(170, 150, pile(3), scale=1.05) + sparkle(36, 50, 20) + sparkle(270, 72, 15))


def no_adverts():
    return (rect(46, 76, 168, 120, 22, BLUE_DARK) + rect(46, 70, 168, 118, 22, BLUE) + rect(60, 84, 140, 90, 12, "#CFE6FA")
            + soft("M114 106L156 129L114 152Z", BLUE_DARK, 10)
            + at(0, 5, circle(130, 128, 112, "none", stroke=RED_DARK, stroke_width=22), line("M54 52L206 204", RED_DARK, 22))
            + circle(130, 128, 112, "none", stroke=RED, stroke_width=22) + line("M54 52L206 204", RED, 22))


def stage(tone):
    """A lit ground for what is on offer; it keeps its corners when it is stretched."""
    return (fade("lit", [(0, lighter(tone, 0.12)), (1, darker(tone, 0.22))]) + rect(0, 6, 200, 194, 30, darker(tone, 0.45))
            + rect(0, 0, 200, 192, 30, "url(#lit)"))


def poster(name, tone, *things, width=960, height=480):
    """What the development server hands out as a picture from the web. Needs rsvg-convert."""
    x, y = width / 2, height * 0.55
    rays = "".join(path(polygon([(x, y), polar(x, y, 900, turn), polar(x, y, 900, turn + 11)]), WHITE, opacity=0.09) for turn in range(0, 360, 24))
    ground = glow("lit", [(0, lighter(tone, 0.35)), (1, darker(tone, 0.2))], r=0.75) + rect(0, 0, width, height, 0, "url(#lit)")
    drawing = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}">{ground}{rays}{"".join(things)}</svg>'
    subprocess.run(["rsvg-convert", "-o", PICTURES.parent.parent / "devserver" / "web" / f"{name}.png"], input=drawing.encode(), check=True)


def draw():
    for name, tones in PIGGIES.items():
        shine = "" if name == "Pink" else sparkle(96, 78, 24) + sparkle(356, 262, 18) + sparkle(170, 200, 16)
        secret = line("M150 168C150 128 210 128 210 164C210 188 180 186 180 210", PAPER, 16) + circle(180, 240, 10, PAPER)
        save(f"Store/Piggy_{name}", 400, 340, piggy(*tones), coin(184, 44, 36), secret if name == "Secret" else shine)
    heap = "".join(coin(x, y, 26) for x, y in ((140, 76), (226, 72), (162, 48), (204, 42), (184, 74)))
    save("Store/Piggy_Full", 400, 340, piggy(*PIGGIES["Pink"]), heap, at(-6, 204, pile(2), scale=1.1), at(280, 218, pile(1)))
    for number, look in enumerate(WRAPPINGS):
        save(f"Store/Wrapping_{number}", 240, 240, wrapping(*look))
    for name, tone in STAGES.items():
        save(f"Store/Stage_{name}", 200, 200, stage(tone), border="36 44 36 36")
    save("Store/StarterPack", 300, 280, level_pack(GREEN, 2))
    save("Store/BoosterPack", 300, 280, level_pack("#8E62CF", 3))
    save("Store/NoAdverts", 260, 260, no_adverts())
    save("Store/Hoard", 228, 150, at(-4, 28, pile(3)), at(100, 28, pile(4)), at(34, 4, pile(5), scale=1.2))
    save("Store/Bundle", 260, 170, at(0, 44, pile(4)), at(104, 4, giftbox(2), scale=1.25))
    save("Store/Marlowen", 200, 200, stage(STAGES["Night"]), OTHER_GAME)

    stars = sparkle(110, 110, 30) + sparkle(840, 90, 24) + sparkle(740, 170, 14) + sparkle(300, 60, 14)
    poster("Treasure", STAGES["Violet"], at(70, 190, pile(3), scale=2.2), at(610, 190, pile(4), scale=2.2), at(250, 20, pile(5), scale=3.6), stars)
    poster("Piggy", STAGES["Blue"], at(60, 220, pile(3), scale=2), at(660, 220, pile(2), scale=2), at(240, 40, piggy(*PIGGIES["Pink"]), coin(184, 44, 36), scale=1.2), stars)
    poster("Friends", STAGES["Green"], at(120, 160, wrapping(*WRAPPINGS[1]), scale=1.15), at(570, 160, wrapping(*WRAPPINGS[3]), scale=1.15),
           at(290, 50, wrapping(*WRAPPINGS[0]), scale=1.6), stars)
    poster("Marlowen", STAGES["Night"], OTHER_GAME, width=200, height=200)


if __name__ == "__main__":
    draw()
