// A block in the place of a cell's text. The text then describes it.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

class AcDbBlockReference;

struct TCellBlockInsert {
  enum Flag : unsigned {
    kAutoSize = 1,    // as large as the cell allows; else its own size times the scales
    kUniform = 2,     // one scale for width and height
    kAttributes = 8,  // shows the attribute values
    kSquare = 16      // fitted into a square
  };
  CString m_sBlockName;
  unsigned m_nFlag = kAutoSize | kUniform;
  double m_dScale[3] = {1, 1, 1};
  std::vector<std::pair<CString, CString>> m_attributes;  // tags and values

  bool ParserDesc(const CString& text);  // false: the text describes no block; nothing changes
  CString OutputDesc() const;            // "{BLOCK=...}"
  // A reference to the block gets the values that show, in their places.
  void AddAttributes(AcDbBlockReference& reference) const;
};
