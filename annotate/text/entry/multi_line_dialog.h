// The dialogs of multi-line texts: one of each family for writing, the first also for editing.
#pragma once

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/textdlg/character_toolbar_dialog.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/text/entry/panel_text_dialog.h"
#include "platform/kernel/entities/text/text.h"

// What the next dialog of a family begins with; kept while the program runs. Lengths in paper millimetres.
struct MultiLineSettings {
  MultiLineSettings();
  CString text;
  CString style;
  double height;
  CString rotation = L"0";     // degrees
  int alignIndex = 0;          // in the list of the dialog
  CString lineSpace = L"0.4";  // gap between two lines / height
  CString pageWidth = L"200";
};
struct MultiLineSettingsNew : MultiLineSettings {
  CPanelTextDlg::Memory panels;
  bool hasStyleOfProduct2 = false;  // which begins with the style of written notes
};
extern MultiLineSettings g_multiLine;
extern MultiLineSettingsNew g_multiLineNew;

// What both share. Base: CCharToolbarDlg or CPanelTextDlg. Always run by DoModal.
template <class Base>
class MultiLineDialog : public Base {
 public:
  enum Mode { kWriting, kEditing };

  // A style that the drawing lacks: the text stays as it is.
  virtual void SaveToEntity(TDbMText* text);
  virtual void LoadFromEntity(TDbMText* text);

 protected:
  // base: what Base is made from.
  template <class... Arguments>
  MultiLineDialog(int mode, MultiLineSettings& settings, Arguments&&... base)
      : Base(std::forward<Arguments>(base)...), mode_(mode), settings_(settings) {
    this->m_nWordOneLine = 0;
    this->SetPersistency(FALSE);  // it keeps its place itself
  }

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnDestroy();
  void OnPickPageWidth();
  void OnPickHeight();
  DECLARE_MESSAGE_MAP()

  using Base::Combo;
  static constexpr int kText = 1023, kLineSpace = 1024, kPageWidth = 1025, kHeight = 1052, kRotation = 1053;
  CString& NumberIn(int field);  // one of the last four
  virtual void ExchangeNumber(CDataExchange* exchange, int field);

 private:
  const int mode_;
  MultiLineSettings& settings_;
  CString heightText_;
  ShownNumber height_, rotation_, lineSpace_, pageWidth_;
};

class CMutiRowTextDlg : public MultiLineDialog<CCharToolbarDlg> {
  DECLARE_DYNAMIC(CMutiRowTextDlg)
 public:
  CMutiRowTextDlg(int mode, CWnd* parent) : MultiLineDialog(mode, g_multiLine, 1010, parent) {}

 protected:
  BOOL OnInitDialog() override;
  void OnSize(UINT type, int width, int height);
  DECLARE_MESSAGE_MAP()

 private:
  // As the template has them; what grows with the window is measured from here.
  struct Layout {
    CSize client;
    CRect text, ok, cancel;
  };
  std::optional<Layout> layout_;
};

class CMutiRowTextNewDlg : public MultiLineDialog<CPanelTextDlg> {
  DECLARE_DYNAMIC(CMutiRowTextNewDlg)
 public:
  CMutiRowTextNewDlg(int mode, CWnd* parent)
      : MultiLineDialog(mode, g_multiLineNew, 1258, parent, g_multiLineNew.panels, 30, 60) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnCancel() override;
  void ExchangeNumber(CDataExchange* exchange, int field) override;
  void OnSize(UINT type, int width, int height);
  void OnDestroy();
  void OnFieldLeft(UINT field);
  DECLARE_MESSAGE_MAP()

 private:
  static NumberKind KindOf(int field) {
    return field == kRotation ? NumberKind::kPlainSigned : NumberKind::kPlainPositive;
  }
  bool TakeField(int field);  // false: it holds no such number

  const MultiLineSettings before_ = g_multiLineNew;
  CButtonEx pickPageWidth_;
  int margin_ = 0;          // below the lowest control; 0: the layout stands
  int templateHeight_ = 0;  // of the client area
  int textHeight_ = 0;      // at least
};
