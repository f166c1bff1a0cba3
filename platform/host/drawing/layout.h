// Layouts: the sheets of a drawing. Each owns a block; model space is the layout "Model".
#pragma once

#include "platform/host/drawing/object.h"

class AcDbLayout : public AcDbObject {
 public:
  VEK_CLASS(AcDbLayout)
  const CString& Name() const { return name_; }
  AcDbObjectId getBlockTableRecordId() const { return block_; }
  int getTabOrder() const { return tabOrder_; }
  double PaperWidth() const { return paperWidth_; }  // millimetres
  double PaperHeight() const { return paperHeight_; }
  Acad::ErrorStatus SetPaperSize(double width, double height);
  bool SaysInches() const { return paperUnit_ == 0; }  // of what lies on it; many do by mistake
  void FileFields(AcDbDwgFiler& filer) override;

 private:
  friend class AcDbDatabase;
  friend class DrawingReader;
  CString name_;
  AcDbObjectId block_;
  int tabOrder_ = 0, paperUnit_ = 1;
  double paperWidth_ = 420, paperHeight_ = 297;
};

// Layouts in the order of their tabs, "Model" first.
std::vector<AcDbObjectId> LayoutsOf(const AcDbDatabase& database);
AcDbObjectId FindLayout(const AcDbDatabase& database, const wchar_t* name);
AcDbObjectId CurrentLayout(const AcDbDatabase& database);
Acad::ErrorStatus AddLayout(AcDbDatabase& database, const wchar_t* name, AcDbObjectId& layout);
Acad::ErrorStatus EraseLayout(AcDbDatabase& database, const wchar_t* name);  // not the current one
// "Model" switches to model space; another one becomes *Paper_Space.
Acad::ErrorStatus SetCurrentLayout(AcDbDatabase& database, const wchar_t* name);
