// Dialog 1043: look and text of height marks. It edits one mark by DoModal, or stays open beside the commands
// that place marks.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/symbol/elevation/elevation_settings.h"
#include "annotate/symbol/elevation/floor_texts.h"
#include "platform/package/grid/grid.h"
#include "platform/package/modeless_dialog.h"

class CElevDlg : public CModelessDialog {
 public:
  // What the user does while the dialog is open.
  enum class Stage {
    kEditing,    // changes one mark, written by OK
    kPlace,      // drags a mark to its place
    kDirection,  // turns it; its texts can be typed whatever the user chose
    kLines,      // draws its base line and leader; its symbol stays what it is
  };

  explicit CElevDlg(TDbSymbElevation* mark);  // open for reading, or in no drawing
  explicit CElevDlg(CWnd* parent);            // for placing
  void SetStage(Stage stage);

  // The mark that is placed now: it shows what the user changes.
  void SetElevation(TDbSymbElevation* mark) { mark_ = mark; }
  void SetSitePlanOnly(int on) { sitePlanOnly_ = on != 0; }
  bool IsOpen() const { return GetSafeHwnd() != nullptr; }

  void ApplyStyleToElevation();
  void ApplyTextToElevation();
  // The height below the pointer, metres; it becomes the text unless the user types one.
  void SetElevationValue(double value);
  // On sites new heights count from the ±0.000 that the mark has, if any.
  void CountFrom(const TDbSymbElevation& mark);
  void SaveMultiFloorText() { g_elevation.floors = JoinFloors(TypedFloors(), true); }
  void PickTextHeight();

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnClose();
  void OnActivate(UINT state, CWnd* other, BOOL minimised);
  void OnTab(NMHDR*, LRESULT* result);
  void OnSymbol(UINT button);
  void OnLine(UINT button);
  void OnAutoAlign();
  void OnLook();
  void OnManualInput();
  void OnHeightChosen();
  void OnHeightTyped();
  void OnHeightLeft();
  void OnPickHeight();
  void TakeHeight();
  void OnFloorTable();
  void OnAbsolute();
  void OnRelative();
  void OnOffset();
  void OnSiteHeightLeft();
  void OnFollowing();
  DECLARE_MESSAGE_MAP()

 private:
  void MakeGrid();
  void FillCombos();
  void LoadTextFromElevation();
  std::vector<FloorText> TypedFloors() const;
  void ShowFloors(const std::vector<FloorText>& floors);
  void FollowMode();     // settings that the mode does not know give way
  void ShowControls();   // those of the mode and the symbol
  void ShowPositions();  // where the text of the symbol may stand
  void ShowOnMark();
  void OnSiteHeight(int id, CString SiteHeight::*field);
  void ShowSiteHeight();

  bool IsPlacing() const { return stage_ != Stage::kEditing; }

  static constexpr int kHeight = 1052;  // control
  Stage stage_;
  TDbSymbElevation* mark_ = nullptr;
  WDGrid grid_;
  CString exact_, shown_;  // the height in the first cell, as the mark keeps it and as it stands there
  CButtonEx pickHeight_;
  ShownNumber height_;
  CString heightText_;
  TypedNumber typedHeight_{*this, kHeight, heightText_, NumberKind::kPositive, L"请输入>0的数值"};
  bool sitePlanOnly_ = false;
};
