// What both dialogs of holes share: settings that outlive them, and a choice by size.
#pragma once

#include <variant>

#include "annotate/frame/dialogs.h"

// Values that are read when a dialog is made and written when it goes. They must live longer than this.
class KeptSettings {
 public:
  struct Value {
    const wchar_t* key;
    std::variant<int*, CString*> at;
  };
  KeptSettings(const wchar_t* section, std::vector<Value> values);
  ~KeptSettings();
  KeptSettings(const KeptSettings&) = delete;

 private:
  const wchar_t* const section_;
  const std::vector<Value> values_;
};

class HoleDialog : public PromptDialog {
 protected:
  using PromptDialog::PromptDialog;
  void Fill(int combo, std::initializer_list<const wchar_t*> items);
  void FillSizes(int sign, int size);
  // Takes the fields; where the size is refused, the user reads the complaint and the old size comes back.
  void TakeSize(CString& size, bool (*isNumber)(const wchar_t*), const wchar_t* complaint);
};
