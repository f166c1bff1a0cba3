"""What the buttons of the toolbars are made of: strokes on a field of 13 x 15 pixels, each a colour and a line on the
centres of pixels: x 0 to 12, y 0 to 14."""
import math

BLUE, RED = (0, 60, 130), (205, 20, 20)


def arc(x, y, r, start=0, end=360, ry=None):
    steps = 24
    angles = [math.radians(start + (end - start) * i / steps) for i in range(steps + 1)]
    return [(x + r * math.cos(a), y - (ry or r) * math.sin(a)) for a in angles]


# Small letters, 3 x 5 pixels.
LETTERS = {
    'F': [[(0, 4), (0, 0), (2, 0)], [(0, 2), (1, 2)]],
    'H': [[(0, 0), (0, 4)], [(2, 0), (2, 4)], [(0, 2), (2, 2)]],
    'R': [[(0, 4), (0, 0), (2, 0), (2, 2), (0, 2)], [(1, 2), (2, 4)]],
    'T': [[(0, 0), (2, 0)], [(1, 0), (1, 4)]],
    '1': [[(0, 1), (1, 0), (1, 4)]],
    '2': [[(0, 0), (2, 0), (2, 2), (0, 2), (0, 4), (2, 4)]],
}


def letters(text, x, y, colour=RED):
    strokes = []
    for i, letter in enumerate(text):
        strokes += [(colour, [(x + 4 * i + px, y + py) for px, py in line]) for line in LETTERS[letter]]
    return strokes


def blue(*lines):
    return [(BLUE, list(line)) for line in lines]


def cross(x, y):
    return blue([(x, y), (x + 6, y + 8)], [(x + 6, y), (x, y + 8)])
