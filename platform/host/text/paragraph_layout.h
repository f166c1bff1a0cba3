// The lines of a paragraph text (MTEXT): what its codes mean, where it wraps, where each run of one look
// stands.
#pragma once

#include "platform/host/text/text_shape.h"

// A run of signs in one look on one line. Its baseline starts at (x, y), seen from the upper end of the first
// line: x from the left edge, the middle or the right edge of the lines, as they are aligned; y is negative.
struct ParagraphRun {
  CString text;
  TextLook look;
  int colour = 256;  // 256: that of the entity; 0x1000000 + RGB true colour
  double x = 0, y = 0, width = 0;
  int line = 0;  // of the text as it was written; one that wraps stands on several
};

struct ParagraphLayout {
  std::vector<ParagraphRun> runs;
  double width = 0, height = 0;  // of the lines together
};

enum class LineAlignment { Left, Centre, Right };

// Columns side by side, as drawing files tell them. The text goes on in the next one where one is full, and
// where it says so.
struct ParagraphColumns {
  enum { Unsaid = -1, None, Fixed, Flowing };
  int kind = Unsaid, count = 0;  // count 0: as many as the text takes
  double width = 0, gap = 0, height = 0;
  bool sameHeight = true, fromRight = false;
  std::vector<double> heights;  // unless they are the same
  AcGeVector2d extent;          // of the whole text in the program that wrote it

  bool Exist() const { return (kind == Fixed || kind == Flowing) && width > 0; }
  // The baseline of a line, counted from the top of the column, can lie there.
  bool HasRoom(size_t column, double depth) const;
  void Scale(double factor);
};

// wrap 0: lines end only where the text says so. Columns have a width of their own.
ParagraphLayout LayOutParagraph(const CString& contents, const TextLook& look, double wrap,
                                double lineSpacing, LineAlignment alignment,
                                const ParagraphColumns& columns = {});
// How a plain text writes raised signs, as in m², and lowered ones; null: as all others.
using LevelWriter = CString (*)(const CString& signs, bool isRaised);
// The text without codes; lines that the text itself ends are joined by CR LF.
CString PlainParagraph(const CString& contents, LevelWriter writeLevel = nullptr);
// A line of the text as it was written, with the place in the contents from which each sign comes. A code
// that shows several signs, as a fraction does, is the place of them all.
struct ParagraphLine {
  struct Place {
    int first = 0, last = 0;  // last: behind it
    bool operator==(const Place&) const = default;
  };
  CString text;
  std::vector<Place> places;
};
std::vector<ParagraphLine> LinesOfParagraph(const CString& contents);
// The same text with all lengths in its codes so much greater.
CString ScaledParagraph(const CString& contents, double factor);
// The codes that show a plain text as it stands.
CString ParagraphCodes(const CString& plain);
