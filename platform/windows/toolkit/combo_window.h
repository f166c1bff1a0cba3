// A combo box: its closed height is fixed, the height in the template is that of the list.
#pragma once

#include "platform/windows/toolkit/edit_window.h"
#include "platform/windows/toolkit/item_list.h"

class ComboWindow : public NativeWindow {
 public:
  explicit ComboWindow(const Making& making);

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override;
  CRect Adjusted(CRect wanted) const override;
  CString Text() const override;
  void SetText(const CString& to) override;
  void Enable(bool on) override;
  bool TakesFocus() const override { return true; }
  NativeWindow* FocusTarget() override { return edit ? static_cast<NativeWindow*>(edit) : this; }
  bool WantsKey(int key) const override;
  void StyleChanged() override;
  void FontChanged() override;
  void Paint(QPainter& painter, QRect area);

  void Select(int index);  // by code; -1: none
  void Choose(int index);  // by the user: the codes of a choice
  void Drop(bool open);
  void Closed();
  void Key(int key);

  QPointer<ItemList> list;
  EditWindow* edit = nullptr;  // of an editable one
  int selected = -1, droppedWidth = 0;
  bool dropped = false;

 private:
  void Arrange();
  void LoseFocus();
  int closedHeight_ = 20, dropHeight_ = 0;
  bool chosen_ = false;
  bool entered_ = false;  // had the keyboard; the first time all is selected, so that typing replaces it
};
