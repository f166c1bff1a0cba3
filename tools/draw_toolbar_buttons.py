#!/usr/bin/env python3
"""Draws the pictures of the toolbars in annotate/resources/images. The buttons of each toolbar stand in a file of
buttons/: BUTTONS names the strokes of each, STRIPS what lies side by side in a picture, LARGE_STRIPS the same 50 pixels
wide, SMALL_STRIPS 10, SINGLE_PICTURES what fills a whole button.
Strips named as arguments are drawn alone."""
import importlib
import math
import os
import struct
import sys
import zlib

FOLDER = os.path.dirname(os.path.abspath(__file__))
IMAGES = os.path.join(os.path.dirname(FOLDER), 'annotate/resources/images')
sys.dont_write_bytecode = True
sys.path.insert(0, os.path.join(FOLDER, 'buttons'))
from strokes import BLUE  # noqa: E402


def distance(x, y, a, b):
    dx, dy = b[0] - a[0], b[1] - a[1]
    length = dx * dx + dy * dy
    t = max(0, min(1, ((x - a[0]) * dx + (y - a[1]) * dy) / length)) if length else 0
    return math.hypot(x - a[0] - t * dx, y - a[1] - t * dy)


def pixel(strokes, x, y, sharpness):
    """Colour and coverage at a point of the field."""
    colour, covered = BLUE, 0.0
    for ink, line in strokes:
        nearest = min(distance(x, y, a, b) for a, b in zip(line, line[1:]))
        coverage = max(0.0, min(1.0, 0.5 + (0.55 - nearest) * sharpness))
        if coverage > covered:
            colour, covered = ink, coverage
    return bytes(colour) + bytes([round(255 * covered)])


def save(name, strokes, width, height, left=0, field=13):
    """left: pixels before the field, which is field pixels wide."""
    scale_x, scale_y = 13 / field, 15 / height
    rows = []
    for row in range(height):
        line = b''
        for button in strokes:
            for column in range(width):
                line += pixel(button, (column - left + 0.5) * scale_x - 0.5, (row + 0.5) * scale_y - 0.5,
                              1 / scale_x)
        rows.append(b'\0' + line)

    def chunk(kind, data):
        return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))

    header = struct.pack('>IIBBBBB', width * len(strokes), height, 8, 6, 0, 0, 0)
    with open(os.path.join(IMAGES, name + '.png'), 'wb') as file:
        file.write(b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', header) + chunk(b'IDAT', zlib.compress(b''.join(rows), 9)) +
                   chunk(b'IEND', b''))


for file in sorted(os.listdir(os.path.join(FOLDER, 'buttons'))):
    if file == 'strokes.py' or not file.endswith('.py'):
        continue
    toolbar = importlib.import_module(file[:-3])
    for strips, size in ((getattr(toolbar, 'STRIPS', {}), dict(width=16, height=15, left=1)),
                         (getattr(toolbar, 'LARGE_STRIPS', {}), dict(width=50, height=50, field=50)),
                         (getattr(toolbar, 'SMALL_STRIPS', {}), dict(width=10, height=11, field=10)),
                         (getattr(toolbar, 'SINGLE_PICTURES', {}), dict(width=27, height=24, field=27))):
        for name, buttons in strips.items():
            if len(sys.argv) == 1 or name in sys.argv[1:]:
                save(name, [toolbar.BUTTONS[button] for button in buttons], **size)
