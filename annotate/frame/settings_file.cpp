// Finds and reads files of the SYS folder.
#include "annotate/frame/settings_file.h"

#include "annotate/frame/layers/layer_list.h"
#include "platform/kernel/services/files.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/registry.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/ini_file.h"
#include "platform/windows/files/text_file.h"

// Finds files of the SYS folder, moves settings between variables and an ini section or a registry
// key, and looks up default text styles in a table. Each Value or Switch of a SettingsExchange
// goes through Pass, which chooses the direction and the kind of store. When reading, the
// variable's present value serves as the default, so variables need their defaults before the
// exchange.
CString FindSysFile(const wchar_t* name) {
  wchar_t path[512];
  if (VekExport::FindFile(name, path)) return path;
  const CString folder = VekGeLib::g_strSysPath;
  return folder.Left(folder.Find(L"SYS")) + L"SYS\\" + name;
}

CString GetDlgDefaultDataIniPath() {
  return FindSysFile(L"DlgDefaultData.ini");
}

CString SettingsSection::Text(const wchar_t* key, const wchar_t* missing) const {
  return GetPrivateProfileText(name_, key, missing, file_);
}
int SettingsSection::Number(const wchar_t* key, int missing) const {
  return GetPrivateProfileIntW(name_, key, missing, file_);
}
void SettingsSection::Write(const wchar_t* key, const wchar_t* value) const {
  WritePrivateProfileStringW(name_, key, value, file_);
}
void SettingsSection::Write(const wchar_t* key, int value) const {
  const CString text = Formatted(L"%d", value);
  Write(key, text);
}

// Both stores by the same words.
static void Read(const SettingsSection& store, const wchar_t* key, auto& value) {
  store.Read(key, value);
}
static void Read(const TRegProperty& store, const wchar_t* key, auto& value) {
  store.GetValue(key, value);
}
static void Write(const SettingsSection& store, const wchar_t* key, const auto& value) {
  store.Write(key, value);
}
// The store is taken by value because Pass hands over a const one, and SetValue works on the copy.
static void Write(TRegProperty store, const wchar_t* key, const auto& value) {
  store.SetValue(key, value);
}

// A template because of its auto parameter, so its definition has to stay in the file of the
// functions that call it.
void SettingsExchange::Pass(const wchar_t* key, auto& value) const {
  // The overload follows from the types of store and value. A new kind of store needs both a Read
  // and a Write here, as the two branches are compiled for each.
  std::visit([&](const auto& store) { IsReading() ? Read(store, key, value) : Write(store, key, value); },
             store_);
}
void SettingsExchange::Value(const wchar_t* key, int& value) const {
  Pass(key, value);
}
void SettingsExchange::Value(const wchar_t* key, CString& value) const {
  Pass(key, value);
}
void SettingsExchange::Value(const wchar_t* key, double& value) const {
  // %g keeps six significant digits: 1234.5678 is stored as 1234.57.
  CString text = IsReading() ? CString() : Formatted(L"%g", value);
  Pass(key, text);
  // An empty text means that the key is missing, and the value stays; _wtof would make it 0.
  if (IsReading() && !text.IsEmpty()) value = _wtof(text);
}
void SettingsExchange::Switch(const wchar_t* key, int& on) const {
  Pass(key, on);
  // Whatever is not 0 becomes 1, so a stored 5 is read as 1.
  on = on != 0;
}

// Takes the first row whose field 1 is the kind, to the letter; field 2 gives the style and field
// 9 the height.
std::optional<TextStyleDefault> ReadTextStyleDefault(const wchar_t* kind) {
  const CString path = DataFilePath(L"TextStyleDef.DAT");
  // Existence is tested first, so that a file that is merely missing brings no message box.
  if (_waccess(path, 0) != 0 || !IsReadable(path)) return std::nullopt;
  for (const CString& row : ReadTextLines(path)) {
    wchar_t word[1024];
    if (!VekExport::GetStringAtIndex(row, 1, word) || CString(word) != kind) continue;
    TextStyleDefault found;
    if (VekExport::GetStringAtIndex(row, 2, word)) found.style = word;
    // A row without field 9 leaves the height at 0, and is still a result.
    if (VekExport::GetStringAtIndex(row, 9, word)) found.height = _wtof(word);
    return found;
  }
  return std::nullopt;
}

TRegProperty UserSettings() {
  return {GetRegLocation(), L"Settings"};
}
