// Lists that stand in one text.
#include "annotate/frame/split_text.h"

int SplitToStringArray(const CString& text, CStringArray& pieces, wchar_t separator) {
  for (int start = 0; start < text.GetLength();) {
    int end = text.Find(separator, start);
    if (end < 0) end = text.GetLength();
    pieces.Add(text.Mid(start, end - start));
    start = end + 1;
  }
  return static_cast<int>(pieces.GetSize());
}
