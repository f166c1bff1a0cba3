// The common half of all symbols with texts.
#include "platform/kernel/entities/symbol/symbol.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/filer.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/geometry/line.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"

// Makes the texts that symbols draw, measure and offer for editing. A derived symbol lists its
// stored strings in TextFields and builds the drawn text for the same index in PlaceText; the
// sub-text methods join the two, so both have to count alike. Texts are built through NewText,
// directly or by the helpers for lines and circles, and TakeText passes them on to the target with
// the symbol's text layer and colour. The free functions keep directions and places in order when
// a symbol is turned, mirrored or stretched.
VEK_ABSTRACT_CLASS_BODY(TDbSymbWithText, TDbEntity)

LayoutTurn::LayoutTurn(double old, const AcGeMatrix3d& m) {
  constexpr double pi = std::numbers::pi;
  const AcGeVector3d u = m * Towards(old);
  double turn = std::remainder(std::atan2(u.y, u.x) - old, 2 * pi);
  // A mirroring may leave the direction pointing backwards; the opposite one is then taken and
  // along says so. Direction 0 mirrored left to right turns by 180 degrees, which becomes rotation
  // 0 with along -1. A plain rotation by 180 degrees stays as it is. The margin keeps rounding
  // from tipping an exact quarter turn.
  if (m.IsMirroring() && std::abs(turn) > pi / 2 + 1e-9) {
    turn = std::remainder(turn + pi, 2 * pi);
    along = -1;
  }
  rotation = old + turn;
}

void TextPlace::Put(const TADSGePoint3d& where, const TADSGePoint3d& usual) {
  // Putting a text back on its usual place clears the flag again.
  moved = where.Distance2d(usual) > VekGeLib::DistanceTolerance;
  point = where;
}

void TextPlace::File(AcDbDwgFiler& filer, const char* name) {
  filer.Field("moved", 70, moved);
  filer.Field(name, 11, point);
}

double ReadingDirection(double angle) {
  constexpr double pi = std::numbers::pi;
  const double turned = std::remainder(angle, 2 * pi);
  // The result lies above -90 and up to 90 degrees: 135 becomes -45, and -90 becomes 90. The small
  // margin makes nearly vertical texts all read upwards, whichever way rounding went.
  return turned > pi / 2 + 1e-6 ? turned - pi : turned <= -pi / 2 + 1e-6 ? turned + pi : turned;
}

TADSGePoint3d StayOnLeader(const TADSGePoint3d& point, const ZYGeLine& before, const ZYGeLine& now) {
  const double tolerance = VekGeLib::DistanceTolerance;
  if (before.GetLength() <= tolerance || now.closestPointTo(point).Distance2d(point) <= tolerance)
    return point;
  // Keeps the share of the length: 4 from the start of a leader of 10 becomes 8 on one of 20. Only
  // the distance from the start counts, so a point beside the old leader lands on the new one.
  const double share = point.Distance2d(before.StartPoint()) / before.GetLength();
  return now.StartPoint() + (now.EndPoint() - now.StartPoint()) * share;
}

TDbSymbWithText::TDbSymbWithText()
    : m_nTextColor(static_cast<uint16_t>(g_nSymbTextColor)),
      textStyle_(VekExport::GetTextStyleId(GetTextStyleName(kTextNote))),
      textHeight_(GetTextHeightByTs(kTextNote)) {}

const wchar_t* TDbSymbWithText::GetDefaultLayer() const {
  return LAY_OTHER_DIM;
}

void TDbSymbWithText::subSetDefaults(AcDbDatabase& database) {
  // The constructor looked the style up by name and may have found none; here the database is
  // known and the style can be set up in it.
  if (textStyle_.isNull()) textStyle_ = InitTextStyle(kTextNote, &database);
}

bool TDbSymbWithText::subWorldDraw(AcGiWorldDraw* draw) const {
  draw->subEntityTraits().aim = Aim::Nothing;
  return TDbEntity::subWorldDraw(draw);
}

void TDbSymbWithText::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbEntity::CopyPropertiesFrom(source, mask);
  const auto* symbol = dynamic_cast<const TDbSymbWithText*>(source);
  if (!symbol) return;
  textStyle_ = symbol->textStyle_;
  textHeight_ = symbol->textHeight_;
  textLayer_ = symbol->textLayer_;
  m_nTextColor = symbol->m_nTextColor;
  mask_ = symbol->mask_;
}

void TDbSymbWithText::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  filer.Field("textStyle", 340, textStyle_);
  filer.Field("textHeight", 140, textHeight_);
  filer.Field("textLayer", 341, textLayer_);
  filer.Field("textColor", 170, m_nTextColor);
  filer.Field("mask", 171, mask_);
}

int TDbSymbWithText::GetSubTextNum() const {
  // The cast is needed because TextFields hands out writable pointers; here they are only counted.
  return static_cast<int>(const_cast<TDbSymbWithText*>(this)->TextFields().size());
}

TSubText* TDbSymbWithText::GetSubText(int index) const {
  if (index < 0 || index >= GetSubTextNum()) return nullptr;
  // A text that is not drawn has no sub-text, though its stored string can still be read and set.
  const std::unique_ptr<TDbText> text = PlaceText(index);
  return text ? text->MakeSubText(index, GetStoredText(index)) : nullptr;
}

double TDbSymbWithText::GetSubTextRotation(int index) const {
  const std::unique_ptr<TDbText> text = PlaceText(index);
  return text ? text->GetSubTextRotation(0) : GetLayoutRotation();
}

CString TDbSymbWithText::GetStoredText(int index) const {
  const auto fields = const_cast<TDbSymbWithText*>(this)->TextFields();
  return index >= 0 && index < static_cast<int>(fields.size()) ? *fields[index] : CString();
}

void TDbSymbWithText::SetSubText(int index, const wchar_t* text) {
  const auto fields = TextFields();
  // Writes through the pointer, so all indices that share the string change with it. An index out
  // of range does nothing.
  if (index >= 0 && index < static_cast<int>(fields.size())) Store(*fields[index], text);
}

bool TDbSymbWithText::IsRepeated(int index) const {
  const auto fields = const_cast<TDbSymbWithText*>(this)->TextFields();
  // Repeated means that an earlier index shows the very same string object, not merely equal
  // wording. Earlier ones that are not drawn do not count. The index has to be a valid one.
  for (int i = 0; i < index; i++)
    if (fields[i] == fields[index] && PlaceText(i)) return true;
  return false;
}

void TDbSymbWithText::AddGlyphAreas(int index, int first, int length, TTextRange& range) const {
  // The text that was built has only itself as sub-text, hence 0 and not the symbol's index.
  if (const auto text = PlaceText(index)) text->AddGlyphAreas(0, first, length, range);
}

TADSGePoint3d TDbSymbWithText::Along(double length) const {
  return {length * std::cos(layoutRotation_), length * std::sin(layoutRotation_)};
}

TADSGePoint3d TDbSymbWithText::Up(double length) const {
  return {-length * std::sin(layoutRotation_), length * std::cos(layoutRotation_)};
}

std::unique_ptr<TDbText> TDbSymbWithText::NewText(const wchar_t* string, const TADSGePoint3d& location,
                                                  int alignment, double height, AcDbObjectId style) const {
  // A line break in the string decides the class, so callers need not know which of the two they
  // get.
  const bool lines = CString(string).FindOneOf(L"\r\n") >= 0;
  auto text = lines ? std::unique_ptr<TDbText>(new TDbMText) : std::make_unique<TDbText>();
  text->SetPScale(GetPScale());
  text->SetRotation(GetLayoutRotation());
  text->SetText(string);
  text->SetLocation(location);
  text->SetAlignment(alignment);
  text->SetHeight(height > 0 ? height : textHeight_, kPaper);
  text->SetStyleId(style.isNull() ? textStyle_ : style);
  text->SetMaskFlag(mask_ != 0);
  if (lines) {
    // Its location is the upper left corner, wherever the box shall stand.
    const TADSGePoint3d size = text->GetExtents(kDrawn);
    // The corner is worked out while the text still has the alignment asked for and after height
    // and style are set, as the size depends on them. The next line then keeps only the column:
    // left, centre or right.
    text->SetLocation(text->Align2Base(location, size) + Up(size.y));
    text->SetAlignment(ZYGiExplodeDrawBase::kLeft + (alignment - 1) % 3);
  }
  return text;
}

std::unique_ptr<TDbText> TDbSymbWithText::NewTextOnLine(const wchar_t* text, const TADSGePoint3d& from,
                                                        double length, int place, double gap,
                                                        AcDbObjectId style) const {
  // Places 1, 2 and 3 are the start, middle and end of the line. For a line running backwards the
  // columns swap, so the text still stays over it: place 1 with length -20 is right-aligned at the
  // start. A negative gap hangs the text below the line.
  const int column = length < 0 ? 3 - place : place - 1;
  const int row = gap < 0 ? ZYGiExplodeDrawBase::kTL : ZYGiExplodeDrawBase::kBL;
  return NewText(text, from + Offset(length * (place - 1) / 2, gap), row + column, 0, style);
}

std::unique_ptr<TDbText> TDbSymbWithText::NewTextInCircle(const wchar_t* string, const TADSGePoint3d& centre,
                                                          double radius, double along, double up,
                                                          double height) const {
  constexpr double filled = 0.92;     // of the chord
  constexpr double narrowest = 0.75;  // a longer text gets smaller too, down to half its height
  for (double lower = height;; lower *= 0.95) {
    auto text = NewText(string, centre + Offset(along, up), ZYGiExplodeDrawBase::kMC, lower);
    const double reach = std::abs(up) + Paper(lower) / 2;
    // The chord is taken at the text edge farthest from the centre, where the circle is narrowest.
    // With radius 5, height 3 and no shift, in equal units, the edge is 1.5 away, the chord 9.54
    // and the room 8.78.
    const double chord = 2 * std::sqrt(std::max(radius * radius - reach * reach, 0.0)) - 2 * std::abs(along);
    const double width = text->GetExtents(kDrawn).x, room = std::max(chord * filled, radius / 4);
    // In that circle a text 10 wide needs only squeezing, as 7.5 fits; one 12 wide needs 9 and is
    // made 5 percent lower first. The loop ends after 14 steps at most, since 0.95 to the 14th is
    // below one half; the squeeze below then does the rest, however narrow.
    if (width * narrowest > room && lower > height / 2) continue;
    if (width > room) text->SetXScale(text->GetXScale() * room / width);
    return text;
  }
}

double TDbSymbWithText::WidthOf(const wchar_t* text, double height, AcDbObjectId style) const {
  return NewText(text, {}, ZYGiExplodeDrawBase::kBL, height, style)->GetExtents(kDrawn).x;
}

void TDbSymbWithText::CopyText(const TDbText& from, TDbText& to) {
  AcDbDeepCloneFiler filer;
  from.dwgOutFields(&filer);
  // Reading starts where the filer stands, so it has to go back to the start after writing. Both
  // texts have to file the same fields.
  filer.seek(0, AcDb::kSeekFromStart);
  to.dwgInFields(&filer);
}

std::unique_ptr<AcDbText> TDbSymbWithText::AsHostText(const TDbText& text) {
  const TADSGePoint3d base = text.Align2Base(text.GetLocation(), text.GetExtents(kDrawn));
  const CString shown = WithoutCodes(text.GetText());
  auto host = std::make_unique<AcDbText>(base, shown, text.GetStyleId(), text.GetHeight(kDrawn),
                                         text.GetSubTextRotation(0));
  host->setAlignmentPoint(base);
  // Host texts know no ratios for western characters: this one gets as wide all the same.
  const double width =
      TextWidth(shown, LookOfStyle(text.GetStyleId(), text.GetHeight(kDrawn), text.GetXScale()));
  // If the host measures 20 where the text is drawn 25 wide, a factor of 0.8 becomes 1. A text
  // without width keeps its own factor, which avoids a division by zero.
  host->setWidthFactor(text.GetXScale() * (width > 0 ? text.GetExtents(kDrawn).x / width : 1));
  return host;
}

void TDbSymbWithText::TakeText(ZYGiExplodeDrawBase& target, std::unique_ptr<AcDbEntity> text) const {
  const AcDbObjectId layer = target.GetLayer();
  if (!textLayer_.isNull()) target.SetLayer(textLayer_);
  target.Piece(std::move(text), m_nTextColor);
  // The caller's layer is put back, so that lines drawn after the text do not end up on the text
  // layer.
  target.SetLayer(layer);
}
