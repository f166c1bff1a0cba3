// Scanning for fonts.
#include "annotate/text/entry/fonts.h"

#include <algorithm>
#include <string>

#include "annotate/frame/system_variables.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/files.h"
#include "platform/windows/files/file.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/painting/system_look.h"

// Lists the fonts of Windows and the font files of the host's folders, and tells from these lists
// whether a text style can be drawn. ScanFonts fills the one shared result, which FindFace,
// FontsOfStyle and LacksFonts read afterwards. FontsOfStyle reduces a style to names in the same
// form as the lists, so that LacksFonts can simply look them up. Until a scan has run the lists
// are empty, and no style counts as lacking a font.
static InstalledFonts known;  // by the last scan

static int TakeFace(const LOGFONT* font, const TEXTMETRIC*, DWORD type, LPARAM) {
  const CString name = font->lfFaceName;
  const bool listed = std::any_of(known.faces.begin(), known.faces.end(),
                                  [&](const FontFace& face) { return face.name == name; });
  // Windows reports a typeface once for each of its character sets, so the first report is kept
  // and the others are dropped.
  if (type & TRUETYPE_FONTTYPE && !name.IsEmpty() && name.CompareNoCase(L"marlett") != 0 && !listed)
    known.faces.push_back({name, font->lfCharSet, font->lfPitchAndFamily});
  // Zero would end the enumeration.
  return 1;
}

const FontFace* FindFace(const CString& name) {
  for (const FontFace& face : known.faces)
    if (face.name.CompareNoCase(name) == 0) return &face;
  return nullptr;
}

static CString BaseName(CString file) {
  // Without a separator both searches give -1, and the name is taken from 0. The cut is at the
  // first dot: "fonts\vek.shx" becomes "VEK", and "a.b.shx" becomes "A".
  file = file.Mid(std::max(file.ReverseFind(L'\\'), file.ReverseFind(L'/')) + 1);
  if (const int dot = file.Find(L'.'); dot >= 0) file = file.Left(dot);
  return file.MakeUpper();
}

static std::vector<CString> FontFolders() {
  wchar_t program[512];
  // Without the host's own folder no folder is searched at all, not even that of the drawing.
  if (acedFindFile(L"acad.exe", program) != RTNORM) return {};
  const CString path = program;
  std::vector<CString> folders;
  const auto add = [&](const CString& folder) {
    CString tidy;
    if (VekExport::AsStdPath(folder, tidy)) folders.push_back(tidy);
  };
  wchar_t value[2048] = L"";
  if (GetSysVarString(L"DWGPREFIX", value, std::size(value)) == RTNORM) add(value);
  add(path.Left(path.ReverseFind(L'\\') + 1));
  if (GetSysVarString(L"ACADPREFIX", value, std::size(value)) != RTNORM) return folders;
  const CString support = value;
  // Tokenize moves this past each separator: for "a;b" it becomes 2 and then 4, beyond the length
  // of 3, which ends the loop.
  int at = 0;
  while (at >= 0 && at < support.GetLength()) add(support.Tokenize(L";", at));
  return folders;
}

// The list that a font file belongs to, by its header; null for other files.
static std::vector<CString>* ListOf(const CString& path) {
  char header[16] = {};
  CFile file;
  // A file shorter than the header cannot be told apart and belongs to no list.
  if (!file.Open(path, CFile::modeRead) || file.Read(header, sizeof header) < sizeof header) return nullptr;
  // The kind follows the 11 characters of "AutoCAD-86 "; five letters of it are enough, such as
  // "shape" of "shapes".
  std::string kind(header + 11, 5);
  for (char& letter : kind) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  if (kind == "shape" || kind == "unifo") return &known.shapeFonts;
  return kind == "bigfo" ? &known.bigFonts : nullptr;
}

const InstalledFonts& ScanFonts(CDC* dc) {
  // Callers hold a reference to this same object, so a new scan also changes what they got from an
  // earlier one.
  known = {};
  LOGFONT all{};
  all.lfCharSet = DEFAULT_CHARSET;
  EnumFontFamiliesExW(dc, &all, TakeFace, 0, 0);
  for (const CString& folder : FontFolders())
    for (const CString& name : FindFiles(folder + L"*.SHX"))
      if (auto* const list = ListOf(folder + name)) list->push_back(BaseName(name));
  // The same file may lie in several folders. unique removes only neighbours, and the binary
  // searches in LacksFonts need the order too, so sorting comes first.
  for (auto* const list : {&known.shapeFonts, &known.bigFonts}) {
    std::sort(list->begin(), list->end());
    list->erase(std::unique(list->begin(), list->end()), list->end());
  }
  return known;
}

// The typeface in a font file of Windows, for styles that name only the file; "" for other files.
static CString FaceInFile(const CString& file) {
  const CString ending = file.Right(4);
  if (ending.CompareNoCase(L".ttf") != 0 && ending.CompareNoCase(L".ttc") != 0) return {};
  // These files are named in Latin letters and their typefaces in Chinese, so the comparison below
  // could not match them.
  static constexpr const wchar_t* chinese[][2] = {
      {L"SIMSUN", L"宋体"}, {L"SIMHEI", L"黑体"}, {L"SIMKAI", L"楷体"}, {L"SIMFANG", L"仿宋"}};
  const CString name = BaseName(file);
  for (const auto& [base, face] : chinese)
    if (name == base) return face;
  for (const FontFace& face : known.faces) {
    // File names have no spaces: "Arial Black" is found for arialblack.ttf.
    CString joined = face.name;
    joined.Remove(L' ');
    if (name.CompareNoCase(joined) == 0) return face.name;
  }
  // An unknown file still gives a name, so that LacksFonts looks for it and misses it.
  return name;
}

StyleFonts FontsOfStyle(AcDbObjectId style) {
  const ObjectGuard<AcDbTextStyleTableRecord> record(style, AcDb::kForRead);
  if (!record) return {};
  // A typeface outranks the file names, and a Windows font file outranks shape fonts; only the
  // last case fills the two file fields.
  if (!record->Typeface().IsEmpty()) return {record->Typeface(), L"", L""};
  if (const CString face = FaceInFile(record->FileName()); !face.IsEmpty()) return {face, L"", L""};
  return {L"", BaseName(record->FileName()), BaseName(record->BigFontFileName())};
}

bool LacksFonts(const StyleFonts& fonts) {
  if (!fonts.face.IsEmpty()) return !known.faces.empty() && !FindFace(fonts.face);
  // With either list empty there is nothing to judge by, so the style is not reported.
  if (known.shapeFonts.empty() || known.bigFonts.empty()) return false;
  return !std::binary_search(known.shapeFonts.begin(), known.shapeFonts.end(), fonts.shapeFont) ||
         !std::binary_search(known.bigFonts.begin(), known.bigFonts.end(), fonts.bigFont);
}
