#!/usr/bin/env python3
"""Draws the pictures of the toolbars, beside this script. Each button is a handful of strokes on a field
of 13 x 15 pixels, a stroke on the centres of pixels: x 0 to 12, y 0 to 14."""
import math
import os
import struct
import zlib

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


def capital(top):
    return blue([(2, top + 9), (6, top), (10, top + 9)], [(3.5, top + 6), (8.5, top + 6)])


def grade(bars, feet, mark=''):
    """A steel grade: a ring with one or two bars, feet below and perhaps above, and letters."""
    x, r = (3, 3) if mark else (6, 4)
    lines = [arc(x, 7, r)]
    lines += [[(x + dx, 2), (x + dx, 12)] for dx in ((0,) if bars == 1 else (-1, 1))]
    if feet > 0:
        lines.append([(x - r, 12), (x + r, 12)])
    if feet > 1:
        lines.append([(x - r, 2), (x + r, 2)])
    return blue(*lines) + letters(mark, 13 - 4 * len(mark) + 1, 0)


BUTTONS = {
    'subscript': cross(0, 2) + letters('2', 9, 9),
    'superscript': cross(0, 5) + letters('2', 9, 1),
    'overline': capital(4) + [(RED, [(0, 1), (12, 1)])],
    'underline': capital(1) + [(RED, [(0, 13), (12, 13)])],
    'circled': [(RED, arc(6, 7, 6))] + blue([(4.5, 5.5), (6, 4), (6, 10)]),
    'unequal': blue([(1, 5), (11, 5)], [(1, 9), (11, 9)], [(9, 1), (3, 13)]),
    'degree': blue([(1, 3), (1, 12), (8, 12)]) + [(RED, arc(9, 4, 2.5))],
    'tolerance': blue([(6, 1), (6, 9)], [(2, 5), (10, 5)], [(2, 12), (10, 12)]),
    'diameter': blue(arc(6, 7, 4.5), [(10, 1), (2, 13)]),
    'per cent': blue(arc(3, 4, 2), arc(9, 10, 2), [(10, 1), (2, 13)]),
    '130': grade(1, 0), '131': grade(1, 1), '132': grade(1, 2), '133': grade(2, 2),
    '134': grade(1, 1, 'F'), '135': grade(1, 2, 'F'), '136': grade(2, 2, 'F'),
    '137': grade(1, 2, 'R'), '138': grade(2, 2, 'R'), '139': grade(1, 0, 'R'), '140': grade(1, 0, 'RH'),
    '141': grade(1, 2, 'T'), '142': grade(2, 2, 'T'),
    'plate': blue([(1, 5), (11, 5), (11, 9), (1, 9), (1, 5)]),
    'angle': blue([(2, 2), (2, 12), (10, 12)]),
    'I beam': blue([(3, 2), (9, 2)], [(6, 2), (6, 12)], [(3, 12), (9, 12)]),
    'H beam': blue([(2, 2), (2, 12)], [(10, 2), (10, 12)], [(2, 7), (10, 7)]),
    'channel': blue([(10, 2), (2, 2), (2, 12), (10, 12)]),
    'lipped channel': blue([(10, 5), (10, 2), (2, 2), (2, 12), (10, 12), (10, 9)]),
    'round pipe': blue(arc(6, 7, 5)),
    'square pipe': blue([(2, 3), (10, 3), (10, 11), (2, 11), (2, 3)]),
    'lipped Z': blue([(2, 5), (2, 2), (6, 2), (6, 12), (10, 12), (10, 9)]),
    'characters': blue([(1, 12), (4, 12), (4, 10.5)] + arc(6, 6, 4.5, 235, -55)[1:-1] + [(8, 10.5), (8, 12), (11, 12)]),
    'words': blue([(6, 3), (4, 2), (0, 2), (0, 11), (4, 11), (6, 12), (8, 11), (12, 11), (12, 2), (8, 2), (6, 3), (6, 12)])
             + [(RED, [(2, 5), (4, 5)]), (RED, [(2, 8), (4, 8)]), (RED, [(8, 5), (10, 5)]), (RED, [(8, 8), (10, 8)])],
    'pick': blue([(0, 2), (8, 2)], [(4, 2), (4, 10)]) + [(RED, [(7, 6), (7, 13), (9, 11), (12, 11), (7, 6)])],
}



def section(path, marks, view=True):
    """A cut and the marks at its ends: the side of the view, in red."""
    return blue(*path) + [(RED, list(mark)) for mark in marks if view]


def circled_section(first, last, path, view=True):
    """The international marks: circles, with a point to the side of the view."""
    points = [[(x - 2, y + 3), (x, y + 5), (x + 2, y + 3)] for x, y in (first, last)]
    return section([arc(*first, 2), arc(*last, 2)] + path, points, view)


BUTTONS.update({
    'section 1': section([[(0, 5), (12, 5)]], [[(0, 5), (0, 10)], [(12, 5), (12, 10)]]),
    'section 2': section([[(0, 3), (6, 3), (6, 8), (12, 8)]], [[(0, 3), (0, 8)], [(12, 8), (12, 13)]]),
    'section 3': section([[(0, 3), (5, 3), (12, 8)]], [[(0, 3), (0, 8)], [(12, 8), (9, 12)]]),
    'section 4': section([[(0, 5), (3, 5)], [(9, 5), (12, 5)]], []) + letters('1', 1, 8) + letters('1', 10, 8),
    'circles 1': circled_section((2, 5), (10, 5), [[(4, 5), (8, 5)]]),
    'circles 2': circled_section((2, 3), (10, 8), [[(4, 3), (6, 3), (6, 8), (8, 8)]]),
    'circles 3': circled_section((2, 3), (10, 8), [[(4, 4), (8, 7)]]),
    'circles 4': circled_section((2, 6), (10, 6), [], view=False),
})

COMMON = ['subscript', 'superscript', 'circled']
SIGNS = ['degree', 'tolerance', 'diameter', 'per cent', '130', '131', '132', '133']
MORE_GRADES = ['134', '135', '136', '137', '139']
TOOLS = ['characters', 'words', 'pick']
FLOAT_1 = ['superscript', 'subscript', 'overline', 'underline', 'circled', 'unequal', 'diameter', 'per cent', '130',
           '131', '139', '132', '133', 'degree', 'tolerance', 'pick', 'characters', 'words']
FLOAT_2 = ['134', '135', '136', '137', '138', '139', '140', '141', '142', 'plate', 'angle', 'I beam', 'H beam',
           'channel', 'lipped channel', 'round pipe', 'square pipe', 'lipped Z']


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


def save(name, buttons, width, height, left=0, field=13):
    """left: pixels before the field, which is field pixels wide."""
    scale_x, scale_y = 13 / field, 15 / height
    rows = []
    for row in range(height):
        line = b''
        for button in buttons:
            for column in range(width):
                line += pixel(BUTTONS[button], (column - left + 0.5) * scale_x - 0.5, (row + 0.5) * scale_y - 0.5,
                              1 / scale_x)
        rows.append(b'\0' + line)

    def chunk(kind, data):
        return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))

    header = struct.pack('>IIBBBBB', width * len(buttons), height, 8, 6, 0, 0, 0)
    with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), name + '.png'), 'wb') as file:
        file.write(b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', header) + chunk(b'IDAT', zlib.compress(b''.join(rows), 9)) +
                   chunk(b'IEND', b''))


for name, buttons in (('character_buttons', COMMON + SIGNS + TOOLS),
                      ('character_buttons_2', COMMON + SIGNS + MORE_GRADES + TOOLS),
                      ('text_buttons', COMMON + ['underline'] + SIGNS + TOOLS),
                      ('text_buttons_2', COMMON + ['underline'] + SIGNS + MORE_GRADES + TOOLS),
                      ('section_shapes', [f'section {i}' for i in range(1, 5)]),
                      ('section_shapes_international', [f'circles {i}' for i in range(1, 5)]),
                      ('float_buttons_small_1', FLOAT_1), ('float_buttons_small_2', FLOAT_2)):
    save(name, buttons, 16, 15, left=1)
for name, buttons in (('float_buttons_1', FLOAT_1), ('float_buttons_2', FLOAT_2)):
    save(name, buttons, 50, 50, field=50)
