#!/usr/bin/env python3
"""Makes BIG_5.TBL and GB.TBL in data/SYS with the program opencc: for each character the code of its
traditional or simplified form in code page 936, 0 where there is none.

BIG_5.TBL goes by the character's code in page 936, GB.TBL by that in page 950: a row for each first byte from 0xA1."""
import os
import subprocess

FOLDER = os.path.join(os.path.dirname(os.path.dirname(os.path.abspath(__file__))), 'data/SYS')


def forms(characters, configuration):
    """One by one: words never change a form."""
    text = '\n'.join(characters)
    result = subprocess.run(['opencc', '-c', configuration], input=text, capture_output=True, text=True, check=True)
    return dict(zip(characters, result.stdout.split('\n')))


def save(name, page, configuration, last_lead, trails):
    places = []
    for lead in range(0xA1, last_lead + 1):
        for trail in trails:
            try:
                character = bytes([lead, trail]).decode(page)
            except UnicodeDecodeError:
                character = ''
            places.append(character if len(character) == 1 else '')
    wanted = forms(sorted({character for character in places if character}), configuration)
    with open(os.path.join(FOLDER, name), 'wb') as file:
        for character in places:
            code = wanted.get(character, '').encode('gbk', 'ignore')
            file.write(code if len(code) == 2 else b'\0\0')


save('BIG_5.TBL', 'gbk', 's2tw.json', 0xFA, range(0xA0, 0x100))
save('GB.TBL', 'cp950', 'tw2s.json', 0xFB, list(range(0x40, 0x80)) + list(range(0xA0, 0x100)))
