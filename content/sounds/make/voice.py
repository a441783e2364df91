"""The hostess's small friendly sounds: sung rather than spoken, each a few syllables long."""
import numpy as np

from synth import RATE, clock, noise, room, save

# The first three resonances of a woman's mouth.
SHAPES = {
    "a": (880, 1350, 2850), "e": (560, 2050, 2900), "i": (390, 2450, 3100), "o": (530, 930, 2800), "l": (390, 1080, 2900), "r": (430, 1250, 1800),
    "m": (270, 1050, 2300), "u": (390, 850, 2700),
}
STRENGTH = {"m": (1, 0.05, 0.03)}


def glide(times, values, t):
    """Moves from value to value without corners."""
    at = np.interp(t, times, np.arange(len(times)))
    low = np.floor(at).astype(int).clip(0, len(values) - 2) if len(values) > 1 else np.zeros(len(t), int)
    part = at - low
    part = part * part * (3 - 2 * part)
    values = np.asarray(values, float)
    return values[low] * (1 - part) + values[np.minimum(low + 1, len(values) - 1)] * part


def say(*frames, seed=1):
    """Frames of (seconds, sound, pitch, voice, breath); voice and breath are loudnesses from 0 to 1."""
    times, sounds, pitches, voices, breaths = zip(*frames)
    t = clock(times[-1])
    f0 = glide(times, pitches, t) * (1 + 0.008 * np.sin(2 * np.pi * 5.3 * t) * np.minimum(1, t / 0.25))
    phase = 2 * np.pi * np.cumsum(f0) / RATE
    formants = [glide(times, [SHAPES[s][k] for s in sounds], t) for k in range(3)]
    strengths = [glide(times, [STRENGTH.get(s, (1, 0.5, 0.2))[k] for s in sounds], t) for k in range(3)]

    def mouth(f):
        return sum(a / (1 + ((f - centre) / width) ** 2) for a, centre, width in zip(strengths, formants, (95, 130, 190)))

    voice = sum(np.sin(n * phase) / n**0.85 * (mouth(n * f0) + 0.06 / n) * (n * f0 < 5200) for n in range(1, 24))
    dice = np.random.default_rng(seed)
    air = sum(noise(dice, times[-1], centre * 0.8, centre * 1.25) * loud for centre, loud in ((900, 0.5), (1900, 0.4), (3000, 0.22)))[: len(t)]
    out = voice * glide(times, voices, t) + 0.16 * air * glide(times, breaths, t)
    return room(out * np.minimum(1, (times[-1] - t) / 0.03), 0.1, 0.35)


def hey():
    return say((0, "e", 280, 0, 0.3), (0.06, "e", 290, 0.25, 0.7), (0.13, "e", 350, 1, 0.08), (0.3, "e", 330, 0.9, 0.05), (0.45, "i", 262, 0.5, 0.05), (0.56, "i", 247, 0, 0))


def okay(first, top, last):
    return say((0, "o", first, 0, 0), (0.05, "o", first, 0.8, 0.03), (0.15, "o", first, 0.75, 0.03), (0.2, "u", first, 0, 0), (0.245, "e", top, 0, 0.1), (0.262, "e", top, 0.1, 1.1),
               (0.3, "e", top, 1, 0.15), (0.42, "e", top, 0.9, 0.04), (0.56, "i", last, 0.5, 0.03), (0.66, "i", last, 0, 0))


def aha(first, top, last, long=0.3):
    return say((0, "a", first, 0, 0), (0.05, "a", first, 0.75, 0.05), (0.14, "a", first, 0.6, 0.1), (0.2, "a", first, 0.05, 0.8), (0.27, "a", top, 0.9, 0.3),
               (0.27 + long * 0.5, "a", top, 0.9, 0.05), (0.27 + long, "a", last, 0.4, 0.08), (0.37 + long, "a", last, 0, 0))


def alright(first, top, last):
    return say((0, "o", first, 0, 0), (0.05, "o", first, 0.8, 0.03), (0.14, "l", first, 0.6, 0.02), (0.21, "r", first * 1.05, 0.55, 0.02), (0.31, "a", top, 1, 0.05),
               (0.43, "a", top, 0.9, 0.05), (0.56, "i", last, 0.5, 0.03), (0.63, "i", last, 0, 0.02))


def hum(*notes, length=0.24):
    """Closed lips, note after note."""
    frames = [(0, "m", notes[0], 0, 0)]
    for i, note in enumerate(notes):
        start = i * length
        frames += [(start + 0.05, "m", note, 0.9, 0.02), (start + length * 0.7, "m", note, 0.8, 0.02), (start + length * 0.94, "m", notes[min(i + 1, len(notes) - 1)], 0.12, 0.12)]
    frames.append((len(notes) * length + 0.14, "m", notes[-1] * 0.97, 0, 0))
    return say(*frames)


WORDS = {
    "Hey": hey,
    "Ok_1": lambda: okay(262, 330, 294), "Ok_2": lambda: okay(247, 294, 330), "Ok_3": lambda: okay(294, 294, 247),
    "Aha_1": lambda: aha(262, 349, 330), "Aha_2": lambda: aha(247, 330, 392), "Aha_3": lambda: aha(294, 349, 262, 0.4),
    "Alright_1": lambda: alright(262, 330, 294), "Alright_2": lambda: alright(247, 294, 330),
    "HmHm_1": lambda: hum(262, 330), "HmHm_2": lambda: hum(294, 262, 330, length=0.21), "HmHm_3": lambda: hum(330, 262),
    "Happy": lambda: hum(262, 330, 392, length=0.19),
    "Sad": lambda: say((0, "a", 330, 0, 0), (0.08, "a", 330, 0.8, 0.05), (0.3, "o", 294, 0.8, 0.04), (0.6, "o", 247, 0.5, 0.05), (0.75, "u", 240, 0, 0.02)),
}


def draw():
    for name, word in WORDS.items():
        hummed = name.startswith(("HmHm", "Happy"))  # all in the low notes, which carry further
        save(f"Hostess_{name}", word(), -24 if hummed else -21)


if __name__ == "__main__":
    draw()
