// The drags of the point-by-point and the arc dimension. One jig serves a whole dimension: the command sets
// its mode before each drag. It edits dimensions in memory and adds nothing to the drawing. Points WCS.
#pragma once

#include <memory>

#include "annotate/dimension/create/preview_sets.h"
#include "annotate/dimension/create/viewport_scale.h"
#include "platform/host/documents.h"
#include "platform/host/jig.h"
#include "platform/kernel/services/containers.h"

class CDimContinueDlg;

// Hears of every pointer move in a drawing as long as it is attached.
class AcEdInputPointMonitorEx : public AcEdInputPointMonitor {
 public:
  explicit AcEdInputPointMonitorEx(AcApDocument* document) { Attach(document); }
  ~AcEdInputPointMonitorEx() override { Detach(); }
  void Attach(AcApDocument* document);  // leaves the former one
  void Detach();
  bool IsAttached() const { return document_ != nullptr; }
  AcApDocument* GetDocument() const { return document_; }
  const TADSGePoint3d& RawPoint() const { return rawPoint_; }
  Acad::ErrorStatus monitorInputPoint(const AcEdInputPoint& input,
                                      AcEdInputPointMonitorResult& output) override;

 private:
  AcApDocument* document_ = nullptr;
  TADSGePoint3d rawPoint_;
};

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
  void ForgetTotalCurve() { totalCached_ = false; }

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
  TPickEntSet viewports;
  AcDbObjectId scaledStyle, plainStyle;

 private:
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
  bool totalCached_ = false, noRubberBand_ = false;
  ZYGeCurveSegment totalCurve_;
  TADSGePoint3d totalLocation_;
  AcEdInputPointMonitorEx monitor_;
};
