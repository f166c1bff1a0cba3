// The word library as a user works with it: words taken, placed, kept, moved and exchanged.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "annotate/dbf/test_tables.h"
#include "annotate/frame/dialogs.h"
#include "annotate/wordlib/exchange.h"
#include "annotate/wordlib/library_dialog.h"
#include "annotate/wordlib/pinyin_initials.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/painting/system_look.h"
#include "platform/windows/window/window_place.h"
#include "testing/full_disk.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Each test starts from the same small library, written anew: an empty folder for recent words, a
// word of two lines, a folder within a folder, and a word with a percent sign. Most checks read
// the file again instead of asking the dialog, so they see what was really saved.
class WordLibrary : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    ForgetShownBoxes();
    Write("dict.xml", R"(<岱衡词库><目录 name="最近使用的词"/>
<目录 name="墙体"><词条 name="砌体">加气混凝土砌块</词条><词条 name="留洞">先留洞
后封堵</词条><目录 name="防火"><词条 name="防火墙">耐火极限3h</词条></目录></目录>
<目录 name="屋面"><词条 name="找坡">2%找坡</词条></目录></岱衡词库>)");
  }
  static std::string Path(const std::string& name) { return DataFolder() + "/SYS/" + name; }
  static void Write(const std::string& name, const std::string& text) { std::ofstream(Path(name)) << text; }
  static std::string Read(const std::string& name) {
    std::ifstream file(Path(name));
    return {std::istreambuf_iterator<char>(file), {}};
  }
  // The library in short: folders as name(...), words as name or name=text.
  static std::string Library(const std::string& name = "dict.xml") {
    // A file that can't be read gives an empty string, the same as a library without folders.
    const auto file = XmlDocument::Read(SystemPath(Path(name)));
    return file ? Short(file->Root()) : "";
  }
  // Walks down the folders in the order of the file, so a changed order shows as well. Only names
  // are written: the library of SetUp gives 最近使用的词() 墙体(砌体 留洞 防火(防火墙)) 屋面(找坡).
  static std::string Short(XmlNode node) {
    std::string all;
    for (const auto child : node.Children()) {
      all += (all.empty() ? "" : " ") + ToUtf8(child.Attribute(L"name").Std());
      if (child.Name() == L"目录") all += "(" + Short(child) + ")";
    }
    return all;
  }
  // A bar ends each text, so one string shows the texts, their order and their number. It is empty
  // if no box came.
  static CString Boxes() {
    CString texts;
    for (const auto& box : ShownBoxes()) texts += box.text + L"|";
    return texts;
  }
};

TEST_F(WordLibrary, AWordIsTakenIntoAText) {
  // The steps are fed first, because GetWordFromLib returns only when its dialog is closed. A dash
  // stands for a dialog that was given up and can't be confused with an empty word.
  const auto choose = [](const wchar_t* steps, CString text, bool isSingleLine) {
    Feed(steps);
    return GetWordFromLib(MainFrame(), text, isSingleLine) ? text : CString(L"-");
  };
  const wchar_t* const hole = L"dlg 6097 choose 1101 \"墙体\" choose 1090 \"留洞\" click 1";
  EXPECT_EQ(choose(hole, L"", false), L"先留洞\r\n后封堵");
  // The same word for a field of one line: its line break becomes a blank.
  EXPECT_EQ(choose(hole, L"", true), L"先留洞 后封堵");
  // The caller's text stands there to begin with; Esc leaves it.
  EXPECT_EQ(choose(L"dlg 6097 expect 1077 \"柱\" type 1077 \"梁\" click 1", L"柱", false), L"梁");
  EXPECT_EQ(choose(L"dlg 6097 key esc", L"柱", false), L"-");
  // The words are sorted only for one that is chosen.
  choose(
      L"dlg 6097 choose 1101 \"屋面\" type 1077 \"梁\" expect 1090 visible choose 1090 \"找坡\" type 1077 "
      L"\"板\" expect 1091 visible key esc",
      L"", false);
  // A double click takes a word and remembers it.
  EXPECT_EQ(choose(L"dlg 6097 choose 1101 \"墙体\" choose 1090 \"砌体\" double 1090 5,5", L"", false),
            L"加气混凝土砌块");
  // The folder holds 砌体 alone, so 留洞, taken twice above with OK, was not remembered.
  EXPECT_THAT(Library(), HasSubstr("最近使用的词(砌体)"));
  std::filesystem::remove(Path("dict.xml"));
  // Without a library a box comes first, but the dialog still opens and a typed text can be taken.
  EXPECT_EQ(choose(L"box 1\ndlg 6097 type 1077 \"板\" click 1", L"", false), L"板");
}

// The first run places a single line and a page in a turned coordinate system and ends with Esc.
// The second replaces the word of a host text, goes back to inserting with Enter, picks the look
// of that same text and ends by closing the dialog.
TEST_F(WordLibrary, WordsArePlacedReplacedAndPicked) {
  // Taken before the command merges its own snaps in, to compare with after each way of ending.
  const int snaps = GetShortVariable(L"OSMODE");
  Run(L"run UCS Z 30\nrun TWordLib\ndlg 1049 choose 1101 \"墙体\" choose 1090 \"砌体\" choose 6012 "
      L"\"正中(MC)\"\n"
      L"pt 0,0\nmove 500,500\ndlg 1049 choose 1090 \"留洞\" choose 1019 \"5.0\"\npt 0,3000\nesc");
  const auto texts = EntitiesOf<TDbText>();
  ASSERT_EQ(texts.size(), 2u);
  // The number that belongs to the choice 正中(MC) made in the dialog.
  EXPECT_EQ(texts[0]->GetAlignment(), 5);
  EXPECT_NEAR(texts[0]->GetRotation(), M_PI / 6, 1e-9);
  // 留洞 has two lines, so it became a page, which counts among the TDbText as well.
  EXPECT_TRUE(texts[1]->isKindOf(TDbMText::desc()));
  EXPECT_EQ(texts[1]->GetHeight(kPaper), 5);
  EXPECT_EQ(GetShortVariable(L"OSMODE"), snaps);
  // The word placed last stands first.
  EXPECT_THAT(Library(), HasSubstr("最近使用的词(留洞 砌体)"));

  Run(L"run UCS W\nrun TEXT 5000,0 700 0 旧\nrun TWordLib\ndlg 1049 choose 1101 \"屋面\" choose 1090 "
      L"\"找坡\" click "
      L"5077\nexpect 替换\npick 5100,300\nenter\nexpect 插入点\ndlg 1049 click 6238\npick 5100,300\n"
      L"dlg 1049 expect 1019 \"7.0\" expect 1077 \"2%找坡\"\ndlg 1049 close");
  // The percent sign came through unchanged, though codes are removed for texts of the host.
  EXPECT_STREQ(EntitiesOf<AcDbText>().at(0)->textString(), L"2%找坡");
  // This time the dialog was closed instead of the prompt, and the snaps must be back all the
  // same.
  EXPECT_EQ(GetShortVariable(L"OSMODE"), snaps);
}

// The cases build on each other: each starts from the library that the one before left, so they
// can't be reordered or run alone. Several expect no change. A word can't take the name of its
// neighbour, nor the folder 屋面 that of 墙体, and the folder of recent words can't be deleted.
TEST_F(WordLibrary, FoldersAndWordsAreKept) {
  const CString open = L"run TWordLib\ndlg 1049 choose 1101 \"墙体\" ", close = L"\nesc";
  const struct {
    CString steps;
    std::string library;
  } cases[] = {
      {L"choose 1090 \"砌体\" type 1077 \"柱\" click 1087 key enter",
       "最近使用的词() 墙体(砌体 柱 留洞 防火(防火墙)) 屋面(找坡)"},
      {L"choose 1090 \"柱\" key f2 keys \"构造柱\" key enter key f2 keys \"砌体\" key enter\nbox 1\ndlg 1049 "
       L"click 1090 key esc",
       "最近使用的词() 墙体(砌体 构造柱 留洞 防火(防火墙)) 屋面(找坡)"},
      {L"choose 1090 \"构造柱\" key delete", "最近使用的词() 墙体(砌体 留洞 防火(防火墙)) 屋面(找坡)"},
      // A new word by a key, and one from the letter bar: 留洞 is the first with L.
      {L"choose 1090 \"砌体\" key insert keys \"拉结筋\" key enter click 32967 expect 1077 \"拉结筋\"",
       "最近使用的词() 墙体(砌体 拉结筋 留洞 防火(防火墙)) 屋面(找坡)"},
      // The word that was named is the one that is placed.
      {L"choose 1090 \"拉结筋\" key f2 keys \"拉筋\" key enter expect 1077 \"拉筋\" key f2 keys \"拉结筋\" "
       L"key enter",
       "最近使用的词() 墙体(砌体 拉结筋 留洞 防火(防火墙)) 屋面(找坡)"},
      // Names that are being written when the dialog is closed count.
      {L"choose 1090 \"拉结筋\" key f2 keys \"拉筋\" close\nrun TWordLib\ndlg 1049 choose 1101 \"屋面\" key "
       L"f2 "
       L"keys \"屋顶\" close\nrun TWordLib",
       "最近使用的词() 墙体(砌体 拉筋 留洞 防火(防火墙)) 屋顶(找坡)"},
      {L"choose 1090 \"拉筋\" key f2 keys \"拉结筋\" choose 1101 \"屋顶\" key f2 keys \"屋面\" key enter",
       "最近使用的词() 墙体(砌体 拉结筋 留洞 防火(防火墙)) 屋面(找坡)"},
      {L"right 1101 60,40\ndlg menu choose \"添加子目录\"\ndlg 1049 keys \"隔声\" key enter\ndlg 1049 right "
       L"1101 60,72\n"
       L"dlg menu choose \"添加新词条\"\ndlg 1049 expect 1077 \"新建词条(1)\"",
       "最近使用的词() 墙体(砌体 拉结筋 留洞 防火(防火墙) 隔声(新建词条(1))) 屋面(找坡)"},
      {L"choose 1101 \"隔声\" key delete", "最近使用的词() 墙体(砌体 拉结筋 留洞 防火(防火墙)) 屋面(找坡)"},
      {L"choose 1101 \"最近使用的词\" key delete choose 1101 \"屋面\" key f2 keys \"墙体\" key enter",
       "最近使用的词() 墙体(砌体 拉结筋 留洞 防火(防火墙)) 屋面(找坡)"},
  };
  for (const auto& each : cases) {
    Run(open + each.steps + close);
    // Compared after the command has ended, so a change that lived only in the dialog would fail
    // here.
    EXPECT_EQ(Library(), each.library) << each.steps;
  }
}

// What another program wrote in the meantime stays, and a word says what it said last.
TEST_F(WordLibrary, OthersWriteToItToo) {
  // Held for the whole test, so that a loaded copy from before the next write exists while the
  // commands run.
  const auto morning = XmlDocument::Share(SystemPath(Path("dict.xml")));  // as long as a dialog stays open
  // This version lacks 留洞, 防火 and 屋面 and has 檐沟 instead, so a save from the older copy would be
  // easy to tell.
  Write("dict.xml", R"(<岱衡词库><目录 name="最近使用的词"/><目录 name="墙体"><词条 name="砌体">砌块</词条>
<词条 name="檐沟"/></目录></岱衡词库>)");
  Run(L"run TWordLib\ndlg 1049 choose 1101 \"墙体\" choose 1090 \"砌体\"\npt 0,0\ndlg 1049 "
      L"choose 1090 \"檐沟\"\npt 0,0\ndlg 1049 choose 1090 \"砌体\" "
      L"type 1077 \"砖\" click 1085\npt "
      L"0,0\nesc");
  // The result has the words of the newer file. 砌体 was placed a second time but stays behind 檐沟: a
  // word that is already among the recent ones isn't moved to the front.
  EXPECT_EQ(Library(), "最近使用的词(檐沟 砌体) 墙体(砌体 檐沟)");
  // The recent word has its own entry, and that must show the new text 砖 too, not the one from its
  // first use.
  Run(L"run TWordLib\ndlg 1049 choose 1101 \"最近使用的词\" choose 1090 \"砌体\" expect 1077 \"砖\"\nesc");
}

// Whoever may only read it is told of his own changes, not of words that he took.
TEST_F(WordLibrary, AFullDiskKeepsIt) {
  // The bytes are compared at the end, since a file cut short would be worse than one that wasn't
  // saved.
  const std::string before = Read("dict.xml");
  const FullDisk full(10);
  Run(L"run TWordLib\ndlg 1049 choose 1101 \"墙体\" choose 1090 \"砌体\"\npt 0,0\nesc");
  // Placing a word also writes it to the recent ones. That write fails here without a box.
  EXPECT_EQ(Boxes(), L"");
  Run(L"run TWordLib\ndlg 1049 choose 1101 \"墙体\" choose 1090 \"砌体\" type 1077 \"砖\" click 1085\nbox "
      L"1\nesc");
  // One box for the change made with 1085, and none for the placing.
  EXPECT_EQ(Boxes(), L"词库文件无法保存，本次修改没有写入!|");
  EXPECT_EQ(Read("dict.xml"), before);
}

// The rows of the tree: the library, recent words, 墙体, 防火 when it is open, 屋面.
TEST_F(WordLibrary, FoldersAreDragged) {
  // Gives a point in a row of the tree, measured from its upper edge: row 3 begins three item
  // heights down.
  const auto row = [](int index, int part) {
    return Formatted(L"60,%d ", index * CTreeCtrl().GetItemHeight() + part);
  };
  // The middle of a row means into that folder, its upper edge means in front of it.
  constexpr int kMiddle = 8, kTop = 1;
  const auto drag = [&](const CString& from, const CString& to) {
    Run(L"run TWordLib\ndlg 1049 choose 1101 \"墙体\" drag 1101 " + from + to + L"\nesc");
    return Library();
  };
  // 防火 is still folded in, so row 3 is 屋面. Dropped on the edge of row 2, it comes to stand before
  // 墙体.
  EXPECT_EQ(drag(row(3, kMiddle), row(2, kTop)), "最近使用的词() 屋面(找坡) 墙体(砌体 留洞 防火(防火墙))");
  // The drag before swapped the two, so now row 2 is 屋面 and row 3 is 墙体, which takes it in.
  EXPECT_EQ(drag(row(2, kMiddle), row(3, kMiddle)), "最近使用的词() 墙体(砌体 留洞 防火(防火墙) 屋面(找坡))");
  // Row 0 is the library itself, which can't be dragged into one of its folders, so the order
  // stays.
  EXPECT_EQ(drag(row(0, kMiddle), row(2, kMiddle)), "最近使用的词() 墙体(砌体 留洞 防火(防火墙) 屋面(找坡))");
}

// Exports and imports in turn as XML, plain text and UTF-16, on one library that keeps changing.
// The steps depend on those before them.
TEST_F(WordLibrary, LibrariesAreExchanged) {
  const CString folder = SystemPath(DataFolder() + "/SYS/");
  const auto run = [&](const CString& steps) { Run(L"run TWordLib\ndlg 1049 " + steps + L"\nesc"); };
  // A folder within a folder comes back to its place, whatever its neighbours have become.
  run(L"choose 1101 \"墙体\" choose 1101 \"防火\" click 1086\nfile " + folder + L"out.xml");
  // The parent 墙体 is written along with 防火, but without its own words. That path is what leads the
  // folder back to its place.
  EXPECT_EQ(Library("out.xml"), "墙体(防火(防火墙))");
  run(L"choose 1101 \"防火\" choose 1090 \"防火墙\" key delete choose 1101 \"全部词汇\" click 1089\nfile " +
      folder + L"out.xml\nbox 1");
  // The question is about 防火 alone. Its parent is there too, but serves just as the way to it.
  EXPECT_EQ(Boxes(), L"发现相同目录\"防火\"，是否用新目录内容替换？|");
  // The deleted 防火墙 is back, and the other words of 墙体 were not replaced by the export that lacks
  // them.
  EXPECT_EQ(Library(), "最近使用的词() 墙体(砌体 留洞 防火(防火墙)) 屋面(找坡)");
  // Into itself: everything is there already.
  run(L"choose 1101 \"全部词汇\" click 1089\nfile " + folder + L"dict.xml\nbox 2\nbox 2\nbox 2");
  EXPECT_EQ(Library(), "最近使用的词() 墙体(砌体 留洞 防火(防火墙)) 屋面(找坡)");

  run(L"choose 1101 \"墙体\" click 1086\nfile " + folder + L"out.txt");
  // Plain text holds only what the words say, folders within the folder included. Names are lost,
  // and a word of two lines can't be told from two words.
  EXPECT_EQ(Read("out.txt"),
            TAString(L"加气混凝土砌块\r\n先留洞\r\n后封堵\r\n耐火极限3h\r\n").operator const char*());
  ForgetShownBoxes();
  // Both kinds of line ends, empty lines and a closing control sign, none of which may become a
  // word.
  Write("words.txt", "找坡\n檐沟\r\n\n\x1A");
  run(L"choose 1101 \"屋面\" click 1089\nfile " + folder + L"words.txt\nbox 1");
  // 找坡 is there already and is reported, but the import goes on with the lines behind it.
  EXPECT_EQ(Boxes(), L"<找坡>项已经存在!|");
  EXPECT_THAT(Library(), HasSubstr("屋面(找坡 檐沟)"));

  // Spreadsheets write other signs.
  std::string utf16 = "\xFF\xFE";
  for (const wchar_t sign : std::wstring(L"天沟\r\n雨棚\r\n"))
    (utf16 += static_cast<char>(sign)) += static_cast<char>(sign >> 8);
  Write("wide.txt", utf16);
  run(L"choose 1101 \"屋面\" click 1089\nfile " + folder + L"wide.txt");
  EXPECT_THAT(Library(), HasSubstr("屋面(找坡 檐沟 天沟 雨棚)"));

  // The folder that took the words stays chosen, also beside another one of its name.
  Write("more.txt", "泛水");
  // This makes a second 墙体 inside the first. 泛水 is among the words shown at the end only if the
  // folder that took it is still the chosen one.
  run(L"right 1101 60,40\ndlg menu choose \"添加子目录\"\ndlg 1049 keys \"墙体\" key enter choose 1101 "
      L"\"墙体\" "
      L"choose 1090 \"砌体\" click 1089\nfile " +
      folder + L"more.txt\ndlg 1049 choose 1090 \"泛水\"");
}

// The first dialog is made small and destroyed, and the second opens with the size it left. The
// list of words must still be at least two scroll bars wide and end before the column beside it.
TEST_F(WordLibrary, ASmallDialogHasRoomForItsWords) {
  // Has to live as long as the dialogs are created from the resources of the module.
  const ModuleResources resources;
  CArchTextLibDlg left(MainFrame()), again(MainFrame());
  left.Create(1049, MainFrame());
  left.SetWindowPos(nullptr, 0, 0, 198, 352, SWP_NOMOVE | SWP_NOZORDER);
  left.DestroyWindow();
  again.Create(1049, MainFrame());
  const CRect words = PlaceInParent(*again.GetDlgItem(1090)), column = PlaceInParent(*again.GetDlgItem(1501));
  EXPECT_GE(words.Width(), 2 * GetSystemMetrics(SM_CXVSCROLL));
  EXPECT_LE(words.right, column.left);
  again.DestroyWindow();
}

// Tries a foreign XML file, a broken table and an empty one, then an export onto the open library
// itself. Each is refused with a box, and the library stays the same to the byte.
TEST_F(WordLibrary, WhatIsNoLibraryChangesNothing) {
  const CString folder = SystemPath(DataFolder() + "/SYS/");
  const std::string before = Read("dict.xml");
  Write("foreign.xml", "<plan/>");
  Write("dict.dbf", "no table");
  Write("words.dbf", "");
  Run(L"run TWordLib\ndlg 1049 choose 1101 \"全部词汇\" click 1089\nfile " + folder +
      L"foreign.xml\nbox 1\ndlg 1049 click "
      L"1089\nfile " +
      folder + L"dict.dbf\nbox 1\ndlg 1049 click 1089\nfile " + folder +
      L"words.dbf\nbox 1\ndlg 1049 click 1086\nfile " + folder + L"dict.xml\nbox 6\nbox 1\nesc");
  EXPECT_THAT(ToUtf8(Boxes().Std()),
              testing::AllOf(HasSubstr("请选择词库文件！"), HasSubstr("打开dict.dbf文件出错!"),
                             HasSubstr("此文件不是词库文件!"), HasSubstr("打开dict.xml失败!")));
  EXPECT_EQ(Read("dict.xml"), before);
}

// Calls ImportTable directly, without a dialog, on a table built byte by byte.
TEST_F(WordLibrary, TablesOfAnEarlierLibraryAreTaken) {
  const std::vector<FieldRow> fields = {{"TYPE", 'C', 6},     {"NAME", 'C', 4},     {"CONTENT0", 'C', 4},
                                        {"CONTENT1", 'C', 2}, {"CONTENT2", 'C', 2}, {"CONTENT3", 'C', 2}};
  // A record begins with a blank, the mark of one that isn't deleted, then comes the type in six
  // bytes. For T2 that is three bytes so far, so 7 - 3 = 4 blanks are added. The rest must fill
  // the other fields exactly: 4 + 4 + 2 + 2 + 2 = 14 bytes.
  const auto record = [](const wchar_t* type, const char* rest) {
    std::string bytes = std::string(" ") + TAString(type).operator const char*();
    return bytes.append(7 - bytes.size(), ' ') + rest;
  };
  const auto path =
      Put(L"dict.dbf",
          TableBytes(0x03, fields, {record(L"屋面", "A1  ab    cd  "), record(L"T2", "B   xyz       ")}));
  const auto library = XmlDocument::Read(SystemPath(Path("dict.xml")));
  ASSERT_TRUE(ImportTable(library->Root(), path));
  // A type that is already a folder gets its word added behind the old ones; a new type becomes a
  // folder at the end.
  EXPECT_EQ(Short(library->Root()), "最近使用的词() 墙体(砌体 留洞 防火(防火墙)) 屋面(找坡 A1) T2(B)");
  // The parts ab, an empty one, cd and another empty one are joined without the blanks that fill
  // the fields.
  EXPECT_EQ(library->Root().Children()[2].Children()[1].Text(), L"abcd");
}

// The file breaks off within a tag. The command prints why and ends before its dialog opens, so
// the script has no steps for one.
TEST_F(WordLibrary, ADamagedLibraryStaysAsItIs) {
  Write("dict.xml", "<岱衡词库><目录");
  Run(L"run TWordLib");
  EXPECT_TRUE(HasPrinted(L"打开XML文档失败"));
  // A damaged file must not be overwritten with an empty library, since its words may still be
  // rescued by hand.
  EXPECT_EQ(Read("dict.xml"), "<岱衡词库><目录");
  std::filesystem::remove(Path("dict.xml"));
  Run(L"run TWordLib");
  // A file that is absent has its own message, different from that of one that can't be read.
  EXPECT_TRUE(HasPrinted(L"没有发现dict.xml文件！"));
}

// The cases cover common and rare characters, one without a reading, which gives a bracket,
// full-width signs, which give nothing, and ASCII, which stays as it is. An empty word gives an
// empty string.
TEST(PinyinInitials, AreThoseOfTheCharacters) {
  const struct {
    const wchar_t *word, *initials;
  } cases[] = {{L"啊澳芭座", L"AABZ"},
               {L"亍齄丨", L"CZ["},
               {L"（一）说明", L"YSM"},
               {L"H型钢3#", L"HXG3#"},
               {L"", L""}};
  for (const auto& each : cases) EXPECT_EQ(PinyinInitials(each.word), each.initials) << each.word;
}
