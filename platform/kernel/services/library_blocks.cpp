// Blocks from library files: drawings that hold one definition for each item, named by its eight digits.
#include "platform/kernel/services/library_blocks.h"

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/copy_block.h"
#include "platform/host/drawing/database.h"
#include "platform/kernel/services/files.h"
#include "platform/kernel/services/records.h"

// Copies block definitions from library drawings into another drawing. The overload with two
// arguments splits the item's text into library and number, forms the file and block names, and
// calls the other, which finds the file, reads it into a temporary database and copies the
// definition. Failures come back as RTERROR, and the block buffer is written only on success.
static int FolderLength(const CString& path) {
  return std::max(path.ReverseFind(L'\\'), path.ReverseFind(L'/')) + 1;
}

int VekExport::LoadLibraryBlock(const wchar_t* library, const wchar_t* item, const wchar_t* block,
                                AcDbDatabase* database) {
  wchar_t path[512];
  database = GivenOrCurrent(database);
  if (!database || !FindFile(library, path)) return RTERROR;
  // Built without default contents, as readDwgFile requires, and without ties to a document.
  AcDbDatabase items(false, true);
  if (items.readDwgFile(path) != Acad::eOk) return RTERROR;
  const AcDbObjectId definition = items.FindBlock(item);
  if (definition.isNull()) return RTERROR;
  return CopyBlock(definition, *database, SameName::Keep, block).isNull() ? RTERROR : RTNORM;
}

int VekExport::LoadLibraryBlock(const wchar_t* item, wchar_t* block) {
  const CString text = item;
  // Searching from the end lets the library's own path contain parentheses.
  const int open = text.ReverseFind(L'('), close = text.ReverseFind(L')');
  if (open <= 0 || close < open) return RTERROR;
  const CString library = text.Left(open), number = text.Mid(open + 1, close - open - 1);
  // For path\X.dwb(00000001) the folder takes 5 characters and the dot is at 6, so the base is X
  // and the block $X$00000001. A dot inside a folder name lies before that length and is ignored.
  const int folder = FolderLength(library), dot = library.ReverseFind(L'.');
  const CString base = library.Mid(folder, dot > folder ? dot - folder : -1);
  const CString name = L"$" + base + L"$" + number;
  // The caller's 256 characters include the closing zero.
  if (name.GetLength() > 255) return RTERROR;
  // The contents stand beside the list that may be named: sheet.TKW, sheet.dwb.
  const int result = LoadLibraryBlock(library.Left(folder) + base + L".dwb", number, name);
  if (result == RTNORM) std::wcscpy(block, name);
  return result;
}
