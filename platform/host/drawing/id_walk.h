// Walks a list of objects as it was at the start: changing the list or erasing the current object is allowed.
#pragma once

#include "platform/host/drawing/object.h"

class IdWalk {
 public:
  explicit IdWalk(std::vector<AcDbObjectId> ids) : ids_(std::move(ids)) { start(); }
  void start(bool fromBeginning = true, bool skipErased = true);
  bool done() const { return index_ >= ids_.size(); }
  void step(bool forward = true, bool skipErased = true);
  AcDbObjectId Id() const { return done() ? AcDbObjectId() : ids_[index_]; }

 protected:
  Acad::ErrorStatus GetId(AcDbObjectId& id) const {
    return id = Id(), done() ? Acad::eInvalidIndex : Acad::eOk;
  }
  Acad::ErrorStatus Seek(AcDbObjectId id);

 private:
  std::vector<AcDbObjectId> ids_;
  size_t index_ = 0;
};
