// What symbols with texts share: look and layer of their texts, and one list of texts behind drawing, picks
// and search.
#pragma once

#include "platform/kernel/entities/text/text.h"

// How a transformation turns the frame (u, v) of a symbol: u = direction of the layout rotation, v = u turned
// left. After a mirroring the texts must read on, so either u or v changes its sense.
struct LayoutTurn {
  LayoutTurn(double rotation, const AcGeMatrix3d& m);
  double rotation;  // the new layout rotation
  int along = 1;    // -1: what ran along u now runs against it
};

// The direction or its opposite, whichever texts read in: from left to right, or upwards.
double ReadingDirection(double angle);

// A point on a leader of which an end was moved: it stays while the leader still passes there, else it lies
// as far along the leader as before, by share.
TADSGePoint3d StayOnLeader(const TADSGePoint3d& point, const ZYGeLine& before, const ZYGeLine& now);

// Where the user put a text. Until then it stands in its usual place and goes with it.
struct TextPlace {
  void Put(const TADSGePoint3d& where, const TADSGePoint3d& usual);
  TADSGePoint3d Or(const TADSGePoint3d& usual) const { return moved ? TADSGePoint3d(point) : usual; }
  void File(AcDbDwgFiler& filer, const char* name);
  bool moved = false;
  AcGePoint3d point;  // WCS
};

class TDbSymbWithText : public TDbEntity {
 public:
  VEK_CLASS(TDbSymbWithText)
  TDbSymbWithText();  // look of the symbol notes

  AcDbObjectId GetTextStyleId() const { return textStyle_; }
  void SetTextStyleId(AcDbObjectId style) { Store(textStyle_, style); }
  double GetTextHeight() const { return textHeight_; }  // ps
  void SetTextHeight(double height) { Store(textHeight_, height); }
  AcDbObjectId GetTextLayerId() const { return textLayer_; }  // null: that of the symbol
  void SetTextLayerId(AcDbObjectId layer) { Store(textLayer_, layer); }
  void SetTextColor(uint16_t colour) { Store(m_nTextColor, colour); }
  int IsMask() const { return mask_; }
  void SetMaskFlag(int mask) { Store(mask_, mask); }
  double GetTextRotation() const { return GetLayoutRotation(); }

  uint16_t m_nTextColor;  // 0 as the symbol, 256 ByLayer

  const wchar_t* GetDefaultLayer() const override;
  void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff) override;
  void FileFields(AcDbDwgFiler& filer) override;
  DrawnPlace GetDrawnPlace() const override { return mask_ ? DrawnPlace::OnTop : DrawnPlace::InTurn; }

  // Sub-text i is the stored text TextFields()[i], placed by PlaceText(i).
  int GetSubTextNum() const override;
  TSubText* GetSubText(int index) const override;
  double GetSubTextRotation(int index) const override;
  CString GetStoredText(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;
  bool IsRepeated(int index) const override;
  void AddGlyphAreas(int index, int first, int length, TTextRange& range) const override;
  // Sub-text i as it is drawn; null when it is not. A new free text.
  virtual std::unique_ptr<TDbText> PlaceText(int index) const = 0;

 protected:
  virtual std::vector<CString*> TextFields() = 0;

  // The frame of the symbol in WCS; lengths in drawing units.
  TADSGePoint3d Along(double length) const;
  TADSGePoint3d Up(double length) const;
  TADSGePoint3d Offset(double along, double up) const { return Along(along) + Up(up); }
  double Paper(double ps) const { return ps * GetPScale(); }

  // A text in the symbol's look; with line breaks a multi-line one in the same place. height ps, 0: that of
  // the symbol; style null: likewise.
  std::unique_ptr<TDbText> NewText(const wchar_t* text, const TADSGePoint3d& location, int alignment,
                                   double height = 0, AcDbObjectId style = AcDbObjectId()) const;
  // A text on a line that runs from a point along the layout axis, length signed. place: 1 at its start, 2 in
  // its middle, 3 at its end. gap du: above the line, negative: below it.
  std::unique_ptr<TDbText> NewTextOnLine(const wchar_t* text, const TADSGePoint3d& from, double length,
                                         int place, double gap, AcDbObjectId style = AcDbObjectId()) const;
  // A text with its middle beside that of a circle, fitted into what the circle leaves there. radius du.
  std::unique_ptr<TDbText> NewTextInCircle(const wchar_t* text, const TADSGePoint3d& centre, double radius,
                                           double along, double up, double height) const;
  double WidthOf(const wchar_t* text, double height = 0, AcDbObjectId style = AcDbObjectId()) const;  // du
  // The same text as a host text in the same place, without its codes; for short labels.
  static std::unique_ptr<AcDbText> AsHostText(const TDbText& text);
  // Hands a text out, on the text layer and in the text colour.
  void TakeText(ZYGiExplodeDrawBase& target, std::unique_ptr<AcDbEntity> text) const;

  static void CopyText(const TDbText& from, TDbText& to);  // every field

  void subSetDefaults(AcDbDatabase& database) override;
  bool subWorldDraw(AcGiWorldDraw* draw) const override;

  AcDbObjectId textStyle_, textLayer_;
  double textHeight_;
  int mask_ = 0;
};
