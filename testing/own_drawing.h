// For tests below the editor: a drawing of their own, and what entities fall into.
#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <vector>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/entity.h"

// The current drawing while the test runs.
class OwnDrawingTest : public testing::Test {
 protected:
  OwnDrawingTest() { acdbHostApplicationServices()->setWorkingDatabase(&drawing_); }
  ~OwnDrawingTest() override { acdbHostApplicationServices()->setWorkingDatabase(nullptr); }
  AcDbDatabase drawing_;
};

inline std::vector<std::unique_ptr<AcDbEntity>> Pieces(const AcDbEntity& entity) {
  AcArray<void*> pieces;
  EXPECT_EQ(entity.explode(pieces), Acad::eOk);
  std::vector<std::unique_ptr<AcDbEntity>> owned;
  for (void* piece : pieces) owned.emplace_back(static_cast<AcDbEntity*>(piece));
  return owned;
}
