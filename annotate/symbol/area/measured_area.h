// Areas of the drawing: closed entities that the user picks, and what curves enclose round a point.
#pragma once

#include <optional>

#include "annotate/frame/entities.h"
#include "platform/kernel/geometry/point.h"

// Shown highlighted as long as it lives. What was traced, or lies inside a block, stands in the drawing as a
// copy meanwhile.
class MeasuredArea {
 public:
  MeasuredArea() = default;
  MeasuredArea(MeasuredArea&&) = default;
  ~MeasuredArea();

  double squareMetres = 0;
  TADSGePoint3d leaderStart;  // WCS: on the edge of a closed curve, else the picked point

 private:
  friend std::optional<MeasuredArea> MeasureEntity(AcDbObjectId, const AcGeMatrix3d&, const TADSGePoint3d&);
  friend std::optional<MeasuredArea> MeasureRegion(const TADSGePoint3d&, const CString&);
  void Show(AcDbObjectId entity);
  void ShowCopy(std::unique_ptr<AcDbEntity> copy);
  std::vector<TemporaryEntity> copies_;
  std::vector<AcDbObjectId> shown_;
};

// Of a polyline in one plane, a circle or a hatch. toWorld: from the block that holds it; point WCS. None: it
// has no area.
std::optional<MeasuredArea> MeasureEntity(AcDbObjectId entity, const AcGeMatrix3d& toWorld,
                                          const TADSGePoint3d& point);
// The smallest area round a point, without the islands in it. Curves and parts of buildings in sight
// count, those on layers that match the pattern; axes, notes and furniture only where nothing else closes,
// but for zones on sites and furniture in openings. None: nothing closes.
std::optional<MeasuredArea> MeasureRegion(const TADSGePoint3d& point, const CString& layers);
