// Measures the runs of a text and lays them out in lines.
#include "platform/kernel/entities/text/text_layout.h"

#include <algorithm>
#include <string_view>

namespace {

// Turns the runs of a text into parts with a place, width and look, either side by side in one
// line or wrapped to a page. LayOutPage goes paragraph by paragraph: it cuts the runs into atoms,
// counts how many fit a line and has LineOf join neighbours of one run again. MakePart sizes the
// parts, both for measuring and for the result. StoredTextOf and StrokesOf read finished parts:
// one writes them back with their codes, the other gives their lines and rings.
constexpr double kSmallText = 0.5;  // superscripts and subscripts, of the text height
constexpr double kRing = 1.2;       // diameter of a ring
constexpr double kRingText = 0.7;   // height of the glyphs in it
constexpr double kRingRoom = 0.9;   // width that they may take

CString SignOf(const TextRun& run) {
  return run.kind == TextToken::GradeSign ? WithoutCodes(run.text) : run.text;
}

// The characters first to last of a run as a part that starts at x.
TTextPart MakePart(const TextRun& run, int first, int last, const TextLook& look, double x) {
  TTextPart part;
  part.text = run.text.Mid(first, last - first);
  // Without the text, which may be long: each line has a part of it.
  part.run = {run.kind,    run.level, run.overlined, run.underlined,
              run.circled, run.first, run.last,      part.text};
  part.format = run.circled ? 1 : 0;
  // With equal lengths the characters match the stored ones one to one, so the bounds can be
  // narrowed: characters 2 to 5 of a run that begins at 4 lie at 6 to 9. Otherwise the part keeps
  // the bounds of the whole run.
  if (run.text.GetLength() == run.last - run.first) {
    part.run.first = run.first + first;
    part.run.last = run.first + last;
  }
  part.height = look.height * (run.level == TextRun::Normal ? 1 : kSmallText);
  // The top of raised text meets the top of normal text: at a text height of 3 it is 1.5 high and
  // starts at 1.5.
  part.start = {x, run.level == TextRun::Raised ? look.height - part.height : 0};
  part.glyphStart = part.start;
  part.look = look;
  part.look.height = part.height;
  if (run.kind == TextToken::LineBreak) {
    part.text = L"\n";
  } else if (part.text.IsEmpty()) {
    part.text = L" ";
  } else if (run.circled) {
    part.look.height *= kRingText;
    // At height 10 the ring is 12 wide, the glyphs 7 high and their room 9. Text with a natural
    // width of 12 gets its width factor times 0.75 and begins 1.5 to the right and 1.5 up.
    const double natural = TextWidth(part.text, part.look), room = part.height * kRingRoom;
    if (natural > room) part.look.widthFactor *= room / natural;
    part.width = part.height * kRing;
    part.glyphStart +=
        TADSGePoint3d((part.width - std::min(natural, room)) / 2, part.height * (1 - kRingText) / 2);
  } else {
    part.width = TextWidth(SignOf(part.run), part.look);
  }
  return part;
}

// What never breaks: a sign of a plain run, or a whole ring, overline or grade sign.
struct Atom {
  size_t run;
  int first, last;
  double width;
  wchar_t sign;  // 0: none, or a code for one
  bool IsBlank() const { return sign == L' '; }
  // Full-width punctuation such as ， lies above this bound too, so it counts as Chinese in
  // MayBreakBetween.
  bool IsChinese() const { return sign >= 0x2E80; }
};
// Signs that never begin a line, and those that never end one.
constexpr std::wstring_view kClosingSigns = L"，。、；：！？）】》」』”’,.;:!?)]%",
                            kOpeningSigns = L"（【《「『“‘([";

void AppendAtoms(const std::vector<TextRun>& runs, size_t index, const TextLook& look,
                 std::vector<Atom>& atoms) {
  const TextRun& run = runs[index];
  const TTextPart whole = MakePart(run, 0, run.text.GetLength(), look, 0);
  if (run.circled || run.overlined || run.kind == TextToken::GradeSign) {
    atoms.push_back({index, 0, run.text.GetLength(), whole.width, 0});
    return;
  }
  for (const TextSign& sign : PlaceSigns(run.text, whole.look)) {
    const wchar_t character = sign.length == 1 ? run.text[sign.first] : 0;
    atoms.push_back({index, sign.first, sign.first + sign.length, sign.width, character});
  }
}

bool MayBreakBetween(const Atom& a, const Atom& b) {
  if (b.IsBlank()) return false;
  if (a.IsBlank()) return true;
  constexpr auto none = std::wstring_view::npos;
  return (a.IsChinese() || b.IsChinese()) && kClosingSigns.find(b.sign) == none &&
         kOpeningSigns.find(a.sign) == none;
}

// Number of atoms, from the given one on, that go into one line: one at least.
size_t AtomsOfLine(const std::vector<Atom>& atoms, size_t start, double pageWidth) {
  double width = 0;
  size_t lastBreak = start;
  for (size_t i = start; i < atoms.size(); i++) {
    if (i > start && MayBreakBetween(atoms[i - 1], atoms[i])) lastBreak = i;
    width += atoms[i].width;
    // Blanks may run over the edge, and the tolerance keeps rounding from breaking a line that
    // just fits. With signs 1 wide on a page of 4, "ab cd" breaks behind its blank, while "abcdef"
    // has no such place and breaks after four signs.
    if (i > start && !atoms[i].IsBlank() && width > pageWidth * (1 + 1e-9))
      return (lastBreak > start ? lastBreak : i) - start;
  }
  return atoms.size() - start;
}

// The atoms start to end as a line. fill: the width that it gets by wider gaps, or 0.
TTextLine LineOf(const std::vector<TextRun>& runs, const std::vector<Atom>& atoms, size_t start, size_t end,
                 const TextLook& look, double fill) {
  const auto hasGap = [&](size_t i) {
    return fill > 0 && i > start && MayBreakBetween(atoms[i - 1], atoms[i]);
  };
  size_t visible = end;
  while (visible > start && atoms[visible - 1].IsBlank()) visible--;
  double room = fill;
  int gaps = 0;
  for (size_t i = start; i < visible; i++) {
    room -= atoms[i].width;
    gaps += hasGap(i);
  }
  // On a page of 10, "ab cd ef " with signs 1 wide has 8 visible, and its two gaps share the rest,
  // 1 each. Without the lower bound, a line that AtomsOfLine lets through slightly too wide would
  // get negative gaps.
  const double gap = gaps ? std::max(room / gaps, 0.0) : 0;

  TTextLine line;
  line.textHeight = look.height;
  double x = 0;
  for (size_t i = start; i < end;) {
    if (hasGap(i)) {
      x += gap;
      if (atoms[i - 1].run == atoms[i].run) line.back().width += gap;  // an underline goes on below it
    }
    // Atoms of one run become one part up to the next gap, so a line that is not filled has at
    // most one part for a run.
    size_t next = i + 1;
    while (next < end && atoms[next].run == atoms[i].run && !hasGap(next)) next++;
    line.push_back(MakePart(runs[atoms[i].run], atoms[i].first, atoms[next - 1].last, look, x));
    x += line.back().width;
    i = next;
  }
  return line;
}

}  // namespace

TADSGePoint3d TTextLine::GetExtents() const {
  return {empty() ? 0 : wrapped ? VisibleWidth() : back().start.x + back().width, textHeight};
}

double TTextLine::VisibleWidth() const {
  for (auto part = rbegin(); part != rend(); ++part) {
    if (part->run.underlined || part->run.overlined || part->run.circled) return part->start.x + part->width;
    CString text = part->text;
    text.TrimRight(L" ");
    // A part of nothing but blanks is passed over and the one before it decides. Where no blanks
    // were trimmed, the two measured widths cancel out.
    if (!text.IsEmpty())
      return part->start.x + part->width - TextWidth(part->text, part->look) + TextWidth(text, part->look);
  }
  return 0;
}

TTextLine LayOutLine(const CString& text, const TextLook& look) {
  TTextLine line;
  line.textHeight = look.height;
  double x = 0;
  for (const TextRun& run : RunsOf(text)) {
    line.push_back(MakePart(run, 0, run.text.GetLength(), look, x));
    x += line.back().width;
  }
  return line;
}

std::vector<TTextLine> LayOutPage(const CString& text, const TextLook& look, double pageWidth,
                                  bool justified) {
  const std::vector<TextRun> runs = RunsOf(text);
  std::vector<TTextLine> lines;
  for (size_t begin = 0; begin < runs.size();) {
    size_t end = begin;
    std::vector<Atom> atoms;
    for (; end < runs.size() && runs[end].kind != TextToken::LineBreak; end++)
      AppendAtoms(runs, end, look, atoms);
    // An empty paragraph still has its empty run from SplitText, but no atoms. Without this step
    // it would leave no line.
    if (atoms.empty()) {
      lines.emplace_back();
      lines.back().textHeight = look.height;
      lines.back().push_back(MakePart(runs[begin], 0, 0, look, 0));
    }
    for (size_t i = 0; i < atoms.size();) {
      const size_t count = pageWidth > 0 ? AtomsOfLine(atoms, i, pageWidth) : atoms.size() - i;
      // The last line of a paragraph does not wrap and so keeps its natural width even when
      // justified.
      const bool wraps = i + count < atoms.size();
      lines.push_back(LineOf(runs, atoms, i, i + count, look, justified && wraps ? pageWidth : 0));
      lines.back().wrapped = wraps;
      i += count;
    }
    begin = end + 1;
  }
  return lines;
}

CString StoredTextOf(const TTextLine& line) {
  CString text;
  for (const TTextPart& part : line) {
    // Outermost code first, closed in reverse order below: a raised and underlined 2 becomes
    // ^X^U2^U^X. Overline and ring must lie inside, since AppendRun takes the codes out of their
    // content and an underline in there would be lost.
    const std::pair<bool, const wchar_t*> codes[] = {{part.run.underlined, L"^X"},
                                                     {part.run.level == TextRun::Raised, L"^U"},
                                                     {part.run.level == TextRun::Lowered, L"^L"},
                                                     {part.run.overlined, L"^S"},
                                                     {part.run.circled, L"^C"}};
    for (const auto& [on, code] : codes)
      if (on) text += code;
    text += part.text;
    for (auto code = std::rbegin(codes); code != std::rend(codes); ++code)
      if (code->first) text += code->second;
  }
  return text;
}

std::vector<TextStroke> StrokesOf(const TTextPart& part, double textHeight) {
  std::vector<TextStroke> strokes;
  const auto level = [&](double y) {
    strokes.push_back({false, {part.start.x, y}, {part.start.x + part.width, y}});
  };
  // Measured from the baseline and height of the line, not of the part, so the underline stays
  // level beneath raised and normal text.
  if (part.run.underlined) level(-textLineGap * textHeight);
  if (part.run.overlined) level(part.start.y + part.height * (1 + textLineGap));
  if (part.run.circled) {
    const TADSGePoint3d centre = part.start + TADSGePoint3d(part.width / 2, part.height / 2);
    strokes.push_back({true, centre, centre + TADSGePoint3d(part.width / 2)});
  }
  return strokes;
}
