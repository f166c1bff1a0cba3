"""The shapes of section symbols."""
from strokes import RED, arc, blue, letters


def section(path, marks, view=True):
    """A cut and the marks at its ends: the side of the view, in red."""
    return blue(*path) + [(RED, list(mark)) for mark in marks if view]


def circled_section(first, last, path, view=True):
    """The international marks: circles, with a point to the side of the view."""
    points = [[(x - 2, y + 3), (x, y + 5), (x + 2, y + 3)] for x, y in (first, last)]
    return section([arc(*first, 2), arc(*last, 2)] + path, points, view)


BUTTONS = {
    'section 1': section([[(0, 5), (12, 5)]], [[(0, 5), (0, 10)], [(12, 5), (12, 10)]]),
    'section 2': section([[(0, 3), (6, 3), (6, 8), (12, 8)]], [[(0, 3), (0, 8)], [(12, 8), (12, 13)]]),
    'section 3': section([[(0, 3), (5, 3), (12, 8)]], [[(0, 3), (0, 8)], [(12, 8), (9, 12)]]),
    'section 4': section([[(0, 5), (3, 5)], [(9, 5), (12, 5)]], []) + letters('1', 1, 8) + letters('1', 10, 8),
    'circles 1': circled_section((2, 5), (10, 5), [[(4, 5), (8, 5)]]),
    'circles 2': circled_section((2, 3), (10, 8), [[(4, 3), (6, 3), (6, 8), (8, 8)]]),
    'circles 3': circled_section((2, 3), (10, 8), [[(4, 4), (8, 7)]]),
    'circles 4': circled_section((2, 6), (10, 6), [], view=False),
}

STRIPS = {
    'section_shapes': [f'section {i}' for i in range(1, 5)],
    'section_shapes_international': [f'circles {i}' for i in range(1, 5)],
}
