// Tools for texts that stand in the drawing: what they say afterwards, and that no sign has moved.
#include <gmock/gmock.h>

#include "annotate/text/tools/counting_dialog.h"
#include "annotate/text/tools/text_cut.h"
#include "annotate/text/tools/traditional.h"
#include "platform/host/entities/attributes.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/entities/text/text_search.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/text_file.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Drives the text commands through scripted input and checks what the drawing holds afterwards.
// Run feeds commands, picks and dialog steps; Own and Hosts then read back the strings of the two
// kinds of text, so an expectation also shows which kind a command left behind. Signs taken before
// and after a command and handed to ExpectSame show that nothing moved. Within a test the drawing
// keeps what earlier steps drew until it is replaced or erased, so the order of the steps matters.
class TextTools : public ModuleTest {
 protected:
  static std::vector<CString> Own() {
    std::vector<CString> texts;
    for (const auto* const text : EntitiesOf<TDbText>()) texts.push_back(text->GetText());
    return texts;
  }
  static std::vector<CString> Hosts() {
    std::vector<CString> texts;
    for (const auto* const text : EntitiesOf<AcDbText>()) texts.push_back(text->textString());
    return texts;
  }
  // Of all signs that texts show, in the order of the texts.
  static std::vector<AcGePoint3d> Signs() {
    std::vector<AcGePoint3d> places;
    // The place is summed in the text's own frame, line origin plus start of the part plus offset
    // of the sign, and then turned into the world. So texts with different insertion points or
    // alignments can be compared sign by sign.
    for (const auto* const text : EntitiesOf<TDbText>())
      for (const PlacedLine& line : text->PlaceLines())
        for (const TTextPart& part : line.line)
          for (const TextSign& sign : PlaceSigns(part.text, part.look))
            places.push_back(text->ToWorld(line.x + part.glyphStart.x + sign.x, line.y + part.glyphStart.y));
    return places;
  }
  static void ExpectSame(const std::vector<AcGePoint3d>& now, const std::vector<AcGePoint3d>& before) {
    ASSERT_EQ(now.size(), before.size());
    for (size_t i = 0; i < now.size(); i++) EXPECT_LT(now[i].distanceTo(before[i]), 1e-6) << i;
  }
};

TEST_F(TextTools, ACutTextKeepsItsCodesAndItsSigns) {
  // place counts stored characters, codes included. In ^Uabcd^U place 4 lies before c: the left
  // half gets a closing ^U, the right one an opening ^U. Place 6 lies at the closing code, which
  // goes wholly to the left, and no empty pair remains on the right.
  const struct {
    const wchar_t* text;
    int place;
    const wchar_t *left, *right;
  } cases[] = {{L"^Uabcd^U", 4, L"^Uab^U", L"^Ucd^U"},       {L"^Uabcd^U", 6, L"^Uabcd^U", L""},
               {L"a^Xb^Uc^U^Xd", 7, L"a^Xb^Uc^U^X", L"d"},   {L"a^Xbc^Xd", 4, L"a^Xb^X", L"^Xc^Xd"},
               {L"%%uab%%U c", 4, L"%%ua%%u", L"%%ub%%U c"}, {L"%%uab%%U c", 5, L"%%uab%%U", L" c"}};
  for (const auto& c : cases) {
    const auto [left, right] = SplitStoredText(c.text, c.place, CodesOf(c.text));
    EXPECT_EQ(left, c.left) << c.text;
    EXPECT_EQ(right, c.right) << c.text;
  }
  for (const CString alignment : {L"7", L"5", L"3"}) {
    acDocManager->New();
    Run(L"run UCS Z 30\nrun SYMBOL VEK_TEXT location=0,0 \"text=墙^X身^U2^U大^X样\" height=5 alignment=" +
        alignment + L" .");
    const auto before = Signs();
    // Codes have no entry in Signs, so 墙, 身, 2, 大 and 样 are 0 to 4. The cut before 大 falls inside
    // the ^X pair but behind the closed ^U pair, so just ^X is closed and opened again.
    const AcGePoint3d middle = before[3];  // 大
    const CString steps = Formatted(L"run TTextCut\npick L\npt *%f,%f\nenter", middle.x, middle.y);
    Run(steps);
    EXPECT_THAT(Own(), ElementsAre(L"墙^X身^U2^U^X", L"^X大^X样"));
    ExpectSame(Signs(), before);
  }
}

TEST_F(TextTools, UnderlinesStayWhenTextsAreCutOrReplaced) {
  // The underline of this text is open to its end. The cut closes it on the left with %%u; the
  // right half opens it anew and stays open like the source.
  Run(L"run TEXT 0,0 350 0 \"%%u一层平面图\"\nrun TTextCut\npick 1000,100\npt 750,0\nesc");
  EXPECT_THAT(Hosts(), ElementsAre(L"%%u一层%%u", L"%%u平面图"));
  acDocManager->New();
  // The u of %%u must not count as a match, or the code would be spoiled. The u in budget alone
  // becomes an a.
  Run(L"run TEXT 0,1000 350 0 \"%%ubudget\"\nrun TRepFind\ndlg 5028 type 1000 \"u\" type 1001 \"a\"\n"
      L"dlg 5028 click 5078\nbox 1\ndlg 5028 close");
  EXPECT_THAT(Hosts(), ElementsAre(L"%%ubadget"));
}

TEST_F(TextTools, JustificationsChangeInPlace) {
  Run(L"run UCS Z 30\nrun SYMBOL VEK_TEXT location=0,0 \"text=墙身\" height=5 .");
  const auto before = Signs();
  // xy is refused with a message and the prompt stays, so TR answers the same prompt. As the signs
  // must stay, it is the anchor that moves when the alignment changes.
  Run(L"run TTextChangeAlign\npick L\nenter\ntext xy\ntext TR");
  EXPECT_TRUE(HasPrinted(L"无效的选项关键字。"));
  EXPECT_EQ(EntitiesOf<TDbText>()[0]->GetAlignment(), ZYGiExplodeDrawBase::kTR);
  ExpectSame(Signs(), before);
}

TEST_F(TextTools, TextsAreMergedAsTheyRead) {
  // Two rows, turned with the user's system, drawn in no order; the last word replaces the first ones.
  for (const CString turn : {L"run UCS Z 120\n", L"run UCS W\n"}) {
    acDocManager->New();
    // A at 20 and B at 0 differ far less than their height of 350 and make one row, read from left
    // to right; C at -600 is the next. The drawing order C, B, A must not show in the result.
    Run(turn +
        L"run TEXT 0,-600 350 . C\nrun TEXT 500,0 350 . B\nrun TEXT 0,20 350 . A\nrun TTextMerge\n"
        L"window 2000,2000 -1000,-1000\nenter\ntext M\nenter");
    EXPECT_THAT(Own(), ElementsAre(L"AB\r\nC"));
    EXPECT_THAT(Hosts(), ElementsAre());
  }
  // In place of the first text, whatever unit, scale and alignment; texts that cannot go stay alone.
  for (const CString look : {L"set METRES 1\nrun SYMBOL VEK_TEXT location=0,2 ",
                             L"set PRINTSCALE 50\nrun SYMBOL VEK_TEXT alignment=5 location=0,2 "}) {
    acDocManager->New();
    Run(look + L"text=A height=3.5 .\nrun SYMBOL VEK_TEXT location=0,-900 text=B height=3.5 .");
    const auto before = Signs();
    Run(L"run TTextMerge\npick 0,2\npick L\nenter\ntext M\nenter");
    EXPECT_THAT(Own(), ElementsAre(L"A\r\nB"));
    // Sign 0 is A, the text picked first, and must stay. B is not compared, because it becomes the
    // second line and takes its place from there.
    EXPECT_LT(Signs()[0].distanceTo(before[0]), 1e-6);
  }
  // Rows go by the height of the texts, not by the scale in force.
  acDocManager->New();
  // 120 apart is more than the height of 70, so these are two rows, though between texts of 350 it
  // would be a small step.
  Run(L"run TEXT 0,0 70 0 A\nrun TEXT 0,-120 70 0 B\nrun TTextMerge ALL . M .");
  EXPECT_THAT(Own(), ElementsAre(L"A\r\nB"));
  // A large title stands above its notes, and may have small words beside it.
  acDocManager->New();
  // The 1 spans 100 to 450, within the 0 to 700 of T, and joins its row. The notes stand 525
  // apart, one and a half times their height, and stay rows of their own although B is indented by
  // 250.
  Run(L"run TEXT 0,0 700 0 T\nrun TEXT 900,100 350 0 1\nrun TEXT 0,-900 350 0 A\nrun TEXT 250,-1425 350 0 B\n"
      L"run TEXT 0,-1950 350 0 C\nrun TTextMerge ALL . M .");
  EXPECT_THAT(Own(), ElementsAre(L"T1\r\nA\r\nB\r\nC"));
  acDocManager->New();
  // Leading blanks do not decide the order: the first string starts at 0, yet its A shows behind
  // the 1. at 100, so 1. comes first. The strings are joined as they are, with no blank added, and
  // those made of blanks alone are kept.
  Run(L"run UCS Z 10\nrun TEXT 0,0 350 0 \"   A\"\nrun TEXT 100,0 350 0 1.\nrun TEXT 1000,0 350 0 \" \"\n"
      L"run TEXT 1500,0 350 0 B\nrun SYMBOL VEK_TEXT location=2000,0 \"text=^X  ^X\" height=3.5 .\n"
      L"run TTextMerge ALL . M .");
  EXPECT_THAT(Own(), ElementsAre(L"1.   A B^X  ^X"));
  acDocManager->New();
  Run(L"run LAYER M 锁定 LO 锁定 .\nrun TEXT 0,1000 350 0 甲\nrun TEXT 0,0 350 0 乙\nrun TTextMerge\n"
      L"window 3000,3000 -1000,-1000\nenter\ntext D\nenter\nrun TTextCut\npick 100,100\nesc");
  EXPECT_THAT(Own(), ElementsAre());
  EXPECT_THAT(Hosts(), ElementsAre(L"甲", L"乙"));
  acDocManager->New();
  Run(L"run TEXT 0,0 350 0 A\nrun TEXT 0,-600 350 45 B\nrun TTextMerge\nwindow 900,900 -100,-900\nenter");
  EXPECT_TRUE(HasPrinted(L"旋转角度不一致, 无法合并!"));
}

TEST_F(TextTools, TextsExchangeStringsOrPlaces) {
  Run(L"run TEXT 0,0 350 0 AA\nrun SYMBOL VEK_TEXT location=0,-1000 text=B height=3.5 .\n"
      L"run TTextExchange\npick 100,100\nenter\npick 100,-900\nenter\nesc");
  EXPECT_THAT(Hosts(), ElementsAre(L"B"));
  EXPECT_THAT(Own(), ElementsAre(L"AA"));
  // Between a paragraph and a single line the places are exchanged, not the strings. The paragraph
  // hangs from its top, so where the base line was at y 0 its location lies about one height, 350,
  // above.
  Run(L"run MTEXT 5000,0 350 . CC .\nrun TTextExchange\npick L\npick 50,100\nenter\nesc");
  EXPECT_NEAR(EntitiesOf<AcDbMText>()[0]->location().y, 350, 60);
  EXPECT_GT(EntitiesOf<AcDbText>()[0]->position().x, 4900);
}

TEST_F(TextTools, CharactersChangeTheirForm) {
  EXPECT_EQ(CharacterForms(Characters::kTraditional).Convert(L"国标图集C20楼梯間"), L"國標圖集C20樓梯間");
  EXPECT_EQ(CharacterForms(Characters::kSimplified).Convert(L"國標圖集樓梯间"), L"国标图集楼梯间");
  // Measured texts stay measured.
  Run(L"run TDimMP 0,0 3600,0 1800,1000 .\nrun TEXT 0,0 350 . 楼梯\nrun TBIG5_GB\ndlg 1052 click 1093 click "
      L"1095 click 1");
  EXPECT_THAT(Hosts(), ElementsAre(L"樓梯"));
  // The dialog opens with the choice of the last run. The whole drawing, chosen there by 1095,
  // also stays in force, so nothing is picked here or further down.
  Run(L"run TBIG5_GB\ndlg 1052 expect 1093 checked click 1094 click 1");
  EXPECT_THAT(Hosts(), ElementsAre(L"楼梯"));
  // In blocks and paragraphs, but for the names of fonts.
  Run(L"run BLOCK A 0,0\npick 100,100\nenter\nrun INSERT A 0,0 1 0 .\nrun MTEXT 0,9000 350 9000 "
      L"\"{\\f宋体|b0;装饰}\" .\nrun TBIG5_GB\ndlg 1052 click 1093 click 1");
  EXPECT_STREQ(EntitiesOf<AcDbMText>().at(0)->contents(), L"{\\f宋体|b0;裝飾}");
  Run(L"pick 100,100\nrun EXPLODE");
  EXPECT_THAT(Hosts(), ElementsAre(L"樓梯"));
}

TEST_F(TextTools, CopiesCount) {
  g_counting = CountingSettings();
  size_t outline = 0;  // of the picked sign
  CurrentView().onChange = [&](bool) { outline = std::max(outline, CurrentView().Lines().size()); };
  Run(L"run TEXT 0,0 350 0 \"轴9号\"\nrun TPassText\npick 400,100\npt 0,0\npt 2000,0\npt 4000,0\nmod ctrl "
      L"on\npt "
      L"6000,0\nmod ctrl off\nenter");
  // 9 carries to 10 and makes the string longer. With ctrl held the count goes back, so the last
  // copy is 10 after 11.
  EXPECT_THAT(Hosts(), ElementsAre(L"轴9号", L"轴10号", L"轴11号", L"轴10号"));
  // The function refers to the local outline and must not outlive this test.
  CurrentView().onChange = nullptr;
  EXPECT_EQ(outline, 4u);
  EXPECT_TRUE(CurrentView().Lines().empty());
  // Emptied fields go back to what they had.
  Run(L"run TPassText\ndlg 33009 type 33014 \"12\" key 9 click 33014 key end key back key back key 9 expect "
      L"33014 \"12\" type 33014 \"1\" close");
  // Another mode cancels the first pick; a row holds as many as fit.
  Run(L"run ERASE ALL .\nrun SYMBOL VEK_TEXT location=0,0 \"text=^CA^C-1\" height=3.5 .\nrun TPassText\n"
      L"dlg 33009 click 33015 type 33010 \"0\" key 9\nbox 1\ndlg 33009 expect 33010 \"1000\" click 33010 key "
      L"end key "
      L"back key back key back key back keys \"1500\"\npick 750,50\npt 0,0\npt 3000,0");
  // 0 is refused and the field returns to 1000. With 1500 as the distance, the row from 0 to 3000
  // has room for two copies, and the ^C pair stays in both.
  EXPECT_THAT(Own(), ElementsAre(L"^CA^C-1", L"^CA^C-2", L"^CA^C-3"));
  // The distance of 1500 now shows as 1.5, in metres. The 2 in 33014 is the step of the count: 3
  // metres hold two copies, J3 and J5.
  Run(L"run NEW\nset METRES 1\nrun TEXT 0,0 .35 0 J1\nrun TPassText\ndlg 33009 expect 33010 \"1.5\" click "
      L"33014 key end "
      L"key back keys \"2\"\npick .3,.1\npt 0,0\npt 3,0");
  EXPECT_THAT(Hosts(), ElementsAre(L"J1", L"J3", L"J5"));
  Run(L"run TPassText\ndlg 33009 close");
}

TEST_F(TextTools, TextsReadUprightAndCoverWhatLiesBehind) {
  Run(L"run TEXT 0,0 350 180 A\nrun TTextConv\npick L\nenter\nrun TTextAdjust\npick L\nenter\nrun "
      L"TTextMask\npick "
      L"L\nenter");
  const TDbText& text = *EntitiesOf<TDbText>()[0];
  EXPECT_NEAR(std::remainder(text.GetRotation(), 2 * M_PI), 0, 1e-9);
  EXPECT_TRUE(text.IsMask());
  Run(L"run SPACE 0,0 4000,0 4000,3000 . 卧室\nrun TUTextMask\nwindow 5000,5000 -900,-900\nenter");
  EXPECT_FALSE(text.IsMask());
  // Upright is what the user's system says; a block is turned with its references.
  Run(L"run BLOCK B 0,0 ALL .\nrun UCS Z 120\nrun SYMBOL VEK_TEXT location=0,0 text=展厅 .\n"
      L"run INSERT B 0,0 . .\nrun TTextAdjust ALL .\nrun EXPLODE L .");
  // 120 degrees are 2 pi / 3 in the world, the level direction of the turned user system. Both the
  // loose 展厅 and the A from the exploded block must read that way.
  for (const auto* const each : EntitiesOf<TDbText>())
    EXPECT_NEAR(std::remainder(each->GetRotation() - 2 * M_PI / 3, 2 * M_PI), 0, 1e-9);
  EXPECT_EQ(Own().size(), 2u);
}

TEST_F(TextTools, TextsBecomeAttributesAndComeBack) {
  Run(L"run UCS Z 20\nrun TEXT 0,0 350 . 门窗表\nrun SYMBOL VEK_TEXT location=0,-1000 \"text=轴^U2^U\" "
      L"height=5 "
      L"alignment=5 .\nrun SYMBOL VEK_MTEXT location=4000,-2000 \"text=第一行长长长长长长长长长\\n二\" "
      L"height=5 "
      L"alignment=11 pageWidth=30 .");
  AcDbExtents before, after;
  for (const auto* const text : EntitiesOf<AcDbEntity>()) {
    AcDbExtents box;
    text->getGeomExtents(box);
    before.addExt(box);
  }
  Run(L"run TTextAtrExc\ndlg 1187 click 1412\nwindow 9000,9000 -9000,-9000\ndlg 1187 click "
      L"1412\nenter\nenter");
  EXPECT_TRUE(HasPrinted(L"共有3个文字转换为属性定义！"));  // the same mode again kept them
  std::vector<CString> tags;
  for (const auto* const definition : EntitiesOf<AcDbAttributeDefinition>())
    tags.push_back(definition->tag());
  EXPECT_THAT(tags, ElementsAre(L"门窗表", L"轴²", L"第一行长长长长长长长"));
  // Three enters accept the defaults of the three attributes. The full strings return from these
  // values, second line included, not from the shortened tags.
  Run(L"run BLOCK B 0,0 ALL .\nrun INSERT B 0,0 . .\nenter\nenter\nenter\nrun TTextAtrExc\ndlg 1187 click "
      L"1342 "
      L"choose 1344 \"岱衡文字\"\npick L\nenter\nenter");
  EXPECT_THAT(Own(), ElementsAre(L"门窗表", L"轴²", L"第一行长长长长长长长长长\r\n二"));
  for (const auto* const text : EntitiesOf<TDbText>()) {
    AcDbExtents box;
    text->getGeomExtents(box);
    after.addExt(box);
  }
  EXPECT_LT(after.minPoint().distanceTo(before.minPoint()), 30);
  EXPECT_LT(after.maxPoint().distanceTo(before.maxPoint()), 30);
}

TEST_F(TextTools, ConstantAttributesStayTexts) {
  Run(L"run TEXT 0,0 350 0 A-12\nrun TEXT 3000,0 350 0 固定\nrun TTextAtrExc\ndlg 1187 click 1412\n"
      L"window 9000,9000 -9000,-9000\nenter\nenter");
  TEntitySet constant(EntitiesOf<AcDbAttributeDefinition>()[1]->objectId());
  // Group 70 with 2 marks the second definition as constant. INSERT then asks for the first one
  // alone, hence a single enter, and the reference carries no attribute for 固定; its text has to
  // come from the block.
  constant.SetData(70, 2);
  constant.Modify();
  Run(L"run BLOCK B 0,0 ALL .\nrun INSERT B 0,0 . .\nenter\nrun TTextAtrExc\ndlg 1187 click 1342 choose "
      L"1344 \"CAD文字\"\npick L\nenter\nenter");
  EXPECT_THAT(Hosts(), ElementsAre(L"A-12", L"固定"));
}

TEST_F(TextTools, TitleBlocksAreMadeAndTakenApartOnTheirSheet) {
  Run(L"run LAYOUT N A\nrun TEXT 10,10 5 0 图名\nrun TTextAtrExc\ndlg 1187 click 1412\npick "
      L"12,12\nenter\nesc\n"
      L"run BLOCK TITLE 0,0 ALL .\nrun INSERT TITLE 100,10 1 0 一层平面图 .\nrun TTextAtrExc\ndlg 1187 click "
      L"1342 choose 1344 \"CAD文字\"\npick L\nenter\nesc\nrun TTextAddFrame ALL .\nesc\n"
      L"run SYMBOL VEK_TEXT location=20,20 text=图1 height=3.5 .");
  EXPECT_THAT(Hosts(), ElementsAre(L"一层平面图"));
  EXPECT_EQ(EntitiesOf<AcDbPolyline>().size(), 1u);
  const AcDbObjectId sheet = acDocManager->curDocument()->database()->PaperSpaceId();
  for (const auto id : Entities()) EXPECT_EQ(AcDbEntity::cast(LiveObject(id))->ownerId(), sheet);
}

TEST_F(TextTools, TextsAreTakenOutAsTheyRead) {
  // 上 lies at 1000 inside a block inserted at 0,1000, so it stands at 2000 in the drawing and is
  // read before 下 at 0.
  Run(L"run TEXT 0,0 350 . 下\nrun TEXT 0,1000 350 . 上\nrun BLOCK B 0,0\npick L\nenter\nrun INSERT B 0,1000 "
      L". .\n"
      L"run TTextraText\ndlg 52051 click 52059 click 52056 expect 52056 checked click 52053 click 52055 "
      L"click 1\n"
      L"window 9000,9000 -900,-900\nenter\ndlg 1010 click 1\npt 0,-3000");
  EXPECT_THAT(Own(), ElementsAre(L"上\r\n下\r\n"));
  // The next paragraph is as it would have been.
  Run(L"run TMText\ndlg 1010 expect 1023 \"\" type 1023 \"说明\" click 1\npt 0,-9000");
  EXPECT_EQ(VekExport::GetSymbolName(EntitiesOf<TDbText>().back()->GetStyleId()), L"_VEK_TEXT");
  // Nobody reads what is hidden, in blocks neither.
  const CString file = TempFolder() + L"shown.txt";
  // HIDDEN goes into block b on layer OLD. Layer 0 is made current first, because the current
  // layer cannot be frozen; then OLD is frozen and SEEN alone may reach the file.
  Run(L"run NEW\nrun TEXT 0,0 350 0 SEEN\nrun LAYER M OLD .\nrun TEXT 0,1000 350 0 HIDDEN\nrun LAYER S 0 .\n"
      L"run BLOCK b 0,0 ALL .\nrun INSERT b 0,0 . .\nrun LAYER F OLD .\nrun TTextraText\n"
      L"dlg 52051 choose 52056 on choose 52059 on click 52068 click 1\nwindow 9000,9000 "
      L"-900,-900\nenter\nfile " +
      file);
  EXPECT_THAT(ReadTextLines(file), ElementsAre(L"SEEN"));
}

TEST_F(TextTools, CodesStayWhereTheyAreKnown) {
  const CString file = TempFolder() + L"out.txt";
  Run(L"run SYMBOL VEK_TEXT location=0,0 text=5m^U2^U .\nrun TEXT 0,1000 350 . 柱\nrun TTextExchange\n"
      L"window 9000,9000 -900,-900\nenter\nesc");
  EXPECT_THAT(Hosts(), ElementsAre(L"5m²"));
  Run(L"run SYMBOL VEK_TEXT location=0,-500 text=8^2^U3^U .\nrun TTextraText\ndlg 52051 choose 52056 on "
      L"click "
      L"52068 click 1\nwindow 9000,9000 -900,-900\nenter\nfile " +
      file);
  // Lines run from top to bottom, at 1000, 0 and -500. ^2 is written as one private use character,
  // while the raised 3 becomes the sign ³.
  EXPECT_THAT(ReadTextLines(file), ElementsAre(L"5m²", L"柱", L"8\xE001³"));
}

// Other programs type them with the code of a steel grade, or raise them; what goes back stays as it was.
TEST_F(TextTools, PowersOfReceivedTextsStayPowers) {
  Run(L"run TEXT 0,0 350 0 28.5m^2\nrun TEXT 0,1000 350 0 10^5%%d\nrun TTextExchange ALL .\nesc");
  EXPECT_THAT(Hosts(), ElementsAre(L"10^5%%d", L"28.5m^2"));
  Run(L"run SYMBOL VEK_TEXT location=0,2000 text=柱^2 .\nrun TTextExchange\npick 100,100\npick "
      L"L\nenter\nesc");
  EXPECT_THAT(Hosts(), ElementsAre(L"柱%%131", L"28.5m^2"));
  Run(L"run TTextAtrExc\ndlg 1187 click 1412\npick 100,1100\nenter\nenter\nrun BLOCK B 0,0 100,1100 .\n"
      L"run INSERT B 0,3000 1 0 (a+b)^3 .\nrun TTextAtrExc\ndlg 1187 click 1342 choose 1344 \"岱衡文字\"\n"
      L"pick 100,4100\nenter\nenter\nrun TTextConv ALL .");
  // In own texts a typed power becomes a raised one, ^5 turning into ^U5^U, be it received by
  // exchange or through an attribute. The %%131 written for the ^2 of 柱 stays as it is in
  // TTextConv.
  EXPECT_THAT(Own(), ElementsAre(L"10^U5^U%%d", L"(a+b)^U3^U", L"柱%%131"));
  Run(L"run NEW\nrun MTEXT 0,0 350 5000 10\\S5^;H\\S^2;O .\nrun SYMBOL VEK_MTEXT location=0,6000 text=柱 .\n"
      L"run TTextExchange ALL .\nesc");
  // In a stack the part before the caret is raised and the part after it lowered: \S5^; gives
  // ^U5^U and \S^2; gives ^L2^L.
  EXPECT_THAT(Own(), ElementsAre(L"10^U5^UH^L2^LO"));
  Run(L"run NEW\nrun MTEXT 0,0 350 5000 10\\S5^;N/mm\\S2^;=10^5 .\nrun MTEXT 0,6000 350 5000 柱 .\n"
      L"run TTextExchange ALL .\nesc");
  EXPECT_EQ(CString(EntitiesOf<AcDbMText>().at(1)->contents()), L"10⁵N/mm²=10^5");
}

TEST_F(TextTools, FramesStandRoundTurnedTexts) {
  Run(L"run UCS Z 20\nrun TEXT 0,0 350 . 门窗表\nrun TTextAddFrame\ndlg 33016 click 33018 type 33022 "
      L"\"1\" type 33020 \"5\" key 9 expect 33020 \"5.0\" type 33020 \"0\" key 9\npick 100,100\nenter\ndlg "
      L"33016 type "
      L"33022 \"-1\" key 9\nbox 1\ndlg 33016 expect 33022 \"1\" "
      L"click "
      L"33026\npick 100,100\nenter\n"
      L"dlg 33016 expect 33019 \"BYLAYER\" choose 33019 \"BYBLOCK\"\npick 100,100\nenter\n"
      L"dlg 33016 close");
  const auto frames = EntitiesOf<AcDbPolyline>();
  ASSERT_EQ(frames.size(), 3u);
  EXPECT_STREQ(frames[2]->linetype(), L"ByBlock");
  AcDbExtents text, circle;
  EntitiesOf<AcDbText>()[0]->getGeomExtents(text);
  frames[0]->getGeomExtents(circle);
  // -1 was refused in 33022 and the field went back to 1. With 1 the circle reaches more than one
  // text height, 350, beyond the text.
  EXPECT_LT(circle.minPoint().x, text.minPoint().x - 350);
  EXPECT_GT(circle.maxPoint().y, text.maxPoint().y + 350);
  EXPECT_EQ(frames[1]->numVerts(), 4u);
  // Nothing shows, nothing is framed. Escape in the dialog ends the command, too.
  Run(L"run ERASE ALL .\nrun TEXT 0,0 350 0 \" \"\nrun MTEXT 0,2000 350 . \"\u3000\" .\nrun TTextAddFrame\n"
      L"window 3000,3000 -900,-900\nenter\nenter");
  EXPECT_TRUE(EntitiesOf<AcDbPolyline>().empty());
  Run(L"run TTextAddFrame\ndlg 33016 key esc\nrun LINE 0,0 1000,0 .");
  // If Escape left the command running, LINE would be taken as an answer to it. The one polyline
  // is the frame that A got before the dialog was closed.
  Run(L"run TEXT 0,0 350 0 A\nrun TTextAddFrame\npick 50,50\ndlg 33016 key esc\nrun LINE 0,0 1000,0 .");
  EXPECT_EQ(EntitiesOf<AcDbPolyline>().size(), 1u);
}
