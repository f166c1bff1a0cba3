// Where the walls, openings and columns of a drawing stand, so that joints are found without walking the
// drawing.
#pragma once

#include <memory>
#include <vector>

#include "platform/host/database.h"

class BuildingIndex : public DatabaseListener {
 public:
  // Made at the first call for a drawing; follows it until it closes.
  static BuildingIndex& Of(AcDbDatabase& database);
  ~BuildingIndex() override;

  // Elements in the same space or block whose box touches the one given, in order of creation.
  std::vector<AcDbObjectId> Touching(const AcDbExtents& box, AcDbObjectId owner) const;
  // The box under which an element is kept; empty when it is not.
  AcDbExtents BoxOf(AcDbObjectId element) const;
  void Update(AcDbObjectId element);  // takes over its present place

  void ObjectChanged(AcDbObjectId object, ObjectChange change) override;
  void DatabaseClosing(AcDbDatabase* database) override;

 private:
  explicit BuildingIndex(AcDbDatabase& database);
  struct Tree;
  std::unique_ptr<Tree> tree_;
};
