"""How holes in walls are labelled."""
from strokes import RED, arc, blue


def label(x, y):
    return blue([(x, y), (x + 3, y - 3), (x + 7, y - 3)])


BUTTONS = {
    'label one hole': [(RED, [(0, 8), (4, 8), (4, 12), (0, 12), (0, 8)])] + label(4, 8),
    'label holes': [(RED, [(0, 10), (3, 10), (3, 13), (0, 13), (0, 10)]),
                    (RED, [(0, 3), (3, 3), (3, 6), (0, 6), (0, 3)])] + label(4, 11) + label(4, 4),
    'refresh labels': [(RED, arc(6, 7, 5, 40, 320))] + blue([(8, 1), (10, 4), (6, 5)]),
}

STRIPS = {'hole_label_modes': ['label one hole', 'label holes', 'refresh labels']}
