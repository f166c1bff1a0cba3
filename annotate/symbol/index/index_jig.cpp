// Index symbols follow the pointer.
#include "annotate/symbol/index/index_jig.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/leader/fixed_angle.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"

TADSGePoint3d g_ptIndexFirstPoint;
double g_dIndexFixedAngle = 0;

void TIndexPointerEdJig::LoadOtherCutLines() {
  m_pIndexPointer->GetCutLineAll(m_otherCutLines);
  if (m_otherCutLines.Length() > 0) m_otherCutLines.Remove(0);
}

int TIndexPointerEdJig::DoIt(int* keyword) {
  const TPushAcadVar<int, 0> osmode(L"OSMODE");
  if (m_nStage == kRange) {
    m_rangeCircle.setPropertiesFrom(m_pIndexPointer);
    m_rangeCircle.setRadius(std::fabs(m_pIndexPointer->GetSourceExtent()) / 2);
    m_rangeCircle.setCenter(m_pIndexPointer->GetStartPoint());
  }
  if (m_nStage == kRange || m_nStage == kTurnPoint || m_nStage == kViewDirection)
    m_ptCurrent = m_pIndexPointer->GetStartPoint();
  if (m_nStage == kTextPosition) m_ptCurrent = m_pIndexPointer->GetTextBasePoint();
  const int result = TSymbEdJig::DoIt(keyword);
  if (m_nStage == kRange && result == RTNORM) m_pIndexPointer->SetSourceExtent(2 * m_rangeCircle.radius());
  if (m_nStage == kSectionLines && result == RTNORM) TakeSectionLine();
  if (m_nStage == kSectionLines && result == RTNONE) {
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
  const bool fromAdded = m_nStage == kTurnPoint && m_pIndexPointer->HasAddedPoint();
  const auto status = m_nStage == kTextPosition || m_nStage == kSectionLines
                          ? acquirePoint(acquired)
                          : acquirePoint(acquired, fromAdded ? m_pIndexPointer->GetAddedPoint()
                                                             : m_pIndexPointer->GetStartPoint());
  point = acquired;
  return status;
}

AcDbEntity* TIndexPointerEdJig::entity() const {
  return m_nStage == kRange ? static_cast<AcDbEntity*>(&m_rangeCircle) : m_pIndexPointer;
}

void TIndexPointerEdJig::UpdateExtensionLine() {
  const bool behind = m_pDlg->StandBehindCircle();
  const double length =
      behind ? std::max(m_pDlg->LongestWidth() / m_pIndexPointer->GetPScale(), g_dIndexPointerBaseLen) : 0;
  m_pIndexPointer->SetExtendLineLen(length, true);
  m_pIndexPointer->SetDimPos(behind);
}

bool TIndexPointerEdJig::update() {
  if (m_pDlg) UpdateExtensionLine();
  auto& index = *m_pIndexPointer;
  switch (m_nStage) {
    case kRange:
      m_rangeCircle.setRadius(m_ptCurrent.Distance2d(index.GetStartPoint()));
      break;
    case kTurnPoint:
      if (!m_bFixedAngle || (m_pDlg && m_pDlg->IsSectionKind())) {
        index.SetTurnPoint(m_ptCurrent);
      } else {
        const auto cursor = WcsToUcs(m_ptCurrent);
        m_dFixedAngle = AngleInQuadrant(g_dIndexFixedAngle, g_ptIndexFirstPoint, cursor);
        index.SetTurnPoint(UcsToWcs(PointOnRay(WcsToUcs(index.GetStartPoint()), m_dFixedAngle, cursor)));
      }
      break;
    case kTextPosition:
      index.SetTextBaseLen(WcsToUcs(m_ptCurrent).x - WcsToUcs(index.GetTurnPoint()).x, 0);
      break;
    case kViewDirection: {
      const double extent = std::fabs(index.GetSourceExtent());
      index.SetSourceExtent(index.GetFirstLine().OnWhichSide(m_ptCurrent) ? -extent : extent);
      break;
    }
    case kExtraTurnPoint:
      index.SetAddedPoint(m_ptCurrent);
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
  if (isEnd(first.closestPointTo(end, AcGeContext::gTol))) return true;
  const ZYGeLine line(start, end);
  if (line == m_curCutLine) return false;
  m_curCutLine = line;
  auto lines = m_otherCutLines;
  lines.Append(line);
  m_pIndexPointer->SetCutLine(lines);
  return true;
}
