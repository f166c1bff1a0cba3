// TTextraText: what picked texts and symbols say, as a new paragraph, a text file or a document.
#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/system_variables.h"
#include "annotate/table/office/office_sheet.h"
#include "annotate/text/entry/multi_line_dialog.h"
#include "annotate/text/tools/commands.h"
#include "annotate/text/tools/extract_dialog.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/attributes.h"
#include "platform/kernel/entities/symbol/arrow.h"
#include "platform/kernel/entities/symbol/composing.h"
#include "platform/kernel/entities/symbol/drawing_index.h"
#include "platform/kernel/entities/symbol/drawing_name.h"
#include "platform/kernel/entities/symbol/index_pointer.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/entities/text/text_codes.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/office/office_document.h"
#include "platform/windows/dialogs/file_dialog.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/text_file.h"

namespace {

struct ExtractedText {
  AcGePoint3d place;
  std::vector<CString> lines;
};

AcGePoint3d LowestCorner(const AcDbEntity& entity) {
  AcDbExtents extents;
  entity.getGeomExtents(extents);
  return extents.minPoint();
}

// What the symbol shows as texts, with their places.
std::vector<std::pair<CString, AcGePoint3d>> TextsIn(const AcDbEntity& symbol) {
  std::vector<std::pair<CString, AcGePoint3d>> texts;
  for (const auto& piece : ExplodedPieces(symbol))
    if (const auto* const text = TDbText::cast(piece.get()); text && text->GetText() != L" ")
      texts.emplace_back(text->GetText(), LowestCorner(*text));
  return texts;
}

// Lines that are not empty, at the lower left of the first two texts.
void AddLines(std::vector<ExtractedText>& out, const AcDbEntity& symbol,
              std::initializer_list<CString> lines) {
  ExtractedText found{LowestCorner(symbol), {}};
  for (const CString& line : lines)
    if (!line.IsEmpty()) found.lines.push_back(line);
  if (found.lines.empty()) return;
  const auto texts = TextsIn(symbol);
  if (!texts.empty()) found.place = texts[0].second;
  if (texts.size() > 1)
    found.place = {std::min(found.place.x, texts[1].second.x), std::min(found.place.y, texts[1].second.y), 0};
  out.push_back(found);
}

void AddBuildUp(std::vector<ExtractedText>& out, const TDbSymbComposing& note) {
  ExtractedText found{LowestCorner(note), {}};
  const auto texts = TextsIn(note);
  for (const auto& [text, place] : texts) {
    found.lines.push_back(text);
    if (found.lines.size() == 1 || place.y < found.place.y) found.place = place;
  }
  if (note.GetEndPoint().y > note.GetStartPoint().y) std::reverse(found.lines.begin(), found.lines.end());
  out.push_back(found);
}

void Extract(const AcDbEntity& entity, bool isInBlock, const CPickTextDlg& options,
             std::vector<ExtractedText>& out) {
  const auto add = [&](const AcGePoint3d& place, const CString& text) { out.push_back({place, {text}}); };
  if (const auto* const definition = AcDbAttributeDefinition::cast(&entity)) {
    if (!options.Takes(kDefinitions)) return;
    return add(definition->position(), isInBlock ? StringOf(entity) : CString(definition->tag()));
  }
  if (options.Takes(kTexts)) {
    if (AcDbMText::cast(&entity) || TDbMText::cast(&entity))
      return add(LowestCorner(entity), StringOf(entity));
    if (const auto* const text = AcDbText::cast(&entity)) return add(text->position(), StringOf(entity));
    if (const auto* const text = TDbText::cast(&entity)) return add(text->GetLocation(), StringOf(entity));
  }
  if (const auto* const arrow = TDbSymbArrow::cast(&entity); arrow && options.Takes(kArrows))
    return AddLines(out, entity,
                    {arrow->GetText(), arrow->GetTextAlign() >= 2 ? arrow->GetText2() : CString()});
  if (const auto* const note = TDbSymbMultiLeader::cast(&entity); note && options.Takes(kLeaders))
    return AddLines(out, entity, {note->GetText1(), note->GetText2()});
  if (const auto* const note = TDbSymbComposing::cast(&entity); note && options.Takes(kBuildUps))
    return AddBuildUp(out, *note);
  if (const auto* const index = TDbSymbDrawingIndex::cast(&entity); index && options.Takes(kDrawingIndexes)) {
    for (const auto& [text, place] : TextsIn(entity))
      if (text == index->GetDrawingNameText()) return add(index->GetDrawingNameTextPt(), text);
    return;
  }
  if (const auto* const pointer = TDbSymbIndexPointer::cast(&entity);
      pointer && options.Takes(pointer->m_nSection ? kSectionIndexes : kPointers))
    return AddLines(out, entity, {pointer->GetText1(), pointer->GetText2()});
  if (const auto* const name = TDbDrawingName::cast(&entity); name && options.Takes(kDrawingNames))
    for (const auto& [text, place] : TextsIn(entity))
      if (!text.IsEmpty() && text == name->GetNameText()) add(place, text);
}

CString TypesOf(const CPickTextDlg& options) {
  static constexpr struct {
    ExtractedKind kind;
    const wchar_t* types;
  } types[] = {{kArrows, L"VEK_ARROW"},
               {kDefinitions, L"ATTDEF"},
               {kBuildUps, L"VEK_COMPOSING"},
               {kDrawingIndexes, L"VEK_DRAWINGINDEX"},
               {kLeaders, L"VEK_MULTILEADER"},
               {kDrawingNames, L"VEK_DRAWINGNAME"},
               {kPointers, L"VEK_INDEXPOINTER"},
               {kSectionIndexes, L"VEK_INDEXPOINTER"},
               {kTexts, L"VEK_MTEXT,VEK_TEXT,TEXT,MTEXT"},
               {kInsideBlocks, kReferences}};
  CString all;
  for (const auto& [kind, names] : types)
    if (options.Takes(kind)) all += (all.IsEmpty() ? L"" : L",") + CString(names);
  return all;
}

void OutputTextAsMText(const std::vector<CString>& lines) {
  CString joined;
  for (const CString& line : lines) joined += line + L"\r\n";
  const ScopedOverride forNewTexts(g_multiLine);
  CMutiRowTextDlg dialog(CMutiRowTextDlg::kWriting, MainFrame());
  TDbMText scratch;
  scratch.SetLineSpace(0.4 * scratch.GetHeight(kPaper), kPaper);
  scratch.SetPageWidth(200, kPaper);
  scratch.SetText(joined);
  scratch.SetStyleId(acdbHostApplicationServices()->workingDatabase()->textstyle());
  dialog.LoadFromEntity(&scratch);
  {
    const ModuleResources resources;
    if (dialog.DoModal() != IDOK) return;
  }
  TADSGePoint3d corner;
  if (VekExport::GetPickPoint(nullptr, L"\n左上角", corner) != RTNORM) return;
  auto text = std::make_unique<TDbMText>();
  dialog.SaveToEntity(text.get());
  text->SetLocation(UcsToWcs(corner));
  text->SetRotation(text->GetRotation() + UcsAngleToWcs(0));
  AddToSpaceOnDefaultLayer(std::move(text));
}

void OutputTextToTxt(const std::vector<CString>& lines) {
  CFileDialog dialog(FALSE, L"txt", L"text1.txt", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                     L"文本文挡(*.txt)|*.txt||", MainFrame());
  const CString documents = DocumentsFolder();
  dialog.m_ofn.lpstrInitialDir = documents;
  if (dialog.DoModal() != IDOK) return;
  const CString path = dialog.GetPathName();
  if (WriteTextLines(path, lines))
    ShowOfficeFile(path);
  else
    acutPrintf(L"\n无法写入文件 %s", ShownPath(path));
}

void OutputTextToWord(const std::vector<CString>& lines) {
  OfficeDocument document;
  for (const CString& line : lines) {
    OfficeText& paragraph = document.emplace_back().paragraph;
    paragraph.text = ReadableText(ExportCellText(line));
    if (ExportCellText(line) != line) paragraph.font = kGradeFont;
  }
  const CString path = TemporaryOfficeFile(L".docx");
  if (WriteTextDocument(path, document)) ShowOfficeFile(path);
}

}  // namespace

void TTextraText() {
  CPickTextDlg options;
  {
    const ModuleResources resources;
    if (options.DoModal() != IDOK) return;
  }
  TPickEntSet picked;
  if (SelectEntities(L"请选择要提取的文字<退出>：", picked, TRBList(RTDXF0, TypesOf(options))) != RTNORM)
    return;

  std::vector<ExtractedText> texts;
  for (const AcDbObjectId id : picked.AsIdArray()) {
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    if (!entity) continue;
    Extract(*entity, false, options, texts);
    if (!options.Takes(kInsideBlocks)) continue;
    for (const auto& leaf : CollectBlockRefEntities(*entity)) Extract(*leaf, true, options, texts);
  }
  if (options.GetOrder() != kAsPicked) {
    const auto order = [&](const ExtractedText& text) {
      const TADSGePoint3d place = WcsToUcs(text.place);
      return options.GetOrder() == kByX ? place.x : -place.y;
    };
    std::stable_sort(texts.begin(), texts.end(),
                     [&](const ExtractedText& a, const ExtractedText& b) { return order(a) < order(b); });
  }
  std::vector<CString> lines;
  for (const ExtractedText& text : texts) lines.insert(lines.end(), text.lines.begin(), text.lines.end());

  if (options.GetForm() == kAsParagraph) return OutputTextAsMText(lines);
  if (options.GetForm() == kAsDocument) return OutputTextToWord(lines);
  for (CString& line : lines) line = ReadableText(ExportCellText(line));
  OutputTextToTxt(lines);
}
