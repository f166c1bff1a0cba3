// Drags a construction note: its turn point, then the end of its lines.
#pragma once

#include "platform/kernel/entities/symbol/composing.h"
#include "platform/package/symbol_jig.h"

class TComposingEdJig : public TSymbEdJig {
 public:
  enum Stage { kBaseLine = 1, kTurnPoint };
  explicit TComposingEdJig(TDbSymbComposing* note) : note_(note) {}  // stays the caller's
  int DoIt(int* keyword = nullptr) override;
  DragStatus GetPoint(TADSGePoint3d& point) override;
  bool TakesBase() const override { return false; }
  bool update() override;
  AcDbEntity* entity() const override { return note_; }

  int m_nStage = kTurnPoint;

 private:
  TDbSymbComposing* note_;
};
