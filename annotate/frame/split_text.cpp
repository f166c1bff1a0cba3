// Lists that stand in one text.
#include "annotate/frame/split_text.h"

// Joins lists into one text and cuts them apart again. The splitters all come down to
// SplitToStringArray, which keeps empty pieces between separators but adds none after a last one:
// "a&&b&" gives "a", "" and "b". SplitString passes these on, while SplitTextLines drops the empty
// ones. Nothing is escaped, so an item that contains the separator comes back as several.
int SplitToStringArray(const CString& text, CStringArray& pieces, const CString& separator) {
  for (int start = 0; start < text.GetLength();) {
    int end = text.Find(separator, start);
    if (end < 0) end = text.GetLength();
    pieces.Add(text.Mid(start, end - start));
    start = end + separator.GetLength();
  }
  return static_cast<int>(pieces.GetSize());
}

CString JoinStrings(const std::vector<CString>& fields) {
  CString text;
  for (size_t i = 0; i < fields.size(); i++) {
    if (i > 0) text += L"^@^";
    // Without the blank an empty last field would be lost, as "a^@^" splits into one field and
    // "a^@^ " into two.
    text += fields[i].IsEmpty() ? CString(L" ") : fields[i];
  }
  return text;
}

int SplitString(const wchar_t* text, const wchar_t* separator, std::vector<CString>& fields) {
  // Without a text the caller's fields stay as they were, though the number returned is 0.
  if (!text) return 0;
  // Without a separator the whole text is one field, even when it is empty.
  if (!separator) return fields = {text}, 1;
  CStringArray pieces;
  SplitToStringArray(text, pieces, separator);
  fields.assign(pieces.begin(), pieces.end());
  return static_cast<int>(fields.size());
}

CString JoinEntries(const std::vector<CString>& entries) {
  CString text;
  for (const CString& entry : entries) text += L"|" + entry;
  return text;
}

std::vector<CString> SplitEntries(const CString& text) {
  CStringArray entries;
  // The "|" in front of the first entry yields an empty first piece, which is dropped here.
  SplitTextLines(L"|", text, entries);
  return {entries.begin(), entries.end()};
}

CString JoinLayers(const CStringArray& layers, const wchar_t* separator) {
  CString text;
  for (const CString& name : layers) text += text.IsEmpty() ? name : separator + name;
  return text;
}

BOOL SplitLayerString(const CString& text, CStringArray& layers) {
  return SplitTextLines(L"&", text, layers);
}

BOOL SplitTextLines(const CString& separator, const CString& text, CStringArray& layers) {
  CStringArray pieces;
  SplitToStringArray(text, pieces, separator);
  layers.RemoveAll();
  for (const CString& piece : pieces)
    if (!piece.IsEmpty()) layers.Add(piece);
  return TRUE;
}
