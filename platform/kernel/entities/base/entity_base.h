// What all entities of the package share. ps = millimetres on paper, du = drawing units, du = ps x
// GetPScale().
#pragma once

#include <utility>

#include "platform/host/drawing/entity.h"
#include "platform/kernel/entities/base/sub_text.h"

class TDbXDataMap;
class TEntitySet;

enum LengthUnit { kDrawn, kPaper };  // du, ps

// Of a transformation, in plan: exactly 1 for moves, turns and mirrorings.
double PlanScale(const AcGeMatrix3d& m);

// Takes the pieces that an entity is made of: draws them, or collects them as new entities. The only source
// of drawing, explosion, extents and hit tests. Pieces are never of the entity's own class.
class ZYGiExplodeDrawBase {
 public:
  // Places of a text about its location; 10 to 14 belong to multi-line texts: left, centre, right, justified.
  enum TextAlignment {
    kTL = 1,
    kTC,
    kTR,
    kML,
    kMC,
    kMR,
    kBL,
    kBC,
    kBR,
    kLeft,
    kCentre,
    kRight,
    kBothSides = 14
  };

  virtual ~ZYGiExplodeDrawBase() = default;
  // Takes the piece over.
  virtual void Take(std::unique_ptr<AcDbEntity> piece) = 0;
  // Copies or draws the piece; the caller keeps it.
  virtual void DrawEntity(const AcDbEntity* piece) = 0;
  virtual double UnitChange() const { return 1; }  // by the references round the entity
  // Takes the piece with the layer and colour set below; a colour other than 0 goes before.
  void Piece(std::unique_ptr<AcDbEntity> piece, int colour = 0);

  // Plain pieces with the properties set below.
  void Line(const TADSGePoint3d& from, const TADSGePoint3d& to);
  // Counter-clockwise.
  void Arc(const TADSGePoint3d& centre, double radius, double startAngle, double endAngle);
  void Circle(const TADSGePoint3d& centre, double radius);
  // Polyline with host bulges (tan(angle / 4)); width du.
  void Polyline(const std::vector<AcGePoint3d>& vertices, const std::vector<double>& bulges, bool closed,
                double width = 0);
  void Leader(const TADSGePoint3d& from, const TADSGePoint3d& to);  // from the place that is meant
  // Triangles and quadrilaterals become SOLIDs, others HATCHes.
  void Fill(const std::vector<AcGePoint3d>& outline);

  // du; of lines, arcs and circles that are drawn. Exploded ones are plain.
  void SetWidth(double width) { width_ = width; }
  void SetLayer(AcDbObjectId layer) { layer_ = layer; }  // null: the entity's own
  void SetColor(int colour) { colour_ = colour; }        // 256 ByLayer, 0 the entity's own
  AcDbObjectId GetLayer() const { return layer_; }
  int GetColor() const { return colour_; }

  // Lower-left point to the point that the alignment names, and its offset back, without rotation. size:
  // width, height.
  static TADSGePoint3d Base2Align(int alignment, const TADSGePoint3d& base, const TADSGePoint3d& size);

  // What the pointer finds in the pieces that are drawn as long as this lives.
  class Aiming {
   public:
    Aiming(ZYGiExplodeDrawBase& target, Aim aim) : target_(target), others_(target.aim_) {
      target.aim_ = aim;
    }
    ~Aiming() { target_.aim_ = others_; }

   private:
    ZYGiExplodeDrawBase& target_;
    const Aim others_;
  };

 protected:
  AcDbObjectId layer_;
  int colour_ = 0;
  double width_ = 0;
  Aim aim_ = Aim::Points;
  virtual bool ShowsWidth() const { return false; }
};

class TEntityBase {
 public:
  TEntityBase();  // print scale from the drawing
  virtual ~TEntityBase() = default;
  static TEntityBase* Cast(const AcRxObject* object);  // null for host entities

  // First of all operations: hands every piece to the target.
  virtual Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const = 0;
  virtual const wchar_t* GetDefaultLayer() const { return nullptr; }  // null: none
  virtual int GetDefaultLayerColour() const { return 1; }             // for a layer that must be made
  virtual int IsValid() const { return 1; }                           // 0: callers discard it

  // WCS angle of the UCS x axis; texts stand upright against it.
  void SetLayoutRotation(double angle);
  double GetLayoutRotation() const { return layoutRotation_; }
  double Layout2Wcs(double angle) const { return angle + layoutRotation_; }
  void SetPScale(double scale);
  double GetPScale() const { return printScale_; }

  // Texts. The caller owns what GetSubText and GetSubTextAt return; null = there is none.
  virtual int GetSubTextNum() const { return 0; }
  virtual TSubText* GetSubText(int index) const { return (void)index, nullptr; }
  virtual TSubText* GetSubTextAt(const TADSGePoint3d& point) const;  // null when no text lies there
  // The angle at which the text lies: its box is turned by it about the box's centre.
  virtual double GetSubTextRotation(int index) const { return (void)index, layoutRotation_; }
  virtual void SetSubText(int index, const wchar_t* text) { (void)index, (void)text; }
  // The stored string behind a sub-text, codes included, and its glyph areas; search and replace stand on
  // these two.
  virtual CString GetStoredText(int index) const;
  // For each of its characters the place where its code begins, as CodesOf tells it.
  virtual std::vector<int> GetTextCodes(int index) const;
  virtual TTextPosition FindSubText(const wchar_t* find, TTextPosition& start, TTextRange* range) const;
  virtual TTextPosition ReplaceSubText(const TTextPosition& hit, const wchar_t* text, TTextRange* range);
  // The sub-text of a hit, for entities that count hits in another way.
  virtual int TextOfHit(const TTextPosition& hit) const { return hit.subText; }
  // True: the same stored text stands behind an earlier sub-text, where it is found and changed.
  virtual bool IsRepeated(int index) const { return (void)index, false; }
  // True: a number of the drawing, not of the writer; a part of it is no hit.
  virtual bool IsMeasured(int index) const { return (void)index, false; }
  // Appends the areas of characters of a stored text, one for each line, WCS.
  virtual void AddGlyphAreas(int index, int first, int length, TTextRange& range) const;
  using TextConverter = int (*)(const wchar_t* source, TWCString& out, void* context);
  virtual void ApplyTextConverter(TextConverter convert, void* context);

  // The same object as the entity that it is.
  AcDbEntity* AsEntity();
  const AcDbEntity* AsEntity() const;

  Acad::ErrorStatus Explode(AcArray<void*>& pieces) const;          // new free entities, owned by the caller
  int GetExtents2d(TADSGePoint3d& low, TADSGePoint3d& high) const;  // free objects too; RTNORM
  TADSGePoint3d GetGripPoint(int index) const;
  // Layer, colour, line type, styles, text sizes, layout rotation, print scale; never geometry, texts,
  // distances.
  virtual void CopyPropertiesFrom(const TEntityBase* source, int mask = 0x1ffff);
  // Onto the default layer when g_bTextDefaultLayer is on, unless a layer other than 0 was set. close 0:
  // stays open for writing and the caller closes it; 1: closed. A resident entity stays where it is.
  TEntitySet AddToMSpace(int close = 0);
  TEntitySet AddToCSpace(int close = 0);

 protected:
  // What is drawn follows the drawing that the entity was made in, also where another one shows it.
  double Millimetres(double length) const;             // of the building, in its drawing units
  AcDbObjectId TextStyleOr(AcDbObjectId style) const;  // the given one, else the plain one: never the current
  void FileBaseFields(AcDbDwgFiler& filer);            // layout rotation and print scale
  // Lengths are kept in ps: what a setter was given, as kept; what is kept, as a getter gives it.
  double ToPaper(double value, LengthUnit unit) const { return unit == kPaper ? value : value / printScale_; }
  double FromPaper(double value, LengthUnit unit) const {
    return unit == kPaper ? value : value * printScale_;
  }
  void GrowWithLook(const AcGeMatrix3d& m);  // the share of ScaleLook
  // What is measured on the drawing, as a getter gives it.
  double FromDrawn(double value, LengthUnit unit) const {
    return unit == kDrawn ? value : value / printScale_;
  }
  // The share of transformBy: a turn turns the layout too; mirrored texts stay as upright as they were.
  void TurnLayout(const AcGeMatrix3d& m);
  double layoutRotation_ = 0;
  double printScale_ = 1;

 private:
  double millimetre_ = 0;  // of the building, in drawing units; 0: as its drawing has it
};

// An AcDbEntity that draws by ExplodeOrDraw.
class TDbEntity : public AcDbEntity, public TEntityBase {
 public:
  VEK_CLASS(TDbEntity)
  static AcDbObjectId InitLayer(const wchar_t* name, int colour);
  virtual const TDbXDataMap* GetSpecialtyData() const { return nullptr; }  // null: it has none
  void FileFields(AcDbDwgFiler& filer) override;
  void ScaleLook(const AcGeMatrix3d& m) override {
    AcDbEntity::ScaleLook(m);
    GrowWithLook(m);
  }

 protected:
  // The body of a setter.
  template <class Field, class Value>
  void Store(Field& field, const Value& value) {
    assertWriteEnabled();
    field = value;
  }
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;
};

// The same for entities that are curves.
class TDbCurveEntity : public AcDbCurve, public TEntityBase {
 public:
  VEK_CLASS(TDbCurveEntity)
  static AcDbObjectId InitLayer(const wchar_t* name, int colour);
  void FileFields(AcDbDwgFiler& filer) override;
  void ScaleLook(const AcGeMatrix3d& m) override {
    AcDbEntity::ScaleLook(m);
    GrowWithLook(m);
  }

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;
};

// One edit callback per class: `VEK_EDIT_METHOD` among the public members of a class.
#define VEK_EDIT_METHOD                                \
  static EditMethod SetEditMethod(EditMethod method) { \
    return std::exchange(EditMethodSlot(), method);    \
  }                                                    \
  EditMethod GetEditMethod() const override {          \
    return EditMethodSlot();                           \
  }                                                    \
  static EditMethod& EditMethodSlot();
// ... and in its source file.
#define VEK_EDIT_METHOD_BODY(Class)                 \
  AcDbEntity::EditMethod& Class::EditMethodSlot() { \
    static EditMethod method = nullptr;             \
    return method;                                  \
  }

// Collects new free entities; the caller frees or adds them.
class ZYGiExplodeDraw : public ZYGiExplodeDrawBase {
 public:
  explicit ZYGiExplodeDraw(AcArray<void*>& pieces) : pieces_(pieces) {}
  void Take(std::unique_ptr<AcDbEntity> piece) override;
  void DrawEntity(const AcDbEntity* piece) override;

 private:
  AcArray<void*>& pieces_;
};

// Draws into a world draw: previews and the entities themselves.
class ZYGiWorldViewportDraw : public ZYGiExplodeDrawBase {
 public:
  explicit ZYGiWorldViewportDraw(AcGiWorldDraw* draw);
  void Take(std::unique_ptr<AcDbEntity> piece) override;
  void DrawEntity(const AcDbEntity* piece) override;
  double UnitChange() const override { return draw_->geometry().UnitChange(); }

 private:
  bool ShowsWidth() const override { return true; }
  AcGiWorldDraw* draw_;
};
