#!/usr/bin/env python3
"""Makes data/Dwb/sheet.dwb, the table templates that sheet.TKW lists: make_sheets.py path/to/vek

The last row of a template is the one that commands copy for each row they fill. Marks in the head cells, as
(设计编号), tell them what goes below."""
import os
import subprocess
import sys
import tempfile

OPENINGS, COORDINATES = '_VEK_STAT', '_VEK_TAB'  # text styles

# Number, title, text style, columns: head and width in paper millimetres.
FILLED = [
    ('00000002', '门窗表', OPENINGS,
     [('类别(类别)', 20), ('设计编号(设计编号)', 25), ('洞口尺寸(mm)(洞口尺寸)', 35), ('总计(总计)', 15)]),
    ('00000003', '门窗总表', OPENINGS,
     [('类别(类别)', 20), ('设计编号(设计编号)', 25), ('洞口尺寸(mm)(洞口尺寸)', 35), ('(楼层名)', 15),
      ('总计(总计)', 15)]),
    ('00000026', '坐标表', COORDINATES, [('点号(编号)', 15), ('X坐标(X坐标)', 35), ('Y坐标(Y坐标)', 35)]),
    ('00000051', '墙洞表', OPENINGS,
     [('类别(类别)', 15), ('设计编号(设计编号)', 25), ('宽度(宽度)', 15), ('高度(高度)', 15), ('深度(深度)', 15),
      ('标高(标高)', 35), ('总计(总计)', 15)]),
]

# Lists of review notes: number, and the columns behind that of the row numbers.
NOTE, UPPER, LOWER = ('批注内容', 50), ('上标内容', 45), ('下标内容', 45)
DATE, TRADE, AUTHOR = ('日期', 30), ('专业', 14), ('批注人', 16)
NOTES = [
    ('00000057', [NOTE]), ('00000058', [NOTE]), ('00000059', [NOTE, DATE]), ('00000060', [NOTE, TRADE]),
    ('00000067', [NOTE, AUTHOR]), ('00000068', [NOTE, DATE, TRADE]), ('00000069', [NOTE, TRADE, AUTHOR]),
    ('00000070', [NOTE, DATE, AUTHOR]), ('00000071', [NOTE, DATE, TRADE, AUTHOR]), ('00000072', [UPPER, LOWER]),
]


def table(number, title, style, heads, widths, more=()):
    """Steps that draw a table and make it the block of that number. All texts are centred, but for what further
    steps change. Tables with a title widen their columns for long texts; lists of notes wrap them."""
    fields = ['rowHeightStyle=3', 'textStyle=_VEK_TITLE', f'textStyle[1]={style}', 'horMode[1]=1',
              'textWrap[1]=0' if title else 'titleHeight=0']
    fields += [f'columnWidth[{i}]={width}' for i, width in enumerate(widths)]
    fields += [f'cell[{i}]={text}' for i, text in enumerate(heads)]
    return ['run TNewSheet', f'dlg 1007 type 1029 2 type 1030 {len(widths)} type 1043 "{title}" click 1', 'pt 0,0',
            'run SETFIELD L ' + ' '.join(f'"{field}"' for field in fields) + ' .',
            *more, f'run BLOCK {number} 0,0', 'pick L', 'enter']


steps = []
for number, title, style, columns in FILLED:
    steps += table(number, title, style, [head for head, _ in columns], [width for _, width in columns])
for number, further in NOTES:
    columns = [('序号', 12), *further]
    aligned = ['run TColEdit 3000,-1000', 'dlg 1013 choose 1019 "左对齐" click 1', 'esc']
    steps += table(number, '', '_VEK_NOTE', [head for head, _ in columns], [width for _, width in columns],
                   aligned)

with tempfile.TemporaryDirectory() as folder:
    script, drawing = os.path.join(folder, 'steps.txt'), os.path.join(folder, 'sheet.dxf')
    with open(script, 'w', encoding='utf-8') as file:
        file.write('\n'.join(steps) + '\n')
    subprocess.run([sys.argv[1], '--headless', '--script', script, '--save', drawing], check=True)
    target = os.path.join(os.path.dirname(os.path.dirname(os.path.abspath(__file__))), 'data/Dwb/sheet.dwb')
    with open(drawing, 'rb') as made, open(target, 'wb') as library:
        library.write(made.read())
