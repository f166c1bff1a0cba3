// What was typed before, in several windows at once.
#include "annotate/frame/text_history.h"

#include <gmock/gmock.h>

TEST(TextHistory, JoinsThatOfOtherWindows) {
  TextHistory one(L"field.his", 1), other(L"field.his");
  one.Save({L"a", L"b", L"c"});
  other.Load();
  other.Save(L"m²");
  one.Save(L"b");
  EXPECT_THAT(TextHistory(L"field.his").Load(), testing::ElementsAre(L"b", L"m²", L"a"));
}
