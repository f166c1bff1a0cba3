// Each key is a section of an ini file; a value says its type: "Width=int 5", Name=text "abc".
#include "platform/windows/files/registry.h"

#include <QDir>
#include <QStandardPaths>

#include "platform/windows/base/crt.h"
#include "platform/windows/files/ini_file.h"
#include "platform/windows/files/paths.h"

namespace {

// Keeps typed values as text in one ini file in the user's configuration folder. SetValue puts the
// type in front and Write makes the folder before it stores; GetValue goes through Read, which
// accepts a value only with the wanted type in front, so a missing one fails as well. Names are
// escaped for storing and looking up alike; texts are escaped by SetValue and restored by
// GetValue.
CString StorePath() {
  const QString folder = QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation);
  return SystemPath(folder.toStdString()) + L"\\vek\\registry.ini";
}

// Line breaks, "=" and the final blanks of a text would be lost in an ini file.
constexpr const wchar_t* escapes[][2] = {{L"\\", L"\\\\"}, {L"\r", L"\\r"}, {L"\n", L"\\n"}, {L"=", L"\\e"}};

CString Escaped(CString text) {
  // The backslash comes first in the table, or the backslashes of the other escapes would be
  // doubled again.
  for (const auto& [plain, escaped] : escapes) text.Replace(plain, escaped);
  return text;
}

CString Unescaped(const CString& text) {
  CString plain;
  for (int i = 0; i < text.GetLength(); ++i) {
    // Going by pairs from the left keeps an escaped backslash before an n from being read as a
    // line break.
    const CString pair = text.Mid(i, 2);
    const auto* found =
        std::find_if(std::begin(escapes), std::end(escapes), [&](auto& e) { return pair == e[1]; });
    plain += found != std::end(escapes) ? CString((*found)[0]) : pair.Left(1);
    if (found != std::end(escapes)) ++i;
  }
  return plain;
}

bool Read(const CString& key, const wchar_t* name, const CString& type, CString& value) {
  const CString stored = GetPrivateProfileText(key, Escaped(name), L"", StorePath());
  if (stored.Left(type.GetLength()) != type) return false;
  value = stored.Mid(type.GetLength());
  return true;
}

bool Write(const CString& key, const wchar_t* name, const CString& value) {
  const CString store = StorePath();
  // ChangeFile locks the folder of the file and fails when there is none.
  QDir().mkpath(QString::fromStdString(HostPath(store + L"\\..")));
  return WritePrivateProfileStringW(key, Escaped(name), value, store);
}

}  // namespace

bool TRegObject::GetValue(const wchar_t* name, int& value) const {
  CString text;
  if (!Read(key_, name, L"int ", text)) return false;
  value = _wtoi(text);
  return true;
}

bool TRegObject::GetValue(const wchar_t* name, CString& value) const {
  CString text;
  if (!Read(key_, name, L"text \"", text)) return false;
  value = Unescaped(text.Left(text.GetLength() - 1));
  return true;
}

bool TRegObject::SetValue(const wchar_t* name, int value) {
  const CString text = Formatted(L"int %d", value);
  return Write(key_, name, text);
}

bool TRegObject::SetValue(const wchar_t* name, const wchar_t* value) {
  return Write(key_, name, L"text \"" + Escaped(value) + L"\"");
}
