// Line type, line width and corner radius of the outline round a detail.
#include "annotate/symbol/index/index_frame.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/sheets.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/text_field.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/dialogs/dialog.h"

namespace {

enum Control : int {
  kFrame = 52015,
  kLineTypeLabel = 52016,
  kLineWidthLabel = 52017,
  kCornerRadiusLabel = 52018,
};

}  // namespace

// Only the line type is exchanged here. Width and radius reach frame_ through TakeLineWidth and
// TakeCornerRadius, so UpdateData alone does not collect them.
void IndexFrameFields::Exchange(CDataExchange* exchange) {
  DDX_Control(exchange, kLineType, lineTypes_);
  ExchangeChosenName(exchange, kLineType, frame_.lineType);
}

// Needs lineTypes_ attached by Exchange and frame_ filled by LoadFrom, so it runs after the base
// OnInitDialog. The search before adding keeps a type that is already listed from appearing twice.
void IndexFrameFields::Fill() {
  for (const wchar_t* type :
       {L"ByLayer", L"ByBlock", L"CENTERX2", L"Continuous", L"DASH", L"DASHED", L"DOTE"})
    if (lineTypes_.FindStringExact(-1, type) < 0) lineTypes_.AddString(type);
  dialog_->Combo(kLineWidth).AddStrings({L"0", L"0.25", L"0.5", L"0.75", L"1", L"1.5"});
  dialog_->Combo(kCornerRadius).AddStrings({L"500", L"800", L"1000", L"1200", L"1500"});
  dialog_->Combo(kLineWidth).SetWindowText(frame_.lineWidth);
  dialog_->Combo(kCornerRadius).SetWindowText(frame_.cornerRadius);
  if (!frame_.lineType.IsEmpty())
    OfferInList(&lineTypes_, frame_.lineType);  // one of a reference is not listed
  SetComboDropWidth(dialog_, lineTypes_);
}

// With no range everything is off, with a rounded one everything is on, and any other outline has
// line type and width but no corner radius.
void IndexFrameFields::EnableForStyle() {
  dialog_->EnableItems({kFrame, kLineTypeLabel, kLineType, kLineWidthLabel, kLineWidth},
                       frame_.style != TDbSymbIndexPointer::kNoRange);
  dialog_->EnableItems({kCornerRadiusLabel, kCornerRadius},
                       frame_.style == TDbSymbIndexPointer::kRoundedRange);
}

static constexpr wchar_t kRefusal[] = L"请输入≥0的数值！";
void IndexFrameFields::TakeLineWidth() {
  // The 2 here and the 1 for the radius are the same as LoadFrom passes to Show, so typed and
  // loaded numbers look alike.
  TypedNumber(*dialog_, kLineWidth, frame_.lineWidth, NumberKind::kUnsigned, kRefusal).Left(2);
}
void IndexFrameFields::TakeCornerRadius() {
  TypedNumber(*dialog_, kCornerRadius, frame_.cornerRadius, NumberKind::kUnsigned, kRefusal).Left(1);
}

void IndexFrameFields::SaveTo(TDbSymbIndexPointer& index) const {
  const PlanFrame plan(index.GetStartPoint());
  // The field holds the radius in plan size and the symbol in drawn size. If Drawn(1) is 0.01, a
  // stored 5 is shown by LoadFrom as 500, and this line converts back at the same start point.
  index.SetChamferAngleRadius(plan.Drawn(cornerRadius_.Read(frame_.cornerRadius)));
  index.SetFrameLineWidth(lineWidth_.Read(frame_.lineWidth));
  // The line type is made ready before the symbol is told to use it by name.
  VekExport::InitLineType(frame_.lineType);
  index.SetFrameLineStyle(frame_.lineType);
}

// A line type of that name, else that of another drawing, else it is loaded.
static CString FindLineType(const CString& name) {
  if (name.IsEmpty() || !VekExport::GetLinetypeIdFromString(name).isNull()) return name;
  // The first match wins, and its full name from the table is returned, which may differ from the
  // name asked for.
  for (const CString& known : TSymbolStringList(L"LTYPE"))
    if (OwnName(known) == name) return known;
  VekExport::InitLineType(name);
  return name;
}

void IndexFrameFields::LoadFrom(const TDbSymbIndexPointer& index) {
  frame_.style = index.GetPointIndexStyle();
  frame_.lineWidth = lineWidth_.Show(index.GetFrameLineWidth(), 2);
  frame_.cornerRadius =
      cornerRadius_.Show(index.GetChamferAngleRadius() / PlanFrame(index.GetStartPoint()).Drawn(1), 1);
  const CString lineType = VekExport::GetSymbolName(index.GetFrameLineStyleId());
  // The name found through the id comes first; the name stored in the symbol serves when the id
  // leads to none.
  frame_.lineType = FindLineType(lineType.IsEmpty() ? index.GetFrameLineStyle() : lineType);
}
