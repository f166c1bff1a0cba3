// Copies of entities through references.
#include "platform/host/entities/shown_copies.h"

#include <algorithm>

#include "platform/host/entities/hatch.h"
#include "platform/host/entities/polyline.h"

namespace {

using Copies = std::vector<std::unique_ptr<AcDbEntity>>;

bool IsWide(const DrawnShape& shape) {
  const auto* const path = std::get_if<DrawnPath>(&shape.shape);
  return path && (path->startWidth > 0 || path->endWidth > 0);
}

class Copying {
 public:
  // What is copied tells a change of the unit from a larger detail only when each comes by itself.
  Copying(const AcGeMatrix3d& m, double unitChange) : m_(m), steps_{m} {
    if (unitChange != 1)
      steps_ = {AcGeMatrix3d::scaling(unitChange), m * AcGeMatrix3d::scaling(1 / unitChange)};
  }

  void Copy(const AcDbEntity& entity) {
    std::unique_ptr<AcDbEntity> copy;
    for (const auto& step : steps_) {
      AcDbEntity* next = nullptr;
      if ((copy ? *copy : entity).getTransformedCopy(step, next) != Acad::eOk) return CopyStretched(entity);
      copy.reset(next);
      copy->ScaleLook(step);
    }
    copies.push_back(std::move(copy));
  }

  Copies copies;

 private:
  // An arc or a paragraph under unequal scales is none any more: its pieces or what it draws stand for it.
  void CopyStretched(const AcDbEntity& entity) {
    AcArray<void*> parts;
    const auto& shapes = entity.GetPicture().shapes;
    // Pieces of wide polylines would be thin.
    const bool isWide = AcDbCurve::cast(&entity) && std::any_of(shapes.begin(), shapes.end(), IsWide);
    if (!isWide && entity.explode(parts) == Acad::eOk) {
      for (void* const part : parts) Copy(*std::unique_ptr<AcDbEntity>(static_cast<AcDbEntity*>(part)));
      return;
    }
    for (const auto& shape : shapes) {
      const auto* const path = std::get_if<DrawnPath>(&shape.shape);
      if (!path || path->vertices.size() < 2) continue;
      const auto stretched = Transformed(*path, m_);
      std::unique_ptr<AcDbEntity> piece;
      if (path->filled) {
        auto area = std::make_unique<AcDbHatch>();
        area->AppendLoop(stretched);
        piece = std::move(area);
      } else {
        piece = PolylineAlong(stretched);
      }
      piece->setPropertiesFrom(&entity);
      copies.push_back(std::move(piece));
    }
  }

  const AcGeMatrix3d m_;
  std::vector<AcGeMatrix3d> steps_;  // that lead there
};

}  // namespace

std::vector<std::unique_ptr<AcDbEntity>> CopiesThrough(const AcDbEntity& entity, const AcGeMatrix3d& m,
                                                       double unitChange) {
  Copying copying(m, unitChange);
  copying.Copy(entity);
  return std::move(copying.copies);
}
