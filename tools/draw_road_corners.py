#!/usr/bin/env python3
"""Draws the previews of the road corner dialog: TArcRadDim labels one corner in every look, and the plot is cut into a
picture for each. Argument: the program vek."""
import os
import struct
import subprocess
import sys
import tempfile
import zlib

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
FOLDER = os.path.join(ROOT, 'annotate/resources/images/road_corners')
WIDTH, HEIGHT = 132, 112  # pixels of a picture
CELL = 40, 34  # mm on paper
SCALE = 1000
# The picture's number without decimals, and the look; the next three have one to three decimals.
LOOKS = [(1108, 1281, 'off', ''), (1112, 1281, 'on', ''), (1116, 1287, 'off', '沿Y轴'), (1120, 1287, 'off', '沿切线'),
         (1124, 1287, 'on', '沿Y轴'), (1128, 1287, 'on', '沿切线')]


def point(row, column, x, y):
    return f'{(column * CELL[0] + x) * SCALE:.3f},{(row * CELL[1] + y) * SCALE:.3f}'


def steps():
    yield f'set PRINTSCALE {SCALE}'
    yield 'run LAYER M ROAD C 8 . .'
    for row, (_, kind, equation, direction) in enumerate(LOOKS):
        for decimals in range(4):
            at = [point(row, decimals, *p) for p in ((2, 6), (8, 6), (32, 30), (32, 33))]
            yield f'run PLINE {at[0]} {at[1]} B 0.414213562 {at[2]} B 0 {at[3]} .'
            yield 'run TArcRadDim\ntext S'
            yield f'dlg 1100 click {kind} choose 1288 {equation} choose 1285 "{"0.000"[:decimals + 1 + (decimals > 0)]}"'
            yield (f'dlg 1100 choose 1284 "{direction}"\n' if direction else '') + 'dlg 1100 click 1'
            yield f'pt {point(row, decimals, 8 + 24 * 0.5 ** 0.5, 30 - 24 * 0.5 ** 0.5)}\nenter'
    # A frame round everything shows where it lies on the sheet.
    yield f'run LAYER M FRAME .\nrun RECTANG 0,0 {point(len(LOOKS), 4, 0, 0)}'


def read_png(path):
    """Rows of grey values, 0 to 255, of each colour."""
    data = open(path, 'rb').read()
    at, packed = 8, b''
    while at < len(data):
        length, kind = struct.unpack('>I4s', data[at:at + 8])
        body = data[at + 8:at + 8 + length]
        if kind == b'IHDR':
            width, height, _, colours = struct.unpack('>IIBB', body[:10])
        packed += body if kind == b'IDAT' else b''
        at += length + 12
    size = {0: 1, 2: 3, 6: 4}[colours]
    raw, rows, above = zlib.decompress(packed), [], bytearray(width * size)
    for start in range(0, len(raw), width * size + 1):
        rule, line = raw[start], bytearray(raw[start + 1:start + 1 + width * size])
        for i in range(len(line)) if rule else ():
            left = line[i - size] if i >= size else 0
            corner = above[i - size] if i >= size else 0
            if rule == 4:
                guess = left + above[i] - corner
                near = min((abs(guess - left), 0, left), (abs(guess - above[i]), 1, above[i]),
                           (abs(guess - corner), 2, corner))[2]
            else:
                near = (0, left, above[i], (left + above[i]) // 2)[rule]
            line[i] = (line[i] + near) & 255
        rows.append(line)
        above = line
    return rows, size


def write_png(path, rows):
    def chunk(kind, body):
        return struct.pack('>I', len(body)) + kind + body + struct.pack('>I', zlib.crc32(kind + body))

    header = struct.pack('>IIBBBBB', WIDTH, HEIGHT, 8, 2, 0, 0, 0)
    with open(path, 'wb') as file:
        file.write(b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', header) +
                   chunk(b'IDAT', zlib.compress(b''.join(b'\0' + bytes(row) for row in rows), 9)) + chunk(b'IEND', b''))


def shrunk(rows, size, left, top, wide, high):
    """A part of the picture in the size of the previews; each dot is the mean of what it covers."""
    result = []
    for y in range(HEIGHT):
        line = []
        lines = rows[round(top + y * high / HEIGHT):round(top + (y + 1) * high / HEIGHT)]
        for x in range(WIDTH):
            first, last = round(left + x * wide / WIDTH), round(left + (x + 1) * wide / WIDTH)
            for colour in range(3):
                dots = [row[i * size + colour] for row in lines for i in range(first, last)]
                line.append(sum(dots) // len(dots))
        result.append(line)
    return result


with tempfile.TemporaryDirectory() as scratch:
    script, plot = os.path.join(scratch, 'labels.txt'), os.path.join(scratch, 'labels.png')
    with open(script, 'w', encoding='utf-8') as file:
        file.write('\n'.join(steps()))
    subprocess.run([sys.argv[1], '--headless', '--script', script, '--plot', plot], check=True)
    sheet, channels = read_png(plot)
white = bytes([255]) * len(sheet[0])
drawn = [i for i, row in enumerate(sheet) if row != white]
top, bottom = drawn[0], drawn[-1]
frame = [i for i in range(0, len(sheet[top]), channels) if sheet[top][i] < 255]
left, right = frame[0] // channels, frame[-1] // channels
wide, high = (right - left) / 4, (bottom - top) / len(LOOKS)
for row, (number, *_) in enumerate(LOOKS):
    for decimals in range(4):
        # Without its frame.
        cell = shrunk(sheet, channels, left + decimals * wide + 4, bottom - (row + 1) * high + 4, wide - 8, high - 8)
        write_png(os.path.join(FOLDER, f'{1104 if number + decimals == 1108 else number + decimals}.png'), cell)
