// Kinds of openings by the letters of their numbers.
#include "platform/kernel/services/opening_labels.h"

// Answers from fixed tables which kinds of opening belong to a label prefix, and which keys and
// names there are. GetTypeByLabel searches kKinds; the other lists are written out separately, so
// a new kind must be entered in each place that should offer it. The list functions empty their
// output before filling it.
static constexpr struct {
  const wchar_t *prefix, *name, *key;
} kKinds[] = {{L"M", L"门", L"Door"},        {L"FM", L"防火门", L"Door"},   {L"FM甲", L"防火门", L"Door"},
              {L"FM乙", L"防火门", L"Door"}, {L"FM丙", L"防火门", L"Door"}, {L"ZM", L"子母门", L"TwoDoor"},
              {L"C", L"窗", L"Window"},      {L"HC", L"弧窗", L"ArcWin"},   {L"MLC", L"门联窗", L"DoorWin"},
              {L"DK", L"洞口", L"Hole"},     {L"YD", L"圆洞", L"Hole"},     {L"ZJC", L"转角窗", L""},
              {L"DC", L"带形窗", L""},       {L"LHC", L"老虎窗", L""}};

int TOpeningLabelData::GetCalWidthRule() {
  return calWidthRule;
}

// The whole prefix has to match, in upper or lower case: fm gives 防火门 with Door, while FM1 leaves
// both lists empty. Names and keys run in parallel, and kinds such as ZJC have an empty key, so a
// hit shows in the number of names and not in the key's text.
void TOpeningLabelData::GetTypeByLabel(const wchar_t* prefix, TWCStringList& names, TWCStringList& keys) {
  names.Free(), keys.Free();
  for (const auto& kind : kKinds)
    if (CString(prefix).CompareNoCase(kind.prefix) == 0) names.Append(kind.name), keys.Append(kind.key);
}

void TOpeningLabelData::GetLabelArray(TWCStringList& keys) {
  keys.Free();
  for (const wchar_t* key :
       {L"Door", L"TwoDoor", L"Window", L"ArcWin", L"DoorWin", L"CornerWin", L"GroupOpening", L"Hole"})
    keys.Append(key);
}

void TOpeningLabelData::GetAllOpeningType(TWCStringList& names) {
  names.Free();
  for (const wchar_t* name : {L"门", L"防火门", L"子母门", L"窗", L"弧窗", L"门联窗", L"组合门窗", L"转角窗",
                              L"带形窗", L"老虎窗", L"墙洞", L"圆洞"})
    names.Append(name);
}
