// A report list and its header.
#pragma once

#include <QHeaderView>
#include <QTreeWidget>

#include "platform/windows/controls/lists.h"
#include "platform/windows/toolkit/native_window.h"

class HeaderWindow;

class HeaderWidget : public QHeaderView {
 public:
  explicit HeaderWidget(QWidget* parent);
  HeaderWindow* window = nullptr;
  int shownHeight;

 protected:
  void paintSection(QPainter* painter, const QRect& rect, int index) const override;
  QSize sizeHint() const override { return QSize(QHeaderView::sizeHint().width(), shownHeight); }
};

class HeaderWindow : public NativeWindow {
 public:
  HeaderWindow(const Making& making, HeaderWidget* widget) : NativeWindow(making, widget), header(widget) {
    widget->window = this;
  }
  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override;
  QWidget* PaintedWidget() const override { return header->viewport(); }
  void WidgetMoved() override;   // the list arranges it
  void StyleChanged() override;  // the class of a subclassed header may ask for another height

  HeaderWidget* header;
  std::vector<bool> ownerDrawn;

 private:
  CPoint down_;
  int length_ = 0;
};

class ListWindow : public NativeWindow {
 public:
  explicit ListWindow(const Making& making);
  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override;
  bool TakesFocus() const override { return true; }
  bool WantsWheel() const override { return true; }
  bool WantsKey(int key) const override { return key >= VK_PRIOR && key <= VK_DOWN; }
  QWidget* PaintedWidget() const override { return view ? view->viewport() : nullptr; }
  void FontChanged() override { widget->setFont(shownFont); }
  // Colours of a cell as the owner wishes in NM_CUSTOMDRAW.
  std::pair<QColor, QColor> ColoursAt(int row, int column) override;

  bool Has(int row) const { return row >= 0 && row < view->topLevelItemCount(); }
  QTreeWidgetItem* Row(int row) const { return Has(row) ? view->topLevelItem(row) : nullptr; }
  LPARAM Data(int row) const {
    return Has(row) ? static_cast<LPARAM>(Row(row)->data(0, kData).toLongLong()) : 0;
  }
  bool IsChecked(int row) const;
  void Check(int row, bool on);
  LVHITTESTINFO HitTest(CPoint point) const;
  QRect CellRect(int row, int column) const;

  // Changes of state wait until the step that made them is done; Tell sends them out one by one.
  void Tell();
  void Quietly(const std::function<void()>& act);  // nobody is told of what changes

  static constexpr int kData = Qt::UserRole, kRowHeight = 17;
  QPointer<QTreeWidget> view;
  HeaderWindow* header = nullptr;
  DWORD extended = 0;
  int mark = -1;
  COLORREF textColour = 0;

 private:
  struct StateChange {
    int row;
    UINT from, to;
  };
  void Note(const QItemSelection& rows, UINT from, UINT to);
  void Clicked(UINT code, CPoint point);
  void TellScroll();

  std::vector<StateChange> changes_;
  int scrolled_ = 0;
};
