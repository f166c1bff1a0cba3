// Finds the unit of drawings.
#include "platform/host/dxf/drawing_unit.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/dictionary.h"
#include "platform/host/drawing/drawing_header.h"
#include "platform/host/dxf/dxf_text.h"
#include "platform/host/dxf/foreign_objects.h"

static constexpr int kInches = 1;

static constexpr struct {
  int number;
  double millimetres;
  const wchar_t* name;
} kUnits[] = {{AcDbDatabase::kMillimetres, 1, L"毫米"},
              {AcDbDatabase::kMetres, 1000, L"米"},
              {kInches, 25.4, L"英寸"},
              {2, 304.8, L"英尺"},
              {5, 10, L"厘米"},
              {7, 1e6, L"千米"},
              {10, 914.4, L"码"},
              {14, 100, L"分米"}};

static const auto* FindUnit(int number) {
  const auto found = std::find_if(std::begin(kUnits), std::end(kUnits),
                                  [number](const auto& unit) { return unit.number == number; });
  return found == std::end(kUnits) ? nullptr : found;
}

double MillimetresIn(int unit) {
  const auto* const found = FindUnit(unit);
  return found ? found->millimetres : 0;
}

// The value that so many percent of them lie below.
static double Percentile(std::vector<double>& values, size_t percent) {
  if (values.empty()) return 0;
  const auto found = values.begin() + static_cast<long>(values.size() * percent / 100);
  std::nth_element(values.begin(), found, values.end());
  return *found;
}

struct Sizes {
  double letters = 0, things = 0;  // the middle ones; 0: there are none
  double whole = 0;                // from corner to corner, without the few that lie astray
};

static Sizes SizesIn(const AcDbDatabase& drawing) {
  constexpr size_t kLooked = 1000, kPieces = 50000;  // that many tell it as well as all
  const auto ids = AcDbBlockTableRecord::cast(LiveObject(drawing.ModelSpaceId()))->EntityIds();
  std::vector<double> letters, things, x, y;
  size_t pieces = 0;
  for (size_t i = 0; i < ids.size() && pieces < kPieces; i += 1 + ids.size() / kLooked) {
    const auto* const entity = AcDbEntity::cast(LiveObject(ids[i]));
    if (!entity) continue;
    const Picture picture = RecordPicture(*entity);
    pieces += picture.shapes.size();
    const size_t before = letters.size();
    for (const auto& shape : picture.shapes)
      if (const auto* const text = std::get_if<DrawnText>(&shape.shape)) letters.push_back(text->look.height);
    const bool isWriting = letters.size() - before == picture.shapes.size();
    const AcDbExtents extents = picture.Extents();
    if (extents.IsEmpty()) continue;
    if (!isWriting) things.push_back(extents.minPoint().distanceTo(extents.maxPoint()));
    for (const AcGePoint3d& corner : {extents.minPoint(), extents.maxPoint()})
      x.push_back(corner.x), y.push_back(corner.y);
  }
  return {Percentile(letters, 50), Percentile(things, 50),
          std::hypot(Percentile(x, 99) - Percentile(x, 1), Percentile(y, 99) - Percentile(y, 1))};
}

// named: what the file says. isOwn: this program saved it.
static int UnitBySizes(const Sizes& sizes, int named, bool isOwn) {
  const double height = sizes.letters, size = sizes.things, unit = MillimetresIn(named);
  // Some programs name metres or inches in every file.
  const bool isHabit = named == AcDbDatabase::kMetres || named == kInches;
  // Dimensions of other programs may have letters that nobody could read on any sheet.
  if (size >= 500 * height) return isHabit && size >= 1000 ? AcDbDatabase::kMillimetres : named;
  const double tallest = named == AcDbDatabase::kMetres ? 20000 : 2000;  // millimetres; maps are in metres
  if (unit > 1 && height * unit > tallest) return AcDbDatabase::kMillimetres;
  // No letters on paper are smaller than 2.5, also on title frames and details at full size. Some templates
  // name millimetres for sites in metres, too: what is smaller than those is a detail or symbol, and on what
  // is larger nobody can read the letters.
  const bool isSite = !isOwn && sizes.whole >= 100 * height && sizes.whole < 1000 * height;
  const double smallest = named == AcDbDatabase::kMillimetres && !isSite ? 1 : 2.5;
  return unit <= 1 && height >= 0.1 && height < smallest ? AcDbDatabase::kMetres : named;
}

// Those that the modules of this program keep in the drawing, whoever saved it since.
static bool HoldsSettings(AcDbDatabase& drawing) {
  AcDbDictionary* names = nullptr;
  if (drawing.getNamedObjectsDictionary(names, AcDb::kForRead) != Acad::eOk) return false;
  const auto entries = names->Entries();
  names->close();
  return std::any_of(entries.begin(), entries.end(), [](const auto& entry) {
    const auto* const object = LiveObject(entry.second);
    return object && !AcDbDictionary::cast(object) && !ForeignObject::cast(object);
  });
}

static DrawingHeader& HeaderOf(AcDbDatabase& drawing) {
  return *static_cast<DrawingHeader*>(drawing.FindObject(drawing.HeaderId()));
}

static constexpr char kLastSavedBy[] = "$LASTSAVEDBY", kOwnName[] = "vek";

static std::string ValueOf(AcDbDatabase& drawing, const char* variable) {
  const auto groups = HeaderOf(drawing).GroupsOf(variable);
  return groups.empty() ? std::string() : groups[0].value;
}

// Many templates name inches, and people draw in millimetres on them.
static int NamedUnit(AcDbDatabase& drawing) {
  long long lengths = 0;
  ReadInteger(ValueOf(drawing, "$LUNITS"), lengths);
  const bool showsFeet = lengths == 3 || lengths == 4;
  return drawing.insunits() == kInches && !showsFeet ? AcDbDatabase::kMillimetres : drawing.insunits();
}

void KeepUnit(AcDbDatabase& drawing) {
  auto& variables = HeaderOf(drawing).others;
  std::erase_if(variables,
                [](const DrawingHeader::Variable& variable) { return variable.name == kLastSavedBy; });
  variables.push_back({kLastSavedBy, {{1, kOwnName}}});
}

CString SettleUnit(AcDbDatabase& drawing) {
  if (HoldsSettings(drawing)) return {};
  const bool isOwn = ValueOf(drawing, kLastSavedBy) == kOwnName;
  const int before = drawing.insunits();
  drawing.setInsunits(UnitBySizes(SizesIn(drawing), NamedUnit(drawing), isOwn));
  if (AcDbBlockTableRecord::cast(LiveObject(drawing.ModelSpaceId()))->EntityIds().empty()) return {};
  const auto* const known = FindUnit(drawing.insunits());
  const auto& unit = known ? *known : kUnits[0];  // without a word plans are drawn on in millimetres
  const bool isMetres = unit.number == AcDbDatabase::kMetres;
  if (!isMetres && unit.number != AcDbDatabase::kMillimetres)
    return Formatted(L"图形单位为%s, 请附着(ATTACH)到新图形中标注", unit.name);
  if (isOwn && drawing.insunits() == before) return {};
  return Formatted(L"按文字和图形大小, 图形单位取为%s; 可用 SET METRES %d 更改", unit.name, !isMetres);
}
