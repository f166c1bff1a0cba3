// Texts that belong to blocks: ATTDEF in a definition, ATTRIB at a reference.
#pragma once

#include "platform/host/entities/texts.h"

// What both share. A multi-line one holds its text as an AcDbMText, which it gives and takes as a copy. The
// location of that paragraph is the alignment point when that was set last, the position one text height up
// when the position came last; it is never re-aligned.
class AttributeText : public AcDbText {
 public:
  VEK_CLASS(AttributeText)
  const wchar_t* tag() const { return tag_; }
  Acad::ErrorStatus setTag(const wchar_t* tag);
  bool isInvisible() const { return flags_ & 1; }
  Acad::ErrorStatus setInvisible(bool invisible);
  bool isConstant() const { return flags_ & 2; }
  const AcDbMText* Paragraph() const { return paragraph_.get(); }  // null: a single line
  Acad::ErrorStatus setTextString(const wchar_t* text) override;
  Acad::ErrorStatus setPosition(const AcGePoint3d& position) override;
  Acad::ErrorStatus setAlignmentPoint(const AcGePoint3d& point) override;
  Acad::ErrorStatus setRotation(double rotation) override;
  Acad::ErrorStatus setHeight(double height) override;
  Acad::ErrorStatus setTextStyle(AcDbObjectId style) override;

 protected:
  AttributeText() = default;
  using AcDbText::AcDbText;
  AcDbMText* CopyParagraph() const;  // null for a single line; the caller deletes it
  Acad::ErrorStatus TakeParagraph(const AcDbMText* paragraph);  // null: a single line again
  void FileAttribute(AcDbDwgFiler& filer, CString* prompt, int paragraphType);
  void FileVerticalMode(AcDbDwgFiler&) override {}
  void subComplete() override;
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  void subSetDefaults(AcDbDatabase& database) override;

  CString tag_;
  int flags_ = 0;
  std::unique_ptr<AcDbMText> paragraph_;
};

class AcDbAttributeDefinition : public AttributeText {
 public:
  VEK_CLASS(AcDbAttributeDefinition)
  AcDbAttributeDefinition() = default;
  AcDbAttributeDefinition(const AcGePoint3d& position, const wchar_t* value, const wchar_t* tag,
                          const wchar_t* prompt, AcDbObjectId style = AcDbObjectId());
  const wchar_t* prompt() const { return prompt_; }
  Acad::ErrorStatus setPrompt(const wchar_t* prompt);
  AcDbMText* getMTextAttributeDefinition() const { return CopyParagraph(); }
  Acad::ErrorStatus setMTextAttributeDefinition(const AcDbMText* paragraph) {
    return TakeParagraph(paragraph);
  }
  // What it shows where it stands in a drawing itself. References to blocks show what constant ones say.
  std::unique_ptr<AcDbText> TagAsText() const;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;

 private:
  CString prompt_;
};

class AcDbAttribute : public AttributeText {
 public:
  VEK_CLASS(AcDbAttribute)
  AcDbAttribute() = default;
  AcDbAttribute(const AcGePoint3d& position, const wchar_t* value, const wchar_t* tag,
                AcDbObjectId style = AcDbObjectId());
  // Takes text, place and look of the definition, moved as the reference moves its block.
  Acad::ErrorStatus setAttributeFromBlock(const AcDbAttributeDefinition* definition,
                                          const AcGeMatrix3d& blockTransform);
  bool isMTextAttribute() const { return paragraph_ != nullptr; }
  AcDbMText* getMTextAttribute() const { return CopyParagraph(); }
  Acad::ErrorStatus setMTextAttribute(const AcDbMText* paragraph) { return TakeParagraph(paragraph); }
  void FileFields(AcDbDwgFiler& filer) override;
};
