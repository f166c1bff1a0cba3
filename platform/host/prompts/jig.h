// A drag: an entity follows the pointer until the user clicks, types or cancels. Points WCS.
#pragma once

#include "platform/host/drawing/entity.h"

class AcEdJig : public AcRxObject {
 public:
  enum DragStatus {
    kModeless = -17,
    kNoChange = -6,
    kCancel = -4,
    kOther = -3,
    kNull = -1,
    kNormal = 0,
    kKW1,
    kKW2,
    kKW3,
    kKW4,
    kKW5,
    kKW6,
    kKW7,
    kKW8,
    kKW9
  };
  enum UserInputControls {
    kNullResponseAccepted = 2,
    kNoZeroResponseAccepted = 0x20,
    kNoNegativeResponseAccepted = 0x40,
    kAccept3dCoordinates = 0x80
  };

  AcEdJig();
  ~AcEdJig() override;

  virtual DragStatus sampler();        // asks for the point, distance or angle of this moment
  virtual bool update();               // writes it into the entity; false: the picture stays
  virtual AcDbEntity* entity() const;  // what is drawn; never freed, closed or added by drag()
  virtual void* dimData(double) { return nullptr; }
  virtual Acad::ErrorStatus setDimValue(const void*, double) { return Acad::eNotImplementedYet; }

  DragStatus drag();
  AcDbObjectId append();  // adds entity() to the current space and closes it

  const wchar_t* keywordList() const { return keywords_; }
  void setKeywordList(const wchar_t* keywords) { keywords_ = keywords; }
  const wchar_t* dispPrompt() const { return prompt_; }
  template <class... Values>
  void setDispPrompt(const wchar_t* format, const Values&... values) {
    SetPromptText(FormatText(format, {FormatValue(values)...}));
  }
  int userInputControls() const { return controls_; }
  void setUserInputControls(int controls) { controls_ = controls; }

  // Within sampler() only. p is always written. A base becomes the last point, as in prompts.
  DragStatus acquirePoint(AcGePoint3d& p);
  // along: as for GetPointAlong, WCS.
  DragStatus acquirePoint(AcGePoint3d& p, const AcGePoint3d& base, const AcGeVector3d& along = {});
  DragStatus acquireAngle(double& angle);
  DragStatus acquireAngle(double& angle, const AcGePoint3d& base);  // against the UCS x axis
  // The last point or angle was asked from a base, and given by a click on it: it names no direction.
  bool IsOnBase() const;
  // The last point or angle was neither typed nor snapped nor bound by ORTHOMODE.
  bool IsByEye() const;
  // A number is typed: the point lies so far from the base.
  bool IsTypedDistance() const;
  DragStatus acquireString(wchar_t* text, size_t size = 512);

 private:
  void SetPromptText(const std::wstring& text);
  CString keywords_, prompt_;
  int controls_ = 0;
  friend class DragWait;
  struct State;
  State* state_;
};
