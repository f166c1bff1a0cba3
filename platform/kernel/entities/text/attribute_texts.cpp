// Conversions between texts and attributes.
#include "platform/kernel/entities/text/attribute_texts.h"

#include "platform/host/text/paragraph_layout.h"
#include "platform/kernel/entities/text/text_codes.h"

// Turns texts into attribute definitions and attributes back into texts. DefinitionOf picks a way
// by the kind of entity; a paragraph of the package is first made into one of the host by ToHost,
// so that both kinds go through FromParagraph. TextOf goes the other way, showing the value or the
// tag, and gives an entity of the host or of the package. ToHost and ToOwn reverse each other in
// line spacing and alignment, so a change to one needs the same in the other. The layer is set at
// the end of both public functions.
static constexpr int kLongestTag = 10;
static constexpr double kLineDistance = 5.0 / 3;  // of a paragraph's lines at spacing 1 / text height

// Serves both directions. The string, the tag and the layer are not copied; the callers set them.
static void CopyTextProperties(AcDbText& to, const AcDbText& from) {
  to.setTextStyle(from.textStyle());
  to.setHeight(from.height());
  to.setRotation(from.rotation());
  to.setOblique(from.oblique());
  to.setWidthFactor(from.widthFactor());
  to.mirrorInX(from.isMirroredInX());
  to.mirrorInY(from.isMirroredInY());
  to.setThickness(from.thickness());
  to.setNormal(from.normal());
  to.setPosition(from.position());
  to.setHorizontalMode(from.horizontalMode());
  to.setVerticalMode(from.verticalMode());
  to.setAlignmentPoint(from.alignmentPoint());
}

// The first line, which names an attribute.
static CString TagOf(const CString& text) {
  // Cuts at the first line break, then after 10 characters. A text that begins with a break gives
  // an empty tag.
  return text.SpanExcluding(L"\r\n").Left(kLongestTag);
}

static std::unique_ptr<AcDbAttributeDefinition> Named(const CString& value, const CString& tag) {
  auto definition = std::make_unique<AcDbAttributeDefinition>();
  definition->setTextString(value);
  definition->setTag(tag);
  definition->setPrompt(tag);
  return definition;
}

static std::unique_ptr<AcDbAttributeDefinition> FromParagraph(const AcDbMText& paragraph) {
  const CString text = paragraph.text();
  auto definition = Named(text, TagOf(text));
  definition->setTextStyle(paragraph.textStyle());
  definition->setHeight(paragraph.textHeight());
  definition->setRotation(paragraph.rotation());
  // The definition gets the whole paragraph besides its own style, height and rotation, so more
  // than the first line is kept.
  definition->setMTextAttributeDefinition(&paragraph);
  return definition;
}

// A paragraph of the host in place of one of the package.
static std::unique_ptr<AcDbMText> ToHost(const TDbMText& text) {
  auto paragraph = std::make_unique<AcDbMText>();
  const double height = text.GetHeight(kDrawn), width = text.GetPageWidth(kDrawn);
  paragraph->setContents(ParagraphCodes(StringOf(text, kHostText)));
  paragraph->setTextStyle(text.GetStyleId());
  paragraph->setTextHeight(height);
  paragraph->setWidth(width);
  paragraph->setRotation(text.Layout2Wcs(text.GetRotation()));
  // The distance from line to line, as a share of that at spacing 1. Height 300 with a gap of 200
  // gives 500 / 500 = 1; a gap of 120 gives 420 / 500 = 0.84.
  paragraph->setLineSpacingFactor((height + text.GetLineSpace(kDrawn)) / (height * kLineDistance));
  const int column = text.GetAlignment() == ZYGiExplodeDrawBase::kCentre  ? 1
                     : text.GetAlignment() == ZYGiExplodeDrawBase::kRight ? 2
                                                                          : 0;
  // 1, 2 and 3 are the host's top left, top centre and top right. The location must move along
  // with them: at a width of 2000 it goes 0, 1000 or 2000 along the line. A text without a page
  // width uses the width it shows.
  paragraph->setAttachment(1 + column);
  paragraph->setLocation(text.ToWorld((width > 0 ? width : text.GetShowWidth()) * column / 2, 0));
  return paragraph;
}

static std::unique_ptr<AcDbAttributeDefinition> FromLine(const TDbText& text) {
  const CString string = StringOf(text, kHostText);
  auto definition = Named(string, string);
  const auto lines = text.PlaceLines();
  // The place comes from the layout of the first line; a text without lines falls back on its
  // location.
  const AcGePoint3d start = lines.empty() ? text.GetLocation() : text.ToWorld(lines[0].x, lines[0].y);
  definition->setTextStyle(text.GetStyleId());
  definition->setHeight(text.GetHeight(kDrawn));
  definition->setRotation(text.Layout2Wcs(text.GetRotation()));
  definition->setWidthFactor(text.GetXScale());
  definition->setOblique(text.GetObliqueAngle());
  definition->setPosition(start);
  definition->setAlignmentPoint(start);
  // The alignments follow each other as the host's justifications do, so 1 becomes kJustTopLeft.
  // kBL and values above kBR keep the justification of a new definition.
  if (text.GetAlignment() != ZYGiExplodeDrawBase::kBL && text.GetAlignment() <= ZYGiExplodeDrawBase::kBR)
    definition->SetJustificationInPlace(AcDb::kJustTopLeft + text.GetAlignment() - 1);
  return definition;
}

// Gives null for an entity that is none of the four kinds.
std::unique_ptr<AcDbAttributeDefinition> DefinitionOf(const AcDbEntity& entity) {
  std::unique_ptr<AcDbAttributeDefinition> definition;
  if (const auto* const text = AcDbText::cast(&entity)) {
    definition = Named(text->textString(), text->textString());
    CopyTextProperties(*definition, *text);
  } else if (const auto* const paragraph = AcDbMText::cast(&entity)) {
    definition = FromParagraph(*paragraph);
  } else if (const auto* const lines = TDbMText::cast(&entity)) {
    definition = FromParagraph(*ToHost(*lines));
  } else if (const auto* const line = TDbText::cast(&entity)) {
    definition = FromLine(*line);
  }
  if (definition) definition->setLayer(entity.layerId());
  return definition;
}

static std::unique_ptr<TDbMText> ToOwn(const AcDbMText& paragraph, const CString& string) {
  auto text = std::make_unique<TDbMText>();
  const double height = paragraph.textHeight();
  // A paragraph of width 0 does not wrap, so its actual width stands in as the page width.
  const double width = paragraph.width() > 1e-7 ? paragraph.width() : paragraph.actualWidth();
  text->SetText(WithPowers(string));
  text->SetStyleId(paragraph.textStyle());
  text->SetHeight(height, kDrawn);
  text->SetPageWidth(width, kDrawn);
  // ToHost's formula solved for the gap: height 300 and factor 0.84 give 300 * (1.4 - 1) = 120.
  // Below a factor of 0.6 the gap would be negative and becomes 0.
  text->SetLineSpace(std::max(height * (kLineDistance * paragraph.lineSpacingFactor() - 1), 0.0), kDrawn);
  text->SetRotation(paragraph.rotation());
  // The host numbers attachments 1 to 9 row by row from the top left: 6 gives across 2 and row 1.
  const int across = (paragraph.attachment() - 1) % 3, row = (paragraph.attachment() - 1) / 3;
  const int column = paragraph.IsMirrored() ? 2 - across : across;  // it reads from the other side then
  text->SetAlignment(ZYGiExplodeDrawBase::kLeft + column);
  const AcGeVector3d along = Towards(paragraph.rotation());
  // Leads from the attachment point to the corner the package counts from. For attachment 6, width
  // 2000 and height 600 that is 2000 back along the line and 300 across it.
  text->SetLocation(paragraph.location() - along * (width * column / 2) +
                    along.perpVector() * (paragraph.actualHeight() * row / 2));
  return text;
}

std::unique_ptr<AcDbEntity> TextOf(const AttributeText& attribute, TextTarget target, bool showsValue) {
  std::unique_ptr<AcDbEntity> made;
  if (const AcDbMText* const paragraph = attribute.Paragraph()) {
    const CString string = showsValue ? StringOf(attribute, target) : CString(attribute.tag());
    if (target == kOwnText) {
      made = ToOwn(*paragraph, string);
    } else {
      // A clone, as the paragraph belongs to the attribute. Showing the value keeps its contents
      // with their formatting; only for the tag are they replaced.
      std::unique_ptr<AcDbMText> copy(AcDbMText::cast(paragraph->clone()));
      if (!showsValue) copy->setContents(ParagraphCodes(string));
      made = std::move(copy);
    }
  } else {
    auto line = std::make_unique<AcDbText>();
    line->setTextString(showsValue ? attribute.textString() : attribute.tag());
    CopyTextProperties(*line, attribute);
    // The position copied from the attribute suits the value. The tag has another length, so a
    // text that is not left aligned is placed anew from its alignment point.
    if (!showsValue && attribute.justification() != AcDb::kJustLeft) line->adjustAlignment();
    if (target == kOwnText) {
      auto own = std::make_unique<TDbText>();
      own->ConvertFrom(line.get());
      // Alignments beyond kBR are turned into kBL.
      if (own->GetAlignment() > ZYGiExplodeDrawBase::kBR) own->SetAlignment(ZYGiExplodeDrawBase::kBL);
      made = std::move(own);
    } else {
      made = std::move(line);
    }
  }
  made->setLayer(attribute.layerId());
  return made;
}
