#!/usr/bin/env python3
"""The game's films, drawn like its pictures: one SVG a frame, made of those in content/pictures. Needs rsvg-convert and
ffmpeg.    python3 content/videos/make/films.py"""
import math
import pathlib
import re
import subprocess
import sys
import tempfile

VIDEOS = pathlib.Path(__file__).resolve().parent.parent
PICTURES = VIDEOS.parent / "pictures"
RATE = 24


def picture(name, width, height):
    """A picture of the game around the point 0 0."""
    folder, file = name.rsplit("/", 1)
    text = (PICTURES / folder.lower() / f"{file}.svg").read_text()
    box = re.search(r'viewBox="([^"]+)"', text).group(1)
    inner = text[text.index(">", text.index("<svg")) + 1:text.rindex("</svg>")]
    return (f'<svg x="{-width / 2}" y="{-height / 2}" width="{width}" height="{height}" viewBox="{box}">'
            f"{inner}</svg>")


def smooth(start, end, time):
    part = min(max((time - start) / (end - start), 0), 1)
    return part * part * (3 - 2 * part)


def fan(time):
    """A winning hand opens, gleams and closes again; 3 s without a seam."""
    opened = smooth(0.2, 0.9, time) - smooth(2.3, 2.9, time)
    parts = ['<rect width="320" height="320" fill="#2E6B4F"/>',
             '<radialGradient id="light"><stop stop-color="#FFE7B0" stop-opacity=".38"/>'
             '<stop offset="1" stop-color="#FFE7B0" stop-opacity="0"/></radialGradient>',
             '<circle cx="160" cy="130" r="190" fill="url(#light)"/>']
    for place, rank in enumerate((10, 11, 12, 13, 1)):
        angle = (place - 2) * 16 * opened
        lift = 10 * math.sin(math.pi * smooth(0.9 + 0.14 * place, 1.5 + 0.14 * place, time))
        card = picture(f"Cards/Hearts_{rank}", 92, 129)
        parts.append(f'<g transform="translate(160 340) rotate({angle:.2f}) translate(0 {-158 - lift:.2f})">'
                     f'<rect x="-45" y="-61" width="93" height="129" rx="8" fill="#0005"/>{card}</g>')
    shine = smooth(1.0, 1.25, time) * (1 - smooth(1.9, 2.3, time))
    for index, (x, y, size) in enumerate(((58, 74, 26), (262, 84, 32), (160, 44, 24), (226, 40, 16), (96, 34, 18))):
        pulse = shine * abs(math.sin(time * 6 + index * 1.3))
        if pulse > 0.02:
            parts.append(f'<g transform="translate({x} {y}) scale({pulse:.2f})">{picture("Interface/Sparkle", size * 1.6, size * 1.6)}</g>')
    return parts


FILMS = {"WinningHand": (fan, 3, 320, 320)}


def write(name):
    draw, seconds, width, height = FILMS[name]
    with tempfile.TemporaryDirectory() as folder:
        for number in range(seconds * RATE):
            frame = pathlib.Path(folder) / f"{number:04}.svg"
            frame.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
                             f'viewBox="0 0 {width} {height}">{"".join(draw(number / RATE))}</svg>')
            subprocess.run(["rsvg-convert", frame, "-o", frame.with_suffix(".png")], check=True)
        subprocess.run(["ffmpeg", "-y", "-loglevel", "error", "-framerate", str(RATE), "-i", f"{folder}/%04d.png",
                        "-c:v", "libvpx-vp9", "-crf", "36", "-b:v", "0", "-pix_fmt", "yuv420p",
                        VIDEOS / f"{name}.webm"], check=True)


for wanted in sys.argv[1:] or FILMS:
    write(wanted)
