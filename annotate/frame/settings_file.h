// Where the package keeps settings: files, and the user's registry.
#pragma once

#include <optional>
#include <variant>

#include "platform/windows/base/text.h"
#include "platform/windows/files/registry.h"

// Full path of a file of the package's SYS folder; the file need not exist.
CString FindSysFile(const wchar_t* name);
CString GetDlgDefaultDataIniPath();  // last values of the dialogs, a section for each of them

// A section of an ini file, by default of the one with the last values of the dialogs.
class SettingsSection {
 public:
  explicit SettingsSection(const wchar_t* name, const CString& file = GetDlgDefaultDataIniPath())
      : name_(name), file_(file) {}
  CString Text(const wchar_t* key, const wchar_t* missing = L"") const;
  int Number(const wchar_t* key, int missing = 0) const;
  // A value that is missing stays as it is.
  void Read(const wchar_t* key, CString& value) const { value = Text(key, value); }
  void Read(const wchar_t* key, int& value) const { value = Number(key, value); }
  void Write(const wchar_t* key, const wchar_t* value) const;
  void Write(const wchar_t* key, int value) const;

 private:
  CString name_, file_;
};

enum class SettingsWay { kRead, kWrite };

// Reads or writes settings, so that a dialog names each of its own once:
//
//   void CDlgDelAxisLabel::Exchange(SettingsWay way) {
//     const SettingsExchange stored(section_, way);
//     stored.Value(L"MergeDim", mergeDim_);
//     stored.Value(L"SortLabel", sortLabel_);
//   }
//
// A value that is missing stays as it is.
class SettingsExchange {
 public:
  SettingsExchange(const SettingsSection& store, SettingsWay way) : store_(store), way_(way) {}
  SettingsExchange(const TRegProperty& store, SettingsWay way) : store_(store), way_(way) {}
  SettingsExchange(const wchar_t* section, SettingsWay way)
      : SettingsExchange(SettingsSection(section), way) {}
  bool IsReading() const { return way_ == SettingsWay::kRead; }
  void Value(const wchar_t* key, int& value) const;
  void Value(const wchar_t* key, CString& value) const;
  void Value(const wchar_t* key, double& value) const;  // kept as a text
  void Switch(const wchar_t* key, int& on) const;       // 0 or 1

 private:
  void Pass(const wchar_t* key, auto& value) const;
  const std::variant<SettingsSection, TRegProperty> store_;
  const SettingsWay way_;
};

// The text style that the package sets for a kind of annotation, from TextStyleDef.DAT.
struct TextStyleDefault {
  CString style;
  double height = 0;  // paper millimetres
};
// None: the file is missing, or does not name it. When it cannot be read a message box says so.
std::optional<TextStyleDefault> ReadTextStyleDefault(const wchar_t* kind);

TRegProperty UserSettings();  // options that outlive the program, by name
