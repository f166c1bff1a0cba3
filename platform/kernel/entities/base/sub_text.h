// The parts of an entity's texts, and finding and replacing in them. Indices count from 0.
#pragma once

#include "platform/kernel/geometry/point.h"
#include "platform/windows/base/text.h"

class TWCString;

// One text of an entity: a line, a cell, a number. The caller of GetSubText owns it.
class TSubText {
 public:
  TSubText(int index, const CString& text, const TADSGePoint3d& low, const TADSGePoint3d& high)
      : index_(index), text_(text), low_(low), high_(high) {}
  int GetIndex() const { return index_; }
  const CString& GetText() const { return text_; }  // as shown
  // Its box, with the entity turned to rotation 0.
  void GetExtent2d(TADSGePoint3d& low, TADSGePoint3d& high) const { low = low_, high = high_; }

 private:
  int index_;
  CString text_;
  TADSGePoint3d low_, high_;
};

// A place in the stored text of a sub-text, codes included.
struct TTextPosition {
  TTextPosition(int character = -1, int subText = 0, int length = 0)
      : character(character), subText(subText), length(length) {}
  bool operator!() const { return character < 0; }  // no (further) hit
  int character, subText, length;
};

class TTextRange;  // the glyph areas of a hit (platform/kernel/entities/text/text_search.h)
