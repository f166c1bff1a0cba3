// The command table: one line a command, grouped by the folder that holds its handler.
#include "annotate/module/commands.h"

#include "annotate/axis/dims/commands.h"
#include "annotate/axis/grid/commands.h"
#include "annotate/axis/labels/commands.h"
#include "annotate/axis/lines/commands.h"
#include "annotate/cabinets/commands.h"
#include "annotate/dimension/building/holes/commands.h"
#include "annotate/dimension/building/openings/commands.h"
#include "annotate/dimension/building/stairs/commands.h"
#include "annotate/dimension/building/walls/commands.h"
#include "annotate/dimension/create/commands.h"
#include "annotate/dimension/crossed/commands.h"
#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/radius/commands.h"
#include "annotate/pack/commands.h"
#include "annotate/review/commands.h"
#include "annotate/statistics/commands.h"
#include "annotate/symbol/area/commands.h"
#include "annotate/symbol/coordinates/commands.h"
#include "annotate/symbol/elevation/commands.h"
#include "annotate/symbol/index/commands.h"
#include "annotate/symbol/leader/commands.h"
#include "annotate/symbol/marks/commands.h"
#include "annotate/symbol/road/commands.h"
#include "annotate/symbol/section/commands.h"
#include "annotate/table/commands.h"
#include "annotate/text/entry/commands.h"
#include "annotate/text/tools/commands.h"
#include "annotate/wordlib/commands.h"
#include "platform/host/editor/commands.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/symbol/arrow.h"
#include "platform/kernel/entities/symbol/break_lines.h"
#include "platform/kernel/entities/symbol/composing.h"
#include "platform/kernel/entities/symbol/drawing_index.h"
#include "platform/kernel/entities/symbol/drawing_name.h"
#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/entities/symbol/in_sight.h"
#include "platform/kernel/entities/symbol/index_pointer.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/kernel/entities/symbol/section.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/scale.h"

// Flags: 0 without a selection made beforehand, 2 may take it, 6 and shows it again afterwards.
static const STArxCommandTable commandTable[] = {
    // module
    {L"TAxisline", TAxisline, 2},
    // dimension
    {L"TDimMP", TDimMP, 2},
    {L"TDimArc", TDimArc, 0},
    {L"TDimAng", TDimAng, 0},
    {L"TDimRad", TDimRad, 2},
    {L"TDimDia", TDimDia, 2},
    {L"TQuickDim", TQuickDim, 2},
    {L"TBlockdim", TBlockdim, 2},
    {L"TArcRadDim", TArcRadDim, 2},
    {L"TWheelchairDaim", TWheelchairDaim, 2},
    {L"TDimTP", TDimTP, 2},
    {L"TDimTwoPoint", TDimTwoPoint, 2},
    {L"TDimTPold", TDimTPold, 2},
    {L"TOuterDim", TOuterDim, 2},
    {L"TParallelDim", TParallelDim, 2},
    {L"TRoadWideDim", TRoadWideDim, 2},
    {L"TDoubleLineDim", TDoubleLineDim, 2},
    {L"TDim3New", TDim3New, 2},
    {L"TDim3", TDim3, 2},
    {L"TDimWall", TDimWall, 2},
    {L"TCaveSize", TCaveSize, 2},
    {L"THoleDim", THoleDim, 2},
    {L"TFreedomDim", TFreedomDim, 2},
    {L"TDimIndoor", TDimIndoor, 0},
    {L"TDIMINDOORJIG", TDIMINDOORJIG, 2},
    {L"TBreakDim", TBreakDim, 2},
    {L"TDimDivide", TDimDivide, 2},
    {L"TMergeMoveDim", TMergeMoveDim, 2},
    {L"TMergeDim", TMergeDim, 2},
    {L"TConbineDim", TConbineDim, 2},
    {L"TAverageDim", TAverageDim, 2},
    {L"TDivideDim", TDivideDim, 2},
    {L"TDimTrimExt", TDimTrimExt, 2},
    {L"TDimDel", TDimDel, 2},
    {L"TDimBreak", TDimBreak, 2},
    {L"TConvDim", TConvDim, 2},
    {L"TResetDimP", TResetDimP, 2},
    {L"TResetDimT", TResetDimT, 2},
    {L"DEzDimText", DEzDimText, 2},
    {L"TDimTxtMir", TDimTxtMir, 2},
    {L"TDimTog", TDimTog, 2},
    {L"TDimAdjust", TDimAdjust, 2},
    {L"TCheckDim", TCheckDim, 2},
    {L"TArrangeDimLen", TArrangeDimLen, 2},
    {L"TArrangeDimPos", TArrangeDimPos, 2},
    {L"TArrangeDim", TArrangeDim, 2},
    {L"TDimIsometry", TDimIsometry, 2},
    {L"TDimStair", TDimStair, 0},
    // axis
    {L"TAxisGrid", TAxisGridCmd, 0},
    {L"TAxisDim", TAxisDim, 2},
    {L"TAxisAng", TAxisAng, 2},
    {L"TAxisDim2p", TAxisDim2p, 2},
    {L"TAxisDimp", TAxisDimp, 2},
    {L"TAddLabel", TAddLabel, 2},
    {L"TReAxisNo", TReAxisNo, 2},
    {L"TAxisNo", TAxisNo, 2},
    {L"DEzAxisNo", DEzAxisNo, 2},
    {L"TShowLabel", TShowLabel, 2},
    {L"TLabelMerge", TLabelMerge, 2},
    {L"TMutiLabel", TMutiLabel, 2},
    {L"TDriftLabel", TDriftLabel, 2},
    {L"TSingleAxis", TSingleAxis, 2},
    {L"TClipAxis", TClipAxis, 2},
    {L"TRectClipAxis", TRectClipAxis, 2},
    {L"TMergeAxis", TMergeAxis, 0},
    {L"TWall2Axis", TWall2Axis, 2},
    {L"TAxisDote", TAxisDote, 2},
    {L"TInsAxis", TInsAxis, 0},
    {L"TDelAxis", TDelAxis, 2},
    {L"TDelLabel", TDelLabel, 2},
    // text
    {L"TText", TText, 2},
    {L"TTextNew", TTextNew, 2},
    {L"TMText", TMText, 2},
    {L"TMTextNew", TMTextNew, 2},
    {L"TStyleEx", TStyleEx, 2},
    {L"TEqualTextHeight", TEqualTextHeight, 2},
    {L"TPassText", TPassText, 0},
    {L"TTextAtrExc", TTextAtrExc, 2},
    {L"TTextAddFrame", TTextAddFrame, 2},
    {L"TTextraText", TTextraText, 2},
    {L"TTextConv", TTextConv, 2},
    {L"TTextAdjust", TTextAdjust, 2},
    {L"TTextAdjTog", TTextAdjTog, 2},
    {L"TTextMask", TTextMask, 2},
    {L"TRepText", TRepText, 2},
    {L"TRepFind", TRepFind, 2},
    {L"TRepFindModel", TRepFindModel, 6 | noUndoStep},  // a press of a button is one
    {L"TUTextMask", TUTextMask, 2},
    {L"TTextChangeAlign", TTextChangeAlign, 2},
    {L"TTextCut", TTextCut, 2},
    {L"TTextMerge", TTextMerge, 0},
    {L"TTextExchange", TTextExchange, 2},
    {L"TBIG5_GB", TBIG5_GB, 0},
    // wordlib
    {L"TWordLib", TWordLib, 0},
    {L"TWriteIns", TWriteIns, 0},
    // symbol
    {L"TLeader", TLeader, 2},
    {L"TLeaderNew", TLeaderNew, 2},
    {L"TAddLeaderPt", TAddLeaderPt, 2},
    {L"TDelLeaderPt", TDelLeaderPt, 2},
    {L"TArrow", TArrow, 0},
    {L"TArrowNew", TArrowNew, 0},
    {L"TComposing", TComposing, 2},
    {L"TComposingNew", TComposingNew, 2},
    {L"TSectIndex", TSectIndex, 0},
    {L"TSectIndexNew", TSectIndexNew, 0},
    {L"TPointIndex", TPointIndex, 0},
    {L"TPointIndexNew", TPointIndexNew, 0},
    {L"TIndexDim", TIndexDim, 2},
    {L"TDrawingName", TDrawingName, 2},
    {L"TDrawingNameEx", TDrawingNameEx, 2},
    {L"TNorthThumb", TNorthThumb, 2},
    {L"TSymmetry", TSymmetry, 2},
    {L"TRupture", TRupture, 2},
    {L"TSymbCut", TSymbCut, 2},
    {L"TInsight", TInsight, 2},
    {L"TSection", TSection, 2},
    {L"TSection1", TSection1, 2},
    {L"TIndexPtr", TIndexPtr, 2},
    {L"TElev", TElev, 0},
    {L"TMElev", TMElev, 0},
    {L"TZElev", TZElev, 0},
    {L"TChangeValElev", TChangeValElev, 2},
    {L"TArrangeElev", TArrangeElev, 2},
    {L"TSymbAlign", TSymbAlign, 2},
    {L"TCheckElev", TCheckElev, 2},
    {L"TCoord", TCoord, 0},
    {L"TCheckCoord", TCheckCoord, 0},
    {L"TCoordSheet", TCoordSheet, 0},
    {L"TDimArea", TDimArea, 2},
    {L"TRoadElev", TRoadElev, 0},
    {L"TRoadGrade", TRoadGrade, 0},
    // review
    {L"TRevCloud", TRevCloud, 0},
    {L"TCloudLineAdd", TCloudLineAdd, 2},
    {L"TCloudLineDel", TCloudLineDel, 0},
    {L"TDrawAnnot", TDrawAnnot, 0},
    {L"TAnnotationSet", TAnnotationSet, 0},
    {L"TAnnotSetting", TAnnotSetting, 0},
    {L"TSetCheckModi", TSetCheckModi, 2},
    {L"TSHAnnot", TSHAnnot, 0},
    {L"TCloudLineSH", TCloudLineSH, 0},
    {L"TAnnotateSH", TAnnotateSH, 0},
    {L"TSearchAnnot", TSearchAnnot, 0},
    {L"TAnnotationSearch", TAnnotationSearch, 0},
    {L"TOutputAnno", TOutputAnno, 0},
    {L"TOutputAnnoEx", TOutputAnnoEx, 0},
    // statistics
    {L"TStatOp", TStatOp, 0},
    {L"TPrjOp", TPrjOp, 0},
    {L"TStaticHole", TStaticHole, 0},
    {L"TStatVolume", TStatVolume, 0},
    {L"TPrjVolume", TPrjVolume, 0},
    {L"TWDTabStyle", TWDTabStyle, 0},
    {L"sjtj", sjtj, 6},
    // cabinets
    {L"TArrangeCabinets", TArrangeCabinets, 2},
    // pack
    {L"TDwgPack", TDwgPack, 2},
    // table
    {L"TNewSheet", TNewSheet, 2},
    {L"TSplitSheet", TSplitSheet, 2},
    {L"TMergeSheet", TMergeSheet, 0},
    {L"TSheetEdit", TSheetEdit, 2},
    {L"Sheet2Excel", Sheet2Excel, 2},
    {L"Sheet2WPS", Sheet2WPS, 2},
    {L"Sheet2Word", Sheet2Word, 2},
    {L"Excel2Sheet", Excel2Sheet, 2},
    {L"WPS2Sheet", WPS2Sheet, 2},
    {L"Word2Sheet", Word2Sheet, 2},
    {L"TDbf2Sheet", TDbf2Sheet, 2},
    {L"TRowEdit", TRowEdit, 2},
    {L"TColEdit", TColEdit, 2},
    {L"TSheetDelRow", TSheetDelRow, 2},
    {L"TSheetInsertRow", TSheetInsertRow, 2},
    {L"TCellEdit", TCellEdit, 2},
    {L"TInputSheet", TInputSheet, 2},
    {L"TCopyCell", TCopyCell, 2},
    {L"TCellInsertBlock", TCellInsertBlock, 2},
    {L"TSplitCell", TSplitCell, 0},
    {L"TCellMerge", TCellMerge, 2},
    {L"TDelMerge", TDelMerge, 2},
    {L"TCopyAndPlus", TCopyAndPlus, 2},
    {L"TClearCells", TClearCells, 0},
    {L"TSumCellDigit", TSumCellDigit, 0},
    {L"TTotalCellDigit", TTotalCellDigit, 2},
};

static const STArxCommandTable demandLoadTable[] = {
    {L"TInsAAxis", TAxisline, 0},
};

// Lengths on paper are those of the entity that is edited, whatever scale is in force.
template <class Entity, int (*Edit)(AcDbObjectId)>
static constexpr EditHook Edits(int order) {
  constexpr auto atItsScale = [](AcDbObjectId id) {
    const auto* const entity = Entity::cast(LiveObject(id));
    const ScopedPScale scale(entity ? entity->GetPScale() : DocGetPScale());
    return Edit(id);
  };
  return {Entity::SetEditMethod, atItsScale, order};
}

static const EditHook editHooks[] = {
    Edits<TDbSheet, EditSheet>(1),
    Edits<TDbSymbSection, EditSymbSection>(5),
    Edits<TDbInSight, EditInSight>(7),
    Edits<TDbSymbMultiLeader, EditSymbMultiLeader>(4),
    Edits<TDbSymbArrow, EditSymbArrow>(10),
    Edits<TDbSymbComposing, EditSymbComposing>(11),
    Edits<TDbSymbDrawingIndex, EditSymbDrawingIndex>(12),
    Edits<TDbSymbIndexPointer, EditSymbIndexPointer>(9),
    Edits<TDbSymbElevation, EditSymbElevation>(13),
    Edits<TDbDrawingName, EditDrawingName>(14),
    Edits<TDbAxisLabelSet, EditAxisLabelSet>(8),
    Edits<TDbSymbModi, EditSymbModi>(6),
    Edits<TDbText, EditText>(2),
    Edits<TDbMText, EditMText>(3),
    Edits<TDbDimension2, EditDimension2>(15),
    Edits<TDbSymbCut, EditSymbCut>(16),
};

std::span<const STArxCommandTable> CommandTable() {
  return commandTable;
}
std::span<const STArxCommandTable> DemandLoadTable() {
  return demandLoadTable;
}
std::span<const EditHook> EditHooks() {
  return editHooks;
}

void TAxisline() {}
