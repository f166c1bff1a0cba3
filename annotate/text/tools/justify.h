// Justifications of the package's lines of text.
#pragma once

class TDbText;

// Another justification (ZYGiExplodeDrawBase::TextAlignment, 1 to 9); the glyphs stay where they are.
void ReAlignKeepingPlace(TDbText& text, int alignment);
