// Rooms.
#include "platform/kernel/entities/building/space.h"

#include "platform/host/drawing/filer.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/text/text_search.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/rounded_text.h"

// Shows a room as two texts, its name and its area, placed around one point. That point is the
// middle of the outline's extents plus the offset moved_, which the grip changes and a transform
// works out anew. The texts are built afresh for drawing and for text editing, so they follow the
// outline, name and rotation without being stored.
VEK_CLASS_BODY(TDbSpace, TDbEntity, L"VEK_SPACE")

AcGePoint3d TDbSpace::Middle() const {
  TADSGePoint3d low, high;
  outline_.GetExtend(low, high);
  // For an outline from (0, 0) to (4000, 3000) and an offset of (100, 0) this gives (2100, 1500).
  return AcGePoint3d((low + high) / 2) + moved_;
}

std::unique_ptr<TDbText> TDbSpace::Text(const CString& string, double height, double down) const {
  auto text = std::make_unique<TDbText>();
  text->CopyPropertiesFrom(this);
  text->SetPScale(GetPScale());
  text->SetStyleId(TextStyleOr({}));
  text->SetRotation(GetLayoutRotation());
  text->SetLayoutRotation(0);
  text->SetHeight(height, kPaper);
  text->SetText(string);
  text->SetAlignment(ZYGiExplodeDrawBase::kMC);
  const double angle = GetLayoutRotation();
  // The vector points down as the turned text sees it: (0, -1) at angle 0, (1, 0) at 90 degrees. A
  // distance of 6 at a scale of 100 becomes 600 units.
  text->SetLocation(Middle() + AcGeVector3d(std::sin(angle), -std::cos(angle), 0) * (down * GetPScale()));
  text->SetMaskFlag(static_cast<unsigned char>(mask_));
  return text;
}

Acad::ErrorStatus TDbSpace::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  if (!IsValid()) return Acad::eOk;
  const double metre = Millimetres(1000) / target.UnitChange();
  // A clockwise outline has a negative area, hence the absolute value. If a metre is 1000 units,
  // 12000000 square units give 12.
  const CString area = RoundedText(std::abs(outline_.PathArea()) / (metre * metre), 2) + L"m^U2^U";
  if (!name_.IsEmpty()) target.DrawEntity(Name().get());
  target.DrawEntity(Text(area, 3.5, 6).get());
  return Acad::eOk;
}

void TDbSpace::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePath(filer, "outline", outline_);
  filer.Field("name", 1, name_);
  filer.Field("mask", 70, mask_);
  // The offset passes through a point for the filer and is taken back afterwards, which matters
  // when reading and changes nothing when writing.
  AcGePoint3d moved = AcGePoint3d() + moved_;
  filer.Field("moved", 10, moved);
  moved_ = moved.asVector();
}

TSubText* TDbSpace::GetSubText(int index) const {
  return index == 0 ? Name()->MakeSubText(0, name_) : nullptr;
}
void TDbSpace::SetSubText(int index, const wchar_t* text) {
  if (index == 0) SetName(text);
}
void TDbSpace::AddGlyphAreas(int index, int first, int length, TTextRange& range) const {
  if (index == 0) Name()->AddGlyphAreas(0, first, length, range);
}

Acad::ErrorStatus TDbSpace::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // The old position of the texts must be transformed before the outline changes, because Middle
  // depends on it.
  const AcGePoint3d middle = m * Middle();
  outline_.TransformBy(m);
  // Cleared first, so that Middle below gives the bare middle of the new outline. That differs
  // from the transformed old middle when a turn changes the extents, and the new offset makes up
  // for it.
  moved_ = AcGeVector3d();
  moved_ = middle - Middle();
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSpace::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(Middle());
  return Acad::eOk;
}

Acad::ErrorStatus TDbSpace::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  // There is one grip, index 0, and it moves both texts while the outline stays.
  if (!indices.contains(0)) return Acad::eOk;
  assertWriteEnabled();
  moved_ = moved_ + offset;
  return Acad::eOk;
}
