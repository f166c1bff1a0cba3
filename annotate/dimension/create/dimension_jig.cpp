// Asks for the point, and tells the command how the drag ended.
#include "annotate/dimension/create/dimension_jig.h"

#include "annotate/dimension/create/dimension_line.h"
#include "platform/kernel/services/options.h"

// Runs the drag shared by the dimension jigs. Drag starts the loop, in which sampler keeps the
// pointer in point_ for update to use, and the final status is then turned into a result code for
// the command.
TDimensionEdJig::TDimensionEdJig(TDbDimension2& dimension, const TADSGePoint3d& pointer,
                                 const wchar_t* prompt, const wchar_t* keywords)
    : dimension_(dimension), point_(pointer), monitor_(acDocManager->curDocument()) {
  setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
  setDispPrompt(L"%s", prompt);
  setKeywordList(keywords);
}

// Keywords are numbered from 1, so what remains below that counts as a normal end.
int TDimensionEdJig::GetRtStatus() const {
  if (status_ == kCancel) return RTCAN;
  if (status_ == kNull) return RTNONE;
  return status_ < 1 ? RTNORM : RTKWORD;
}

int TDimensionEdJig::Drag() {
  try {
    status_ = drag();
  } catch (...) {
    // An exception during the drag counts as a cancel.
    status_ = kCancel;
  }
  return GetRtStatus();
}

AcEdJig::DragStatus TDimensionEdJig::sampler() {
  AcGePoint3d acquired;
  const auto status = Acquire(acquired);
  const TADSGePoint3d point = acquired;
  if (status == kNormal && point.Distance2d(point_) <= VekGeLib::DistanceTolerance) return kNoChange;
  point_ = point;
  return status;
}

bool DimensionLineJig::update() {
  MoveDimLineTo(dimension_, point_);
  return true;
}
