// TBIG5_GB: texts that stand in the drawing, written in simplified or in traditional characters.
#include "annotate/text/tools/traditional.h"

#include <fstream>
#include <iterator>

#include "annotate/frame/dialogs.h"
#include "annotate/text/tools/commands.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/attributes.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/text/paragraph_layout.h"
#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/services/files.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/windows/base/code_page.h"
#include "platform/windows/files/paths.h"

// The tables hold the wanted form in code page 936, by the code of the character: in page 936 for simplified
// ones, in page 950 for traditional ones.
static constexpr size_t kLargest = 65535;

// Reads the whole table into memory. When the file is missing, cannot be opened or is too large, a
// message is printed and table_ stays empty; the object is then false, and FormOf would hand back
// each character unchanged.
CharacterForms::CharacterForms(Characters wanted) : wanted_(wanted) {
  const wchar_t* const name = wanted == Characters::kTraditional ? L"BIG_5.TBL" : L"GB.TBL";
  wchar_t path[512] = L"";
  if (!VekExport::FindFile(name, path)) {
    acutPrintf(L"\nCan not find file %s", name);
    return;
  }
  std::ifstream file(HostPath(path), std::ios::binary);
  if (!file) {
    acutPrintf(L"\nCan not open file %s to read!", name);
    return;
  }
  table_.assign(std::istreambuf_iterator<char>(file), {});
  if (table_.size() < kLargest) return;
  acutPrintf(L"\nHz code table is large than 64K!");
  table_.clear();
}

wchar_t CharacterForms::FormOf(wchar_t character) const {
  const std::wstring text(1, character);
  const bool is936 = wanted_ == Characters::kTraditional;
  const std::string code = is936 ? ToCodePage936(text) : ToCodePage950(text);
  if (code.size() != 2) return character;
  const unsigned lead = static_cast<unsigned char>(code[0]), trail = static_cast<unsigned char>(code[1]);
  if (lead < 0xA1 || lead > (is936 ? 0xFAu : 0xFBu)) return character;
  int column = -1;
  // Columns are counted from the trail byte. Page 936 starts at 0xA0 and has 96 of them. Page 950
  // packs two ranges without the gap between: 0x40 to 0x7F become 0 to 63, 0xA0 to 0xFF become 64
  // to 159.
  if (trail >= 0xA0) column = static_cast<int>(trail) - (is936 ? 0xA0 : 0x60);
  if (!is936 && trail >= 0x40 && trail < 0x80) column = static_cast<int>(trail) - 0x40;
  if (column < 0) return character;
  // Two bytes for each form, row by row. For page 936 the code B0 A1 is row 15, column 1: 2 * (15
  // * 96 + 1) = 2882. For page 950 the code A4 40 is row 3, column 0: 2 * 3 * 160 = 960.
  const size_t at = 2 * ((lead - 0xA1) * (is936 ? 96 : 160) + static_cast<size_t>(column));
  // A place beyond the end of the table, or an entry that does not begin with a lead byte, means
  // that there is no form.
  if (at + 2 > table_.size() || !IsLeadByte936(static_cast<unsigned char>(table_[at]))) return character;
  const std::wstring form = FromCodePage936(table_.substr(at, 2));
  return form.size() == 1 && form[0] != L'?' ? form[0] : character;
}

CString CharacterForms::Convert(const CString& text) const {
  CString converted = text;
  // One character is put in place of one, so length and positions stay; ConvertParagraph relies on
  // this. Characters below 0x80 are skipped.
  for (int i = 0; i < text.GetLength(); i++)
    if (text[i] >= 0x80) converted.SetAt(i, FormOf(text[i]));
  return converted;
}

static int ConvertText(const wchar_t* source, TWCString& out, void* forms) {
  out = static_cast<const CharacterForms*>(forms)->Convert(source);
  return RTNORM;
}

// Names of fonts and other codes stay.
static CString ConvertParagraph(CString contents, const CharacterForms& forms) {
  // A place that covers exactly one character of the source is converted; a longer one is passed
  // over. SetAt keeps the length, so the places found beforehand stay valid.
  for (const auto& line : LinesOfParagraph(contents))
    for (const auto& [first, last] : line.places)
      if (last == first + 1) contents.SetAt(first, forms.Convert(contents.Mid(first, 1))[0]);
  return contents;
}

// Attributes are texts of their own.
static void ConvertEntity(AcDbObjectId id, CharacterForms& forms) {
  // The attributes are opened and closed one by one before the reference itself is opened for
  // writing.
  if (const auto* const reference = AcDbBlockReference::cast(LiveObject(id)))
    for (const AcDbAttribute* const attribute : reference->Attributes())
      ConvertEntity(attribute->objectId(), forms);
  const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
  if (!entity) return;
  const auto change = [&](const CString& text, const auto& set) {
    if (const CString converted = forms.Convert(text); converted != text) set(converted);
  };
  // The branches do not exclude each other: a definition is also an AcDbText, so both its string
  // and its prompt are converted.
  if (auto* const text = AcDbText::cast(entity.Get()))
    change(text->textString(), [&](const CString& string) { text->setTextString(string); });
  if (auto* const paragraph = AcDbMText::cast(entity.Get()))
    if (const CString converted = ConvertParagraph(paragraph->contents(), forms);
        converted != paragraph->contents())
      paragraph->setContents(converted);
  if (auto* const attribute = AttributeText::cast(entity.Get()))
    change(attribute->tag(), [&](const CString& tag) { attribute->setTag(tag); });
  if (auto* const definition = AcDbAttributeDefinition::cast(entity.Get()))
    change(definition->prompt(), [&](const CString& prompt) { definition->setPrompt(prompt); });
  if (TEntityBase* const own = TEntityBase::Cast(entity.Get())) own->ApplyTextConverter(ConvertText, &forms);
}

static void ConvertChineseText(Characters wanted, bool wholeDrawing) {
  CharacterForms forms(wanted);
  if (!forms) return;
  const TRBList filter(RTDXF0, L"TEXT,MTEXT,ATTDEF,INSERT,VEK_*");
  TPickEntSet texts;
  if (wholeDrawing)
    texts.Get(L"X", {}, {}, filter);
  else if (SelectEntities(L"\n选择包含文字的图元:", texts, filter) != RTNORM)
    return;
  // The selection X finds what stands in the drawing's spaces, not what block definitions hold, so
  // that is added. The filter does not apply to it, and ConvertEntity passes over what has no
  // text. Of a picked reference just the attributes change.
  if (wholeDrawing) texts += ContentsOfBlocks();
  for (const AcDbObjectId id : texts.AsIdArray()) ConvertEntity(id, forms);
}

// What the dialog shows next; a choice counts at once, whatever ends the dialog.
static int g_bBig5ToGb = 1, g_bConvertWholeDrawing = 0;

namespace {

class CComplexToSimplyDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CComplexToSimplyDlg)
 public:
  explicit CComplexToSimplyDlg(CWnd* parent = nullptr) : LumCAcUiDialog(1052, parent) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override {
    LumCAcUiDialog::DoDataExchange(exchange);
    DDX_Radio(exchange, 1093, g_bBig5ToGb);
    // The first button of a radio group is 0, so 1095 chosen means the whole drawing and the flag
    // is the inverse. For the group at 1093, 0 means to traditional and 1 to simplified.
    int selected = !g_bConvertWholeDrawing;
    DDX_Radio(exchange, 1095, selected);
    g_bConvertWholeDrawing = !selected;
  }
  void OnChosen(UINT) { UpdateData(TRUE); }
  DECLARE_MESSAGE_MAP()
};

}  // namespace

IMPLEMENT_DYNAMIC(CComplexToSimplyDlg, LumCAcUiDialog)
BEGIN_MESSAGE_MAP(CComplexToSimplyDlg, LumCAcUiDialog)
ON_CONTROL_RANGE(BN_CLICKED, 1093, 1096, &CComplexToSimplyDlg::OnChosen)
END_MESSAGE_MAP()

void TBIG5_GB() {
  {
    const ModuleResources resources;
    if (CComplexToSimplyDlg().DoModal() != IDOK) return;
  }
  ConvertChineseText(g_bBig5ToGb ? Characters::kSimplified : Characters::kTraditional,
                     g_bConvertWholeDrawing != 0);
}
