// Dialog 1077.
#include "annotate/text/tools/find/wildcard_help.h"

// Fills a list with the signs of a search pattern and their meanings when the dialog opens. The
// table is text to read; nothing here matches by it.
IMPLEMENT_DYNAMIC(CSymDefDlg, LumCAcUiDialog)

void CSymDefDlg::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  DDX_Control(exchange, 1183, list_);
}

BOOL CSymDefDlg::OnInitDialog() {
  // Has to come first: it runs the data exchange that ties list_ to its control, and the calls
  // below need that window.
  LumCAcUiDialog::OnInitDialog();
  list_.SetExtendedStyle(LVS_EX_FULLROWSELECT | LVS_EX_GRIDLINES);
  list_.InsertColumn(0, L"字符", LVCFMT_LEFT, 100);
  list_.InsertColumn(1, L"定义", LVCFMT_LEFT, 400);
  constexpr const wchar_t* rows[][2] = {
      {L"#（井号）", L"匹配任意数字字符"},
      {L"@(At)", L"匹配任意字母字符"},
      {L".（句号）", L"匹配任意非字母数字字符"},
      {L"*（星号）", L"匹配任意字符串，可以在搜索字符串的任意位置使用"},
      {L"?（问号）", L"匹配任意单个字符，例如，?BC匹配ABC、3BC等等"},
      {L"~（波浪号）", L"匹配不包含自身的任意字符串，例如~*AB*匹配所有不包含AB的字符串"},
      {L"[]", L"匹配括号中包含的任意一个字符，例如，[AB]C匹配AC和BC"},
      {L"[~]", L"匹配括号中未包含的任意字符，例如，[~AB]C匹配XC而不匹配AC"},
      {L"[-]", L"指定单个字符的范围，例如，[A-G]C匹配AC、BC等，直到GC，但不匹配HC"},
      {L"'（单引号）", L"逐字读取其后的字符；例如，'~AB匹配~AB"}};
  for (const auto& [sign, meaning] : rows) {
    // The second column is set on the row that InsertItem returns.
    const int row = list_.InsertItem(list_.GetItemCount(), sign);
    list_.SetItemText(row, 1, meaning);
  }
  return TRUE;
}
