// Finding in the texts of entities. Places count in the stored text, codes included.
#pragma once

#include <functional>

#include "platform/kernel/entities/base/sub_text.h"
#include "platform/kernel/geometry/polygon.h"

class AcDbText;

// For each character of a stored text the place where its code begins, a ^ or a %% one; -1 outside codes.
std::vector<int> CodesOf(const CString& text);
std::vector<int> HostCodesOf(const CString& text);  // of a text of the host, which knows %% codes only

// What a hit covers in the drawing: closed polygons on its glyphs, WCS, one for each line. Lower left, lower
// right, upper right and upper left as the text reads.
class TTextRange : public TPDList<ZYGePoly2D> {
 public:
  int GetExtend(TADSGePoint3d& low, TADSGePoint3d& high) const;  // 0 when empty
};

// Appends the area of some signs of a host text.
void AddGlyphArea(const AcDbText& text, int first, int length, TTextRange& range);

// How to search, and what the last search found.
class XFindParser {
 public:
  enum Option : unsigned {
    kIncrement = 1,  // the find text is a first number: hits are its lead followed by it or a higher one
    kMatchCase = 2,
    kWholeWord = 4,  // no letter or digit beside the hit
    // Of acutWcMatch; the leftmost hit, and there all that follows up to the next code, when the pattern fits
    // it, else the shortest.
    kWildcards = 8,
    kMatchWidth = 16,  // half and full width differ
  };
  unsigned GetFindOption() const { return options_; }
  void SetFindOption(unsigned options) { options_ = options; }
  const CString& GetResult() const { return result_; }     // the hit
  const CString& GetDestString() const { return whole_; }  // the stored text that holds it
  // Splits off the number that ends a text.
  void DivideString(const wchar_t* text, CString& lead, CString& number) const;

  // What a hit may do to the numbers of a text: cut them; or not; or it must hold one.
  enum class Numbers { Cut, Whole, Held };
  // First hit at or behind a place; false: none. An empty find text hits the whole of a text that is not
  // empty, from its start only. A hit never cuts a code, and holds codes only when the find text does.
  // readCodes: for a part of a longer text, whose codes go across; else they are those of the text.
  using CodeReader = std::function<std::vector<int>()>;
  bool Find(const CString& text, const CString& find, int from, int& first, int& length,
            const CodeReader& readCodes = nullptr, Numbers numbers = Numbers::Cut);

 private:
  unsigned options_ = 0;
  CString result_, whole_;
};
extern XFindParser g_FindParser;
