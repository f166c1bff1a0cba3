// Picks of one and of several entities.
#include "platform/kernel/services/picks.h"

#include <cwctype>

#include "platform/host/editor/input.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"

wchar_t TypedLetter() {
  wchar_t keyword[512] = L"";
  acedGetInput(keyword);
  for (const wchar_t* c = keyword; *c; c++)
    if (std::iswupper(*c)) return *c;
  return *keyword;
}

static int Pick(const wchar_t* prompt, TEntitySet& entity, TADSGePoint3d& point, const TRBList& filter,
                bool takeFirst) {
  EntityPick pick;
  const int result = AskEntity(prompt, filter, pick, false, 0, takeFirst);
  if (result != RTNORM) return result;
  entity = TEntitySet(pick.entity);
  point = pick.point;
  return result;
}

int SelectEntity(const wchar_t* prompt, TEntitySet& entity, const TRBList& filter) {
  TADSGePoint3d point;
  return Pick(prompt, entity, point, filter, true);
}

int SelectEntity(const wchar_t* prompt, TEntitySet& entity, const TRBList& filter, const wchar_t* keywords,
                 wchar_t& letter) {
  acedInitGet(0, keywords);
  const int result = SelectEntity(prompt, entity, filter);
  if (result == RTKWORD) letter = TypedLetter();
  return result;
}

int SelectEntity(const wchar_t* prompt, TEntitySet& entity, TADSGePoint3d& point, const TRBList& filter) {
  return Pick(prompt, entity, point, filter, false);
}

int SelectNestedEntity(const wchar_t* prompt, TEntitySet& entity, AcGeMatrix3d& toWorld, TADSGePoint3d& point,
                       bool ask, const TRBList& filter) {
  EntityPick pick;
  if (!ask) {
    pick = PickAt(point, filter, true);
    if (pick.entity.isNull()) return RTERROR;
  } else if (const int result = AskEntity(prompt, filter, pick, true); result != RTNORM) {
    return result;
  }
  entity = TEntitySet(pick.entity);
  toWorld = pick.toWorld;
  point = pick.point;
  return RTNORM;
}

static int Select(const wchar_t* prompt, TPickEntSet& entities, const TRBList& filter,
                  const wchar_t* keywords) {
  SelectionRequest request;
  request.addPrompt = request.removePrompt = prompt;
  request.filter = filter;
  request.endAtKeyword = true;
  if (keywords) request.keywords = keywords;
  EntityIds found;
  const int result = AskEntities(request, found);
  entities.Free();
  entities += found;
  return result;
}

bool PickMissed() {
  return GetShortVariable(L"ERRNO") == 7;
}
bool PickEndedByEnter() {
  return GetShortVariable(L"ERRNO") == 52;
}

int SelectEntities(const wchar_t* prompt, TPickEntSet& entities, const TRBList& filter) {
  return Select(prompt, entities, filter, nullptr);
}

int SelectEntities(const wchar_t* prompt, TPickEntSet& entities, const TRBList& filter,
                   const wchar_t* keywords, wchar_t& letter) {
  const int result = Select(prompt, entities, filter, keywords);
  if (result == RTKWORD) letter = TypedLetter();
  return result;
}

THookMsg::THookMsg() = default;
THookMsg::~THookMsg() = default;
int THookMsg::GetValue() const {
  return TheEditor().LastKey();
}
