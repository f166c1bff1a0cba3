// Section symbols follow the pointer.
#include "annotate/symbol/section/section_jig.h"

#include <optional>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "platform/kernel/services/guards.h"

// Runs one step of placing a section symbol, with m_nStage saying which. The second point and the
// side of the view are dragged on section_ itself. A further point is dragged on preview_, copied
// from section_ before the step and copied back only when a point was given, so a cancelled step
// leaves the symbol as it was. The path must hold its first node before the first step.
int TSectionEdJig::DoIt(int* keyword) {
  constexpr int every = 16383;
  const ScopedVariable snaps(L"OSMODE", shape_ == kFreeSection ? every : 0);
  const bool isFurther = m_nStage == kFurtherPoints;
  if (isFurther) {
    // Steps alternate, beginning with a jog: 0 becomes 1 for the first further point, then 0 for
    // the end of its run. It flips before the drag, so after a cancel it still tells what was
    // being placed.
    turnFlag_ = 1 - turnFlag_;
    CopyObjectFields(section_, &preview_);
  }
  m_ptCurrent = *section_->GetPoly2D().Last();
  const int result = TSymbEdJig::DoIt(keyword);
  if (isFurther && result == RTNORM) CopyObjectFields(&preview_, section_);
  return result;
}

AcEdJig::DragStatus TSectionEdJig::GetPoint(TADSGePoint3d& point) {
  AcGePoint3d acquired = point;
  const auto& path = section_->GetPoly2D();
  // In the second stage the last node is the one that follows the pointer, so the drag must start
  // from the first.
  const auto status = acquirePoint(acquired, m_nStage == kSecondPoint ? *path.First() : *path.Last());
  point = acquired;
  return status;
}

AcDbEntity* TSectionEdJig::entity() const {
  return m_nStage == kFurtherPoints ? &preview_ : section_;
}

// The texts from that end on, and both drawing numbers.
static void ResetPlaces(TDbSymbSection& section, int firstText) {
  for (int end = 0; end < 2; end++) {
    if (end >= firstText) section.SetTextLocation(end, section.GetDefaultTextLocation(end));
    section.SetIndexLocation(end, section.GetDefaultIndexLocation(end));
  }
}

bool TSectionEdJig::update() {
  if (dialog_) {
    dialog_->WriteTo(*section_);
    // Both get the values: preview_ is what the user sees, and section_ is what remains if this
    // step is cancelled.
    if (m_nStage == kFurtherPoints) dialog_->WriteTo(preview_);
  }
  if (m_nStage == kSecondPoint) UpdateSecondPoint();
  if (m_nStage == kFurtherPoints) UpdateFurtherPoint();
  return m_nStage != kViewSide || UpdateViewSide();
}

void TSectionEdJig::UpdateSecondPoint() {
  // The first update adds the second node; later ones only move it.
  auto path = section_->GetPoly2D();
  while (path.Length() < 2) path.AppendNode(m_ptCurrent);
  path[1] = m_ptCurrent;
  section_->SetPoly2D(path);
  const double view = acutAngle(path[0], m_ptCurrent) - M_PI / 2;
  section_->SetViewDirection(view);
  if (shape_ == kFreeSection) {
    section_->SetNonPerpendicularitySection(1);
    section_->SetViewDirection2(view);
  }
  ResetPlaces(*section_, 0);
}

void TSectionEdJig::LookToPointer(TDbSymbSection& section, const ZYGeLine& decides, const ZYGeLine& first,
                                  const ZYGeLine& last) {
  // Side 0 turns the view a quarter counterclockwise from the line, the other side a quarter
  // clockwise.
  const double turn = decides.OnWhichSide(m_ptCurrent) == 0 ? M_PI / 2 : -M_PI / 2;
  section.SetViewDirection(NormalizeAngle(first.Direction() + turn));
  if (shape_ != kFreeSection) return;
  section.SetNonPerpendicularitySection(1);
  section.SetViewDirection2(NormalizeAngle(last.Direction() + turn));
}

// The runs of a stepped cut lie along its first segment; jogs lead squarely from one to the next.
void TSectionEdJig::UpdateFurtherPoint() {
  auto path = section_->GetPoly2D();
  const TADSGePoint3d last = *path.Last();
  // run passes through the last node parallel to the first segment, and onRun is the foot of the
  // pointer on it. After (0,0), (1000,0) a pointer at (2000,-500) has its foot at (2000,0), so the
  // jog adds (1000,-500) and the run continues to (2000,-500). In the next step a pointer at
  // (3000,-900) only moves that end to (3000,-500).
  const ZYGeLine first(path[0], path[1]), run(last, last + (path[1] - path[0]));
  TADSGePoint3d onRun;
  m_ptCurrent.Project(run, onRun);
  if (shape_ == kFreeSection) {
    path.AppendNode(m_ptCurrent);
    LookToPointer(preview_, first, first, ZYGeLine(last, m_ptCurrent));
  } else {
    if (turnFlag_) {
      path.AppendNode(last + (m_ptCurrent - onRun));
      path.AppendNode(m_ptCurrent);
    } else {
      path[path.Length() - 1] = onRun;
    }
    LookToPointer(preview_, run, run, run);
  }
  preview_.SetPoly2D(path);
  ResetPlaces(preview_, turnFlag_ ? 0 : 1);
}

bool TSectionEdJig::UpdateViewSide() {
  const auto& path = section_->GetPoly2D();
  const int n = path.Length();
  // Without a segment there is no line to look from, so the update fails.
  if (n < 2) return false;
  const ZYGeLine first(path[0], path[1]), last(path[n - 2], path[n - 1]);
  LookToPointer(*section_, last, shape_ == kFreeSection ? first : last, last);
  ResetPlaces(*section_, 0);
  return true;
}
