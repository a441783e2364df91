"""Tells of every sound what ears would notice: /usr/bin/python3 content/sounds/make/measure.py [Music Card …]

loud   the loudest 60 ms as the ear weighs it, of loops the whole, in dB; the tables of the other scripts name the same
peak   dB below full scale
shrill the share between 2 and 5 kHz, where the ear tires first, in %
click  how abruptly it begins and ends, of loops how abruptly the end meets the beginning; 1 is as abrupt as the sound itself
"""
import subprocess
import sys

import numpy as np

from synth import RATE, SOUNDS, loudness

LOOPS = ("Music_", "Ambience_", "TimeRunningOut")


def read(path, *effects):
    channels = int(subprocess.run(["soxi", "-c", path], capture_output=True, check=True).stdout)
    raw = subprocess.run(["sox", path, "-t", "f32", "-", *effects], capture_output=True, check=True).stdout
    return np.frombuffer(raw, "<f4").reshape(-1, channels).astype(float)


def steps(sound):
    return np.abs(np.diff(sound, axis=0)).max(axis=1)


def click(sound, loop):
    if loop:
        around = steps(np.concatenate([sound[-3000:], sound[:3000]]))
        return around[2999] / np.percentile(around, 99)
    return max(np.abs(sound[0]).max(), np.abs(sound[-1]).max()) / np.percentile(steps(sound), 99)


def main(names):
    print(f"{'':28}{'seconds':>8}{'loud':>7}{'peak':>7}{'shrill':>7}{'click':>7}{'kB':>6}")
    for path in sorted(p for p in SOUNDS.iterdir() if p.suffix in (".wav", ".ogg") and (not names or p.name.startswith(tuple(names)))):
        loop = path.name.startswith(LOOPS)
        plain, sound = read(path), read(path, "rate", str(RATE))
        power = np.abs(np.fft.rfft(sound.mean(axis=1))) ** 2
        f = np.fft.rfftfreq(len(sound), 1 / RATE)
        shrill = 100 * power[(f > 2000) & (f < 5000)].sum() / power.sum()
        print(f"{path.stem:28}{len(sound) / RATE:8.2f}{loudness(sound, loop):7.1f}{20 * np.log10(np.abs(sound).max()):7.1f}"
              f"{shrill:7.1f}{click(plain, loop):7.2f}{path.stat().st_size / 1000:6.0f}")


if __name__ == "__main__":
    main(sys.argv[1:])
