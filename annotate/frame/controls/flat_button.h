// The flat button of the module's dialogs, with a fill and a frame for each state. Its template entry has the
// style BS_OWNERDRAW.
#pragma once

#include <initializer_list>

#include "annotate/frame/controls/hover_button.h"

class CButtonEx : public HoverButton {
  DECLARE_DYNAMIC(CButtonEx)
 public:
  // Fills of the states. Only product 2 has colours of its own: in others these calls change nothing.
  void SetPressedColor(COLORREF fill);
  void SetNormalColor(COLORREF fill);
  void SetHoverColor(COLORREF fill);
  UINT iconId = 0;  // shown in place of the text by a button of the style BS_ICON

  void DrawItem(DRAWITEMSTRUCT* item) override;

 private:
  struct Look {
    COLORREF fill, frame;
  };
  Look pressed_{0xD6D6D6, 0xADADAD}, normal_{0xD6D6D6, 0xADADAD}, hover_{0xF9F2EC, 0xDDA822};
};

// The light blue that dialogs of product 2 give their buttons, in every state.
void TintButtons(std::initializer_list<CButtonEx*> buttons);
