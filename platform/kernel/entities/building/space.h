// VEK_SPACE: a room, which shows its name and its area.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/geometry/polygon.h"

// Keeps a room as a closed outline with a name, a mask flag and an offset for its texts. The area
// is not kept but measured from the outline when the room is drawn. The name is also offered as an
// editable sub-text, and both ways of setting it end in SetName.
class TDbSpace : public TDbEntity {
 public:
  VEK_CLASS(TDbSpace)
  void SetOutline(const ZYGePoly2D& outline) { Store(outline_, outline); }  // closed, WCS
  const CString& GetName() const { return name_; }
  void SetName(const wchar_t* name) { Store(name_, name); }
  int IsMask() const { return mask_; }  // the texts cover what lies behind them
  void SetMask(int mask) { Store(mask_, mask); }

  const wchar_t* GetDefaultLayer() const override { return L"SPACE"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override { return outline_.Length() > 2; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;
  // A mask hides only what was drawn before it, so a masked room has to come last; without a mask
  // it keeps its turn.
  DrawnPlace GetDrawnPlace() const override { return mask_ ? DrawnPlace::OnTop : DrawnPlace::InTurn; }
  // The area is not counted, as it follows from the outline and cannot be typed in.
  int GetSubTextNum() const override { return 1; }  // its name
  TSubText* GetSubText(int index) const override;
  CString GetStoredText(int index) const override { return index == 0 ? name_ : CString(); }
  void SetSubText(int index, const wchar_t* text) override;
  void AddGlyphAreas(int index, int first, int length, TTextRange& range) const override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // the texts
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  AcGePoint3d Middle() const;
  // Height and down are sizes on paper; down is multiplied by the scale to place the text.
  std::unique_ptr<TDbText> Text(const CString& text, double height, double down) const;  // ps
  // With no shift down the name sits on the middle point itself, and the area goes 6 below it.
  std::unique_ptr<TDbText> Name() const { return Text(name_, 5, 0); }

  ZYGePoly2D outline_{1};
  CString name_;
  int mask_ = 0;
  // Kept relative to the outline, so zero means centred and a new outline takes the texts along.
  AcGeVector3d moved_;  // the texts, from the middle of the outline
};
