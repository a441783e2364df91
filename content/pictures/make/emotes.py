"""Emotes: three casts that pull faces. A moving one has two pictures that take turns, a movement, and things that fly."""
from collectables import STANDARD, TIERS, element, season, write, write_items
from motifs import motif
from prizes import EMOTES, FEATURE, INSIDE, TEAR, TONGUE, arcs, both, eyes, grin, head
from signs import suit
from sketch import GOLD, GOLD_DARK, RED, WHITE, at, circle, darker, ellipse, lighter, line, path, rect, save

FUR, STEEL, SHEET = "#F2A04A", "#B4C4D4", "#F4F1FA"
CAT = (both(path("M72 22L108 4L112 50Z", darker(FUR, 0.15), stroke=darker(FUR, 0.15), stroke_width=7, stroke_linejoin="round") + path("M86 24L103 15L105 38Z", TONGUE))
       + ellipse(64, 72, 56, 50, darker(FUR, 0.2)) + ellipse(64, 67, 56, 50, FUR) + ellipse(64, 86, 33, 25, "#FFF1DC") + line("M64 20V32M52 22L54 31M76 22L74 31", darker(FUR, 0.3), 5)
       + both(line("M104 72L124 68M104 81L123 85", FEATURE, 3)) + path("M58 65H70L64 72Z", "#D9606A"))
ROBOT = (line("M64 22V10", darker(STEEL, 0.35), 5) + circle(64, 8, 7, RED) + both(rect(112, 52, 13, 32, 5, RED)) + rect(12, 24, 104, 98, 24, darker(STEEL, 0.3))
         + rect(12, 20, 104, 96, 24, STEEL) + rect(21, 31, 86, 76, 17, "#C9F5EC") + line("M28 42Q30 37 38 37", WHITE, 4))
SHEET_SHAPE = "M12 60C12-10 116-10 116 60V118L99 108L82 120L64 109L46 120L29 108L12 118Z"
GHOST = (at(0, 4, path(SHEET_SHAPE, "#B9AEDB", stroke="#B9AEDB", stroke_width=6, stroke_linejoin="round")) + path(SHEET_SHAPE, SHEET, stroke=SHEET, stroke_width=4, stroke_linejoin="round")
         + both(ellipse(99, 72, 9, 6, "#F7B8CE")))

SMILE = line("M46 80Q64 98 82 80", FEATURE, 6)
CROWN = at(64, 10, path("M-26 14L-30-8L-14 2L0-10L14 2L30-8L26 14Z", GOLD, stroke=GOLD_DARK, stroke_width=3, stroke_linejoin="round"), circle(0, 7, 4, RED))
SHADES = both(path("M64 44H104C104 66 95 70 86 70C74 70 68 62 66 52H64Z", "#2A2426") + line("M78 52L86 49", "#7C7680", 5))
STARS = lambda size: both(motif("star", 85, 54, size, GOLD_DARK, GOLD))
BROWS = lambda y: both(line(f"M72 {y + 9}L95 {y}", FEATURE, 7))
SOB = lambda length: both(line("M74 54Q84 62 94 54", FEATURE, 6) + rect(79, 61, 11, length, 5.5, TEAR))

# Two faces, the movement, what flies, and the sound
MOODS = {
    "smile": (eyes() + SMILE,),
    "wink": (ellipse(45, 54, 7, 9.5, FEATURE) + line("M73 55Q83 46 94 53", FEATURE, 6) + SMILE,),
    "sad": (eyes(58) + both(line("M74 40L92 46", FEATURE, 5)) + line("M48 94Q64 78 80 94", FEATURE, 6),),
    "laugh": (arcs() + grin(76), arcs(52) + at(64, 76, at(-64, -76, grin(76)), scale=(0.85, 1.15)), "Shake", "Emotes/Tear", "Hostess_Happy"),
    "love": (both(suit("Hearts", 84, 54, 28, RED)) + SMILE, both(suit("Hearts", 85, 53, 38, RED)) + grin(78), "Beat", "Emotes/Heart", "Hostess_Aha_1"),
    "cry": (SOB(26) + ellipse(64, 88, 11, 9, INSIDE), SOB(46) + ellipse(64, 89, 15, 14, INSIDE), "Sway", "Emotes/Tear", "Hostess_Sad"),
    "rage": (eyes(60) + BROWS(39) + line("M48 92Q64 80 80 92", FEATURE, 6), eyes(61) + BROWS(42) + rect(44, 80, 40, 17, 6, WHITE, stroke=FEATURE, stroke_width=4)
             + line("M57 81V96M71 81V96", FEATURE, 3), "Shake", "Icons/Fire", "Hostess_HmHm_1"),
    "king": (SHADES + line("M48 86Q66 98 84 80", FEATURE, 6) + CROWN, STARS(34) + grin(77) + CROWN, "Jump", "Icons/Coin", "Win"),
    "party": (STARS(26) + SMILE, STARS(36) + grin(77), "Jump", "Icons/Star_Full", "Horn"),
}
SET = ("smile", "wink", "sad", "laugh", "love", "cry", "rage", "king")
CASTS = {"Cat": CAT, "Robot": ROBOT, "Ghost": GHOST}
PLAIN = ("Smile", "Wink", "Cool", "Wow", "Sad", "Cry", "Angry", "Sleepy", "Thinking", "ThumbsUp")


def emote(number, name, body, mood, tier, **fields):
    first, *moving = MOODS[mood]
    save(f"Emotes/{name}", 128, 128, body, first)
    if moving:
        second, movement, flying, sound = moving
        save(f"Emotes/{name}_2", 128, 128, body, second)
        template = f"Collections/Emotes/Moving/{name}"
        write(f"collections/emotes/moving/{name}.xml", element("MovingEmote", first=f"Emotes/{name}", second=f"Emotes/{name}_2", movement=f"Animations/Emotes/{movement}",
                                                               flying=flying, **(dict(scale="0.8 0.8 1") if number <= 15 else {})))
        fields |= dict(LoopedEmoteTemplate=template, SingleUseEmoteTemplate=template, SingleUseSound=f"Sounds/{sound}")
    return element("CollectableEmote", id=number, nameKey=f"EMOTE_NAME_{number}", icon=f"Emotes/{name}", tier=TIERS[tier], **fields)


def draw():
    assert set(PLAIN) <= set(EMOTES)
    save("Emotes/Tear", 64, 64, motif("drop", 32, 32, 60, TEAR, lighter(TEAR, 0.6)))
    save("Emotes/Heart", 64, 64, suit("Hearts", 32, 32, 56, RED))
    items = [element("CollectableEmote", id=number, nameKey=f"EMOTE_NAME_{number}", icon=f"Emotes/{name}", **STANDARD) for number, name in enumerate(PLAIN)]
    items += [emote(10, "Face_laugh", head(), "laugh", 2, **STANDARD), emote(11, "Face_love", head(), "love", 2, **STANDARD), emote(12, "Face_party", head(), "party", 3, **season(1))]
    for set_id, (cast, body) in enumerate(CASTS.items(), 1):
        items += [emote(8 + 8 * set_id + place, f"{cast}_{mood}", body, mood, (1, 1, 1, 2, 2, 2, 2, 3)[place], SetId=set_id) for place, mood in enumerate(SET)]
    write_items("Emotes", items)


if __name__ == "__main__":
    draw()
