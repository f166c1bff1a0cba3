// The user picks entities. Results:
//   hit RTNORM · nothing hit, or what the filter refuses: RTERROR, PickMissed · Enter, blank, right click:
//   RTERROR, PickEndedByEnter · Esc RTCAN · keyword RTKWORD, letter = its first capital as the list has it.
// A pick never asks again by itself; the caller does so on a miss. Points UCS; the point lies on the curve
// that was hit.
#pragma once

#include "platform/kernel/services/entity_sets.h"

// After RTKWORD from any prompt: the letter of the keyword, its first capital as the list has it.
wchar_t TypedLetter();

// One entity. The first match of a selection made beforehand is taken without a prompt, and that selection
// emptied.
int SelectEntity(const wchar_t* prompt, TEntitySet& entity, const TRBList& filter);
int SelectEntity(const wchar_t* prompt, TEntitySet& entity, const TRBList& filter, const wchar_t* keywords,
                 wchar_t& letter);
// Point forms: what was selected beforehand is ignored.
int SelectEntity(const wchar_t* prompt, TEntitySet& entity, TADSGePoint3d& point, const TRBList& filter);

// The innermost entity inside block references, with the way from its block to the world. ask false: tests
// the given point without a prompt. The filter is for what stands in the drawing itself.
int SelectNestedEntity(const wchar_t* prompt, TEntitySet& entity, AcGeMatrix3d& toWorld, TADSGePoint3d& point,
                       bool ask = true, const TRBList& filter = {});

// Why the latest pick gave RTERROR.
bool PickMissed();
bool PickEndedByEnter();

// Several entities, until Enter. Enter with nothing selected is RTERROR, PickEndedByEnter; after anything but
// RTNORM the set is empty.
int SelectEntities(const wchar_t* prompt, TPickEntSet& entities, const TRBList& filter);
int SelectEntities(const wchar_t* prompt, TPickEntSet& entities, const TRBList& filter,
                   const wchar_t* keywords, wchar_t& letter);

// How the user ended the latest prompt while this object lives: the key or button (Enter, Esc, blank, right
// click), 0 after a pick, a miss or posted input.
class THookMsg {
 public:
  THookMsg();
  ~THookMsg();
  int GetValue() const;
};

// Between start and end the entity of the given types under the cursor is highlighted and kept in the set.
void SetHandCursorSelectEntity(TEntitySet& entity);
void SetHandCursorSelectType(const wchar_t* dxfNames);
void StartChangeCursor();
void EndChangeCursor();
BOOL MouseMoveMonitorByHandCursor(MSG* message);  // a message filter; swallows nothing

// The names by which other modules of the package know these functions.
template <class... Arguments>
int TaPh23shdLjsh1(Arguments&&... arguments) {
  return SelectEntity(std::forward<Arguments>(arguments)...);
}
template <class... Arguments>
int TaPhs12hdLUOjsh3(Arguments&&... arguments) {
  return SelectEntities(std::forward<Arguments>(arguments)...);
}
template <class... Arguments>
int TaPhsU12hdLjsh3(Arguments&&... arguments) {
  return SelectNestedEntity(std::forward<Arguments>(arguments)...);
}
