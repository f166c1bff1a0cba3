// Reading numbers that are typed.
#include "annotate/frame/controls/typed_number.h"

#include <cmath>
#include <utility>

#include "annotate/frame/dialogs.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"

// In the order of NumberKind.
static constexpr struct {
  bool isWhole, isSigned, isPlain;
  double least;
  const wchar_t* refusal;
} kRules[] = {
    {true, false, false, 0, L"请输入≥0的整数！"},     {true, false, false, 1, L"请输入>0的整数！"},
    {false, false, false, 0, L"请输入≥0的数"},        {false, false, false, 0.001, L"请输入>0的数值！"},
    {false, true, false, -HUGE_VAL, L"请输入数字！"}, {false, false, true, 0, L"请输入≥0的数！"},
    {false, false, true, 0.001, L"请输入一个正数！"}, {false, true, true, -HUGE_VAL, L"请输入一个数值！"}};

std::optional<double> ReadNumber(const CString& text, NumberKind kind) {
  const auto& rule = kRules[static_cast<int>(kind)];
  if (!(rule.isWhole ? IsWholeNumber(text) : IsDecimalNumber(text))) return {};
  const bool hasSign = text[0] == L'-' || text[0] == L'+';
  if (hasSign && (!rule.isSigned || (rule.isPlain && text[0] == L'+'))) return {};
  if (rule.isPlain && text[hasSign] == L'.') return {};
  if (kind == NumberKind::kPlainPositive && text[0] == L'0' && text[1] != L'.') return {};
  const double number = _wtof(text);
  return number >= rule.least && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

bool MayBecomeNumber(const CString& text, NumberKind kind) {
  return ReadNumber(text, kind) || ReadNumber(text + L"1", kind) || ReadNumber(text + L".1", kind);
}

void PutBack(CWnd& dialog, int id, const CString& text) {
  CString shown;
  dialog.GetDlgItemText(id, shown);
  if (shown != text) dialog.SetDlgItemText(id, text);  // the dialog hears of it, and may refuse this one, too
  CWnd* const field = dialog.GetDlgItem(id);
  if (auto* const edit = dynamic_cast<CEdit*>(field)) edit->SetSel(0, -1);
  if (auto* const combo = dynamic_cast<CComboBox*>(field)) combo->SetEditSel(0, -1);
}

TypedNumber::TypedNumber(CWnd& dialog, int id, CString& number, NumberKind kind, const wchar_t* refusal)
    : dialog_(dialog),
      id_(id),
      number_(number),
      kind_(kind),
      refusal_(refusal ? refusal : kRules[static_cast<int>(kind)].refusal) {}

CString TypedNumber::Text() const {
  CString text;
  dialog_.GetDlgItemText(id_, text);
  return text;
}

bool TypedNumber::Refuse() {
  PutBack(dialog_, id_, number_);
  Tell(dialog_, refusal_, MB_ICONEXCLAMATION);
  return false;
}

bool TypedNumber::Typed() {
  const CString text = Text();
  if (text == number_) return true;          // what stood there is never refused
  if (number_ != typed_) before_ = number_;  // the first key, or the dialog has set another one
  if (text.IsEmpty())
    number_ = before_;
  else if (ReadNumber(text, kind_))
    number_ = text;
  else if (!MayBecomeNumber(text, kind_))
    return Refuse();
  typed_ = number_;
  return true;
}

bool TypedNumber::Left(int decimals) {
  CString text = Text();
  const bool isEmptied = !std::exchange(typed_, CString()).IsEmpty() && text.IsEmpty();
  if (isEmptied) dialog_.SetDlgItemText(id_, number_);
  if (isEmptied || text == number_) return true;
  const auto number = ReadNumber(text, kind_);
  if (number && decimals >= 0) text.Format(L"%.*f", decimals, *number);
  if (!number || !ReadNumber(text, kind_)) return Refuse();
  number_ = text;
  dialog_.SetDlgItemText(id_, text);
  return true;
}

void ExchangeNumberText(CDataExchange* exchange, int id, CString& number, NumberKind kind) {
  CString text;
  exchange->m_pDlgWnd->GetDlgItemText(id, text);
  if (exchange->m_bSaveAndValidate && ReadNumber(text, kind))
    number = text;
  else
    exchange->m_pDlgWnd->SetDlgItemText(id, number);
}
