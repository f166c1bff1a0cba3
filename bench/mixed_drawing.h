// A drawing with as many lines, texts, arcs, polylines and circles as wanted, the same at every run.
#pragma once

#include <memory>
#include <random>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/texts.h"

// Fills the model space of a drawing with a repeatable mixture in which i % 5 picks the kind, so
// the five kinds get equal shares. MakeMixedDrawing creates the drawing, makes it the working
// database, fills it and hands it to the caller.
inline void FillWithMixture(AcDbDatabase& drawing, int entities) {
  ObjectGuard<AcDbBlockTableRecord> space(drawing.ModelSpaceId(), AcDb::kForWrite);
  std::mt19937 random(1);
  // Uses the raw 32-bit numbers, which the standard fixes for a given seed, while its
  // distributions may differ between libraries. Dividing by 2^32 gives values from 0 up to, but
  // not including, the limit.
  const auto upTo = [&](double limit) { return limit * (random() / 4294967296.0); };
  for (int i = 0; i < entities; i++) {
    const AcGePoint3d at(upTo(80000), upTo(55000));
    AcDbEntity* entity = nullptr;
    switch (i % 5) {
      case 0:
        entity = new AcDbLine(at, at + AcGeVector3d(upTo(2000), upTo(2000), 0));
        break;
      case 1:
        // Texts fall on i = 1, 6, 11 and so on, so i % 2 alternates between level and upright
        // ones.
        entity = new AcDbText(at, L"C1515 楼梯", AcDbObjectId(), 350, i % 2 ? 0 : 1.5707963);
        break;
      case 2:
        entity = new AcDbArc(at, upTo(1000), upTo(3), upTo(6));
        break;
      case 3: {
        auto* path = new AcDbPolyline;
        for (unsigned k = 0; k < 5; k++)
          path->addVertexAt(k, {at.x + upTo(1500), at.y + upTo(1500)}, k == 2 ? 0.4 : 0);
        entity = path;
        break;
      }
      default:
        entity = new AcDbCircle(at, AcGeVector3d::kZAxis, upTo(500));
    }
    entity->setColorIndex(i % 7 + 1);
    space->appendAcDbEntity(entity);
    entity->close();
  }
}

inline std::unique_ptr<AcDbDatabase> MakeMixedDrawing(int entities) {
  auto drawing = std::make_unique<AcDbDatabase>();
  acdbHostApplicationServices()->setWorkingDatabase(drawing.get());
  FillWithMixture(*drawing, entities);
  return drawing;
}
