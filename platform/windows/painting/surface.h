// What the drawing calls (CDC and its kin) and the windows know of each other. Only for sources that name the
// toolkit.
#pragma once

#include <QBrush>
#include <QColor>
#include <QFont>
#include <QImage>
#include <memory>

#include "platform/windows/window/window.h"

// Pixels drawn by hand stay until the window is invalidated with erasing or changes its size.
enum class SurfaceKind {
  Paint,  // CPaintDC, owner-drawn items: in place of the control's own look, below child windows
  Over,   // CClientDC, GetDC: above everything; reaches some pixels beyond the window, clipped by the dialog
};
struct Surface {
  QImage* image = nullptr;  // ARGB32, transparent where nothing was drawn; null: the window is gone
  QPoint origin;            // where the client area's (0, 0) lies in it
};
Surface OpenSurface(CWnd* window, SurfaceKind kind);
void ShowSurface(CWnd* window);    // drawing is done for now: the screen follows
QImage PictureOf(CWnd* window);    // the client area as it looks now, for reading pixels and for copying
QFont FontOf(const CWnd* window);  // what its texts are drawn with
QFont DialogFont(const CString& face, int points);  // 宋体 9 is 12 pixels high

// Offered by the drawing calls to the windows, which ask owners to draw items and parents for colours.
std::unique_ptr<CDC> MakeContext(QImage& image, QPoint origin, CWnd* window);
QFont FontOf(const CFont& font);
struct ContextColours {
  QColor text, background;  // as set on the context
  bool transparent = false;
};
ContextColours ColoursOf(const CDC& context);
QBrush BrushOf(HBRUSH brush);  // Qt::NoBrush for null and for the hollow one
QImage ImageOf(const CBitmap& bitmap);
