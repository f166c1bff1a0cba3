// vek.rax and vek.aax: a header, then words. A row of bays is written 3*3000; numbers have six digits.
#include "annotate/axis/grid/grid_files.h"

#include <cmath>
#include <optional>
#include <utility>

#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/text_file.h"

namespace {

// Keeps the last grid of each kind as words in a text file of the history folder. SaveGrid
// collects header, section names, numbers and rows in a Writer, and nothing is written before
// Write is called. LoadGrid lets ReadWords check the header and split the other lines, then walks
// the words in order and gives up at the first row it can't read. Lengths are divided by
// FromMillimetres(1) when saved and multiplied by it when loaded.
constexpr wchar_t kRectangularFile[] = L"vek.rax", kRectangularHeader[] = L"Kivra RAXIS Data File 1.0";
constexpr wchar_t kArcFile[] = L"vek.aax", kArcHeader[] = L"Kivra AAXIS Data File 1.0";
// The sections of a rectangular grid in the order of the file.
constexpr std::pair<const wchar_t*, RectangularGrid::Side> kSides[] = {{L"[Down]", RectangularGrid::kDown},
                                                                       {L"[Left]", RectangularGrid::kLeft},
                                                                       {L"[Up]", RectangularGrid::kUp},
                                                                       {L"[Right]", RectangularGrid::kRight}};

class Writer {
 public:
  explicit Writer(const wchar_t* header) : lines_{header} {}
  void Add(const wchar_t* line) { lines_.push_back(line); }
  // %g keeps six significant digits, so 1234567 is written as 1.23457e+06.
  void Add(double number) { lines_.emplace_back().Format(L"%g", number); }
  void Add(const BayList& bays, double unit = 1) {
    // The count is written even when it is 1, because ReadBay refuses a row without a star.
    for (const auto& bay : bays) lines_.emplace_back().Format(L"%d*%g", bay.count, bay.size / unit);
  }
  void Write(const wchar_t* name) const { WriteTextLines(HistoryFolder() + name, lines_); }

 private:
  std::vector<CString> lines_;
};

// The words behind the header; none at all when the file is missing or of another kind.
std::optional<std::vector<CString>> ReadWords(const wchar_t* name, const wchar_t* header) {
  const auto lines = ReadTextLines(HistoryFolder() + name);
  // No value means there is nothing to load. A file with only its header gives an empty list
  // instead, and LoadGrid then empties the grid.
  if (lines.empty() || lines[0] != header) return {};
  std::vector<CString> words;
  for (size_t i = 1; i < lines.size(); i++) {
    int at = 0;
    for (CString word; !(word = lines[i].Tokenize(L" \t\v\f\r", at)).IsEmpty();) words.push_back(word);
  }
  return words;
}

bool ReadBay(const CString& word, BayList& bays, double unit = 1) {
  // The length of the leading signs and digits is where the star must stand: 1 in 3*3000. In a
  // plain 3000 the terminating zero is found there, and the row is refused.
  const int star = word.SpanIncluding(L"+-0123456789").GetLength();
  TCountAndSize bay;
  if (word[star] != L'*' || ScanWords(word, {bay.count}) != 1 ||
      ScanWords(word.Mid(star + 1), {bay.size}) != 1)
    return false;
  // Tested before the unit is applied, so the limits hold for the numbers as they stand in the
  // file.
  if (!IsSensible(bay)) return false;
  bay.size *= unit;
  bays.push_back(bay);
  return true;
}

}  // namespace

void SaveGrid(const RectangularGrid& grid) {
  Writer file(kRectangularHeader);
  for (const auto& [section, side] : kSides) {
    file.Add(section);
    file.Add(grid.sides[side], FromMillimetres(1));
  }
  file.Add(L"[Angle]");
  file.Add(grid.angle);
  file.Write(kRectangularFile);
}

void SaveGrid(const ArcGrid& grid) {
  Writer file(kArcHeader);
  // These four numbers have no names in the file. LoadGrid reads them by position, so both orders
  // must stay the same.
  for (const double number :
       {grid.radius / FromMillimetres(1), grid.startAngle, double(grid.isClockwise), double(grid.corner)})
    file.Add(number);
  file.Add(L"[Arc]");
  file.Add(grid.angles);
  file.Add(L"[Radius]");
  file.Add(grid.depths, FromMillimetres(1));
  file.Write(kArcFile);
}

void LoadGrid(RectangularGrid& grid) {
  const auto words = ReadWords(kRectangularFile, kRectangularHeader);
  if (!words) return;
  // Cleared only once the file is known to be of the right kind; otherwise the old grid has to
  // survive.
  for (auto& side : grid.sides) side.clear();
  CString section;
  for (const CString& word : *words) {
    if (word[0] == L'[') {
      section = word;
      continue;
    }
    if (section == L"[Angle]") {
      double angle = 0;
      if (ScanWords(word, {angle}) != 1) return;
      grid.SetAngle(angle);
    }
    // Words under a section that is not in kSides are passed over. A bad row ends the loading, and
    // the bays already read stay in the grid.
    for (const auto& [name, side] : kSides)
      if (section == name && !ReadBay(word, grid.sides[side], FromMillimetres(1))) return;
  }
}

void LoadGrid(ArcGrid& grid) {
  const auto words = ReadWords(kArcFile, kArcHeader);
  if (!words) return;
  grid.sharesAxis = false;  // it belongs to no axis of this drawing
  grid.angles.clear();
  grid.depths.clear();
  constexpr size_t firstSection = 4;
  double radius = 0, startAngle = 0;
  int direction = 0, corner = 0;
  if (words->size() < firstSection || ScanWords((*words)[0], {radius}) != 1 ||
      ScanWords((*words)[1], {startAngle}) != 1 || ScanWords((*words)[2], {direction}) != 1 ||
      ScanWords((*words)[3], {corner}) != 1)
    return;
  // The sum is finite only if both numbers are, so one test catches an infinite or undefined value
  // in either.
  if (radius < 0 || !std::isfinite(radius + startAngle)) return;
  grid.radius = FromMillimetres(radius);
  grid.startAngle = startAngle;
  grid.isClockwise = direction == 1;
  // A corner outside the known range becomes the centre instead of ending the loading.
  grid.corner = corner >= ArcGrid::kCentre && corner <= ArcGrid::kInnerEnd ? corner : ArcGrid::kCentre;

  size_t at = firstSection;
  // The size is tested first, so that no word is read behind the end. The increment steps over
  // [Arc] to its first row.
  if (at == words->size() || (*words)[at++] != L"[Arc]") return;
  for (BayList* list : {&grid.angles, &grid.depths}) {
    for (; at < words->size() && (*words)[at][0] != L'['; at++)
      if (!ReadBay((*words)[at], *list, list == &grid.depths ? FromMillimetres(1) : 1)) return;
    // Its text is not compared. When the file ends after the angles this moves past the end, which
    // is why the loop above tests with < and not with !=.
    at++;  // the name of the next section
  }
}
