// Blocks in cells as texts, "{BLOCK=name|flags|x|y|z|tag|value|...}", and the values that they show.
#include "platform/kernel/entities/table/cell_block.h"

#include <cmath>

#include "platform/host/drawing/block.h"
#include "platform/host/entities/block_reference.h"

// Turns a block description into text and back, and gives a block reference the attribute values
// from it. OutputDesc escapes what ParserDesc splits, so names, tags and values may hold bars and
// backslashes.
static constexpr wchar_t kBegin[] = L"{BLOCK=";

// Backslashes go first; otherwise those put before the bars would be doubled as well.
static CString Escaped(CString field) {
  field.Replace(L"\\", L"\\\\");
  field.Replace(L"|", L"\\|");
  return field;
}

// There is at least one field, even for an empty text, so fields[0] exists. A backslash makes the
// next character literal; one at the very end stays as it is.
static std::vector<CString> Fields(const CString& text) {
  std::vector<CString> fields(1);
  for (int i = 0; i < text.GetLength(); i++) {
    if (text[i] == L'|') {
      fields.emplace_back();
      continue;
    }
    if (text[i] == L'\\' && i + 1 < text.GetLength()) i++;
    fields.back() += text[i];
  }
  return fields;
}

// With "{BLOCK=A|9|2|2|1|NO|7}" the name is A, the flags are 9, the scales 2, 2, 1, and NO gets 7.
// Absent fields keep their defaults, since the object is reset first.
bool TCellBlockInsert::ParserDesc(const CString& text) {
  const int begin = static_cast<int>(std::size(kBegin)) - 1;
  if (text.Left(begin) != kBegin || text.Right(1) != L"}") return false;
  const std::vector<CString> fields = Fields(text.Mid(begin, text.GetLength() - begin - 1));
  *this = {};
  m_sBlockName = fields[0];
  if (fields.size() > 1) m_nFlag = static_cast<unsigned>(std::wcstoul(fields[1], nullptr, 10));
  for (size_t i = 0; i < 3 && i + 2 < fields.size(); i++) {
    const double scale = std::wcstod(fields[i + 2], nullptr);
    // A zero, unreadable or infinite scale leaves the default 1.
    if (scale != 0 && std::isfinite(scale)) m_dScale[i] = scale;
  }
  // Tags and values come in pairs; a last tag without a value is dropped.
  for (size_t i = 5; i + 1 < fields.size(); i += 2) m_attributes.emplace_back(fields[i], fields[i + 1]);
  return true;
}

CString TCellBlockInsert::OutputDesc() const {
  CString text = Formatted(L"%s%s|%u|%.15g|%.15g|%.15g", kBegin, Escaped(m_sBlockName), m_nFlag, m_dScale[0],
                           m_dScale[1], m_dScale[2]);
  for (const auto& [tag, value] : m_attributes) text += L"|" + Escaped(tag) + L"|" + Escaped(value);
  return text + L"}";
}

// The reference needs its final place, scales and rotation beforehand, because its transform
// positions the attributes. If a tag occurs twice in the list, the later value wins.
void TCellBlockInsert::AddAttributes(AcDbBlockReference& reference) const {
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(reference.blockTableRecord()));
  if (!block || !(m_nFlag & kAttributes)) return;
  for (const AcDbObjectId id : block->EntityIds()) {
    const auto* const definition = AcDbAttributeDefinition::cast(LiveObject(id));
    if (!definition || definition->isConstant()) continue;
    auto attribute = std::make_unique<AcDbAttribute>();
    attribute->setAttributeFromBlock(definition, reference.blockTransform());
    for (const auto& [tag, value] : m_attributes)
      if (tag == definition->tag()) attribute->setTextString(value);
    // On success the reference owns the attribute; on failure the unique_ptr still deletes it.
    if (reference.appendAttribute(attribute.get()) == Acad::eOk) attribute.release();
  }
}
