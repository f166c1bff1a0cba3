// Exchange of data between controls and members.
#include <cmath>
#include <cwchar>

#include "platform/windows/controls/controls.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/toolkit/native_window.h"

// Moves values between a window's controls and the variables of its class, one direction per run.
// UpdateData opens the run and calls DoDataExchange, where DDX_ functions copy single values and
// DDV_ functions check a value already taken. m_bSaveAndValidate gives the direction: true reads
// the controls, false fills them. A refused value shows a message and throws Failed, which
// UpdateData turns into FALSE, so the calls after it do not run. The exchange remembers the last
// field prepared as an edit, so a check must follow the transfer of its own control.
int CheckedInGroup(CWnd* first);
void CheckInGroup(CWnd* first, int index);

BOOL CWnd::UpdateData(BOOL save) {
  if (!native_) return FALSE;
  // What controls tell meanwhile is dropped: handlers would write back into the exchange.
  struct Scope {
    // A count and not a flag, so that an UpdateData run inside another one does not end the
    // silence of the outer one.
    explicit Scope(NativeWindow* window) : window(window->object), native(window) { native->exchanging++; }
    ~Scope() {
      // The window may be gone when the run ends, so the count is lowered only while its object
      // still lives.
      if (IsAlive(window)) native->exchanging--;
    }
    CWnd* window;
    NativeWindow* native;
  } scope(native_);
  CDataExchange exchange(this, save);
  try {
    DoDataExchange(&exchange);
  } catch (const CDataExchange::Failed&) {
    // Only a refused value ends here; other exceptions pass through, and the scope still lowers
    // the count.
    return FALSE;
  }
  return TRUE;
}

CWnd* CDataExchange::PrepareEditCtrl(int id) {
  edit_ = id;
  return PrepareCtrl(id);
}

void CDataExchange::Fail() {
  // Focus moves only when saving and when an edit was prepared; edit_ is 0 until then. The text is
  // selected whole so that typing replaces it.
  if (CWnd* control = edit_ ? m_pDlgWnd->GetDlgItem(edit_) : nullptr; control && m_bSaveAndValidate) {
    control->SetFocus();
    if (auto* edit = dynamic_cast<CEdit*>(control)) edit->SetSel(0, -1);
    if (auto* combo = dynamic_cast<CComboBox*>(control)) combo->SetEditSel(0, -1);
  }
  throw Failed();
}

static void Refuse(CDataExchange* exchange, const CString& message) {
  // The message has to come first, because Fail throws and does not return. Code behind a call of
  // Refuse may rely on the value being good.
  exchange->m_pDlgWnd->MessageBox(message, L"岱衡软件", MB_ICONEXCLAMATION);
  exchange->Fail();
}

static void Put(CWnd* control, const CString& text) {
  if (control && !(control->GetWindowTextW() == text)) control->SetWindowText(text);
}

void DDX_Control(CDataExchange* exchange, int id, CWnd& control) {
  // Attaches the member once, on the first filling; later runs find a handle and leave it alone.
  if (!control.GetSafeHwnd() && !exchange->m_bSaveAndValidate)
    control.SubclassDlgItem(static_cast<UINT>(id), exchange->m_pDlgWnd);
}

void DDX_Text(CDataExchange* exchange, int id, CString& value) {
  CWnd* control = exchange->PrepareEditCtrl(id);
  if (!control) return;
  if (exchange->m_bSaveAndValidate)
    value = control->GetWindowTextW();
  else
    Put(control, value);
}

// The whole text must be the number; blanks around it do not matter.
template <class Number>
static void ExchangeNumber(CDataExchange* exchange, int id, Number& value, const wchar_t* format,
                           const wchar_t* refusal) {
  CWnd* control = exchange->PrepareEditCtrl(id);
  if (!control) return;
  if (!exchange->m_bSaveAndValidate) {
    CString text = Formatted(format, value);
    Put(control, text);
    return;
  }
  CString text = control->GetWindowTextW();
  text.Trim();
  wchar_t* end = nullptr;
  // Integers are parsed as double too. end stops at the first character that was not used, so
  // "12a" leaves it at the a and is refused below.
  const double number = std::wcstod(text, &end);
  const bool whole = std::is_integral_v<Number>;
  // wcstod also takes hexadecimal, "inf" and "nan"; the letters x, n and i rule these out. "1e3"
  // is 1000 for a double but is refused for an integer.
  const bool plain = text.FindOneOf(L"xXnNiI") < 0 && (!whole || text.FindOneOf(L".eE") < 0);
  // Tested before the cast, since casting a double that is out of range to an integer is
  // undefined. For UINT "-1" is below 0 and refused; for int 2147483648 is one too many.
  const bool fits = !whole || (number >= static_cast<double>(std::numeric_limits<Number>::lowest()) &&
                               number <= static_cast<double>(std::numeric_limits<Number>::max()));
  // The test for finite numbers catches overflow: "1e999" parses to the end but gives infinity.
  // Refuse throws, so value keeps its old content.
  if (text.IsEmpty() || *end || !plain || !fits || !std::isfinite(number)) Refuse(exchange, refusal);
  value = static_cast<Number>(number);
}
void DDX_Text(CDataExchange* exchange, int id, int& value) {
  ExchangeNumber(exchange, id, value, L"%d", L"请输入一个整数。");
}
void DDX_Text(CDataExchange* exchange, int id, UINT& value) {
  ExchangeNumber(exchange, id, value, L"%u", L"请输入一个正整数。");
}
void DDX_Text(CDataExchange* exchange, int id, double& value) {
  ExchangeNumber(exchange, id, value, L"%.15g", L"请输入一个数字。");
}
void DDX_Text(CDataExchange* exchange, int id, float& value) {
  ExchangeNumber(exchange, id, value, L"%.6g", L"请输入一个数字。");
}

void DDX_Check(CDataExchange* exchange, int id, int& value) {
  auto* button = dynamic_cast<CButton*>(exchange->PrepareCtrl(id));
  if (!button) return;
  if (exchange->m_bSaveAndValidate)
    value = button->GetCheck();
  else
    button->SetCheck(value != 0);
}
void DDX_Radio(CDataExchange* exchange, int id, int& value) {
  CWnd* first = exchange->PrepareCtrl(id);
  if (!first) return;
  if (exchange->m_bSaveAndValidate)
    value = CheckedInGroup(first);
  else
    CheckInGroup(first, value);
}

void DDX_CBIndex(CDataExchange* exchange, int id, int& index) {
  auto* combo = dynamic_cast<CComboBox*>(exchange->PrepareCtrl(id));
  if (!combo) return;
  if (exchange->m_bSaveAndValidate)
    index = combo->GetCurSel();
  else
    combo->SetCurSel(index);
}

// Whole and with case: a search by the beginning would turn 30 into 300.
static int FindWhole(const CComboBox& combo, const CString& text) {
  CString item;
  // The first match wins when items repeat; an item whose text cannot be had is passed over.
  for (int i = 0; i < combo.GetCount(); i++)
    if (combo.GetLBText(i, item) >= 0 && item == text) return i;
  return -1;
}
void DDX_CBString(CDataExchange* exchange, int id, CString& value) {
  auto* combo = dynamic_cast<CComboBox*>(exchange->PrepareEditCtrl(id));
  if (!combo) return;
  if (exchange->m_bSaveAndValidate) {
    value = combo->GetWindowTextW();
    return;
  }
  const int found = FindWhole(*combo, value);
  // Both must agree: an index of -1 alone does not tell which text was typed into the field.
  if (found == combo->GetCurSel() && combo->GetWindowTextW() == value) return;
  // With no match this passes -1, and the text is then written by hand, provided the combo has an
  // edit field.
  combo->SetCurSel(found);
  if (found < 0 && combo->GetEdit()) combo->SetWindowText(value);
}

void DDX_LBIndex(CDataExchange* exchange, int id, int& index) {
  auto* list = dynamic_cast<CListBox*>(exchange->PrepareCtrl(id));
  if (!list) return;
  if (exchange->m_bSaveAndValidate)
    index = list->GetCurSel();
  else
    list->SetCurSel(index);
}

void DDV_MinMaxInt(CDataExchange* exchange, int value, int low, int high) {
  const CString message = Formatted(L"请输入一个在 %d 和 %d 之间的整数。", low, high);
  if (exchange->m_bSaveAndValidate && (value < low || value > high)) Refuse(exchange, message);
}
void DDV_MinMaxDouble(CDataExchange* exchange, double value, double low, double high) {
  const CString message = Formatted(L"请输入一个在 %.15g 和 %.15g 之间的数字。", low, high);
  // Written as a negation so that NaN, for which both comparisons are false, is refused as well.
  // The limits themselves are allowed.
  if (exchange->m_bSaveAndValidate && !(value >= low && value <= high)) Refuse(exchange, message);
}
