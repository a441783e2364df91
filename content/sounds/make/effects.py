"""Everything that is heard once: cards, buttons, coins, wins. Soft, short, and never shrill. What sings does so in G, A, B, D
and E, which all of the music has."""
import numpy as np

from synth import bell, brass, clock, decay, flick, hertz, marimba, mix, noise, pad, partials, room, save, slide, swish, tap, vibraphone


def dice(seed):
    return np.random.default_rng(seed)


# Cards

def picked(seed, high=0.8):
    d = dice(seed)
    return mix((0, flick(d, 0.7), 0.8), (0.002, slide(d, 0.085 + 0.012 * (seed % 3), 1400 * high, 3300 * high), 0.9))


def placed(seed):
    d = dice(seed)
    return mix((0, slide(d, 0.05, 2900, 1500), 0.4), (0.01, flick(d, 0.6), 0.8), (0.012, tap(d, 150 + 14 * (seed % 3), 0.2), 1.25))


def thrown(seed):
    d = dice(seed)
    return mix((0, slide(d, 0.11, 1300, 3400), 0.75), (0.082, flick(d), 1), (0.085, tap(d, 132 + 12 * (seed % 3), 0.3), 1.8), (0.1, slide(d, 0.07, 2500, 1300), 0.3))


def riffle(seed, count, seconds, speed_up=1.0):
    """Many cards springing onto each other."""
    d = dice(seed)
    times = np.linspace(0, 1, count) ** speed_up * seconds + d.uniform(-0.003, 0.003, count)
    card = lambda: mix((0, flick(d, d.uniform(0.5, 1)), 1), (0, tap(d, d.uniform(220, 380), 0.2, 0.05), 0.9))
    return mix(*((max(0, t), card(), d.uniform(0.5, 1) * (0.5 + 0.5 * np.sin(np.pi * i / count))) for i, t in enumerate(times)),
               (0, slide(d, seconds + 0.08, 1500, 2300), 0.12))


def shuffle():
    d = dice(31)
    return mix((0, riffle(32, 26, 0.5, 0.85), 1), (0.58, slide(d, 0.2, 1100, 2400), 0.45), (0.78, flick(d), 0.8), (0.78, tap(d, 150, 0.4), 2), (1.0, riffle(33, 24, 0.46, 0.85), 0.9),
               (1.55, flick(d), 0.8), (1.55, tap(d, 140, 0.4), 2.2))


def stack_drop():
    d = dice(41)
    return mix((0, tap(d, 115, 0.5, 0.2), 2.1), (0, flick(d), 1.3), (0.012, tap(d, 210, 0.6, 0.1), 1.2), (0.02, slide(d, 0.12, 1900, 1000), 0.5))


def collect():
    d = dice(51)
    return mix((0, slide(d, 0.34, 900, 2700), 1), (0.16, slide(d, 0.26, 1300, 3000), 0.7), (0.4, flick(d), 0.8), (0.41, tap(d, 140, 0.4), 2.2), (0.51, flick(d, 0.7), 0.6), (0.515, tap(d, 170, 0.3), 1.4))


def sorted_cards():
    d = dice(61)
    return mix((0, riffle(62, 9, 0.2), 1), (0.05, slide(d, 0.2, 1400, 3000), 0.5), (0.24, flick(d), 0.7), (0.24, tap(d, 180, 0.3), 1.4))


def tune(instrument, notes, step, loud=1.0, fall=1.0):
    return mix(*((i * step, instrument(n), loud * fall**i) for i, n in enumerate(notes)))


def glitter(seed, seconds, count=16):
    d, notes = dice(seed), np.array([hertz(n) for n in ("G6", "A6", "B6", "D7", "E7", "G7")])
    return mix(*((t, partials(f, 0.35, [(1, 1, 0.06), (2.7, 0.2, 0.03)]), a) for t, f, a in
                 zip(np.sort(d.uniform(0, seconds, count)), notes[d.integers(0, len(notes), count)], d.uniform(0.2, 0.7, count))))


# Knock, gin and the end of a round

def knock():
    d = dice(71)
    hit = lambda p: mix((0, tap(d, p, 1.4, 0.22), 2.6), (0, partials(p * 2.7, 0.2, [(1, 0.8, 0.018), (1.6, 0.4, 0.012)]), 1))
    return room(mix((0, hit(155), 1), (0.17, hit(150), 0.9), (0.36, hit(146), 1.1)), 0.2, 0.4)


def gin():
    return room(mix((0, tune(vibraphone, ["G4", "B4", "D5", "G5"], 0.075), 0.8), (0.3, vibraphone("B5"), 0.55), (0.3, vibraphone("D5"), 0.5), (0.26, glitter(72, 0.7), 0.28)), 0.2, 0.8)


def win():
    melody = [(0, "D4"), (0.14, "G4"), (0.28, "B4"), (0.42, "D5"), (0.72, "B4"), (0.86, "G5")]
    chord = mix(*((0.86, vibraphone(n, 2.2), 0.45) for n in ("G3", "D4", "B4", "D5")))
    return room(mix(*((t, vibraphone(n), 0.8) for t, n in melody), (0, chord, 1), (0.86, pad("G3", 2, 0.3), 0.3), (0.9, glitter(73, 1, 22), 0.2)), 0.22, 0.9)


def lose():
    return room(mix(*((t, marimba(n), 0.9) for t, n in ((0, "G4"), (0.2, "E4"), (0.4, "D4"))), (0.62, vibraphone("B3", 1.6), 0.7), (0.62, vibraphone("E4", 1.6), 0.4)), 0.2, 0.7)


def level_up():
    runs = tune(marimba, ["G4", "A4", "B4", "D5", "E5", "G5"], 0.065)
    return room(mix((0, runs, 0.7), (0.42, vibraphone("B5"), 0.6), (0.42, vibraphone("G5"), 0.6), (0.42, vibraphone("D5"), 0.6), (0.42, brass("G3", 0.9), 0.35), (0.42, brass("D4", 0.9), 0.3), (0.5, glitter(74, 0.9), 0.25)), 0.2, 0.9)


def drum_roll():
    d, hits, t, side = dice(75), [], 0.0, 0
    while t < 1.9:
        drum = mix((0, partials(185, 0.12, [(1, 1, 0.03), (1.59, 0.5, 0.02)]), 0.8), (0, noise(d, 0.12, 900, 4200) * decay(0.12, 0.022), 0.5))
        hits.append((t, drum, (0.25 + 0.75 * (t / 1.9) ** 1.4) * (1 if side % 2 else 0.84) * d.uniform(0.9, 1.05)))
        t, side = t + 0.046, side + 1
    last = mix((0, tap(d, 96, 0.8, 0.3), 3), (0, noise(d, 0.9, 2200, 6500) * decay(0.9, 0.16), 0.3))
    return room(mix(*hits, (1.98, last, 1.1)), 0.15, 0.5)


def horn():
    return room(mix((0, brass("D4", 0.16), 0.8), (0.17, brass("D4", 0.16), 0.8), (0.34, brass("G4", 0.95), 1), (0.34, brass("B4", 0.95), 0.7), (0.34, brass("D4", 0.95), 0.6)), 0.25, 0.9)


def firework():
    d = dice(81)
    boom = mix((0, tap(d, 62, 0.3, 0.5), 2.5), (0, noise(d, 0.9, 120, 900) * decay(0.9, 0.09), 0.8))
    crackle = mix(*((t, noise(d, 0.03, 1800, 5200) * decay(0.03, 0.005), a) for t, a in zip(np.sort(d.exponential(0.28, 46)), d.uniform(0.1, 0.5, 46)) if t < 1.2))
    return room(mix((0, boom, 1), (0.1, crackle, 0.7), (0.04, glitter(82, 0.8, 26), 0.25)), 0.35, 1.0)


def rocket():
    t = clock(0.55)
    whistle = np.sin(2 * np.pi * np.cumsum(620 + 900 * (t / 0.55) ** 0.7 + 12 * np.sin(2 * np.pi * 17 * t)) / 44100) * np.sin(np.pi * t / 0.55) ** 1.5
    return mix((0, whistle, 0.16), (0, swish(dice(83), 0.55, 500, 2200), 0.5))


def lightning():
    d = dice(84)
    zap = mix(*((t, noise(d, 0.04, 1500, 5000) * decay(0.04, 0.007), 0.7) for t in (0, 0.03, 0.075, 0.11)))
    return room(mix((0, zap, 0.8), (0.1, tune(bell, ["E5", "B5"], 0.06), 0.7), (0.1, tap(d, 90, 0.4, 0.3), 1.6)), 0.2, 0.6)


# Coins and points

def coin(note, long=0.05):
    """A small bright coin: the metal is over before it can ring in the ear, what stays is a note."""
    return partials(hertz(note), 8 * long, [(1, 1, long), (1.5, 0.5, long * 0.9), (2.76, 0.3, 0.018), (4.07, 0.16, 0.01), (5.4, 0.08, 0.006)])


def giftbox():
    d = dice(91)
    return room(mix((0, tap(d, 230, 1, 0.08), 1.6), (0.07, swish(d, 0.28, 700, 2600), 0.7), (0.2, tune(vibraphone, ["D5", "G5", "B5", "D6"], 0.07), 0.7), (0.34, glitter(92, 0.9, 24), 0.3)), 0.2, 0.9)


def time_running_out():
    """A loop of two seconds: a soft clock with a heart under it."""
    tick = lambda p: partials(p, 0.12, [(1, 1, 0.014), (2.6, 0.4, 0.007)])
    beat = mix((0, tap(dice(93), 74, 0, 0.25), 1.5), (0.2, tap(dice(94), 68, 0, 0.25), 1))
    return mix((0, tick(1175), 0.8), (0.5, tick(880), 0.6), (1.0, tick(1175), 0.8), (1.5, tick(880), 0.6), (0, beat, 0.9), (1.0, beat, 0.9), seconds=2.0)[:88200]


def bounce(low, high, seconds):
    """A round drop of sound whose pitch moves."""
    t = clock(seconds)
    return np.sin(2 * np.pi * np.cumsum(low * (high / low) ** (t / seconds)) / 44100) * np.sin(np.pi * (t / seconds) ** 0.55) ** 1.4


# name: (sound, level in dB)
EFFECTS = {
    **{f"CardPickedFromHand_{i}": (lambda i=i: picked(10 + i), -22) for i in (1, 2, 3)},
    **{f"CardPickedFromPile_{i}": (lambda i=i: picked(20 + i, 0.65), -21) for i in (1, 2, 3)},
    **{f"CardPlacedToHand_{i}": (lambda i=i: placed(13 + i), -20) for i in (1, 2, 3)},
    **{f"CardThrownToPile_{i}": (lambda i=i: thrown(16 + i), -18) for i in (1, 2, 3)},
    "RoundStartStackShuffle": (shuffle, -20),
    "RoundStartStackMoveToStock": (lambda: riffle(34, 14, 0.42), -22),
    "RoundStartStackDrop": (stack_drop, -19),
    "CollectCardsFromTable": (collect, -21),
    "CardSortShuffle": (sorted_cards, -21),
    "CardSortNoOp": (lambda: mix((0, tap(dice(63), 210, 0.5, 0.08), 1), (0.09, tap(dice(64), 190, 0.5, 0.08), 0.8)), -27),
    "CardSortPositive": (lambda: room(mix((0, sorted_cards(), 0.5), (0.2, tune(marimba, ["G5", "B5"], 0.08), 0.8)), 0.14), -22),
    "GroupBreak": (lambda: mix((0, tune(marimba, ["E4", "B3"], 0.07), 0.9), (0, swish(dice(65), 0.14, 2400, 1200), 0.4)), -25),
    "StartGame": (lambda: room(mix((0, vibraphone("E5"), 0.8), (0.12, vibraphone("A5"), 0.8)), 0.2, 0.6), -22),
    "OpponentStartGame": (lambda: room(mix((0, vibraphone("A4"), 0.8), (0.12, vibraphone("E4"), 0.7)), 0.2, 0.6), -24),
    "TurnPlayer": (lambda: room(vibraphone("G5", 1.2), 0.15), -25),
    "TurnOpponent": (lambda: room(vibraphone("D5", 1.2), 0.15), -27),
    "Knock": (knock, -16),
    "Gin": (gin, -18),
    "ActionDenied": (lambda: mix((0, marimba("E4"), 0.9), (0.1, marimba("D4"), 0.9), (0, tap(dice(66), 120, 0.3), 0.6)), -21),
    "ActionDeniedSubtle": (lambda: mix((0, marimba("D4", 0.3), 0.7), (0, tap(dice(67), 130, 0.3, 0.08), 0.8)), -27),
    "Button": (lambda: mix((0, bounce(430, 620, 0.05), 0.5), (0, tap(dice(68), 260, 0.4, 0.06), 0.8)), -24),
    "Toggle": (lambda: mix((0, tap(dice(69), 330, 0.6, 0.05), 0.8), (0.035, bounce(560, 760, 0.045), 0.5)), -25),
    "PageSwitch": (lambda: slide(dice(70), 0.16, 1000, 2600), -28),
    "DialogFadeIn": (lambda: mix((0, swish(dice(76), 0.22, 500, 1900), 0.6), (0.05, bounce(300, 480, 0.13), 0.35)), -28),
    "DialogFadeOut": (lambda: mix((0, swish(dice(77), 0.18, 1700, 500), 0.6), (0, bounce(460, 290, 0.11), 0.3)), -29),
    "CoinSpawn": (lambda: mix((0, bounce(500, 900, 0.07), 0.5), (0.03, coin("D6"), 0.5)), -23),
    "CoinHitBar_1": (lambda: coin("D6"), -23),
    "CoinHitBar_2": (lambda: coin("E6"), -23),
    "CoinHitBar_3": (lambda: coin("G6"), -24),
    "CoinPop": (lambda: room(mix((0, coin("B5"), 0.8), (0.06, coin("E6", 0.11), 0.9)), 0.12), -22),
    "XPPop": (lambda: room(mix((0, bounce(520, 1040, 0.09), 0.5), (0.06, bell("A5", 0.9), 0.6), (0.12, bell("E6", 0.9), 0.35)), 0.14), -23),
    "PointsCount": (lambda: marimba("D6", 0.16), -28),
    "PointsTotal": (lambda: room(mix((0, vibraphone("D5"), 0.7), (0, vibraphone("A5"), 0.6)), 0.16), -21),
    "ChargeEarned": (lambda: room(tune(bell, ["B4", "E5", "B5"], 0.06), 0.14), -23),
    "Win": (win, -17),
    "Lose": (lose, -21),
    "LevelUp": (level_up, -17),
    "DrumRoll": (drum_roll, -20),
    "Horn": (horn, -19),
    "Lightning": (lightning, -20),
    "TurnReminder": (lambda: room(mix((0, vibraphone("E5"), 0.7), (0.18, vibraphone("E5"), 0.6), (0.36, vibraphone("B5"), 0.6)), 0.16, 0.6), -21),
    "Notification": (lambda: room(mix((0, bell("D5"), 0.7), (0.1, bell("A5"), 0.6)), 0.18, 0.6), -22),
    "Message": (lambda: mix((0, bounce(420, 700, 0.07), 0.6), (0.07, bounce(620, 900, 0.06), 0.4)), -25),
    "GiftboxOpen": (giftbox, -19),
    "WheelTick": (lambda: partials(820, 0.06, [(1, 1, 0.006), (2.4, 0.5, 0.004)]), -27),
    "Scratch": (lambda: slide(dice(95), 0.2, 1500, 2100, 1) * (1 + 0.5 * np.sin(2 * np.pi * 31 * clock(0.2))), -29),
    "Firework": (firework, -20),
    "FireworkLaunch": (rocket, -27),
    "StarSelect": (lambda: bell("E6", 0.6), -25),
    "StarDeselect": (lambda: bell("A5", 0.5), -28),
}


def draw():
    for name, (make, level) in EFFECTS.items():
        save(name, make(), level)
    save("TimeRunningOut", time_running_out(), -36, loop=True)


if __name__ == "__main__":
    draw()
