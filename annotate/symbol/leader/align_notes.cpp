// TSymbAlign: leader notes and indexes end on one vertical; their leaders stay.
#include <cmath>
#include <optional>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/copies_jig.h"
#include "annotate/frame/selection.h"
#include "annotate/symbol/leader/commands.h"
#include "platform/kernel/entities/symbol/index_pointer.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/services/options.h"

using TSymbAlignEdJig = CopiesJig;

namespace {

// How far a line must run from a point, along the symbol's own axis, to meet the vertical through another.
std::optional<double> LengthTo(const TADSGePoint3d& vertical, const TADSGePoint3d& from,
                               const TDbSymbWithText& symbol) {
  const double slope = std::cos(WcsAngleToUcs(symbol.GetLayoutRotation()));
  if (std::fabs(slope) <= VekGeLib::_angSnap) return std::nullopt;
  return (WcsToUcs(vertical).x - WcsToUcs(from).x) / slope;
}

void AlignToPoint(AcDbEntity& symbol, const TADSGePoint3d& point) {
  if (auto* const note = TDbSymbMultiLeader::cast(&symbol)) {
    if (const auto length = LengthTo(point, note->GetLeaderPoint(), *note))
      note->SetTextBaseLen(*length, kDrawn);
  } else if (auto* const index = TDbSymbIndexPointer::cast(&symbol)) {
    // The circle ends there; it must have room before it.
    const auto length = LengthTo(point, index->GetTurnPoint(), *index);
    const double circle = 2 * index->GetRadius(kDrawn);
    if (length && std::fabs(*length) > circle)
      index->SetTextBaseLen(*length - std::copysign(circle, *length), kDrawn);
  }
}

// From the text back to the leader, UCS; none for other entities.
std::optional<AcGeVector3d> DirectionOf(AcDbObjectId symbol) {
  const auto unit = [](const TADSGePoint3d& from, const TADSGePoint3d& to) {
    return AcGeVector3d(WcsToUcs(to) - WcsToUcs(from)).normal();
  };
  if (const ObjectGuard<TDbSymbMultiLeader> note(symbol, AcDb::kForRead); note)
    return unit(note->GetTextBasePoint(), note->GetLeaderPoint());
  if (const ObjectGuard<TDbSymbIndexPointer> index(symbol, AcDb::kForRead); index)
    return unit(index->GetTextBasePoint(), index->GetTurnPoint());
  return std::nullopt;
}

// Those that mirror each other about the horizontal count, too.
bool AllRunAlike(const TPickEntSet& symbols) {
  std::optional<AcGeVector3d> before;
  for (const TEntitySet symbol : symbols) {
    const auto direction = DirectionOf(symbol.Id());
    if (!direction) continue;
    if (before && !RunAlike(*direction, *before) && !RunAlike(*direction, {before->x, -before->y, 0}))
      return false;
    before = direction;
  }
  return true;
}

}  // namespace

void TSymbAlign() {
  DocGetPickFirst().Free();
  TPickEntSet symbols;
  for (;;) {
    const int answer = SelectLoopWithCount(
        L"\n请选择需要对齐的引出标注或索引符号<退出>：", L"\n请选择需要对齐的引出标注或索引符号:",
        TRBList(RTDXF0, L"VEK_INDEXPOINTER,VEK_MULTILEADER"), symbols, nullptr, nullptr, 1);
    symbols.Unhighlight();
    if (answer != RTNORM) return;
    if (AllRunAlike(symbols)) break;
    acutPrintf(L"\n所选引出标注或索引符号的引出方向不一致，请重新选择！");
    symbols.Free();
  }
  TADSGePoint3d point;
  {
    TSymbAlignEdJig jig(symbols, AlignToPoint);
    jig.SetPrompt(L"\n请点取对齐位置<退出>:");
    jig.setUserInputControls(AcEdJig::kAccept3dCoordinates | AcEdJig::kNoNegativeResponseAccepted |
                             AcEdJig::kNullResponseAccepted);
    if (jig.DoIt() != RTNORM) return;
    point = jig.GetPickPoint();
  }
  for (const TEntitySet symbol : symbols)
    if (const ObjectGuard<AcDbEntity> entity(symbol.Id(), AcDb::kForWrite); entity)
      AlignToPoint(*entity, point);
}
