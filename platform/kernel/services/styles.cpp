// Text styles by kind, line types, blocks, and names of records.
#include "platform/kernel/services/styles.h"

#include <cstdlib>

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/block.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/files/text_file.h"

// Answers which style and height a kind of text has, and finds or makes text styles, blocks and
// line types. Kinds are looked up in one table; InitTextStyle by kind turns the kind into a name
// and passes it to the variant by name, which sets fonts only on a record it has to make.
// InitLineType reads the package's line type file only when the drawing lacks the type, and
// converts the pattern to drawing units.
struct TextStyleOfKind {
  int kind;
  const wchar_t* name;
  double height;  // paper millimetres
};
static constexpr TextStyleOfKind kTextStyles[] = {
    {kTextPlain, L"_VEK_TEXT", 3.5},      {kTextWritten, L"_VEK_TEXT", 3.5},
    {kTextAxis, L"_VEK_AXIS", 5},         {kTextSymbol, L"_VEK_SYMB", 3.5},
    {kTextInSight, L"_VEK_SYMB", 3.5},    {kTextDrawingNumber, L"_VEK_SYMB", 3.5},
    {kTextSection, L"_VEK_SYMB", 5},      {kTextNote, L"_VEK_SYMB", 3.5},
    {kTextIndexNote, L"_VEK_SYMB", 3.5},  {kTextIndexScale1, L"_VEK_SYMB", 3.5},
    {kTextDrawingName, L"_VEK_TITLE", 7}, {kTextDrawingScale, L"_VEK_TITLE", 5},
    {kTextIndexName, L"_VEK_TITLE", 5},   {kTextIndexName1, L"_VEK_TITLE", 5},
    {kTextTableTitle, L"_VEK_TITLE", 5},  {kTextTable, L"_VEK_TAB", 3.5},
    {kTextStatistics, L"_VEK_STAT", 3.5}, {kTextReview, L"_VEK_NOTE", 5},
    {kTextReview1, L"_VEK_NOTE", 5},
};

static const TextStyleOfKind& OfKind(int kind) {
  for (const auto& style : kTextStyles)
    if (style.kind == kind) return style;
  // Unknown kinds get the first row, so plain text has to stay at the top of the table.
  return kTextStyles[0];
}

const wchar_t* GetTextStyleName(int kind) {
  return OfKind(kind).name;
}
double GetTextHeightByTs(int kind) {
  return OfKind(kind).height;
}
AcDbObjectId InitTextStyle(int kind, AcDbDatabase* database) {
  return InitTextStyle(GetTextStyleName(kind), database);
}

// The height is not put into the style, because kinds that share one differ in it: "_VEK_SYMB"
// serves symbols at 3.5 and sections at 5. Callers take it from GetTextHeightByTs.
AcDbObjectId InitTextStyle(const wchar_t* name, AcDbDatabase* database) {
  return FindOrMakeRecord<AcDbTextStyleTable, AcDbTextStyleTableRecord>(
      database, name, [](AcDbTextStyleTableRecord& style) {
        style.setFileName(L"VEK.SHX");
        style.setBigFontFileName(L"HZTXT.SHX");
        style.setXScale(0.8);
      });
}

int GetTextStyleColor(AcDbObjectId style) {
  const AcDbObject* const record = LiveObject(style);
  resbuf* const data = record ? record->xData(L"_VEK") : nullptr;
  int colour = 0;
  // 1070 marks a 16-bit integer in extended data. If there are several, the last one counts.
  for (const resbuf* item = data; item; item = item->rbnext)
    if (item->restype == 1070) colour = item->resval.rint;
  // The chain that xData returns belongs to the caller and has to be released here.
  if (data) acutRelRb(data);
  return colour;
}

AcDbObjectId InitBlock(const wchar_t* name, AcDbDatabase* database) {
  return FindOrMakeRecord<AcDbBlockTable, AcDbBlockTableRecord>(database, name, [](AcDbBlockTableRecord&) {});
}

// The pattern of a line type from the package's file, in millimetres of the building:
//   *DASH,description
//   A,10,-5
static std::vector<double> ReadPattern(const wchar_t* name, CString& description) {
  std::vector<double> pattern;
  bool isFound = false;
  for (CString row : ReadTextLines(VekGeLib::g_strSysPath + g_strLinName)) {
    row.Trim();
    if (row.GetLength() && row[0] == L'*') {
      // The next heading ends the wanted type, so the rest of the file need not be searched.
      if (isFound) break;
      const int comma = row.Find(L',');
      // The name lies between the star and the comma: in "*DASH,description" the comma is at 5, so
      // 4 characters from 1 are taken. A heading without a comma is all name.
      isFound = (comma < 0 ? row.Mid(1) : row.Mid(1, comma - 1)).CompareNoCase(name) == 0;
      if (isFound && comma >= 0) description = row.Mid(comma + 1);
    } else if (isFound && (row[0] == L'A' || row[0] == L'a')) {
      int position = 0;
      // Tokenize sets the position to -1 once nothing is left. From "A,10,-5" the letter is passed
      // over and 10 and -5 remain, the sign being kept.
      for (CString item = row.Tokenize(L",", position); position >= 0; item = row.Tokenize(L",", position))
        if (item.CompareNoCase(L"A") != 0) pattern.push_back(std::wcstod(item, nullptr));
    }
  }
  return pattern;
}

namespace VekExport {

AcDbObjectId GetTextStyleId(const wchar_t* name, AcDbDatabase* database) {
  return FindRecord<AcDbTextStyleTable>(database, name);
}
AcDbObjectId GetLinetypeIdFromString(const wchar_t* name, AcDbDatabase* database) {
  return FindRecord<AcDbLinetypeTable>(database, name);
}
AcDbObjectId GetBlockIdFromString(const wchar_t* name, AcDbDatabase* database) {
  return FindRecord<AcDbBlockTable>(database, name);
}

AcDbObjectId InitLineType(const wchar_t* name, AcDbDatabase* database) {
  const AcDbObjectId found = GetLinetypeIdFromString(name, database);
  if (!found.isNull() || !name) return found;
  CString description;
  auto pattern = ReadPattern(name, description);
  // A type that the file does not have, or has without lengths, is not made; the caller gets the
  // null id.
  if (pattern.empty()) return found;
  const auto* const drawing = GivenOrCurrent(database);
  const double enlarged = drawing && drawing->ltscale() > 0 ? drawing->ltscale() : 1;
  // The drawing multiplies patterns by its line type scale when it shows them, so the lengths are
  // divided by it first: at a scale of 2 half the length is stored. A scale that is not positive
  // counts as 1, which also avoids dividing by zero.
  for (double& length : pattern) length = FromMillimetres(length, database) / enlarged;
  return FindOrMakeRecord<AcDbLinetypeTable, AcDbLinetypeTableRecord>(
      database, name, [&](AcDbLinetypeTableRecord& linetype) { linetype.SetPattern(description, pattern); });
}

CString GetSymbolName(AcDbObjectId record) {
  const auto* const found = AcDbSymbolTableRecord::cast(LiveObject(record));
  // An object that is no table record gives an empty name, just as a null id does.
  return found ? found->Name() : CString();
}

}  // namespace VekExport
