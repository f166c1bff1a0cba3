// The drags of the point-by-point and the arc dimension. One jig serves a whole dimension: the command sets
// its mode before each drag. It edits dimensions in memory and adds nothing to the drawing. Points WCS.
#pragma once

#include <memory>
#include <optional>

#include "annotate/dimension/create/pointer_monitor.h"
#include "annotate/dimension/create/preview_sets.h"
#include "annotate/frame/sheets.h"
#include "platform/host/prompts/jig.h"
#include "platform/kernel/services/containers.h"

class CDimContinueDlg;

class TDimensionEdJig : public AcEdJig {
 public:
  enum Mode {
    kSecondPoint = 0,       // direction and length of the first interval
    kDimensionLine = 1,     // place of the dimension line
    kSecondPointAgain = 3,  // after all points were taken back; also a further one
    kFurtherPoint = 4,      // arc dimension
    kArcKind = 5,           // arc length, chord or angle, by where the pointer is
    kFurtherWithTotal = 6,  // the overall dimension follows the pointer
  };

  // The dimension, the dialog (may be null) and the texts are the caller's; keywords may be null.
  TDimensionEdJig(TDbDimension2* dimension, const wchar_t* prompt, const wchar_t* keywords,
                  CDimContinueDlg* dialog);

  int Drag();                                     // result code; a drag that throws is a cancel
  int GetRtStatus(int* keyword = nullptr) const;  // keyword: its number from 1

  void PushLastPoint() { points.Push(lastPoint); }
  TADSGePoint3d GetTopPoint() const { return points.Top(); }
  bool HasSeveralPoints() const { return points.Length() > 1; }
  void UndoLastPoint();
  void RenewWorkingCopy();   // becomes like the dimension
  void CommitWorkingCopy();  // the dimension becomes like it
  void CreateTotalDim();     // only while the overall dimension is wanted
  void PlaceTotalDimLine();  // one line spacing outside the main dimension
  void SetTotalLocation(const TADSGePoint3d& location, double length);
  void SetTotalDirection(double angle, double length);
  void SetNoRubberBand() { noRubberBand_ = true; }
  const TDbDimension2* GetTotalDim() const { return total_.get(); }
  void ForgetTotalCurve() { totalBefore_.reset(); }

  DragStatus sampler() override;
  bool update() override;
  AcDbEntity* entity() const override;

  Mode mode = kSecondPoint;
  const wchar_t* prompt;
  const wchar_t* keywords;
  TDbDimension2* dimension;
  TADSGePoint3d lastPoint;
  TDListStack<TADSGePoint3d> points;  // the first two give the measured line
  double committedLength = 0;         // when the further points with an overall dimension began
  TADSGePoint3d furtherBase;          // rubber band of those points
  ZYGeArc measuredArc;

  // A dimension on paper that follows viewports: it takes the scaled style over the viewport in which it
  // began.
  bool followsViewports = false, usesScaledStyle = false;
  int startViewport = 0;
  AcDbObjectId scaledStyle, plainStyle;

 private:
  bool IsTotalWanted() const;
  DragStatus Acquire(AcGePoint3d& point);
  TADSGePoint3d KeepDirection(const TADSGePoint3d& point) const;
  TADSGePoint3d FootOnMeasuredLine() const;
  void StraightenChord();
  void UpdateSecondPoint();
  void ChooseStyle();
  void UpdateDimensionLine();
  bool UpdateAgain();
  void UpdateFurtherPoint();
  void UpdateArcKind();
  void UpdateTotal();

  CDimContinueDlg* dialog_;
  DragStatus status_ = kNormal;
  std::unique_ptr<TDbDimension2> workingCopy_, total_;
  mutable TMulDimEntity1 preview_;
  bool noRubberBand_ = false;
  struct Total {
    ZYGeCurveSegment line;
    TADSGePoint3d location;
  };
  std::optional<Total> totalBefore_;  // the overall dimension without the further point of this drag
  AcEdInputPointMonitorEx monitor_;
};
