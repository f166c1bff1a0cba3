"""The buttons of the browser of review notes: a picture for each state."""
from strokes import BLUE, RED, arc

GREY, FACE = (160, 160, 160), (120, 160, 210)
SYMBOLS = {
    'previous': [(BLUE, [(9, 3), (4, 7.5), (9, 12)])],
    'next': [(BLUE, [(4, 3), (9, 7.5), (4, 12)])],
    'pick': [(BLUE, [(1, 4), (8, 4), (8, 10), (1, 10), (1, 4)]), (RED, [(7, 7), (12, 12)]), (RED, [(7, 7), (7, 11)]),
             (RED, [(7, 7), (11, 7)])],
    'refresh': [(BLUE, arc(6.5, 7.5, 4, 40, 330)), (BLUE, [(10, 2.5), (9.6, 5.2), (7, 4.6)])],
    'output': [(BLUE, [(1, 3), (12, 3), (12, 12), (1, 12), (1, 3)]), (BLUE, [(1, 6), (12, 6)]), (BLUE, [(1, 9), (12, 9)]),
               (BLUE, [(5, 3), (5, 12)])],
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
SINGLE_PICTURES = {
    f'note_browser/{number}': [name] for number, name in {
        2526: 'pick hover', 2527: 'pick normal', 2528: 'pick disabled',
        2529: 'output hover', 2530: 'output normal', 2531: 'output disabled', 2532: 'output focus',
        2533: 'refresh hover', 2534: 'refresh normal', 2535: 'refresh disabled',
        2536: 'next hover', 2537: 'next focus', 2538: 'next normal', 2539: 'next disabled',
        2540: 'previous hover', 2541: 'previous focus', 2542: 'previous normal', 2543: 'previous disabled',
    }.items()}
