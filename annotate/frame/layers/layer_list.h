// Lists of layer names, as users keep them for a command: in a text file and in edit boxes one name a line,
// in texts joined by "&".
#pragma once

#include "annotate/frame/split_text.h"

// The file of such a list: code page 936, or marked UTF-8 where a name needs it.
class CLayerFiltrationFileOperator {
 public:
  explicit CLayerFiltrationFileOperator(const wchar_t* path) : path_(path) {}
  BOOL ReadLayers(CStringArray& layers) const;  // adds the names it lacks; FALSE: the file cannot be read
  BOOL WriteLayers(const CStringArray& layers) const;  // FALSE: the file is as it was

 private:
  CString path_;
};

CString DataFilePath(const wchar_t* name);  // in the folder where the lists lie
bool IsReadable(const CString& file);       // if not, a message box says so

// The layer of this drawing that stands for it: "WALL" for "PLAN|WALL" of an attached one. That of a bound
// one is a layer like others.
CString WithoutReference(const CString& layer);

CString LiteralPattern(const CString& name);  // none of its signs is a wildcard
// For selection filters: matches exactly these names, whatever signs they hold; as keywords all names that
// hold one of them.
template <class Names>
CString LayerPattern(const Names& layers, bool asKeywords = false) {
  CString pattern;
  for (const CString& name : layers) {
    if (!pattern.IsEmpty()) pattern += L",";
    pattern += asKeywords ? L"*" + LiteralPattern(name) + L"*" : LiteralPattern(name);
  }
  return pattern;
}
CString LayerStringOfLines(CString text);  // lines joined by "&", none at the ends

bool AddLayer(CStringArray& layers, const CString& name);  // unless it is in; case counts
// The layers that the package names for these kinds. Without its list a message box says so.
void GetLayerNamesByKeys(CStringArray& layers, std::initializer_list<const wchar_t*> keys);
void AddLayersToList(const CStringArray& layers, CStringList& list);  // likewise
