// TDrawingName and TDrawingNameEx: the titles under views, placed one after the other with the dialog beside
// them.
#include "annotate/frame/config_mode.h"
#include "annotate/frame/region.h"
#include "annotate/frame/system_variables.h"
#include "annotate/statistics/info_window.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/marks/commands.h"
#include "annotate/symbol/marks/drawing_name_dialog.h"
#include "annotate/symbol/place_jig.h"
#include "annotate/symbol/placing.h"
#include "annotate/symbol/title_scale.h"
#include "platform/kernel/services/options.h"

namespace {

class NamePlacing : SymbolPlacing<CDrawingNameDlg, TDbDrawingName> {
 public:
  // withRegions: each name belongs to a part of the plan.
  void Run(bool withRegions) {
    for (const int kind : {kTextDrawingName, kTextDrawingScale})
      if (InitTextStyle(kind).isNull()) return;
    const DwgConfigModeScope mode(1);
    if (!Begin(1024)) return;
    if (!withRegions) symbol_.SetTextColor(g_nSymbTextColor);
    do {
      if (withRegions) AskForRegion();
      if (!IsOpen()) return;
      WriteDialog(symbol_);
      PlaceJig<TDbDrawingName> jig(&symbol_, &TDbDrawingName::SetPosition);
      if (Drag(jig, L"\n请点取插入位置<退出>:") != RTNORM) return;
      symbol_.SetScaleText(ScaleThere(symbol_.GetScaleText(), symbol_.GetPosition()));
      AddCopy();
      dialog_.SaveHistory();
    } while (dialog_.IsContinuous());
  }

 private:
  // The name has none when the user gives none.
  void AskForRegion() {
    dialog_.m_nCmdWaiting = 0;  // these prompts do not listen to the dialog
    ZYGePoly2D region;
    AcGePoint3dArray corners;
    if (GetPolygonByPoints(region) == RTNORM)
      for (const TADSGePoint3d& corner : region) corners.push_back(UcsToWcs(corner));
    symbol_.SetRegionPoly(corners);
    dialog_.m_nCmdWaiting = 1;
  }
};

}  // namespace

void TDrawingName() {
  NamePlacing().Run(false);
}
void TDrawingNameEx() {
  NamePlacing().Run(true);
}

// The walls and openings of the part that a name stands for.
static bool ShowRegion(AcDbObjectId id) {
  ZYGePoly2D region;
  const ObjectGuard<TDbDrawingName> name(id, AcDb::kForRead);
  if (!name || !name->GetRegionPoly(region)) return false;
  TADSGePointList corners;
  for (const TADSGePoint3d& corner : region) corners.Append(WcsToUcs(corner));
  TPickEntSet found;
  if (found.Get(L"CP", corners, nullptr, BuildWallOpeningFilter()) != RTNORM) return false;
  ShowDataInfo(found);
  return true;
}

int EditDrawingName(AcDbObjectId id) {
  const ScopedOverride forNewNames(g_drawingName);
  if (ShowRegion(id)) return RTNORM;
  const DwgConfigModeScope mode(1);
  return EditSymbolInDialog<TDbDrawingName, CEditDrawingNameDlg>(id, L"ZYMapName\n", RTCAN);
}
