// The package's own texts: VEK_TEXT, a single line, and VEK_MTEXT, lines on a page.
//
// A text is drawn at the sum of its rotation and its layout rotation. Heights and widths keep their size on
// paper.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/text/text_layout.h"
#include "platform/kernel/services/containers.h"

class AcDbText;

// Texts of the host know no ^ codes.
enum TextTarget { kHostText, kOwnText };
// What a text says, own or host, with its line breaks and as the target writes it; "" for other entities.
CString StringOf(const AcDbEntity& text, TextTarget target = kOwnText);

// A line of glyphs and where it stands: start of its baseline less the location of the text, at rotation 0.
struct PlacedLine {
  TTextLine line;
  double x = 0, y = 0;
};

// A box at rotation 0, less the location of the text.
struct TextBox {
  double left = 0, bottom = 0, right = 0, top = 0;
  TextBox With(const TextBox& other) const;  // that holds both
};

class TDbText : public TDbEntity {
 public:
  VEK_CLASS(TDbText)
  VEK_EDIT_METHOD
  TDbText();

  const CString& GetText() const { return text_; }
  void SetText(const wchar_t* text) { Store(text_, text); }
  // The point that the alignment names. A new alignment alone moves the glyphs round it.
  TADSGePoint3d GetLocation() const { return location_; }
  void SetLocation(const TADSGePoint3d& location) { Store(location_, location); }
  int GetAlignment() const { return alignment_; }  // ZYGiExplodeDrawBase::TextAlignment
  void SetAlignment(int alignment) { Store(alignment_, alignment); }
  double GetHeight(LengthUnit unit) const { return FromPaper(height_, unit); }
  void SetHeight(double height, LengthUnit unit);  // 0 and less are refused
  AcDbObjectId GetStyleId() const { return style_; }
  void SetStyleId(AcDbObjectId style) { Store(style_, style); }
  // Width factor; follows the style until it is set.
  double GetXScale() const;
  void SetXScale(double factor) { Store(widthFactor_, factor); }
  double GetObliqueAngle() const { return oblique_; }
  void SetObliqueAngle(double angle) { Store(oblique_, angle); }
  double GetRotation() const { return rotation_; }
  void SetRotation(double angle) { Store(rotation_, angle); }
  int IsMask() const { return mask_; }  // covers what lies behind the glyphs
  void SetMaskFlag(unsigned char mask) { Store(mask_, mask); }

  TADSGePoint3d GetExtents(LengthUnit unit) const;  // width and height at rotation 0
  // The parts of the text, or of another string in its look; 0 when there are none.
  int GetTextParts(TTextLine& parts) const { return GetTextPartsEx(text_, parts); }
  int GetTextPartsEx(const wchar_t* text, TTextLine& parts) const;
  // Lower left point of a box of that size whose aligned point is the location; turned with the text.
  TADSGePoint3d Align2Base(const TADSGePoint3d& location, const TADSGePoint3d& size) const;
  // Corners of its box: the text's own lower left, lower right, upper right, upper left.
  std::vector<TADSGePoint3d> GetBox() const;

  // Takes over string, look and properties of a host text; the glyphs stay where they are. 0 only for null.
  int ConvertFrom(const AcDbText* text);

  // Everything that is drawn, line by line.
  virtual std::vector<PlacedLine> PlaceLines() const;
  TextBox GetLocalBox() const;                      // of all lines
  TADSGePoint3d ToWorld(double x, double y) const;  // from an offset at rotation 0 to WCS, and back
  TADSGePoint3d ToLocal(const TADSGePoint3d& point) const;

  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  const wchar_t* GetDefaultLayer() const override;
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  void ScaleLook(const AcGeMatrix3d& m) override;
  DrawnPlace GetDrawnPlace() const override { return mask_ ? DrawnPlace::OnTop : DrawnPlace::InTurn; }
  bool FilterGroup(int group, CString& value) const override;
  bool SetFilterGroup(int group, const CString& value) override;

  int GetSubTextNum() const override { return 1; }
  double GetSubTextRotation(int) const override { return Angle(); }
  TSubText* GetSubText(int index) const override;
  CString GetStoredText(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;
  void AddGlyphAreas(int index, int first, int length, TTextRange& range) const override;
  // For a symbol that this text belongs to: the whole text as its sub-text.
  TSubText* MakeSubText(int index, const CString& text) const {
    return SubTextIn(GetLocalBox(), index, text);
  }

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGeomExtents(AcDbExtents& extents) const override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;
  void subSetDefaults(AcDbDatabase& database) override;

  TextLook Look() const;
  double Angle() const { return rotation_ + GetLayoutRotation(); }
  int StyleColour() const;
  TSubText* SubTextIn(const TextBox& box, int index, const CString& text) const;
  bool IsUpsideDown(double angle) const;
  TADSGePoint3d BoxCentre() const;
  // Turns the text and puts the centre of its box there.
  void StandAt(const TADSGePoint3d& centre, double angle);

  CString text_;
  AcGePoint3d location_;
  double height_ = 3.5;
  AcDbObjectId style_;
  double widthFactor_ = 0;  // 0: that of the style
  double oblique_ = 0;
  double rotation_ = 0;
  int alignment_ = ZYGiExplodeDrawBase::kBL;
  unsigned char mask_ = 0;
  bool keepsMiddle_ = false;  // of its box: about that the last transformation turned it upright
};

// Lines on a page. Its location is the upper left corner of the page, whatever the alignment: 10 left, 11
// centre, 12 right, 14 both sides place the lines between the edges of the page. A single line with an
// alignment of 1 to 9 stands as a TDbText.
class TDbMText : public TDbText {
 public:
  VEK_CLASS(TDbMText)
  VEK_EDIT_METHOD
  TDbMText() { alignment_ = ZYGiExplodeDrawBase::kLeft; }

  double GetPageWidth(LengthUnit unit) const { return FromPaper(pageWidth_, unit); }  // 0: lines never wrap
  void SetPageWidth(double width, LengthUnit unit) { Store(pageWidth_, ToPaper(width, unit)); }
  double GetLineSpace(LengthUnit unit) const {
    return FromPaper(lineSpace_, unit);
  }  // clear gap between two lines
  void SetLineSpace(double gap, LengthUnit unit) { Store(lineSpace_, ToPaper(gap, unit)); }
  double GetShowWidth() const;  // of the widest line, du
  void GetTextLines(TArray<TTextLine>& lines) const;

  std::vector<PlacedLine> PlaceLines() const override;
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;

  // One for each line of the stored text.
  int GetSubTextNum() const override;
  TSubText* GetSubText(int index) const override;
  CString GetStoredText(int index) const override;
  std::vector<int> GetTextCodes(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;
  void AddGlyphAreas(int index, int first, int length, TTextRange& range) const override;

 protected:
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  double pageWidth_ = 0;
  double lineSpace_ = 1.4;
};
