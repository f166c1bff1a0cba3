// The numbered lines of a design note. Plain texts and indices.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

using NoteLines = std::vector<CString>;
using LineSelection = std::vector<int>;  // ascending

inline constexpr const wchar_t* kNumberings[] = {L"1.2.3...", L"(1).(2).(3)...", L"1).2).3)...",
                                                 L"①.②.③...", L"一、二、三...",  L"(一)、(二)、(三)...",
                                                 L"A.B.C...", L"a.b.c...",       L"(无)"};
inline constexpr wchar_t kNoTitle[] = L"(无)";

// What stands before a line; nothing beyond the last sign of a numbering.
CString NumberOfLine(int numbering, int index);
// The title on a line of its own, then the lines, padded so that numbers of one and of two digits line up.
CString ComposeNote(const CString& title, const NoteLines& lines, int numbering);

// What was typed and not added, without blanks at its end, behind the last line; no line twice.
void AddTypedLine(NoteLines& lines, CString typed);

// These answer which lines are selected afterwards.
// A copy of the text before, or behind, each selected line; without one at the end.
LineSelection InsertLines(NoteLines& lines, const LineSelection& selected, const CString& text, bool behind);
LineSelection DeleteLines(NoteLines& lines, const LineSelection& selected);  // the lines above them
// By one place. Lines at the end, and selected ones behind those, stay.
LineSelection MoveLines(NoteLines& lines, const LineSelection& selected, bool up);
