// How the headers of report lists behave.
#include <QPainter>

#include "platform/windows/toolkit/list_window.h"

static constexpr int kUsualHeight = 20;

HeaderWidget::HeaderWidget(QWidget* parent) : QHeaderView(Qt::Horizontal, parent), shownHeight(kUsualHeight) {
  // Columns keep the widths they were given; the last one does not grow to fill the list.
  setStretchLastSection(false);
  setSectionsClickable(true);
  setHighlightSections(false);
  setMinimumSectionSize(8);
  viewport()->setFocusPolicy(Qt::NoFocus);
}

void HeaderWidget::paintSection(QPainter* painter, const QRect& rect, int index) const {
  // The flags may be fewer than the sections; those beyond the end are drawn by the code below.
  if (window && index < static_cast<int>(window->ownerDrawn.size()) && window->ownerDrawn[index]) {
    DRAWITEMSTRUCT item;
    item.CtlType = ODT_HEADER;
    item.itemID = index;
    Guarded([&] { window->DrawItemByOwner(item, *painter, rect, kFace); });
    return;
  }
  painter->fillRect(rect, QColor(252, 252, 252));
  painter->setPen(QColor(215, 215, 215));
  // Only the right and bottom lines are drawn, so neighbouring sections do not double the line
  // between them.
  painter->drawLine(rect.topRight(), rect.bottomRight());
  painter->drawLine(rect.bottomLeft(), rect.bottomRight());
  painter->setPen(Qt::black);
  const auto align = model()->headerData(index, Qt::Horizontal, Qt::TextAlignmentRole);
  painter->drawText(rect.adjusted(5, 0, -5, 0),
                    (align.isValid() ? align.toInt() : Qt::AlignLeft) | Qt::AlignVCenter,
                    model()->headerData(index, Qt::Horizontal).toString());
}

void HeaderWindow::WidgetMoved() {
  place = FromQt(header->geometry());
}

// The height is asked for with HDM_LAYOUT, so a handler can choose another than the usual one. The
// widget is touched only when the answer differs from the height shown.
void HeaderWindow::StyleChanged() {
  RECT area = CRect(0, 0, parent->place.Width(), parent->place.Height());
  WINDOWPOS position;
  HDLAYOUT layout{&area, &position};
  Send(HDM_LAYOUT, 0, reinterpret_cast<LPARAM>(&layout));
  if (dead || position.cy == header->shownHeight) return;
  header->shownHeight = position.cy;
  header->setFixedHeight(position.cy);
  header->updateGeometry();
}

LRESULT HeaderWindow::Default(UINT message, WPARAM wParam, LPARAM lParam) {
  const CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
  switch (message) {
    case HDM_LAYOUT: {
      const auto* layout = reinterpret_cast<HDLAYOUT*>(lParam);
      // This is a reference, so the position has to be filled in before the top is moved. For a
      // room from 0 to 200 the header gets y 0 and height 20, and the list keeps 20 to 200.
      const RECT& room = *layout->prc;
      *layout->pwpos = {room.left, room.top, room.right - room.left, kUsualHeight};
      layout->prc->top += kUsualHeight;
      return TRUE;
    }
    case WM_LBUTTONDOWN:
      down_ = point;
      // A different total length at release means that the user has dragged a divider; that is
      // reported as HDN_ENDTRACK and is no click.
      length_ = header->length();
      ForwardMouse(message, wParam, lParam);
      return 0;
    case WM_MOUSEMOVE:
      ForwardMouse(message, wParam, lParam);
      return 0;
    case WM_LBUTTONUP: {
      ForwardMouse(message, wParam, lParam);
      NMHEADER news;
      news.iItem = header->logicalIndexAt(point.x);
      if (header->length() != length_) {
        Notify(HDN_ENDTRACK, news.hdr);
        return 0;
      }
      // A release beyond the last item, or more than 4 to the side of the press, is no click
      // either.
      if (news.iItem < 0 || std::abs(point.x - down_.x) > 4) return 0;
      Notify(HDN_ITEMCLICK, news.hdr);
      // The first handler may have destroyed the header or its list, which is to send the second
      // message.
      if (dead || parent->dead) return 0;
      NMLISTVIEW column;
      column.iSubItem = news.iItem;
      parent->Notify(LVN_COLUMNCLICK, column.hdr);
      return 0;
    }
    case WM_LBUTTONDBLCLK: {
      constexpr int reach = 5;  // around the line between two items
      const int under = header->logicalIndexAt(point.x);
      const int left = under < 0 ? header->length() : header->sectionViewportPosition(under);
      const int right = under < 0 ? left : left + header->sectionSize(under);
      NMHEADER news;
      // Just right of a line, the divider belongs to the item before it. With widths 100 and 80, x
      // 103 lies over item 1 but reports the divider of item 0, as does x 97 from the other side.
      news.iItem = point.x - left < reach ? header->logicalIndexAt(left - 1) : under;
      const bool divider = point.x - left < reach || right - point.x < reach;
      Notify(divider ? HDN_DIVIDERDBLCLICK : HDN_ITEMDBLCLICK, news.hdr);
      return 0;
    }
    default:
      return NativeWindow::Default(message, wParam, lParam);
  }
}
