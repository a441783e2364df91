"""Shows sliced pictures as screens will stretch them: slices.py OUT.png FILE.svg:WIDTHxHEIGHT…"""
import re
import subprocess
import sys


def stretch(file, width, height):
    text = open(file).read()
    w, h = (float(v) for v in re.search(r'viewBox="0 0 ([\d.]+) ([\d.]+)"', text).groups())
    border = re.search(r'data-border="([\d. ]+)"', text)
    left, bottom, right, top = (float(v) for v in border[1].split()) if border else (0, 0, 0, 0)
    inner = text[text.index(">") + 1:text.rindex("</svg>")]
    stem = re.sub(r"\W", "", file)
    inner = re.sub(r'id="(\w+)"', rf'id="{stem}\1"', inner).replace("url(#", f"url(#{stem}")
    xs = [(0, left, 0, left), (left, w - right, left, width - right), (w - right, w, width - right, width)]
    ys = [(0, top, 0, top), (top, h - bottom, top, height - bottom), (h - bottom, h, height - bottom, height)]
    cells = []
    for x0, x1, a0, a1 in xs:
        for y0, y1, b0, b1 in ys:
            if x1 > x0 and y1 > y0 and a1 > a0 and b1 > b0:
                cells.append(f'<svg x="{a0}" y="{b0}" width="{a1 - a0 + .3}" height="{b1 - b0 + .3}" viewBox="{x0} {y0} {x1 - x0} {y1 - y0}" '
                             f'preserveAspectRatio="none">{inner}</svg>')
    return "".join(cells)


def main():
    out, *wanted = sys.argv[1:]
    x = y = 20
    tall, body = 0, []
    for each in wanted:
        file, size = each.split(":")
        width, height = (float(v) for v in size.split("x"))
        if x + width > 1480:
            x, y, tall = 20, y + tall + 20, 0
        body.append(f'<g transform="translate({x} {y})">{stretch(file, width, height)}</g>')
        x, tall = x + width + 20, max(tall, height)
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" width="1500" height="{y + tall + 20}"><rect width="100%" height="100%" fill="#7B5A42"/>{"".join(body)}</svg>'
    subprocess.run(["rsvg-convert", "-o", out], input=svg.encode(), check=True)


main()
