// Names by entity type; some types have two.
#include "annotate/text/tools/find/text_kinds.h"

#include <map>

#include "platform/host/entities/dimensions.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "platform/kernel/entities/symbol/index_pointer.h"

// Finds the user's word for an entity, first by class where one type needs several names, then by
// DXF name in a table. The result is shown with a hit and also decides what is searched:
// PlacesInBlock passes over parts whose name is empty. A new kind of text inside blocks is
// therefore found only once it has a name here.
static CString DimensionName(const AcDbEntity& entity) {
  const std::pair<AcRxClass*, const wchar_t*> names[] = {
      {AcDbDiametricDimension::desc(), L"直径标注"},         {AcDbRadialDimension::desc(), L"半径标注"},
      {AcDbAlignedDimension::desc(), L"对齐标注"},           {AcDbArcDimension::desc(), L"弧长标注"},
      {AcDbRotatedDimension::desc(), L"转角标注"},           {AcDb2LineAngularDimension::desc(), L"角度标注"},
      {AcDb3PointAngularDimension::desc(), L"三点角度标注"}, {AcDbRadialDimensionLarge::desc(), L"折弯标注"},
      {AcDbOrdinateDimension::desc(), L"坐标标注"}};
  // The first match wins, and isKindOf also accepts derived classes. A class derived from another
  // one in the list must stand before it.
  for (const auto& [kind, name] : names)
    if (entity.isKindOf(kind)) return name;
  // A dimension of a class that is not listed still gets a name, so its text inside a block is
  // searched.
  return L"标注";
}

CString TextKindName(const AcDbEntity& entity) {
  // Built once, at the first call. The keys are strings and not pointers, so that the contents are
  // compared; they must be written exactly as DxfName gives them, capitals included.
  static const std::map<std::wstring, const wchar_t*> names = {{L"VEK_TEXT", L"岱衡单行文字"},
                                                               {L"VEK_MTEXT", L"岱衡多行文字"},
                                                               {L"VEK_OPENING", L"门窗"},
                                                               {L"VEK_CORNER_WINDOW", L"转角窗"},
                                                               {L"VEK_DORMER", L"老虎窗"},
                                                               {L"VEK_SHEET", L"岱衡表格"},
                                                               {L"VEK_SPACE", L"房间"},
                                                               {L"VEK_FIREZONE", L"防火分区"},
                                                               {L"VEK_DIMENSION2", L"连续标注"},
                                                               {L"VEK_DIMENSION", L"连续标注"},
                                                               {L"TEXT", L"文字"},
                                                               {L"MTEXT", L"多行文字"},
                                                               {L"VEK_COORD", L"坐标标注"},
                                                               {L"VEK_ELEVATION", L"标高标注"},
                                                               {L"VEK_ARROW", L"箭头引注"},
                                                               {L"VEK_MULTILEADER", L"引出标注"},
                                                               {L"VEK_COMPOSING", L"做法标注"},
                                                               {L"VEK_DRAWINGINDEX", L"索引图名"},
                                                               {L"VEK_SYMB_SECTION", L"剖切符号"},
                                                               {L"VEK_DRAWINGNAME", L"图名标注"},
                                                               {L"VEK_AXIS_LABEL", L"轴网标注"},
                                                               {L"VEK_MODI", L"云线"},
                                                               {L"VEK_TDBINSIGHT", L"内视符号"},
                                                               {L"ATTRIB", L"块属性值"},
                                                               {L"VEK_NORTHTHUMB", L"指北针"},
                                                               {L"VEK_STRUPLAINNUMBER", L"平法编号"},
                                                               {L"VEK_STRUSYMBFOCUS", L"集中标注"},
                                                               {L"VEK_STRUSYMBINSITU", L"原位标注"},
                                                               {L"VEK_REIN_INDEX_DIM", L"板钢筋标注"},
                                                               {L"VEK_STRUBARBASE", L"条基"},
                                                               {L"VEK_STRUSELFBASE", L"独基"}};
  // These two classes choose between two names by the state of the entity, which a table by type
  // cannot do, so they are asked before it.
  if (const auto* radius = TDbRadiusDim::cast(&entity))
    return radius->IsDiameter() ? L"直径标注" : L"半径标注";
  if (const auto* index = TDbSymbIndexPointer::cast(&entity))
    return index->IsIndexPointer() ? L"指向索引" : L"剖切索引";
  // Several classes of host dimensions share the DXF name DIMENSION, which is not in the table.
  // Without this line they would get no name and be left out inside blocks.
  if (entity.isKindOf(AcDbDimension::desc())) return DimensionName(entity);
  const auto name = names.find(CString(entity.DxfName()).Std());
  // MTEXT gives its name, while LINE is not in the table and gives the empty string.
  return name == names.end() ? CString() : CString(name->second);
}
