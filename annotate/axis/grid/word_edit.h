// A field that tells its dialog whenever a word ends: by Enter, a blank or a comma.
#pragma once

#include "platform/windows/controls/controls.h"

inline constexpr WORD kWordEnded = 0x465;  // notification code to the parent

class CEditEx : public CEdit {
  DECLARE_DYNAMIC(CEditEx)
 public:
  BOOL PreTranslateMessage(MSG* message) override;
};
