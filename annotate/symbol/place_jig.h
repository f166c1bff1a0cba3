// A drag that carries an entity to a point.
#pragma once

#include "platform/package/symbol_jig.h"

template <class Entity>
class PlaceJig : public TSymbEdJig {
 public:
  using Place = void (Entity::*)(const TADSGePoint3d&);
  PlaceJig(Entity* entity, Place place) : entity_(entity), place_(place) {}  // stays the caller's
  bool update() override {
    (entity_->*place_)(m_ptCurrent);
    return true;
  }
  AcDbEntity* entity() const override { return entity_; }

 private:
  Entity* entity_;
  Place place_;
};
