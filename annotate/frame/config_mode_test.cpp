/*
 * Checks that a scope inside mode 2 shows 1 and gives 2 back, and that setting fails once the
 * current document is closed.
 */
#include "annotate/frame/config_mode.h"

#include "platform/kernel/services/scale.h"
#include "testing/drawing_test.h"

class ConfigMode : public DrawingTest {
 protected:
  static int Mode() { return FindDwgGlobal()->GetMode(); }
};

TEST_F(ConfigMode, IsPutBackAtTheEndOfTheScope) {
  EXPECT_TRUE(SetDwgConfigMode(2));
  {
    const DwgConfigModeScope names(1);
    EXPECT_EQ(Mode(), 1);
  }
  EXPECT_EQ(Mode(), 2);
  acDocManager->Close(acDocManager->curDocument());
  EXPECT_FALSE(SetDwgConfigMode(1));
}
