// INSERT with columns and rows: one reference that shows its block at many places.
#pragma once

#include "platform/host/entities/block_reference.h"

class AcDbMInsertBlock : public AcDbBlockReference {
 public:
  VEK_CLASS(AcDbMInsertBlock)
  int columns() const { return columns_; }
  int rows() const { return rows_; }
  std::vector<AcGeVector3d> Places() const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  const char* FileClass() const override { return "AcDbMInsertBlock"; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;  // into single references

 private:
  int columns_ = 1, rows_ = 1;
  double columnSpacing_ = 0, rowSpacing_ = 0;  // along its own axes, whatever its scales
};
