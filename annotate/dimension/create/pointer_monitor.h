// Where the pointer is in a drawing, before object snaps move the point.
#pragma once

#include "platform/host/editor/documents.h"
#include "platform/kernel/geometry/point.h"

// Hears of every pointer move in a drawing as long as it is attached.
class AcEdInputPointMonitorEx : public AcEdInputPointMonitor {
 public:
  explicit AcEdInputPointMonitorEx(AcApDocument* document) { Attach(document); }
  ~AcEdInputPointMonitorEx() override { Detach(); }
  void Attach(AcApDocument* document);  // leaves the former one
  void Detach();
  bool IsAttached() const { return document_ != nullptr; }
  AcApDocument* GetDocument() const { return document_; }
  Acad::ErrorStatus monitorInputPoint(const AcEdInputPoint& input,
                                      AcEdInputPointMonitorResult& output) override;

 private:
  AcApDocument* document_ = nullptr;
  TADSGePoint3d rawPoint_;
};
