// Texts, colours and rectangles as the toolkit has them, and back. Only for sources that name the toolkit.
#pragma once

#include <QColor>
#include <QRect>
#include <QString>

#include "platform/windows/painting/drawing_tools.h"

inline QString ToQt(const wchar_t* text) {
  return text ? QString::fromWCharArray(text) : QString();
}
inline QString ToQt(const CString& text) {
  return QString::fromWCharArray(text, text.GetLength());
}
inline CString FromQt(const QString& text) {
  return CString(text.toStdWString());
}

inline QRect ToQt(const RECT& rect) {
  return QRect(rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top);
}
inline CRect FromQt(const QRect& rect) {
  return CRect({rect.x(), rect.y()}, {rect.width(), rect.height()});
}

inline QColor ColourOf(COLORREF colour) {
  return QColor(GetRValue(colour), GetGValue(colour), GetBValue(colour));
}
inline COLORREF ReferenceOf(const QColor& colour) {
  return RGB(colour.red(), colour.green(), colour.blue());
}
