// The signs of the %% codes: diameter, rebar grades and steel sections. Each is drawn from strokes on a field
// one unit high.
#include <QPainterPath>

#include "platform/host/text/glyphs.h"

namespace {

// Turns %% codes into signs and draws those that are not ordinary characters. FindCode yields
// either a plain character or a number from firstOwnSign on, and DrawCodeSign later picks the
// shape by the distance of that number from firstOwnSign. The shape is collected as pen strokes,
// which Finish turns into the filled outline, the bare way of the pen and the advance of a Glyph.
// Nothing is kept between calls.
constexpr char32_t diameterSign = firstOwnSign;

// The calls chain, and Finish has to come last: what is added after it does not reach the glyph.
class Strokes {
 public:
  Strokes& Line(double x1, double y1, double x2, double y2) { return Chain({{x1, y1}, {x2, y2}}); }
  Strokes& Chain(std::initializer_list<QPointF> points, bool closed = false) {
    // moveTo begins a new part of the path, so strokes added one after another stay unconnected.
    // There must be at least one point.
    path_.moveTo(*points.begin());
    for (auto p = points.begin() + 1; p != points.end(); ++p) path_.lineTo(*p);
    if (closed) path_.closeSubpath();
    return *this;
  }
  Strokes& Circle(double x, double y, double radius) {
    path_.addEllipse(QPointF(x, y), radius, radius);
    return *this;
  }
  void Finish(Glyph& glyph, double width) const {
    QPainterPathStroker pen;
    pen.setWidth(signPen);
    // Square caps lengthen an open end by half the pen: a stroke from 0.04 to 0.96 covers 0.005 to
    // 0.995 and just fits the field.
    pen.setCapStyle(Qt::SquareCap);
    pen.setJoinStyle(Qt::MiterJoin);
    // The threshold counts in units of the path. A whole sign is one unit high here, so Qt's
    // default would leave circles angular.
    pen.setCurveThreshold(0.002);
    glyph.contours = FlattenOutline(pen.createStroke(path_).simplified());
    glyph.strokes = FlattenCurves(path_);
    glyph.width = width;
  }

 private:
  QPainterPath path_;
};

// A small letter behind the grade's sign, its foot at (x, y), 0.42 high.
void SmallLetter(Strokes& strokes, char letter, double x, double y) {
  // A letter without a case draws nothing, though DrawRebar still leaves room for it.
  const double h = 0.42, w = 0.24;
  switch (letter) {
    case 'F':
      strokes.Chain({{x + w, y + h}, {x, y + h}, {x, y}}).Line(x, y + h / 2, x + w * 0.8, y + h / 2);
      break;
    case 'R':
      strokes.Chain({{x, y}, {x, y + h}, {x + w, y + h}, {x + w, y + h / 2}, {x, y + h / 2}})
          .Line(x + w * 0.4, y + h / 2, x + w, y);
      break;
    case 'H':
      strokes.Line(x, y, x, y + h).Line(x + w, y, x + w, y + h).Line(x, y + h / 2, x + w, y + h / 2);
      break;
    case 'T':
      strokes.Line(x, y + h, x + w, y + h).Line(x + w / 2, y, x + w / 2, y + h);
      break;
  }
}

// Rebar: a circle with upright strokes, feet that count the grade, and letters for the kind of steel.
void DrawRebar(int feet, const char* letters, Glyph& glyph) {
  Strokes strokes;
  strokes.Circle(0.42, 0.5, 0.3);
  // With 3, two uprights replace the middle one, and both feet follow, as the two tests below hold
  // as well.
  if (feet == 3)
    strokes.Line(0.33, 0.04, 0.33, 0.96).Line(0.51, 0.04, 0.51, 0.96);
  else
    strokes.Line(0.42, 0.04, 0.42, 0.96);
  if (feet >= 1) strokes.Line(0.17, 0.04, 0.67, 0.04);
  if (feet >= 2) strokes.Line(0.17, 0.96, 0.67, 0.96);
  // Letters begin where the bare sign ends and take 0.36 each: "RH" stands at 0.84 and 1.2 and
  // makes the sign 1.56 wide. From a foot at 0.54 they reach 0.96, level with the uprights.
  double x = 0.84;
  for (const char* letter = letters; *letter; letter++, x += 0.36) SmallLetter(strokes, *letter, x, 0.54);
  strokes.Finish(glyph, *letters ? x : 0.84);
}

// The index of a row is its code less 130, so rows must keep their order.
struct Rebar {
  int feet;
  const char* letters;
};
// %%130 to %%142.
constexpr Rebar rebars[] = {{0, ""},  {1, ""},  {2, ""},  {3, ""},   {1, "F"}, {2, "F"}, {3, "F"},
                            {2, "R"}, {3, "R"}, {0, "R"}, {0, "RH"}, {2, "T"}, {3, "T"}};

// %%150 to %%158.
void DrawSteelSection(int number, Glyph& glyph) {
  Strokes strokes;
  const double low = 0.04, high = 0.96, left = 0.12, right = 0.72, middle = (left + right) / 2;
  switch (number) {
    case 150:  // plate
      strokes.Chain({{left, 0.42}, {right, 0.42}, {right, 0.56}, {left, 0.56}}, true);
      break;
    case 151:  // angle
      strokes.Chain({{left, high}, {left, low}, {right, low}});
      break;
    case 152:  // I beam: short flanges
      strokes.Line(middle, low, middle, high).Line(0.24, low, 0.6, low).Line(0.24, high, 0.6, high);
      break;
    case 153:  // H beam: wide flanges, lying
      strokes.Line(left, low, left, high).Line(right, low, right, high).Line(left, 0.5, right, 0.5);
      break;
    case 154:  // channel
      strokes.Chain({{right, high}, {left, high}, {left, low}, {right, low}});
      break;
    case 155:  // lipped channel
      strokes.Chain({{right, 0.74}, {right, high}, {left, high}, {left, low}, {right, low}, {right, 0.26}});
      break;
    case 156:  // round tube
      strokes.Circle(middle, 0.5, 0.34);
      break;
    case 157:  // square tube
      strokes.Chain({{left, 0.2}, {right, 0.2}, {right, 0.8}, {left, 0.8}}, true);
      break;
    default:  // lipped Z
      strokes.Chain({{left, 0.74}, {left, high}, {middle, high}, {middle, low}, {right, low}, {right, 0.26}});
  }
  strokes.Finish(glyph, 0.84);
}

}  // namespace

// Works only while the three switches are neighbours in glyphs.h, underline first and through
// last.
static bool IsSwitch(char32_t sign) {
  return sign >= underlineSwitch && sign <= throughSwitch;
}

bool FindCode(const std::wstring& text, size_t at, char32_t& sign, int& length) {
  if (at + 2 >= text.size() || text[at] != L'%' || text[at + 1] != L'%') return false;
  // sign and length are set only when a code is found, so they mean nothing after false.
  const auto found = [&](char32_t code, int characters) { return sign = code, length = characters, true; };
  switch (text[at + 2]) {
    case L'c':
    case L'C':
      return found(diameterSign, 3);
    case L'd':
    case L'D':
      return found(0xB0, 3);
    case L'p':
    case L'P':
      return found(0xB1, 3);
    case L'u':
    case L'U':
      return found(underlineSwitch, 3);
    case L'o':
    case L'O':
      return found(overlineSwitch, 3);
    case L'k':
    case L'K':
      return found(throughSwitch, 3);
    case L'%':
      return found(U'%', 3);
  }
  // A number has exactly three digits: in "%%1305" the code is %%130 and the 5 is text.
  if (at + 4 >= text.size()) return false;
  int number = 0;
  for (size_t i = at + 2; i < at + 5; i++) {
    if (text[i] < L'0' || text[i] > L'9') return false;
    number = number * 10 + (text[i] - L'0');
  }
  if ((number < 130 || number > 142) && (number < 150 || number > 158)) return false;
  return found(firstOwnSign + number, 5);
}

bool IsLineSwitch(const std::wstring& text, size_t at) {
  char32_t sign = 0;
  int length = 0;
  return FindCode(text, at, sign, length) && IsSwitch(sign);
}

bool DrawCodeSign(char32_t sign, Glyph& glyph) {
  // GlyphOf asks here only for signs that its face lacks, so a font's own diameter sign wins.
  if (sign == 0x2300) sign = diameterSign;
  // Texts that come back from spreadsheets hold the rebar signs as private characters.
  if (sign >= 0xE000 && sign <= 0xE007) sign = firstOwnSign + 130 + (sign - 0xE000);
  // Breaks the sequence: 0xE007 is %%137, but this one is %%139, the sign without feet and with an
  // R.
  if (sign == 0xE008) sign = firstOwnSign + 139;
  if (sign < firstOwnSign) return false;
  // A switch counts as drawn but leaves the glyph untouched. This must come before the table
  // lookup, since 1 to 3 would index in front of rebars.
  if (IsSwitch(sign)) return true;
  if (sign == diameterSign) {
    Strokes().Circle(0.42, 0.5, 0.34).Line(0.16, 0.04, 0.68, 0.96).Finish(glyph, 0.84);
    return true;
  }
  // Expects a number that FindCode lets through: 130 to 142 for the table, 150 to 158 for the
  // sections.
  const int number = static_cast<int>(sign - firstOwnSign);
  if (number < 150)
    DrawRebar(rebars[number - 130].feet, rebars[number - 130].letters, glyph);
  else
    DrawSteelSection(number, glyph);
  return true;
}
