// The plans, sections, facades and details of a sheet, told apart by the paper between them.
#pragma once

#include <memory>
#include <vector>

#include "platform/host/geometry/geometry_values.h"

// Those that marks stand in or beside, of all that the plan shows. Places WCS there.
class Figures {
 public:
  explicit Figures(const std::vector<AcGePoint3d>& marks);
  // The number of the one that lies nearest; -1: there is none.
  int At(const AcGePoint3d& place) const;

 private:
  struct Index;
  std::shared_ptr<const Index> lines_;  // with the numbers of their figures
};
