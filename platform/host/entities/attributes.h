// Texts that belong to blocks: ATTDEF in a definition, ATTRIB at a reference.
#pragma once

#include "platform/host/entities/texts.h"

class AcDbAttributeDefinition : public AcDbText {
 public:
  VEK_CLASS(AcDbAttributeDefinition)
  AcDbAttributeDefinition() = default;
  AcDbAttributeDefinition(const AcGePoint3d& position, const wchar_t* value, const wchar_t* tag, const wchar_t* prompt,
                          AcDbObjectId style = AcDbObjectId());
  const wchar_t* tag() const { return tag_; }
  Acad::ErrorStatus setTag(const wchar_t* tag);
  const wchar_t* prompt() const { return prompt_; }
  Acad::ErrorStatus setPrompt(const wchar_t* prompt);
  bool isInvisible() const { return flags_ & 1; }
  Acad::ErrorStatus setInvisible(bool invisible);
  bool isConstant() const { return flags_ & 2; }

  // Multi-line ones give and take their text as an AcDbMText: a new object that the caller deletes. Its location is the
  // alignment point when that was set last, the position one text height up when the position came last.
  bool isMTextAttributeDefinition() const { return paragraph_ != nullptr; }
  AcDbMText* getMTextAttributeDefinition() const;
  Acad::ErrorStatus setMTextAttributeDefinition(const AcDbMText* paragraph);
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void subClose() override;
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;

 private:
  CString tag_, prompt_;
  int flags_ = 0;
  std::unique_ptr<AcDbMText> paragraph_;
};

class AcDbAttribute : public AcDbText {
 public:
  VEK_CLASS(AcDbAttribute)
  AcDbAttribute() = default;
  AcDbAttribute(const AcGePoint3d& position, const wchar_t* value, const wchar_t* tag,
                AcDbObjectId style = AcDbObjectId());
  const wchar_t* tag() const { return tag_; }
  Acad::ErrorStatus setTag(const wchar_t* tag);
  bool isInvisible() const { return flags_ & 1; }
  Acad::ErrorStatus setInvisible(bool invisible);
  // Takes text, place and look of the definition, moved by the reference's transformation.
  Acad::ErrorStatus setAttributeFromBlock(const AcDbAttributeDefinition* definition, const AcGeMatrix3d& blockTransform);
  bool isMTextAttribute() const { return paragraph_ != nullptr; }
  AcDbMText* getMTextAttribute() const;              // a new object: the caller deletes it
  Acad::ErrorStatus setMTextAttribute(const AcDbMText* paragraph);
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void subClose() override;
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;

 private:
  CString tag_;
  int flags_ = 0;
  std::unique_ptr<AcDbMText> paragraph_;
};
