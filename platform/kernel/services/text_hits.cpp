// Finds the text of an entity that the user means by a point.
#include "platform/kernel/services/text_hits.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "platform/host/entities/attributes.h"
#include "platform/host/text/text_shape.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/entities/text/text_search.h"

namespace {

using SubText = std::unique_ptr<TSubText>;

// All parts that show something.
std::vector<SubText> PartsOf(const TEntityBase& entity) {
  // Asks for the parts by index and keeps their order, so the index PartMeant picks refers to this
  // filtered list and not to the entity's own numbering.
  std::vector<SubText> parts;
  for (int i = 0; i < entity.GetSubTextNum(); i++) {
    // Owned from the first moment, so a part that is left out because its text is empty is deleted
    // at the end of its turn.
    SubText part(entity.GetSubText(i));
    if (part && !part->GetText().IsEmpty()) parts.push_back(std::move(part));
  }
  return parts;
}

// Clamping the point into the part's box gives the box's closest point. For a box from 0,0 to 10,5
// the point 13,9 becomes 10,5 and the distance is 5. A point inside stays as it is, at distance 0.
double DistanceTo(const TSubText& part, const TADSGePoint3d& point) {
  TADSGePoint3d low, high;
  part.GetExtent2d(low, high);
  return point.Distance2d({std::clamp(point.x, low.x, high.x), std::clamp(point.y, low.y, high.y)});
}

// An entity without extents counts as left by the point, so PartMeant still looks for the nearest
// part. A point on the edge is inside.
bool IsOutside(const TEntityBase& entity, const TADSGePoint3d& point) {
  TADSGePoint3d low, high;
  if (entity.GetExtents2d(low, high) != RTNORM) return true;
  return point.x < low.x || point.y < low.y || point.x > high.x || point.y > high.y;
}

// Goes from the surest answer to the loosest: the part under the point, then the only part, then,
// beside the entity alone, the whole paragraph or the nearest part.
SubText PartMeant(const TEntityBase& entity, const TADSGePoint3d& point) {
  if (SubText under{entity.GetSubTextAt(point)}) return under;
  std::vector<SubText> parts = PartsOf(entity);
  if (parts.size() == 1) return std::move(parts[0]);
  // Inside the entity's box but on no text means another piece of the entity, hence null. The
  // check for an empty list also protects parts[0], which the search below starts from.
  if (parts.empty() || !IsOutside(entity, point)) return nullptr;
  // Beside a paragraph no single line is meant, so its complete text goes into one new sub-text.
  if (const auto* lines = dynamic_cast<const TDbMText*>(&entity))
    return SubText(lines->MakeSubText(0, lines->GetText()));
  size_t nearest = 0;
  // Only a smaller distance replaces the choice, so of equally near parts the first one stays.
  for (size_t i = 1; i < parts.size(); i++)
    if (DistanceTo(*parts[i], point) < DistanceTo(*parts[nearest], point)) nearest = i;
  return std::move(parts[nearest]);
}

SubText PartMeant(const AcDbText& text, const TADSGePoint3d& point) {
  // A host text takes the shape of the kernel's own text, so the method above decides for both by
  // the same rules. The converted text lives only for this call.
  TDbText converted;
  converted.ConvertFrom(&text);
  return PartMeant(converted, point);
}

// The line under the point, as it was written; beside all of them the whole text.
SubText PartMeant(const AcDbMText& text, const TADSGePoint3d& point) {
  const CString all = StringOf(text), line = text.LineAt(point, all);
  AcDbExtents extents;
  text.getGeomExtents(extents);
  // The box is that of the whole paragraph, even when the text is just one line of it.
  return std::make_unique<TSubText>(0, line.IsEmpty() ? all : line, extents.minPoint(), extents.maxPoint());
}

}  // namespace

// Own entities are tried before host texts, and an object of none of the three kinds gives null.
// release() hands the part over to the caller.
TSubText* HitTestOnText(const TEntitySet& entity, const TADSGePoint3d& point) {
  const AcDbObject* object = LiveObject(entity.Id());
  if (const TEntityBase* own = TEntityBase::Cast(object)) return PartMeant(*own, point).release();
  if (const auto* text = AcDbText::cast(object)) return PartMeant(*text, point).release();
  if (const auto* text = AcDbMText::cast(object)) return PartMeant(*text, point).release();
  return nullptr;
}

// The first entity with an answer wins, in the order of the set. An entity with a single text
// answers for distant points too, so it can hide a later one that lies right under the point.
TSubText* HitTestOnText(const TPickEntSet& entities, const TADSGePoint3d& point) {
  for (int i = 0; i < entities.Length(); i++)
    if (TSubText* part = HitTestOnText(entities[i], point)) return part;
  return nullptr;
}

bool IsOnText(const AcDbEntity& entity, const TADSGePoint3d& point) {
  // A paragraph is judged by its lines and not by its box: a point that LineAt finds no line for
  // is not on the text.
  if (const auto* paragraph = AcDbMText::cast(&entity))
    return !paragraph->LineAt(point, paragraph->text()).IsEmpty();
  // An attribute that holds a paragraph is judged as that paragraph, by a second call of this
  // method. One without it goes on to the test for single lines.
  const auto* attribute = AttributeText::cast(&entity);
  if (attribute && attribute->Paragraph()) return IsOnText(*attribute->Paragraph(), point);
  TDbText converted;
  const auto* text = TDbText::cast(&entity);
  if (!text && !converted.ConvertFrom(AcDbText::cast(&entity))) return false;
  const TDbText& shown = text ? *text : converted;
  const TextBox box = shown.GetLocalBox();
  // The point is brought into the text's own axes, where the box is upright, so four comparisons
  // are enough for a turned text as well. The edges belong to the text.
  const TADSGePoint3d at = shown.ToLocal(point);
  return at.x >= box.left && at.x <= box.right && at.y >= box.bottom && at.y <= box.top;
}

static std::optional<TTextPosition> SignUnder(const AcDbText& text, const TADSGePoint3d& point,
                                              TTextRange& area) {
  // The offset from the text's position is turned back by its rotation: x then runs along the line
  // and y up from it. With a rotation of 90 degrees, a point 100 above the position gets x = 100
  // and y = 0. Mirroring flips the sign of its axis.
  const AcGeVector3d from = AcGePoint3d(point) - text.position();
  const double cosine = std::cos(text.rotation()), sine = std::sin(text.rotation());
  const double x = (from.x * cosine + from.y * sine) * (text.isMirroredInX() ? -1 : 1);
  const double y = (from.y * cosine - from.x * sine) * (text.isMirroredInY() ? -1 : 1);
  if (y < 0 || y > text.height()) return std::nullopt;
  const TextLook look = LookOfStyle(text.textStyle(), text.height(), text.widthFactor(), text.oblique());
  for (const TextSign& sign : PlaceSigns(text.textString(), look))
    if (x >= sign.x && x <= sign.x + sign.width) {
      // The area is added to only once a sign is found. On an edge shared by two signs the earlier
      // one is taken.
      AddGlyphArea(text, sign.first, sign.length, area);
      return TTextPosition(sign.first, 0, sign.length);
    }
  return std::nullopt;
}

std::optional<TTextPosition> SignUnder(const AcDbEntity& entity, const TADSGePoint3d& point,
                                       TTextRange& area) {
  if (const auto* const text = AcDbText::cast(&entity)) return SignUnder(*text, point, area);
  const TEntityBase* const own = TEntityBase::Cast(&entity);
  if (!own) return std::nullopt;
  for (int part = 0; part < own->GetSubTextNum(); part++) {
    const CString stored = own->GetStoredText(part);
    const std::vector<int> codes = own->GetTextCodes(part);
    // Steps from sign to sign, not from character to character. codes holds, for a character
    // within a code, the index where that code starts, and a negative number for others. In
    // "a%%134b" the code starts at 1, its five characters all hold 1, and the next step begins at
    // 6.
    for (int first = 0, length = 0; first < stored.GetLength(); first += length) {
      length = 1;
      if (codes[first] >= 0)  // a code is one sign, or none
        while (first + length < stored.GetLength() && codes[first + length] == first) length++;
      // Emptied before each sign, so on success it holds the outlines of the found sign alone.
      // Without a result its content means nothing.
      area.Free();
      own->AddGlyphAreas(part, first, length, area);
      for (const ZYGePoly2D& line : area)
        if (line.Has(point)) return TTextPosition(first, part, length);
    }
  }
  return std::nullopt;
}
