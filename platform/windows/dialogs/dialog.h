// Dialogs from resource templates, modal and modeless, and the exchange of data between controls and members.
#pragma once

#include <memory>

#include "platform/windows/window/window.h"

struct DialogTemplate;

class CDialog : public CWnd {
  DECLARE_DYNAMIC(CDialog)
 public:
  explicit CDialog(UINT templateId = 0, CWnd* parent = nullptr) : templateId_(templateId), parent_(parent) {}
  ~CDialog() override;

  // Makes the window from the template of the resources that are current now: controls, WM_CREATE,
  // OnInitDialog. Modeless: shown by ShowWindow. Without a template FALSE and a line on the command line.
  virtual BOOL Create(UINT templateId, CWnd* parent = nullptr);
  // Shows the dialog and returns when it has ended: the code given to EndDialog; -1 without a template.
  // Members keep their values and the same object may run again. All other dialogs and the frame are disabled
  // meanwhile.
  virtual intptr_t DoModal();
  // Hides the dialog. A modal one returns when the handler that runs now is done; until then its controls
  // answer.
  void EndDialog(int code);
  bool HasEnded() const { return ended_; }
  bool IsModal() const { return modal_; }  // never run by DoModal: modeless

  // The same from a template made by code.
  BOOL CreateFrom(const DialogTemplate& layout, CWnd* parent = nullptr);
  intptr_t RunFrom(const DialogTemplate& layout);

  void SetDefID(UINT id);
  void SetIcon(HICON icon);  // at the left of the caption
  UINT GetTemplateId() const { return templateId_; }

  BOOL PreTranslateMessage(MSG* message) override;

 protected:
  // Makes room for prompts: hidden, the frame works, the view has the focus; nobody is told. Again: no
  // effect.
  void StepAside();
  bool WasDragged() const;   // the user moved it
  void ComeBack(bool show);  // as it was before; never shown when it has ended meanwhile

  virtual BOOL OnInitDialog();  // fills the controls; FALSE when the focus was set
  virtual void OnOK();          // takes the data; stays when that fails, else ends with IDOK
  virtual void OnCancel();      // ends with IDCANCEL
  void OnClose();               // the close box: OnCancel, unless a class says otherwise
  LRESULT DefWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
  BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
  DECLARE_MESSAGE_MAP()

 private:
  bool MakeWindow(const DialogTemplate& layout, CWnd* parent);
  bool NavigateBy(int key);
  void SelectFirst();
  void PressDefault();
  void PressCancel();

  UINT templateId_;
  CWnd* parent_;
  bool modal_ = false, ended_ = false;
  int result_ = -1;

  struct Aside {
    bool shown, frameEnabled;
    CWnd* focus;  // null: the dialog was not active
  };
  std::unique_ptr<Aside> aside_;
};

// One run of UpdateData.
class CDataExchange {
 public:
  CDataExchange(CWnd* dialog, BOOL save) : m_bSaveAndValidate(save), m_pDlgWnd(dialog) {}
  BOOL m_bSaveAndValidate;  // TRUE: from the controls to the members
  CWnd* m_pDlgWnd;

  CWnd* PrepareCtrl(int id) { return m_pDlgWnd->GetDlgItem(id); }
  CWnd* PrepareEditCtrl(int id);  // the one that gets the focus when the exchange fails
  // Ends this exchange: what was taken stays taken, what follows is not read.
  [[noreturn]] void Fail();
  struct Failed {};

 private:
  int edit_ = 0;
};

// A control is written only when its text differs, so that a caret stays where it is.
void DDX_Control(CDataExchange* exchange, int id, CWnd& control);
void DDX_Text(CDataExchange* exchange, int id, CString& value);
void DDX_Text(CDataExchange* exchange, int id, int& value);
void DDX_Text(CDataExchange* exchange, int id, UINT& value);
void DDX_Text(CDataExchange* exchange, int id, double& value);  // shown with %.15g
void DDX_Text(CDataExchange* exchange, int id, float& value);
void DDX_Check(CDataExchange* exchange, int id, int& value);
// Index in the group that begins with id; -1: none.
void DDX_Radio(CDataExchange* exchange, int id, int& value);
void DDX_CBIndex(CDataExchange* exchange, int id, int& index);
void DDX_CBString(CDataExchange* exchange, int id, CString& value);  // selects the item that equals it whole
void DDX_LBIndex(CDataExchange* exchange, int id, int& index);

// After the DDX_ call of the same control: a value outside gives a message and the focus, and the dialog
// stays open.
void DDV_MinMaxInt(CDataExchange* exchange, int value, int low, int high);
void DDV_MinMaxDouble(CDataExchange* exchange, double value, double low, double high);
