// Copies the fields of an object and exchanges the objects that they name.
#pragma once

#include <functional>

#include "platform/host/drawing/filer.h"

// Carries the fields of one object to another through memory and passes each object id through a
// function as it is read, so the copy names the exchanged objects while the source keeps its own.
class ExchangingFiler : public AcDbDeepCloneFiler {
 public:
  explicit ExchangingFiler(std::function<AcDbObjectId(AcDbObjectId)> exchange)
      : exchange_(std::move(exchange)) {}
  void Copy(const AcDbObject& from, AcDbObject& to) {
    from.dwgOutFields(this);
    seek(0, AcDb::kSeekFromStart);
    to.dwgInFields(this);
  }

 protected:
  void Reference(const char* name, int group, AcDbObjectId& value) override {
    AcDbDeepCloneFiler::Reference(name, group, value);
    if (IsReading()) value = exchange_(value);
  }

 private:
  std::function<AcDbObjectId(AcDbObjectId)> exchange_;
};
