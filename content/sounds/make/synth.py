"""The instruments and tools that every sound is made with. Needs numpy, and sox for the compressed files."""
import pathlib
import subprocess
import wave

import numpy as np

RATE = 44100
SOUNDS = pathlib.Path(__file__).resolve().parent.parent
NOTES = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def hertz(note):
    """ "F#4" or "Bb3" as a frequency; a number is already one."""
    if not isinstance(note, str):
        return float(note)
    step = NOTES[note[0]] + note.count("#") - note[1:].count("b")
    return 440.0 * 2 ** ((step - 9) / 12 + int(note[-1]) - 4)


def clock(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def decay(seconds, half):
    """From 1 down by half every `half` seconds, without a click at either end."""
    t = clock(seconds)
    return 0.5 ** (t / half) * np.minimum(1, t / 0.002) * np.minimum(1, (seconds - t) / 0.01)


def swell(seconds, peak, width):
    """A soft hump around `peak`."""
    return np.exp(-(((clock(seconds) - peak) / width) ** 2))


def band(sound, low, high, slope=0.35):
    """Keeps what lies between two frequencies, with soft edges (in octaves)."""
    spectrum = np.fft.rfft(sound)
    f = np.maximum(np.fft.rfftfreq(len(sound), 1 / RATE), 1)
    keep = 1 / (1 + (low / f) ** (2 / slope)) / (1 + (f / high) ** (2 / slope))
    return np.fft.irfft(spectrum * keep, len(sound))


def noise(dice, seconds, low, high):
    """Noise of one band, as loud whatever the band."""
    sound = band(dice.standard_normal(int(seconds * RATE)), low, high)
    return sound / (np.sqrt(np.mean(sound**2)) + 1e-9)


def swish(dice, seconds, start, end, width=0.5):
    """Air and paper: noise whose pitch travels from one frequency to another."""
    parts = np.zeros(int(seconds * RATE))
    steps = 7
    for i in range(steps):
        place = (i + 0.5) / steps
        centre = start * (end / start) ** place
        parts += noise(dice, seconds, centre * 0.75, centre * 1.35) * swell(seconds, seconds * (0.15 + 0.6 * place), seconds * 0.16 * (1 + width))
    return parts * np.sin(np.pi * np.minimum(1, clock(seconds) / seconds)) ** 0.8


def tap(dice, pitch=170, hard=0.5, length=0.12):
    """Something light that lands on felt or wood."""
    t = clock(length)
    body = np.sin(2 * np.pi * pitch * t * (1 + 0.25 * np.exp(-t / 0.012))) * decay(length, 0.016)
    return body + hard * noise(dice, length, 900, 3800) * decay(length, 0.0045) * 0.7


def partials(frequency, seconds, parts):
    """Struck things: each part is (multiple, loudness, seconds to half)."""
    t = clock(seconds)
    out = np.zeros(len(t))
    for multiple, loud, half in parts:
        if frequency * multiple < 12000:
            out += loud * np.sin(2 * np.pi * frequency * multiple * t) * 0.5 ** (t / half)
    return out * np.minimum(1, t / 0.002) * np.minimum(1, (seconds - t) / 0.02)


def vibraphone(note, seconds=2.4):
    f = hertz(note)
    long = 0.55 * (440 / f) ** 0.4
    t = clock(seconds)
    return partials(f, seconds, [(1, 1, long), (3.99, 0.16, long * 0.3), (9.9, 0.03, 0.05)]) * (1 + 0.13 * np.sin(2 * np.pi * 4.6 * t))


def marimba(note, seconds=0.9):
    f = hertz(note)
    return partials(f, seconds, [(1, 1, 0.11 * (440 / f) ** 0.5), (3.93, 0.22, 0.035), (9.2, 0.06, 0.012)])


def bell(note, seconds=1.6):
    f = hertz(note)
    return partials(f, seconds, [(1, 1, 0.3), (2.0, 0.35, 0.2), (3.01, 0.14, 0.11), (5.4, 0.05, 0.05)])


def pluck(note, seconds=2.0, bright=1.0):
    """A nylon string."""
    f = hertz(note)
    return partials(f, seconds, [(n * (1 + 0.00015 * n * n), bright ** (n - 1) * abs(np.sin(np.pi * n * 0.23)) / n**1.15, 0.5 * (220 / f) ** 0.5 / (1 + 0.42 * (n - 1)))
                                 for n in range(1, 13)])


def bass(note, seconds=1.2):
    f = hertz(note)
    return partials(f, seconds, [(1, 1, 0.28), (2, 0.42, 0.16), (3, 0.14, 0.09), (4, 0.05, 0.05)])


def pad(note, seconds=4.0, attack=0.9):
    """Soft strings that swell and go."""
    f, t = hertz(note), clock(seconds)
    out = sum(np.sin(2 * np.pi * f * n * t * (1 + d) + d * 900) / n**2.1 for n in range(1, 6) for d in (-0.0016, 0, 0.0017))
    return out / 3 * np.minimum(1, t / attack) * np.minimum(1, (seconds - t) / attack)


def brass(note, seconds=0.8, attack=0.05):
    """A muted horn: it brightens as it comes in."""
    f, t = hertz(note), clock(seconds)
    shape = np.minimum(1, t / attack) * np.minimum(1, (seconds - t) / 0.14)
    wobble = 1 + 0.004 * np.sin(2 * np.pi * 5.2 * t) * np.minimum(1, t / 0.4)
    phase = 2 * np.pi * f * np.cumsum(wobble) / RATE
    return sum(np.sin(n * phase) * shape ** (1 + 0.35 * n) / n**1.25 * np.exp(-((n * f / 1500) ** 2)) for n in range(1, 9))


def mix(*parts, seconds=None):
    """Lays sounds over each other; a part is (start in seconds, sound, loudness)."""
    length = int((seconds or max(start + len(sound) / RATE for start, sound, _ in parts)) * RATE) + 1
    out = np.zeros(length)
    for start, sound, loud in parts:
        first = int(start * RATE)
        piece = sound[: length - first]
        out[first : first + len(piece)] += piece * loud
    return out


def room(sound, wet=0.16, seconds=0.5, seed=5):
    """A small warm room around a sound."""
    dice = np.random.default_rng(seed)
    tail = band(dice.standard_normal(int(seconds * RATE)), 250, 3200) * 0.5 ** (clock(seconds) / (seconds / 7))
    tail /= np.sqrt(np.sum(tail**2))
    size = len(sound) + len(tail)
    echo = np.fft.irfft(np.fft.rfft(sound, size) * np.fft.rfft(tail, size), size)
    out = np.concatenate([sound, np.zeros(len(tail))])
    return out + wet * echo


def loudness(sound):
    """The loudest 60 ms, as the ear weighs it: little bass, little air."""
    mono = sound if sound.ndim == 1 else sound.mean(axis=1)
    heard = band(mono, 260, 6500, 1.2)
    window = int(0.06 * RATE)
    power = np.convolve(heard**2, np.ones(window) / window, "same") if len(heard) > window else np.array([np.sum(heard**2) / window])
    return 10 * np.log10(np.max(power) + 1e-12)


def trim(sound):
    """Cuts the silence at the end, softly."""
    loud = np.nonzero(np.abs(sound) > np.max(np.abs(sound)) * 0.0018)[0]
    sound = sound[: min(len(sound), loud[-1] + 400)]
    fade = min(500, len(sound) // 4)
    sound[-fade:] *= np.linspace(1, 0, fade)
    return sound


def save(name, sound, level, loop=False):
    """Writes a sound `level` dB loud. Loops and long ones are compressed, the short ones stay plain."""
    if not loop:
        sound = trim(sound)
    sound = sound * 10 ** ((level - loudness(sound)) / 20)
    peak = np.max(np.abs(sound))
    if peak > 0.8:
        sound *= 0.8 / peak
    data = (np.clip(sound, -1, 1) * 32767).astype("<i2")
    long = loop or len(sound) > 1.6 * RATE
    plain = SOUNDS / f"{name}.wav"
    with wave.open(str(plain), "wb") as file:
        file.setnchannels(1 if data.ndim == 1 else data.shape[1])
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes(data.tobytes())
    packed = plain.with_suffix(".ogg")
    packed.unlink(missing_ok=True)
    if long:
        subprocess.run(["sox", "-D", plain, "-C", "5", packed], check=True)
        plain.unlink()
