// Drags several entities at once.
#include "annotate/frame/copies_jig.h"

bool CMulitiEntity::subWorldDraw(AcGiWorldDraw* draw) const {
  assertReadEnabled();
  for (const auto& copy : copies) copy->worldDraw(draw);
  return true;
}

CopiesJig::CopiesJig(const TPickEntSet& originals, Placing place)
    : originals_(originals), place_(std::move(place)) {
  MakeCopies();
  originals_.Redraw(2);
}

CopiesJig::~CopiesJig() {
  originals_.Redraw(1);
}

void CopiesJig::MakeCopies() {
  preview_.assertWriteEnabled();
  preview_.copies.clear();
  for (const TEntitySet entity : originals_)
    if (const ObjectGuard<AcDbEntity> original(entity.Id(), AcDb::kForRead); original)
      preview_.copies.emplace_back(static_cast<AcDbEntity*>(original->clone()));
}

bool CopiesJig::update() {
  MakeCopies();
  for (const auto& copy : preview_.copies) place_(*copy, m_ptCurrent);
  return true;
}
