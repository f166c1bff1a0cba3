// The numbers of axes. A main number is made of digit runs and single letters ("1", "A", "A1", "A-1"); a sub
// number counts the axes after a main one: count "/" main number ("1/A", in zone 1 also "1-1/A"). Before the
// first main number sub numbers count down and their base begins with 0: "2/02", "1/02", "2". The letters I,
// O and Z are not used.
#pragma once

#include "platform/kernel/services/wide_text.h"

// What becomes of the numbers behind one that changes: they stay, or go on from it; then those of other zones
// ("2-1" behind "1-3") stay, too, or not.
enum Renumbering { kKeepOthers, kSameZone, kAllZones };
// As users are asked: whether the others are renumbered.
constexpr Renumbering RenumberIf(bool isWanted) {
  return isWanted ? kSameZone : kKeepOthers;
}

bool IsSubAxisNumber(const CString& number);
bool StandsBeforeFirst(const CString& number);  // "1/02": counts down to the main number that comes next

class XAxisNoParser {
 public:
  // rule 0: the last item of a main number changes, 1: the first.
  XAxisNoParser(const wchar_t* number, int rule = 0) : number_(number), rule_(rule) {}
  // The number that follows: a main one, or a sub one.
  int GetNext(TWCString& next, int toMain) const;
  // Turns a main number into the tail of the sub numbers that stand before it: "2" to "/02", "A-2" to
  // "/A-02". true when it has a zone, the part before "-".
  static bool GetRegion(CString& number);

 private:
  CString number_;
  int rule_;
};

// Numbers `numbers` from index `from` on as successors of what stands before; what has no number stays
// without. subs: whether an axis carries a sub number. before: the number in front of all; empty: none.
// Other zones ("2-1" behind "1-3") keep their numbers, unless allZones.
void RenumberAxes(std::vector<CString>& numbers, const std::vector<bool>& subs, int from, int rule,
                  const CString& before = {}, bool allZones = false);
