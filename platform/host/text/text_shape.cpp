// Places and draws the signs of a line from the outlines of its face.
#include "platform/host/text/text_shape.h"

#include "platform/host/text/glyphs.h"

// Walks a text once, sign by sign, and notes for each its glyph, its left edge, its scale and the
// lines that run along it. Signs, widths and filled outlines are all derived from that one list,
// so they agree with each other. LinesAlong turns the same list into the strokes under, over and
// through the text, which the outlines do not contain.
std::vector<PlacedGlyph> PlaceGlyphs(const CString& text, const TextLook& look, bool raw) {
  auto& face = FaceOf(look.typeface, look.bold, look.italic);
  const auto& characters = text.Std();
  std::vector<PlacedGlyph> glyphs;
  glyphs.reserve(characters.size());
  double x = 0;
  TextLines lines = look.lines;
  for (size_t at = 0; at < characters.size();) {
    char32_t sign = characters[at] == L'\t' ? U' ' : static_cast<char32_t>(characters[at]);
    int length = 1;
    // Where no code begins here, the percent sign stays a sign of length 1.
    if (!raw && sign == U'%') FindCode(characters, at, sign, length);
    const auto& glyph = GlyphOf(face, sign);
    // A code is written with western characters, so its sign is as high as the digits beside it.
    const bool western = characters[at] < 0x80;
    const double wide = look.height * look.widthFactor * (western ? look.westernWidth : 1);
    const double high = look.height * (western ? look.westernHeight : 1);
    // The list holds the glyph's address, not a copy. A switch code is stored with the lines as
    // they were before it; the change counts from the next sign.
    glyphs.push_back({&glyph, static_cast<int>(at), length, x, wide, high, lines});
    if (sign == underlineSwitch) lines.under = !lines.under;
    if (sign == overlineSwitch) lines.over = !lines.over;
    if (sign == throughSwitch) lines.through = !lines.through;
    x += glyph.width * wide;
    at += length;
  }
  return glyphs;
}

// Goes over the glyphs once for each kind of line and joins neighbours that have it into one
// stroke. At height 10 the strokes lie at -1.5, 11.5 and 4.5.
std::vector<GlyphLine> LinesAlong(const std::vector<PlacedGlyph>& glyphs, double height) {
  std::vector<GlyphLine> found;
  const auto add = [&](bool TextLines::*kind, double y) {
    bool runsOn = false;
    for (const auto& placed : glyphs) {
      const double end = placed.x + placed.glyph->width * placed.wide;
      // runsOn starts false in each pass, so back() is a stroke of this kind, never the last one
      // of the kind before.
      if (runsOn && placed.lines.*kind)
        found.back().to = end;
      else if (placed.lines.*kind)
        found.push_back({placed.x, end, y});
      runsOn = placed.lines.*kind;
    }
  };
  add(&TextLines::under, -textLineGap * height);
  add(&TextLines::over, (1 + textLineGap) * height);
  add(&TextLines::through, 0.45 * height);
  return found;
}

CString SwitchCodes(const TextLines& lines) {
  // The first part must be a CString, since two bare literals cannot be added.
  return CString(lines.under ? L"%%u" : L"") + (lines.over ? L"%%o" : L"") + (lines.through ? L"%%k" : L"");
}

std::vector<TextSign> PlaceSigns(const CString& text, const TextLook& look, bool raw) {
  std::vector<TextSign> signs;
  for (const auto& placed : PlaceGlyphs(text, look, raw))
    signs.push_back({placed.first, placed.length, placed.x, placed.glyph->width * placed.wide, placed.lines});
  return signs;
}

double TextWidth(const CString& text, const TextLook& look, bool raw) {
  const auto glyphs = PlaceGlyphs(text, look, raw);
  // The advance counts, not the outline, so trailing spaces add to the width and a slant does not.
  return glyphs.empty() ? 0 : glyphs.back().x + glyphs.back().glyph->width * glyphs.back().wide;
}

GlyphContours TextContours(const CString& text, const TextLook& look, bool raw) {
  const double slant = std::tan(look.oblique);
  GlyphContours contours;
  for (const auto& placed : PlaceGlyphs(text, look, raw)) {
    for (const auto& outline : placed.glyph->contours) {
      auto& contour = contours.emplace_back();
      contour.reserve(outline.size());
      for (const auto& p : outline) {
        const double y = p.y * placed.high;
        // The slant shifts a point by its height above the baseline: with a tangent of 0.5, one at
        // height 10 moves 5 to the right, and one on the baseline stays.
        contour.emplace_back(placed.x + p.x * placed.wide + y * slant, y);
      }
    }
  }
  return contours;
}
