// Matching typed text with keywords.
#include "platform/host/prompts/keywords.h"

#include <algorithm>

#include "platform/host/editor/typed_values.h"

// Splits a keyword list into typed and reported words and matches input against the typed ones.
// The two lists run parallel: the index that Find returns for a typed word picks the reported
// word. Input is brought to plain signs and trimmed before it is compared.
static std::vector<CString> Words(const CString& list) {
  std::vector<CString> words;
  int position = 0;
  for (CString word = list.Tokenize(L" ", position); !word.IsEmpty(); word = list.Tokenize(L" ", position))
    words.push_back(word);
  return words;
}

KeywordList::KeywordList(const CString& list) {
  const int underscore = list.Find(L'_');
  typed_ = Words(underscore < 0 ? list : list.Left(underscore));
  if (underscore >= 0) reported_ = Words(list.Mid(underscore + 1));
  if (typed_.empty()) typed_ = reported_;
  // Reported() does not check its index, so each typed word needs a partner: "A B_X" reports X and
  // B.
  for (size_t i = reported_.size(); i < typed_.size(); i++) reported_.push_back(typed_[i]);
}

int KeywordList::Find(const CString& typed) const {
  const CString text = PlainSigns(typed).Trim();
  const int length = text.GetLength();
  if (length == 0) return -1;
  for (size_t i = 0; i < typed_.size(); i++) {
    const CString& word = typed_[i];
    const auto& letters = word.Std();
    const auto lastCapital =
        std::find_if(letters.rbegin(), letters.rend(), [](wchar_t c) { return c >= L'A' && c <= L'Z'; });
    // Counts the letters up to and including the last capital: 1 for "Go", 2 for "LType", 0 for a
    // word without capitals. Where several words fit, the first wins.
    const auto needed = letters.rend() - lastCapital;
    if (length >= needed && word.Left(length).CompareNoCase(text) == 0) return static_cast<int>(i);
  }
  return -1;
}

CString KeywordList::FindLetter(const CString& typed) const {
  const CString text = PlainSigns(typed).Trim().MakeUpper();
  if (text.GetLength() != 1) return {};
  for (const auto& word : typed_) {
    const auto& letters = word.Std();
    const bool allCapitals =
        std::all_of(letters.begin(), letters.end(), [](wchar_t c) { return c >= L'A' && c <= L'Z'; });
    if (letters.size() > 1 && allCapitals && word.Find(text) >= 0) return text;
  }
  return {};
}
