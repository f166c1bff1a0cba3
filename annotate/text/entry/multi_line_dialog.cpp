// Fields of dialog 1010.
#include "annotate/text/entry/multi_line_dialog.h"

#include <algorithm>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialog_place.h"
#include "annotate/frame/text_combos.h"
#include "annotate/text/entry/paragraph.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/window/window_place.h"

enum Control : int {
  kText = 1023,
  kLineSpace = 1024,
  kPageWidth = 1025,
  kPickPageWidth = 1026,
  kPickHeight = 1027,
  kAlign = 1050,
  kStyle = 1051,
  kHeight = 1052,
  kRotation = 1053
};

static constexpr double degree = std::numbers::pi / 180;

IMPLEMENT_DYNAMIC(CMutiRowTextDlg, CCharToolbarDlg)

BEGIN_MESSAGE_MAP(CMutiRowTextDlg, CCharToolbarDlg)
ON_BN_CLICKED(kPickPageWidth, &CMutiRowTextDlg::OnPickPageWidth)
ON_BN_CLICKED(kPickHeight, &CMutiRowTextDlg::OnPickHeight)
ON_WM_SIZE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

MultiLineSettings::MultiLineSettings()
    : style(GetTextStyleName(kTextPlain)), height(GetTextHeightByTs(kTextPlain)) {}
MultiLineSettings g_multiLine;

static CString Rounded(double number, int decimals) {
  CString text;
  text.Format(L"%.*f", decimals, number);
  return text;
}

CMutiRowTextDlg::CMutiRowTextDlg(int mode, CWnd* parent) : CCharToolbarDlg(1010, parent), mode_(mode) {
  m_nWordOneLine = 0;
  SetPersistency(FALSE);  // it keeps its place itself
}

void CMutiRowTextDlg::DoDataExchange(CDataExchange* exchange) {
  CCharToolbarDlg::DoDataExchange(exchange);
  DDX_Text(exchange, kText, m_strText);
  DDX_CBString(exchange, kHeight, heightText_);
  DDX_Text(exchange, kPageWidth, g_multiLine.pageWidth);
  DDX_Text(exchange, kRotation, g_multiLine.rotation);
  DDX_Text(exchange, kLineSpace, g_multiLine.lineSpace);
}

BOOL CMutiRowTextDlg::OnInitDialog() {
  FillAlignments(Combo(kAlign));
  Combo(kAlign).SetCurSel(g_multiLine.alignIndex);
  FillTextHeights(GetDlgItem(kHeight));
  if (m_strText.IsEmpty()) m_strText = g_multiLine.text;
  if (mode_ == kWriting) heightText_ = height_.Show(g_multiLine.height, Rounded(g_multiLine.height, 1));
  CCharToolbarDlg::OnInitDialog();

  CRect client;
  GetClientRect(client);
  layout_ = {client.Size(), PlaceInParent(*GetDlgItem(kText)), PlaceInParent(*GetDlgItem(IDOK)),
             PlaceInParent(*GetDlgItem(IDCANCEL))};
  RestoreDialogPlace(*this);

  FillTextStyles(Combo(kStyle));
  SelectTextStyle(Combo(kStyle), g_multiLine.style, kTextPlain);
  SetComboDropWidth(this, Combo(kStyle));
  m_pActiveCtrl = GetDlgItem(kText);
  m_pActiveCtrl->SetFocus();
  return FALSE;
}

// The text field grows with the window, and the buttons stay at its right edge.
void CMutiRowTextDlg::OnSize(UINT type, int width, int height) {
  CCharToolbarDlg::OnSize(type, width, height);
  if (type != SIZE_RESTORED || !layout_) return;
  const int wider = width - layout_->client.cx, higher = height - layout_->client.cy;
  CRect text = layout_->text;
  text.right = std::max(text.right + wider, text.left);
  text.bottom = std::max(text.bottom + higher, text.top);
  GetDlgItem(kText)->MoveWindow(text);
  for (auto [id, button] : {std::pair{IDOK, layout_->ok}, {IDCANCEL, layout_->cancel}}) {
    button.OffsetRect(wider, 0);
    GetDlgItem(id)->MoveWindow(button);
  }
}

void CMutiRowTextDlg::OnDestroy() {
  SaveDialogPlace(*this);
  CCharToolbarDlg::OnDestroy();
}

void CMutiRowTextDlg::OnOK() {
  g_multiLine.alignIndex = std::max(Combo(kAlign).GetCurSel(), 0);
  if (Combo(kStyle).GetCurSel() >= 0) g_multiLine.style = Combo(kStyle).GetWindowTextW();
  CCharToolbarDlg::OnOK();
  // At once: a long text must not be lost when the pick of its place is cancelled.
  g_multiLine.text = m_strText;
}

void CMutiRowTextDlg::SaveToEntity(TDbMText* text) {
  MultiLineSettings& look = g_multiLine;
  double height = height_.Read(heightText_);
  if (height <= 0.001) height = mode_ == kEditing ? text->GetHeight(1) : look.height;
  if (WriteParagraph(*text, m_strText,
                     {look.style, height, pageWidth_.Read(look.pageWidth), lineSpace_.Read(look.lineSpace),
                      rotation_.Read(look.rotation), look.alignIndex}))
    look.height = height;
}

void CMutiRowTextDlg::LoadFromEntity(TDbMText* text) {
  MultiLineSettings& look = g_multiLine;
  const double height = text->GetHeight(1), rotation = text->GetRotation() / degree;
  const double lineSpace = text->GetLineSpace(1) / height, pageWidth = text->GetPageWidth(1);
  heightText_ = height_.Show(height, Rounded(height, 1));
  look.rotation = rotation_.Show(rotation, FormatAngleByAuprec(rotation));
  look.lineSpace = lineSpace_.Show(lineSpace, Rounded(lineSpace, 2));
  look.pageWidth = pageWidth_.Show(pageWidth, Rounded(pageWidth, 1));
  const CString style = VekExport::GetSymbolName(text->GetStyleId());
  if (style.IsEmpty())
    AfxMessageBox(L"文字风格已删除！");
  else
    look.style = style;
  m_strText = text->GetText();
  look.alignIndex = AlignIndexOf(text->GetAlignment(), look.alignIndex);
}

// Esc asks again; Enter keeps the length.
void CMutiRowTextDlg::KeepAsking(const wchar_t* prompt, CString& length) {
  while (PickPaperLength(prompt, length) == RTCAN) {
  }
}
void CMutiRowTextDlg::OnPickPageWidth() {
  KeepAsking(L"\n定义岱衡多行文字行宽", g_multiLine.pageWidth);
}
void CMutiRowTextDlg::OnPickHeight() {
  KeepAsking(L"\n字高", heightText_);
}
