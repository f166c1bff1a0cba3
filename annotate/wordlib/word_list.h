// The words of a folder, each on a row with its name. Rows are renamed in place; new ones and deletions are
// asked of the browser.
#pragma once

#include <functional>

#include "platform/package/xml_document.h"
#include "platform/windows/controls/controls.h"

class CArchTextLibListBox : public CDragListBox {
  DECLARE_DYNAMIC(CArchTextLibListBox)
 public:
  enum class Event { kSelected, kDoubleClicked, kNewWanted, kDeletionWanted };
  struct Ways {
    bool canDrag;         // rows can be moved; their order in the library stays
    bool followsPointer;  // the row under it is selected, but for while a name is edited
    int longestName;
  };
  CArchTextLibListBox(const Ways& ways, std::function<void(Event)> tell)
      : ways_(ways), tell_(std::move(tell)) {}

  void Show(const std::vector<XmlNode>& words);
  int Add(XmlNode word, int index = -1);  // -1: last, or where the order of the list puts it
  void Remove(int index);
  void ShowName(XmlNode word);  // after it was changed
  XmlNode GetWord(int index) const;
  XmlNode SelectedWord() const { return GetWord(GetCurSel()); }
  int Find(XmlNode word) const;
  int SelectItem(int index);  // tells it; -1: none
  void SetEditable(int editable) { editable_ = editable; }
  void EditSelectedItem();  // its name, in place
  int LongestName() const { return ways_.longestName; }
  bool IsEditing() const { return isEditing_; }
  void SetEditing(bool isEditing) { isEditing_ = isEditing; }  // for the edit alone

 protected:
  void PreSubclassWindow() override;
  BOOL BeginDrag(CPoint) override { return editable_; }
  void OnKeyDown(UINT key, UINT repeat, UINT flags);
  void OnMouseMove(UINT flags, CPoint point);
  void OnRButtonDown(UINT flags, CPoint point);
  void OnRowCommand(UINT command);
  void OnSelChange() { tell_(Event::kSelected); }
  void OnDoubleClick() { tell_(Event::kDoubleClicked); }
  DECLARE_MESSAGE_MAP()

 private:
  void SetWord(int index, XmlNode word);

  const Ways ways_;
  const std::function<void(Event)> tell_;
  int editable_ = 1;
  bool isEditing_ = false;
  std::vector<XmlNode> words_;  // an item's data is a place in here
};
