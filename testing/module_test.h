// Tests of the module's commands: the module is registered as a CAD host does it, and each test has a new
// drawing.
#pragma once

#include "annotate/module/module.h"
#include "platform/host/editor/modules.h"
#include "testing/drawing_test.h"

class ModuleTest : public DrawingTest {
 protected:
  static void SetUpTestSuite() {
    [[maybe_unused]] static const int loaded = acrxEntryPoint(static_cast<int>(ModuleMessage::Load), nullptr);
  }
};
