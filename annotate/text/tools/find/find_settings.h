// What the dialog of the search remembers while the program runs.
#pragma once

struct FindSettings {
  enum Mode { kReplace, kAround, kCount };  // a text for the hit, texts around it, its number counted on
  int mode = kReplace;
  int usesFind = 1, usesReplace = 1, usesPrefix = 1, usesSuffix = 0, usesIncrement = 1;
  int zooms = 1, lists = 0, isOpen = 0;  // lists: the results; isOpen: the group of settings
  int matchesCase = 1, wholeWords = 0, wildcards = 0, matchesWidth = 0;
  int references = 0, blocks = 1, groups = 1, ignoresHidden = 1;
  int listWider = 0, listHigher = 0;  // than the dialog first showed it, pixels
  // To come back to when the mode no longer counts.
  int formerWholeWords = 0, formerWildcards = 0;

  bool CountsOn() const { return mode == kCount && usesIncrement && usesFind; }
};
extern FindSettings g_findSettings;
