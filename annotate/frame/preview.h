// A control of a dialog that shows entities which are in no drawing yet.
#pragma once

#include <memory>
#include <vector>

#include "platform/host/drawing/database.h"
#include "platform/package/preview_control.h"

using FreeEntities = std::vector<std::unique_ptr<AcDbEntity>>;

AcDbExtents ExtentsOf(const FreeEntities& entities);

class EntityPreview : public CGsPreviewCtrl {
 public:
  // Shows these in place of what was shown before, in the middle; `field`: what the control shows at least /
  // their size. They go into a scratch drawing that is new each time: give one that has styles or blocks of
  // its own where they need them.
  void Show(FreeEntities entities, double field,
            std::unique_ptr<AcDbDatabase> scratch = std::make_unique<AcDbDatabase>(true, true));

 private:
  std::unique_ptr<AcDbDatabase> scratch_;
};
