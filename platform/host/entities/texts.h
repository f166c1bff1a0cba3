// TEXT and MTEXT.
#pragma once

#include "platform/host/drawing/entity.h"
#include "platform/host/text/paragraph_layout.h"

namespace AcDb {
enum TextHorzMode { kTextLeft, kTextCenter, kTextRight, kTextAlign, kTextMid, kTextFit };
enum TextVertMode { kTextBase, kTextBottom, kTextVertMid, kTextTop };
enum TextJustification {
  kJustLeft,
  kJustCenter,
  kJustRight,
  kJustAligned,
  kJustMiddle,
  kJustFit,
  kJustTopLeft,
  kJustTopCenter,
  kJustTopRight,
  kJustMidLeft,
  kJustMidCenter,
  kJustMidRight,
  kJustBottomLeft,
  kJustBottomCenter,
  kJustBottomRight
};
}  // namespace AcDb

// A line of text. Its position is the baseline start of its glyphs, whatever the justification: that is
// drawn, measured and exploded. Setters store; setPosition moves the alignment point along. Re-alignment
// (adjustAlignment) happens when the text joins a drawing and when it is closed after writing: left/base text
// takes its alignment point from the position, others their position from the alignment point.
class AcDbText : public AcDbEntity {
 public:
  VEK_CLASS(AcDbText)
  AcDbText() = default;
  AcDbText(const AcGePoint3d& position, const wchar_t* text, AcDbObjectId style = AcDbObjectId(),
           double height = 0, double rotation = 0);

  const wchar_t* textString() const { return text_; }
  virtual Acad::ErrorStatus setTextString(const wchar_t* text);
  const AcGePoint3d& position() const { return position_; }
  virtual Acad::ErrorStatus setPosition(const AcGePoint3d& position);
  const AcGePoint3d& alignmentPoint() const { return alignment_; }
  virtual Acad::ErrorStatus setAlignmentPoint(const AcGePoint3d& point);
  double rotation() const { return rotation_; }
  virtual Acad::ErrorStatus setRotation(double rotation);
  double height() const { return height_; }
  virtual Acad::ErrorStatus setHeight(double height);
  double widthFactor() const { return widthFactor_; }
  Acad::ErrorStatus setWidthFactor(double factor);
  double oblique() const { return oblique_; }
  Acad::ErrorStatus setOblique(double angle);
  double thickness() const { return thickness_; }
  Acad::ErrorStatus setThickness(double thickness);
  const AcGeVector3d& normal() const { return normal_; }
  Acad::ErrorStatus setNormal(const AcGeVector3d& normal);
  bool isMirroredInX() const { return mirroredX_; }  // reads backwards
  Acad::ErrorStatus mirrorInX(bool mirrored);
  bool isMirroredInY() const { return mirroredY_; }  // stands on its head
  Acad::ErrorStatus mirrorInY(bool mirrored);
  AcDbObjectId textStyle() const { return style_; }
  virtual Acad::ErrorStatus setTextStyle(AcDbObjectId style);
  int horizontalMode() const { return horizontal_; }  // AcDb::TextHorzMode
  Acad::ErrorStatus setHorizontalMode(int mode);
  int verticalMode() const { return vertical_; }  // AcDb::TextVertMode
  Acad::ErrorStatus setVerticalMode(int mode);
  int justification() const;  // AcDb::TextJustification
  Acad::ErrorStatus setJustification(int justification);
  Acad::ErrorStatus adjustAlignment(const AcDbDatabase* database = nullptr);
  // Changes the justification and leaves the glyphs where they are: the alignment point is computed anew.
  Acad::ErrorStatus SetJustificationInPlace(int justification);
  double Width() const;  // as drawn
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void subComplete() override;
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;
  void subSetDefaults(AcDbDatabase& database) override;
  // Attributes keep the vertical mode elsewhere in drawing files.
  virtual void FileVerticalMode(AcDbDwgFiler& filer);
  AcGeVector3d Along() const;
  AcGeVector3d Up() const;
  AcGeVector3d ToAlignmentPoint() const;

  CString text_;
  AcGePoint3d position_, alignment_;
  AcGeVector3d normal_{0, 0, 1};
  double height_ = 0, rotation_ = 0, widthFactor_ = 1, oblique_ = 0, thickness_ = 0;
  AcDbObjectId style_;
  int horizontal_ = 0, vertical_ = 0;
  bool mirroredX_ = false, mirroredY_ = false;
};

// What covers the drawing behind a paragraph, as files tell it.
struct ParagraphMask {
  enum { None = 0, Coloured = 1, Background = 2, Framed = 16 };
  int kind = None;  // Background: in the colour on which the drawing is shown
  int colour = 7, trueColour = -1;
  double size = 1.5;  // 1: just the text; beyond that a margin in text heights
  int transparency = 0;
  void FileFields(AcDbDwgFiler& filer);
};

// A paragraph: contents with codes, wrapped at its width.
class AcDbMText : public AcDbEntity {
 public:
  VEK_CLASS(AcDbMText)
  // \P, CR LF, CR and LF all break the line.
  const wchar_t* contents() const { return contents_; }
  Acad::ErrorStatus setContents(const wchar_t* contents);
  // As PlainParagraph gives it; no line ends where it wraps.
  CString text(LevelWriter writeLevel = nullptr) const;
  // The line of its text that is drawn there, with all that it wraps into; "": none.
  CString LineAt(const AcGePoint3d& point, CString text) const;
  const AcGePoint3d& location() const { return location_; }
  Acad::ErrorStatus setLocation(const AcGePoint3d& location);
  double rotation() const;  // about location; a mirrored one runs against it, as mirrored lines do
  Acad::ErrorStatus setRotation(double rotation);
  const AcGeVector3d& direction() const { return direction_; }
  const AcGeVector3d& normal() const { return normal_; }
  bool IsMirrored() const;                 // reads backwards
  double width() const { return width_; }  // 0: no wrapping
  Acad::ErrorStatus setWidth(double width);
  double height() const { return height_; }  // as defined; nothing depends on it
  Acad::ErrorStatus setHeight(double height);
  double actualWidth() const;
  double actualHeight() const;
  double textHeight() const { return textHeight_; }
  Acad::ErrorStatus setTextHeight(double height);
  AcDbObjectId textStyle() const { return style_; }
  Acad::ErrorStatus setTextStyle(AcDbObjectId style);
  int flowDirection() const { return flow_; }
  int attachment() const { return attachment_; }  // 1 to 9: TL TC TR ML MC MR BL BC BR
  Acad::ErrorStatus setAttachment(int attachment);
  double lineSpacingFactor() const { return lineSpacing_; }
  Acad::ErrorStatus setLineSpacingFactor(double factor);
  void FileFields(AcDbDwgFiler& filer) override;
  void FileParagraph(AcDbDwgFiler& filer);  // without the properties that all entities have

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;  // a text for each run and line
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  void subSetDefaults(AcDbDatabase& database) override;

 private:
  ParagraphLayout Layout() const;
  void FileColumns(AcDbDwgFiler& filer);
  AcGeMatrix3d LayoutToWorld(const ParagraphLayout& layout) const;
  void DrawMask(const ParagraphLayout& layout, AcGiWorldDraw& draw) const;
  CString contents_;
  AcGePoint3d location_;
  AcGeVector3d direction_{1, 0, 0}, normal_{0, 0, 1};
  double width_ = 0, height_ = 0, textHeight_ = 0, lineSpacing_ = 1;
  AcDbObjectId style_;
  int flow_ = 1, attachment_ = 1, lineSpacingStyle_ = 1;
  ParagraphMask mask_;
  ParagraphColumns columns_;
};
