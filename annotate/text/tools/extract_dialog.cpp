// Dialog 52051.
#include "annotate/text/tools/extract_dialog.h"

#include <algorithm>

#include "platform/kernel/services/registry.h"
#include "platform/windows/files/registry.h"

// Asks what text extraction reads, in which order and in what form, and keeps the answers for the
// getters. The members hold the choices: OnInitDialog fills them from the registry before the base
// class shows them, the click handlers read the controls into them, correct them and write them
// back, and OnOK stores them as a row of digits.
static constexpr int kAll = 52058, kByXButton = 52052, kAsParagraphButton = 52055;
// Indexed by ExtractedKind, so both orders must stay in step. The last box, 52059, is
// kInsideBlocks and does not call OnKind.
static constexpr int kBoxes[kExtractedKinds] = {52056, 52066, 52065, 52064, 52063,
                                                52062, 52061, 52060, 52057, 52059};

IMPLEMENT_DYNAMIC(CPickTextDlg, CModelessDialog)
BEGIN_MESSAGE_MAP(CPickTextDlg, CModelessDialog)
ON_CONTROL_RANGE(BN_CLICKED, 52056, 52057, &CPickTextDlg::OnKind)
ON_CONTROL_RANGE(BN_CLICKED, 52060, 52066, &CPickTextDlg::OnKind)
ON_BN_CLICKED(kAll, &CPickTextDlg::OnAll)
END_MESSAGE_MAP()

static TRegProperty Stored() {
  return {CString(GetRegLocation()) + L"\\CPickTextDlgSet", L"CPickTextDlg"};
}

void CPickTextDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  for (int i = 0; i < kExtractedKinds; i++) DDX_Check(exchange, kBoxes[i], kinds_[i]);
  DDX_Check(exchange, kAll, all_);
  DDX_Radio(exchange, kByXButton, order_);
  DDX_Radio(exchange, kAsParagraphButton, form_);
}

// The stored text has a digit for each choice; one that is too short counts as missing.
BOOL CPickTextDlg::OnInitDialog() {
  CString stored;
  Stored().GetValue(L"LastSet", stored);
  stored.Remove(L' ');
  // Ten kinds, the box for all, order and form: "1000000000010" means texts only, kByY and
  // kAsParagraph.
  if (stored.GetLength() == kExtractedKinds + 3 && stored.SpanIncluding(L"012") == stored) {
    for (int i = 0; i < kExtractedKinds; i++) kinds_[i] = stored[i] != L'0';
    all_ = stored[kExtractedKinds] != L'0';
    order_ = stored[kExtractedKinds + 1] - L'0';
    form_ = stored[kExtractedKinds + 2] - L'0';
  }
  return CModelessDialog::OnInitDialog();
}

void CPickTextDlg::OnOK() {
  UpdateData(TRUE);
  CString text;
  for (const int kind : kinds_) text.AppendFormat(L"%d ", kind);
  text.AppendFormat(L"%d %d %d", all_, order_, form_);
  Stored().SetValue(L"LastSet", text);
  CModelessDialog::OnOK();
}

// One kind at least stays chosen.
void CPickTextDlg::OnKind(UINT id) {
  UpdateData(TRUE);
  const auto chosen = std::count_if(kinds_, kinds_ + kInsideBlocks, [](int kind) { return kind != 0; });
  all_ = chosen == kInsideBlocks;
  // At zero the box just cleared is ticked again. kInsideBlocks is not counted, so it cannot stand
  // in for a kind.
  if (chosen == 0) kinds_[std::find(kBoxes, kBoxes + kExtractedKinds, static_cast<int>(id)) - kBoxes] = 1;
  UpdateData(FALSE);
}

void CPickTextDlg::OnAll() {
  UpdateData(TRUE);
  // Clearing the box leaves kTexts alone chosen, so one kind remains here too.
  for (int i = 0; i < kInsideBlocks; i++) kinds_[i] = i == kTexts || all_;
  UpdateData(FALSE);
}
