// A tree: items with data and check boxes, labels edited in place.
#pragma once

#include <QTreeWidget>

#include "platform/windows/controls/controls.h"
#include "platform/windows/controls/lists.h"
#include "platform/windows/toolkit/native_window.h"

class TreeWindow : public NativeWindow {
 public:
  explicit TreeWindow(const Making& making);
  ~TreeWindow() override;
  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override;
  bool TakesFocus() const override { return true; }
  bool WantsWheel() const override { return true; }
  bool WantsKey(int key) const override {
    return (key >= VK_PRIOR && key <= VK_DOWN) || (edit && key != VK_TAB);
  }
  QWidget* PaintedWidget() const override { return view ? view->viewport() : nullptr; }
  void FontChanged() override { widget->setFont(shownFont); }

  const QImage* ImageAt(const QTreeWidgetItem* item) const;  // null: none
  int BoxWidth() const { return style & TVS_CHECKBOXES ? 16 : 0; }
  QRect RowRect(const QTreeWidgetItem* item) const;  // from the check box on; pixels of the control
  QRect TextRect(const QTreeWidgetItem* item) const;
  void ScrollTo(QTreeWidgetItem* item, int room = 0);  // its label, and so much from its beginning on
  QTreeWidgetItem* HitTest(CPoint point, UINT& flags) const;
  bool IsChecked(const QTreeWidgetItem* item) const;
  void Check(QTreeWidgetItem* item, bool on);

  void TellSelection(UINT action);          // when it is another item than last told
  CEdit* BeginEdit(QTreeWidgetItem* item);  // null when the owner refuses
  void EndEdit(bool cancel);

  static constexpr int kData = Qt::UserRole, kImage = Qt::UserRole + 1, kSelectedImage = Qt::UserRole + 2;
  static constexpr int kRowHeight = 17;
  QPointer<QTreeWidget> view;
  QTreeWidgetItem *selected = nullptr, *drop = nullptr;
  CImageList* images = nullptr;
  std::unique_ptr<CEdit> edit;  // while a label is edited

 private:
  void Press(WPARAM wParam, LPARAM lParam);
  void MovePointer(WPARAM wParam, LPARAM lParam);
  void Release(WPARAM wParam, LPARAM lParam);
  void PressKey(WPARAM key);

  QTreeWidgetItem *down_ = nullptr, *edited_ = nullptr;
  UINT downFlags_ = 0;
  CPoint downPoint_;
  bool ending_ = false;
};
