// Tests that work in a drawing as a user does: each has a new drawing of its own and speaks the steps of
// scripts.
#pragma once

#include <gtest/gtest.h>

#include "platform/host/editor/documents.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/editor/transcript.h"
#include "platform/host/finding/selection.h"
#include "testing/unseen_window.h"

inline std::ostream& operator<<(std::ostream& out, const CString& text) {
  return out << ToUtf8(text.Std());
}
inline std::ostream& operator<<(std::ostream& out, const AcGePoint3d& p) {
  return out << "(" << p.x << ", " << p.y << ", " << p.z << ")";
}

class DrawingTest : public testing::Test {
 protected:
  void SetUp() override {
    acDocManager->New();
    ClearTranscript();
    PaintUnseen();
  }
  void TearDown() override {
    while (!acDocManager->Documents().empty()) acDocManager->Close(acDocManager->Documents().back().get());
    RestoreVariables(before_);
    TheEditor() = Editor();
  }

  // Works steps to their end; the test fails where they do.
  static void Run(const CString& steps) {
    const auto result = RunScript(steps, L"steps");
    EXPECT_TRUE(result.ok) << result.message;
    EXPECT_EQ(result.notes, CString());
  }
  // Lays steps ready for the prompts that a test calls itself.
  static std::shared_ptr<Script> Feed(const CString& steps) {
    const auto script = std::make_shared<Script>(L"steps", steps);
    TheEditor().AddScript(script);
    return script;
  }
  static bool HasPrinted(const wchar_t* text) { return Transcript().find(text) != std::wstring::npos; }

  // Entities of the drawing, oldest first.
  static EntityIds Entities() { return AllEntities(*acDocManager->curDocument()->database(), nullptr); }
  template <class Entity>
  static std::vector<const Entity*> EntitiesOf() {
    std::vector<const Entity*> found;
    for (const auto id : Entities())
      if (const auto* entity = Entity::cast(LiveObject(id))) found.push_back(entity);
    return found;
  }

 private:
  const VariableValues before_ = SaveVariables();
};
