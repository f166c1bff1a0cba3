// Drags several dimensions at once.
#include "annotate/dimension/edit/arrange/arrange_jig.h"

// Shows clones of the selected dimensions while the cursor moves, placing and drawing them anew,
// and redraws the originals when the drag begins and when it ends.
bool CMulitiEntity::subWorldDraw(AcGiWorldDraw* draw) const {
  assertReadEnabled();
  for (const auto& copy : copies) copy->worldDraw(draw);
  return true;
}

CTArrangeDimJig::CTArrangeDimJig(const TPickEntSet& dimensions, Placing place)
    : dimensions_(dimensions), place_(std::move(place)) {
  for (const TEntitySet dimension : dimensions_)
    if (const ObjectGuard<AcDbEntity> original(dimension.Id(), AcDb::kForRead); original)
      preview_.copies.emplace_back(static_cast<AcDbEntity*>(original->clone()));
  dimensions_.Redraw(2);
}

CTArrangeDimJig::~CTArrangeDimJig() {
  dimensions_.Redraw(1);
}

bool CTArrangeDimJig::update() {
  preview_.assertWriteEnabled();
  // The copies still stand where the last call put them, so place_ has to set a position; a shift
  // would add up.
  for (const auto& copy : preview_.copies) place_(*copy, m_ptCurrent);
  return true;
}
