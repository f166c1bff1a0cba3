// Adding, copying and taking apart entities, as the commands of all folders do it.
#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "platform/host/drawing/entity.h"

// Adds a new entity to the current space: on the default layer of its class, made when missing, while the
// option g_bTextDefaultLayer is on. Null: refused, and the entity is gone.
AcDbObjectId AddToSpaceOnDefaultLayer(std::unique_ptr<AcDbEntity> entity);

template <class Entity>
std::unique_ptr<Entity> CopyOf(const Entity& entity) {
  return std::unique_ptr<Entity>(static_cast<Entity*>(entity.clone()));
}

// Free copies of what a reference shows, nested ones expanded in place, attributes with their values. Of
// anything else nothing.
std::vector<std::unique_ptr<AcDbEntity>> CollectBlockRefEntities(const AcDbEntity& reference);
// Appends what an entity comes apart into until nothing explodes any more.
void ExplodeToLeafEntities(std::unique_ptr<AcDbEntity> entity,
                           std::vector<std::unique_ptr<AcDbEntity>>& leaves);

// Copies every stored field into another object of the same class. 1, or 0 when one of them refused.
int CopyObjectFields(const AcDbObject* source, AcDbObject* target);

// What a dimension style puts around the measured value; "" for none.
CString GetDimStyleText(AcDbObjectId dimensionStyle);

// An entity that stands in the drawing only while a prompt waits: it goes with this object.
class TemporaryEntity {
 public:
  TemporaryEntity() = default;
  // space: the block that holds it, as a rule that of the entity it belongs to.
  TemporaryEntity(AcDbObjectId space, std::unique_ptr<AcDbEntity> entity);
  TemporaryEntity(TemporaryEntity&& other) noexcept : id_(std::exchange(other.id_, {})) {}
  ~TemporaryEntity();
  AcDbObjectId Id() const { return id_; }

 private:
  AcDbObjectId id_;
};
