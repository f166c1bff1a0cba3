// Places and draws the signs of a line from the outlines of its face.
#include "platform/host/text_shape.h"

#include "platform/host/glyphs.h"

namespace {

// Calls take(sign, first, length) for each drawn sign of the text.
template <class Take>
void ForEachSign(const std::wstring& text, bool raw, Take take) {
  for (size_t at = 0; at < text.size();) {
    char32_t sign = text[at] == L'\t' ? U' ' : static_cast<char32_t>(text[at]);
    int length = 1;
    if (!raw && sign == U'%') FindCode(text, at, sign, length);
    take(sign, static_cast<int>(at), length);
    at += length;
  }
}

// A code is written with western characters, so its sign is as high as the digits beside it.
bool IsWestern(const std::wstring& text, int at) {
  return text[at] < 0x80;
}

}  // namespace

std::vector<TextSign> PlaceSigns(const CString& text, const TextLook& look, bool raw) {
  auto& face = FaceOf(look.typeface, look.bold, look.italic);
  std::vector<TextSign> signs;
  signs.reserve(text.GetLength());
  double x = 0;
  ForEachSign(text.Std(), raw, [&](char32_t sign, int first, int length) {
    double width = GlyphOf(face, sign).width * look.height * look.widthFactor;
    if (IsWestern(text.Std(), first)) width *= look.westernWidth;
    signs.push_back({first, length, x, width});
    x += width;
  });
  return signs;
}

double TextWidth(const CString& text, const TextLook& look, bool raw) {
  const auto signs = PlaceSigns(text, look, raw);
  return signs.empty() ? 0 : signs.back().x + signs.back().width;
}

GlyphContours TextContours(const CString& text, const TextLook& look, bool raw) {
  auto& face = FaceOf(look.typeface, look.bold, look.italic);
  const double slant = std::tan(look.oblique);
  GlyphContours contours;
  double x = 0;
  ForEachSign(text.Std(), raw, [&](char32_t sign, int first, int) {
    const auto& glyph = GlyphOf(face, sign);
    const bool western = IsWestern(text.Std(), first);
    const double wide = look.height * look.widthFactor * (western ? look.westernWidth : 1);
    const double high = look.height * (western ? look.westernHeight : 1);
    for (const auto& outline : glyph.contours) {
      auto& contour = contours.emplace_back();
      contour.reserve(outline.size());
      for (const auto& p : outline) contour.emplace_back(x + p.x * wide + p.y * high * slant, p.y * high);
    }
    x += glyph.width * wide;
  });
  return contours;
}
