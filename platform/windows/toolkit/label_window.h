// What labels and buttons have in common: a text or a picture, on the ground that the parent chose.
#pragma once

#include "platform/windows/painting/images.h"
#include "platform/windows/toolkit/native_window.h"

class LabelWindow : public NativeWindow {
 public:
  using NativeWindow::NativeWindow;

  void PaintLook() override {
    const ContextColours colours = AskColours(CTLCOLOR_STATIC, ground_);
    textColour_ = colours.text;
    behindText_ = colours.transparent ? QColor() : colours.background;
  }
  std::pair<QColor, QColor> ColoursAt(int, int) override {
    return {textColour_, ground_ == Qt::NoBrush ? kFace : ground_.color()};
  }

  void SetImage(const CBitmap* bitmap) { SetImage(bitmap ? ImageOf(*bitmap) : QImage()); }
  void SetImage(HICON icon) {
    const QImage* image = ImageOfIcon(icon);
    SetImage(image ? *image : QImage());
  }

 protected:
  QImage image_;  // in place of the text
  // As the parent answered in OnCtlColor.
  QColor textColour_ = Qt::black;
  QBrush ground_ = Qt::NoBrush;
  QColor behindText_;  // invalid: transparent

 private:
  void SetImage(const QImage& image) {
    image_ = image;
    Invalidate(true);
  }
};
