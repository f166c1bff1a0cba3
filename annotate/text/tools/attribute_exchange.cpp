// TTextAtrExc: texts become attribute definitions, these become texts, and blocks with attributes are taken
// apart into texts, with a dialog that chooses among the three.
#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "annotate/frame/settings_file.h"
#include "annotate/text/tools/commands.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/entities/text/attribute_texts.h"
#include "platform/kernel/services/adding.h"
#include "platform/windows/painting/device_context.h"

namespace {

enum Mode { kToAttribute, kToText, kTakeApart };

struct Settings {
  int mode = kToAttribute, target = kHostText;
  void Exchange(SettingsWay way) {
    const SettingsExchange stored(L"TextAttributeExchange", way);
    stored.Value(L"TextToAtr", mode);
    stored.Value(L"CurSelGoal", target);
    mode = std::clamp(mode, 0, 2);
    target = std::clamp(target, 0, 1);
  }
} g_exchange;

enum Control : int {
  kToTextButton = 1341,
  kTakeApartButton = 1342,
  kTargetLabel = 1343,
  kTarget = 1344,
  kTakeApartLabel = 1345,
  kToAttributeButton = 1412,
};

class CTextAtrExcDlg : public PromptDialog {
  DECLARE_DYNAMIC(CTextAtrExcDlg)
 public:
  explicit CTextAtrExcDlg(CWnd* parent) : PromptDialog(1187, parent) {}
  bool modeChanged = false;  // since the last restart: what was picked is for another mode

 protected:
  void DoDataExchange(CDataExchange* exchange) override {
    PromptDialog::DoDataExchange(exchange);
    DDX_Radio(exchange, kToAttributeButton, g_exchange.mode);
    DDX_CBIndex(exchange, kTarget, g_exchange.target);
  }
  BOOL OnInitDialog() override {
    Combo(kTarget).AddStrings({L"CAD文字", L"岱衡文字"});
    PromptDialog::OnInitDialog();
    for (const int id : {kTakeApartButton, kTakeApartLabel})
      AddTip(id, L"分解属性块，并且将块中的属性定义按块分解前的显示转换成文字");
    EnableTarget();
    return TRUE;
  }
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
    const HBRUSH brush = PromptDialog::OnCtlColor(dc, control, kind);
    if (control->GetDlgCtrlID() == kTakeApartLabel) dc->SetTextColor(RGB(30, 144, 255));
    return brush;
  }
  void OnModeClicked() {
    const int before = g_exchange.mode;
    UpdateData(TRUE);
    modeChanged |= g_exchange.mode != before;
    EnableTarget();
    Restart();
  }
  void OnTarget() { UpdateData(TRUE); }
  DECLARE_MESSAGE_MAP()

 private:
  void EnableTarget() { EnableItems({kTargetLabel, kTarget}, g_exchange.mode != kToAttribute); }
};

constexpr struct {
  const wchar_t *first, *later, *types, *report;
} kModes[] = {
    {L"\n请选择要转换成属性定义的文字<退出>：", L"\n请选择要转换成属性定义的文字:",
     L"VEK_TEXT,VEK_MTEXT,TEXT,MTEXT", L"\n共有%d个文字转换为属性定义！"},
    {L"\n请选择要转换成文字的属性定义<退出>：", L"\n请选择要转换成文字的属性定义：", L"ATTDEF",
     L"\n共有%d个属性定义转换为文字！"},
    {L"\n请选择要分解的属性块<退出>：", L"\n请选择要分解的属性块：", L"INSERT", L"\n共有%d个属性块被分解！"}};

// Both tell whether there was something to do.
bool TakeApart(AcDbBlockReference& reference) {
  const auto attributes = reference.Attributes();
  if (attributes.empty()) return false;
  const AcDbObjectId space = reference.ownerId();
  const auto addValue = [space](const AttributeText& attribute) {
    if (!attribute.isInvisible())
      AddToBlock(space, TextOf(attribute, static_cast<TextTarget>(g_exchange.target), true));
  };
  for (const AcDbAttribute* const attribute : attributes) addValue(*attribute);
  for (auto& piece : ExplodedPieces(reference)) {
    const auto* const definition = AttributeText::cast(piece.get());
    if (!definition)
      AddToBlock(space, std::move(piece));
    else if (definition->isConstant())  // for the others an attribute stands
      addValue(*definition);
  }
  return reference.erase() == Acad::eOk;
}

bool Convert(AcDbObjectId id) {
  const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
  if (!entity) return false;
  if (auto* const reference = AcDbBlockReference::cast(entity.Get())) return TakeApart(*reference);
  const auto* const definition = AcDbAttributeDefinition::cast(entity.Get());
  std::unique_ptr<AcDbEntity> made;
  if (definition)
    made = TextOf(*definition, static_cast<TextTarget>(g_exchange.target), false);
  else
    made = DefinitionOf(*entity);
  if (!made) return false;
  AddToBlock(entity->ownerId(), std::move(made));
  return entity->erase() == Acad::eOk;
}

}  // namespace

IMPLEMENT_DYNAMIC(CTextAtrExcDlg, CModelessDialog)
BEGIN_MESSAGE_MAP(CTextAtrExcDlg, PromptDialog)
ON_WM_CTLCOLOR()
ON_BN_CLICKED(kToAttributeButton, &CTextAtrExcDlg::OnModeClicked)
ON_BN_CLICKED(kToTextButton, &CTextAtrExcDlg::OnModeClicked)
ON_BN_CLICKED(kTakeApartButton, &CTextAtrExcDlg::OnModeClicked)
ON_CBN_SELCHANGE(kTarget, &CTextAtrExcDlg::OnTarget)
END_MESSAGE_MAP()

void TTextAtrExc() {
  g_exchange.Exchange(SettingsWay::kRead);
  CTextAtrExcDlg dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, 1187)) return;
  dialog.Begin();
  TPickEntSet picked;
  for (;;) {
    const auto& mode = kModes[g_exchange.mode];
    TPickEntSet round;
    const int answer = SelectWithKeywords(picked.Length() ? mode.later : mode.first, round,
                                          TRBList(RTDXF0, mode.types), L"");
    if (answer == RTNORM) {
      TakeRound(picked, round);
    } else if (answer == RTCAN) {
      const bool goesOn = dialog.Take() == PromptDialog::Event::Restart;
      if (goesOn && !std::exchange(dialog.modeChanged, false)) continue;  // the same mode again
      picked.Unhighlight();
      picked.Free();
      if (!goesOn) break;
    } else if (answer == RTNONE) {
      if (picked.Length() == 0) break;
      picked.Unhighlight();
      const TPickEntSet editable = Editable(picked);
      acutPrintf(mode.report, static_cast<int>(std::count_if(editable.begin(), editable.end(), Convert)));
      picked.Free();
    }
  }
  g_exchange.Exchange(SettingsWay::kWrite);
  dialog.DestroyWindow();
}
