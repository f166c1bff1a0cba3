// For tests: NOTE, a small command that places notes with its dialog beside it, as the symbol commands do.
#pragma once

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/textdlg/styled_text_dialog.h"
#include "platform/host/editor/commands.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "testing/module_test.h"

// Upper text 1032 and lower text 1035 over one of the bases.
template <class Base, int templateId, int baseTemplateId = templateId>
class NoteDialog : public Base {
 public:
  NoteDialog() : Base(baseTemplateId, MainFrame()) {
    this->texts.Use(texts_[0], texts_[1], {L"note.his", nullptr});
  }

  void SaveToEntity(TDbSymbMultiLeader* note) {
    this->SaveTextParams(note);
    note->SetText1(texts_[0]);
    note->SetText2(texts_[1]);
  }
  void LoadFromEntity(TDbSymbMultiLeader* note) {
    this->LoadTextParams(note);
    texts_[0] = note->GetText1();
    texts_[1] = note->GetText2();
  }

  // Places notes by one click each, until Enter or the closed dialog.
  void Run() {
    OpenBesidePrompts(*this, templateId);
    InitTextStyle(kTextNote);
    TDbSymbMultiLeader note;
    SaveToEntity(&note);
    this->m_nCmdWaiting = 1;
    for (;;) {
      TADSGePoint3d point;
      acedInitGet(0, L"` ");
      const int answer = acedGetPoint(nullptr, L"\n标注点:", point);
      if (answer == RTKWORD) {
        this->RunPendingPick();
        SaveToEntity(&note);
      } else if (answer == RTNORM) {
        note.SetLeaderPoint(UcsToWcs(point));
        AddToSpaceOnDefaultLayer(CopyOf(note));
      } else {
        break;
      }
    }
    this->DestroyWindow();
  }

 private:
  CString texts_[2];
};

template <class Dialog>
class NoteTest : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    CommandStack()->addCommand(L"TEST", L"NOTE", L"NOTE", 0, [] { Dialog().Run(); });
    ForgetShownBoxes();
  }
  void TearDown() override {
    CommandStack()->removeGroup(L"TEST");
    ModuleTest::TearDown();
  }
  // Places notes by these steps and one more click; the text of the last one.
  static CString Text(const CString& steps) {
    Run(L"run NOTE\n" + steps + L"\npt 0,0\nenter");
    const auto notes = EntitiesOf<TDbSymbMultiLeader>();
    return notes.empty() ? CString() : notes.back()->GetText1();
  }
};
