// The rows of combo boxes and list boxes: texts with data, sorted or not, found by their beginning or whole.
#pragma once

#include <QListWidget>

#include "platform/windows/toolkit/native_window.h"

class ItemList : public QListWidget {
 public:
  ItemList(NativeWindow* window, QWidget* parent);

  int Add(const CString& text, bool sorted);                   // its index
  int Insert(int index, const CString& text);                  // -1: last
  int Remove(int index);                                       // what is left, -1 outside
  int Find(int after, const CString& text, bool whole) const;  // without case, round from after + 1; -1: none
  CString TextAt(int index) const;
  bool Has(int index) const { return index >= 0 && index < count(); }
  uintptr_t Data(int index) const;  // -1 outside
  int SetData(int index, uintptr_t data);
  void Select(int index);  // and shows it; -1: none

  bool ownerDrawn = false;
  int rowHeight = 14;
  NativeWindow* const window;
};
