// Finding and replacing in all texts of the drawing.
#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

#include "annotate/frame/dialogs.h"
#include "annotate/text/tools/find/find_list_dialog.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/dictionary.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/texts.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/symbol/drawing_name.h"
#include "platform/kernel/entities/symbol/index_pointer.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/window/window_place.h"
#include "testing/module_test.h"

// Runs the commands through scripts and then checks what the drawing holds. A script names the
// dialog's controls by number: 1000 takes the text to find, 1001 its replacement, 5076 goes to the
// next hit, 5077 replaces the one shown and 5078 replaces them all. The dialog reports in a
// message box, which Summary boils down to two numbers, found and replaced. What the dialog
// remembers is global, so the fixture resets it after each test, while several runs within one
// test share it.
class FindAndReplace : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    // Closed by default; the options that the scripts click belong to this group.
    g_findSettings.isOpen = 1;
  }
  void TearDown() override {
    g_findSettings = FindSettings();
    ForgetShownBoxes();
    ModuleTest::TearDown();
  }
  void Add(std::unique_ptr<AcDbEntity> entity) {
    auto* const drawing = acDocManager->curDocument()->database();
    ObjectGuard<AcDbBlockTableRecord> space(drawing->ModelSpaceId(), AcDb::kForWrite);
    AcDbObjectId id;
    ASSERT_EQ(space->appendAcDbEntity(id, entity.get()), Acad::eOk);
    // The drawing owns the entity once it is appended, so the pointer lets go of it, and closing
    // it lets the commands open it later. If appending fails, the assertion leaves this helper and
    // the pointer still frees the entity.
    entity.release()->close();
  }
  // Replaces everywhere in one go; the summary's numbers.
  static std::string ReplaceAll(const CString& find, const CString& by) {
    ForgetShownBoxes();
    Run(L"run TRepFind\ndlg 5028 type 1000 \"" + find + L"\"\ndlg 5028 type 1001 \"" + by +
        L"\"\ndlg 5028 click 5078\nbox 1\ndlg 5028 close");
    return Summary();
  }
  // Keeps the digits of the last box and makes one blank of whatever stands between them, so a
  // text with 7 and 7 in it gives "7 7". A box without digits gives an empty string, as does no
  // box at all, which is why ReplaceAll forgets earlier boxes before it runs.
  static std::string Summary() {
    const CString text = ShownBoxes().empty() ? CString() : ShownBoxes().back().text;
    CString numbers;
    for (const wchar_t sign : text.Std())
      if (sign >= L'0' && sign <= L'9')
        numbers += sign;
      else if (!numbers.IsEmpty() && numbers.Right(1) != L" ")
        numbers += L' ';
    return ToUtf8(numbers.Trim().Std());
  }
};

TEST_F(FindAndReplace, EveryKindOfTextKeepsItsCodes) {
  Run(LR"(
    run SYMBOL VEK_TEXT location=0,0 "text=m^U2^U C1" .
    run SYMBOL VEK_MTEXT location=0,2000 "text=one C1\ntwo C1" .
    run TEXT 0,4000 300 0 C1%%d
    run TDimMP 0,6000 100,6000 50,7000 .)");
  auto paragraph = std::make_unique<AcDbMText>();
  // Holds three hits. The C1 of the font name and the C1 of the colour code are formatting and
  // don't count, but the C before the colour code and the 1 behind it read as one C1. The other
  // two follow the escaped brace and the paragraph break.
  paragraph->setContents(L"{\\fC1|b0;a C\\C1;1} \\{C1;\\PC1");
  paragraph->setTextHeight(300);
  Add(std::move(paragraph));
  // Seven hits: one in the first text, two in the one of two lines, one before %%d and three in
  // the paragraph. The backslash of the replacement is doubled only in the paragraph, where a
  // single one would begin a code.
  EXPECT_EQ(ReplaceAll(L"C1", L"D\\2"), "7 7");
  EXPECT_EQ(EntitiesOf<TDbText>().at(0)->GetText(), L"m^U2^U D\\2");
  EXPECT_EQ(EntitiesOf<TDbText>().at(1)->GetText(), L"one D\\2\r\ntwo D\\2");
  EXPECT_EQ(CString(EntitiesOf<AcDbText>().at(0)->textString()), L"D\\2%%d");
  EXPECT_EQ(CString(EntitiesOf<AcDbMText>().at(0)->contents()),
            L"{\\fC1|b0;a D\\\\2\\C1;} \\{D\\\\2;\\PD\\\\2");
  EXPECT_EQ(ReplaceAll(L"100", L"见平面"), "1 1");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(0)->GetText(0), L"见平面");
  Run(L"run U");  // a press of a button is one step
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(0)->GetText(0), L"100");
}

TEST_F(FindAndReplace, MeasuredNumbersAreFoundAsAWhole) {
  Run(LR"(
    run TDimMP 0,0 2400,0 100,800 .
    run CIRCLE 0,9000 1240
    run TDimRad
    pick 1240,9000
    run TMElev
    pt 0,0
    pt 1000,1000
    pt 0,3240
    pt 0,-2400
    esc)");
  auto* const host = new AcDbRotatedDimension(0, {0, 0, 0}, {2400, 0, 0}, {0, 1800, 0});
  Add(std::unique_ptr<AcDbEntity>(host));
  // The drawing shows 2400 twice, a radius of 1240 and the heights 3.240 and -2.400. Each of these
  // strings is only a piece of such a number, even 2.400, which lacks its sign, so none is a hit.
  for (const wchar_t* const part : {L"240", L"R", L".24", L"2.400"})
    EXPECT_EQ(ReplaceAll(part, L"7"), "0 0") << CString(part);
  // 1190 switches to counting numbers on by the step in 1172, which must leave measured values
  // alone as well. The mode is remembered, so 1188 goes back to plain replacing before the next
  // ReplaceAll.
  Run(L"run TRepFind\ndlg 5028 click 1190 type 1000 \"1\" type 1172 \"1\" click 5078\nbox 1\ndlg 5028 click "
      L"1188 close");
  EXPECT_EQ(Summary(), "0 0");
  EXPECT_EQ(ReplaceAll(L"2400", L"见平面"), "2 2");
  // The guard lives only as long as this statement, so the dimension is closed again when the
  // command wants to write to it.
  if (const ObjectGuard<AcDbRotatedDimension> opened(host->objectId(), AcDb::kForWrite); opened)
    opened->setDimensionText(L"约<>约");
  EXPECT_EQ(ReplaceAll(L"240", L"200"), "0 0");
  EXPECT_EQ(ReplaceAll(L"约", L"大约"), "2 2");
  EXPECT_EQ(CString(host->dimensionText()), L"大约<>大约") << "it goes on measuring";
  EXPECT_EQ(ReplaceAll(L"3.240", L"3.300"), "1 1");
}

// The number that shows again is no further hit.
TEST_F(FindAndReplace, DimensionsWithoutATextMeasureAgain) {
  auto* const host = new AcDbRotatedDimension(0, {0, 0, 0}, {2400, 0, 0}, {0, 1800, 0});
  Add(std::unique_ptr<AcDbEntity>(host));
  struct Case {
    const wchar_t *own, *find;
    std::string summary;
    const wchar_t* left;
  };
  // An empty replacement for a measured 2400 leaves the dimension as it was, hence one found and
  // none replaced. A typed 2400 is removed, and the dimension then measures 2400 again. Taking
  // both 约 from 约<>约 leaves the bare <>, which also stands for the measurement.
  for (const auto& [own, find, summary, left] :
       {Case{L"", L"2400", "1 0", L""}, {L"2400", L"2400", "1 1", L""}, {L"约<>约", L"约", "2 2", L"<>"}}) {
    ObjectGuard<AcDbRotatedDimension>(host->objectId(), AcDb::kForWrite)->setDimensionText(own);
    EXPECT_EQ(ReplaceAll(find, L""), summary) << CString(own);
    EXPECT_EQ(CString(host->dimensionText()), left);
  }
}

TEST_F(FindAndReplace, TextsOfTheHostTakeWhatTheyKnow) {
  Run(L"run TEXT 0,0 300 0 2400");
  auto* const host = new AcDbRotatedDimension(0, {0, 0, 0}, {2400, 0, 0}, {0, 1800, 0});
  Add(std::unique_ptr<AcDbEntity>(host));
  ObjectGuard<AcDbDimStyleTableRecord>(host->dimensionStyle(), AcDb::kForWrite)->setDimpost(L"净宽<>");
  // The superscript code of the package turns into ² in texts of the host. In the plain text <> is
  // just two characters, while in the dimension it stands for the measured number.
  EXPECT_EQ(ReplaceAll(L"2400", L"<>m^U2^U"), "2 2");
  EXPECT_EQ(CString(EntitiesOf<AcDbText>().at(0)->textString()), L"<>m²");
  EXPECT_EQ(CString(host->dimensionText()), L"<>m²") << "it goes on measuring";
  // Only the plain text shows <> literally; the dimension shows its number there, so there is one
  // hit and not two.
  EXPECT_EQ(ReplaceAll(L"<>m²", L"25m^3"), "1 1");
  EXPECT_EQ(CString(EntitiesOf<AcDbText>().at(0)->textString()), L"25m^3") << "typed, as others write it";
}

TEST_F(FindAndReplace, ScalesAreasAndSizesAreNoPlaceForOtherNumbers) {
  Run(LR"(
    run SYMBOL VEK_DRAWINGNAME nameText=图10 scaleText=1:100 .
    run SYMBOL VEK_MULTILEADER "text1=留洞310*310" "text2=洞底标高2.100M" .
    run SYMBOL VEK_MULTILEADER "text1=图10 10.80m^U2^U" .)");
  const auto texts = [] {
    const auto notes = EntitiesOf<TDbSymbMultiLeader>();
    const auto* const title = EntitiesOf<TDbDrawingName>().at(0);
    return ToUtf8((title->GetNameText() + L" " + title->GetScaleText() + L" " + notes.at(0)->GetText1() +
                   L" " + notes.at(0)->GetText2() + L" " + notes.at(1)->GetText1())
                      .Std());
  };
  // 100 occurs only inside the scale 1:100 and the height 2.100, and a part of either is no hit.
  EXPECT_EQ(ReplaceAll(L"100", L"200"), "0 0");
  // The two hits are the names 图10. The 10 in 1:100, 310*310, 2.100 and 10.80 stays, as the texts
  // checked after the next command show.
  EXPECT_EQ(ReplaceAll(L"10", L"11"), "2 2");
  Run(L"run TRepText 11 12 ALL . A");
  EXPECT_EQ(texts(), "图12 1:100 留洞310*310 洞底标高2.100M 图12 10.80m^U2^U");
  Run(L"run TRepFind\ndlg 5028 click 1190 type 1000 \"1\" type 1172 \"1\" click 5078\nbox 1\ndlg 5028 click "
      L"1188 close");
  EXPECT_EQ(texts(), "图13 1:100 留洞310*310 洞底标高2.100M 图13 10.80m^U2^U");
  // A factor of a size is a whole number of its own, so 310*310 gives two hits; a scale is found
  // when it is sought in full, as below.
  EXPECT_EQ(ReplaceAll(L"310", L"320"), "2 2");
  EXPECT_EQ(ReplaceAll(L"1:100", L"1:50"), "1 1");
  EXPECT_EQ(texts(), "图13 1:50 留洞320*320 洞底标高2.100M 图13 10.80m^U2^U");
}

// Its hits are counted without the notes that are empty.
TEST_F(FindAndReplace, AnIndexTakesATextThatHoldsTheOldOne) {
  Run(L"run TIndexPtr\ndlg 1023 choose 1092 off type 1039 \"12\"\npt 0,0\npt 1000,1500\npt 3000,1500\nesc");
  const auto label = [] { return EntitiesOf<TDbSymbIndexPointer>().at(0)->GetDrawingLabel(); };
  // The new label holds the old one, so a search that started over from its beginning would find
  // 12 again; one hit shows that it goes on behind what it put in. The command line below keeps to
  // the same: J-12 becomes J12J-12, although two more J have come in.
  EXPECT_EQ(ReplaceAll(L"12", L"J-12"), "1 1");
  EXPECT_EQ(label(), L"J-12");
  Run(L"run TRepText J J12J ALL . A");
  EXPECT_EQ(label(), L"J12J-12");
  EXPECT_TRUE(HasPrinted(L"找到1个; 替换1个"));
}

TEST_F(FindAndReplace, WhatIsSoughtCanBeTypedAtOnce) {
  // The keys go to the dialog without a field being named, and they must arrive in 1000: the focus
  // starts there for both commands.
  for (const CString command : {L"TRepFind", L"TRepFindModel"})
    Run(L"run " + command + L"\ndlg 5028 keys \"" + command + L"\" expect 1000 \"" + command + L"\" close");
}

TEST_F(FindAndReplace, TextsOfBlocksChangeOnce) {
  Run(LR"(
    run TEXT 0,0 300 0 a1
    run BLOCK INNER 0,0 L .
    run INSERT INNER 0,0 . .
    run INSERT INNER 0,1000 . .
    run BLOCK OUTER 0,0 ALL .
    run INSERT OUTER 0,0 2 30
    run INSERT OUTER 9000,0 . .
    run TEXT 0,9000 300 0 a1)");
  // The text inside INNER is stored once, however often it is inserted, so it counts once beside
  // the loose text. The picture of one OUTER then shows it twice, through its two INNER.
  EXPECT_EQ(ReplaceAll(L"a1", L"a11"), "2 2");
  const auto* const reference = EntitiesOf<AcDbBlockReference>().at(0);
  size_t shown = 0;
  for (const auto& shape : reference->GetPicture().shapes)
    if (const auto* text = std::get_if<DrawnText>(&shape.shape)) shown += text->text == L"a11";
  EXPECT_EQ(shown, 2u);
  // One by one each place shows where the text is drawn.
  Run(L"run TRepFind\ndlg 5028 type 1000 \"a11\"\ndlg 5028 click 5076\ndlg 5028 click 5076\ndlg 5028 click "
      L"5076\ndlg 5028 click 5076\ndlg 5028 click 5076\ndlg 5028 click 5076\nbox 1\ndlg 5028 close");
  EXPECT_EQ(Summary(), "5 0");
}

// After the first hit was replaced and the second one shows, something happens beside the dialog.
TEST_F(FindAndReplace, AHitThatIsGoneIsNotWrittenOver) {
  struct Case {
    const wchar_t *change, *one, *all;  // the text after another 替换, and after 全部替换
    std::string summary;
  };
  // The counts go on from the first replacement. Untouched, two hits are left, so the total is 3.
  // After an undo all three C1 are there again, which makes 1 + 3 = 4. The changed text holds one,
  // which makes 2, and the erased text none, which leaves 1.
  for (const auto& [change, one, all, summary] :
       {Case{L"", L"M21、M21、C1", L"M21、M21、M21", "3 3"},
        {L"run U", L"C1、C1、C1", L"M21、M21、M21", "4 4"},
        {L"run U\nrun REDO", L"M21、M21、C1", L"M21、M21、M21", "3 3"},
        {L"run SETFIELD L text=全部C1 .", L"全部C1", L"全部M21", "2 2"},  // as a double click does
        {L"run ERASE L .", nullptr, L"", "1 1"}})
    for (const bool isAll : {false, true}) {
      // With the text erased there is nothing to compare after a single replacement.
      if (!isAll && !one) continue;
      ForgetShownBoxes();
      Run(L"run NEW\nrun SYMBOL VEK_TEXT location=0,0 text=C1、C1、C1 .\nrun TRepFind\ndlg 5028 type 1000 C1 "
          L"type 1001 M21 click 5076 click 5077\n" +
          CString(change) + (isAll ? L"\ndlg 5028 click 5078\nbox 1" : L"\ndlg 5028 click 5077"));
      const auto texts = EntitiesOf<TDbText>();
      EXPECT_EQ(texts.empty() ? CString() : texts[0]->GetText(), isAll ? all : one) << CString(change);
      if (isAll) {
        EXPECT_EQ(Summary(), summary) << CString(change);
      }
      Run(L"dlg 5028 close");
    }
}

TEST_F(FindAndReplace, WhatWasDrawnBesideTheDialogIsFound) {
  // The words are typed before the text exists, so the search must read the drawing when the
  // button is pressed and not when the dialog opens.
  Run(L"run TRepFind\ndlg 5028 type 1000 a type 1001 b\nrun TEXT 0,0 300 0 a\ndlg 5028 click 5076 click "
      L"5077\nbox 1");
  EXPECT_EQ(Summary(), "1 1");
  // The box closed the first count, so this text gives 1 1 again and not 2 2.
  Run(L"run TEXT 0,0 300 0 a\ndlg 5028 click 5078\nbox 1\ndlg 5028 close");
  EXPECT_EQ(Summary(), "1 1");
}

TEST_F(FindAndReplace, TextsGoRoundTheHitAndNumbersCountOn) {
  Run(LR"(
    run TEXT 0,0 300 0 ABC
    run TEXT 0,1000 300 0 C09
    run TEXT 0,2000 300 0 C12)");
  const auto texts = [] {
    std::vector<std::string> texts;
    for (const auto* text : EntitiesOf<AcDbText>()) texts.push_back(ToUtf8(text->textString()));
    return texts;
  };
  // 1189 switches to putting texts around the hit. Case counts by default, and abc reaches ABC
  // only with 1099 clicked; the hit keeps its own capitals.
  Run(L"run TRepFind\ndlg 5028 click 1189\ndlg 5028 type 1000 \"abc\"\ndlg 5028 click 1099\ndlg 5028 type "
      L"1168 "
      L"\"x\"\ndlg 5028 click 5078\nbox 1\ndlg 5028 close");
  EXPECT_THAT(texts(), testing::ElementsAre("xABC", "C09", "C12"));
  // The digits in C9 stand for a number of any value, so both C09 and C12 fit. A step that is no
  // number changes nothing, and the step of 1 is applied once: C09 becomes C10 and C12 becomes
  // C13.
  Run(L"run TRepFind\ndlg 5028 click 1190\ndlg 5028 expect 1100 disabled\ndlg 5028 type 1000 \"C9\"\ndlg "
      L"5028 type "
      L"1172 \"one\"\ndlg 5028 click 5078\nbox 1\ndlg 5028 type 1172 \"1\"\ndlg 5028 click 5078\nbox 1\ndlg "
      L"5028 close");
  EXPECT_THAT(texts(), testing::ElementsAre("xABC", "C10", "C13"));
  // Without a text to look for, every text counts.
  Run(L"run TRepFind\ndlg 5028 click 1189\ndlg 5028 click 1175\ndlg 5028 click 5078\nbox 1\ndlg 5028 close");
  EXPECT_THAT(texts(), testing::ElementsAre("xxABC", "xC10", "xC13"));
}

TEST_F(FindAndReplace, LockedAndHiddenTextsStay) {
  Run(LR"(
    run TEXT 0,0 300 0 a
    run LAYER M LOCKED LO LOCKED .
    run TEXT 0,1000 300 0 a
    run LAYER M HIDDEN .
    run TEXT 0,2000 300 0 a
    run LAYER S 0 OFF HIDDEN .
    run SYMBOL VEK_TEXT location=0,3000 text=a .)");
  // Of four texts the one on the layer that is off isn't looked at. The one on the locked layer is
  // found but refuses the change, which leaves 3 found and 2 replaced.
  EXPECT_EQ(ReplaceAll(L"a", L"b"), "3 2");
  EXPECT_EQ(ReplaceAll(L"", L"b"), "");
  EXPECT_EQ(ShownBoxes().back().text, L"查找内容不能为空!");
}

TEST_F(FindAndReplace, LooksOnlyWhereItIsTold) {
  Run(LR"(
    run TEXT 0,0 300 0 a
    run TEXT 0,1000 300 0 a
    run SYMBOL VEK_TEXT location=0,3000 text=a .
    run LAYOUT N SHEET
    run TEXT 0,0 3 0 a)");
  const EntityIds texts = Entities();
  // Putting a in place of a changes nothing, so none counts as replaced and the same drawing can
  // be counted again and again.
  const auto count = [](const CString& steps) {
    Run(L"run TRepFind\ndlg 5028 type 1000 \"a\"\ndlg 5028 type 1001 \"a\"\n" + steps +
        L"\ndlg 5028 click 5078\nbox 1\ndlg 5028 close");
    return Summary();
  };
  EXPECT_EQ(count(L""), "4 0");
  EXPECT_EQ(count(L"dlg 5028 choose 1002 \"当前空间\""), "1 0");
  EXPECT_EQ(count(L"dlg 5028 click 1178"), "0 0");
  EXPECT_EQ(count(L"dlg 5028 click 1177"), "4 0");
  // A selection made beforehand narrows the search to its two texts. It holds for one run: the
  // count after the next steps covers the drawing again.
  SetFirstSelection({texts[0], texts[2]});
  EXPECT_EQ(count(L""), "2 0");

  AcDbDictionary* groups = nullptr;
  acDocManager->curDocument()->database()->getGroupDictionary(groups, AcDb::kForWrite);
  auto* const group = new AcDbGroup;
  AcDbObjectId id;
  // The host makes a name of its own from *U. The group needs its place in the dictionary first,
  // and both are closed before the command reads them.
  groups->setAt(L"*U", group, id);
  group->append(texts[0]);
  group->close();
  groups->close();
  // Without groups the one text in it drops out, and three of the four remain.
  EXPECT_EQ(count(L"dlg 5028 click 6286"), "3 0");
}

TEST_F(FindAndReplace, ADamagedListOfKindsStaysAsItIs) {
  Run(L"run TEXT 0,0 300 0 a\nrun BLOCK B 0,0 L .\nrun INSERT B 0,0 . .\nrun TEXT 0,0 300 0 a");
  const std::string path = HostPath(VekGeLib::g_strSysPath + L"TFindRepFilter.xml");
  const auto read = [&] {
    std::ostringstream all;
    all << std::ifstream(path).rdbuf();
    return all.str();
  };
  const std::string whole = read(), damaged = whole.substr(0, whole.size() / 2);
  // The stream is a temporary, so the file is written and closed before the dialog reads it.
  std::ofstream(path) << damaged;
  EXPECT_EQ(ReplaceAll(L"a", L"b"), "1 1");  // only what blocks hold
  EXPECT_EQ(read(), damaged);
  // The file lies outside the drawing and would stay damaged for later tests. The checks above are
  // EXPECT, so a failure still gets here.
  std::ofstream(path) << whole;
}

TEST_F(FindAndReplace, TextsOfOtherDrawingsAreFoundAndStay) {
  const CString plan = TempFolder() + L"texts.dxf";
  Run(L"run TEXT 0,0 300 0 a1\nrun SAVEAS \"" + plan + L"\"\nrun NEW\nrun ATTACH \"" + plan +
      L"\" . 0,0 . .");
  EXPECT_EQ(ReplaceAll(L"a1", L"b"), "0 0");
  // Attached drawings are searched only on request, and even then the hit is counted but not
  // written.
  g_findSettings.references = 1;
  EXPECT_EQ(ReplaceAll(L"a1", L"b"), "1 0");
}

TEST_F(FindAndReplace, AScriptThatFailsDuringAPickEndsIt) {
  // The dialog hides for the pick: its other buttons cannot be pressed.
  const auto result = RunScript(L"run TRepFind\ndlg 5028 click 5075\ndlg 5028 click 5081");
  EXPECT_GE(result.message.Find(L"hidden"), 0) << ToUtf8(result.message.Std());
  Run(L"run TRepFind\ndlg 5028 close");
}

TEST_F(FindAndReplace, TheListLeadsToItsHits) {
  g_findSettings.lists = 1;
  Run(LR"(
    run TEXT 0,0 300 0 a1
    run BLOCK B 0,0 L .
    run INSERT B 0,0 . .
    run INSERT B 0,1000 . .
    run TEXT 0,3000 300 0 "one a1 two a1"
    run SYMBOL VEK_TEXT location=0,5000 "text=C a1" .
    run TRepFindModel
    dlg 5028 type 1000 "a1"
    dlg 5028 type 1001 "b"
    dlg 5028 click 5076
    dlg 5028 double 52074 20,42
    dlg 5028 click 5077)"  // the second row; the first shows the same text
      LR"(
    dlg 5028 click 5077
    dlg 5028 click 5076
    dlg 5028 click 5076
    dlg 5028 click 5077
    dlg 5028 click 52076)");
  EXPECT_EQ(CString(EntitiesOf<AcDbText>().at(0)->textString()), L"one b two b");
  EXPECT_EQ(FirstSelection(), EntityIds{EntitiesOf<TDbText>().at(0)->objectId()});
  EXPECT_TRUE(ShownBoxes().empty());
}

TEST_F(FindAndReplace, TheDialogLooksTheSameWhateverWasOpenedFirst) {
  const auto look = [](const wchar_t* steps) {
    g_findSettings.isOpen = g_findSettings.lists = 0;
    const CString picture = TempFolder() + L"look.png";
    // The click on 1000 puts the focus in the same place whatever was pressed before, so that it
    // makes no difference in the picture.
    Run(CString(L"run TRepFindModel\ndlg 5028 ") + steps + L" click 1000 picture \"" + picture + L"\" close");
    std::ostringstream all;
    all << std::ifstream(HostPath(picture)).rdbuf();
    return all.str();
  };
  const std::string usual = look(L"choose 52072 on click 1176");
  // Pictures that were never written would read as empty and equal.
  EXPECT_GT(usual.size(), 1000u);
  EXPECT_TRUE(look(L"click 1176 choose 52072 on") == usual);
  EXPECT_TRUE(look(L"click 1176 choose 52072 on choose 52072 off choose 52072 on") == usual);
}

TEST_F(FindAndReplace, TheListGrowsAsItIsSearched) {
  CString script;
  constexpr int count = 40;  // more than a page
  for (int i = 0; i < count; i++) script += L"run TEXT 0,0 300 0 n\n";
  script += L"run TRepFindModel\ndlg 5028 type 1000 \"n\"\ndlg 5028 type 1001 \"m\"";
  script += L"\ndlg 5028 click 5076\ndlg 5028 click 5077\ndlg 5028 click 5077";
  // One find and two replacements lead to the third hit, so 37 more finds reach the fortieth.
  for (int i = 3; i < count; i++) script += L"\ndlg 5028 click 5076";
  Run(script + L"\nbox 1\ndlg 5028 click 5077\ndlg 5028 close");
  EXPECT_EQ(Summary(), "40 2");
  const auto isReplaced = [](int i) { return CString(EntitiesOf<AcDbText>().at(i)->textString()) == L"m"; };
  EXPECT_FALSE(isReplaced(count - 2));
  // The box counted two replacements; the press after it changes the last hit, which is still
  // shown.
  EXPECT_TRUE(isReplaced(count - 1));
  // The words are remembered and not typed again. Three of the forty are gone, so 37 are left, the
  // one replaced singly included.
  Run(L"run TRepFindModel\ndlg 5028 click 5076\ndlg 5028 click 5077\ndlg 5028 click 5078\nbox 1\ndlg 5028 "
      L"close");
  EXPECT_EQ(Summary(), "37 37");
}

TEST_F(FindAndReplace, APressInTheListIsOneStepOfUndo) {
  Run(LR"(
    run TEXT 0,0 300 0 a
    run TEXT 0,3000 300 0 a
    run TRepFindModel
    dlg 5028 type 1000 "a"
    dlg 5028 type 1001 "b"
    dlg 5028 click 5076
    dlg 5028 click 5077
    dlg 5028 click 5077
    box 1
    dlg 5028 close
    run U)");
  // Each press of 替换 is its own step: the undo takes back the second and leaves the first.
  EXPECT_EQ(CString(EntitiesOf<AcDbText>().at(0)->textString()), L"b");
  EXPECT_EQ(CString(EntitiesOf<AcDbText>().at(1)->textString()), L"a");
}

TEST_F(FindAndReplace, TheListOpensAsItWasLeft) {
  struct Dialog : FindListDialog {
    // DoModal returns only when the dialog has closed, so the closing step is fed beforehand and
    // must live until then. Afterwards the object still holds the places measured in OnInitDialog.
    explicit Dialog(int growth) : FindListDialog(MainFrame()), growth(growth) {
      const ModuleResources resources;
      const auto close = Feed(L"dlg 5028 close");
      DoModal();
    }
    BOOL OnInitDialog() override {
      FindListDialog::OnInitDialog();
      GetWindowRect(window);
      if (growth > 0) {
        window.OffsetRect(growth, growth);
        MoveWindow(window);
        window.right += growth;
        window.bottom += growth;
        // Windows sends this message while a user drags an edge, not for MoveWindow, so the test
        // sends it itself before it applies the size.
        SendMessage(WM_SIZING, WMSZ_BOTTOMRIGHT, reinterpret_cast<LPARAM>(static_cast<RECT*>(&window)));
        MoveWindow(window);
      }
      list = PlaceInParent(*GetDlgItem(52074));
      return TRUE;
    }
    int growth;
    CRect window, list;
  };
  g_findSettings.lists = 1;
  // The first dialog is moved and enlarged by 40 pixels and closed before the second one opens,
  // which must take over both place and size.
  const Dialog left(40), again(0);
  EXPECT_EQ(again.window.TopLeft(), left.window.TopLeft());
  EXPECT_EQ(again.window.Size(), left.window.Size());
  EXPECT_EQ(again.list.Size(), left.list.Size());
  g_findSettings.lists = 0;
  EXPECT_LT(Dialog(0).window.Height(), left.window.Height() - left.list.Height());
  g_findSettings.lists = 1;
  // Opening once without the list must not lose the size that the list had.
  EXPECT_EQ(Dialog(0).window.Size(), left.window.Size());
}
