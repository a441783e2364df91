"""A quiet piece for every place, and the room's own air. Everything runs round: what rings at the end is heard at the
beginning. All keys hold the notes G, A, B, D and E, of which the effects are made, so that a coin never rubs against the music."""
import functools
import sys
from dataclasses import dataclass, field

import numpy as np

import synth
from synth import NOTES, RATE, band, clock, decay, noise, partials, save, tap

KINDS = {"maj9": (4, 7, 11, 14), "m9": (3, 7, 10, 14), "m7": (3, 7, 10, 12), "m6": (3, 7, 9, 12), "6": (4, 7, 9, 14), "13": (4, 10, 14, 21), "7b9": (4, 7, 10, 13),
         "sus": (5, 7, 10, 14), "m7b5": (3, 6, 10, 12)}


def chord(name, shift=0):
    """The root (as a number of half-tones above C) and the notes over it, all within one octave so that chords move little."""
    root = NOTES[name[0]] + (name[1:2] == "#") - (name[1:2] == "b") + shift
    kind = name[2:] if name[1:2] in ("#", "b") else name[1:]
    notes = sorted((root + step - 55) % 12 + 55 for step in KINDS[kind])
    if notes[1] - notes[0] == 1:  # neighbours growl at the bottom of a chord, on top they shine
        notes = notes[1:] + [notes[0] + 12]
    return root, notes


def pitch(number):
    return 440.0 * 2 ** ((number - 69) / 12)


@functools.lru_cache(None)
def play(instrument, frequency, seconds):
    return getattr(synth, instrument)(frequency, seconds)


@dataclass
class Piece:
    tempo: float
    chords: str    # bars parted by |, chords of one bar share it evenly
    melody: str    # "note:beats", r is a rest
    voices: tuple = ("vibraphone",)  # who has the melody, each time round
    loud: float = 0.5
    swing: float = 0.0
    shift: int = 0  # half-tones up from where it is written
    parts: list = field(default_factory=list)

    def bars(self):
        return [bar.split() for bar in self.chords.split("|")]


SUNG = ("flute", "brass")  # voices that last as long as the note; the others ring
LEVEL = {"flute": 0.45, "brass": 0.4, "keys": 0.7, "pluck": 0.9}  # so that they are as loud as a vibraphone


class Loop:
    """A stereo tape whose end is glued to its beginning."""

    def __init__(self, seconds):
        self.tape = np.zeros((int(round(seconds * RATE)), 2))

    def add(self, at, sound, loud, side=0.0):
        places = (int(at * RATE) + np.arange(len(sound))) % len(self.tape)
        for ear, share in ((0, np.cos((side + 1) * np.pi / 4)), (1, np.sin((side + 1) * np.pi / 4))):
            np.add.at(self.tape[:, ear], places, sound * loud * share)

    def room(self, wet, seconds=1.8):
        dice = np.random.default_rng(3)
        for ear in (0, 1):
            tail = band(dice.standard_normal(int(seconds * RATE)), 200, 4200) * 0.5 ** (clock(seconds) / (seconds / 8))
            tail /= np.sqrt(np.sum(tail**2))
            size = len(self.tape)
            self.tape[:, ear] += wet * np.fft.irfft(np.fft.rfft(self.tape[:, ear]) * np.fft.rfft(tail, size), size)

    def finished(self):
        """Without rumble and hiss, and leaning towards the bright side so that small speakers have something to play."""
        f = np.maximum(np.fft.rfftfreq(len(self.tape), 1 / RATE), 1)[:, None]
        bright = (f / 400) ** 0.25
        return np.fft.irfft(np.fft.rfft(np.stack([band(ear, 50, 10500) for ear in self.tape.T], axis=1), axis=0) * bright, len(self.tape), axis=0)


def perform(piece):
    beat = 60 / piece.tempo
    bars = piece.bars()
    loop, dice = Loop(len(piece.voices) * len(bars) * 4 * beat), np.random.default_rng(9)

    def when(beats):
        """Later eighths come later when the piece swings; nobody plays quite on time."""
        late = piece.swing if abs(beats % 1 - 0.5) < 0.01 else 0
        return max(0, (beats + late) * beat + dice.uniform(-0.006, 0.006))

    time = 0.0
    for voice in piece.voices:
        for word in piece.melody.replace("|", " ").split():
            note, length = word.split(":")
            if note != "r":
                lasts = round(float(length) * beat * 0.96, 3) if voice in SUNG else 3.0
                loop.add(when(time), play(voice, synth.hertz(note) * 2 ** (piece.shift / 12), lasts), 0.8 * piece.loud * LEVEL.get(voice, 1) * dice.uniform(0.85, 1), 0.15)
            time += float(length)
    assert abs(time - 4 * len(bars) * len(piece.voices)) < 0.01, f"the melody has {time} beats, the chords {4 * len(bars) * len(piece.voices)}"
    for number, bar in enumerate(bars * len(piece.voices)):
        length = 4 / len(bar)
        for place, name in enumerate(bar):
            for part in piece.parts:
                part(loop, when, dice, number * 4 + place * length, length, *chord(name, piece.shift), beat)
    loop.room(0.3)
    return loop.finished()


# What accompanies: each plays one chord from beat `start` on

def strum(pattern, loud=0.2, instrument="pluck"):
    def part(loop, when, dice, start, length, root, notes, beat):
        for hit in pattern:
            if hit < length and (hit == 0 or dice.random() > 0.13):  # nobody plays every bar the same
                for i, note in enumerate(notes):
                    loop.add(when(start + hit) + i * 0.013, play(instrument, pitch(note), 1.6), loud * dice.uniform(0.7, 1), -0.3)
    return part


def arpeggio(order, step, instrument="pluck", loud=0.2, octave=0, side=-0.3):
    def part(loop, when, dice, start, length, root, notes, beat):
        for i in range(int(length / step)):
            note = notes[order[i % len(order)] % 4] + 12 * (order[i % len(order)] // 4) + octave
            loop.add(when(start + i * step), play(instrument, pitch(note), 1.8), loud * dice.uniform(0.65, 1) * (1 if i % 4 == 0 else 0.8), side)
    return part


def low(pattern, loud=0.5):
    """Pairs of (beat, half-tones above the root)."""
    def part(loop, when, dice, start, length, root, notes, beat):
        for hit, step in pattern:
            if hit < length:
                number = (root + step - 36) % 12 + 36 if step < 12 else root + 36 + step - 12
                loop.add(when(start + hit), play("bass", pitch(number), 1.4), loud * dice.uniform(0.85, 1))
    return part


def strings(loud=0.12):
    def part(loop, when, dice, start, length, root, notes, beat):
        for i, note in enumerate(notes[:3]):
            loop.add(start * beat, play("pad", pitch(note), round(length * beat + 0.9, 3)), loud, (-0.6, 0.1, 0.6)[i])
    return part


def brushes(pattern, loud=0.045, low=2200, high=9000, fall=0.022, side=0.35):
    """Noise on the beat: brushes as they are, a shaker when higher and shorter."""
    def part(loop, when, dice, start, length, root, notes, beat):
        for hit, hard in pattern:
            if hit < length:
                loop.add(when(start + hit), noise(dice, 0.16, low, high) * decay(0.16, fall), loud * hard, side)
    return part


def drum(pattern, frequency=70, loud=0.5):
    def part(loop, when, dice, start, length, root, notes, beat):
        for hit, hard in pattern:
            if hit < length:
                loop.add(when(start + hit), tap(dice, frequency, 0.12, 0.3), loud * hard, -0.1)
    return part


def shaker(loud=0.028):
    return brushes(tuple((i / 2, 1 if i % 2 else 0.55) for i in range(8)), loud, 4200, 10500, 0.016, -0.45)


PIECES = {
    "Music_Menu": Piece(
        88, "Fmaj9 | Em7b5 A7b9 | Dm9 | Cm9 F13 | Bbmaj9 | Am7 D7b9 | Gm9 | C13 | Fmaj9 | A7b9 | Dm9 | Bbm6 | Am7 | D7b9 | Gm9 C13 | F6",
        "r:1 C5:1 E5:1.5 D5:.5 | D5:1.5 Bb4:.5 C#5:1 E5:1 | F5:2 E5:1 D5:1 | Eb5:1.5 D5:.5 C5:1 A4:1 | D5:3 r:1 | C5:1 E5:1 Eb5:1 C5:1 | Bb4:1.5 D5:.5 A4:2 | r:1 E5:1 D5:1 Bb4:1 |"
        "A4:2 r:1 C5:1 | C#5:1.5 E5:.5 G5:1 E5:1 | F5:2.5 r:1.5 | F5:1 Db5:1 Bb4:1 Db5:1 | C5:2 G4:1 C5:1 | F#4:1 A4:1 C5:1 Eb5:1 | D5:1.5 Bb4:.5 A4:1 E4:1 | F4:2 r:2",
        voices=("vibraphone", "flute"), shift=2, loud=0.42, parts=[strum((0, 1.5, 3)), strum((0,), 0.07, "keys"), shaker(0.018), low(((0, 0), (1.5, 7), (2, 7), (3.5, 0))), brushes(((0, 0.5), (0.5, 0.3), (1, 1), (1.5, 0.5), (2, 0.5), (2.5, 0.3), (3, 1), (3.5, 0.5)))]),
    "Music_Table": Piece(
        72, "Dmaj9 | Bm9 | Gmaj9 | Asus | F#m7 | Bm9 | Em9 | A13 | Gmaj9 | F#m7 | Em9 | Dmaj9 | Bbmaj9 | Gm6 | Dmaj9 | Asus",
        "F#5:2 E5:1 A4:1 | C#5:3 r:1 | B4:1 D5:1 F#5:2 | E5:3 r:1 | C#5:2 A4:1 E5:1 | D5:3 r:1 | G5:1.5 F#5:.5 D5:2 | C#5:1 B4:1 r:2 |"
        "D5:2 B4:1 A4:1 | A4:1.5 C#5:.5 E5:2 | r:1 F#5:1 G5:1 D5:1 | E5:1.5 C#5:.5 A4:2 | r:1 A4:1 C5:1 D5:1 | E5:1 D5:1 Bb4:2 | A4:2 F#4:2 | r:4",
        voices=("vibraphone", "keys"), loud=0.3, parts=[strings(0.08), arpeggio((0, 2, 1, 3), 1, loud=0.24), low(((0, 0), (2.5, 7)), 0.34)]),
    "Music_Tournament": Piece(
        104, "Am9 | Am9 | Fmaj9 | E7b9 | Am9 | D13 | Dm9 G13 | Cmaj9 E7b9 | Fmaj9 | G6 | Em7 | Am9 | Dm9 | Bm7b5 E7b9 | Am6 | E7b9",
        "r:.5 E4:.5 A4:.5 B4:.5 C5:1 B4:1 | A4:1.5 E4:.5 r:2 | r:.5 A4:.5 C5:.5 E5:.5 G5:1 E5:1 | F5:1 D5:.5 B4:.5 G#4:1 r:1 | r:.5 E4:.5 A4:.5 B4:.5 C5:1 E5:1 | F#5:1.5 E5:.5 C5:1 r:1 |"
        "F5:1 E5:.5 C5:.5 B4:1 E5:1 | D5:1.5 B4:.5 G#4:1 B4:1 | C5:2 A4:1 G4:1 | B4:2 r:1 D5:1 | E5:1 D5:1 B4:1 G4:1 | C5:3 r:1 | r:.5 D5:.5 E5:.5 F5:.5 A5:1 F5:1 |"
        "D5:1 A4:1 G#4:1 F5:1 | E5:1 C5:.5 A4:.5 F#4:2 | r:4",
        voices=("marimba",), loud=0.6, swing=0.14,
        parts=[strum((0.5, 2.5), 0.15), low(((0, 0), (1, 7), (2, 12), (3, 7)), 0.5), brushes(((0, 0.4), (1, 1), (1.5, 0.5), (2, 0.4), (3, 1), (3.5, 0.5)), 0.05)]),
    "Music_Arena": Piece(
        112, "Dm9 | Dm9 | G13 | G13 | Bbmaj9 | C6 | Dm9 | Asus | Dm9 | F6 | G13 | Bbmaj9 | Gm9 | Am7 | Bbmaj9 | A7b9",
        "A4:3 D5:1 | E5:3 r:1 | D5:2 B4:2 | E5:2 r:2 | F5:2 D5:2 | E5:2 G4:2 | A4:4 | r:4 | r:2 A4:1 D5:1 | C5:2 A4:2 | B4:2 E5:2 | D5:4 | Bb4:2 D5:2 | C5:2 E5:2 | F5:3 E5:1 | C#5:2 r:2",
        shift=2, loud=0.36, parts=[strings(0.08), arpeggio((0, 2, 4, 2, 3, 2, 1, 2), 0.5, "marimba", 0.3), shaker(), low(((0, 0), (1.5, 0), (2, 0), (3.5, 7)), 0.5),
                          brushes(((0, 0.6), (1, 0.5), (2, 0.6), (3, 0.5), (3.5, 0.4)))]),
    # Small bells over plucked strings: something nice is in the box.
    "Music_Giftbox": Piece(
        100, "Gmaj9 | Cmaj9 | Gmaj9 | Cmaj9 | Em9 | Bm7 | Am9 | D13 | Gmaj9 | Cmaj9 | Bm7 | Em9 | Am9 | D13 | Gmaj9 | D13",
        "D5:1 B5:1 A5:.5 G5:.5 D5:1 | E5:1 B5:1 A5:.5 G5:.5 E5:1 | D5:1 B5:1 D6:1.5 B5:.5 | A5:2 r:2 | G5:1 B5:1 F#5:.5 G5:.5 E5:1 | F#5:1 A5:1 D5:2 | E5:1 C5:1 B4:.5 C5:.5 E5:1 | F#5:1 B5:1 A5:2 |"
        "D5:1 B5:1 A5:.5 G5:.5 D5:1 | E5:1 D6:1 B5:.5 A5:.5 G5:1 | F#5:1.5 A5:.5 D6:2 | B5:1 G5:1 F#5:1 E5:1 | C5:.5 E5:.5 G5:1 B5:1 A5:1 | F#5:1 A5:1 C6:1 B5:1 | B5:1.5 A5:.5 D5:2 | r:4",
        voices=("bell",), loud=0.3, parts=[strings(0.06), arpeggio((0, 1, 2, 3, 2, 1), 0.5, loud=0.24), low(((0, 0), (2, 7)), 0.36)]),
    # On its toes: the wheel is turning.
    "Music_Wheel": Piece(
        120, "D6 | D6 | Em9 | A13 | Em9 | A13 | D6 | B7b9 | Em9 | A13 | F#m7 | Bm9 | Gmaj9 | Gm6 | D6 Bm9 | Em9 A13",
        "r:.5 A4:.5 B4:.5 D5:.5 F#5:1 E5:1 | D5:.5 B4:.5 A4:1 r:2 | r:.5 B4:.5 D5:.5 E5:.5 G5:1 F#5:1 | E5:.5 C#5:.5 B4:1 r:2 | r:.5 B4:.5 D5:.5 E5:.5 G5:1 B5:1 | A5:.5 G5:.5 E5:1 C#5:1 r:1 |"
        "D5:.5 E5:.5 F#5:.5 A5:.5 F#5:1 D5:1 | D#5:1 F#5:1 A5:1 r:1 | G5:1 F#5:.5 E5:.5 D5:1 B4:1 | C#5:1 E5:.5 F#5:.5 G5:1 r:1 | A5:1 E5:1 C#5:1 E5:1 | D5:1 F#5:1 C#5:1 r:1 |"
        "B4:.5 D5:.5 F#5:1 A5:1 F#5:1 | Bb4:.5 D5:.5 E5:1 G5:1 E5:1 | F#5:1 A5:1 F#5:1 D5:1 | E5:1 G5:.5 F#5:.5 E5:1 r:1",
        voices=("marimba",), loud=0.6,
        parts=[strum((0.5, 1.5, 3), 0.16), strum((0,), 0.06, "keys"), low(((0, 0), (1.5, 7), (2, 7), (3.5, 0)), 0.45), shaker(0.034), drum(((0, 0.7), (1.5, 0.4), (2, 0.8), (3.5, 0.4)), 68, 0.3)]),
    # Nothing hurries: a slow evening at the bar.
    "Music_ScratchCard": Piece(
        84, "Am9 | D13 | Gmaj9 | Cmaj9 | F#m7b5 | B7b9 | Em9 | Em9 | Am9 | D13 | Bm7 | Em9 | Am9 | D13 | Gmaj9 | E7b9",
        "E5:2 C5:1 B4:1 | A4:1 F#4:1 B4:2 | D5:2 B4:1 A4:1 | G4:1 B4:1 E5:2 | C5:2 A4:1 E5:1 | D#5:1.5 C5:.5 A4:1 F#4:1 | G4:2 B4:1 D5:1 | F#5:1 E5:3 | r:1 C5:1 E5:1 G5:1 | F#5:2 E5:1 C5:1 |"
        "D5:2 A4:2 | B4:1 D5:1 G5:1 F#5:1 | E5:1.5 D5:.5 C5:1 A4:1 | B4:2 F#4:1 A4:1 | B4:3 r:1 | G#4:1 B4:1 D5:1 r:1",
        voices=("flute",), loud=0.42, swing=0.12,
        parts=[strum((0, 2.5), 0.12, "keys"), strum((1.5, 3), 0.1), low(((0, 0), (1, 7), (2, 12), (3, 7)), 0.42), brushes(((0, 0.4), (1, 1), (1.5, 0.4), (2, 0.4), (3, 1), (3.5, 0.4)))]),
    # Clubs against each other: drums far off and a muted horn.
    "Music_ClubClash": Piece(
        108, "Em9 | Em9 | Cmaj9 | D6 | Em9 | Em9 | Am9 | Bm7 | Gmaj9 | D6 | Am9 | Cmaj9 | Em9 | Gmaj9 | Cmaj9 | B7b9",
        "B3:1 E4:2 F#4:1 | G4:3 r:1 | G4:1 E4:1 D4:2 | F#4:2 A4:2 | B4:2 A4:1 G4:1 | F#4:1 E4:3 | C5:2 B4:1 G4:1 | A4:2 F#4:1 r:1 | B4:2 D5:2 | A4:3 F#4:1 | C5:1 B4:1 E4:2 | G4:2 E4:1 r:1 |"
        "B4:1 E5:2 D5:1 | B4:2 D5:1 A4:1 | G4:2 B4:2 | A4:1 F#4:1 D#4:1 r:1",
        voices=("brass",), loud=0.6,
        parts=[strings(0.08), arpeggio((0, 0, 2, 0, 3, 0, 2, 1), 0.5, loud=0.17), low(((0, 0), (1.5, 0), (2, 7), (3.5, 0)), 0.42),
               drum(((0, 1), (1.5, 0.5), (2, 0.8), (3, 0.45), (3.5, 0.6)), 82, 0.42), brushes(((1, 0.7), (3, 0.8)))]),
}


def ambience():
    """An evening room: air, a fire in the corner, now and then a glass."""
    seconds, dice = 24, np.random.default_rng(21)
    loop = Loop(seconds)
    t = clock(seconds)
    for side in (-0.7, 0.7):
        loop.add(0, noise(dice, seconds, 140, 520) * (1 + 0.25 * np.sin(2 * np.pi * t / 12 + side)), 0.03, side)
        loop.add(0, noise(dice, seconds, 500, 2400) * (1 + 0.4 * np.sin(2 * np.pi * t / 8 + 2 * side)), 0.009, side)
    for _ in range(130):  # crackles, most of them hardly there
        spark = noise(dice, 0.02, dice.uniform(900, 2200), 6500) * decay(0.02, dice.uniform(0.0008, 0.003))
        loop.add(dice.uniform(0, seconds), spark, 0.035 * dice.uniform(0.1, 1) ** 2.5, dice.uniform(-0.7, -0.3))
    for _ in range(14):
        loop.add(dice.uniform(0, seconds), tap(dice, dice.uniform(180, 420), 1.2, 0.06), dice.uniform(0.01, 0.04), -0.5)
    for at, f in ((6.3, 2300), (6.42, 2620), (17.8, 2450)):
        loop.add(at, partials(f, 0.5, [(1, 1, 0.05), (2.3, 0.3, 0.02)]), 0.012, 0.6)
    loop.room(0.5, 1.2)
    return loop.finished()


def draw(names=()):
    for name, piece in PIECES.items():
        if not names or name in names:
            save(name, perform(piece), -38, loop=True)
    if not names or "Ambience_Table" in names:
        save("Ambience_Table", ambience(), -46, loop=True)


if __name__ == "__main__":
    draw(sys.argv[1:])
