"""The buttons beside the results of a search: a picture for each state."""
from strokes import BLUE, RED

GREY, FACE = (160, 160, 160), (120, 160, 210)
ARROW = [(RED, [(7, 7), (12, 12)]), (RED, [(7, 7), (7, 11)]), (RED, [(7, 7), (11, 7)])]
SYMBOLS = {
    'one': [(BLUE, [(1, 4), (9, 4)])] + ARROW,
    'all': [(BLUE, [(1, y), (9, y)]) for y in (2, 4, 6)] + ARROW,
}
FRAME = [(0, 0.5), (12.5, 0.5), (12.5, 14), (0, 14), (0, 0.5)]
STATES = {
    'normal': lambda strokes: strokes + [(GREY, FRAME)],
    'hover': lambda strokes: strokes + [(BLUE, FRAME)],
    'focus': lambda strokes: strokes + [(FACE, FRAME)],
    'disabled': lambda strokes: [(GREY, line) for _, line in strokes],
}
BUTTONS = {f'{symbol} {state}': change(strokes) for symbol, strokes in SYMBOLS.items()
           for state, change in STATES.items()}
SINGLE_PICTURES = {f'find_results/{6249 + number}': [name] for number, name in enumerate(BUTTONS)}
