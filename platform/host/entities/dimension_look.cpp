// The look that a dimension has from elsewhere: its file, and settings of its own.
#include "platform/host/entities/dimension_look.h"

#include <algorithm>
#include <boost/functional/hash.hpp>
#include <numbers>
#include <utility>

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/text/paragraph_layout.h"

using std::numbers::pi;

namespace {

// Gives a style the settings that stand in XData: pairs of group and value.
class OwnSettings : public AcDbDwgFiler {
 public:
  OwnSettings(const AcDbEntity& entity, const AcDbDimStyleTableRecord& style)
      : data_(entity.xData(L"ACAD"), acutRelRb),
        drawing_(entity.database() ? entity.database() : style.database()) {
    const resbuf* item = data_.get();
    // Expects 1000 DSTYLE, 1002 {, then pairs such as 1070 40, 1040 2.0, and 1002 } at the end.
    // Without the mark first_ stays null and no setting is found.
    while (item && !(item->restype == 1000 && CString(item->resval.rstring) == L"DSTYLE"))
      item = item->rbnext;
    if (item && item->rbnext) first_ = item->rbnext->rbnext;  // behind the brace
  }
  bool IsEmpty() const {
    return !Find([](int) { return true; });
  }
  // To FileFields of the style this is a file being read: fields with a pair take its value, the
  // others stay as they were.
  bool IsReading() const override { return true; }

 protected:
  void Real(const char*, int group, double& value) override {
    if (const auto* const own = Find(group, 1040)) value = own->resval.rreal;
  }
  void Integer(const char*, int group, long long& value) override {
    if (const auto* const own = Find(group, 1070)) value = own->resval.rint;
  }
  void Text(const char*, int group, CString& value) override {
    if (const auto* const own = Find(group, 1000)) value = own->resval.rstring;
  }
  void Point(const char*, int, AcGePoint3d&) override {}
  void Reference(const char*, int group, AcDbObjectId& value) override {
    const auto* const own = Find(group, 1005);
    // References stand as hexadecimal handles, which mean something just within a drawing; without
    // one the field stays.
    if (own && drawing_) value = {drawing_->Number(), std::wcstoull(own->resval.rstring, nullptr, 16)};
  }

 private:
  template <class IsWanted>
  const resbuf* Find(IsWanted isWanted) const {
    // Steps from pair to pair and stops at the closing brace, whose type is not 1070.
    for (const resbuf* item = first_; item && item->rbnext && item->restype == 1070;
         item = item->rbnext->rbnext)
      if (isWanted(item->resval.rint)) return item->rbnext;
    return nullptr;
  }
  const resbuf* Find(int group, int type) const {
    const auto* const value = Find([group](int given) { return given == group; });
    // A value of another type than the field wants counts as not given, since reading it would
    // take the wrong member of the union.
    return value && value->restype == type ? value : nullptr;
  }

  const std::unique_ptr<resbuf, decltype(&acutRelRb)> data_;
  const AcDbDatabase* const drawing_;
  const resbuf* first_ = nullptr;
};

// Many fields as one number.
class Summary : public AcDbDwgFiler {
 public:
  size_t value = 0;
  // Makes FileFields hand its fields over without changing them, on which the const_casts in
  // LookSource rely.
  bool IsReading() const override { return false; }

 protected:
  void Real(const char*, int, double& field) override { Add(field); }
  void Integer(const char*, int, long long& field) override { Add(field); }
  void Text(const char*, int, CString& field) override { Add(field.Std()); }
  void Point(const char*, int, AcGePoint3d& field) override { Add(field.x), Add(field.y), Add(field.z); }
  void Reference(const char*, int, AcDbObjectId& field) override { Add(field.Value()); }

 private:
  template <class Field>
  void Add(const Field& field) {
    // The order counts as well, so two fields that exchange their values give another number.
    boost::hash_combine(value, field);
  }
};

// Older files show the text of a dimension as a single line.
std::unique_ptr<AcDbMText> AsParagraph(const AcDbText& line) {
  auto text = std::make_unique<AcDbMText>();
  text->setPropertiesFrom(&line);
  text->setContents(ParagraphCodes(line.textString()));
  text->setTextStyle(line.textStyle());
  text->setTextHeight(line.height());
  text->setRotation(line.rotation());
  text->setAttachment(5);
  const AcGeVector3d along(std::cos(line.rotation()), std::sin(line.rotation()));
  // From the start of the baseline to the centre that attachment 5 asks for: at (10, 5), unturned,
  // 8 wide and 2.5 high, the centre is (14, 6.25).
  text->setLocation(line.position() + along * (line.Width() / 2) + along.perpVector() * (line.height() / 2));
  return text;
}

}  // namespace

std::unique_ptr<AcDbDimStyleTableRecord> WithOwnSettings(const AcDbEntity& entity,
                                                         const AcDbDimStyleTableRecord& style) {
  OwnSettings settings(entity, style);
  if (settings.IsEmpty()) return nullptr;
  std::unique_ptr<AcDbDimStyleTableRecord> own(AcDbDimStyleTableRecord::cast(style.clone()));
  // Reads the pairs into the copy, so the style itself stays as it is for its other users.
  own->FileFields(settings);
  return own;
}

const AcDbMText* TextAmong(const std::vector<std::unique_ptr<AcDbEntity>>& pieces) {
  for (const auto& piece : pieces)
    if (const auto* const text = AcDbMText::cast(piece.get())) return text;
  return nullptr;
}

bool IsReadable(double rotation) {
  // Takes angles from 0 to 2 pi. The tolerance puts 90 degrees on the readable side and 270 on the
  // other, even when rounding has shifted them a little.
  return rotation <= pi / 2 + 1e-6 || rotation > pi * 3 / 2 + 1e-6;
}

bool LeavesReadable(const AcGeMatrix3d& m, const AcDbMText* text) {
  double factor = 1;
  if (!KeepsCircles(m, AcGeVector3d::kZAxis, factor) || std::fabs(factor - 1) > 1e-9 || m.IsMirroring())
    return false;
  // A dimension without a text is judged by the turn alone, as if its text had been horizontal.
  const auto along = text ? m * text->direction() : AcGeVector3d::kXAxis;
  return IsReadable(AcGeVector2d(along.x, along.y).angle());
}

// Gives a list of own settings one more; brace: the item before the first.
static void SetOwn(resbuf* brace, int group, double value) {
  for (resbuf* item = brace->rbnext; item->restype == 1070; item = item->rbnext->rbnext)
    if (item->resval.rint == group) {
      item->rbnext->resval.rreal = value;
      return;
    }
  resbuf* const setting = acutBuildList(1070, group, 1040, value, 0);
  // Puts the new pair directly behind the brace and hangs the former first item behind it.
  setting->rbnext->rbnext = std::exchange(brace->rbnext, setting);
}

void AcDbDimension::ScaleLook(const AcGeMatrix3d& m) {
  AcDbEntity::ScaleLook(m);
  double factor = 1;
  // Nothing to do at a factor of 1; a transformation that distorts circles has no single factor to
  // put into the settings.
  if (!KeepsCircles(m, AcGeVector3d::kZAxis, factor) || std::fabs(factor - 1) < 1e-9) return;
  const auto& style = Settings();
  numberHeight_ *= factor;
  resbuf* const known = xData(L"ACAD");
  // The list has an owner from here on, whether it came from the entity or begins anew with the
  // name of the application.
  const std::unique_ptr<resbuf, decltype(&acutRelRb)> data(known ? known : acutBuildList(1001, L"ACAD", 0),
                                                           acutRelRb);
  resbuf* last = data.get();
  while (last->rbnext && !(last->restype == 1000 && CString(last->resval.rstring) == L"DSTYLE"))
    last = last->rbnext;
  // Afterwards last is the DSTYLE mark and the item behind it the opening brace, just as when the
  // loop found them.
  if (!last->rbnext) last = last->rbnext = acutBuildList(1000, L"DSTYLE", 1002, L"{", 1002, L"}", 0);
  SetOwn(last->rbnext, 40, style.Scale() * factor);
  // The inverse factor keeps the number: enlarged by 2, a length of 100 becomes 200 and is shown
  // with 0.5 as 100, while group 40 doubles arrows and text. A DIMLFAC of 0 counts as 1.
  SetOwn(last->rbnext, 144, (style.dimlfac() == 0 ? 1 : style.dimlfac()) / factor);
  setXData(data.get());
  // A copy has brought the look that its file shows; the transformation left that behind.
  const auto turn = m * AcGeMatrix3d::scaling(1 / factor);
  // The scale was divided out above, because LeavesReadable turns down any factor but 1.
  if (keptLook_.empty() || !LeavesReadable(turn, TextAmong(keptLook_))) return;
  for (const auto& piece : keptLook_) {
    piece->transformBy(m);
    piece->ScaleLook(m);
  }
  // Fields and pieces fit together again; with the old number KeepsLook would refuse the look just
  // transformed.
  keptFor_ = LookSource();
}

// All that decides on the look: the dimension, with the layer and colour that pieces may repeat, and its
// style.
size_t AcDbDimension::LookSource() const {
  Summary summary;
  // FileFields serves both directions and so cannot be const.
  const_cast<AcDbDimension*>(this)->FileFields(summary);  // it only looks
  if (const auto* const style = AcDbDimStyleTableRecord::cast(LiveObject(style_)))
    const_cast<AcDbDimStyleTableRecord*>(style)->FileFields(summary);
  return summary.value;
}

void AcDbDimension::KeepLook(std::vector<std::unique_ptr<AcDbEntity>> pieces) {
  assertWriteEnabled();
  keptLook_ = std::move(pieces);
  const auto line = std::find_if(keptLook_.begin(), keptLook_.end(),
                                 [](const auto& piece) { return AcDbText::cast(piece.get()) != nullptr; });
  // Later code looks for the number as an AcDbMText, so a single line is converted when the look
  // has none.
  if (line != keptLook_.end() && !TextAmong(keptLook_)) *line = AsParagraph(*AcDbText::cast(line->get()));
  // Renewed goes by this height even after the kept look itself no longer matches.
  if (const auto* const text = TextAmong(keptLook_)) numberHeight_ = text->textHeight();
  keptFor_ = LookSource();
}

void AcDbDimension::FileBeside(AcDbDwgFiler& filer) {
  std::vector<std::unique_ptr<AcDbEntity>> none;
  // An outdated look is written as an empty list; when reading, the pieces go straight into the
  // field.
  auto& pieces = filer.IsReading() || KeepsLook() ? keptLook_ : none;
  filer.ListField("look", 0, pieces, [&](std::unique_ptr<AcDbEntity>& piece) {
    CString kind = piece ? piece->isA()->name() : L"";
    filer.Field("kind", 0, kind);
    auto* const known = filer.IsReading() ? FindClass(kind) : nullptr;
    // A class that is not known here leaves the place empty, and the null is erased after the
    // list.
    if (known) piece.reset(AcDbEntity::cast(known->create()));
    if (piece) piece->FilePart(filer);
  });
  filer.Field("numberHeight", 0, numberHeight_);
  if (!filer.IsReading()) return;
  std::erase(keptLook_, nullptr);
  // The number is not filed but taken again from the fields, which must therefore have been read
  // before.
  keptFor_ = LookSource();
}
