// Where the glyphs of a text lie: parts in a line, lines on a page. Drawing, explosion, extents, picks and
// search all read this. Lengths in drawing units; x runs along the baseline, y stands up from it.
#pragma once

#include <vector>

#include "platform/host/text/text_shape.h"
#include "platform/kernel/entities/text/text_codes.h"
#include "platform/kernel/geometry/point.h"

// One run of a line.
struct TTextPart {
  CString text;         // without ^ codes; "^1" to "^4" for a grade sign, "\n" for a line break
  int format = 0;       // 1 circled, else 0
  TADSGePoint3d start;  // from the base point of the line; y > 0: raised
  double width = 0;
  double height = 0;  // of the text, half of it for superscripts and subscripts

  // True for blanks at the start of a run, grade signs and line breaks: they explode into no text.
  bool HasNoText() const { return run.kind != TextToken::Plain || text == L" "; }

  TextRun run;               // its place in the stored text
  TextLook look;             // of the glyphs
  TADSGePoint3d glyphStart;  // where they begin; differs from start within a circle
};

class TTextLine : public std::vector<TTextPart> {
 public:
  TADSGePoint3d GetExtents() const;  // width, height of the line; a blank at which it wraps does not count
  double VisibleWidth() const;       // without the blanks at its end
  double textHeight = 0;
  bool wrapped = false;  // the paragraph goes on in the next line
};

// All runs side by side, line breaks without width.
TTextLine LayOutLine(const CString& text, const TextLook& look);

// Lines as they stand on a page; 0: as wide as they need. A line that is too long breaks beside a Chinese
// character or behind a blank, which stays on its line; a comma never begins a line. Only a word that is
// wider than the page breaks anywhere. An empty line holds one part " ". justified: lines that wrap fill the
// page, with gaps where they might break too.
std::vector<TTextLine> LayOutPage(const CString& text, const TextLook& look, double pageWidth,
                                  bool justified = false);

// The stored text that gives this line, codes included.
CString StoredTextOf(const TTextLine& line);

// A line or circle that belongs to the texts of a part: underline, overline, ring.
struct TextStroke {
  bool ring = false;
  TADSGePoint3d from, to;  // ring: centre and a point on it
};
std::vector<TextStroke> StrokesOf(const TTextPart& part, double textHeight);
