// Symbol tables and their records: layers, text styles, line types, dimension styles, application names.
// Names are found without regard to case; the stored spelling comes back. Iteration is the order of creation;
// erased records are skipped and their names free at once.
#pragma once

#include <unordered_map>

#include "platform/host/drawing/id_walk.h"
#include "platform/host/geometry/geometry_values.h"

class AcDbSymbolTableRecord : public AcDbObject {
 public:
  VEK_CLASS(AcDbSymbolTableRecord)
  const CString& Name() const { return name_; }
  Acad::ErrorStatus getName(const wchar_t*& name) const { return name = name_.GetString(), Acad::eOk; }
  Acad::ErrorStatus getName(CString& name) const { return name = name_, Acad::eOk; }
  // Refuses an empty name, < > / \ " : ; ? * | , = ` and the name of another record of its table.
  Acad::ErrorStatus setName(const wchar_t* name);
  // Belongs to a reference to another drawing: "R|NAME", or a reference within it. Cannot be renamed or
  // erased.
  bool isDependent() const;
  virtual bool IsSaved() const { return !isErased(); }  // in files of this drawing
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  // Names with other meanings: *U and the spaces of a drawing.
  virtual bool IsAllowedName(const CString& name) const;
  // The flags in group 70, with those of the record's own kind; the others stay as they are.
  int FileFlags(AcDbDwgFiler& filer, int own = 0, int known = 0);
  friend class AcDbSymbolTable;
  friend class AcDbDatabase;
  friend class DrawingReader;
  friend class ReferenceLoader;
  CString name_;

 private:
  void TellTable() const;  // the table finds it by its new name
  int otherFlags_ = 0;
};

class AcDbSymbolTableIterator;

class AcDbSymbolTable : public AcDbObject {
 public:
  VEK_CLASS(AcDbSymbolTable)
  // An error and null when there is none.
  Acad::ErrorStatus getAt(const wchar_t* name, AcDbObjectId& id) const;
  template <class Record>
  Acad::ErrorStatus getAt(const wchar_t* name, Record*& record, AcDb::OpenMode mode) const {
    AcDbObjectId id;
    record = nullptr;
    const auto status = getAt(name, id);
    return status == Acad::eOk ? acdbOpenObject(record, id, mode) : status;
  }
  bool has(const wchar_t* name) const;
  bool has(AcDbObjectId id) const;
  // The table must be open for writing. The record stays open for writing until closed; on failure the caller
  // owns it.
  Acad::ErrorStatus add(AcDbObjectId& id, AcDbSymbolTableRecord* record);
  Acad::ErrorStatus add(AcDbSymbolTableRecord* record);
  Acad::ErrorStatus newIterator(AcDbSymbolTableIterator*& iterator) const;  // the caller deletes it
  const std::vector<AcDbObjectId>& RecordIds() const { return records_; }   // erased ones included
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  virtual AcRxClass* RecordClass() const { return AcDbSymbolTableRecord::desc(); }
  virtual void CompleteName(AcDbSymbolTableRecord& record) const { (void)record; }

 private:
  friend class AcDbSymbolTableRecord;
  friend class AcDbDatabase;
  friend class DrawingReader;
  friend class ReferenceLoader;
  AcDbSymbolTableRecord* Find(const wchar_t* name) const;
  void Include(const AcDbSymbolTableRecord& record);  // of the drawing already
  std::vector<AcDbObjectId> records_;
  // Every name that a record ever had, in small letters: whoever looks one up checks the record itself.
  std::unordered_multimap<std::wstring, AcDbObjectId> names_;
};

class AcDbSymbolTableIterator : public IdWalk {
 public:
  explicit AcDbSymbolTableIterator(const AcDbSymbolTable& table) : IdWalk(table.RecordIds()) {}
  Acad::ErrorStatus getRecordId(AcDbObjectId& id) const { return GetId(id); }
  template <class Record>
  Acad::ErrorStatus getRecord(Record*& record, AcDb::OpenMode mode = AcDb::kForRead) const {
    return acdbOpenObject(record, Id(), mode);
  }
};

class AcDbLayerTableRecord : public AcDbSymbolTableRecord {
 public:
  VEK_CLASS(AcDbLayerTableRecord)
  bool isOff() const { return off_; }
  void setIsOff(bool off);
  bool isFrozen() const { return frozen_; }
  Acad::ErrorStatus setIsFrozen(bool frozen);
  bool isLocked() const { return locked_; }
  void setIsLocked(bool locked);
  bool isPlottable() const { return plottable_; }
  void setIsPlottable(bool plottable);
  int colorIndex() const { return colour_; }  // 1 to 255
  Acad::ErrorStatus setColorIndex(int index);
  int DrawnColour() const;  // index, or 0x1000000 + RGB
  // Of lines and letters: 7 also where a file names black or white as its true colour. Areas, which are often
  // masks, have just that.
  int PenColour() const;
  AcDbObjectId linetypeObjectId() const;
  Acad::ErrorStatus setLinetypeObjectId(AcDbObjectId linetype);  // refuses ByLayer and ByBlock
  int lineweight() const { return lineweight_; }  // hundredths of a millimetre; -3 whatever is usual
  void setLineweight(int weight);
  void FileFields(AcDbDwgFiler& filer) override;

 private:
  bool off_ = false, frozen_ = false, locked_ = false, plottable_ = true;
  int colour_ = 7;
  int trueColour_ = -1;
  AcDbObjectId linetype_;  // null: Continuous
  int lineweight_ = -3;
};

bool IsOnLockedLayer(const AcDbObject& object);  // an entity that cannot be opened for writing

class AcDbTextStyleTableRecord : public AcDbSymbolTableRecord {
 public:
  VEK_CLASS(AcDbTextStyleTableRecord)
  double textSize() const { return textSize_; }  // 0: not fixed
  Acad::ErrorStatus setTextSize(double size);
  double xScale() const { return xScale_; }
  Acad::ErrorStatus setXScale(double scale);
  Acad::ErrorStatus fileName(const wchar_t*& name) const { return name = fileName_.GetString(), Acad::eOk; }
  const CString& FileName() const { return fileName_; }
  Acad::ErrorStatus setFileName(const wchar_t* name);  // clears the Windows font
  Acad::ErrorStatus bigFontFileName(const wchar_t*& name) const {
    return name = bigFont_.GetString(), Acad::eOk;
  }
  const CString& BigFontFileName() const { return bigFont_; }
  Acad::ErrorStatus setBigFontFileName(const wchar_t* name);
  // A non-empty typeface means a Windows font; setting one clears the font files.
  Acad::ErrorStatus font(CString& typeface, bool& bold, bool& italic, int& charset,
                         int& pitchAndFamily) const;
  Acad::ErrorStatus setFont(const wchar_t* typeface, bool bold, bool italic, int charset, int pitchAndFamily);
  const CString& Typeface() const { return typeface_; }
  bool IsBold() const { return bold_; }
  bool IsItalic() const { return italic_; }
  void FileFields(AcDbDwgFiler& filer) override;

 private:
  friend class DrawingReader;
  friend class ReferenceLoader;
  double textSize_ = 0, xScale_ = 1, oblique_ = 0, lastHeight_ = 2.5;
  CString fileName_ = L"txt", bigFont_, typeface_;
  bool bold_ = false, italic_ = false;
  int charset_ = 0, pitchAndFamily_ = 0;
  int generation_ = 0;  // of new texts in other programs: mirrored in X (2), in Y (4)
};

class AcDbLinetypeTableRecord : public AcDbSymbolTableRecord {
 public:
  VEK_CLASS(AcDbLinetypeTableRecord)
  const CString& Description() const { return description_; }
  // Lengths in drawing units: + dash, - gap, 0 dot; empty: a full line.
  std::vector<double> Pattern() const;
  Acad::ErrorStatus SetPattern(const wchar_t* description, const std::vector<double>& pattern);
  // A part of the pattern, and what stands at its end.
  struct Dash {
    enum { Upright = 1, Text = 2, Shape = 4 };  // Upright: turned from the x axis, not from the line
    double length = 0;
    int type = 0, shape = 0;  // the number of the sign in its file
    AcDbObjectId style;
    double scale = 1, rotation = 0;
    AcGePoint2d offset;
    CString text;
    double Height() const;  // of the text
  };
  const std::vector<Dash>& Dashes() const { return dashes_; }
  Acad::ErrorStatus SetDashes(const wchar_t* description, const std::vector<Dash>& dashes);
  void FileFields(AcDbDwgFiler& filer) override;

 private:
  CString description_;
  std::vector<Dash> dashes_;
};

class AcDbRegAppTableRecord : public AcDbSymbolTableRecord {
 public:
  VEK_CLASS(AcDbRegAppTableRecord)
  void FileFields(AcDbDwgFiler& filer) override;
};

// Dimension variables: name without "dim", type, DXF group, value of a new style, value that a file means
// when it leaves the group out.
#define VEK_DIMENSION_VARIABLES(Variable)                                                                    \
  Variable(post, CString, 3, L"", L"") Variable(apost, CString, 4, L"", L"") Variable(                       \
      scale, double, 40, 1, 1) Variable(asz, double, 41, 2.5, 0.18) Variable(exo, double, 42, 0.625, 0.0625) \
      Variable(dli, double, 43, 3.75, 0.38) Variable(exe, double, 44, 1.25, 0.18) Variable(                  \
          rnd, double, 45, 0, 0) Variable(dle, double, 46, 0, 0) Variable(txt, double, 140, 2.5, 0.18)       \
          Variable(cen, double, 141, 2.5, 0.09) Variable(tsz, double, 142, 0, 0) Variable(                   \
              altf, double, 143, 0.03937007874, 25.4) Variable(lfac, double, 144, 1, 1)                      \
              Variable(tvp, double, 145, 0, 0) Variable(tfac, double, 146, 1, 1)                             \
                  Variable(gap, double, 147, 0.625, 0.09) Variable(tol, int, 71, 0, 0) Variable(             \
                      lim, int, 72, 0, 0) Variable(tih, int, 73, 0, 1) Variable(toh, int, 74, 0, 1)          \
                      Variable(se1, int, 75, 0, 0) Variable(se2, int, 76, 0, 0) Variable(tad, int, 77, 1, 0) \
                          Variable(zin, int, 78, 8, 0) Variable(azin, int, 79, 0, 0)                         \
                              Variable(alt, int, 170, 0, 0) Variable(altd, int, 171, 3, 2) Variable(         \
                                  tofl, int, 172, 1, 0) Variable(sah, int, 173, 0, 0)                        \
                                  Variable(tix, int, 174, 0, 0) Variable(soxd, int, 175, 0, 0) Variable(     \
                                      clrd, int, 176, 0, 0) Variable(clre, int, 177, 0, 0)                   \
                                      Variable(clrt, int, 178, 0, 0) Variable(adec, int, 179, 0, 0)          \
                                          Variable(dec, int, 271, 2, 4) Variable(tdec, int, 272, 2, 4)       \
                                              Variable(aunit, int, 275, 0, 0) Variable(                      \
                                                  lunit, int, 277, 2, 2) Variable(dsep, int, 278, 46, 46)    \
                                                  Variable(tmove, int, 279, 0, 0) Variable(                  \
                                                      just, int, 280, 0, 0) Variable(sd1, int, 281, 0, 0)    \
                                                      Variable(sd2, int, 282, 0, 0) Variable(atfit, int,     \
                                                                                             289, 3, 3)      \
                                                          Variable(txsty, AcDbObjectId, 340, , ) Variable(   \
                                                              ldrblk, AcDbObjectId, 341, , )                 \
                                                              Variable(blk, AcDbObjectId, 342, , )           \
                                                                  Variable(blk1, AcDbObjectId, 343, , )      \
                                                                      Variable(blk2, AcDbObjectId, 344, , )

// For each variable `type dimxxx() const` and `Acad::ErrorStatus setDimxxx(value)`.
class AcDbDimStyleTableRecord : public AcDbSymbolTableRecord {
 public:
  VEK_CLASS(AcDbDimStyleTableRecord)
#define VEK_VARIABLE(name, Type, group, initial, absent) \
  const Type& dim##name() const {                        \
    return name##_;                                      \
  }                                                      \
  Acad::ErrorStatus setDim##name(const Type& value) {    \
    assertWriteEnabled();                                \
    name##_ = value;                                     \
    return Acad::eOk;                                    \
  }
  VEK_DIMENSION_VARIABLES(VEK_VARIABLE)
#undef VEK_VARIABLE
  // What these two variables come to, also where a style leaves them at 0.
  double Scale() const {
    return scale_ > 0 ? scale_ : 1;
  }  // of all its sizes
  double LengthFactor() const {
    return lfac_ == 0 ? 1 : std::fabs(lfac_);
  }  // of measured lengths
  void FileFields(AcDbDwgFiler& filer) override;

 private:
#define VEK_VARIABLE(name, Type, group, initial, absent) Type name##_{initial};
  VEK_DIMENSION_VARIABLES(VEK_VARIABLE)
#undef VEK_VARIABLE
};

class AcDbLayerTable : public AcDbSymbolTable {
 public:
  VEK_CLASS(AcDbLayerTable)
 protected:
  AcRxClass* RecordClass() const override { return AcDbLayerTableRecord::desc(); }
};
class AcDbTextStyleTable : public AcDbSymbolTable {
 public:
  VEK_CLASS(AcDbTextStyleTable)
  // Styles without a name stand for files of shapes, which line types show: nobody looks them up.
  const std::vector<AcDbObjectId>& ShapeFiles() const { return shapeFiles_; }
  AcDbObjectId AddShapeFile(const AcDbTextStyleTableRecord& like);  // or the one of that file

 protected:
  AcRxClass* RecordClass() const override { return AcDbTextStyleTableRecord::desc(); }

 private:
  friend class DrawingReader;
  std::vector<AcDbObjectId> shapeFiles_;
};
class AcDbLinetypeTable : public AcDbSymbolTable {
 public:
  VEK_CLASS(AcDbLinetypeTable)
 protected:
  AcRxClass* RecordClass() const override { return AcDbLinetypeTableRecord::desc(); }
};
class AcDbDimStyleTable : public AcDbSymbolTable {
 public:
  VEK_CLASS(AcDbDimStyleTable)
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  AcRxClass* RecordClass() const override { return AcDbDimStyleTableRecord::desc(); }
};
class AcDbRegAppTable : public AcDbSymbolTable {
 public:
  VEK_CLASS(AcDbRegAppTable)
 protected:
  AcRxClass* RecordClass() const override { return AcDbRegAppTableRecord::desc(); }
};
