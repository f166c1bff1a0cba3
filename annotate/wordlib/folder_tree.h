// The folders of the word library: shown, made, renamed, deleted, and moved by dragging.
#pragma once

#include <functional>
#include <memory>

#include "platform/package/xml_document.h"
#include "platform/windows/controls/lists.h"
#include "platform/windows/painting/images.h"

class CArchTextLibTreeCtrl : public CTreeCtrl {
  DECLARE_DYNAMIC(CArchTextLibTreeCtrl)
 public:
  // selected: another folder was chosen, or has another name. wordWanted: a new one, in this folder.
  CArchTextLibTreeCtrl(std::function<void()> selected, std::function<void()> wordWanted)
      : selected_(std::move(selected)), wordWanted_(std::move(wordWanted)) {}

  // Shows the library and chooses a folder of it; none: its first one.
  void Show(XmlNode root, XmlNode chosen);
  XmlNode GetFolder(HTREEITEM item) const;  // none without an item
  XmlNode SelectedFolder() const { return GetFolder(GetSelectedItem()); }

 protected:
  BOOL PreTranslateMessage(MSG* message) override;
  void OnRButtonDown(UINT flags, CPoint point);
  void OnMenuCommand(UINT command);
  void OnSelChanged(NMHDR* header, LRESULT* result);
  void OnBeginLabelEdit(NMHDR* header, LRESULT* result);
  void OnEndLabelEdit(NMHDR* header, LRESULT* result);
  void OnBeginDrag(NMHDR* header, LRESULT* result);
  void OnLButtonDown(UINT flags, CPoint point);
  void OnLButtonUp(UINT flags, CPoint point);
  void OnMouseMove(UINT flags, CPoint point);
  void OnTimer(uintptr_t id);
  DECLARE_MESSAGE_MAP()

 private:
  enum class Place { kNone, kBefore, kInto, kBehind };

  HTREEITEM InsertFolder(XmlNode folder, HTREEITEM parent, HTREEITEM after);
  HTREEITEM FindItem(XmlNode folder) const;
  void ExpandAll(HTREEITEM item, UINT code);
  void EditSelectedLabel();
  void AddSubFolder();
  void DeleteFolder();

  Place GetDropPlace(HTREEITEM item, CPoint point);
  void ToggleInsertLine(CPoint from, CPoint to);
  void HideInsertLine();
  void ScrollWhileDragging();
  void Drop();
  HTREEITEM MoveFolder(HTREEITEM folder, HTREEITEM target, Place place);

  const std::function<void()> selected_, wordWanted_;
  CImageList images_;
  std::vector<XmlNode> folders_;  // an item's data is a place in here
  bool canRename_ = false;        // labels are edited by command only, never by a click

  DWORD pressed_ = 0;  // when the button went down
  CPoint pointer_;
  struct Drag {
    HTREEITEM folder = nullptr, target = nullptr;
    Place place = Place::kNone;
    std::unique_ptr<CImageList> image;
    int ticks = 0;
  };
  std::unique_ptr<Drag> drag_;
  struct Line {
    CPoint from, to;
  };
  std::unique_ptr<Line> insertLine_;  // on the screen now
};
