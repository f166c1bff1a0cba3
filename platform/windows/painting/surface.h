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
// Has the screen's own dots and begins at the edge of the dot in which its place does: else far edges are cut
// on desktops of 125 %.
struct Surface {
  Surface() = default;
  // Clear, for an area with some reach around it; its corner in dots.
  Surface(QPointF corner, QSize size, double dotsPerPixel, int reach = 0);
  void Draw(QPainter& painter, QPoint at) const;  // the area, not its reach, begins there
  QImage image;                                   // ARGB32, transparent where nothing was drawn
  QPointF origin;                                 // where the area's (0, 0) lies in it
};
Surface* OpenSurface(CWnd* window, SurfaceKind kind);  // null: the window is gone
void ShowSurface(CWnd* window);                        // drawing is done for now: the screen follows
QImage PictureOf(CWnd* window);    // the client area as it looks now, in the screen's own dots
QFont FontOf(const CWnd* window);  // what its texts are drawn with
QFont DialogFont(const CString& face, int points);  // 宋体 9 is 12 pixels high

// Offered by the drawing calls to the windows, which ask owners to draw items and parents for colours.
std::unique_ptr<CDC> MakeContext(Surface& surface, CWnd* window);
QFont FontOf(const CFont& font);
struct ContextColours {
  QColor text, background;  // as set on the context
  bool transparent = false;
};
ContextColours ColoursOf(const CDC& context);
QBrush BrushOf(HBRUSH brush);  // Qt::NoBrush for null and for the hollow one
QImage ImageOf(const CBitmap& bitmap);
