"""The letters that lead to words by their first sound."""
from strokes import arc, blue

L, R, T, M, B = 2, 10, 2, 7, 12  # left, right, top, middle, bottom


def line(*points):
    return list(points)


BUTTONS = {
    'A': blue(line((L, B), (6, T), (R, B)), line((3.6, 8.5), (8.4, 8.5))),
    'B': blue(line((L, T), (L, B), (8, B), (R, 10.5), (R, 8.5), (8, M), (L, M)), line((8, M), (9, 5.5), (9, 3.5), (7.5, T), (L, T))),
    'C': blue(arc(6.5, 7, 4.5, 50, 310, ry=5)),
    'D': blue(line((L, T), (L, B), (6, B), (9, 10.5), (R, M), (9, 3.5), (6, T), (L, T))),
    'E': blue(line((R, T), (L, T), (L, B), (R, B)), line((L, M), (8, M))),
    'F': blue(line((R, T), (L, T), (L, B)), line((L, M), (8, M))),
    'G': blue(arc(6.5, 7, 4.5, 50, 320, ry=5) + [(R, 10), (R, 7.5), (7, 7.5)]),
    'H': blue(line((L, T), (L, B)), line((R, T), (R, B)), line((L, M), (R, M))),
    'J': blue(line((8, T), (8, 9.5), (7, 11.5), (5, B), (3, 11), (2.5, 9))),
    'K': blue(line((L, T), (L, B)), line((R, T), (L, 8)), line((5, 6), (R, B))),
    'L': blue(line((L, T), (L, B), (R, B))),
    'M': blue(line((1.5, B), (1.5, T), (6, 9), (10.5, T), (10.5, B))),
    'N': blue(line((L, B), (L, T), (R, B), (R, T))),
    'O': blue(arc(6, 7, 4.5, ry=5)),
    'P': blue(line((L, B), (L, T), (8, T), (R, 3.5), (R, 6), (8, 7.5), (L, 7.5))),
    'Q': blue(arc(6, 7, 4.5, ry=5), line((7, 9), (10.5, 13))),
    'R': blue(line((L, B), (L, T), (8, T), (R, 3.5), (R, 5.5), (8, M), (L, M)), line((6, M), (R, B))),
    'S': blue(line((R, 3.5), (8, T), (4, T), (L, 3.5), (L, 5.5), (4, M), (8, M), (R, 8.5), (R, 10.5), (8, B), (4, B), (L, 10.5))),
    'T': blue(line((1.5, T), (10.5, T)), line((6, T), (6, B))),
    'W': blue(line((1, T), (3.5, B), (6, 4), (8.5, B), (11, T))),
    'X': blue(line((L, T), (R, B)), line((R, T), (L, B))),
    'Y': blue(line((L, T), (6, M), (R, T)), line((6, M), (6, B))),
    'Z': blue(line((L, T), (R, T), (L, B), (R, B))),
}
SMALL_STRIPS = {'letters': list(BUTTONS)}
