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


def slide(dice, seconds, start, end, grain=0.5):
    """Paper on felt or on paper: dull and bright at once, and a little rough."""
    t = clock(seconds)
    rough = band(np.abs(dice.standard_normal(len(t))), 1, 260)
    sound = swish(dice, seconds, start, end, 0.9) + 0.35 * noise(dice, seconds, 3200, 9500) * np.sin(np.pi * t / seconds) ** 1.2
    return 0.55 * sound * (1 + grain * (rough / np.max(np.abs(rough)) - 0.5))


def flick(dice, hard=1.0):
    """A card that springs from a finger or lies down flat: a tiny snap and the air under it."""
    snap = noise(dice, 0.05, 1300, 8000) * decay(0.05, 0.0022) * hard
    return 2.4 * snap + 1.1 * noise(dice, 0.05, 350, 1500) * decay(0.05, 0.009)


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
    return partials(f, seconds, [(1, 1, long), (3.99, 0.24, long * 0.4), (9.9, 0.06, 0.06)]) * (1 + 0.13 * np.sin(2 * np.pi * 4.6 * t))


def marimba(note, seconds=0.9):
    f = hertz(note)
    return partials(f, seconds, [(1, 1, 0.11 * (440 / f) ** 0.5), (3.93, 0.22, 0.035), (9.2, 0.06, 0.012)])


def bell(note, seconds=1.6):
    f = hertz(note)
    return partials(f, seconds, [(1, 1, 0.3), (2.0, 0.35, 0.2), (3.01, 0.14, 0.11), (5.4, 0.05, 0.05)])


def pluck(note, seconds=2.0):
    """A nylon string, with the nail on it."""
    f = hertz(note)
    string = partials(f, seconds, [(n * (1 + 0.00012 * n * n), abs(np.sin(np.pi * n * 0.19)) / n**1.05 / np.hypot(1, n * f / 2600), 0.55 * (220 / f) ** 0.5 / (1 + 0.16 * (n - 1)))
                                   for n in range(1, int(min(36, 9000 / f)))])
    string[:2205] += 0.03 * noise(np.random.default_rng(int(f)), 0.05, 900, 5000) * decay(0.05, 0.004)
    return string


def keys(note, seconds=2.4):
    """An electric piano, played softly."""
    f, t = hertz(note), clock(seconds)
    turn = 2 * np.pi * f * t
    tone = np.sin(turn + (0.3 + 1.0 * 0.5 ** (t / 0.16)) * np.sin(turn)) * 0.5 ** (t / (0.7 * (262 / f) ** 0.5))
    return (tone + 0.07 * np.sin(6.98 * turn) * 0.5 ** (t / 0.06)) * np.minimum(1, t / 0.003) * np.minimum(1, (seconds - t) / 0.05)


def flute(note, seconds=1.0):
    """Breath first, then the tone, then a little trembling."""
    f, t = hertz(note), clock(seconds)
    shape = np.minimum(1, t / 0.06) * np.minimum(1, (seconds - t) / 0.09)
    phase = 2 * np.pi * f * np.cumsum(1 + 0.0035 * np.sin(2 * np.pi * 4.9 * t) * np.minimum(1, t / 0.5)) / RATE
    breath = noise(np.random.default_rng(int(f)), seconds, f * 1.6, f * 5) * (0.025 + 0.05 * np.exp(-t / 0.05))
    return (np.sin(phase) + 0.3 * np.sin(2 * phase) + 0.12 * np.sin(3 * phase) + 0.04 * np.sin(4 * phase) + breath) * shape


def bass(note, seconds=1.2):
    """Low strings that small speakers still let one hear."""
    f = hertz(note)
    return partials(f, seconds, [(1, 1, 0.28), (2, 0.55, 0.2), (3, 0.34, 0.14), (4, 0.2, 0.1), (5, 0.12, 0.07), (6, 0.08, 0.05), (8, 0.04, 0.03)])


def pad(note, seconds=4.0, attack=0.9):
    """Soft strings that swell and go."""
    f, t = hertz(note), clock(seconds)
    out = sum(np.sin(2 * np.pi * f * n * t * (1 + d) + d * 900) / n**1.7 for n in range(1, 10) for d in (-0.0016, 0, 0.0017))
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


def heard(sound):
    """A sound as the ear weighs it at a low volume: little bass, most of it around 3 kHz."""
    f = np.maximum(np.fft.rfftfreq(len(sound), 1 / RATE), 1)
    ear = (1 + 0.5 * np.exp(-(np.log2(f / 3300) / 1.1) ** 2)) / (1 + (260 / f) ** 1.7) / (1 + (f / 11000) ** 4)
    return np.fft.irfft(np.fft.rfft(sound) * ear, len(sound))


def loudness(sound, loop=False):
    """The loudest 60 ms; of loops the whole."""
    power = heard(sound if sound.ndim == 1 else sound.mean(axis=1)) ** 2
    window = int(0.06 * RATE)
    if not loop:
        power = np.convolve(power, np.ones(window) / window, "same") if len(power) > window else np.array([np.sum(power) / window])
    return 10 * np.log10((np.mean if loop else np.max)(power) + 1e-12)


def trim(sound):
    """Cuts the silence at the end, softly."""
    loud = np.nonzero(np.abs(sound) > np.max(np.abs(sound)) * 0.0018)[0]
    sound = sound[: min(len(sound), loud[-1] + 400)]
    fade = min(500, len(sound) // 4)
    sound[-fade:] *= np.linspace(1, 0, fade)
    return sound


def resampled(loop, rate):
    """Another rate for a sound that runs round: its end still meets its beginning."""
    size = int(round(len(loop) * rate / RATE))
    return np.fft.irfft(np.fft.rfft(loop, axis=0)[: size // 2 + 1], size, axis=0) * size / len(loop)


def decoded(file):
    return subprocess.run(["sox", file, "-t", "raw", "-"], capture_output=True, check=True).stdout


def save(name, sound, level, loop=False):
    """Writes a sound `level` dB loud. The shortest stay plain, the others are compressed; music needs no more than 24 kHz."""
    sound = sound if loop else trim(sound)
    sound = sound * 10 ** ((level - loudness(sound, loop)) / 20)
    rate = 24000 if loop and sound.ndim == 2 else RATE
    sound = resampled(sound, rate) if rate < RATE else sound
    sound *= min(1, 0.8 / np.max(np.abs(sound)))
    data = (sound * 32767).astype("<i2")
    plain = SOUNDS / f"{name}.wav"
    with wave.open(str(plain), "wb") as file:
        file.setnchannels(1 if data.ndim == 1 else data.shape[1])
        file.setsampwidth(2)
        file.setframerate(rate)
        file.writeframes(data.tobytes())
    packed, fresh = plain.with_suffix(".ogg"), plain.with_suffix(".new.ogg")
    if not loop and len(sound) <= 0.3 * RATE:
        return packed.unlink(missing_ok=True)
    subprocess.run(["sox", "-D", plain, "-C", "3" if rate < RATE else "5", fresh], check=True)
    plain.unlink()
    if packed.exists() and decoded(packed) == decoded(fresh):  # the same sound packed twice gives different files
        fresh.unlink()
    else:
        fresh.replace(packed)
