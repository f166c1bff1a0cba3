"""How areas are found."""
from strokes import BLUE, RED, blue

FRAME = [(0, 2), (12, 2), (12, 12), (0, 12), (0, 2)]

BUTTONS = {
    'entity': blue(FRAME, [(0, 6), (4, 2)], [(0, 11), (9, 2)], [(3, 12), (12, 3)], [(8, 12), (12, 8)]),
    'point': blue(FRAME) + [(RED, [(6, 4), (6, 10)]), (RED, [(3, 7), (9, 7)])],
    'words': [(BLUE, [(6, 3), (4, 2), (0, 2), (0, 11), (4, 11), (6, 12), (8, 11), (12, 11), (12, 2), (8, 2), (6, 3),
                      (6, 12)])],
}

STRIPS = {'area_modes': ['entity', 'point'], 'words': ['words']}
