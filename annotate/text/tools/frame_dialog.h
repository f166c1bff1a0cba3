// The dialog beside framing texts: the kind of frame, its line, and how far it stands from the text.
#pragma once

#include "annotate/frame/settings_file.h"
#include "platform/host/dialogs/cad_combos.h"
#include "platform/package/modeless_dialog.h"

// Carries the choices for framing texts from the dialog to the command that draws the frames. The
// values of FrameType are both the places of the radio buttons and what the registry stores, so
// their order has to stay. Sizes are kept as the strings shown in the fields, and the caller turns
// them into numbers.
enum FrameType { kRectangleFrame, kRoundedFrame, kCircleFrame };

class CTextAddFrameDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CTextAddFrameDlg)
 public:
  explicit CTextAddFrameDlg(CWnd* parent);  // with the values of the last run
  void SaveSettings();
  BOOL PreTranslateMessage(MSG* message) override;
  bool IsLeft() const { return isLeft_; }  // by Escape

  int GetFrameType() const { return type_; }
  CString GetLineType() const { return lineType_; }
  // Drawing units.
  CString GetLineWidth() const { return lineWidth_; }
  // Matters only for rounded frames; its field is disabled for the other two kinds.
  CString GetChamferRadius() const { return radius_; }
  CString GetTextDistRatio() const { return distance_; }  // of the text height

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnCancel() override;
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind);
  void OnType();
  void OnLineType();
  void OnLineWidthChosen() { TakeChosen(kLineWidth, lineWidth_); }
  void OnRadiusChosen() { TakeChosen(kRadius, radius_); }
  void OnLineWidthLeft() { TakeTyped(kLineWidth, lineWidth_); }
  void OnRadiusLeft() { TakeTyped(kRadius, radius_); }
  void OnDistanceLeft() { TakeTyped(kDistance, distance_); }
  DECLARE_MESSAGE_MAP()

 private:
  // The numbers are those of the dialog's resource and do not follow the order of the buttons:
  // kRectangle opens the radio group although its number is the highest.
  enum Control : int {
    kRectangle = 33026,
    kRounded = 33017,
    kCircle = 33018,
    kLineTypes = 33019,
    kLineWidth = 33020,
    kDistanceLabel = 33021,
    kDistance = 33022,
    kRadius = 33025,
  };
  // When reading, metres receives the stored unit, or stays negative if there is none; when
  // writing, it is the unit of the sizes.
  void Exchange(SettingsWay way, int& metres);
  void FillSizes(int id, std::initializer_list<const wchar_t*> sizes, CString& size);
  void TakeChosen(int id, CString& size);
  void TakeTyped(int id, CString& size);

  bool isLeft_ = false;
  int type_ = kRectangleFrame;
  // The radius has no default here, since that depends on the drawing's unit, which the
  // constructor asks for.
  CString lineType_ = L"BYLAYER", lineWidth_ = L"0", radius_, distance_ = L"0.2";
  CAcUiLineTypeComboBox lineTypes_;
};
