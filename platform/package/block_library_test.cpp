// Choosing items of library files, as the commands of other modules do it.

#include <gtest/gtest.h>

#include "platform/host/editor/modules.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/paths.h"
#include "testing/dialog_script.h"

// What the function answers to a list with that library and item.
static CString Choose(const wchar_t* function, const CString& library, const wchar_t* item) {
  // The function's name stands first in the list, then its arguments in order: library, T and
  // item.
  resbuf* const arguments =
      acutBuildList(RTSTR, function, RTSTR, library.GetString(), RTT, RTSTR, item, RTNONE);
  resbuf* result = nullptr;
  const int code = acedInvoke(arguments, &result);
  // The code is put into words first. A result list replaces them below, so "nil" is an answer
  // that came and "no answer" is RTNORM without a list.
  CString answer = code == RTNORM ? L"no answer" : code == RTCAN ? L"cancelled" : L"failed";
  if (result) answer = result->restype == RTSTR ? result->resval.rstring : L"nil";
  // The answer holds its own copy of the text by now, so both lists can go.
  acutRelRb(arguments);
  acutRelRb(result);
  return answer;
}

TEST(BlockLibrary, AnswersTheItemThatWasChosen) {
  TestEditor editor;
  ASSERT_TRUE(acrxLoadModule(L"vek_blklib.arx", true, true)) << ToUtf8(ModuleError().Std());
  EXPECT_TRUE(IsModuleLoaded(L"vek_blklib"));
  const CString sheets = VekGeLib::g_sDwbPath + L"sheet.TKW",
                plans =
                    VekGeLib::g_sDwbPath.Left(VekGeLib::g_sDwbPath.GetLength() - 5) + L"\\ddbl\\二维图库.TKW";

  editor.steps = {[] { WORK(L"254", L"choose 10 \"坐标表\""); }, [] { WORK(L"254", L"click 1"); }};
  EXPECT_EQ(Choose(L"IGKW", sheets, L"Sheet(00000002)"), L"Sheet(00000026)");
  editor.steps = {[] { WORK(L"254", L"click 1"); }};  // the one chosen before
  EXPECT_EQ(Choose(L"IGKW", sheets, L"Sheet(00000002)"), L"Sheet(00000002)");
  editor.steps = {[] { WORK(L"254", L"click 1"); }};
  EXPECT_EQ(Choose(L"IGKW", sheets, L""), L"nil");
  // The double click has to choose and close by itself, as no click on 1 follows.
  editor.steps = {[] { WORK(L"254", L"double 10 10,8"); }};
  EXPECT_EQ(Choose(L"Itkwman", plans, L""), L"V:\\vek\\ddbl\\二维图库.tk(00000001)");
  EXPECT_EQ(Choose(L"IGKW", sheets, L"Sheet(00000002)"), L"cancelled");
  // Expected here is a code that is neither RTNORM nor RTCAN, and no result list.
  EXPECT_EQ(Choose(L"IGKW", L"V:\\vek\\Dwb\\none.TKW", L""), L"failed");
}
