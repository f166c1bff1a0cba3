// The dialog of multi-line texts, for writing a new one and for editing.
#pragma once

#include "annotate/frame/textdlg/character_toolbar_dialog.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "platform/kernel/entities/text/text.h"

// What the next dialog begins with; kept while the program runs. Lengths in paper millimetres.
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
extern MultiLineSettings g_multiLine;

// Always run by DoModal.
class CMutiRowTextDlg : public CCharToolbarDlg {
  DECLARE_DYNAMIC(CMutiRowTextDlg)
 public:
  enum Mode { kWriting, kEditing };
  CMutiRowTextDlg(int mode, CWnd* parent);

  // A style that the drawing lacks: the text stays as it is.
  virtual void SaveToEntity(TDbMText* text);
  virtual void LoadFromEntity(TDbMText* text);

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnSize(UINT type, int width, int height);
  void OnDestroy();
  void OnPickPageWidth();
  void OnPickHeight();
  DECLARE_MESSAGE_MAP()

 private:
  CComboBox& Combo(int id) const { return static_cast<CComboBox&>(*GetDlgItem(id)); }
  void KeepAsking(const wchar_t* prompt, CString& length);

  const int mode_;
  CString heightText_;
  ShownNumber height_, rotation_, lineSpace_, pageWidth_;

  // As the template has them; what grows with the window is measured from here.
  struct Layout {
    CSize client;
    CRect text, ok, cancel;
  };
  std::optional<Layout> layout_;
};
