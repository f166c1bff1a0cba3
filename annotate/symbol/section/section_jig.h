// Drags a section symbol: its second point, further points of a stepped or free cut, and the side of the
// view.
#pragma once

#include "platform/kernel/entities/symbol/section.h"
#include "platform/package/symbol_jig.h"

// The shapes of a cut, as the dialog counts them.
enum SectionShape { kStraightSection = 1, kSteppedSection = 2, kFreeSection = 3, kCrossSection = 4 };

// The dialog that stays open beside the drag.
class SectionValues {
 public:
  virtual ~SectionValues() = default;
  virtual void WriteTo(TDbSymbSection& section) = 0;  // everything but path, directions and places
};

class TSectionEdJig : public TSymbEdJig {
 public:
  enum Stage { kSecondPoint = 1, kFurtherPoints = 2, kViewSide = 3 };
  explicit TSectionEdJig(TDbSymbSection* section) : section_(section) {}  // stays the caller's

  void SetSectionDlg(SectionValues* dialog) { dialog_ = dialog; }
  void SetShapeKind(int shape) { shape_ = shape; }
  int GetTurnFlag() const { return turnFlag_; }
  int DoIt(int* keyword = nullptr) override;
  DragStatus GetPoint(TADSGePoint3d& point) override;
  bool TakesBase() const override { return false; }
  bool update() override;
  AcDbEntity* entity() const override;

  int m_nStage = 0;

 private:
  void UpdateSecondPoint();
  void UpdateFurtherPoint();
  bool UpdateViewSide();
  // The view looks to the side of the line on which the pointer is; free cuts have a direction at each end.
  void LookToPointer(TDbSymbSection& section, const ZYGeLine& decides, const ZYGeLine& first,
                     const ZYGeLine& last);

  TDbSymbSection* section_;
  mutable TDbSymbSection preview_;  // shown while a further point is dragged
  SectionValues* dialog_ = nullptr;
  int shape_ = kStraightSection;
  int turnFlag_ = 0;  // 1: the step being placed is a new jog, 0: the end of the run
};
