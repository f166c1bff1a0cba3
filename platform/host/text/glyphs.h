// Outlines and widths of single signs, for texts one unit high, kept once made. A capital letter and a
// Chinese character both stand from the baseline up to 1.
#pragma once

#include "platform/host/text/text_shape.h"

class GlyphFace;  // one typeface, plain, bold or italic; lives as long as the program
class QPainterPath;
class QRawFont;
class QTransform;

inline constexpr double signPen = 0.07;

struct Glyph {
  double width = 0;                 // advance
  GlyphContours contours;           // odd-even
  GlyphContours strokes;            // of signs drawn by hand: the way of their pen, which is signPen wide
  const GlyphFace* face = nullptr;  // the font that has it as its glyph `index`; null: drawn by hand
  uint32_t index = 0;
};

GlyphFace& FaceOf(const CString& typeface, bool bold, bool italic);
const Glyph& GlyphOf(GlyphFace& face, char32_t sign);

// The font of a glyph that has a face, for files that hold fonts, and how its field becomes the unit field.
const QRawFont& FontOf(const Glyph& glyph);
QTransform FontToUnit(const Glyph& glyph);

// One sign of a line, in its place.
struct PlacedGlyph {
  const Glyph* glyph;
  int first, length;  // characters that it covers
  double x;           // left edge
  double wide, high;  // what one unit of the glyph becomes
  TextLines lines;
};
std::vector<PlacedGlyph> PlaceGlyphs(const CString& text, const TextLook& look, bool raw);

// A line under or over signs that follow each other.
struct GlyphLine {
  double from, to, y;
};
std::vector<GlyphLine> LinesAlong(const std::vector<PlacedGlyph>& glyphs, double height);

// The sign that a code stands for, if one begins there: an ordinary character for %%d, %%p and %%%, else one
// of its own. length: characters of the code. Those that switch a line draw nothing themselves.
inline constexpr char32_t firstOwnSign = 0x110000;  // beyond all characters
inline constexpr char32_t underlineSwitch = firstOwnSign + 1, overlineSwitch = firstOwnSign + 2,
                          throughSwitch = firstOwnSign + 3;
bool FindCode(const std::wstring& text, size_t at, char32_t& sign, int& length);
bool IsLineSwitch(const std::wstring& text, size_t at);  // such a code begins there
// The outline of such an own sign; false when it is an ordinary character.
bool DrawCodeSign(char32_t sign, Glyph& glyph);

// Curves become chords that miss them by little on a field one unit high.
GlyphContours FlattenCurves(const QPainterPath& path);
GlyphContours FlattenOutline(const QPainterPath& path);  // for filling, odd-even
