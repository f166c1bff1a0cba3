// Variables as commands read and write them.
#include "platform/host/editor/editor.h"
#include "testing/drawing_test.h"

using VariableTest = DrawingTest;

// Names match in either case: the 512 written through "osmode" is read back through "OSMODE". A
// real is refused for a short even when it is whole, as 512.0 is here.
TEST_F(VariableTest, RefuseWhatIsNotTheirs) {
  const struct {
    const wchar_t* name;
    resbuf* value;
    int code;
  } cases[] = {
      {L"osmode", acutBuildList(RTSHORT, 512, RTNONE), RTNORM},
      {L"OSMODE", acutBuildList(RTREAL, 512.0, RTNONE), RTERROR},
      {L"NOSUCH", acutBuildList(RTSHORT, 1, RTNONE), RTERROR},
      {L"CMDACTIVE", acutBuildList(RTSHORT, 1, RTNONE), RTERROR},
      {L"DWGPREFIX", acutBuildList(RTSTR, L"C:\\", RTNONE), RTERROR},
      {L"CLAYER", acutBuildList(RTSTR, L"NOSUCH", RTNONE), RTERROR},
      {L"USERS3", acutBuildList(RTSTR, L"EditObj", RTNONE), RTNORM},
  };
  for (const auto& [name, value, code] : cases) {
    EXPECT_EQ(acedSetVar(name, value), code) << ToUtf8(name);
    // acutBuildList allocates the list and leaves it to the caller, so it is released once its row
    // has been checked.
    acutRelRb(value);
  }
  resbuf value;
  EXPECT_EQ(acedGetVar(L"OSMODE", &value), RTNORM);
  EXPECT_EQ(value.restype, RTSHORT);
  EXPECT_EQ(value.resval.rint, 512);
  EXPECT_EQ(acedGetVar(L"NOSUCH", &value), RTERROR);
}

// The compared text is CTAB, TILEMODE and CVPORT in that order. TILEMODE 0 names no tab, yet it
// has to lead back to the sheet that was left before.
TEST_F(VariableTest, TellWhichSpaceIsCurrent) {
  const auto state = [] {
    return GetTextVariable(L"CTAB") + L" " + VariableAsText(L"TILEMODE") + L" " + VariableAsText(L"CVPORT");
  };
  EXPECT_EQ(state(), CString(L"Model 1 2"));
  Run(L"run LAYOUT N Sheet");
  EXPECT_EQ(state(), CString(L"Sheet 0 1"));
  Run(L"set TILEMODE 1");
  EXPECT_EQ(state(), CString(L"Model 1 2"));
  Run(L"set TILEMODE 0");
  EXPECT_EQ(state(), CString(L"Sheet 0 1"));
}

TEST_F(VariableTest, ThePlanAndItsSheetsHaveSystemsOfTheirOwn) {
  // The plan's origin is 1000,0 and its x axis points up the world's y axis, so 10,0 there becomes
  // 1000,10. The new sheet still starts with the world's system.
  Run(L"run UCS 1000,0 1000,1000\nrun LAYOUT N Sheet");
  EXPECT_EQ(ToWorld({10, 0, 0}), AcGePoint3d(10, 0, 0));
  Run(L"run UCS M 5,5");
  EXPECT_EQ(ToWorld({10, 0, 0}), AcGePoint3d(15, 5, 0));
  Run(L"set CVPORT 2");
  EXPECT_EQ(ToWorld({10, 0, 0}), AcGePoint3d(1000, 10, 0));
  Run(L"set TILEMODE 1");
  EXPECT_EQ(ToWorld({10, 0, 0}), AcGePoint3d(1000, 10, 0));
}

TEST_F(VariableTest, PickBoxWidensTheHit) {
  Run(L"run LINE 0,0 100,0 .");
  // Ten pixels in drawing units, so the distance fits whatever zoom the view has.
  const double away = 10 * CurrentView().PixelSize();
  EXPECT_TRUE(PickAt({50, away}, nullptr).entity.isNull());
  SetVariable(L"PICKBOX", 12);
  EXPECT_FALSE(PickAt({50, away}, nullptr).entity.isNull());
}
