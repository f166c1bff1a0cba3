// Clock, user name, what was copied, and the settings of a script.
#include "platform/windows/files/surroundings.h"

#include <pwd.h>
#include <unistd.h>

#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>
#include <chrono>

#include "platform/windows/base/crt.h"
#include "platform/windows/files/ini_file.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/registry.h"
#include "platform/windows/files/replace_file.h"

namespace {

// Answers what a program asks of its surroundings, and lets a script put its own answers in their
// place. ApplySetting picks the setting by name and returns a message when it fails, else an empty
// text. Clock and user name are kept in stoppedAt and chosenUser, which _time64 and GetUserNameW
// prefer to what the system says; the clipboard, registry and ini settings change the real stores.
std::optional<__time64_t> stoppedAt;
CString chosenUser;

// Splits at the last separator; false when there is none.
bool Split(const CString& text, wchar_t separator, CString& before, CString& after) {
  const int at = text.ReverseFind(separator);
  before = text.Left(at);
  after = text.Mid(at + 1);
  // A separator at the very start fails as well: nothing would stand before it.
  return at > 0;
}

CString ApplyClock(const CString& value) {
  if (value.IsEmpty()) {
    SetClock(std::nullopt);
    return CString();
  }
  std::tm local = {};
  const char* end = strptime(ToUtf8(value.Std()).c_str(), "%Y-%m-%d %H:%M:%S", &local);
  if (!end) return L"the clock wants a time like 2024-05-06 07:08:09";
  // Lets mktime find out whether summer time applies; 0 would put summer times an hour off.
  local.tm_isdst = -1;
  SetClock(std::mktime(&local));
  return CString();
}

CString ApplyRegistry(const CString& place, const CString& value) {
  CString key, name;
  if (!Split(place, L'\\', key, name)) return L"the registry wants KEY\\NAME=value";
  // The first sign settles the type: "5" in quotes is stored as a text, a bare 5 as a number.
  const bool isText = value[0] == L'"';
  const bool written = isText ? TRegObject(key).SetValue(name, CString(value).Trim(L"\"").GetString())
                              : TRegObject(key).SetValue(name, _wtoi(value));
  return written ? CString() : CString(L"the registry cannot be written");
}

CString ApplyIni(const CString& place, const CString& value) {
  CString file, section, key, rest;
  // Cut from the right, so the file may be a whole path: from C:\a\x.ini\Main\Width first Width
  // goes, then Main.
  if (!Split(place, L'\\', rest, key) || !Split(rest, L'\\', file, section))
    return L"an ini file wants FILE\\SECTION\\KEY=value";
  if (file.FindOneOf(L"\\:") < 0) file = VekGeLib::g_strSysPath + file;
  const BOOL written = WritePrivateProfileStringW(section, key, value, file);
  return written ? CString() : file + L" cannot be written";
}

}  // namespace

__time64_t _time64(__time64_t* time) {
  const __time64_t now = stoppedAt.value_or(std::time(nullptr));
  if (time) *time = now;
  return now;
}

int _localtime64_s(std::tm* local, const __time64_t* time) {
  const time_t seconds = *time;
  return localtime_r(&seconds, local) ? 0 : EINVAL;
}

// Added to GetTickCount alone; _time64 does not move with it.
static DWORD passed = 0;

DWORD GetTickCount() {
  using namespace std::chrono;
  return static_cast<DWORD>(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count()) +
         passed;
}

void LetTimePass(DWORD milliseconds) {
  passed += milliseconds;
}

BOOL GetUserNameW(wchar_t* buffer, DWORD* size) {
  CString name = chosenUser;
  if (name.IsEmpty()) {
    const passwd* user = getpwuid(geteuid());
    name = user ? FromUtf8(user->pw_name) : L"user";
  }
  const DWORD needed = name.GetLength() + 1;
  // The size needed counts the closing null: "Li" wants 3. It is reported in either case, but only
  // after the old size has bounded the copy.
  const bool fits = buffer && *size >= needed;
  if (fits) swprintf_s(buffer, *size, L"%s", name);
  *size = needed;
  return fits;
}

CString CopiedText() {
  return CString(QGuiApplication::clipboard()->text().toStdWString());
}
void CopyText(const CString& text) {
  QGuiApplication::clipboard()->setText(QString::fromStdWString(text.Std()));
}

void SetClock(std::optional<__time64_t> time) {
  stoppedAt = time;
}
void SetUserName(const wchar_t* name) {
  chosenUser = name;
}

static CString ApplyCopied(const CString& file) {
  if (file.IsEmpty()) {
    QGuiApplication::clipboard()->clear();
    return CString();
  }
  std::string html;
  if (!ReadWholeFile(HostPath(file), html)) return file + L": this file cannot be read";
  // setMimeData takes ownership, so nothing is deleted here.
  auto* const copied = new QMimeData;
  copied->setHtml(QString::fromStdString(html));
  QGuiApplication::clipboard()->setMimeData(copied);
  return CString();
}

CString ApplySetting(const CString& name, const CString& value, bool& isKnown) {
  isKnown = true;
  if (name == L"clock") return ApplyClock(value);
  if (name == L"user") {
    SetUserName(value);
    return CString();
  }
  if (name == L"copied") return ApplyCopied(value);
  // Stays true when a known setting has a bad value: then the message tells, while false means
  // that the name itself is strange.
  isKnown = name == L"registry" || name == L"ini";
  if (!isKnown) return CString();
  // The first = parts place and value, so a value may contain more of them.
  const int equals = value.Find(L'=');
  if (equals < 0) return name + L" wants a place, \"=\" and a value";
  const CString place = value.Left(equals), text = value.Mid(equals + 1);
  return name == L"ini" ? ApplyIni(place, text) : ApplyRegistry(place, text);
}
