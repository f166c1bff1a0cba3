// What a drag shows while dimensions follow the pointer: one or two of them as one entity. The sets own
// nothing and are never added to a drawing; their owner points them at its dimensions.
#pragma once

#include "platform/kernel/entities/dimension/dimension.h"

class TMulDimEntity1 : public AcDbEntity {
 public:
  TDbDimension2* first = nullptr;
  TDbDimension2* second = nullptr;  // drawn when there is one

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d&) override { return Acad::eNotApplicable; }
};

class TMulDimEntity : public TMulDimEntity1 {
 public:
  int mode = 0;  // of its drag: the second one is drawn in mode 2 only

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
};
