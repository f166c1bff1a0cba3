// ATTDEF and ATTRIB.
#include "platform/host/entities/attributes.h"

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/text/paragraph_layout.h"

// Gives ATTDEF and ATTRIB a text that is either a single line or a paragraph held in paragraph_.
// The fields inherited from AcDbText are filled in both cases, and the setters pass a new value to
// the paragraph as well, so the two must be changed together. FileAttribute files what both
// classes share. An attribute gets its values from a transformed copy of its definition in
// setAttributeFromBlock.
VEK_ABSTRACT_CLASS_BODY(AttributeText, AcDbText)
VEK_CLASS_BODY(AcDbAttributeDefinition, AttributeText, L"ATTDEF")
VEK_CLASS_BODY(AcDbAttribute, AttributeText, L"ATTRIB")

AcDbAttributeDefinition::AcDbAttributeDefinition(const AcGePoint3d& position, const wchar_t* value,
                                                 const wchar_t* tag, const wchar_t* prompt,
                                                 AcDbObjectId style)
    : AttributeText(position, value, style), prompt_(prompt) {
  tag_ = tag;
}

AcDbAttribute::AcDbAttribute(const AcGePoint3d& position, const wchar_t* value, const wchar_t* tag,
                             AcDbObjectId style)
    : AttributeText(position, value, style) {
  tag_ = tag;
}

Acad::ErrorStatus AttributeText::setTag(const wchar_t* tag) {
  assertWriteEnabled();
  tag_ = tag;
  return Acad::eOk;
}
Acad::ErrorStatus AttributeText::setInvisible(bool invisible) {
  assertWriteEnabled();
  // Invisibility is the lowest bit; the other flags stay as they are.
  flags_ = (flags_ & ~1) | invisible;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbAttributeDefinition::setPrompt(const wchar_t* prompt) {
  assertWriteEnabled();
  prompt_ = prompt;
  return Acad::eOk;
}

Acad::ErrorStatus AttributeText::setTextString(const wchar_t* text) {
  // The paragraph reads formatting codes, so the plain text is converted for it, while the base
  // keeps the text as given.
  if (paragraph_) paragraph_->setContents(ParagraphCodes(text));
  return AcDbText::setTextString(text);
}
Acad::ErrorStatus AttributeText::setPosition(const AcGePoint3d& position) {
  // The paragraph is placed one text height above the start of the single line: for position 0,0
  // and height 2.5, upright, that is 0,2.5. TakeParagraph does the reverse.
  if (paragraph_) paragraph_->setLocation(position + Up() * height_);
  return AcDbText::setPosition(position);
}
Acad::ErrorStatus AttributeText::setAlignmentPoint(const AcGePoint3d& point) {
  if (paragraph_) paragraph_->setLocation(point);
  return AcDbText::setAlignmentPoint(point);
}
Acad::ErrorStatus AttributeText::setRotation(double rotation) {
  if (paragraph_) paragraph_->setRotation(rotation);
  return AcDbText::setRotation(rotation);
}
Acad::ErrorStatus AttributeText::setHeight(double height) {
  if (paragraph_) paragraph_->setTextHeight(height);
  return AcDbText::setHeight(height);
}
Acad::ErrorStatus AttributeText::setTextStyle(AcDbObjectId style) {
  if (paragraph_) paragraph_->setTextStyle(style);
  return AcDbText::setTextStyle(style);
}

// The caller owns the copy. It takes the attribute's own entity properties, and the result is null
// for a single line.
AcDbMText* AttributeText::CopyParagraph() const {
  if (!paragraph_) return nullptr;
  auto* const copy = AcDbMText::cast(paragraph_->clone());
  copy->setPropertiesFrom(this);
  return copy;
}

// Works on a clone, so the argument stays with the caller. Null turns the attribute into a single
// line and leaves its text and placement alone.
Acad::ErrorStatus AttributeText::TakeParagraph(const AcDbMText* paragraph) {
  assertWriteEnabled();
  if (!paragraph) {
    paragraph_.reset();
    return Acad::eOk;
  }
  paragraph_.reset(AcDbMText::cast(paragraph->clone()));
  text_ = paragraph_->text();
  style_ = paragraph_->textStyle();
  // A paragraph without a height of its own leaves the attribute's height in force.
  if (paragraph_->textHeight() > 0) height_ = paragraph_->textHeight();
  rotation_ = paragraph_->rotation();
  alignment_ = paragraph_->location();
  // Needs the height taken over above: a location of 0,10 with height 2.5, upright, gives 0,7.5.
  position_ = alignment_ - Up() * height_;
  return Acad::eOk;
}

void AttributeText::subComplete() {
  if (!paragraph_) AcDbText::subComplete();
}

void AttributeText::subSetDefaults(AcDbDatabase& database) {
  AcDbText::subSetDefaults(database);
  if (paragraph_) paragraph_->setDatabaseDefaults(&database);
}

bool AttributeText::subWorldDraw(AcGiWorldDraw* draw) const {
  // True without drawing anything: an invisible attribute counts as done.
  if (isInvisible()) return true;
  return paragraph_ ? paragraph_->worldDraw(draw) : AcDbText::subWorldDraw(draw);
}

// Builds a separate text with the look of the definition but the tag in place of the value. It
// does not ask for isInvisible, so the tag of an invisible definition is shown too.
std::unique_ptr<AcDbText> AcDbAttributeDefinition::TagAsText() const {
  auto shown = std::make_unique<AcDbText>(position_, tag_, style_, height_, rotation_);
  shown->setPropertiesFrom(this);
  shown->setWidthFactor(widthFactor_), shown->setOblique(oblique_), shown->setNormal(normal_);
  shown->mirrorInX(mirroredX_), shown->mirrorInY(mirroredY_);
  // With a paragraph, alignment_ is the paragraph's location and not that of a line, so the tag is
  // placed by position_ alone.
  if (!paragraph_) {
    shown->setHorizontalMode(horizontal_), shown->setVerticalMode(vertical_);
    shown->setAlignmentPoint(alignment_);
    shown->adjustAlignment();
  }
  return shown;
}

bool AcDbAttributeDefinition::subWorldDraw(AcGiWorldDraw* draw) const {
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(ownerId()));
  // Inside an ordinary block the value is drawn. On a layout, or without a block as owner, the
  // definition shows its tag.
  return block && !block->isLayout() ? AttributeText::subWorldDraw(draw) : TagAsText()->worldDraw(draw);
}

Acad::ErrorStatus AttributeText::subTransformBy(const AcGeMatrix3d& m) {
  if (paragraph_)
    if (const auto status = paragraph_->transformBy(m); status != Acad::eOk) return status;
  return AcDbText::subTransformBy(m);
}

Acad::ErrorStatus AttributeText::subMoveGripPointsAt(const AcArray<int>& indices,
                                                     const AcGeVector3d& offset) {
  // Whichever grips are dragged, the paragraph and the line move as a whole, and just once for
  // several indices.
  if (paragraph_ && !indices.isEmpty()) return subTransformBy(AcGeMatrix3d::translation(offset));
  return AcDbText::subMoveGripPointsAt(indices, offset);
}

// Shared by both classes: a definition passes its prompt and type 4, an attribute no prompt and
// type 2. When reading, any type other than 1 means that a paragraph follows.
void AttributeText::FileAttribute(AcDbDwgFiler& filer, CString* prompt, int paragraphType) {
  if (prompt) filer.Field("prompt", 3, *prompt);
  filer.Field("tag", 2, tag_);
  filer.Field("flags", 70, flags_);
  filer.Optional("verticalMode", 74, vertical_, 0);
  // 1: a single line.
  int type = paragraph_ ? paragraphType : 1;
  filer.Optional("type", 71, type, 1);
  // Reading replaces whatever was held before, so a single line drops an old paragraph. The new
  // one is empty until FileParagraph fills it, which is why the type has to be filed first.
  if (filer.IsReading()) paragraph_ = type == 1 ? nullptr : std::make_unique<AcDbMText>();
  if (!paragraph_) return;
  if (filer.IsDrawingFile()) filer.Subclass("Embedded Object");
  paragraph_->FileParagraph(filer);
}

void AcDbAttributeDefinition::FileFields(AcDbDwgFiler& filer) {
  AttributeText::FileFields(filer);
  filer.Subclass("AcDbAttributeDefinition");
  FileAttribute(filer, &prompt_, 4);
}

void AcDbAttribute::FileFields(AcDbDwgFiler& filer) {
  AttributeText::FileFields(filer);
  filer.Subclass("AcDbAttribute");
  FileAttribute(filer, nullptr, 2);
}

Acad::ErrorStatus AcDbAttribute::setAttributeFromBlock(const AcDbAttributeDefinition* definition,
                                                       const AcGeMatrix3d& blockTransform) {
  if (!definition) return Acad::eNullObjectPointer;
  // The block's matrix is applied to a clone, so the definition stays as it is for the next
  // insertion.
  const std::unique_ptr<AcDbAttributeDefinition> moved(AcDbAttributeDefinition::cast(definition->clone()));
  const auto status = moved->transformBy(blockTransform);
  // Nothing of the attribute has changed up to here, so a matrix that the copy refuses leaves it
  // whole.
  if (status != Acad::eOk) return status;
  assertWriteEnabled();
  text_ = moved->textString();
  tag_ = moved->tag();
  // Takes over the invisible bit and clears all others: flags of 9 in the definition become 1
  // here.
  flags_ = moved->isInvisible();
  // The fields are set directly because the setters would also write to the old paragraph, which
  // is replaced below.
  position_ = moved->position(), alignment_ = moved->alignmentPoint();
  height_ = moved->height(), rotation_ = moved->rotation(), widthFactor_ = moved->widthFactor();
  oblique_ = moved->oblique(), normal_ = moved->normal(), style_ = moved->textStyle();
  horizontal_ = moved->horizontalMode(), vertical_ = moved->verticalMode();
  mirroredX_ = moved->isMirroredInX(), mirroredY_ = moved->isMirroredInY();
  // Takes ownership of the returned paragraph and frees the previous one.
  paragraph_.reset(moved->getMTextAttributeDefinition());
  return setPropertiesFrom(definition);
}
