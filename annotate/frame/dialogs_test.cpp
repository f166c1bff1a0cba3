// Panels beside prompts: closing one, by its box or by Escape in it, ends the command. And fields that refuse
// what is typed.
#include "testing/module_test.h"

TEST_F(ModuleTest, ClosedPanelsEndTheirCommand) {
  const std::pair<const wchar_t*, const wchar_t*> panels[] = {
      {L"TSingleAxis", L"1162"}, {L"TInsAxis", L"1155"},       {L"TAddLabel", L"1156"},
      {L"TDimTP", L"1163"},      {L"TDoubleLineDim", L"1163"}, {L"TDimTwoPoint", L"6285"},
      {L"TDimIndoor", L"1157"},  {L"TDIMINDOORJIG", L"1157"},  {L"TTextAddFrame", L"33016"},
      {L"TPassText", L"33009"},  {L"TTextAtrExc", L"1187"}};
  for (const auto& [command, panel] : panels)
    for (const CString end : {L" close", L" key esc"}) {
      Run(CString(L"run ") + command + L"\ndlg " + panel + end + L"\nrun LINE 0,0 1,0 .");
      EXPECT_EQ(Entities().size(), 1u) << CString(command) << end;
      Run(L"run U");
    }
}

TEST_F(ModuleTest, FieldsGoBackToWhatTheirCheckRefuses) {
  Run(LR"(
    run TZElev
    dlg 1043 choose 1111 on
    esc
    run SYMBOL VEK_ELEVATION archElev=0 "text=约 52.50&2.5" .
    edit L
    dlg 1043 click 1127 keys "x" expect 1127 "约 52.50" click 1
    edit L
    dlg 1043 expect 1127 "约 52.50" click 2
    run TPassText
    dlg 33009 click 33015 type 33010 1000000 close
    run TPassText
    dlg 33009 expect 33010 "1e+06" click 33010 keys "x"
    box 1
    dlg 33009 expect 33010 "1e+06" close)");
}
