// The ^ codes in the texts of all entities, and the runs that they cut a text into.
//
// Pairs: ^U superscript, ^L subscript, ^S overline, ^X underline, ^C circled. Single: ^1 to ^4 rebar grade
// signs, ^5 and ^6 draw nothing. A code without its partner is plain text. %% codes are no business of this
// file: they are signs.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

// A piece of a stored text between two codes. first and last bound its content, without its own pair of
// codes.
struct TextToken {
  enum Kind { Plain, Blanks, GradeSign, LineBreak, Superscript, Subscript, Overlined, Underlined, Circled };
  Kind kind = Plain;
  int first = 0, last = 0;
};

// Blanks that begin a run are a token of their own, so are grade signs and line breaks. An empty line between
// breaks is an empty plain token.
std::vector<TextToken> SplitText(const CString& text, int first, int last);

// A piece of text that is drawn in one go. Superscripts, subscripts and underlined runs fall into several of
// them; a circled or overlined run is always one.
struct TextRun {
  enum Level { Normal, Raised, Lowered };
  TextToken::Kind kind = TextToken::Plain;  // Plain, Blanks, GradeSign or LineBreak
  Level level = Normal;
  bool overlined = false, underlined = false, circled = false;
  int first = 0, last = 0;  // place of its content in the stored text
  CString text;             // that content without codes; "^1" to "^4" for a grade sign
};
std::vector<TextRun> RunsOf(const CString& text);

// For each character of a stored text the place where its ^ code begins, -1 outside codes.
std::vector<int> CodePlaces(const CString& text);

// The text without its ^ codes, for all that does not know them: raised and lowered digits become signs as ²
// and ₁, grade signs the %% codes that stand for the same signs.
CString WithoutCodes(const CString& text);
// The same as other programs show it: diameters, tolerances and degrees are signs, too. Codes of steel grades
// stay.
CString ReadableText(const CString& text);
// Other programs write powers as 35m^3, where ^3 would be the sign of a steel grade here: raised digits
// instead.
CString WithPowers(CString received);

// Reads a text token by token. The runs of a text and its tokens, parsed once more where they stand for
// several runs, agree one to one.
class TTextParser {
 public:
  explicit TTextParser(const wchar_t* text);
  explicit TTextParser(const char* text) : TTextParser(CString(text).GetString()) {}  // code page 936
  // Hands out the next token, without its outer pair of codes. 0 at the end, 3 a ^U run, 4 ^L, 7 ^C, 9 ^X, 1
  // any other.
  int GetNext(CString& token);

 private:
  CString text_;
  std::vector<TextToken> tokens_;
  size_t next_ = 0;
};
