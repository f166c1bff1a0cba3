// Reads the codes of paragraph texts and breaks their lines.
#include "platform/host/text/paragraph_layout.h"

#include <algorithm>
#include <numbers>
#include <set>
#include <utility>

namespace {

struct Style {
  TextLook look;
  int colour = 256;
};
struct Run {
  std::wstring text;
  Style style;
};
using Line = std::vector<Run>;  // as the text ends it

// Turns contents into lines of runs.
class CodeReader {
 public:
  CodeReader(const std::wstring& contents, const TextLook& look) : contents_(contents) { style_.look = look; }

  std::vector<Line> Read() {
    while (at_ < contents_.size()) {
      const size_t from = at_;
      ReadSign();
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
    auto& line = lines_.back();
    if (newRun_ || line.empty()) line.push_back({L"", style_});
    newRun_ = false;
    line.back().text += sign;
    signs_++;
  }
  void Break() {
    lines_.emplace_back();
    newRun_ = true;
  }
  void Restyle() { newRun_ = true; }

  void ReadSign() {
    const wchar_t sign = contents_[at_++];
    if (sign == L'\\' && at_ < contents_.size()) return ReadCode(contents_[at_++]);
    if (sign == L'{') {
      stack_.push_back(style_);
    } else if (sign == L'}') {
      if (stack_.empty()) return Put(sign);
      style_ = stack_.back();
      stack_.pop_back();
      Restyle();
    } else if (sign == L'\r' || sign == L'\n') {
      if (sign == L'\r' && at_ < contents_.size() && contents_[at_] == L'\n') at_++;
      Break();
    } else {
      Put(sign == L'\t' ? L' ' : sign);
    }
  }

  // The value of a code, up to its semicolon.
  std::wstring Value() {
    const size_t end = std::min(contents_.find(L';', at_), contents_.size());
    const auto value = contents_.substr(at_, end - at_);
    at_ = std::min(end + 1, contents_.size());
    return value;
  }

  // A number, absolute or as a multiple ("1.5x") of the old one.
  static void Scale(double& old, const std::wstring& value) {
    const double number = std::wcstod(value.c_str(), nullptr);
    if (number > 0) old = value.ends_with(L'x') ? old * number : number;
  }

  void ReadCode(wchar_t code) {
    auto& look = style_.look;
    switch (code) {
      case L'P':
        return Break();
      case L'N':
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
      case L'O':
      case L'o':
      case L'K':
      case L'k':
        return;  // lines beside the text
      case L'H':
        Scale(look.height, Value());
        return Restyle();
      case L'W':
        Scale(look.widthFactor, Value());
        return Restyle();
      case L'Q':
        look.oblique = std::wcstod(Value().c_str(), nullptr) * std::numbers::pi / 180;
        return Restyle();
      case L'C':
        style_.colour = std::clamp(static_cast<int>(std::wcstol(Value().c_str(), nullptr, 10)), 0, 256);
        return Restyle();
      case L'c': {
        const auto bgr = std::wcstoul(Value().c_str(), nullptr, 10);
        style_.colour = 0x1000000 + static_cast<int>((bgr & 255) << 16 | (bgr & 0xff00) | (bgr >> 16 & 255));
        return Restyle();
      }
      case L'f':
      case L'F':
        return ReadFont(Value());
      case L'S': {  // a fraction: its parts stand side by side
        auto parts = Value();
        std::replace_if(
            parts.begin(), parts.end(), [](wchar_t sign) { return sign == L'^' || sign == L'#'; }, L'/');
        for (const wchar_t sign : parts) Put(sign);
        return;
      }
      case L'A':
      case L'T':
      case L'p':
        Value();
        return;
      case L'U':
        if (contents_.compare(at_, 1, L"+") == 0 && at_ + 5 <= contents_.size()) {
          Put(static_cast<wchar_t>(std::wcstol(contents_.substr(at_ + 1, 4).c_str(), nullptr, 16)));
          at_ += 5;
          return;
        }
        [[fallthrough]];
      default:
        Put(L'\\');
        Put(code);
    }
  }

  // "SimSun|b0|i0|c134|p2", or the name of a font file, for which the standard face stands.
  void ReadFont(const std::wstring& value) {
    const size_t end = std::min(value.find(L'|'), value.size());
    const CString name(value.substr(0, end));
    const bool isFile = name.CompareNoCase(L"txt") == 0 || name.Right(4).CompareNoCase(L".shx") == 0;
    style_.look.typeface = isFile ? CString() : name;
    style_.look.bold = value.find(L"|b1") != std::wstring::npos;
    style_.look.italic = value.find(L"|i1") != std::wstring::npos;
    Restyle();
  }

  const std::wstring& contents_;
  size_t at_ = 0;
  Style style_;
  std::vector<Style> stack_;
  std::vector<Line> lines_{1};
  std::set<size_t> columnStarts_;
  size_t signs_ = 0;
  std::vector<ParagraphLine::Place> places_;
  bool newRun_ = true;
};

bool IsBlank(wchar_t sign) {
  return sign == L' ';
}
// Chinese lines may break between any two signs.
bool IsIdeograph(wchar_t sign) {
  return sign >= 0x2e80 && sign < 0xff00;
}

struct Sign {
  size_t run;
  int first, length;
  double width;
  wchar_t character;
};

// Cuts a line where it grows wider than wrap: after blanks and between ideographs, else within a word.
std::vector<Line> Wrapped(const Line& line, double wrap) {
  std::vector<Sign> signs;
  for (size_t run = 0; run < line.size(); run++)
    for (const auto& sign : PlaceSigns(line[run].text, line[run].style.look))
      signs.push_back({run, sign.first, sign.length, sign.width, line[run].text[sign.first]});
  std::vector<Line> lines;
  size_t start = 0;
  const auto take = [&](size_t end) {
    auto& made = lines.emplace_back();
    for (size_t i = start; i < end; i++) {
      if (i == start || signs[i].run != signs[i - 1].run) made.push_back({L"", line[signs[i].run].style});
      made.back().text += line[signs[i].run].text.substr(signs[i].first, signs[i].length);
    }
    start = end;
  };
  double width = 0;
  size_t breakAt = 0;  // the line may end before this sign
  for (size_t i = 0; i < signs.size(); i++) {
    if (i > start && !IsBlank(signs[i].character) &&
        (IsBlank(signs[i - 1].character) || IsIdeograph(signs[i].character) ||
         IsIdeograph(signs[i - 1].character)))
      breakAt = i;
    width += signs[i].width;
    if (width <= wrap * (1 + 1e-9) || i == start || IsBlank(signs[i].character)) continue;
    take(breakAt > start ? breakAt : i);
    width = 0;
    for (size_t j = start; j <= i; j++) width += signs[j].width;
  }
  take(signs.size());
  return lines;
}

void TrimEnd(Line& line) {
  while (!line.empty()) {
    auto& text = line.back().text;
    while (!text.empty() && IsBlank(text.back())) text.pop_back();
    if (!text.empty()) return;
    line.pop_back();
  }
}

}  // namespace

bool ParagraphColumns::HasRoom(size_t column, double depth) const {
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
  const int last = std::max(columns.count, columnOf.empty() ? 0 : columnOf.back() + 1) - 1;
  const double step = columns.width + columns.gap;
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
  if (columns.Exist()) wrap = columns.width;
  CodeReader reader(contents.Std(), look);
  for (const auto& given : reader.Read()) {
    bool startsColumn = reader.ColumnStarts().contains(written);
    for (auto& line : wrap > 0 ? Wrapped(given, wrap) : std::vector<Line>{given}) {
      double high = line.empty() ? look.height : 0, width = 0;
      for (const auto& run : line) high = std::max(high, run.style.look.height);
      TrimEnd(line);
      const size_t first = layout.runs.size();
      // Lines stand 5/3 of their height apart.
      baseline -= baseline == 0 ? high : high * 5 / 3 * lineSpacing;
      if (columns.Exist() && baseline < -high && (columns.count == 0 || column + 1 < columns.count) &&
          (std::exchange(startsColumn, false) || !columns.HasRoom(column, -baseline))) {
        baseline = -high;
        column++;
      }
      for (const auto& run : line) {
        const double runWidth = TextWidth(run.text, run.style.look);
        if (!std::all_of(run.text.begin(), run.text.end(), IsBlank))
          layout.runs.push_back(
              {run.text, run.style.look, run.style.colour, width, baseline, runWidth, written});
        width += runWidth;
      }
      const double shift = alignment == LineAlignment::Left     ? 0
                           : alignment == LineAlignment::Centre ? width / 2
                                                                : width;
      for (size_t i = first; i < layout.runs.size(); i++) layout.runs[i].x -= shift;
      columnOf.resize(layout.runs.size(), column);
      layout.width = std::max(layout.width, width);
      layout.height = std::max(layout.height, -baseline);
    }
    written++;
  }
  if (columns.Exist()) PlaceColumns(layout, columnOf, columns, alignment);
  return layout;
}

CString PlainParagraph(const CString& contents) {
  std::wstring plain;
  for (const auto& line : CodeReader(contents.Std(), TextLook()).Read()) {
    for (const auto& run : line) plain += run.text;
    plain += L"\r\n";
  }
  plain.resize(plain.size() - 2);
  return plain;
}

std::vector<ParagraphLine> LinesOfParagraph(const CString& contents) {
  std::vector<ParagraphLine> lines;
  CodeReader reader(contents.Std(), TextLook());
  for (const auto& line : reader.Read()) {
    std::wstring text;
    for (const auto& run : line) text += run.text;
    lines.emplace_back().text = text;
  }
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
    if (sign == L'\\' || sign == L'{' || sign == L'}') codes += L'\\';
    codes += sign;
  }
  return codes;
}
