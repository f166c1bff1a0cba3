// Labels of the other trades: a text beside a pipe, a lamp or a wire. The module changes their text height.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"

class TDbText;

class TradeLabel : public TDbEntity {
 public:
  VEK_CLASS(TradeLabel)
  void SetLocation(const TADSGePoint3d& location) { Store(location_, location); }
  void SetText(const wchar_t* text) { Store(text_, text); }
  void SetRotation(double angle) { Store(rotation_, angle); }
  double GetTextHeight() const { return IsHeightInUnits() ? m_dTextHeight / GetPScale() : m_dTextHeight; }
  void SetTextHeight(double height);  // ps

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;
  void ScaleLook(const AcGeMatrix3d& m) override;
  // Pipes: the group of their data that holds the text height, ps.
  bool FilterGroup(int group, CString& value) const override;
  bool SetFilterGroup(int group, const CString& value) override;

  double m_dTextHeight = 3.5;  // pipes: ps; others: du

 protected:
  virtual int HeightGroup() const { return -1; }
  bool IsHeightInUnits() const { return HeightGroup() < 0; }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  AcGePoint3d location_;
  CString text_;
  double rotation_ = 0;
};

class TPipeText : public TradeLabel {
 public:
  VEK_CLASS(TPipeText)
 protected:
  int HeightGroup() const override { return 140; }
};
class TPipeMultiDim : public TradeLabel {
 public:
  VEK_CLASS(TPipeMultiDim)
 protected:
  int HeightGroup() const override { return 40; }
};
class TPipe : public TradeLabel {
 public:
  VEK_CLASS(TPipe)
 protected:
  int HeightGroup() const override { return 141; }
};
class TLampDim : public TradeLabel {
 public:
  VEK_CLASS(TLampDim)
};
class TWireDim : public TradeLabel {
 public:
  VEK_CLASS(TWireDim)
};
class TMutiWireDim : public TradeLabel {
 public:
  VEK_CLASS(TMutiWireDim)
};
