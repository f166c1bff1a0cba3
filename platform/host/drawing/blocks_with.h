// Which blocks hold something of a kind, also within others that they show.
#pragma once

#include <functional>
#include <unordered_map>

#include "platform/host/drawing/entity.h"

// Most blocks are furniture and the like: each is looked through once, however often it stands there.
class BlocksWith {
 public:
  explicit BlocksWith(std::function<bool(const AcDbEntity&)> isWanted) : isWanted_(std::move(isWanted)) {}
  bool Has(AcDbObjectId block);

 private:
  const std::function<bool(const AcDbEntity&)> isWanted_;
  std::unordered_map<AcDbObjectId, bool> known_;
};
