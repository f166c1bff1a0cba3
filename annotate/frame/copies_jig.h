// Drags a place to which chosen entities are lined up; their copies show how they would lie.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/kernel/services/entity_sets.h"
#include "platform/package/symbol_jig.h"

// Several entities shown as one.
class CMulitiEntity : public AcDbEntity {
 public:
  std::vector<std::unique_ptr<AcDbEntity>> copies;

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d&) override { return Acad::eNotApplicable; }
};

class CopiesJig : public TSymbEdJig {
 public:
  // The entities are hidden while this lives. place: lays a fresh copy through the point, WCS.
  using Placing = std::function<void(AcDbEntity& copy, const TADSGePoint3d& point)>;
  CopiesJig(const TPickEntSet& originals, Placing place);
  ~CopiesJig() override;
  bool update() override;
  AcDbEntity* entity() const override { return &preview_; }

 private:
  void MakeCopies();
  TPickEntSet originals_;
  Placing place_;
  mutable CMulitiEntity preview_;
};
