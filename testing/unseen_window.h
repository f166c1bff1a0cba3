// What only a window would paint is painted for nobody while tests and random runs work: what lies over the
// plan, small, whenever a prompt goes on waiting.
#pragma once

#include <QPainter>

#include "platform/host/editor/documents.h"
#include "platform/host/editor/input.h"
#include "platform/host/view/overlay.h"

inline void PaintUnseen() {
  TheEditor().onWaiting = [overlay = Overlay(), image = QImage(300, 200, QImage::Format_RGB32)]() mutable {
    const auto* const document = acDocManager->curDocument();
    if (!document) return;
    PlanView small = CurrentView();
    small.onChange = nullptr;
    small.SetSize(image.width(), image.height());
    small.Look(CurrentView().Centre(), CurrentView().Height());
    QPainter painter(&image);
    overlay.Paint(painter, *document->database(), small);
  };
}
