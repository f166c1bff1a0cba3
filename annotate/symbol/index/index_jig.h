// Drags the parts of an index symbol one stage at a time. Points WCS.
#pragma once

#include "platform/host/entities/polyline.h"
#include "platform/kernel/entities/symbol/index_pointer.h"
#include "platform/kernel/services/containers.h"
#include "platform/package/symbol_jig.h"

// The texts of the dialog that stays open beside the drag.
class IndexTexts {
 public:
  virtual ~IndexTexts() = default;
  virtual bool StandBehindCircle() = 0;  // on an extension line
  virtual double LongestWidth() = 0;     // drawing units
  virtual bool IsSectionKind() = 0;
};

// Values that the index commands share.
extern TADSGePoint3d g_ptIndexFirstPoint;  // first point last given, UCS
extern double g_dIndexFixedAngle;          // degrees

// No range: its middle is the start point.
void ClearRange(TDbSymbIndexPointer& index);

class TIndexPointerEdJig : public TSymbEdJig {
 public:
  enum Stage { kRange = 1, kTurnPoint, kTextPosition, kViewDirection, kExtraTurnPoint, kSectionLines };
  explicit TIndexPointerEdJig(TDbSymbIndexPointer* index) : m_pIndexPointer(index) {}  // stays the caller's

  int DoIt(int* keyword = nullptr) override;  // after anything but RTNORM there is no range
  DragStatus GetPoint(TADSGePoint3d& point) override;
  bool TakesBase() const override { return false; }
  bool update() override;
  AcDbEntity* entity() const override;
  void LoadOtherCutLines();  // the symbol's section lines after the first

  double m_dFixedAngle = 0;  // degrees, in the quadrant of the pointer
  bool m_bFixedAngle = false;
  int m_nStage = 0;
  IndexTexts* m_pDlg = nullptr;

 private:
  bool HasRectangle() const;
  void DragRange();
  void UpdateExtensionLine();
  bool UpdateSectionLine();
  void TakeSectionLine();
  TDbSymbIndexPointer* m_pIndexPointer;
  mutable AcDbPolyline m_range;  // shown alone while it is dragged
  TArray<ZYGeLine> m_otherCutLines;
  ZYGeLine m_curCutLine;
};
