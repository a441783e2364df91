"""The hostess of the card room. One figure; a pose is where her hands are and what her face says.

Her middle is x = 320 of a 640 x 800 ground; the picture leaves 60 more at either side for her hands.
"""
from sketch import GOLD, GOLD_DARK, WHITE, at, circle, clipped, ellipse, group, line, path, save
from signs import suit

SKIN, SHADE, CHEEK, LIPS = "#F6CDA8", "#E3A980", "#EE9C82", "#C4453C"
HAIR, HAIR_DARK, HAIR_LIGHT = "#7B3A22", "#5C2817", "#9C5130"
BLOUSE, BLOUSE_SHADE = "#FFF8EA", "#E6D3B3"
VEST, VEST_DARK, VEST_LIGHT = "#A5323C", "#7E232D", "#BF4A50"
EYE = "#3B241A"


# Hands, wrist at (0, 0), fingers up

def fingers(strokes, width=15):
    return "".join(line(d, SKIN, width) for d in strokes)


def open_hand():
    return (path("M-20 4C-24-18-27-34-25-52H25C28-34 26-14 20 4Z", SKIN) + fingers(["M-19-50L-28-88", "M-6-54L-9-100", "M8-54L11-98", "M20-48L30-84"])
            + line("M20-16L44-44", SKIN, 16) + line("M-14-28Q2-18 16-32", SHADE, 4))


def pointing_hand():
    return (line("M-13-46L-15-106", SKIN, 16) + path("M-20 4C-26-16-26-36-22-54H18C28-46 28-18 20 4Z", SKIN)
            + fingers(["M3-52V-36", "M17-47V-33"], 17) + line("M-5-54V-34M10-54V-32", SHADE, 3.5) + line("M-14-24L12-30", SKIN, 16) + line("M-10-15L12-21", SHADE, 3.5))


def closed_hand():
    return (path("M-20 4C-28-14-28-40-20-52Q0-62 20-50C28-38 27-14 20 4Z", SKIN) + line("M-9-54V-36M4-56V-36M16-50V-34", SHADE, 3.5)
            + line("M-20-22L8-26", SKIN, 15) + line("M-18-13L8-17", SHADE, 3.5))


def flat_hand():
    """Lying on something, seen from its back."""
    return path("M-18 4C-23-14-22-34-18-46H18C23-32 22-12 18 4Z", SKIN) + fingers(["M-13-42L-16-70", "M-1-44L-1-76", "M11-42L14-71"], 13.5) + line("M-7-46L-8-62M5-46L6-62", SHADE, 3)


def between(one, two, t):
    return f"{one[0] + (two[0] - one[0]) * t:.1f} {one[1] + (two[1] - one[1]) * t:.1f}"


def upper(shoulder, elbow):
    """The sleeve from shoulder to elbow; it comes out from under the waistcoat."""
    way = f"M{between(shoulder, elbow, 0)}L{between(shoulder, elbow, 1)}"
    return line(way, BLOUSE_SHADE, 76) + line(way, BLOUSE, 70)


def lower(shoulder, elbow, wrist, hand, turn, size=1.0):
    """The rest: sleeve to below the elbow, cuff, bare forearm, and a hand turned by `turn` degrees."""
    end, bend = between(elbow, wrist, 0.34), between(elbow, shoulder, 0.12)
    sleeve = f"M{bend}L{between(elbow, elbow, 0)}L{end}"
    return (line(f"M{between(elbow, wrist, 0)}L{between(elbow, wrist, 1)}", SKIN, 42) + at(*wrist, hand, turn=turn, scale=size)
            + line(f"M{between(elbow, elbow, 0)}L{end}", BLOUSE_SHADE, 76) + line(sleeve, BLOUSE, 70) + cuff(elbow, wrist))


def cuff(elbow, wrist):
    (ex, ey), (wx, wy) = elbow, wrist
    length = ((wx - ex) ** 2 + (wy - ey) ** 2) ** 0.5
    ux, uy = (wx - ex) / length, (wy - ey) / length

    def band(along, colour, width):
        x, y = ex + ux * along, ey + uy * along
        return line(f"M{x + uy * 28:.1f} {y - ux * 28:.1f}L{x - uy * 28:.1f} {y + ux * 28:.1f}", colour, width)

    return band(length * 0.34 + 26, BLOUSE_SHADE, 22) + band(length * 0.34 + 22, WHITE, 19)


# Head

def eyes(look):
    if look == "closed":
        return "".join(line(f"M{x - 17} 214Q{x} 193 {x + 17} 214", EYE, 7) for x in (284, 356))
    dx, dy = {"up": (5, -6), "side": (5, 0)}.get(look, (0, 0))
    parts = []
    for x, out in ((284, -1), (356, 1)):
        white = f"M{x - 19} 212C{x - 14} 190 {x + 14} 190 {x + 19} 212C{x + 12} 225 {x - 12} 225 {x - 19} 212Z"
        parts.append(clipped(f"eye{x}", path(white), path(white, "#FFFDF8"), circle(x + dx, 208 + dy, 13, "#7A4A2A"), circle(x + dx, 208 + dy, 7.5, EYE),
                             circle(x + dx + 4, 203 + dy, 4, WHITE)))
        parts.append(line(f"M{x - 19} 211C{x - 14} 190 {x + 14} 190 {x + 19} 211", EYE, 6) + line(f"M{x + out * 18} 208L{x + out * 26} 200", EYE, 5))
    return "".join(parts)


def mouth(kind):
    if kind == "laugh":
        shape = "M287 254Q320 264 353 254C352 292 288 292 287 254Z"
        return clipped("mouth", path(shape), path(shape, "#8C2A2A"), ellipse(320, 288, 22, 14, "#E77B72"), path("M284 250H356V262Q320 272 284 262Z", WHITE)) + line("M287 254Q320 264 353 254", LIPS, 5)
    if kind == "smile":
        shape = "M290 256Q320 264 350 256C346 280 294 280 290 256Z"
        return path(shape, WHITE, stroke=LIPS, stroke_width=6, stroke_linejoin="round")
    return line("M302 266Q322 274 341 261", LIPS, 7)


def brows(lift):
    left, right = lift
    return line(f"M264 {184 - left}Q282 {171 - left} 302 {180 - left}", HAIR_DARK, 7.5) + line(f"M338 {180 - right}Q358 {171 - right} 376 {184 - right}", HAIR_DARK, 7.5)


BACK_HAIR = (path("M320 92C226 88 206 168 214 236C219 284 190 304 206 350C220 386 262 380 276 362H364C378 380 422 386 434 350C450 304 421 284 426 236C434 168 414 88 320 92Z", HAIR_DARK)
             + line("M228 280C226 310 216 322 226 346M412 280C414 310 424 322 414 346", HAIR, 9))
FRINGE = (path("M286 108C232 120 222 186 233 238C246 226 250 196 262 176C296 172 328 156 344 132C350 156 376 168 388 184C396 206 396 226 407 238C418 184 408 112 340 100C320 94 300 100 286 108Z", HAIR)
          + line("M272 132C256 146 248 164 245 186M300 128C292 144 280 154 268 160M366 128C384 142 394 160 396 180", HAIR_LIGHT, 6))


def head(look, lips, lift, tilt):
    face = (ellipse(240, 220, 13, 20, SHADE) + ellipse(400, 220, 13, 20, SHADE) + circle(239, 248, 8, GOLD) + circle(401, 248, 8, GOLD)
            + path("M242 196C240 130 400 130 398 196C400 250 372 306 320 308C268 306 240 250 242 196Z", SKIN)
            + ellipse(268, 244, 17, 11, CHEEK, opacity=0.6) + ellipse(372, 244, 17, 11, CHEEK, opacity=0.6) + line("M319 218Q314 234 322 237", SHADE, 5))
    place = f"rotate({tilt} 320 330) translate(320 322) scale(1.13) translate(-320 -308)"
    return group(BACK_HAIR, transform=place), group(face, eyes(look), mouth(lips), brows(lift), FRINGE, transform=place)


# Body

NECK = path("M286 280H354V352Q320 392 286 352Z", SHADE)
TORSO = "M258 346C222 356 190 368 184 414L190 500C202 560 212 590 208 640C202 690 182 740 178 800H462C458 740 438 690 432 640C428 590 438 560 450 500L456 414C450 368 418 356 382 346Q320 400 258 346Z"
BODY = (path(TORSO, BLOUSE) + path("M276 340L320 424L364 340Q320 376 276 340Z", SKIN)
        + clipped("vest", path(TORSO), path("M238 340C226 420 262 474 318 524V820H170V560C186 520 196 440 204 350ZM402 340C414 420 378 474 322 524V820H470V560C454 520 444 440 436 350Z", VEST)
                  + path("M402 340C414 420 378 474 322 524L326 548C392 500 432 430 418 344ZM238 340C226 420 262 474 318 524L314 548C248 500 208 430 222 344Z", VEST_LIGHT)
                  + path("M470 560C452 600 440 690 480 820H404C412 700 430 610 446 520ZM170 560C188 600 200 690 160 820H212C206 700 204 610 192 520Z", VEST_DARK))
        + line("M320 530V800", VEST_DARK, 5) + "".join(circle(334, y, 7.5, GOLD_DARK) + circle(334, y - 1.5, 7, GOLD) for y in (566, 626, 686, 746))
        + path("M270 338L250 366L300 418L322 426L276 344ZM370 338L390 366L340 418L318 426L364 344Z", WHITE) + line("M252 367L300 417L320 426L340 417L388 367", BLOUSE_SHADE, 4.5)
        + circle(320, 430, 13, GOLD_DARK) + circle(320, 428, 12.5, GOLD) + suit("Spades", 320, 428, 15, VEST_DARK)
        + line("M392 566H424", VEST_DARK, 7) + path("M396 562L402 540L420 546L418 562Z", WHITE) + suit("Hearts", 409, 553, 8, "#D8352A"))

LEFT, RIGHT = (212, 404), (428, 404)


def on_hip():
    """Her right hand rests behind her hip."""
    elbow = (116, 556)
    return upper(LEFT, elbow) + lower(LEFT, elbow, (210, 668), flat_hand(), 120), ""


def raised(shoulder, elbow, wrist, hand, turn, size=1.0):
    """An arm whose forearm passes before the body."""
    return upper(shoulder, elbow), lower(shoulder, elbow, wrist, hand, turn, size)


# pose: (behind, before) the body for each arm, eyes, mouth, brows, tilt of the head
POSES = {
    "Greeting": ([on_hip(), raised(RIGHT, (520, 540), (548, 376), open_hand(), 12)], "front", "smile", (2, 2), 3),
    "Explaining": ([on_hip(), raised(RIGHT, (516, 548), (536, 392), pointing_hand(), 8)], "front", "smile", (3, 3), -2),
    "Pointing": ([on_hip(), raised(RIGHT, (500, 558), (600, 462), pointing_hand(), 50)], "side", "smile", (3, 3), -3),
    "Thinking": ([raised(RIGHT, (474, 596), (290, 622), flat_hand(), -82), raised(LEFT, (190, 600), (286, 398), closed_hand(), 16, 0.95)], "up", "small", (0, 9), 4),
    "Cheering": ([raised(LEFT, (92, 350), (76, 196), closed_hand(), -4), raised(RIGHT, (548, 350), (564, 196), closed_hand(), 4)], "closed", "laugh", (8, 8), 0),
}


def draw():
    for name, (arms, look, lips, lift, tilt) in POSES.items():
        hair, face = head(look, lips, lift, tilt)
        behind, before = ("".join(parts) for parts in zip(*arms))
        save(f"People/Hostess_{name}", 760, 800, at(60, 0, hair, behind, NECK, BODY, face, before))


if __name__ == "__main__":
    draw()
