// Reads the codes of paragraph texts and breaks their lines.
#include "platform/host/text/paragraph_layout.h"

#include <algorithm>
#include <cwchar>
#include <numbers>
#include <optional>
#include <set>
#include <utility>

namespace {

// Turns paragraph text with backslash codes into placed pieces of text, and also into plain text,
// lines with their places in the source, and rescaled codes. CodeReader cuts the contents into
// lines of runs, each run in one style. LayOutParagraph fits stacked texts, wraps the lines, walks
// the baseline downward, then aligns the lines and moves them into columns. The order matters:
// alignment needs the widths of the finished lines, and the columns start from aligned places.
// Nothing is shared between calls.
struct Style {
  TextLook look;
  int colour = 256;
};
// Signs that follow each other in one style. A stack and a tab each have a run of their own.
struct Run {
  std::wstring text;
  Style style;
  // Of two texts of which one stands above the other: what lies between them ('/' a line, '#' a slanted one,
  // '^' nothing), and how many signs belong to the upper one. Between both there is a sign that is not drawn.
  wchar_t stacked = 0;
  // "1/2" has 1 here and its '/' is skipped when drawn. "2^" becomes the text "2" with 1, "^2" the
  // text "2" with 0.
  size_t upper = 0;
  double middle = 0;   // between them, above the baseline
  bool isTab = false;  // a sign that reaches to the next stop
};
using Runs = std::vector<Run>;

// How the lines between two ends of a paragraph stand.
struct Indents {
  std::optional<LineAlignment> alignment;  // none: as the whole text
  double first = 0, left = 0, right = 0;   // first: of the first line, beyond left
  std::vector<double> stops;               // of tabs, from the left edge
  double Before(bool isFirst) const { return left + (isFirst ? first : 0); }
  // Where the sign behind one at x stands; a tab reaches to the next stop.
  double Behind(double x, double width, bool isTab) const {
    // The tolerance makes a place that is at a stop but for rounding go on to the next: with stops
    // at 700 and 1400, a tab at 700 reaches 1400. Behind the last stop a tab is as wide as a
    // blank.
    const auto stop =
        std::find_if(stops.begin(), stops.end(), [x](double at) { return at > x * (1 + 1e-9); });
    return isTab && stop != stops.end() ? *stop : x + width;
  }
};
struct Line {
  Runs runs;
  Indents indents;
};

// Turns contents into lines of runs.
class CodeReader {
 public:
  CodeReader(const std::wstring& contents, const TextLook& look) : contents_(contents) { style_.look = look; }

  // Can be called once, since it gives its lines away. ColumnStarts and Places are complete only
  // afterwards.
  std::vector<Line> Read() {  // as the text ends them
    while (at_ < contents_.size()) {
      const size_t from = at_;
      ReadSign();
      // Gives the signs that this step put the same stretch of source: for "\S1/2;" the three
      // signs "1/2" all get 0 to 6. A code that puts nothing adds no place.
      places_.resize(signs_, {static_cast<int>(from), static_cast<int>(at_)});
    }
    return std::move(lines_);
  }
  // The lines with which a column begins.
  const std::set<size_t>& ColumnStarts() const { return columnStarts_; }
  // Of all signs that were read.
  const std::vector<ParagraphLine::Place>& Places() const { return places_; }

 private:
  void Put(wchar_t sign) {
    auto& line = lines_.back().runs;
    // A run begins with its first sign and not with the change of style, so several codes in a row
    // leave no empty runs.
    if (newRun_ || line.empty()) line.push_back({L"", style_});
    newRun_ = false;
    line.back().text += sign;
    signs_++;
  }
  void Break() {
    // The next line inherits the indents, and the style goes on as well.
    lines_.push_back({{}, lines_.back().indents});
    newRun_ = true;
  }
  void Restyle() { newRun_ = true; }

  void ReadSign() {
    const wchar_t sign = contents_[at_++];
    // A backslash at the very end has no code behind it and is written as it is.
    if (sign == L'\\' && at_ < contents_.size()) return ReadCode(contents_[at_++]);
    if (sign == L'{') {
      stack_.push_back(style_);
    } else if (sign == L'}') {
      // A brace that closes nothing is text. Otherwise the style returns to what it was at the
      // opening brace; indents belong to the line and stay.
      if (stack_.empty()) return Put(sign);
      style_ = stack_.back();
      stack_.pop_back();
      Restyle();
    } else if (sign == L'\r' || sign == L'\n') {
      // A carriage return with its line feed is one line end, not two.
      if (sign == L'\r' && at_ < contents_.size() && contents_[at_] == L'\n') at_++;
      Break();
    } else if (sign == L'\t') {
      // Keeps the tab apart on both sides, since isTab holds for a whole run.
      Restyle();
      Put(L' ');
      lines_.back().runs.back().isTab = true;
      Restyle();
    } else {
      Put(sign);
    }
  }

  // The value of a code, up to its semicolon.
  std::wstring Value() {
    // Without a semicolon the value is the rest of the contents.
    const size_t end = std::min(contents_.find(L';', at_), contents_.size());
    const auto value = contents_.substr(at_, end - at_);
    at_ = std::min(end + 1, contents_.size());
    return value;
  }

  // A number, absolute or as a multiple ("1.5x") of the old one.
  static void Scale(double& old, const std::wstring& value) {
    // Zero, negative numbers and text without a number leave the old value: from a height of 2,
    // "1.5x" gives 3, "1.5" gives 1.5 and "0" gives 2.
    const double number = std::wcstod(value.c_str(), nullptr);
    if (number > 0) old = value.ends_with(L'x') ? old * number : number;
  }

  void ReadCode(wchar_t code) {
    auto& look = style_.look;
    switch (code) {
      case L'P':
      case L'X':  // in dimensions: what follows stands below the line
        return Break();
      case L'N':
        // Taken before Break, the size is the index of the line that Break is about to add.
        columnStarts_.insert(lines_.size());
        return Break();
      case L'~':
        return Put(L'\u00a0');
      case L'\\':
      case L'{':
      case L'}':
        return Put(code);
      case L'L':
      case L'l':
        look.lines.under = code == L'L';
        return Restyle();
      case L'O':
      case L'o':
        look.lines.over = code == L'O';
        return Restyle();
      case L'K':
      case L'k':
        look.lines.through = code == L'K';
        return Restyle();
      case L'H':
        Scale(look.height, Value());
        return Restyle();
      case L'W':
        Scale(look.widthFactor, Value());
        return Restyle();
      case L'Q':
        // Written in degrees, kept in radians.
        look.oblique = std::wcstod(Value().c_str(), nullptr) * std::numbers::pi / 180;
        return Restyle();
      case L'C':
        style_.colour = std::clamp(static_cast<int>(std::wcstol(Value().c_str(), nullptr, 10)), 0, 256);
        return Restyle();
      case L'c': {
        const auto bgr = std::wcstoul(Value().c_str(), nullptr, 10);
        // Swaps the lowest and the highest byte. The added 0x1000000 keeps these colours apart
        // from the numbers 0 to 256 of \C: 255 becomes 0x1ff0000.
        style_.colour = 0x1000000 + static_cast<int>((bgr & 255) << 16 | (bgr & 0xff00) | (bgr >> 16 & 255));
        return Restyle();
      }
      case L'f':
      case L'F':
        return ReadFont(Value());
      case L'S':
        return ReadStack(Value());
      case L'A':
      case L'T':
        // Read only to get past the value, which would otherwise show as text.
        Value();
        return;
      case L'p':
        return ReadIndents(Value());
      case L'U':
        // Needs the plus and four more characters, as in "\U+00B0". Otherwise it falls through and
        // shows like an unknown code.
        if (contents_.compare(at_, 1, L"+") == 0 && at_ + 5 <= contents_.size()) {
          Put(static_cast<wchar_t>(std::wcstol(contents_.substr(at_ + 1, 4).c_str(), nullptr, 16)));
          at_ += 5;
          return;
        }
        [[fallthrough]];
      default:
        // An unknown code stays visible with its backslash, so no text is lost.
        Put(L'\\');
        Put(code);
    }
  }

  // "xqc", "i-700,l700,t700,1400"; "*" stands for the usual value.
  void ReadIndents(const std::wstring& value) {
    // Changes the current line, from which later ones copy. "i-700,l700,t700,1400" starts the
    // first line at 0 and the others at 700, with stops at 700 and 1400.
    auto& indents = lines_.back().indents;
    wchar_t kind = 0;
    for (size_t at = value.starts_with(L'x') ? 1 : 0; at < value.size();) {
      const size_t end = std::min(value.find(L',', at), value.size());
      // A part that begins with a number keeps the kind of the part before it, as 1400 does behind
      // t700.
      const bool isNumber = std::wcschr(L"0123456789.-", value[at]) != nullptr;  // one more stop
      if (!isNumber) kind = value[at++];
      const std::wstring text = at < end ? value.substr(at, end - at) : std::wstring();
      // "*" reads as 0, which resets an indent and adds no stop.
      const double number = std::wcstod(text.c_str(), nullptr);
      if (kind == L'i') indents.first = number;
      if (kind == L'l') indents.left = number;
      if (kind == L'r') indents.right = number;
      // The first part of a list of stops replaces the inherited ones, the others add to it.
      // Behind takes the first stop beyond its place, so it relies on rising order.
      if (kind == L't' && !isNumber) indents.stops.clear();
      if (kind == L't' && number > 0) indents.stops.push_back(number);
      if (kind == L'q') indents.alignment = AlignmentOf(text);
      at = end + 1;
    }
  }
  // Names other than these give none, and the line then follows the whole text.
  static std::optional<LineAlignment> AlignmentOf(const std::wstring& name) {
    if (name == L"l" || name == L"j" || name == L"d") return LineAlignment::Left;
    if (name == L"c") return LineAlignment::Centre;
    if (name == L"r") return LineAlignment::Right;
    return {};
  }

  // "1/2", "+0.1^-0.1", or with one part only: "2^".
  void ReadStack(const std::wstring& value) {
    // Only the first of the three signs divides; later ones belong to the lower part.
    const size_t between = std::min(value.find_first_of(L"^/#"), value.size());
    const auto part = [&](size_t first, size_t last) {
      while (first < last && value[first] == L' ') first++;
      while (first < last && value[last - 1] == L' ') last--;
      return value.substr(first, last - first);
    };
    const auto upper = part(0, between), lower = part(std::min(between + 1, value.size()), value.size());
    // A '/' joins the parts whatever sign divided them, and only when neither is empty. The sign
    // itself is kept in stacked.
    const auto whole = upper + (upper.empty() || lower.empty() ? L"" : L"/") + lower;
    Restyle();
    for (const wchar_t sign : whole) Put(sign);
    // Without a dividing sign the value is ordinary text in a run of its own.
    if (!whole.empty() && between < value.size()) {
      lines_.back().runs.back().stacked = value[between];
      lines_.back().runs.back().upper = upper.size();
    }
    Restyle();
  }

  // "SimSun|b0|i0|c134|p2", or the name of a font file, for which the standard face stands.
  void ReadFont(const std::wstring& value) {
    const size_t end = std::min(value.find(L'|'), value.size());
    const CString name(value.substr(0, end));
    // An empty typeface asks for the standard face.
    const bool isFile = name.CompareNoCase(L"txt") == 0 || name.Right(4).CompareNoCase(L".shx") == 0;
    style_.look.typeface = isFile ? CString() : name;
    // A value without "|b1" or "|i1" turns bold or italic off, even if it was on before.
    style_.look.bold = value.find(L"|b1") != std::wstring::npos;
    style_.look.italic = value.find(L"|i1") != std::wstring::npos;
    Restyle();
  }

  // Only a reference: the contents must outlive the reader.
  const std::wstring& contents_;
  size_t at_ = 0;
  Style style_;
  std::vector<Style> stack_;
  // One line exists from the start, so back() always has something, and empty contents still give
  // one empty line.
  std::vector<Line> lines_{1};
  std::set<size_t> columnStarts_;
  size_t signs_ = 0;
  std::vector<ParagraphLine::Place> places_;
  bool newRun_ = true;
};

bool IsBlank(wchar_t sign) {
  return sign == L' ';
}
constexpr wchar_t kFullWidth = 0xff00;  // from here on: Chinese commas, colons, brackets
// Chinese lines may break between any two signs.
bool IsIdeograph(wchar_t sign) {
  return sign >= 0x2e80 && sign < kFullWidth;
}

constexpr double kHighestStacked = 0.7;  // of the text beside it
constexpr double kStackRoom = 0.1;       // on either side, of its height

// Most programs write stacked texts in a smaller size themselves; those of others shrink here.
void FitStacks(Runs& line) {
  // The tallest run sets the measure, stacks included. Beside text of height 10 a stack of 10
  // shrinks to 7, while one of 5 stays; both get their middle at 5. PiecesOf needs this done
  // first.
  double high = 0;
  for (const Run& run : line) high = std::max(high, run.style.look.height);
  for (Run& run : line) {
    if (!run.stacked) continue;
    run.style.look.height = std::min(run.style.look.height, high * kHighestStacked);
    run.middle = high / 2;
  }
}

// What a run draws, from its place on the baseline on.
std::vector<ParagraphRun> PiecesOf(const Run& run) {
  const auto piece = [&](const std::wstring& text, double y) {
    ParagraphRun made{text, run.style.look, run.style.colour};
    made.y = y;
    made.width = TextWidth(text, run.style.look);
    return made;
  };
  if (!run.stacked) return {piece(run.text, 0)};
  const double high = run.style.look.height, gap = textLineGap * high, room = kStackRoom * high;
  // The upper part has its foot a gap above the middle, the lower part its top a gap below it. The
  // joining '/' at index upper is skipped.
  auto upper = piece(run.text.substr(0, run.upper), run.middle + gap);
  auto lower =
      piece(run.text.substr(std::min(run.upper + (run.upper > 0), run.text.size())), run.middle - gap - high);
  upper.x = lower.x = room;
  // A slanted stack puts its parts side by side, with a slash centred on the middle between them.
  if (run.stacked == L'#') {
    auto slash = piece(L"/", run.middle - high / 2);
    slash.x = upper.x + upper.width;
    lower.x = slash.x + slash.width;
    return {upper, slash, lower};
  }
  if (run.stacked == L'/') {
    // The narrower part is centred on the wider one. The line is drawn along the wider, under it
    // or over it, so that it spans both.
    const double wider = upper.width - lower.width;
    (wider > 0 ? lower : upper).x += std::abs(wider) / 2;
    (wider > 0 ? upper.look.lines.under : lower.look.lines.over) = true;
  }
  return {upper, lower};
}

// With as much room behind them as before them.
double WidthOf(const std::vector<ParagraphRun>& pieces) {
  // The room before the first piece is added again at the end: pieces from 0.7 to 5.7 count as 6.4
  // wide.
  double left = pieces[0].x, right = 0;
  for (const auto& piece : pieces) {
    left = std::min(left, piece.x);
    right = std::max(right, piece.x + piece.width);
  }
  return left + right;
}

// The smallest part that wrapping moves as a whole; a stack is one such part, however long its
// text.
struct Sign {
  size_t run;
  int first, length;
  double width;
  wchar_t character;
  TextLines lines;
};

// Cuts a line where it grows wider than wrap: after blanks and between ideographs, else behind a full-width
// sign. A word that is wider runs over.
std::vector<Runs> Wrapped(const Runs& line, double wrap, const Indents& indents) {
  std::vector<Sign> signs;
  for (size_t run = 0; run < line.size(); run++) {
    const auto& text = line[run].text;
    const auto& look = line[run].style.look;
    if (line[run].stacked)
      signs.push_back(
          {run, 0, static_cast<int>(text.size()), WidthOf(PiecesOf(line[run])), text[0], look.lines});
    else
      for (const auto& sign : PlaceSigns(text, look))
        signs.push_back({run, sign.first, sign.length, sign.width, text[sign.first], sign.lines});
  }
  std::vector<Runs> lines;
  size_t start = 0;
  // Builds a line from the signs from start up to end. Each run is copied with its style, stack
  // and tab, then gets only the signs that belong here.
  const auto take = [&](size_t end) {
    auto& made = lines.emplace_back();
    for (size_t i = start; i < end; i++) {
      if (i == start || signs[i].run != signs[i - 1].run) {
        made.push_back(line[signs[i].run]);
        made.back().text.clear();
        // Taken from the first sign, so a run cut in its midst goes on with the lines that were
        // switched on at that place.
        made.back().style.look.lines = signs[i].lines;
      }
      made.back().text += line[signs[i].run].text.substr(signs[i].first, signs[i].length);
    }
    start = end;
  };
  double width = indents.Before(true);
  const auto add = [&](const Sign& sign) { width = indents.Behind(width, sign.width, line[sign.run].isTab); };
  size_t breakAt = 0, elseAt = 0;  // the line may end before these signs
  for (size_t i = 0; i < signs.size(); i++) {
    // A blank never becomes the start of a new line here: the break lies behind a row of blanks.
    if (i > start && !IsBlank(signs[i].character) &&
        (IsBlank(signs[i - 1].character) || IsIdeograph(signs[i].character) ||
         IsIdeograph(signs[i - 1].character)))
      breakAt = i;
    if (i > 0 && signs[i - 1].character >= kFullWidth) elseAt = i;
    add(signs[i]);
    // A break after a blank or at an ideograph comes first, then one behind a full-width sign. If
    // neither lies beyond start, the line goes on and runs over.
    const size_t end = breakAt > start ? breakAt : elseAt > start + 1 ? elseAt : start;
    // A blank does not cause a cut, because TrimEnd takes it away at the end of a line. With signs
    // one wide and wrap 10, "aaaa bbbb cc" is cut before the first c, which would reach 11.
    if (width <= (wrap - indents.right) * (1 + 1e-9) || end == start || IsBlank(signs[i].character)) continue;
    take(end);
    width = indents.Before(false);
    // Measures again what has moved to the new line, up to the current sign, as tabs reach
    // differently from there.
    for (size_t j = start; j <= i; j++) add(signs[j]);
  }
  // Also runs for a line without signs, so an empty line stays one line.
  take(signs.size());
  return lines;
}

// Blanks show where a line runs along them.
bool HasLook(const std::wstring& text, const TextLook& look) {
  // Pieces without look are not drawn, but they still take up width.
  return !text.empty() && (look.lines != TextLines() || !std::all_of(text.begin(), text.end(), IsBlank));
}

void TrimEnd(Runs& line) {
  while (!line.empty()) {
    auto& text = line.back().text;
    // Blanks at the end would shift centred and right-aligned lines. They stay where a line is
    // drawn along them. A run left empty goes, and the one before it is trimmed next.
    if (line.back().style.look.lines == TextLines())
      while (!text.empty() && IsBlank(text.back())) text.pop_back();
    if (!text.empty()) return;
    line.pop_back();
  }
}

}  // namespace

bool ParagraphColumns::HasRoom(size_t column, double depth) const {
  // A column has its own height only if heights may differ and one is given for it. A height of 0
  // or less means no limit.
  const double room = !sameHeight && column < heights.size() ? heights[column] : height;
  return room <= 0 || depth <= room * (1 + 1e-9);
}

void ParagraphColumns::Scale(double factor) {
  for (double* const size : {&width, &gap, &height, &extent.x, &extent.y}) *size *= factor;
  for (double& size : heights) size *= factor;
}

// Moves the runs of each column from the place of a single one to its own.
static void PlaceColumns(ParagraphLayout& layout, const std::vector<int>& columnOf,
                         const ParagraphColumns& columns, LineAlignment alignment) {
  // The index of the last column, counted from the fixed number or from those in use, whichever is
  // more. columnOf must hold one entry for each run and must not fall.
  const int last = std::max(columns.count, columnOf.empty() ? 0 : columnOf.back() + 1) - 1;
  const double step = columns.width + columns.gap;
  // The columns as a whole are aligned: three columns 10 wide with gaps of 2 move left by 12 when
  // centred and by 24 when right-aligned, and are 34 wide together.
  const double shift = alignment == LineAlignment::Left     ? 0
                       : alignment == LineAlignment::Centre ? last * step / 2
                                                            : last * step;
  for (size_t i = 0; i < layout.runs.size(); i++)
    layout.runs[i].x += (columns.fromRight ? last - columnOf[i] : columnOf[i]) * step - shift;
  layout.width = columns.width + last * step;
}

ParagraphLayout LayOutParagraph(const CString& contents, const TextLook& look, double wrap,
                                double lineSpacing, LineAlignment alignment,
                                const ParagraphColumns& columns) {
  ParagraphLayout layout;
  double baseline = 0;
  int written = 0, column = 0;
  std::vector<int> columnOf;  // each run
  // The width of a column replaces the wrap that was passed.
  if (columns.Exist()) wrap = columns.width;
  CodeReader reader(contents.Std(), look);
  struct Placed {
    size_t first, last;  // of the runs
    double width, right;
    LineAlignment alignment;
  };
  std::vector<Placed> lines;
  for (auto& [given, indents] : reader.Read()) {
    // written counts the lines of the contents, not the wrapped ones, as ColumnStarts does.
    bool startsColumn = reader.ColumnStarts().contains(written), isFirst = true;
    FitStacks(given);
    for (auto& line : wrap > 0 ? Wrapped(given, wrap, indents) : std::vector<Runs>{given}) {
      // The first-line indent is used up by the first wrapped line. A line without runs takes the
      // height of the whole text.
      double high = line.empty() ? look.height : 0, width = indents.Before(std::exchange(isFirst, false));
      for (const auto& run : line) high = std::max(high, run.style.look.height);
      // Comes after the height is taken, so a line of blanks keeps its height although nothing of
      // it remains.
      TrimEnd(line);
      const size_t first = layout.runs.size();
      // Lines stand 5/3 of their height apart.
      baseline -= baseline == 0 ? high : high * 5 / 3 * lineSpacing;
      // A line already at the top of a column has its baseline at -high and stays, even if the
      // column is too low for it. The last of a fixed number of columns takes what is left,
      // however deep. With room for 10, the third line above moves on and stands at -3.
      if (columns.Exist() && baseline < -high && (columns.count == 0 || column + 1 < columns.count) &&
          (std::exchange(startsColumn, false) || !columns.HasRoom(column, -baseline))) {
        baseline = -high;
        column++;
      }
      for (const auto& run : line) {
        auto pieces = PiecesOf(run);
        const double runWidth = WidthOf(pieces);
        for (auto& piece : pieces) {
          piece.x += width;
          piece.y += baseline;
          piece.line = written;
          if (HasLook(piece.text.Std(), piece.look)) layout.runs.push_back(std::move(piece));
        }
        width = indents.Behind(width, runWidth, run.isTab);
      }
      lines.push_back(
          {first, layout.runs.size(), width, indents.right, indents.alignment.value_or(alignment)});
      // Gives the runs that this line added its column; a line that draws nothing adds no entry.
      columnOf.resize(layout.runs.size(), column);
      layout.width = std::max(layout.width, width + indents.right);
      layout.height = std::max(layout.height, -baseline);
    }
    written++;
  }
  // Each line in the width that all have, which is aligned as a whole.
  const auto part = [](LineAlignment side) {
    return side == LineAlignment::Left ? 0 : side == LineAlignment::Centre ? 0.5 : 1;
  };
  // Without wrap the widest line sets the room, which is known only now that the lines are laid
  // out.
  const double room = wrap > 0 ? wrap : layout.width;
  for (const auto& line : lines)
    for (size_t i = line.first; i < line.last; i++)
      layout.runs[i].x += (room - line.right - line.width) * part(line.alignment) - room * part(alignment);
  if (columns.Exist()) PlaceColumns(layout, columnOf, columns, alignment);
  return layout;
}

CString PlainParagraph(const CString& contents, LevelWriter writeLevel) {
  std::wstring plain;
  for (const auto& line : CodeReader(contents.Std(), TextLook()).Read()) {
    for (const auto& run : line.runs) {
      // A '^' stack with one part is a raised or lowered text: "2^" is raised, "^2" is not. With
      // both parts, or without a writer, the run gives its text as it is, such as "1/2".
      const bool isRaised = run.upper == run.text.size(), isAlone = isRaised || run.upper == 0;
      const bool hasLevel = writeLevel && run.stacked == L'^' && isAlone;
      plain += hasLevel ? writeLevel(run.text, isRaised).Std() : run.text;
    }
    plain += L"\r\n";
  }
  // Takes off the last line end. There is always one, since the reader gives at least one line.
  plain.resize(plain.size() - 2);
  return plain;
}

std::vector<ParagraphLine> LinesOfParagraph(const CString& contents) {
  std::vector<ParagraphLine> lines;
  CodeReader reader(contents.Std(), TextLook());
  for (const auto& line : reader.Read()) {
    std::wstring text;
    for (const auto& run : line.runs) text += run.text;
    lines.emplace_back().text = text;
  }
  // Places holds one entry for each sign in reading order, so the lengths of the lines divide it
  // exactly. It may be used only after Read.
  auto place = reader.Places().begin();
  for (auto& line : lines) {
    line.places.assign(place, place + line.text.GetLength());
    place += line.text.GetLength();
  }
  return lines;
}

CString ParagraphCodes(const CString& plain) {
  std::wstring codes;
  for (const wchar_t sign : plain.Std()) {
    // Escapes the three signs that CodeReader would take as codes: "a{b" becomes "a\{b", which
    // reads back as "a{b".
    if (sign == L'\\' || sign == L'{' || sign == L'}') codes += L'\\';
    codes += sign;
  }
  return codes;
}

CString ScaledParagraph(const CString& contents, double factor) {
  const auto& from = contents.Std();
  std::wstring scaled;
  for (size_t at = 0; at < from.size();) {
    const wchar_t code = from[at] == L'\\' && at + 1 < from.size() ? from[at + 1] : 0;
    // Only heights and indents hold lengths. Without a semicolon such a code is copied like the
    // others.
    const size_t end = code == L'H' || code == L'p' ? from.find(L';', at) : std::wstring::npos;
    // A multiple such as "\H1.5x;" fits any size and stays. A code is copied with both its signs,
    // so the second backslash of "\\H" does not begin a height.
    if (end == std::wstring::npos || (code == L'H' && from[end - 1] == L'x')) {
      scaled.append(from, at, code ? 2 : 1);
      at += code ? 2 : 1;
      continue;
    }
    // Goes from the backslash to the semicolon, copying single signs and scaling numbers: with
    // factor 0.5, "\pi-700,l700;" becomes "\pi-350,l350;". The semicolon itself is copied by the
    // outer loop.
    for (wchar_t kind = 0; at < end;) {
      if (from[at] == L',') kind = from[at + 1];
      wchar_t* behind = nullptr;
      const double number = std::wcstod(from.c_str() + at, &behind);
      // 0 when no number begins here; then one sign is copied, so the loop always moves on.
      const size_t length = behind - from.c_str() - at;
      const bool isLength = length > 0 && kind != L's';  // the space between lines is a multiple
      scaled += isLength ? Formatted(L"%.10g", number * factor).Std()
                         : from.substr(at, std::max<size_t>(length, 1));
      at += std::max<size_t>(length, 1);
    }
  }
  return scaled;
}
