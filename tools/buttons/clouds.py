"""The options of revision clouds."""
from strokes import BLUE, RED, arc, blue


def cloud(x, y, width, height, bump=2):
    """A cloud round a field, its arcs outwards."""
    strokes = []
    for i in range(round(width / bump / 2)):
        at = x + bump + 2 * bump * i
        strokes += [(RED, arc(at, y, bump, 0, 180)), (RED, arc(at, y + height, bump, 180, 360))]
    for i in range(round(height / bump / 2)):
        at = y + bump + 2 * bump * i
        strokes += [(RED, arc(x, at, bump, 90, 270)), (RED, arc(x + width, at, bump, -90, 90))]
    return strokes


def round_cloud(x, y, radius, arcs, bump):
    from math import cos, pi, sin
    strokes = []
    for i in range(arcs):
        angle = 2 * pi * i / arcs
        middle = 360 * i / arcs
        strokes.append((RED, arc(x + radius * cos(angle), y - radius * sin(angle), bump, middle - 100, middle + 100)))
    return strokes


TRIANGLE = blue([(6, 1), (12, 12), (0, 12), (6, 1)])
FRAME = blue([(0, 3), (12, 3), (12, 12), (0, 12), (0, 3)])
TEXT = [(BLUE, [(3, 6), (9, 6)]), (BLUE, [(3, 9), (8, 9)])]

BUTTONS = {
    'rectangle': cloud(2, 3, 8, 8),
    'circle': round_cloud(6, 7, 4, 7, 1.8),
    'path': [(RED, arc(2.5, 9, 2, 60, 250)), (RED, arc(4, 4.5, 2.4, 10, 230)), (RED, arc(9, 4, 2.4, -30, 170)),
             (RED, arc(10, 9, 2, -120, 80)), (RED, arc(6, 11, 2, 190, 350))],
    'object': FRAME[:1] + [(RED, [(4, 5), (4, 12), (6, 10), (9, 10), (4, 5)])],
    'triangle note': TRIANGLE + [(RED, [(6, 6), (6, 10)])],
    'block note': FRAME + TEXT,
    'one': cloud(1, 3, 4, 4) + blue([(8, 8), (12, 8), (12, 12), (8, 12), (8, 8)]),
    'several': cloud(1, 2, 4, 0, 2) + cloud(1, 9, 4, 0, 2) + blue([(8, 4), (12, 4), (12, 10), (8, 10), (8, 4)]),
}

STRIPS = {'cloud_options': list(BUTTONS)}
