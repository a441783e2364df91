"""Shows pictures side by side: sheet.py OUT.png HEIGHT [BACKGROUND] FILE.svg… (needs rsvg-convert and ImageMagick)."""
import concurrent.futures
import pathlib
import subprocess
import sys
import tempfile


def main():
    out, height, *files = sys.argv[1:]
    background = "#6B4A35"
    if files[0].startswith("#"):
        background, *files = files
    with tempfile.TemporaryDirectory() as folder:
        def render(numbered):
            index, file = numbered
            target = pathlib.Path(folder) / f"{index:04}.png"
            subprocess.run(["rsvg-convert", "-h", height, file, "-o", target], check=True)
            return str(target)
        with concurrent.futures.ThreadPoolExecutor(3) as pool:
            shots = list(pool.map(render, enumerate(files)))
        subprocess.run(["montage", *shots, "-background", background, "-geometry", "+8+8",
                        "-tile", f"{max(1, min(len(shots), 1800 // (int(height) + 16)))}x", out], check=True)


main()
