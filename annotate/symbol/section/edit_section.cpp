// User edits of section symbols, in dialog 1081.
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/section/commands.h"
#include "annotate/symbol/section/section_fields.h"

// Edits a placed section symbol: LoadFromEntity fills the settings from the entity for the dialog
// to show, and SaveToEntity writes them back. The choice of a cross section is kept apart from the
// shared settings, in a global that loading sets anew for each symbol.
static constexpr int kCutKind = 1228;
static int g_isCrossSection = 0;

class CEditSectionDlg : public SectionFields<EditingSectionIds> {
 public:
  explicit CEditSectionDlg(CWnd* parent) : SectionFields(1081, parent, g_editedSection) {}

  void SaveToEntity(TDbSymbSection* section) {
    SaveFields(*section);
    // A cross section is a symbol without view lines, so the flag is stored inverted, and loading
    // inverts it back.
    section->SetViewLine(!g_isCrossSection);
  }

  void LoadFromEntity(TDbSymbSection* section) {
    settings_.number = section->GetText();
    settings_.style = VekExport::GetSymbolName(section->GetTextStyleId());
    settings_.height = height_.Show(section->GetTextHeight(), 1);
    settings_.drawing = section->GetDrawingIndex();
    settings_.drawingStyle = VekExport::GetSymbolName(section->GetIndexStyleId());
    settings_.drawingHeight = drawingHeight_.Show(section->GetIndexHeight(), 1);
    settings_.drawingAlong = section->GetDimDirection();
    const bool atStart = section->GetIsHasIndexS(), atEnd = section->GetIsHasIndexE();
    settings_.hasDrawing = atStart || atEnd;
    // 0 stands for both ends, 1 for the start alone and 2 for the end alone. With a drawing number
    // at neither end, the previous choice is left as it is.
    if (settings_.hasDrawing) settings_.drawingEnds = atStart && atEnd ? 0 : atStart ? 1 : 2;
    settings_.international = section->GetSymbSectionStyle() == 1;
    settings_.cornerText = section->IsCornerAddText();
    g_isCrossSection = !section->HasViewLine();
  }

 protected:
  void DoDataExchange(CDataExchange* exchange) override {
    SectionFields::DoDataExchange(exchange);
    DDX_Radio(exchange, kCutKind, g_isCrossSection);
  }
};

int EditSymbSection(AcDbObjectId id) {
  return EditSymbolInDialog<TDbSymbSection, CEditSectionDlg>(id, L"ZYSection\n", RTCAN);
}
