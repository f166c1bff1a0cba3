// What the dialogs of coordinate marks remember while the program runs, and the coordinates of a place.
#pragma once

#include <memory>
#include <optional>

#include "annotate/frame/sheets.h"
#include "platform/kernel/entities/symbol/coordinate.h"
#include "platform/kernel/entities/symbol/red_line.h"

enum CoordinateSource : int { kWorldCoordinates, kUserCoordinates, kSiteCoordinates };
inline constexpr int kSourceColours[] = {3, 4, 2};      // by which a mark tells its source
std::optional<int> SourceOf(const TDbSymbCoord& mark);  // none: the user gave it another colour

struct CoordinateSettings {
  CoordinateSettings();
  int source = kWorldCoordinates;
  int fixedAngle = 0;  // leaders run at `angle` degrees
  CString angle = L"45";
  CString startNumber;  // where numbers begin
  CString textStyle;
  double textHeight;  // paper millimetres
  int showMode = TDbSymbCoord::kCoordinates;
};
extern CoordinateSettings g_coordinates;
inline constexpr wchar_t kNoSite[] = L"\n未找到场地红线实体。";

// The coordinates of one source. Places WCS of the current space; values in metres, x to the east, y to the
// north. On a sheet the places count that its views show.
class CoordinateFrame {
 public:
  // north counts for world coordinates. None: the site has no outline, also in references.
  static std::optional<CoordinateFrame> Find(int source, double north);
  TADSGePoint3d ValueOf(const TADSGePoint3d& place) const { return ValueOf(place, PlanFrame(place)); }
  // The mark reads as its place does here, or rounding alone parts them; one of the plan also on a sheet.
  bool IsRight(const TDbSymbCoord& mark) const;
  // The place that has the value; where it is seen from another one, which tells the view.
  TADSGePoint3d PlaceOf(const TADSGePoint3d& value, const TADSGePoint3d& seenFrom) const;

 private:
  CoordinateFrame(int source, double north);
  TADSGePoint3d ValueOf(const TADSGePoint3d& place, const PlanFrame& plan) const;
  int source_;
  double turn_;  // of the world, so that north is up
  std::unique_ptr<TDbAreaRedLine> site_;
};
