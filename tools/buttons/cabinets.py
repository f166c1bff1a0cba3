"""How rows of cabinets are placed."""
from strokes import RED, blue


def point(x, y):
    return [(RED, [(x - 1, y - 1), (x + 1, y + 1)]), (RED, [(x - 1, y + 1), (x + 1, y - 1)])]


BUTTONS = {
    'two points': blue([(1, 5), (11, 5), (11, 10), (1, 10), (1, 5)], [(6, 5), (6, 10)]) + point(1, 10) + point(11, 10),
    'two corners': blue([(1, 3), (11, 3), (11, 11), (1, 11), (1, 3)]) + point(1, 11) + point(11, 3),
    'path': [(RED, [(1, 13), (1, 2), (12, 2)])] + blue([(1, 6), (5, 6), (5, 13)], [(5, 6), (12, 6)]),
}

STRIPS = {'cabinet_layouts': ['two points', 'two corners', 'path']}
