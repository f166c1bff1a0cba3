// Mouse and keys as the window delivers them: all that comes while the program is busy arrives at once.
#include "platform/host/editor/input.h"

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/texts.h"
#include "platform/windows/window/messages.h"
#include "testing/drawing_test.h"

namespace {

// Feeds key and mouse messages to the editor through HandleMessage and checks what commands and
// prompts make of them. Type and the mouse helpers only send messages; what they leave queued is
// worked later, by Work when a command line or a choice in the drawing is meant, or by an aced
// call that waits for a point or an object. A test may therefore send a whole session first and
// look at the drawing afterwards.
class InputTest : public DrawingTest {
 protected:
  void SetUp() override {
    DrawingTest::SetUp();
    // No object snap: a point is where the mouse or the text puts it, even beside the end of a
    // line.
    SetVariable(L"OSMODE", 0);
    // At this scale the rounding in Mouse loses nothing for whole coordinates, and the wheel test
    // counts on 800 as the height it starts from.
    CurrentView().Look({600, 400}, 800);  // a unit is a pixel
  }
  static void Type(const std::wstring& text) {
    for (const wchar_t character : text) {
      MSG message;
      message.message = WM_KEYDOWN;
      // Enter and blank have key codes of their own; for the rest the character's code serves as
      // the key. The character itself goes along separately.
      message.wParam = character == L'\n' ? VK_RETURN : character == L' ' ? VK_SPACE : character;
      const wchar_t characters[] = {character, 0};
      TheEditor().HandleMessage(message, characters);
    }
  }
  // Takes drawing coordinates and packs them as whole client pixels, the form in which
  // HandleMessage expects mouse points.
  static void Mouse(UINT kind, double x, double y) {
    const auto pixel = CurrentView().ToPixel({x, y});
    MSG message;
    message.message = kind;
    message.lParam = MAKELPARAM(std::lround(pixel.x), std::lround(pixel.y));
    TheEditor().HandleMessage(message);
  }
  static void DoubleClick(double x, double y) {
    // Windows sends the second press as a double click message in place of a button down, so a
    // double click has one of each.
    for (const UINT kind : {WM_LBUTTONDOWN, WM_LBUTTONUP, WM_LBUTTONDBLCLK, WM_LBUTTONUP}) Mouse(kind, x, y);
  }
  // Runs until the editor finds nothing more to start. An unfinished line does not keep it going.
  static void Work() {
    while (TheEditor().IdleStep()) continue;
  }
  // The release lies away from the press, so it can serve as the second press for a window or a
  // grip.
  static void Drag(AcGePoint3d from, AcGePoint3d to) {
    Mouse(WM_LBUTTONDOWN, from.x, from.y);
    Mouse(WM_MOUSEMOVE, to.x, to.y);
    Mouse(WM_LBUTTONUP, to.x, to.y);
  }
};

TEST_F(InputTest, WhatIsTypedAheadReachesItsPrompt) {
  // The empty line after 12345,100 ends LINE, and the two after 100,300 answer the prompts that
  // come before the text. The blank in TWO WORDS belongs to the text, and LI, never closed, must
  // still stand in the unfinished line.
  Type(L"LINE\n100,100\n12345,100\n\nTEXT\n100,300\n\n\nTWO WORDS\nLI");
  Work();
  const auto lines = EntitiesOf<AcDbLine>();
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_TRUE(lines[0]->endPoint().isEqualTo({12345, 100})) << lines[0]->endPoint();
  ASSERT_EQ(EntitiesOf<AcDbText>().size(), 1u);
  EXPECT_EQ(EntitiesOf<AcDbText>()[0]->textString(), CString(L"TWO WORDS"));
  EXPECT_EQ(TheEditor().TypedText(), CString(L"LI"));
}

TEST_F(InputTest, TypedTextIsCorrectedAtTheCaret) {
  struct Step {
    int key;
    const wchar_t* text;  // afterwards, with the caret
  };
  Type(L"123");
  // The steps share one line, and each starts from the result of the one before: from 12|3
  // Backspace takes the 2, the typed 5 goes in before the 3, and Delete takes the 3. At either end
  // of the line the keys change nothing.
  for (const auto& [key, text] : std::vector<Step>{{VK_RIGHT, L"123|"},
                                                   {VK_LEFT, L"12|3"},
                                                   {VK_BACK, L"1|3"},
                                                   {L'5', L"15|3"},
                                                   {VK_DELETE, L"15|"},
                                                   {VK_DELETE, L"15|"},
                                                   {VK_HOME, L"|15"},
                                                   {VK_LEFT, L"|15"},
                                                   {VK_BACK, L"|15"},
                                                   {L'9', L"9|15"},
                                                   {VK_END, L"915|"}}) {
    // The codes of the editing keys used here all lie below that of the digit 0 (Delete is 46, the
    // digit 48), so they go without a character.
    const wchar_t characters[] = {key >= L'0' ? static_cast<wchar_t>(key) : L'\0', 0};
    TheEditor().TypeKey(key, characters);
    CString shown = TheEditor().TypedText();
    // With the caret drawn into the text, one comparison checks both.
    shown.Insert(TheEditor().Caret(), L"|");
    EXPECT_EQ(shown, CString(text));
  }
}

TEST_F(InputTest, EnterRepeatsWhatWasTypedNotWhatKeysDid) {
  Type(L"LINE\n100,100\n300,100\n\n");
  Work();
  // One pixel above the line and away from its ends and middle: it chooses the line for the keys
  // that follow.
  Mouse(WM_LBUTTONDOWN, 250, 101);
  constexpr wchar_t controlZ = 26, controlY = 25;
  Type({VK_DELETE, controlZ, controlY});
  // The empty line at the start must bring LINE back, which then takes the two points. The line
  // drawn first is gone by the end, so the only one left starts at y = 500.
  Type(L"\n100,500\n300,500\n\n");
  Work();
  ASSERT_EQ(EntitiesOf<AcDbLine>().size(), 1u);
  EXPECT_EQ(EntitiesOf<AcDbLine>()[0]->startPoint().y, 500);
}

TEST_F(InputTest, AHeldButtonDrawsWindowsAndMovesGrips) {
  Run(L"run LINE 100,100 300,100 .\nrun LINE 100,500 300,500 .");
  Type(L"ERASE\n");
  // This window encloses the line at y = 500 alone; letting go of the button sets its second
  // corner.
  Drag({50, 550}, {350, 450});
  Type(L"\n");
  Work();
  ASSERT_EQ(EntitiesOf<AcDbLine>().size(), 1u);

  // Drawn from right to left, the window also takes what it merely crosses: it holds only the
  // right end of the line, from 250 to 300.
  Drag({350, 50}, {250, 150});  // chooses the other one
  // The press is a pixel off the end at 300,100 but takes its grip. The end lands on 400,200
  // itself, so that pixel is not carried along.
  Drag({301, 101}, {400, 200});
  Work();
  EXPECT_TRUE(EntitiesOf<AcDbLine>()[0]->endPoint().isEqualTo({400, 200}));
}

TEST_F(InputTest, PressingTwiceMovesNothing) {
  Run(L"run LINE 100,100 300,100 .");
  for (int i = 0; i < 3; i++)
    for (const UINT kind : {WM_LBUTTONDOWN, WM_LBUTTONUP, WM_LBUTTONDBLCLK, WM_LBUTTONUP}) {
      // Close to the middle of the line at 200,100, where a later press can meet the grip that an
      // earlier one has shown.
      Mouse(kind, 203, 102);
      // The first two rounds pile up and are worked together; in the third each message is worked
      // as it comes.
      if (i > 1) Work();  // as fast as the hand
    }
  Work();
  EXPECT_TRUE(EntitiesOf<AcDbLine>()[0]->startPoint().isEqualTo({100, 100}));
  EXPECT_FALSE(HasPrinted(L"未知命令"));
}

TEST_F(InputTest, ADoubleClickAnswersTheSamePromptOnce) {
  const auto isAnswered = [](const wchar_t* prompt) {
    ads_point point;
    return acedGetPoint(nullptr, prompt, point) == RTNORM;
  };
  // The prompts differ, so the two presses of one double click answer one each.
  DoubleClick(300, 100);
  EXPECT_TRUE(isAnswered(L"Start:"));
  EXPECT_TRUE(isAnswered(L"End:"));
  // The same prompt again: the second press is dropped and the second call gets no point.
  DoubleClick(300, 100);
  EXPECT_TRUE(isAnswered(L"Place:"));
  EXPECT_FALSE(isAnswered(L"Place:"));
  Mouse(WM_LBUTTONDOWN, 300, 100);
  // Three pixels further on, the second press counts as a point of its own, even for the same
  // prompt.
  Mouse(WM_LBUTTONDBLCLK, 303, 100);
  EXPECT_TRUE(isAnswered(L"Place:"));
  EXPECT_TRUE(isAnswered(L"Place:"));
  DoubleClick(300, 100);  // beside all objects: it answers nothing
  ads_name entity;
  ads_point point;
  // A press that misses has answered no prompt, so the second one is not dropped and both calls
  // report a miss.
  for (int i = 0; i < 2; i++) EXPECT_EQ(acedEntSel(L"Object:", entity, point), RTERROR);
}

TEST_F(InputTest, TheWheelZoomsAsFarAsItTurns) {
  const auto turn = [](int delta) {
    MSG message;
    message.message = WM_MOUSEWHEEL;
    // The turn travels in the high word, where a negative one keeps its sign as a 16-bit number.
    message.wParam = MAKEWPARAM(0, delta);
    TheEditor().HandleMessage(message);
    return CurrentView().Height();
  };
  for (int i = 0; i < 30; i++) turn(8);  // a touchpad's
  // 30 turns of 8 make 240, two notches of 120, and each notch scales the height by 0.8: 800
  // becomes 512. A turn of 0 only reads the height, and 240 back restores 800.
  EXPECT_NEAR(turn(0), 800 * 0.8 * 0.8, 1e-6);
  EXPECT_NEAR(turn(-240), 800, 1e-6);
}

struct EditableLine : AcDbLine {
  using AcDbLine::AcDbLine;
  // Static because the edit method is a plain function and has no line at hand; it counts on
  // through the whole test.
  static inline int edits = 0;
  EditMethod GetEditMethod() const override {
    return [](AcDbObjectId) { return ++edits; };
  }
};

TEST_F(InputTest, WhatWasEditedIsChosenNoLonger) {
  auto* const line = new EditableLine({100, 100}, {300, 100});
  AcDbObjectId id;
  ObjectGuard<AcDbBlockTableRecord>(acDocManager->curDocument()->database()->ModelSpaceId(), AcDb::kForWrite)
      ->appendAcDbEntity(id, line);
  // The database owns the line now, but it stays open until closed here, and the editor has to
  // open it itself.
  line->close();
  // Between the middle and the end, clear of the grips at 100, 200 and 300.
  DoubleClick(250, 101);
  Work();
  EXPECT_EQ(EditableLine::edits, 1);
  EXPECT_TRUE(FirstSelection().empty());

  // The second double click takes the grip that the first press of another one has shown.
  Mouse(WM_LBUTTONDOWN, 250, 101);
  Work();
  DoubleClick(201, 101);
  Work();
  EXPECT_EQ(EditableLine::edits, 2);

  // Also where a drag has just put it.
  Mouse(WM_LBUTTONDOWN, 250, 101);
  Drag({300, 100}, {400, 200});
  DoubleClick(400, 200);
  Work();
  EXPECT_EQ(EditableLine::edits, 3);
}

}  // namespace
