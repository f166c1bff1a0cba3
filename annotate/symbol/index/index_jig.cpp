// Index symbols follow the pointer.
#include "annotate/symbol/index/index_jig.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/leader/fixed_angle.h"
#include "platform/kernel/services/clipping.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"

// Each call of DoIt drags one part of the symbol, chosen by m_nStage: DoIt prepares the starting
// point, GetPoint acquires the pointer, update writes it into the symbol and entity says what is
// drawn meanwhile. Points travel in WCS; for fixed angles and the text line they are turned into
// the UCS, in which the two values here are kept. Further section lines gather in m_otherCutLines
// over several calls and reach the symbol for good with Enter.
TADSGePoint3d g_ptIndexFirstPoint;
double g_dIndexFixedAngle = 0;

// GetCutLineAll gives the first line too, whereas SetCutLine takes the further ones; left in, the
// first would be written back a second time.
void TIndexPointerEdJig::LoadOtherCutLines() {
  m_pIndexPointer->GetCutLineAll(m_otherCutLines);
  if (m_otherCutLines.Length() > 0) m_otherCutLines.Remove(0);
}

void ClearRange(TDbSymbIndexPointer& index) {
  const TADSGePoint3d start = index.GetStartPoint();
  // On a section symbol the sign of this extent is the viewing side, so it is left alone.
  if (index.IsIndexPointer()) index.SetSourceExtent(0);
  index.SetSourceExtentX(0);
  index.SetSourceExtentY(0);
  index.SetCenterPointX(start.x);
  index.SetCenterPointY(start.y);
  index.SetCenterPointZ(start.z);
}

// Its leader starts from the middle.
bool TIndexPointerEdJig::HasRectangle() const {
  return m_pIndexPointer->IsIndexPointer() &&
         m_pIndexPointer->GetPointIndexStyle() >= TDbSymbIndexPointer::kRectangleRange;
}

static TADSGePoint3d RangeMiddle(const TDbSymbIndexPointer& index) {
  return {index.GetCenterPointX(), index.GetCenterPointY(), index.GetCenterPointZ()};
}

// A circle round the start point, or a rectangle from there to the pointer, along the symbol's own axes.
void TIndexPointerEdJig::DragRange() {
  auto& index = *m_pIndexPointer;
  const TADSGePoint3d start = index.GetStartPoint();
  if (HasRectangle()) {
    // Turns the pointer's offset back by the symbol's angle. At 90 degrees an offset of (500,
    // 1000) becomes 1000 along and -500 across; the signs stay, as they tell where the corner
    // lies.
    const double along = index.GetLayoutRotation() + index.GetAngle();
    const AcGeVector3d way = m_ptCurrent - start;
    index.SetSourceExtentX(way.x * std::cos(along) + way.y * std::sin(along));
    index.SetSourceExtentY(way.y * std::cos(along) - way.x * std::sin(along));
    index.SetCenterPointX((start.x + m_ptCurrent.x) / 2);
    index.SetCenterPointY((start.y + m_ptCurrent.y) / 2);
    index.SetCenterPointZ((start.z + m_ptCurrent.z) / 2);
  } else {
    index.SetSourceExtent(2 * start.Distance2d(m_ptCurrent));
  }
  VekExport2::PolyConvert(index.Range(), m_range);
}

int TIndexPointerEdJig::DoIt(int* keyword) {
  const ScopedVariable osmode(L"OSMODE", 0);
  if (m_nStage == kRange) {
    ClearRange(*m_pIndexPointer);
    m_range.reset(false, 0);
    m_range.setPropertiesFrom(m_pIndexPointer);
  }
  if (m_nStage == kRange || m_nStage == kTurnPoint || m_nStage == kViewDirection)
    m_ptCurrent = m_pIndexPointer->GetStartPoint();
  if (m_nStage == kTextPosition) m_ptCurrent = m_pIndexPointer->GetTextBasePoint();
  const int result = TSymbEdJig::DoIt(keyword);
  // update has written a range while the pointer moved, so Enter and Escape must take it out
  // again.
  if (m_nStage == kRange && result != RTNORM) ClearRange(*m_pIndexPointer);
  if (m_nStage == kSectionLines && result == RTNORM) TakeSectionLine();
  if (m_nStage == kSectionLines && result == RTNONE) {
    // Drops the line under the pointer, which update had appended for show but no click took.
    m_pIndexPointer->SetCutLine(m_otherCutLines);
    m_otherCutLines.Free();
  }
  return result;
}

// A click beyond the ends of the leader takes the line shown last: there may be none, or it was taken before.
void TIndexPointerEdJig::TakeSectionLine() {
  const bool isNew =
      std::find(m_otherCutLines.begin(), m_otherCutLines.end(), m_curCutLine) == m_otherCutLines.end();
  if (isNew && m_curCutLine.GetLength() > 0) m_otherCutLines.Append(m_curCutLine);
}

AcEdJig::DragStatus TIndexPointerEdJig::GetPoint(TADSGePoint3d& point) {
  AcGePoint3d acquired = point;
  TADSGePoint3d from = m_pIndexPointer->GetStartPoint();
  if (m_nStage == kTurnPoint && HasRectangle()) from = RangeMiddle(*m_pIndexPointer);
  // An added point comes after the range in the leader, hence it overrides the middle.
  if (m_nStage == kTurnPoint && m_pIndexPointer->HasAddedPoint()) from = m_pIndexPointer->GetAddedPoint();
  const auto status = m_nStage == kTextPosition || m_nStage == kSectionLines ? acquirePoint(acquired)
                                                                             : acquirePoint(acquired, from);
  point = acquired;
  return status;
}

AcDbEntity* TIndexPointerEdJig::entity() const {
  return m_nStage == kRange ? static_cast<AcDbEntity*>(&m_range) : m_pIndexPointer;
}

void TIndexPointerEdJig::UpdateExtensionLine() {
  const bool behind = m_pDlg->StandBehindCircle();
  // The width is divided by the symbol's scale to get a length on paper: 3000 at 1:100 gives 30,
  // unless the base length is greater.
  const double length =
      behind ? std::max(m_pDlg->LongestWidth() / m_pIndexPointer->GetPScale(), g_dIndexPointerBaseLen) : 0;
  m_pIndexPointer->SetExtendLineLen(length);
  m_pIndexPointer->SetDimPos(behind);
}

bool TIndexPointerEdJig::update() {
  if (m_pDlg) UpdateExtensionLine();
  auto& index = *m_pIndexPointer;
  switch (m_nStage) {
    case kRange:
      DragRange();
      break;
    case kTurnPoint:
      if (!m_bFixedAngle || (m_pDlg && m_pDlg->IsSectionKind())) {
        index.SetTurnPoint(m_ptCurrent);
      } else {
        const auto cursor = WcsToUcs(m_ptCurrent);
        // The quadrant is judged from the first point, while the ray runs from where the leader
        // starts. With 45 degrees and the pointer up to the left, the angle becomes 135.
        m_dFixedAngle = AngleInQuadrant(g_dIndexFixedAngle, g_ptIndexFirstPoint, cursor);
        const auto from = HasRectangle() ? RangeMiddle(index) : index.GetStartPoint();
        index.SetTurnPoint(UcsToWcs(PointOnRay(WcsToUcs(from), m_dFixedAngle, cursor)));
      }
      break;
    case kTextPosition:
      index.SetTextBaseLen(WcsToUcs(m_ptCurrent).x - WcsToUcs(index.GetTurnPoint()).x, kDrawn);
      index.FitLineToTexts();
      break;
    case kViewDirection: {
      // The sign will hold the side and the size stays. Without fabs, a pointer resting on one
      // side would flip the sign at each move.
      const double extent = std::fabs(index.GetSourceExtent());
      index.SetSourceExtent(index.GetFirstLine().OnWhichSide(m_ptCurrent) ? -extent : extent);
      break;
    }
    case kExtraTurnPoint:
      index.SetAddedPoint(m_ptCurrent);
      // Both points move together, so the segment between them has no length until the turn point
      // gets its own stage.
      index.SetTurnPoint(m_ptCurrent);
      break;
    case kSectionLines:
      return UpdateSectionLine();
    default:
      break;
  }
  return true;
}

// A further section line lies inside the leader's first segment, where the pointer is.
bool TIndexPointerEdJig::UpdateSectionLine() {
  const auto first = m_pIndexPointer->GetFirstLine();
  const auto isEnd = [&](const TADSGePoint3d& point) {
    return point == first.StartPoint() || point == first.EndPoint();
  };
  const auto start = first.closestPointTo(m_ptCurrent, AcGeContext::gTol);
  if (isEnd(start)) return true;
  const double length = std::fabs(m_pIndexPointer->GetPScale() * g_dSectionBaseLen);
  const TADSGePoint3d end = start + TADSGePoint3d(first.Direction3d() * length);
  // The far end must fit as well: on a segment of 5000, a line of 600 begun at 4600 would reach
  // 5200, is cut to 5000 and refused.
  if (isEnd(first.closestPointTo(end, AcGeContext::gTol))) return true;
  const ZYGeLine line(start, end);
  if (line == m_curCutLine) return false;
  m_curCutLine = line;
  // Appended to a copy: m_otherCutLines grows by clicks alone.
  auto lines = m_otherCutLines;
  lines.Append(line);
  m_pIndexPointer->SetCutLine(lines);
  return true;
}
