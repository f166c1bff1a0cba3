// Reads, writes and converts lists of layers.
#include "annotate/frame/layers/layer_list.h"

#include <algorithm>

#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/records.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/files/file.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/files/text_file.h"

// Converts lists of layer names between arrays, lines, "&" texts and files. Reading and merging go
// through AddLayer, which keeps the first of equal names, so the order of a list survives. Files
// are written as a whole from the joined names.
static constexpr const wchar_t* lineEnd = L"\r\n";

bool AddLayer(CStringArray& layers, const CString& name) {
  if (std::find(layers.begin(), layers.end(), name) != layers.end()) return false;
  layers.Add(name);
  return true;
}

void AddLayersToList(const CStringArray& layers, CStringList& list) {
  for (const CString& name : layers)
    if (!list.Find(name)) list.AddTail(name);
}

BOOL CLayerFiltrationFileOperator::ReadLayers(CStringArray& layers) const {
  std::string bytes;
  if (!ReadWholeFile(HostPath(path_), bytes)) return FALSE;
  CString text = TextOfFile(bytes);
  // Files with either kind of line end split alike this way.
  text.Replace(lineEnd, L"\n");
  CStringArray names;
  SplitTextLines(L"\n", text, names);
  for (const CString& name : names) AddLayer(layers, name);
  return TRUE;
}

BOOL CLayerFiltrationFileOperator::WriteLayers(const CStringArray& layers) const {
  return ChangeFile(HostPath(path_), [&](std::string& bytes) {
    bytes = BytesOfText(JoinLayers(layers, lineEnd));
    return true;
  });
}

CString DataFilePath(const wchar_t* name) {
  const CString library =
      VekGeLib::g_sDwbPath;  // a folder beside the one wanted, with separators around its name
  // Cuts a three-letter folder name and its two separators, 5 characters, and goes on into the
  // folder beside it.
  return library.Left(library.GetLength() - 5) + L"\\sys\\" + name;
}

CString WithoutReference(const CString& layer) {
  return layer.Find(L'|') >= 0 ? OwnName(layer) : layer;
}

CString LiteralPattern(const CString& name) {
  CString pattern;
  for (int i = 0; i < name.GetLength(); i++) {
    // The escape sign is in the set too, so it gets escaped itself: "A-1" becomes "A`-1".
    if (CString(L"#@.*?~[]-,`").Find(name[i]) >= 0) pattern += L"`";
    pattern += name[i];
  }
  return pattern;
}

CString LayerStringOfLines(CString text) {
  // Blank lines inside remain as "&&"; SplitLayerString drops them later.
  text.Replace(lineEnd, L"&");
  return text.Trim(L"&");
}

bool IsReadable(const CString& file) {
  if (CFile().Open(file, CFile::modeRead)) return true;
  AfxMessageBox(L"打开文件 \"" + ShownPath(file) + L"\" 失败");
  return false;
}

void GetLayerNamesByKeys(CStringArray& layers, std::initializer_list<const wchar_t*> keys) {
  // Asked once before the loop, so that a missing list brings one message and not one for each
  // key.
  if (!IsReadable(DataFilePath(L"layerdef.dat"))) return;
  for (const wchar_t* const key : keys) {
    TDPtrList<CString> names;
    GetSpecialLayersName(key, names);
    for (const CString& name : names) layers.Add(name);
  }
}
