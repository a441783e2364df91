"""What every picture is made with: the palette, a few shapes, and saving under a resource name."""
import math
import pathlib

PICTURES = pathlib.Path(__file__).resolve().parent.parent

WOOD, WOOD_DARK, WOOD_LIGHT = "#7B4A2A", "#5A3219", "#9C6539"
FELT, FELT_DARK = "#2E6B4F", "#235440"
CREAM, CREAM_LIP, FIELD, LINE = "#FBF2E1", "#E2CBA3", "#F1E3C8", "#DCC59C"
INK, INK_SOFT, PAPER = "#3A2418", "#7A6350", "#FFF6E6"
GOLD, GOLD_DARK, GOLD_LIGHT = "#FFB931", "#E08E10", "#FFD97A"
GREEN, GREEN_DARK = "#46AE62", "#2F8548"
BLUE, BLUE_DARK = "#3E86CF", "#2A629D"
RED, RED_DARK = "#DB5A45", "#A93C2B"
GREY, GREY_DARK = "#A79C8D", "#7F7567"
WHITE = "#FFFFFF"


def number(value):
    if not isinstance(value, float):
        return str(value)
    short = f"{value:.2f}".rstrip("0").rstrip(".")
    return "0" if short == "-0" else short


def tag(name, inner="", **attributes):
    """One element. `stroke_width` becomes stroke-width; an attribute that is None is left out."""
    written = "".join(f' {key.rstrip("_").replace("_", "-")}="{number(value)}"'
                      for key, value in attributes.items() if value is not None)
    return f"<{name}{written}>{inner}</{name}>" if inner else f"<{name}{written}/>"


def path(d, fill="none", **more):
    return tag("path", d=d, fill=fill, **more)


def line(d, stroke, width, **more):
    """A stroke with round ends: how everything that is not a surface is drawn."""
    return tag("path", d=d, fill="none", stroke=stroke, stroke_width=width,
               stroke_linecap="round", stroke_linejoin="round", **more)


def rect(x, y, w, h, r=0, fill="none", **more):
    return tag("rect", x=x, y=y, width=w, height=h, rx=r or None, fill=fill, **more)


def circle(x, y, r, fill="none", **more):
    return tag("circle", cx=x, cy=y, r=r, fill=fill, **more)


def ellipse(x, y, rx, ry, fill="none", **more):
    return tag("ellipse", cx=x, cy=y, rx=rx, ry=ry, fill=fill, **more)


def group(*parts, **attributes):
    return tag("g", "".join(parts), **attributes)


def at(x, y, *parts, scale=None, turn=None, **more):
    moves = f"translate({number(x)} {number(y)})"
    if turn:
        moves += f" rotate({number(turn)})"
    if scale is not None:
        sx, sy = scale if isinstance(scale, tuple) else (scale, scale)
        moves += f" scale({number(float(sx))} {number(float(sy))})"
    return group(*parts, transform=moves, **more)


def clipped(name, shape, *parts):
    return tag("clipPath", shape, id=name) + group(*parts, clip_path=f"url(#{name})")


def fade(name, stops, down=True, **more):
    """A gradient for `fill="url(#name)"`; a stop is (offset, colour) or (offset, colour, opacity)."""
    inner = "".join(tag("stop", offset=s[0], stop_color=s[1], stop_opacity=s[2] if len(s) > 2 else None) for s in stops)
    span = dict(x1=0, y1=0, x2=0 if down else 1, y2=1 if down else 0)
    span.update(more)
    return tag("linearGradient", inner, id=name, **span)


def glow(name, stops, **more):
    inner = "".join(tag("stop", offset=s[0], stop_color=s[1], stop_opacity=s[2] if len(s) > 2 else None) for s in stops)
    return tag("radialGradient", inner, id=name, **more)


def blur(name, size):
    return tag("filter", tag("feGaussianBlur", stdDeviation=size), id=name, x="-50%", y="-50%", width="200%", height="200%")


def mix(a, b, t):
    """The colour that lies `t` of the way from a to b."""
    one, two = (tuple(int(c[i:i + 2], 16) for i in (1, 3, 5)) for c in (a, b))
    return "#" + "".join(f"{round(x + (y - x) * t):02X}" for x, y in zip(one, two))


def darker(colour, t=0.2):
    return mix(colour, "#2A1408", t)


def lighter(colour, t=0.25):
    return mix(colour, "#FFFFFF", t)


def polar(x, y, r, degrees):
    a = math.radians(degrees)
    return x + r * math.cos(a), y + r * math.sin(a)


def polygon(points):
    return "M" + "L".join(f"{number(float(x))} {number(float(y))}" for x, y in points) + "Z"


def star(x, y, outer, inner, points=5):
    return polygon([polar(x, y, outer if i % 2 == 0 else inner, -90 + i * 180 / points) for i in range(points * 2)])


def save(resource, width, height, *parts, border=None):
    """Writes one picture. "Cards/Hearts_12" goes to cards/Hearts_12.svg; `border` is "left bottom right top"."""
    folder, name = resource.rsplit("/", 1)
    target = PICTURES / folder.lower() / f"{name}.svg"
    target.parent.mkdir(parents=True, exist_ok=True)
    sliced = f' data-border="{border}"' if border else ""
    target.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" width="{number(width)}" height="{number(height)}" '
                      f'viewBox="0 0 {number(width)} {number(height)}"{sliced}>{"".join(parts)}</svg>\n')
