"""The buttons beside text fields: codes, signs, steel grades and sections, and the floating toolbars that hold all."""
from strokes import RED, arc, blue, cross, letters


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

COMMON = ['subscript', 'superscript', 'circled']
SIGNS = ['degree', 'tolerance', 'diameter', 'per cent', '130', '131', '132', '133']
MORE_GRADES = ['134', '135', '136', '137', '139']
TOOLS = ['characters', 'words', 'pick']
FLOAT_1 = ['superscript', 'subscript', 'overline', 'underline', 'circled', 'unequal', 'diameter', 'per cent', '130',
           '131', '139', '132', '133', 'degree', 'tolerance', 'pick', 'characters', 'words']
FLOAT_2 = ['134', '135', '136', '137', '138', '139', '140', '141', '142', 'plate', 'angle', 'I beam', 'H beam',
           'channel', 'lipped channel', 'round pipe', 'square pipe', 'lipped Z']

STRIPS = {
    'character_buttons': COMMON + SIGNS + TOOLS,
    'character_buttons_2': COMMON + SIGNS + MORE_GRADES + TOOLS,
    'text_buttons': COMMON + ['underline'] + SIGNS + TOOLS,
    'text_buttons_2': COMMON + ['underline'] + SIGNS + MORE_GRADES + TOOLS,
    'float_buttons_small_1': FLOAT_1,
    'float_buttons_small_2': FLOAT_2,
}
LARGE_STRIPS = {'float_buttons_1': FLOAT_1, 'float_buttons_2': FLOAT_2}
