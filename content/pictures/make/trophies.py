"""The seals of the trophies, and the models in content/trophies that wear them: a line for each."""
from collectables import element, write
from motifs import motif
from sketch import WHITE, circle, darker, glow, lighter, path, save

GOLD, SILVER, BRONZE, PLATINUM, ICE = "#FFC83D", "#DDE6F0", "#E09558", "#B8CCD9", "#A8E8FF"
RED, GREEN, BLUE, VIOLET, TEAL, ORANGE, NIGHT, PINK, BROWN = "#C9303C", "#23935A", "#2B66C4", "#7A3FB8", "#1B8F9E", "#E0681F", "#2A3160", "#D9508C", "#8A5430"

# Metal, stone, sign
RINGS = {
    "default": (SILVER, NIGHT, "spade"), "barbarian": (BRONZE, NIGHT, "helmet"), "basketball": (SILVER, ORANGE, "basketball"), "christmas": (GOLD, GREEN, "tree"),
    "comedy": (GOLD, PINK, "mask"), "cowboy": (BRONZE, BROWN, "hat"), "crown": (GOLD, VIOLET, "crown"), "curiosity": (BRONZE, TEAL, "lens"), "easter": (SILVER, PINK, "egg"),
    "education": (SILVER, BLUE, "cap"), "egypt": (GOLD, TEAL, "pyramid"), "fire": (GOLD, RED, "flame"), "football": (SILVER, GREEN, "football"), "games": (GOLD, BLUE, "die"),
    "generosity": (GOLD, PINK, "gift"), "greek": (SILVER, BLUE, "temple"), "idea": (GOLD, ORANGE, "bulb"), "intelligence": (SILVER, VIOLET, "puzzle"),
    "justice": (GOLD, NIGHT, "scales"), "knight": (SILVER, RED, "swords"), "knowledge": (BRONZE, GREEN, "book"), "leaderboard1": (GOLD, RED, "first"),
    "leaderboard2": (SILVER, BLUE, "second"), "leaderboard3": (BRONZE, GREEN, "third"), "lightning": (GOLD, BLUE, "bolt"), "love": (GOLD, RED, "heart"),
    "luck": (GOLD, GREEN, "horseshoe"), "moonlight": (SILVER, NIGHT, "moon"), "mountain": (SILVER, TEAL, "mountain"), "music": (GOLD, VIOLET, "note"),
    "nature": (BRONZE, GREEN, "leaf"), "pirates": (GOLD, NIGHT, "anchor"), "rock": (SILVER, RED, "guitar"), "sea": (SILVER, BLUE, "waves"), "serpent": (GOLD, GREEN, "serpent"),
    "skull": (SILVER, NIGHT, "skull"), "spacerocket": (SILVER, VIOLET, "rocket"), "spraycan": (SILVER, PINK, "can"), "star": (GOLD, BLUE, "star"),
    "strength": (BRONZE, RED, "weights"), "technology": (SILVER, TEAL, "gear"), "time": (GOLD, BROWN, "hourglass")}

# The same, and whether it has a lid
CUPS = {
    "arena_cup_a": (BRONZE, GREEN, "leaf", False), "arena_cup_b": (SILVER, BLUE, "anchor", False), "arena_cup_c": (GOLD, RED, "lantern", False),
    "arena_cup_d": (PLATINUM, TEAL, "mountain", True), "arena_cup_e": (GOLD, VIOLET, "crown", True),
    "clubtrophy_1stplace": (GOLD, RED, "first", True), "clubtrophy_2ndplace": (SILVER, BLUE, "second", False), "clubtrophy_3rdplace": (BRONZE, GREEN, "third", False),
} | {f"club_clash_season_{season}_{division}": (metal, stone, sign, True) for season, stone in enumerate((NIGHT, RED, GREEN), 1)
     for division, metal, sign in (("gold", GOLD, "swords"), ("platinum", PLATINUM, "shield"), ("diamond", ICE, "gem"))}


def trophy(name, model, metal, stone, sign, **more):
    save(f"Trophies/{name}", 128, 128, glow("g", [(0, lighter(stone, 0.2)), (1, darker(stone, 0.3))]), circle(64, 64, 64, "url(#g)"),
         motif(sign, 64, 66, 84, darker(stone, 0.5), darker(stone, 0.5)), motif(sign, 64, 63, 84, lighter(metal, 0.45), stone), path("M10 52A56 56 0 0 1 92 15Q36 20 10 52Z", WHITE, opacity=0.3))
    write(f"trophies/{name}.xml", element("Use", template=f"Trophies/Util/{model}", metal=metal, stone=stone, seal=f"Trophies/{name}", **more))


def draw():
    for name, looks in RINGS.items():
        trophy(f"ring_{name}", "Ring", *looks)
    for name, (*looks, lid) in CUPS.items():
        trophy(name, "Cup", *looks, lid=str(lid).lower())


if __name__ == "__main__":
    draw()
