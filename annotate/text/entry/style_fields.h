// A text style as the style manager shows it, and what the user changed in it.
#pragma once

#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/text/entry/fonts.h"

class AcDbTextStyleTableRecord;

// What a field shows shortened (numbers, the file of a font, bold and italic) counts in full until the user
// changes the field: only then does the record get what stands there.
class StyleFields {
 public:
  enum Kind { kShapeFonts, kWindowsFont };
  struct Values {
    CString height, width;  // paper millimetres; width / height of the signs
    int kind = kShapeFonts;
    StyleFonts fonts;                     // of the style's kind
    CString westernHeight, westernWidth;  // / those of Chinese signs
    int colour = 0;                       // index; 0: texts keep their own
    friend bool operator==(const Values&, const Values&) = default;
  };
  Values now;

  void Load(AcDbObjectId style);
  bool IsChanged() const { return now != loaded_; }
  // The other kind of font begins without a choice, or with the usual one; the old kind with the old fonts.
  void ChangeKind(int kind);
  // Why these fonts cannot be given to a style; "" when they can.
  CString FontProblem() const;
  void WriteTo(AcDbTextStyleTableRecord& style) const;

 private:
  bool HasNewFonts() const { return now.kind != loaded_.kind || now.fonts != loaded_.fonts; }
  Values loaded_;
  ShownNumber height_, width_, westernHeight_, westernWidth_;
};
