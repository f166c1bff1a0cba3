// Finding in the texts of entities. Places count in the stored text, codes included.
#pragma once

#include <functional>

#include "platform/kernel/entities/base/sub_text.h"
#include "platform/kernel/geometry/polygon.h"

class AcDbText;

// For each character of a stored text the place where its code begins, a ^ or a %% one; -1 outside codes.
std::vector<int> CodesOf(const CString& text);
std::vector<int> HostCodesOf(const CString& text);  // of a text of the host, which knows %% codes only

// What in a text was measured, or stands for something else: its numbers are found as a whole or not at all,
// and none of them counts on.
enum class Measured {
  kNone,
  kSizes,    // numbers that are written as sizes: 310*310, Φ300, 2.100M, 10.80m²
  kNumbers,  // all numbers
  kAll       // the text itself: what stands beside its numbers changes with them only
};
// Marks it in the codes of the text, by places below -1.
std::vector<int> WithMeasured(const CString& text, std::vector<int> codes, Measured what);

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

  // First hit at or behind a place; false: none. An empty find text hits the whole of a text that is not
  // empty, from its start only. A hit never cuts a code, and holds codes only when the find text does.
  // readCodes: with what was measured, or of a longer text, whose codes go across; else those of the text.
  using CodeReader = std::function<std::vector<int>()>;
  bool Find(const CString& text, const CString& find, int from, int& first, int& length,
            const CodeReader& readCodes = nullptr);

 private:
  unsigned options_ = kMatchCase;
  CString result_, whole_;
};
extern XFindParser g_FindParser;
