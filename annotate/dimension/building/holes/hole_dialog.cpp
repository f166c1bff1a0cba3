// Settings and sizes in the dialogs of holes.
#include "annotate/dimension/building/holes/hole_dialog.h"

#include "annotate/frame/settings_file.h"
#include "platform/windows/base/crt.h"

KeptSettings::KeptSettings(const wchar_t* section, std::vector<Value> values)
    : section_(section), values_(std::move(values)) {
  const SettingsSection stored(section_);
  for (const auto& [key, at] : values_)
    std::visit([&, key = key](auto* value) { stored.Read(key, *value); }, at);
}

KeptSettings::~KeptSettings() {
  const SettingsSection stored(section_);
  for (const auto& [key, at] : values_)
    std::visit([&, key = key](const auto* value) { stored.Write(key, *value); }, at);
}

void HoleDialog::Fill(int combo, std::initializer_list<const wchar_t*> items) {
  for (const wchar_t* const item : items) static_cast<CComboBox&>(*GetDlgItem(combo)).AddString(item);
}

void HoleDialog::FillSizes(int sign, int size) {
  Fill(sign, {L">", L"≥"});
  Fill(size, {L"100", L"150", L"200", L"250", L"300", L"350"});
}

void HoleDialog::TakeSize(CString& size, bool (*isNumber)(const wchar_t*), const wchar_t* complaint) {
  const CString before = size;
  UpdateData(TRUE);
  if (isNumber(size) && _wtoi(size) > 0) return;
  size = before;
  Tell(*this, complaint, MB_ICONEXCLAMATION);
  UpdateData(FALSE);
}
