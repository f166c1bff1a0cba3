// Print scale and units of a drawing, and the settings that are kept in it.
#pragma once

#include <map>
#include <string>

#include "platform/host/drawing/object.h"

namespace VekExport {
int IsPaperSpace();  // not 0: the user works on a layout
}
// Drawing units for a millimetre on paper: 1:100 gives 100, in a drawing made in metres 0.1; on a layout 1.
double DocGetPScale();
// While it lives that is the scale of something else: the dialogs and prompts of an edit go by what it works
// on. A function that builds something takes the scale instead.
class ScopedPScale {
 public:
  explicit ScopedPScale(double scale);
  ScopedPScale(const ScopedPScale&) = delete;
  ~ScopedPScale();

 private:
  double before_;
};
double ModelPScale();  // the same of model space, also on a layout
// Drawing units for a length of the building; without a drawing named, of the current one.
double FromMillimetres(double length, AcDbDatabase* database = nullptr);
// The package's line types have the lengths that they need at 1:100. With this scale an entity shows them as
// large on paper at its own one.
double PatternScale(double printScale, AcDbDatabase* database = nullptr);
int DocGetCurMeterUnitDraw();  // not 0: the drawing is made in metres
bool DimensionsShowMetres();   // those of the current drawing; else millimetres

class TDbConfig;

// Texts that are kept by name.
class TEntityFields {
 public:
  void SFD(const wchar_t* name, const wchar_t* text);
  bool GFD(const wchar_t* name, CString& text) const;  // false, text untouched: there is none
  void SetField(const wchar_t* name, const wchar_t* text) { SFD(name, text); }
  bool GetField(const wchar_t* name, CString& text) const { return GFD(name, text); }

 private:
  friend class TDbConfig;
  TDbConfig* owner_ = nullptr;
  std::map<std::wstring, CString> texts_;
};

// The settings of one drawing. Open it with GetDwgGlobal and close it.
class TDbConfig : public AcDbObject {
 public:
  VEK_CLASS(TDbConfig)
  TDbConfig();

  enum Flag {
    kElevationWith2Decimals = 0x10,
    kMetres = 0x80,  // the drawing is made in metres
    kDimensionsInMetres = 0x100,
    kCapitalNumbers = 0x200,
  };
  int GetFlag(int bit) const { return (flags_ & bit) != 0; }
  void SetFlag(int bit, int on);
  double GetScale() const { return scale_; }  // N of 1:N
  void SetScale(double scale);                // only above 0
  int GetMode() const { return mode_; }
  void SetMode(int mode);
  int GetWallArc() const { return wallArc_; }
  void SetWallArc(int value);
  double GetFloorHeight() const { return floorHeight_; }       // millimetres, in every drawing
  double GetEleTriangleSize() const { return triangleSize_; }  // ps
  double GetEleDoteSize() const { return dotSize_; }           // ps
  double GetText2BaseRatio() const { return secondTextRatio_; }
  TEntityFields& Fields() { return fields_; }
  const TEntityFields& Fields() const { return fields_; }

  void FileFields(AcDbDwgFiler& filer) override;

 private:
  friend class TEntityFields;
  int flags_ = 0;
  double scale_ = 100;
  int mode_ = 3;
  int wallArc_ = 0;
  double floorHeight_ = 3000, triangleSize_, dotSize_, secondTextRatio_;
  TEntityFields fields_;
};

// The drawing's settings, made on first use; the caller closes them. null: no drawing, or the open was
// refused.
TDbConfig* GetDwgGlobal(AcDbDatabase* database = nullptr, AcDb::OpenMode mode = AcDb::kForRead);

// The same without opening or making it: for drawing entities. null: there are none yet.
const TDbConfig* FindDwgGlobal(AcDbDatabase* database = nullptr);

// Two numbers for each open document.
struct KivraPerDocData {
  int first = 0;
  int second = 0;
};
KivraPerDocData* GetCurDocData();
