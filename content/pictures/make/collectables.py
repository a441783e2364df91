"""Boards, tables, frames and dice: their pictures, and the lists in content/collections that name them.

An item is a line in its table. Within a set the common ones come first, the legendary one last; the rarer, the more is
drawn. The development server has the same ids in its catalogue."""
import table
from motifs import motif
from people import ring
from sketch import (
    GOLD, GOLD_DARK, GOLD_LIGHT, PICTURES, WHITE, at, circle, clipped, darker, glow, group, lighter, mix, path, polar, polygon, rect,
    save, star)

CONTENT = PICTURES.parent
TIERS = {1: "Common", 2: "Rare", 3: "Legendary"}
SILVER, CREAM, DARK = "#DDE5EE", "#FFF8EC", "#3A2418"
SIX = (1, 1, 1, 2, 2, 3)
STANDARD = dict(isUnlockedByDefault="true", canDropFromGiftbox="false")


def season(number):
    return dict(canDropFromGiftbox="false", BoundSeasonPassNumber=number)


def write(file, text):
    target = CONTENT / file
    target.parent.mkdir(parents=True, exist_ok=True)
    target.write_text(text + "\n")


def element(kind, **fields):
    return f"<{kind} " + " ".join(f'{name}="{value}"' for name, value in fields.items()) + "/>"


def write_items(collection, items):
    write(f"collections/{collection.lower()}/Items.xml",
          "<!-- Written by the scripts in pictures/make. -->\n<CollectionItems>\n" + "".join(f"  {item}\n" for item in items) + "</CollectionItems>")


def in_sets(rows, first_id, first_set=1):
    """Id, tier and the fields that place it, for three sets of six and the season's item after them."""
    for place, row in enumerate(rows):
        tier = SIX[place % 6] if place < 18 else 3
        yield first_id + place, tier, dict(tier=TIERS[tier]) | (dict(SetId=first_set + place // 6) if place < 18 else season(1)), row


def sparkles(*places):
    return "".join(path(star(x, y, r, r * 0.3, 4), WHITE) for x, y, r in places)


def trim(tier, colour):
    return (lighter(colour, 0.3), SILVER, GOLD)[tier - 1]


def pattern(sign, w, h, step, colour, ground):
    return "".join(motif(sign, x + (step / 2 if row % 2 else 0), row * step * 0.8, step * 0.42, colour, ground, turn=(-14, 12)[(row + x // step) % 2])
                   for row in range(int(h / step / 0.8) + 2) for x in range(0, w + step, step))


# Boards, 600 x 400: mats that lie under the piles. Cloth and sign

BOARDS = [
    ("#4F8F4A", "leaf"), ("#C4687E", "tulip"), ("#C7922B", "hexagon"), ("#A8403C", "cherry"), ("#7A5BB0", "flower"), ("#1F6B4A", "tree"),
    ("#2F8FA6", "waves"), ("#CF8A66", "shell"), ("#35588C", "anchor"), ("#24708F", "whale"), ("#8A6238", "compass"), ("#2B2F3F", "skull"),
    ("#5B7FB0", "cloud"), ("#3B3F78", "moon"), ("#D07A2A", "sun"), ("#5A3F8F", "comet"), ("#8C2F4E", "rocket"), ("#22204F", "planet"),
    ("#4C86B8", "snow")]


def board(cloth, sign, tier):
    edge, tone = trim(tier, cloth), lighter(cloth, 0.14)
    parts = [glow("g", [(0, lighter(cloth, 0.1 * tier)), (1, darker(cloth, 0.06 * tier))], r=0.7), rect(6, 14, 588, 382, 44, "#1C100A", opacity=0.35),
             rect(6, 6, 588, 382, 44, darker(cloth, 0.3) if tier == 1 else edge),
             clipped("cloth", rect(18, 18, 564, 358, 34), rect(0, 0, 600, 400, 0, "url(#g)"), group(pattern(sign, 600, 400, 100, tone, cloth), opacity=0.55)),
             rect(34, 34, 532, 326, 24, "none", stroke=edge, stroke_width=4, stroke_dasharray="14 10" if tier == 1 else None)]
    if tier == 3:
        parts += [at(300, 197, path("M-9-110L0-150L9-110Z", edge), turn=a) for a in range(0, 360, 15)]
    parts += [circle(300, 197, 104, darker(cloth, 0.18), stroke=edge, stroke_width=3 + tier), motif(sign, 300, 197, 132, lighter(cloth, 0.55) if tier == 1 else edge, darker(cloth, 0.18))]
    if tier > 1:
        parts += [circle(x, y, 36, darker(cloth, 0.3), stroke=edge, stroke_width=5) + motif(sign if tier == 2 else "gem", x, y, 42, edge, darker(cloth, 0.3)) for x in (56, 544) for y in (56, 338)]
    return "".join(parts) + (sparkles((150, 110, 18), (470, 280, 22), (440, 92, 12)) if tier == 3 else "")


def draw_boards():
    save("Boards/0", 600, 400, rect(6, 6, 588, 388, 44, table.ROOMS["RoomA"].felt), at(300, 200, table.ornament(table.ROOMS["RoomA"]), scale=0.8))
    items = [element("SelectableBoard", id=0, nameKey="BOARD_NAME_0", icon="Boards/0", **STANDARD)]
    for number, tier, fields, (cloth, sign) in in_sets(BOARDS, 1):
        save(f"Boards/{number}", 600, 400, board(cloth, sign, tier))
        items.append(element("SelectableBoard", id=number, nameKey=f"BOARD_NAME_{number}", icon=f"Boards/{number}", texture=f"Boards/{number}", **fields))
    write_items("Boards", items)


# Tables: wood, felt, sign, and the room whose floor they stand on

ROOM_TABLES = [(room.wood, room.felt, sign, name) for (name, room), sign in zip(table.ROOMS.items(), ("clover", "anchor", "lantern", "mountain", "crown"))]
TABLES = [
    ("#B58A55", "#6F9440", "flower", "RoomA"), ("#8A5430", "#A8622C", "leaf", "RoomC"), ("#C9A777", "#2F93A0", "shell", "RoomD"),
    ("#5E4630", "#2C5A3C", "owl", "Table_Tournament_4"), ("#8C97A3", "#4A7CA6", "mountain", "Table_Tournament_2"), ("#3A2622", "#8F2A1C", "flame", "Table_Tournament_5"),
    ("#A87445", "#B58A42", "pyramid", "RoomD"), ("#7B4A2A", "#9A5636", "hat", "Table_Justgin"), ("#D8CDB8", "#3B6FB0", "temple", "RoomD"),
    ("#4E2A2A", "#B23A3A", "lantern", "RoomC"), ("#59493F", "#4D5A6B", "castle", "Table_Tournament_2"), ("#2E2622", "#16505C", "skull", "RoomB"),
    ("#D9A7B4", "#B8557F", "candy", "RoomD"), ("#4A3A30", "#4A4458", "note", "RoomE"), ("#7A5A38", "#80603A", "gear", "Table_Tournament_1"),
    ("#3A2A48", "#4B3590", "wizard", "RoomE"), ("#2C3344", "#1F3C70", "moon", "RoomB"), ("#1F1B33", "#35206B", "planet", "RoomE"),
    ("#DCE8F2", "#3F7FB5", "snow", "Table_Tournament_2")]


def table_top(wood, felt, sign, tier, seed):
    w, h = table.TOP
    edge, tone = trim(tier, wood), lighter(felt, 0.13)
    parts = [table.top(table.Room(wood, felt, wood, "planks", edge, "none"), seed)]
    if tier > 1:
        parts.append(clipped("felt", rect(156, 160, w - 312, h - 322, 100), group(pattern(sign, w, h, 200, lighter(felt, 0.1), felt), opacity=0.4)))
        parts += [circle(x, y, 13, edge) + circle(x - 3, y - 4, 5, WHITE, opacity=0.7) for x in range(300, w - 250, 110) for y in (46, h - 62)]
    parts += [circle(w / 2, h / 2, 220, felt, stroke=tone, stroke_width=10), motif(sign, w / 2, h / 2, 290, tone, felt)]
    parts += [motif(sign, x, h / 2, 190, mix(felt, edge, 0.3 + 0.15 * tier), felt) for x in (430, w - 430)]
    if tier == 3:
        parts += [at(w / 2, h / 2, path("M-11-236L0-300L11-236Z", mix(felt, edge, 0.5)), turn=a) for a in range(0, 360, 12)]
        parts.append(rect(150, 154, w - 300, h - 310, 104, "none", stroke=edge, stroke_width=7))
        parts += [circle(x, y, 62, darker(felt, 0.3), stroke=edge, stroke_width=12) + motif("gem", x, y, 72, GOLD_LIGHT, darker(felt, 0.3)) for x in (140, w - 140) for y in (138, h - 154)]
    return "".join(parts)


def draw_tables():
    items = [element("SelectableTable", id=0, nameKey="TABLE_NAME_0", icon="Table/RoomA_Top", MaterialsSource="Views/Rooms/RoomA", **STANDARD)]
    won = [(group_id + 1, 1 + group_id // 2, dict(tier=TIERS[1 + group_id // 2], SetId=1, BoundGroupId=group_id, canDropFromGiftbox="false",
                                                   ForceDisplayAsIfCanDropFromGiftbox="true"), row) for group_id, row in enumerate(ROOM_TABLES)]
    for number, tier, fields, (wood, felt, sign, floor) in won + list(in_sets(TABLES, 6, 2)):
        name = f"Collected_{number}"
        save(f"Table/{name}_Top", *table.TOP, table_top(wood, felt, sign, tier, number))
        write(f"views/tables/{name}.xml", (CONTENT / "views/tables/RoomA.xml").read_text().strip().replace("RoomA", name))
        write(f"views/rooms/{name}.xml", element("RoomViewPresetFreeform", tableTemplate=f"Views/Tables/{name}", mainTableMaterial="Materials/Table", floorMaterial=f"Materials/Floors/{floor}"))
        items.append(element("SelectableTable", id=number, nameKey=f"TABLE_NAME_{number}", icon=f"Table/{name}_Top", MaterialsSource=f"Views/Rooms/{name}", **fields))
    write_items("Tables", items)


# Frames, 300 x 300 round a face of 256: colour and sign

FRAMES = [
    ("#58A84E", "leaf"), ("#E884A4", "flower"), ("#D9503F", "cherry"), ("#F0A02C", "sun"), ("#9267C9", "tulip"), ("#E5532B", "flame"),
    ("#39A9BD", "drop"), ("#F09E7A", "shell"), ("#3E6FC0", "anchor"), ("#2A86A8", "whale"), ("#B9824A", "compass"), ("#343A4C", "skull"),
    ("#DB4558", "heart"), ("#3FA36B", "clover"), ("#4C5470", "spade"), ("#7E56B5", "star"), ("#2FB5C9", "gem"), ("#B3283C", "crown"),
    ("#6FB4E8", "snow")]


def frame(colour, sign, tier):
    edge, deep = trim(tier, colour), darker(colour, 0.3)
    medal = lambda angle, r: circle(*polar(150, 150, 148 - r, angle), r, deep, stroke=edge, stroke_width=4) + motif(sign, *polar(150, 150, 148 - r, angle), r * 1.3, CREAM if tier < 3 else GOLD_LIGHT, deep)
    if tier == 1:
        return ring(colour, deep, edge) + "".join(motif(sign, *polar(150, 150, 136, a), 17, CREAM, colour, turn=a + 90) for a in range(-60, 270, 30)) + medal(-90, 27)
    if tier == 2:
        return (ring(colour, deep, edge) + circle(150, 150, 126, "none", stroke=edge, stroke_width=5) + "".join(circle(*polar(150, 150, 137, a), 5, edge) for a in range(0, 360, 15))
                + medal(-90, 32) + medal(30, 22) + medal(150, 22))
    wing = "".join(at(*polar(150, 150, 124, a), path("M0 0C6-16 26-24 44-16C36 2 14 10 0 0Z", GOLD_LIGHT, stroke=GOLD_DARK, stroke_width=2.5), turn=a + 96 + t, scale=0.87) for a in range(100, 236, 17) for t in (-16, 44))
    jewels = "".join(path(star(*polar(150, 150, 130, a), 17, 11, 4), colour, stroke=GOLD_LIGHT, stroke_width=3, stroke_linejoin="round") for a in (0, 180))
    return (ring(GOLD, GOLD_DARK, GOLD_LIGHT) + circle(150, 150, 124, "none", stroke=colour, stroke_width=8) + wing + group(wing, transform="translate(300 0) scale(-1 1)")
            + jewels + medal(-90, 38) + sparkles((48, 44, 16), (262, 58, 12), (256, 254, 14)))


def draw_frames():
    items = [element("SelectableAvatarFrame", id=0, nameKey="FRAME_NAME_0", icon="People/Frame_Silver", **STANDARD)]
    for number, tier, fields, (colour, sign) in in_sets(FRAMES, 1):
        save(f"Frames/{number}", 300, 300, frame(colour, sign, tier))
        items.append(element("SelectableAvatarFrame", id=number, nameKey=f"FRAME_NAME_{number}", icon=f"Frames/{number}", **fields))
    write_items("AvatarFrames", items)


# Dice, 200 x 200: id, body, spots, and the sign on its face. A row is a set

DICE = [
    [(1, "#F3E6C4", DARK, None), (2, "#E9A23B", DARK, None), (3, "#C9404A", CREAM, "cherry"), (6, "#7E5229", CREAM, None),
     (7, "#E4E2E6", "#4C5470", "temple"), (8, "#C8794A", CREAM, "gear"), (9, "#B6C1CE", "#2B3344", "shield"), (10, GOLD, "#7A4A12", "sun")],
    [(12, "#8A5FC4", CREAM, None), (13, "#F5836C", CREAM, None), (14, "#8FDDBB", "#1F5A44", None), (26, "#F0A3BC", "#7A2444", "flower"),
     (4, "#1FA265", CREAM, "gem"), (5, "#2F62CC", CREAM, "gem"), (11, "#CF2447", CREAM, "gem"), (60, "#BDEBFA", "#2A7FB0", "gem")],
    [(17, "#D5E4F2", "#4A7CA6", "cloud"), (19, "#9ED4F0", WHITE, None), (24, "#DFC08A", "#7A5224", None), (25, "#66707F", CREAM, None),
     (15, "#F0703C", "#FFE9A8", "sun"), (16, "#2C3569", "#FFE9A8", "moon"), (31, "#4C5A78", "#FFE14D", "bolt"), (62, "#43278C", "#FFD9FA", "planet")],
    [(21, "#F2B632", "#6B3F10", "hexagon"), (22, "#7A3B74", CREAM, None), (27, "#F5E35A", "#5F6B14", None), (28, "#5C3826", "#F3D9B0", None),
     (20, "#47A851", CREAM, "clover"), (30, "#5DB89A", CREAM, "serpent"), (35, "#CF5A2A", CREAM, "leaf"), (61, "#FF8FB8", WHITE, "rainbow")],
    [(23, "#30B4C4", CREAM, "waves"), (29, "#F2E9EE", "#A5789A", "shell"), (34, "#D9482F", "#FFE9A8", "lantern"), (42, "#A9C4D6", "#2B4660", "feather"),
     (43, "#2B5590", CREAM, "anchor"), (44, "#B58A55", DARK, "compass"), (54, "#3F8FC9", CREAM, "whale"), (57, "#30333F", CREAM, "skull")],
    [(50, "#94704A", CREAM, "owl"), (51, "#E8742C", CREAM, "cat"), (52, "#F4F2EE", "#23262D", "paw"), (53, "#F2992B", "#23262D", "paw"),
     (46, "#2C8A55", "#FFE14D", "flame"), (48, "#EBD5F7", "#9246C4", "horn"), (49, "#D9A040", "#5A3219", "crown"), (47, "#E0401F", "#FFE9A8", "wing")],
    [(18, "#5A2A22", "#FF9A3C", "flame"), (32, "#3C5FB0", CREAM, "comet"), (33, "#35B8A0", "#F3D4FF", "star"), (56, "#93A1B1", "#1F2A3A", "robot"),
     (45, "#8B8478", CREAM, "castle"), (55, "#D94A4A", CREAM, "rocket"), (58, "#5236A6", "#FFE14D", "wizard"), (59, "#9E1F3A", GOLD_LIGHT, "crown")]]
SEASON_DICE = [(41, "#FFD95A", "#D9344F", "tulip"), (37, "#F26FA4", WHITE, "candy"), (38, "#EE7F1F", "#3A1A40", "pumpkin")]
EVENT_DICE = [(36, "#6FB4E8", WHITE, "snow"), (39, "#E23A5A", WHITE, "heart"), (40, "#B9E08A", "#7A4AB0", "egg")]
CUBE = polygon([(100, 20), (172, 58), (172, 142), (100, 182), (28, 142), (28, 58)])


def die(body, spots, sign, tier):
    """A cube seen over its corner; each face is a square of 100 that is bent into place."""
    edge = darker(body, 0.3) if tier == 1 else trim(tier, body)
    pips = lambda *places: "".join(circle(x, y, 10.5, spots) for x, y in places)

    def face(matrix, colour, marks):
        gloss = path("M4 60V20Q4 4 20 4H60Z", WHITE, opacity=0.2) if tier > 1 else ""
        return group(rect(3, 3, 94, 94, 16, colour), gloss, marks, transform=f"matrix({matrix})")
    front = darker(body, 0.04)
    return (path(CUBE, edge, stroke=edge, stroke_width=14, stroke_linejoin="round")
            + (path(CUBE, darker(edge, 0.25), stroke=darker(edge, 0.25), stroke_width=4, stroke_linejoin="round") if tier > 1 else "")
            + face("0.73 0.39 -0.73 0.39 100 18", lighter(body, 0.2), pips((50, 50)) if sign else pips((27, 27), (73, 73), (50, 50), (27, 73), (73, 27)))
            + face("0.73 0.4 0 0.86 27 57", front, motif(sign, 50, 50, 74, spots, front) if sign else pips((28, 28), (72, 72)))
            + face("0.73 -0.4 0 0.86 100 97", darker(body, 0.2), motif(sign, 50, 50, 74, spots, darker(body, 0.2)) if tier == 3 else pips((26, 26), (50, 50), (74, 74)))
            + (sparkles((30, 40, 20), (178, 128, 15), (150, 30, 10)) if tier == 3 else ""))


def draw_dice():
    save("Dice/Mask", 200, 200, path(CUBE, WHITE, stroke=WHITE, stroke_width=14, stroke_linejoin="round"))
    save("Dice/Outline", 200, 200, path(CUBE, WHITE, stroke=WHITE, stroke_width=24, stroke_linejoin="round"))
    rows = [((0, "#FFFDF6", "#DB5A45", None), 1, STANDARD)]
    rows += [(row, tier, dict(SetId=number)) for number, dice in enumerate(DICE, 1) for row, tier in zip(dice, (1, 1, 1, 1, 2, 2, 2, 3))]
    rows += [(row, 3, season(number)) for number, row in enumerate(SEASON_DICE, 1)]
    rows += [(row, 3, dict(canDropFromGiftbox="false")) for row in EVENT_DICE]
    items = []
    for (number, body, spots, sign), tier, fields in rows:
        save(f"Dice/{number}", 200, 200, die(body, spots, sign, tier))
        items.append(element("Dice", id=number, nameKey=f"DICE_NAME_{number}", icon=f"Dice/{number}", tier=TIERS[tier], **fields,
                             maskSprite="Dice/Mask", outlineSprite="Dice/Outline", glowSprite="Interface/Glow"))
    write_items("Dice", items)


def draw():
    draw_boards()
    draw_tables()
    draw_frames()
    draw_dice()


if __name__ == "__main__":
    draw()
