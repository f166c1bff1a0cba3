// The window with a user in it: the toolkit delivers mouse and keys as the desktop would.
#include "app/main_window.h"

#include <QApplication>
#include <QClipboard>
#include <QElapsedTimer>
#include <QLineEdit>
#include <QPainter>
#include <QPlainTextEdit>
#include <QTest>
#include <QTimer>

#include "platform/host/drawing/block.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/view/overlay.h"
#include "platform/kernel/entities/symbol/drawing_name.h"
#include "platform/kernel/entities/table/test_sheet.h"
#include "platform/package/grid/grid.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/registry.h"
#include "platform/windows/toolkit/native_window.h"
#include "testing/module_test.h"

namespace {

// Plays a user at the real window and checks what the editor, the drawing and the settings make of
// it. Most tests first prepare the drawing or leave a command waiting, then hand Work a list of
// steps; a timer acts them out while RunMainWindow holds the call. The helpers send their events
// through the toolkit, so that focus, modal dialogs and the window's key filter have their say.
// Drawing, editor and stored settings outlast a window, so a test can look at them after it has
// closed. The last two open no window: they paint into images and compare single pixels.
class MainWindowTest : public ModuleTest {
 protected:
  // A step waits until isTime holds and acts once. The condition is asked again on every tick, so
  // it must be cheap and change nothing.
  struct Step {
    std::function<bool()> isTime;
    std::function<void()> act;
  };
  // Runs the window until all steps are done, each as soon as its time has come.
  static void Work(const std::vector<Step>& steps) {
    QTimer user;
    QElapsedTimer waited;
    waited.start();
    size_t next = 0;
    user.callOnTimeout([&] {
      // At most one step is taken per tick, so the window handles its events between two steps
      // even if the next one's time has already come.
      if (next < steps.size() && steps[next].isTime()) {
        steps[next++].act();
        waited.restart();
      }
      // The 30 seconds count from the last step taken, not from the start. Quit goes past
      // closeEvent, so a changed drawing raises no question at the end of a test.
      if (next == steps.size() || waited.elapsed() > 30000) TheEditor().Quit();
    });
    user.start(10);
    RunMainWindow();
    // A step whose time never came shows here: the wait ran out and next stopped at its index.
    EXPECT_EQ(next, steps.size());
  }
  // The window lives only while RunMainWindow runs. Before and after it this returns null, and the
  // helpers below use the result unchecked, so they belong into steps.
  static QWidget* Window() {
    for (auto* widget : QApplication::topLevelWidgets())
      if (widget->inherits("QMainWindow")) return widget;
    return nullptr;
  }
  // The event goes to the native window, not to a widget: the toolkit itself finds the widget
  // under the point and refuses the click while a modal dialog blocks the window.
  static void Click(int x, int y) {
    QTest::mouseClick(Window()->windowHandle(), Qt::LeftButton, {}, QPoint(x, y));
  }
  // Ends with Return, so an empty text is a bare Return. Letters are sent byte by byte, which
  // suits ASCII only; Chinese goes through Compose.
  static void Type(const char* text) {
    for (; *text; text++) QTest::keyClick(Window()->windowHandle(), *text);
    QTest::keyClick(Window()->windowHandle(), Qt::Key_Return);
  }
  // As input methods do.
  static void Compose(const QString& composing, const QString& done) {
    QInputMethodEvent method(composing, {});
    method.setCommitString(done);
    // Sent straight to the widget that has the window's focus, past the toolkit's check for modal
    // dialogs. Thus a word can arrive while a dialog is open.
    QApplication::sendEvent(Window()->focusWidget(), &method);
  }
  // The text includes the caret, drawn as ▏. When it ends with "命令: ▏", the editor invites a
  // command and nothing is typed yet.
  static QString CommandLineText() { return Window()->findChild<QPlainTextEdit*>()->toPlainText(); }
};

TEST_F(MainWindowTest, NothingPassesAModalDialog) {
  Feed(L"run TText\ndlg 1005 type 1048 \"A\" click 32771");  // the table of special characters
  const auto isOpen = [] { return FindDialog(201) && FindDialog(201)->IsWindowVisible(); };
  Work({{isOpen,
         [] {
           // The open dialog blocks the main window, so neither the click nor the letters may
           // reach the editor.
           Click(400, 300);
           Type("LINE");
           EXPECT_EQ(TheEditor().TypedText(), CString());
           const CWnd* const focus = CWnd::GetFocus();
           // This one does reach the window's filter. The filter turns to the drawing only while
           // the main frame is enabled, so the focus has to stay in the dialog.
           Compose({}, "墙");  // was begun before the dialog opened
           EXPECT_EQ(CWnd::GetFocus(), focus);
           EXPECT_EQ(WorkDialog(L"201", L"close"), L"");
         }},
        {[&] { return !isOpen(); },
         [] {
           // Input must not come late either: had the first click or LINE been kept, it would
           // stand in the queue now that the dialog is gone.
           EXPECT_FALSE(TheEditor().IsQueued(InputEvent::Click));
           EXPECT_FALSE(TheEditor().IsQueued(InputEvent::Line));
           Click(400, 300);
         }},
        {[] { return !Entities().empty(); }, [] {}}});
  EXPECT_EQ(Entities().size(), 1u);
}

// The first press has closed a list that lay above.
TEST_F(MainWindowTest, ASecondPressAloneAnswersNothing) {
  Feed(L"run TText");
  Work({{[] { return TheEditor().IsWaiting(); },
         [] {
           Click(400, 300);
           QTest::mouseMove(FindDialog(1005)->Native()->widget->window()->windowHandle(), {5, 5});
           QTest::mouseDClick(Window()->childAt(600, 300), Qt::LeftButton);  // no more than that press
           QTest::keyClick(Window()->windowHandle(), Qt::Key_Escape);
         }},
        {[] { return !IsCommandActive(); }, [] {}}});
  // The one entity is from the single click; a double press taken for an answer would have made a
  // second.
  EXPECT_EQ(Entities().size(), 1u);
}

// The dialog that asks lies over another modal one.
TEST_F(MainWindowTest, ModalDialogsMakeRoomForAPick) {
  Feed(L"run TArcRadDim\ntext S\ndlg 1100 click 1289\ndlg 1397 click 1276");
  const auto isOpen = [](int id) { return FindDialog(id) && FindDialog(id)->IsWindowVisible(); };
  Work({{[&] { return isOpen(1100) && !isOpen(1397) && TheEditor().WaitNumber() > 1; },
         [] {
           // While the editor waits for the pick, no dialog may be modal, the outer one included,
           // or the Escape below would not get to the main window.
           EXPECT_EQ(QGuiApplication::modalWindow(), nullptr);
           QTest::keyClick(Window()->windowHandle(), Qt::Key_Escape);
         }},
        {[&] { return isOpen(1397); },
         [] {
           // The cancelled pick brings the inner dialog back, modal as before. The outer one is
           // closed only after it has been enabled again.
           EXPECT_NE(QGuiApplication::modalWindow(), nullptr);
           EXPECT_EQ(WorkDialog(L"1397", L"close"), L"");
         }},
        {[&] { return !isOpen(1397) && FindDialog(1100)->IsWindowEnabled(); },
         [] { EXPECT_EQ(WorkDialog(L"1100", L"close"), L""); }}});
}

TEST_F(MainWindowTest, DeleteAndShortcutsWriteNothingIntoAGrid) {
  Feed(L"run TNewSheet\ndlg 1007 click 1\npt 0,0\nesc\nrun TSheetEdit\npick L");
  const auto isOpen = [] { return FindDialog(1054) && FindDialog(1054)->IsWindowVisible(); };
  Work({{isOpen,
         [] {
           auto& grid = dynamic_cast<WDGrid&>(*FindDialog(1054)->GetDlgItem(1059));
           // Each key is sent with the text it would write, so the grid has to judge by key and
           // modifiers. The result tells whether a cell is being edited afterwards.
           const auto press = [&](Qt::Key key, const char* text, Qt::KeyboardModifiers with) {
             QTest::sendKeyEvent(QTest::Click, grid.Native()->widget, key, text, with);
             return grid.IsEditing();
           };
           EXPECT_FALSE(press(Qt::Key_Delete, "\x7f", {}));
           EXPECT_FALSE(press(Qt::Key_Period, ".", Qt::ControlModifier));
           // Ctrl with Alt is how AltGr arrives on some keyboards, and that writes characters.
           // This press comes last because it leaves the cell in editing.
           EXPECT_TRUE(press(Qt::Key_Period, ".", Qt::ControlModifier | Qt::AltModifier));
           EXPECT_EQ(WorkDialog(L"1054", L"close"), L"");
         }},
        {[&] { return !isOpen(); }, [] {}}});
}

TEST_F(MainWindowTest, ControlSSavesWhenTheCommandHasEnded) {
  const CString plan = TempFolder() + L"plan.dxf";
  // SAVEAS gives the drawing a file, so that Ctrl+S need not ask for one; the line drawn after it
  // makes the drawing changed.
  Run(L"run SAVEAS \"" + plan + L"\"\nrun LINE 0,0 1000,0 .");
  const auto isChanged = [] { return acDocManager->curDocument()->IsChanged(); };
  Work({{isChanged, [] { Type("TDrawingName"); }},
        {[] { return TheEditor().IsWaiting(); },
         [&] {
           // The key goes to an edit in a dialog beside the window. Such widgets keep their keys,
           // but the window's filter picks out Ctrl+S while no modal dialog is open.
           QTest::keyClick(FindDialog(1024)->GetDlgItem(1095)->Native()->widget, Qt::Key_S,
                           Qt::ControlModifier);
           EXPECT_TRUE(HasPrinted(L"命令结束后保存图形。"));
           // Only noted so far. The Escape ends the command, and the last step then waits for the
           // save without another key.
           EXPECT_TRUE(isChanged());
           QTest::keyClick(Window()->windowHandle(), Qt::Key_Escape);
         }},
        {[&] { return !isChanged(); }, [] {}}});
}

// All input that came while the computer stood still comes in one go.
TEST_F(MainWindowTest, ClosingWaitsForWhatWasDoneBefore) {
  const CString plan = TempFolder() + L"plan.dxf";
  const auto press = [](Qt::Key key, Qt::KeyboardModifiers with = {}) {
    QTest::keyClick(Window()->windowHandle(), key, with);
  };
  Run(L"run LINE 0,0 1000,0 .\nrun SAVEAS \"" + plan + L"\"\nrun ZOOM A\npick L");
  // Runs at the first turn of the event loop and sends all three in one go, so that closing is
  // asked for before the editor has worked off the keys.
  QTimer::singleShot(0, [&] {
    press(Qt::Key_Delete);
    press(Qt::Key_S, Qt::ControlModifier);
    Window()->close();
  });
  // Called without Work, so nothing here calls Quit: only the close request can end the window.
  RunMainWindow();
  // The drawing was saved with its line in it, so being unchanged would prove little alone. The
  // empty drawing shows that Delete counted, the next check that the save came after it.
  EXPECT_TRUE(Entities().empty());
  EXPECT_FALSE(acDocManager->curDocument()->IsChanged());
}

// What a command holds up keeps no window open.
TEST_F(MainWindowTest, ClosingEndsACommandThatWaits) {
  const CString plan = TempFolder() + L"plan.dxf";
  Run(L"run SAVEAS \"" + plan + L"\"");
  Feed(L"run LINE");
  Work({{[] { return TheEditor().IsWaiting(); },
         [] {
           QTest::keyClick(Window()->windowHandle(), Qt::Key_S, Qt::ControlModifier);
           // The drawing has just been saved, so MayClose finds nothing to ask and Quit is called
           // before close returns.
           Window()->close();
           EXPECT_TRUE(TheEditor().IsAborting());
         }}});
}

TEST_F(MainWindowTest, CellsOfATableGetWhatWasTypedForThem) {
  // Takes the window that has the focus at each key, since the box for a cell may open or close
  // between two of them.
  const auto type = [](const std::vector<int>& keys) {
    for (const int key : keys) QTest::keyClick(QGuiApplication::focusWindow(), Qt::Key(key));
  };
  Run(L"run TNewSheet\ndlg 1007 click 1\npt 0,0");
  Work({{[] { return CommandLineText().endsWith("命令: ▏"); },
         [&] {
           Type("TInputSheet");
           Type("1000,-1000");
           type({'1', '2', Qt::Key_Down, '3'});  // before there is a box
         }},
        {[] { return HasPrinted(L"请在编辑框内输入文字") && !TheEditor().IsQueued(InputEvent::Key); },
         [&] {
           // The early keys have been used up by now, so the box stands in the second row with 3
           // in it, and 4 makes it 34.
           type({'4', Qt::Key_Right, '5', Qt::Key_Up, '6', Qt::Key_Return, 'X'});
         }},
        {[] { return !IsCommandActive(); }, [] { EXPECT_EQ(TheEditor().TypedText(), L"x"); }}});
  // 12 goes into the first cell, Down leads to 34 below it, Right to 5, Up to 6 in the first row.
  // Return ends the input, so X ends up in the command line.
  EXPECT_EQ(Shown(*EntitiesOf<TDbSheet>()[0]), "12,6,,,|34,5,,,|,,,,|,,,,|");
}

// By the desktop's means the user goes from a dialog to the main window without a click.
TEST_F(MainWindowTest, WhatWasTypedInADialogCountsBeforeThePointThatIsTyped) {
  const struct {
    const wchar_t* name;
    std::function<void()> answer;
  } cases[] = {{L"甲", [] { Type("2000,-7000"); }},
               {L"乙",
                [] {
                  Compose({}, "2000,-9000");
                  Type("");
                }},
               {L"丙", [] {
                  QTest::keyClick(Window()->windowHandle(), Qt::Key_Up);  // the line before
                  Type("");
                }}};
  std::vector<Step> steps{
      {[] { return CommandLineText().endsWith("命令: ▏"); }, [] { Type("TDrawingName"); }}};
  // Each round waits until as many entities exist as rounds went before: none for 甲, one for 乙,
  // two for 丙. The third gets 2000,-9000 again, since Up recalls the line of the second.
  for (const auto& each : cases)
    steps.push_back({[&] { return TheEditor().IsWaiting() && Entities().size() == size_t(&each - cases); },
                     [&] {
                       EXPECT_EQ(WorkDialog(L"1024", CString(L"type 1095 ") + each.name), L"");
                       // Shift writes nothing, yet it is a key to the main window: the name from
                       // the dialog must be taken over by then, and no line may be queued for it.
                       QTest::keyClick(Window()->windowHandle(), Qt::Key_Shift);
                       EXPECT_FALSE(TheEditor().IsQueued(InputEvent::Line));
                       each.answer();
                     }});
  steps.push_back({[&] { return Entities().size() == std::size(cases); }, [] {}});
  Work(steps);
  const auto names = EntitiesOf<TDbDrawingName>();
  for (size_t i = 0; i < names.size(); i++) EXPECT_EQ(names[i]->GetNameText(), cases[i].name);
}

// What is typed next may be meant for a command.
TEST_F(MainWindowTest, ControlSAsksByADialogWhereANewDrawingGoes) {
  Work({{[] { return CommandLineText().endsWith("命令: ▏"); }, [] { Type("LINE"); }},
        {[] { return TheEditor().IsWaiting(); },
         [] {
           QTest::keyClick(Window()->windowHandle(), Qt::Key_S, Qt::ControlModifier);
           // The prompt is printed again after the message, so the command line still ends with
           // what LINE is asking for.
           EXPECT_TRUE(HasPrinted(L"命令结束后保存图形。\n第一点"));
           QTest::keyClick(Window()->windowHandle(), Qt::Key_Escape);
         }},
        {[] { return QApplication::activeModalWidget() != nullptr; },
         [] { QApplication::activeModalWidget()->close(); }}});
}

TEST_F(MainWindowTest, OpenShowsTheFilesWhereNoNameIsTyped) {
  const CString plan = TempFolder() + L"1.plan.dxf";
  const auto name = [] { return QApplication::activeModalWidget()->findChild<QLineEdit*>(); };
  // The text is pasted with a line end, as copied paths often have one; the name field has to cope
  // with it.
  const auto answer = [&](const std::string& text) {
    QApplication::clipboard()->setText(QString::fromStdString(text) + "\r\n");
    QTest::keyClick(name(), Qt::Key_V, Qt::ControlModifier);
    QTest::keyClick(name(), Qt::Key_Return);
  };
  // NEW starts another drawing, so the path in the last step shows that OPEN has worked. The name
  // 1.plan is given without .dxf, though its own dot makes it look as if it had an ending.
  Run(L"run SAVEAS \"" + plan + L"\"\nrun NEW");
  Work(
      {{[] { return CommandLineText().endsWith("命令: ▏"); },
        [] {
          Type("OPEN");
          Type("");
        }},
       {[] { return QApplication::activeModalWidget() != nullptr; }, [&] { answer(HostPath(TempFolder())); }},
       {[&] { return name()->text().isEmpty(); }, [&] { answer("1.plan"); }},
       {[&] { return acDocManager->curDocument()->Path() == plan; }, [] {}}});
}

TEST_F(MainWindowTest, PastedLinesAreAnswers) {
  // LINE starts the command, the next two lines are its points, with the blanks around the second
  // ignored, and the empty line ends it.
  QApplication::clipboard()->setText("LINE\n0,0\n 5000,0 \n\n");
  Work({{[] { return CommandLineText().endsWith("命令: ▏"); },
         [] { QTest::keyClick(Window()->windowHandle(), Qt::Key_V, Qt::ControlModifier); }},
        {[] { return !Entities().empty() && !IsCommandActive(); }, [] {}}});
  // A line left over once LINE had ended would have been tried as a command.
  EXPECT_FALSE(HasPrinted(L"未知命令"));
}

TEST_F(MainWindowTest, PastedTextsKeepTheirIndentation) {
  QApplication::clipboard()->setText("　　\n \t　　本工程  为\t住宅\u00A0　 \r\n");
  Work({{[] { return CommandLineText().endsWith("命令: ▏"); },
         [] {
           QTest::keyClick(Window()->windowHandle(), Qt::Key_V, Qt::ControlModifier);
           // The blank first line, the space and tab before the wide spaces and all blanks at the
           // end are gone. The two wide spaces and the double space inside stay, and the tab
           // between words becomes one space. The text stays typed and is not sent.
           EXPECT_EQ(TheEditor().TypedText(), L"　　本工程  为 住宅");
           TheEditor().SetTypedText({});
         }}});
}

TEST_F(MainWindowTest, WhatACommandSaysBeginsALine) {
  // Prints without a line break at either end. The transcript must add them itself, and add no
  // blank line after WORK, which prints nothing.
  CommandStack()->addCommand(L"TEST", L"SAY", L"SAY", 0, [] { acutPrintf(L"好"); });
  CommandStack()->addCommand(L"TEST", L"WORK", L"WORK", 0, [] {});
  const auto invites = [] { return CommandLineText().endsWith("命令: ▏"); };
  Work({{invites, [] { Type("WORK"); }},
        {invites, [] { Type("SAY"); }},
        {[&] { return invites() && HasPrinted(L"好"); },
         [] { EXPECT_EQ(CommandLineText().toStdString(), "\n命令: WORK\n命令: SAY\n好\n命令: ▏"); }}});
  CommandStack()->removeGroup(L"TEST");
}

// Also after a click into the command line.
TEST_F(MainWindowTest, WhatIsComposedStandsWhereTheLineIsTyped) {
  const auto press = [](int key) { QTest::keyClick(Window()->windowHandle(), Qt::Key(key)); };
  const auto line = [] { return CommandLineText().section('\n', -1); };
  // Asks the focused widget for its caret as an input method does, which opens its list of choices
  // there. The answer is in that widget's coordinates and is mapped to the window's for
  // comparison.
  const auto placeOfChoices = [] {
    QInputMethodQueryEvent query(Qt::ImEnabled | Qt::ImCursorRectangle);
    QApplication::sendEvent(QGuiApplication::focusObject(), &query);
    EXPECT_TRUE(query.value(Qt::ImEnabled).toBool());
    const QPoint place = query.value(Qt::ImCursorRectangle).toRect().center();
    return static_cast<QWidget*>(QGuiApplication::focusObject())->mapTo(Window(), place);
  };
  Work({{[&] { return line() == "命令: ▏"; },
         [&] {
           press(Qt::Key_X);
           press(Qt::Key_Left);
           const QPoint before = placeOfChoices();
           Compose("qiang", {});
           // Left has put the caret before the x, so the unfinished word stands between prompt and
           // x, with the caret behind it.
           EXPECT_EQ(line().toStdString(), "命令: qiang▏x");
           const auto* const edit = Window()->findChild<QPlainTextEdit*>();
           EXPECT_TRUE(edit->geometry().contains(placeOfChoices()));
           EXPECT_GT(placeOfChoices().x(), before.x());
           QTest::mouseClick(edit->viewport(), Qt::LeftButton);
           Compose("qiang", {});
           Compose({}, "墙");
           // The finished word replaces the unfinished one at the same place, although the click
           // has gone into the text in between.
           EXPECT_EQ(line().toStdString(), "命令: 墙▏x");
           EXPECT_TRUE(edit->geometry().contains(placeOfChoices()));
         }}});
}

TEST_F(MainWindowTest, SnapsAndOrthoAreThoseSetInAWindowLast) {
  SetVariable(L"OSMODE", 4);  // as by a script
  Work({{[] { return CommandLineText().endsWith("命令: ▏"); },
         [] { QTest::keyClick(Window()->windowHandle(), Qt::Key_F8); }}});
  SetVariable(L"OSMODE", 33);
  SetVariable(L"ORTHOMODE", 0);
  RunMainWindow();  // closes at once
  // F8 switched ortho on inside the first window, which stored it; the 0 set between the windows
  // loses against that.
  EXPECT_EQ(GetShortVariable(L"ORTHOMODE"), 1);
  // The 4 was there before the first window opened and did not change in it, so it was not stored,
  // and the present 33 stands.
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 33);
  // The stored value outlasts the test and would switch ortho on in every later window.
  TRegProperty(kRegistryLocation, L"Window").SetValue(L"ORTHOMODE", 0);
}

// A straight band 40 units wide whose place in the drawing order is chosen by the test. Where two
// bands cross, the colour of one pixel tells which lies above.
struct WideLine : AcDbPolyline {
  WideLine(const AcGePoint2d& from, const AcGePoint2d& to, int colour, DrawnPlace place)
      : AcDbPolyline(2u), place(place) {
    addVertexAt(0, from, 0, 40, 40);
    addVertexAt(1, to, 0, 40, 40);
    setColorIndex(colour);
  }
  DrawnPlace GetDrawnPlace() const override { return place; }
  DrawnPlace place;
};

TEST_F(MainWindowTest, ScaledDesktopsShowTheirOwnDots) {
  auto& drawing = *acDocManager->curDocument()->database();
  Run(L"run LINE 20,-90 20,90 .");
  PlanView view;
  view.SetSize(200, 200, 2);
  view.Look({0, 0}, 200);
  // The first dot from the left that is lit. It is an odd one, where no larger pixel begins.
  const auto firstLit = [](const std::function<void(QPainter&)>& paint) {
    // The image has 400 dots but passes for 200 pixels, so the painter works in pixels while
    // pixelColor counts dots. If nothing is lit, the result is 399.
    QImage screen(400, 400, QImage::Format_RGB32);
    screen.setDevicePixelRatio(2);
    screen.fill(Qt::black);
    QPainter painter(&screen);
    paint(painter);
    int x = 0;
    while (x < 399 && screen.pixelColor(x, 100) == Qt::black) x++;
    return x;
  };
  PlanImage plan;
  plan.Start(drawing, view);
  plan.Work(1000);
  // 200 units fill 400 dots, so x = 20 lies at (20 + 100) * 2 = 240, and the line begins one dot
  // before it.
  EXPECT_EQ(firstLit([&](QPainter& painter) { plan.Draw(painter, PlanToPixels(view)); }), 239);

  Overlay overlay;
  const auto paintOverlay = [&](QPainter& painter) { overlay.Paint(painter, drawing, view); };
  view.Highlight(Entities()[0], true);
  // The highlight reaches four dots farther to the left than the line itself.
  EXPECT_EQ(firstLit(paintOverlay), 235);
  PlanView::Guide guide;
  guide.dragged = std::make_shared<const std::vector<AcDbObjectId>>(Entities());
  guide.move = AcGeMatrix3d::translation({-50, 0, 0});
  view.Show(guide);
  // Moved by -50 units the line lies 100 dots farther left: 239 - 100 = 139.
  EXPECT_EQ(firstLit(paintOverlay), 139);
}

TEST_F(MainWindowTest, NewEntitiesComeWhereTheyBelong) {
  auto& drawing = *acDocManager->curDocument()->database();
  // The guard lasts for its own statement only, so the block is released before the entity is
  // closed. From then on the database owns the entity.
  const auto addTo = [&](AcDbObjectId block, AcDbEntity* entity) {
    AcDbObjectId id;
    ObjectGuard<AcDbBlockTableRecord>(block, AcDb::kForWrite)->appendAcDbEntity(id, entity);
    entity->close();
    return id;
  };
  const auto add = [&](AcDbEntity* entity) { return addTo(drawing.ModelSpaceId(), entity); };
  PlanView view;
  view.SetSize(200, 200);
  view.Look({0, 0}, 200);
  const auto look = [&](const PlanImage& plan) {
    QImage image(200, 200, QImage::Format_RGB32);
    QPainter painter(&image);
    plan.Draw(painter, PlanToPixels(view));
    return image;
  };
  add(new WideLine({-90, 0}, {90, 0}, 1, DrawnPlace::OnTop));
  PlanImage plan;
  plan.Start(drawing, view);
  plan.Work(1000);
  EXPECT_TRUE(plan.Add(add(new WideLine({0, -90}, {0, 90}, 3, DrawnPlace::InTurn))));
  // What belongs below cannot be painted into a finished picture; false means that it must be
  // started anew.
  EXPECT_FALSE(plan.Add(add(new WideLine({50, -90}, {50, 90}, 3, DrawnPlace::Below))));
  const QImage added = look(plan);
  // One unit is one pixel here, so this is the crossing at 0,0: red stays above although green was
  // added later. The next pixel is at 0,80, outside the red band, which ends at 20.
  EXPECT_EQ(added.pixelColor(100, 100), QColor(255, 0, 0));
  EXPECT_EQ(added.pixelColor(100, 20), QColor(0, 255, 0));

  // What lies over all does so out of a block as well.
  AcDbBlockTable* blocks = nullptr;
  drawing.getSymbolTable(blocks, AcDb::kForWrite);
  auto* const record = new AcDbBlockTableRecord;
  AcDbObjectId block;
  record->setName(L"B");
  blocks->add(block, record);
  // Record and table are closed before addTo opens the same block for writing.
  record->close();
  blocks->close();
  addTo(block, new WideLine({-90, 70}, {90, 70}, 1, DrawnPlace::OnTop));
  EXPECT_FALSE(plan.Add(add(new AcDbBlockReference({0, 0, 0}, block))));
  plan.Start(drawing, view);
  plan.Work(1000);
  EXPECT_TRUE(plan.Add(add(new WideLine({-60, -90}, {-60, 90}, 3, DrawnPlace::InTurn))));
  // Pixel 40,30 is the point -60,70, where the green band crosses the red one from the block. The
  // pixel below is at -60,-80, where green lies alone.
  EXPECT_EQ(look(plan).pixelColor(40, 30), QColor(255, 0, 0));
  EXPECT_EQ(look(plan).pixelColor(40, 180), QColor(0, 255, 0));
}

}  // namespace
