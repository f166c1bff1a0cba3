// Text fields of one line or many. Positions are those of the windows: a line end counts two.
#pragma once

#include <QLineEdit>
#include <QPlainTextEdit>
#include <functional>

#include "platform/windows/toolkit/native_window.h"

class EditWindow : public NativeWindow {
 public:
  explicit EditWindow(const Making& making);
  EditWindow(const Making& making, QLineEdit* line);  // the inner one of a combo box

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override;
  CString Text() const override;
  void SetText(const CString& to) override;  // one line: tells of the change
  void Put(const CString& to);               // tells nobody
  bool TakesFocus() const override { return true; }
  bool WantsKey(int key) const override;
  bool WantsWheel() const override { return page_ != nullptr; }
  void FontChanged() override;
  void StyleChanged() override;
  void PaintLook() override;
  std::pair<QColor, QColor> ColoursAt(int row, int column) override;
  QWidget* PaintedWidget() const override;

  void GetSel(int& start, int& end) const;
  void SetSel(int start, int end);
  void ReplaceSel(const CString& by);
  // By the user or as if: tells when the text differs afterwards.
  void Change(const std::function<void()>& act);
  struct Line {
    int start = 0, length = 0;
  };
  std::vector<Line> Lines() const;  // as shown: wrapped ones too
  int PositionAt(CPoint point) const;
  CPoint Caret() const;
  void ScrollToCaret();

  QLineEdit* line_ = nullptr;
  QPlainTextEdit* page_ = nullptr;
  std::function<void(bool up)> stepByKey;  // the arrow keys work the arrows that belong to the field

 private:
  bool inner_ = false;  // of a combo box
  void Prepare();
  void SelectToBlanks();
  QString Raw() const;
  int Shown(int units) const;  // position of the window for one of the toolkit
  int Stored(int position) const;
  QPalette plain_;
};
