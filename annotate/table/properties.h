// The property sheet of whole tables, with buttons that lead to the other editors.
#pragma once

#include "annotate/table/pages.h"
#include "platform/windows/controls/controls.h"

// The look of all texts.
class CSheetGridStylePage : public CGridStylePage {
  DECLARE_DYNAMIC(CSheetGridStylePage)
 public:
  CSheetGridStylePage() : CGridStylePage(106) {}
  void LoadFromSheet(const TDbSheet& table) { LoadFromStyle(table.GetGridStyle()); }
  void SaveToSheet(TDbSheet& table) const;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;

 private:
  int force_ = 0;
};

// Lines between rows and columns, or the border: what they share is a line and whom it is forced upon.
class CSheetLinePage : public CDividerPage {
  DECLARE_DYNAMIC(CSheetLinePage)
 public:
  using CDividerPage::CDividerPage;
  bool IsForced() const { return force_ != 0; }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;

 private:
  int force_ = 0;
};

class CRowDividerPage : public CSheetLinePage {
  DECLARE_DYNAMIC(CRowDividerPage)
 public:
  CRowDividerPage() : CSheetLinePage(1008) {}
  void LoadFromSheet(const TDbSheet& table);
  void SaveToSheet(TDbSheet& table) const;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;

 private:
  CString heightText_;
  ShownNumber height_;
  int heightStyle_ = 0;
};

class CSheetTitlePage : public CGridStylePage {
  DECLARE_DYNAMIC(CSheetTitlePage)
 public:
  CSheetTitlePage() : CGridStylePage(1012) {}
  void LoadFromSheet(const TDbSheet& table);
  void SaveToSheet(TDbSheet& table) const;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;

 private:
  CString text_, heightText_;
  ShownNumber height_;
  LineLookFields line_;
  int isOutside_ = 0, isHidden_ = 0;
};

class CSheetProp : public CPropertySheet {
  DECLARE_DYNAMIC(CSheetProp)
 public:
  enum Editor : int { kNone, kContents = 32781, kCells, kMerging, kRows, kColumns };

  explicit CSheetProp(CWnd* parent);
  void LoadFromSheet(const TDbSheet& table);
  void SaveToSheet(TDbSheet& table) const;
  // After OK: where the user goes on.
  Editor GetEditor() const { return editor_; }

 protected:
  BOOL OnInitDialog() override;
  void OnEditor(UINT id);
  void OnDestroy();
  DECLARE_MESSAGE_MAP()

 private:
  CSheetGridStylePage text_;
  CRowDividerPage rows_;
  CSheetLinePage columns_{1009}, border_{1011};
  CSheetTitlePage title_;
  bool hasTitle_ = false;
  CButton editors_[5];
  Editor editor_ = kNone;
};
