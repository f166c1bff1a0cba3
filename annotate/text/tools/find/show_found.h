// A hit is brought before the user's eyes.
#pragma once

#include "annotate/text/tools/find/text_search.h"

class CWnd;

// Outlines glyphs in red until the next redraw.
void OutlineGlyphs(const TTextRange& glyphs);

// Goes to its layout, brings it into view, enlarged when wanted, outlines its glyphs until the next redraw,
// and moves the dialog off it.
void ShowFoundText(const FoundText& found, bool zoom, CWnd& dialog);
