// The layer dialogs: what the user types and picks, and what is kept.
#include "annotate/frame/dialogs.h"
#include "annotate/frame/layers/layer_filter_dialog.h"
#include "annotate/frame/layers/layer_mask_dialog.h"
#include "annotate/frame/layers/layer_set_dialog.h"
#include "annotate/frame/layers/pick_filter_dialog.h"
#include "platform/host/editor/commands.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/files/text_file.h"
#include "testing/module_test.h"

// Runs the layer dialogs with scripted input on a small drawing and checks the lists they return,
// keep in globals and write to disk. SetUp draws the entities and has NameReferenceLayers reopen
// the drawing with layer names like those of references. Show feeds the steps, runs the dialog
// modally and requires that the script was used up without a failure. TearDown empties the globals
// that would carry a list into the next test.
class LayerDialogs : public ModuleTest {
 protected:
  // A block on WALL, its corner at 100,0. Upwards: lines on layer 0 (y 10), on DOOR of a reference (y 20) and
  // on ROOF of a reference, which the drawing itself lacks (y 30). At x 0 a line on WALL.
  void SetUp() override {
    ModuleTest::SetUp();
    Run(LR"(
      run LAYER M XREF_DOOR M XREF_ROOF M DOOR M WALL .
      run LINE 0,0 0,50 .
      run LAYER S 0 .
      run LINE 0,10 20,10 .
      run LAYER S XREF_DOOR .
      run LINE 0,20 20,20 .
      run LAYER S XREF_ROOF .
      run LINE 0,30 20,30 .
      run BLOCK PLAN 0,0
      window 30,40 1,5
      enter
      run ERASE
      window 30,40 1,5
      enter
      run LAYER S WALL .
      run INSERT PLAN 100,0 . .)");
    NameReferenceLayers();
  }
  // Layers of external references come with files only.
  static void NameReferenceLayers() {
    const CString path = TempFolder() + L"layers.dxf";
    ASSERT_EQ(acDocManager->curDocument()->Save(path), CString());
    ASSERT_TRUE(ChangeFile(HostPath(path), [](std::string& bytes) {
      // Turns "XREF_DOOR" into "XREF|DOOR" without changing the length. The search ends because a
      // changed name no longer matches.
      for (size_t at; (at = bytes.find("XREF_")) != std::string::npos;) bytes[at + 4] = '|';
      return true;
    }));
    CString message;
    // The open drawing still has the old names, so it is closed before the changed file is opened.
    acDocManager->Close(acDocManager->curDocument());
    ASSERT_TRUE(acDocManager->Open(path, message)) << message;
  }
  void TearDown() override {
    g_strSiftLayers.Empty();
    g_arrSiftExDefaultLayers.RemoveAll();
    CommandStack()->removeGroup(L"TEST");
    ModuleTest::TearDown();
  }
  // Two entities, one of them picked twice, and then one outside.
  static void ExpectCounts() {
    // The total in the second message stays at 1 because the repeated entity is not counted again;
    // the last message refuses an entity outside any block.
    for (const wchar_t* const message : {L"\n找到 1 个\n", L"\n找到 1 个(1 个重复)，总计 1 个\n",
                                         L"\n找到 1 个，总计 2 个\n", L"\n请选择块内实体！"})
      EXPECT_TRUE(HasPrinted(message)) << CString(message);
  }
  template <class Dialog>
  static int Show(Dialog& dialog, const CString& steps) {
    // The steps must be waiting before DoModal, which returns only once they have closed the
    // dialog.
    const auto script = Feed(steps);
    const ModuleResources resources;
    const int result = static_cast<int>(dialog.DoModal());
    EXPECT_EQ(script->Failure(), CString());
    EXPECT_TRUE(script->IsDone());
    return result;
  }
};

TEST_F(LayerDialogs, FilterIsOpenedAgainAfterAPick) {
  CStringArray picked;
  {
    CLayerSiftDlg dialog(nullptr);
    dialog.AddLayers(picked);
    EXPECT_EQ(dialog.GetLayerString(), L"");
    // The pick button also ends with IDOK; only g_bSiftPicking tells it from a confirmed list.
    EXPECT_EQ(Show(dialog, L"dlg 1086 type 1250 \"A\\n\\nB\" click 1247"), IDOK);
  }
  EXPECT_EQ(g_bSiftPicking, 1);
  picked.Add(L"WALL");
  picked.Add(L"A");
  {
    CLayerSiftDlg dialog(nullptr);
    // The constructor has taken the flag over, so a further dialog would not count as coming from
    // a pick.
    EXPECT_EQ(g_bSiftPicking, 0);
    dialog.AddLayers(picked);
    // The blank line typed before is gone, and the picked A is not added twice.
    EXPECT_EQ(Show(dialog, L"dlg 1086 expect 1250 \"A\\nB\\nWALL\\n\" click 1"), IDOK);
    EXPECT_EQ(dialog.GetLayerString(), L"A&B&WALL");
  }
  // What was deleted stays away when nothing is picked, and a cancelled list does not count.
  {
    CLayerSiftDlg dialog(nullptr);
    EXPECT_EQ(Show(dialog, L"dlg 1086 type 1250 \"X\" click 1247"), IDOK);
  }
  {
    CLayerSiftDlg dialog(nullptr);
    dialog.AddLayers(CStringArray());
    EXPECT_EQ(Show(dialog, L"dlg 1086 expect 1250 \"X\\n\" click 2"), IDCANCEL);
  }
  EXPECT_EQ(g_strSiftLayers, L"A&B&WALL");
  CLayerSiftDlg dialog(nullptr);
  EXPECT_EQ(Show(dialog, L"dlg 1086 type 1250 \"X\" click 2"), IDCANCEL);
  // With the global emptied, the names can only come from the file that OK wrote; reading it fills
  // the global again.
  g_strSiftLayers.Empty();
  CLayerSiftDlg reader(nullptr);
  reader.LoadLayerFile();
  EXPECT_EQ(reader.GetLayerString(), L"A&B&WALL");
  EXPECT_EQ(g_strSiftLayers, L"A&B&WALL");
}

TEST_F(LayerDialogs, FilterFillsItsWindow) {
  const ModuleResources resources;
  CLayerSiftDlg dialog(nullptr);
  ASSERT_TRUE(dialog.Create(1086));
  const auto place = [&](int id) {
    CRect at;
    dialog.GetDlgItem(id)->GetWindowRect(at);
    dialog.ScreenToClient(at);
    return at;
  };
  // The expected places follow from a client area of 400 by 300, a margin of 8 and buttons of 75
  // by 21: the column starts at 400 - 8 - 75 = 317, the bottom is 300 - 8 = 292, and OK stands at
  // 271 - 10 - 21 = 240.
  dialog.MoveWindow(0, 0, 406, 336);
  EXPECT_EQ(place(1250), CRect(8, 8, 309, 292));
  EXPECT_EQ(place(1247), CRect(317, 8, 392, 29));
  EXPECT_EQ(place(2), CRect(317, 271, 392, 292));
  EXPECT_EQ(place(1), CRect(317, 240, 392, 261));
  // Far too small on purpose: the window stops at its minimum size.
  dialog.MoveWindow(0, 0, 10, 10);
  CRect window;
  dialog.GetWindowRect(window);
  EXPECT_EQ(window.Size(), CSize(270, 174));
}

TEST_F(LayerDialogs, PickFilterKeepsAFileForEachCommand) {
  // File name and defaults are globals that must be set before the dialog is constructed. No list
  // is saved yet, so the defaults show.
  g_strSiftExFileName = L"LayerFilter_Test.txt";
  g_arrSiftExDefaultLayers.Add(L"ROAD");
  CStringList list;
  list.AddTail(L"ROAD");
  CLayerSiftDlgEx dialog;
  EXPECT_EQ(JoinLayers(dialog.GetLayers()), L"ROAD");
  EXPECT_EQ(Show(dialog,
                 L"dlg 1397 expect 1335 hidden click 1276\nexpect 请选择对象<返回>\npick 0,25\nenter\n"
                 L"dlg 1397 expect 1277 \"ROAD\\nWALL\\n\" click 1276\nesc\ndlg 1397 click 1293"),
            IDCANCEL);
  // WALL was picked into the edit box, but leaving with IDCANCEL keeps the old list.
  EXPECT_EQ(JoinLayers(dialog.GetLayers()), L"ROAD");
  EXPECT_EQ(Show(dialog, L"dlg 1397 type 1277 \"WALL\\nP&ID\" click 1279"), IDOK);
  dialog.AddLayersToList(list);
  // ROAD was in the list already; WALL and "P&ID" join it. The next line joins with ";" because
  // "&" is part of a name here.
  EXPECT_EQ(list.GetCount(), 3);
  EXPECT_EQ(JoinLayers(CLayerSiftDlgEx().GetLayers(), L";"), L"WALL;P&ID");

  EXPECT_EQ(Show(dialog, L"dlg 1397 type 1277 \"\" click 1279"), IDOK);
  EXPECT_TRUE(dialog.GetLayers().IsEmpty());
  // A saved empty list is still a saved list: the defaults must not come back.
  g_arrSiftExDefaultLayers.Add(L"ROAD");
  EXPECT_TRUE(CLayerSiftDlgEx().GetLayers().IsEmpty());
}

TEST_F(LayerDialogs, PickFilterReachesIntoBlocks) {
  CommandStack()->addCommand(L"TEST", L"TParallelDim", L"TParallelDim", 0, [] {
    g_strSiftExFileName = L"LayerFilter_Test.txt";
    const ModuleResources resources;
    CLayerSiftDlgEx().DoModal();
  });
  Run(LR"(run TParallelDim
          dlg 1397 click 1335
          pick 110,20
          pick 110,30
          pick 110,20
          pick 110,10
          pick 0,25
          dlg 1397 click 1279)");
  // The line on DOOR is listed without its reference prefix and the one on layer 0 as "0". ROOF is
  // missing because the drawing has no such layer, and the second pick of DOOR adds nothing.
  EXPECT_EQ(JoinLayers(CLayerSiftDlgEx().GetLayers()), L"DOOR&0");
  ExpectCounts();
  // And into other drawings.
  Run(L"run NEW\nrun ATTACH \"" + TempFolder() + L"layers.dxf\" . 0,0 . .\nrun LAYER M WALL .\n" +
      L"run TParallelDim\ndlg 1397 type 1277 \"\" click 1335\npick 0,25\nenter\ndlg 1397 click 1279");
  // The same line now lies in an attached drawing, yet it is listed under the name of this
  // drawing's own WALL.
  EXPECT_EQ(JoinLayers(CLayerSiftDlgEx().GetLayers()), L"WALL");
}

// Adds the globals that tell the mask dialog under which section and keys it keeps its list, so
// they must be set before one is constructed. Saved asks a new dialog object each time and thus
// shows what was stored, not what an open dialog holds.
class LayerMask : public LayerDialogs {
 protected:
  void SetUp() override {
    LayerDialogs::SetUp();
    g_strMaskIniSection = L"ParallelDim";
    g_strMaskFirstUseKey = L"firstlayerdlg1";
    g_strMaskLayersSection = L"ParallelDimLayerMask";
  }
  static CString Saved() {
    CStringList list;
    CCommonLayerMaskDlg().AddLayersToList(list);
    CString text;
    for (POSITION at = list.GetHeadPosition(); at;) text += list.GetNext(at) + L";";
    return text;
  }
};

TEST_F(LayerMask, ProposesTheAxesUntilItWasConfirmed) {
  // Two layers of the kind 轴线, which the dialog proposes as long as no list was confirmed.
  WriteTextLines(DataFilePath(L"layerdef.dat"), {L"轴线 DOTE 1 DOTE - - -", L"轴线 A-GRID 1 DOTE - - -"});
  EXPECT_EQ(Saved(), L"DOTE;A-GRID;");
  CCommonLayerMaskDlg dialog;
  EXPECT_EQ(dialog.m_nMaskStyle, 0);
  EXPECT_EQ(Show(dialog,
                 L"dlg 53334 expect 53336 checked expect 53335 \"DOTE\\nA-GRID\" type 53335 "
                 L"\"A\\n\\n\\nB\\n\" click "
                 L"53337 expect 53335 \"A\\nB\" click 53341"),
            IDCANCEL);
  // Button 53337 tidied the lines on screen, but the dialog was left with IDCANCEL, so the
  // proposal still stands.
  EXPECT_EQ(Saved(), L"DOTE;A-GRID;");
  EXPECT_EQ(CCommonLayerMaskDlg().m_nMaskStyle, 1);  // saved by the click
  CCommonLayerMaskDlg second;
  EXPECT_EQ(Show(second, L"dlg 53334 type 53335 \"A\\nB\" click 53340"), IDOK);
  EXPECT_EQ(Saved(), L"A;B;");
  EXPECT_EQ(Show(second, L"dlg 53334 type 53335 \"X\" close"), IDCANCEL);
  EXPECT_EQ(Saved(), L"A;B;");
  CString many, name;
  // 200 names of 14 characters with their separator make 2800, enough to show a list cut short on
  // its way to the settings or back.
  for (int i = 0; i < 200; i++) name.Format(L"A-建筑-LAYER%03d;", i), many += name;
  CString lines = many;
  lines.Replace(L";", L"\\n");
  EXPECT_EQ(Show(second, L"dlg 53334 type 53335 \"" + lines + L"\" click 53340"), IDOK);
  EXPECT_EQ(Saved(), many);
  // A short list after the long one: none of the 200 names may be left over.
  EXPECT_EQ(Show(second, L"dlg 53334 type 53335 \"A\\nB\" click 53340"), IDOK);
  EXPECT_EQ(Show(second, L"dlg 53334 expect 53335 \"A\\nB\" type 53335 \"\" click 53340"), IDOK);
  // Confirmed as empty, the list stays empty and the axes are not proposed again.
  EXPECT_EQ(Saved(), L"");
}

TEST_F(LayerMask, MarksWhatIsPickedInBlocks) {
  const auto before = Entities();
  CCommonLayerMaskDlg dialog;
  // Here ROOF is taken although the drawing lacks that layer, and Esc ends the picking without
  // dropping what was picked.
  EXPECT_EQ(Show(dialog,
                 L"dlg 53334 type 53335 \"\" click 53339\npick 110,30\npick 110,30\npick 110,10\nesc\n"
                 L"dlg 53334 expect 53335 \"ROOF\\n0\" click 53339\npick 110,20\npick 0,25\n"
                 L"dlg 53334 expect 53335 \"ROOF\\n0\\nDOOR\" click 53340"),
            IDOK);
  // Marking picked entities must leave neither additional entities nor highlighting behind.
  EXPECT_EQ(Entities(), before);
  EXPECT_TRUE(CurrentView().Highlighted().empty());
  ExpectCounts();
}

TEST_F(LayerDialogs, SetIsSortedAndTakesLayersAsTheyAreSeen) {
  const auto before = Entities();
  const auto layers = [](const CDlgLayerFilter& dialog) {
    // "old" is there to show that GetLayerList replaces the content of the set.
    std::set<CString> set = {L"old"};
    dialog.GetLayerList(set);
    CString text;
    for (const CString& name : set) text += name + L";";
    return text;
  };
  CDlgLayerFilter dialog(L"Test.ini", nullptr);
  EXPECT_EQ(
      Show(dialog,
           L"dlg 6300 type 6301 \"b\\n\\nB\\nA\\nB\" click 6299 click 6304\nexpect 选择对象<退出>\nesc\n"
           L"dlg 6300 expect 6301 \"b\\n\\nB\\nA\\nB\" click 6304\npick 0,25\nexpect 选择对象:\nenter\n"
           L"dlg 6300 expect 6301 \"A\\nB\\nWALL\\nb\\n\" click 1"),
      IDOK);
  EXPECT_EQ(dialog.m_nMatchMode, 1);
  // Upper case sorts before lower case, so "b" comes last and is not the same name as "B". A new
  // dialog on the same file must give the same list.
  EXPECT_EQ(layers(dialog), L"A;B;WALL;b;");
  EXPECT_EQ(layers(CDlgLayerFilter(L"Test.ini", nullptr)), L"A;B;WALL;b;");

  // Layer 0 in a block shows the layer of the reference. A miss asks again.
  EXPECT_EQ(
      Show(dialog,
           L"dlg 6300 type 6301 \"\" click 6305\npick 110,20\npt 500,500\npick 110,10\npick 110,10\nenter\n"
           L"dlg 6300 expect 6301 \"DOOR\\nWALL\\n\" click 6305\npick 110,30\nesc\n"
           L"dlg 6300 expect 6301 \"DOOR\\nWALL\\n\" click 2"),
      IDCANCEL);
  EXPECT_EQ(Entities(), before);
  EXPECT_TRUE(CurrentView().Highlighted().empty());
}
