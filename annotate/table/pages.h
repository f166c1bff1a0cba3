// Pages of the property sheets of tables, and those sheets for rows and columns.
#pragma once

#include "annotate/table/look_fields.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/windows/dialogs/property_sheet.h"

// One line: whether it is drawn, its colour, type and width.
class CDividerPage : public CPropertyPage {
  DECLARE_DYNAMIC(CDividerPage)
 public:
  // The template comes from the derived class or the owner, so one class serves several dialogs.
  explicit CDividerPage(UINT templateId) : CPropertyPage(templateId) {}
  void LoadFromDivider(const TDividerStyle& line) { line_.Load(line); }
  // Call it after LoadFromDivider on both pages; it compares what they have loaded.
  void Share(const CDividerPage& other) { line_.Share(other.line_); }
  void SaveToDivider(TDividerStyle& line) const { line_.Save(line); }

 protected:
  virtual bool HasOwnLine() const { return true; }  // false: its look cannot be changed here
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnChoice();  // what may be changed follows from it
  DECLARE_MESSAGE_MAP()

 private:
  LineLookFields line_;
};

// The line of a row or column, which may be the table's.
class CInheritingDividerPage : public CDividerPage {
  DECLARE_DYNAMIC(CInheritingDividerPage)
 public:
  // inheritId is the check box in that template which says that the line is the table's.
  CInheritingDividerPage(UINT templateId, int inheritId) : CDividerPage(templateId), inheritId_(inheritId) {}
  void LoadFromDivider(const TDividerStyle& own, const TDividerStyle& tables);
  void Share(const CInheritingDividerPage& other);
  // Hides the method of the base class and is not virtual. Call it on this type, or the
  // inheritance flag is not handled.
  void SaveToDivider(TDividerStyle& own) const;

 protected:
  // Reads the value of the box, so the box has to be exchanged before the base class asks.
  bool HasOwnLine() const override { return !inherits_.value; }
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

 private:
  int inheritId_;
  // Not given once the lines compared differ; SaveToDivider then decides for each line by its own
  // flag.
  SharedCheck inherits_;
  // The table's line, kept from loading for two uses: to be shown while the box is ticked, and to
  // be copied on saving.
  TDividerStyle tables_;
};

// Text look of a table, or of a part that may inherit from it. The work is done by text_; the page
// passes on loading, sharing, saving and the click on the wrap box.
class CGridStylePage : public CPropertyPage {
  DECLARE_DYNAMIC(CGridStylePage)
 public:
  explicit CGridStylePage(UINT templateId) : CPropertyPage(templateId) {}
  // above null: the table's own look.
  void LoadFromStyle(const TGridStyle& own, const TGridStyle* above = nullptr) { text_.Load(own, above); }
  void Share(const CGridStylePage& other) { text_.Share(other.text_); }
  void SaveToStyle(TGridStyle& style) const { text_.Save(style); }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnInheritWrap() { text_.InheritWrapClicked(*this); }
  DECLARE_MESSAGE_MAP()

 private:
  TextLookFields text_;
};

// Adds height, height style and vertical alignment to the line of a row. LoadFromRow comes first,
// then Share for each further row, then SaveToRow.
class CRowPropPage : public CInheritingDividerPage {
  DECLARE_DYNAMIC(CRowPropPage)
 public:
  CRowPropPage() : CInheritingDividerPage(1015, 1033) {}
  void LoadFromRow(const TDbSheet& table, int row);
  void Share(const CRowPropPage& other);
  void SaveToRow(TDbSheet& table, int row) const;
  bool IsForced() const { return force_ != 0; }  // the cells take the values too

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  DECLARE_MESSAGE_MAP()

 private:
  // Taken from the table when loading, to name the inherited entries and to lock the height where
  // the table fixes it.
  int tableHeightStyle_ = 0, tableVerMode_ = 0;
  // Indexes of list entries, with -1 when rows differ; force_ is the state of a check box.
  int heightStyle_ = 0, vertical_ = 0, force_ = 0;
  // Empty when the rows have different heights, which saving takes as no change.
  CString heightText_;
  ShownNumber height_;
  bool isShared_ = false;
};

// Adds width and the permission to size to the text look of a column, with the same order of calls
// as for rows.
class CColGridStylePage : public CGridStylePage {
  DECLARE_DYNAMIC(CColGridStylePage)
 public:
  CColGridStylePage() : CGridStylePage(1013) {}
  void LoadFromColumn(const TDbSheet& table, int column);
  void Share(const CColGridStylePage& other);
  void SaveToColumn(TDbSheet& table, int column) const;
  // True: ApplyTo hands the column's style down after saving it.
  bool IsForced() const { return force_ != 0; }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;

 private:
  CString widthText_;
  ShownNumber width_;
  SharedCheck allowSizing_;
  int force_ = 0;
  // Set by the first Share and passed to the check of the width, which may be blank from then on.
  bool isShared_ = false;
};

// For one row or column, or several.
class CRowProp : public CPropertySheet {
  DECLARE_DYNAMIC(CRowProp)
 public:
  explicit CRowProp(CWnd* parent);
  void LoadFromSheet(const TDbSheet& table, int first, int last);
  // Both ends of the range are included, and the table must be open for writing.
  void ApplyTo(TDbSheet& table, int first, int last) const;

 private:
  CRowPropPage page_;
};

// Two pages, text and line. The page in front on closing is in front again the next time.
class CColumnProp : public CPropertySheet {
  DECLARE_DYNAMIC(CColumnProp)
 public:
  explicit CColumnProp(CWnd* parent);
  void LoadFromSheet(const TDbSheet& table, int first, int last);
  void ApplyTo(TDbSheet& table, int first, int last) const;

 protected:
  void OnDestroy();
  DECLARE_MESSAGE_MAP()

 private:
  // Both pages in one struct, so that LoadFromSheet can load a second set for each further column
  // and share it page by page.
  struct Pages {
    CColGridStylePage text;
    CInheritingDividerPage line{1014, 1031};
    void Load(const TDbSheet& table, int column);
  } pages_;
};
