// Joins the listeners of a drawing, and leaves them while the drawing is open.
#include "annotate/dimension/create/pointer_monitor.h"

void AcEdInputPointMonitorEx::Attach(AcApDocument* document) {
  Detach();
  if (document && document->inputPointManager()->addPointMonitor(this) == Acad::eOk) document_ = document;
}

void AcEdInputPointMonitorEx::Detach() {
  if (document_ && acDocManager->Has(document_)) document_->inputPointManager()->removePointMonitor(this);
  document_ = nullptr;
}

Acad::ErrorStatus AcEdInputPointMonitorEx::monitorInputPoint(const AcEdInputPoint& input,
                                                             AcEdInputPointMonitorResult&) {
  rawPoint_ = input.rawPoint();
  return Acad::eOk;
}
