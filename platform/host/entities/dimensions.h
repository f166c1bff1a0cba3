// DIMENSION in its nine kinds. Measurement and look always follow from the data, at once after every setter.
#pragma once

#include <string_view>

#include "platform/host/entities/texts.h"

class AcDbDimStyleTableRecord;

// What a kind computes from its points.
struct DimensionPicture {
  const AcDbDimStyleTableRecord* style = nullptr;
  double scale = 1;  // DIMSCALE: all sizes of the style grow by it
  double measurement = 0;
  bool isAngle = false;      // the measurement is one
  CString prefix;            // of the measured value, such as R
  AcGePoint3d textPosition;  // where the text stands unless it was moved
  double textRotation = 0;
  std::vector<std::unique_ptr<AcDbEntity>> pieces;  // lines, arcs and arrows; the text comes last
  // Where a straight dimension line ends, though it may be drawn on past its ticks.
  std::optional<std::pair<AcGePoint3d, AcGePoint3d>> ends;

  void Line(const AcGePoint3d& from, const AcGePoint3d& to, int colour);
  void Arc(const AcGePoint3d& centre, double radius, double startAngle, double sweep);
  // A dimension line's end; direction: out of the line, unit length. Styles may have another one for the
  // second end.
  void Arrow(const AcGePoint3d& at, const AcGeVector3d& direction, bool isSecond = false);
  // From a measured point to just beyond its place on the dimension line.
  void ExtensionLine(const AcGePoint3d& from, const AcGePoint3d& onLine);
  // Puts the text beside the line at this point; along: the way that the line runs there.
  void PlaceText(const AcGePoint3d& on, const AcGeVector3d& along);
};

class AcDbDimension : public AcDbEntity {
 public:
  VEK_CLASS(AcDbDimension)
  AcDbObjectId dimensionStyle() const { return style_; }
  Acad::ErrorStatus setDimensionStyle(AcDbObjectId style);
  const wchar_t* dimensionText() const { return text_; }    // "" or "<>": the measured value
  Acad::ErrorStatus setDimensionText(const wchar_t* text);  // raw codes of AcDbMText
  // Shows the measured value, perhaps within a text; else what somebody wrote.
  bool IsMeasured() const { return text_.IsEmpty() || text_.Find(L"<>") >= 0; }
  double measurement() const;  // drawing units without DIMLFAC, radians for angles
  Acad::ErrorStatus measurement(double& value) const { return value = measurement(), Acad::eOk; }
  AcGePoint3d textPosition() const;
  Acad::ErrorStatus setTextPosition(const AcGePoint3d& position);  // never moves the dimension line
  bool isUsingDefaultTextPosition() const { return !textMoved_; }
  // The direction that was horizontal for whoever drew it; 0 also where its file names none.
  double HorizontalAngle() const { return -horizontal_; }
  // Its look as a block of the drawing, in drawing order; one AcDbMText, centred on textPosition. null while
  // free.
  AcDbObjectId dimBlockId() const;
  Acad::ErrorStatus recomputeDimBlock(bool force = true);
  const std::vector<std::unique_ptr<AcDbEntity>>& Pieces() const;  // the same entities, free
  // The settings of its style with those over them that it has of its own. Stay until it changes.
  const AcDbDimStyleTableRecord& Settings() const;
  // What its file shows for it: its look until its data or its style change.
  void KeepLook(std::vector<std::unique_ptr<AcDbEntity>> pieces);
  virtual int Kind() const = 0;  // 0 rotated, 1 aligned, 2 to 8: as data lists show it
  void FileFields(AcDbDwgFiler& filer) override;
  void ScaleLook(const AcGeMatrix3d& m) override;  // by settings of its own

  const char* FileName() const;  // its kind of entity in drawing files

 protected:
  virtual void Compute(DimensionPicture& look) const = 0;
  virtual std::vector<AcGePoint3d*> Points() = 0;  // all definition points
  virtual AcGePoint3d& FirstPoint() = 0;           // the one that files hold with the common data (group 10)
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;
  void subSetDefaults(AcDbDatabase& database) override;
  void FileBeside(AcDbDwgFiler& filer) override;  // the look that it keeps
  Acad::ErrorStatus SetPoint(AcGePoint3d& point, const AcGePoint3d& value);
  virtual void TransformData(const AcGeMatrix3d& m);
  virtual void TurnHorizontal(const AcGeMatrix3d& m);
  virtual void PointsChanged() {}              // puts points right that follow from others
  virtual int KindFlags() const { return 0; }  // beside the kind in group 70 of files
  virtual void TakeKindFlags(int flags) { (void)flags; }
  double horizontal_ = 0;  // as files have it: clockwise

 private:
  friend class ReferenceLoader;
  struct Cache;
  const Cache& Renewed() const;
  size_t LookSource() const;
  bool KeepsLook() const { return !keptLook_.empty() && LookSource() == keptFor_; }
  AcDbObjectId style_;
  CString text_;
  AcGePoint3d textPosition_;
  bool textMoved_ = false;
  int attachment_ = 5;  // by which other programs place the text
  std::vector<std::unique_ptr<AcDbEntity>> keptLook_;
  size_t keptFor_ = 0;       // the LookSource that it shows
  double numberHeight_ = 0;  // in the last look that it kept; 0: there was none
  mutable std::shared_ptr<Cache> cache_;
};

// Rotated and aligned ones. dimLinePoint always reads as the foot of xLine2Point on the dimension line; the
// setter takes any point of that line.
class LinearDimension : public AcDbDimension {
 public:
  VEK_CLASS(LinearDimension)
  const AcGePoint3d& xLine1Point() const { return point1_; }
  const AcGePoint3d& xLine2Point() const { return point2_; }
  const AcGePoint3d& dimLinePoint() const { return linePoint_; }
  Acad::ErrorStatus setXLine1Point(const AcGePoint3d& point);  // the dimension line stays
  Acad::ErrorStatus setXLine2Point(const AcGePoint3d& point);
  Acad::ErrorStatus setDimLinePoint(const AcGePoint3d& point);
  virtual AcGeVector3d LineDirection() const = 0;

 protected:
  void Compute(DimensionPicture& look) const override;
  std::vector<AcGePoint3d*> Points() override { return {&point1_, &point2_, &linePoint_}; }
  AcGePoint3d& FirstPoint() override { return linePoint_; }
  void PointsChanged() override;
  AcGePoint3d point1_, point2_, linePoint_;
};

class AcDbRotatedDimension : public LinearDimension {
 public:
  VEK_CLASS(AcDbRotatedDimension)
  AcDbRotatedDimension() = default;
  AcDbRotatedDimension(double rotation, const AcGePoint3d& point1, const AcGePoint3d& point2,
                       const AcGePoint3d& linePoint, const wchar_t* text = nullptr,
                       AcDbObjectId style = AcDbObjectId());
  double rotation() const { return rotation_; }
  Acad::ErrorStatus setRotation(double rotation);
  AcGeVector3d LineDirection() const override;
  int Kind() const override { return 0; }
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void TransformData(const AcGeMatrix3d& m) override;

 private:
  double rotation_ = 0;
};

class AcDbAlignedDimension : public LinearDimension {
 public:
  VEK_CLASS(AcDbAlignedDimension)
  AcDbAlignedDimension() = default;
  AcDbAlignedDimension(const AcGePoint3d& point1, const AcGePoint3d& point2, const AcGePoint3d& linePoint,
                       const wchar_t* text = nullptr, AcDbObjectId style = AcDbObjectId());
  AcGeVector3d LineDirection() const override;
  int Kind() const override { return 1; }
  void FileFields(AcDbDwgFiler& filer) override;
};

// Angular ones: the arc passes the side of arcPoint.
class AcDb2LineAngularDimension : public AcDbDimension {
 public:
  VEK_CLASS(AcDb2LineAngularDimension)
  const AcGePoint3d& xLine1Start() const { return start1_; }
  const AcGePoint3d& xLine1End() const { return end1_; }
  const AcGePoint3d& xLine2Start() const { return start2_; }
  const AcGePoint3d& xLine2End() const { return end2_; }
  const AcGePoint3d& arcPoint() const { return arcPoint_; }
  Acad::ErrorStatus setXLine1Start(const AcGePoint3d& point) { return SetPoint(start1_, point); }
  Acad::ErrorStatus setXLine1End(const AcGePoint3d& point) { return SetPoint(end1_, point); }
  Acad::ErrorStatus setXLine2Start(const AcGePoint3d& point) { return SetPoint(start2_, point); }
  Acad::ErrorStatus setXLine2End(const AcGePoint3d& point) { return SetPoint(end2_, point); }
  Acad::ErrorStatus setArcPoint(const AcGePoint3d& point) { return SetPoint(arcPoint_, point); }
  int Kind() const override { return 2; }
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void Compute(DimensionPicture& look) const override;
  std::vector<AcGePoint3d*> Points() override { return {&start1_, &end1_, &start2_, &end2_, &arcPoint_}; }
  AcGePoint3d& FirstPoint() override { return end2_; }

 private:
  AcGePoint3d start1_, end1_, start2_, end2_, arcPoint_;
};

// Ones around a centre: the arc runs between the rays through two points and passes arcPoint.
class CentredDimension : public AcDbDimension {
 public:
  VEK_CLASS(CentredDimension)
  const AcGePoint3d& centerPoint() const { return centre_; }
  const AcGePoint3d& xLine1Point() const { return point1_; }
  const AcGePoint3d& xLine2Point() const { return point2_; }
  const AcGePoint3d& arcPoint() const { return arcPoint_; }
  Acad::ErrorStatus setCenterPoint(const AcGePoint3d& point) { return SetPoint(centre_, point); }
  Acad::ErrorStatus setXLine1Point(const AcGePoint3d& point) { return SetPoint(point1_, point); }
  Acad::ErrorStatus setXLine2Point(const AcGePoint3d& point) { return SetPoint(point2_, point); }
  Acad::ErrorStatus setArcPoint(const AcGePoint3d& point) { return SetPoint(arcPoint_, point); }

 protected:
  void FilePoints(AcDbDwgFiler& filer, const char* subclass);
  std::vector<AcGePoint3d*> Points() override { return {&centre_, &point1_, &point2_, &arcPoint_}; }
  AcGePoint3d& FirstPoint() override { return arcPoint_; }
  AcGePoint3d centre_, point1_, point2_, arcPoint_;
};

class AcDb3PointAngularDimension : public CentredDimension {
 public:
  VEK_CLASS(AcDb3PointAngularDimension)
  int Kind() const override { return 5; }
  void FileFields(AcDbDwgFiler& filer) override { FilePoints(filer, "AcDb3PointAngularDimension"); }

 protected:
  void Compute(DimensionPicture& look) const override;
};

// The length of an arc, counter-clockwise from point 1 to point 2.
class AcDbArcDimension : public CentredDimension {
 public:
  VEK_CLASS(AcDbArcDimension)
  int Kind() const override { return 8; }
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void Compute(DimensionPicture& look) const override;
  void TransformData(const AcGeMatrix3d& m) override;
};

// Radius and diameter. centre: of the circle, or the far end of a diameter; chord: the point on the circle.
class RoundDimension : public AcDbDimension {
 public:
  VEK_CLASS(RoundDimension)
  const AcGePoint3d& FarPoint() const { return centre_; }  // the centre, or the far end of a diameter
  const AcGePoint3d& PointOnCircle() const { return chord_; }
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void Compute(DimensionPicture& look) const override;
  std::vector<AcGePoint3d*> Points() override { return {&centre_, &chord_}; }
  AcGePoint3d& FirstPoint() override { return centre_; }
  AcGePoint3d centre_, chord_;
  double leaderLength_ = 0;
};
class AcDbRadialDimension : public RoundDimension {
 public:
  VEK_CLASS(AcDbRadialDimension)
  int Kind() const override { return 4; }
};
class AcDbDiametricDimension : public RoundDimension {
 public:
  VEK_CLASS(AcDbDiametricDimension)
  int Kind() const override { return 3; }
};
// The centre lies too far away: the line starts at another point and jogs.
class AcDbRadialDimensionLarge : public RoundDimension {
 public:
  VEK_CLASS(AcDbRadialDimensionLarge)
  int Kind() const override { return 7; }
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void Compute(DimensionPicture& look) const override;
  std::vector<AcGePoint3d*> Points() override { return {&centre_, &chord_, &start_, &jog_}; }

 private:
  AcGePoint3d start_, jog_;
  double jogAngle_ = 0;
};

// One coordinate of a point against the origin, along its own axes.
class AcDbOrdinateDimension : public AcDbDimension {
 public:
  VEK_CLASS(AcDbOrdinateDimension)
  int Kind() const override { return 6; }
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void Compute(DimensionPicture& look) const override;
  std::vector<AcGePoint3d*> Points() override { return {&origin_, &feature_, &leaderEnd_}; }
  AcGePoint3d& FirstPoint() override { return origin_; }
  void TurnHorizontal(const AcGeMatrix3d& m) override;
  int KindFlags() const override { return showsX_ ? 64 : 0; }
  void TakeKindFlags(int flags) override { showsX_ = flags & 64; }

 private:
  AcGePoint3d origin_, feature_, leaderEnd_;
  bool showsX_ = false;
};

// A new dimension for a record of a drawing file: its type and the kind in its flags (group 70).
std::unique_ptr<AcDbDimension> NewDimension(std::string_view fileName, int kind);
