// TAxisDote: dash-dotted axes become continuous, others dash-dotted. It works on the axis layers and on their
// copies that came with external references.
#include <vector>

#include "annotate/axis/lines/commands.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"

namespace {

// Empty, and said so: there is none.
std::vector<CString> AxisLayerNames() {
  const CString path = VekGeLib::g_strSysPath + L"layerdef.dat";
  if (_waccess(path, 4) != 0) {
    acutPrintf(L"\n打开文件 \"%s\" 失败!", ShownPath(path));
    return {};
  }
  TDPtrList<CString> names(1);
  if (GetSpecialLayersName(L"轴线", names) == 0) acutPrintf(L"\n获取轴线图层名称失败!");
  // Layers are initialised here only when two or more names came back; a single name is returned
  // as it is.
  if (IsSpecialtyVer() && names.Length() > 1)
    for (const CString& name : names) InitLayer(name, 1);
  return {names.begin(), names.end()};
}

}  // namespace

void TAxisDote() {
  const auto axisLayers = AxisLayerNames();
  if (axisLayers.empty()) return;
  // Both linetypes are resolved before the loop, so a failure of either one leaves every layer as
  // it was.
  const auto dashDotted = VekExport::InitLineType(L"DOTE"),
             continuous = VekExport::InitLineType(L"CONTINUOUS");
  if (!dashDotted.isValid() || !continuous.isValid()) {
    acutPrintf(L"\n创建线型失败! 请确认%s中包含指定线型!", g_strLinName);
    return;
  }
  bool isFound = false;
  for (const CString& name : TSymbolStringList(L"LAYER")) {
    const bool isAxisLayer = std::any_of(axisLayers.begin(), axisLayers.end(), [&](const CString& axes) {
      return OwnName(name).CompareNoCase(axes) == 0;
    });
    if (!isAxisLayer) continue;
    // Set before the layer is opened: one that exists but cannot be opened is skipped without the
    // message at the end.
    isFound = true;
    const ObjectGuard<AcDbLayerTableRecord> layer(VekExport::GetLayerIdFromString(name), AcDb::kForWrite);
    if (!layer) continue;
    const ObjectGuard<AcDbLinetypeTableRecord> linetype(layer->linetypeObjectId(), AcDb::kForRead);
    // A linetype that cannot be opened counts as not dash-dotted. Find accepts DOTE anywhere in
    // the name, so a name with a prefix matches as well.
    const bool isDashDotted = linetype && linetype->Name().Find(L"DOTE") >= 0;
    // Layers switch one by one, by their own state: of two axis layers, one on DOTE and one
    // continuous, the two swap.
    layer->setLinetypeObjectId(isDashDotted ? continuous : dashDotted);
  }
  if (!isFound) acutPrintf(L"\n请确认轴线层与当前图层标准一致!");
}
