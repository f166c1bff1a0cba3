// Where windows lie.
#pragma once

#include "platform/windows/window/window.h"

// A child window's place in the client area around it, as MoveWindow takes it.
inline CRect PlaceInParent(const CWnd& child) {
  CRect place;
  child.GetWindowRect(place);
  if (const CWnd* const parent = child.GetParent()) parent->ScreenToClient(place);
  return place;
}

// Where in a window that paints itself typed text will stand, in client pixels: input methods compose there.
void SetTypingPlace(const CWnd& window, const RECT& place);
