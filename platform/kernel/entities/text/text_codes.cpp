// Finds the ^ codes of a text and cuts it into runs.
#include "platform/kernel/entities/text/text_codes.h"

#include <cwctype>

#include "platform/host/drawing/ads.h"

namespace {

// Cuts stored texts at their ^ codes and turns the pieces into runs, plain text or readable signs.
// CodeAt decides what begins at a place; SplitText and MarkCodes both rely on it, so cutting and
// marking agree on which carets are codes. SplitText gives a flat list of tokens. RunsOf opens
// superscripts, subscripts and underlines one level deeper, while PlainText recurses through
// nested pairs. WithPowers works in the other direction and writes ^U pairs into a text.
bool IsBreak(wchar_t c) {
  return c == L'\r' || c == L'\n';
}

int BreakLength(const CString& text, int place, int last) {
  return text[place] == L'\r' && place + 1 < last && text[place + 1] == L'\n' ? 2 : 1;
}

TextToken::Kind PairKind(wchar_t letter) {
  switch (letter) {
    case L'U':
      return TextToken::Superscript;
    case L'L':
      return TextToken::Subscript;
    case L'S':
      return TextToken::Overlined;
    case L'X':
      return TextToken::Underlined;
    case L'C':
      return TextToken::Circled;
  }
  return TextToken::Plain;
}

// Place of the code that closes the pair opened at `open`, or -1. Circles and overlines end with their line.
int ClosingCode(const CString& text, int open, int last) {
  const wchar_t letter = text[open + 1];
  const bool oneLine = letter == L'C' || letter == L'S';
  // The nearest code with the same letter closes the pair. Codes of other letters in between are
  // passed over, so ^Xa^U2^U b^X closes at its last ^X.
  for (int i = open + 2; i + 1 < last; i++) {
    if (text[i] == L'^' && text[i + 1] == letter) return i;
    if (oneLine && IsBreak(text[i])) return -1;
  }
  return -1;
}

// What begins at a place: a code with its token and the place behind it, or nothing.
struct CodeFound {
  // found without drawn means a code to step over that leaves no token, such as ^5 or an empty
  // pair ^U^U.
  bool found = false, drawn = false;
  TextToken token;
  int next = 0;
};

CodeFound CodeAt(const CString& text, int place, int last) {
  CodeFound code;
  if (text[place] != L'^' || place + 1 >= last) return code;
  const wchar_t letter = text[place + 1];
  if (letter >= L'1' && letter <= L'6') {
    code.found = true;
    code.drawn = letter <= L'4';
    code.token = {TextToken::GradeSign, place, place + 2};
    code.next = place + 2;
  } else if (PairKind(letter) != TextToken::Plain) {
    const int close = ClosingCode(text, place, last);
    // A pair without its partner counts as not found, so the callers take its caret as an ordinary
    // character.
    if (close < 0) return code;
    code.found = true;
    code.drawn = close > place + 2;
    // In m^U2^U the code begins at 1 and closes at 4: the token spans 3 to 4 and reading goes on
    // at 6.
    code.token = {PairKind(letter), place + 2, close};
    code.next = close + 2;
  }
  return code;
}

// Runs of a token that stands on its own; those within superscripts, subscripts and underlines are one run
// each.
void AppendRun(const CString& text, const TextToken& token, TextRun run, std::vector<TextRun>& runs) {
  switch (token.kind) {
    case TextToken::Superscript:
      run.level = TextRun::Raised;
      break;
    case TextToken::Subscript:
      run.level = TextRun::Lowered;
      break;
    case TextToken::Overlined:
      run.overlined = true;
      break;
    case TextToken::Underlined:
      run.underlined = true;
      break;
    case TextToken::Circled:
      run.circled = true;
      break;
    default:
      run.kind = token.kind;
  }
  run.first = token.first;
  run.last = token.last;
  run.text = text.Mid(token.first, token.last - token.first);
  // Depends on the order of the enum: the kinds behind LineBreak are pairs and may hold further
  // codes. After this the text can be shorter than last - first, while the bounds still describe
  // the stored text.
  if (token.kind > TextToken::LineBreak) run.text = WithoutCodes(run.text);
  runs.push_back(run);
}

void MarkCodes(const CString& text, int first, int last, std::vector<int>& places) {
  for (int i = first; i < last;) {
    const CodeFound code = CodeAt(text, i, last);
    if (!code.found) {
      i++;
      continue;
    }
    // m^U2^U gives -1, 1, 1, -1, 4, 4: both characters of a code carry the place of its caret.
    places[i] = places[i + 1] = i;
    if (code.token.kind != TextToken::GradeSign) {
      const int close = code.next - 2;
      places[close] = places[close + 1] = close;
      MarkCodes(text, i + 2, close, places);
    }
    i = code.next;
  }
}

}  // namespace

std::vector<int> CodePlaces(const CString& text) {
  std::vector<int> places(text.GetLength(), -1);
  MarkCodes(text, 0, text.GetLength(), places);
  return places;
}

std::vector<TextToken> SplitText(const CString& text, int first, int last) {
  std::vector<TextToken> tokens;
  bool runBegins = true, lineEmpty = true;
  for (int i = first; i < last;) {
    if (IsBreak(text[i])) {
      const int length = BreakLength(text, i, last);
      if (lineEmpty) tokens.push_back({TextToken::Plain, i, i});
      tokens.push_back({TextToken::LineBreak, i, i + length});
      i += length;
      runBegins = lineEmpty = true;
      continue;
    }
    if (const CodeFound code = CodeAt(text, i, last); code.found) {
      if (code.drawn) tokens.push_back(code.token);
      lineEmpty = lineEmpty && !code.drawn;
      i = code.next;
      runBegins = true;
      continue;
    }
    const int start = i;
    const bool blanks = runBegins && text[i] == L' ';
    // The first character is taken untested, since it is known to begin neither a break nor a
    // code. A stray caret is consumed this way and the outer loop always advances.
    do {
      i++;
    } while (i < last && !IsBreak(text[i]) && (blanks ? text[i] == L' ' : !CodeAt(text, i, last).found));
    tokens.push_back({blanks ? TextToken::Blanks : TextToken::Plain, start, i});
    runBegins = lineEmpty = false;
  }
  if (lineEmpty && !tokens.empty()) tokens.push_back({TextToken::Plain, last, last});
  return tokens;
}

std::vector<TextRun> RunsOf(const CString& text) {
  std::vector<TextRun> runs;
  for (const TextToken& token : SplitText(text, 0, text.GetLength())) {
    TextRun run;
    if (token.kind == TextToken::Superscript) run.level = TextRun::Raised;
    if (token.kind == TextToken::Subscript) run.level = TextRun::Lowered;
    run.underlined = token.kind == TextToken::Underlined;
    if (run.level == TextRun::Normal && !run.underlined) {
      AppendRun(text, token, run, runs);
    } else {
      // Splits the same text between the bounds of the token, so the places of the inner runs need
      // no shifting. A further pair in here becomes one run, flattened by AppendRun.
      for (const TextToken& inner : SplitText(text, token.first, token.last))
        AppendRun(text, inner, run, runs);
    }
  }
  return runs;
}

// Raised and lowered digits have signs of their own; letters stay as they are.
static CString WithLevel(CString text, TextToken::Kind level) {
  if (level != TextToken::Superscript && level != TextToken::Subscript) return text;
  // The two strings run in parallel: the place of a character in plain is the place of its sign.
  // Hyphen and minus sign both map to the raised minus.
  const CString plain = level == TextToken::Superscript ? L"0123456789+-−" : L"0123456789",
                signs = level == TextToken::Superscript ? L"⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁻" : L"₀₁₂₃₄₅₆₇₈₉";
  for (int i = 0; i < text.GetLength(); i++)
    if (const int sign = plain.Find(text[i]); sign >= 0) text.SetAt(i, signs[sign]);
  return text;
}

static CString PlainText(const CString& text, bool keepsGrades, TextToken::Kind level = TextToken::Plain) {
  CString plain;
  for (const TextToken& token : SplitText(text, 0, text.GetLength())) {
    const CString content = text.Mid(token.first, token.last - token.first);
    if (token.kind == TextToken::GradeSign && !keepsGrades) {
      plain += L"%%13";
      // The digit goes down by one: ^2 becomes %%131.
      plain += static_cast<wchar_t>(content[1] - 1);
    } else {
      // The innermost pair decides the level: in ^Xk^U3^U^X the 3 is raised although the outer
      // pair is an underline.
      plain += token.kind > TextToken::LineBreak ? PlainText(content, keepsGrades, token.kind)
                                                 : WithLevel(content, level);
    }
  }
  return plain;
}

CString WithoutCodes(const CString& text) {
  return PlainText(text, false);
}

CString ReadableText(const CString& text) {
  static constexpr wchar_t codes[] = L"cCdDpP%", signs[] = L"⌀⌀°°±±%";
  const CString plain = PlainText(text, true);
  CString readable;
  for (int i = 0; i < plain.GetLength(); i++) {
    // The third character is first tested for the end of the text, because wcschr would also find
    // the terminator of codes.
    const wchar_t* const code =
        plain.Mid(i, 2) == L"%%" && plain[i + 2] ? std::wcschr(codes, plain[i + 2]) : nullptr;
    readable += CString(code ? signs[code - codes] : plain[i]);
    if (code) i += 2;
  }
  return readable;
}

// HRB400E, also in brackets.
static bool EndsWithGrade(CString text) {
  text.TrimRight(L")）").TrimRight(L"E");
  return acutWcMatch(text, L"*[HRC][RP]B###,*[HRC][RP]BF###") == RTNORM;
}

// Signs of steel grades have a diameter behind them, or the name of the grade before them.
CString WithPowers(CString text) {
  const auto isBase = [](wchar_t c) {
    return (c < 0x80 && std::iswalnum(c)) || (c >= L'Α' && c <= L'ω') || c == L')' || c == L']' || c == L'）';
  };
  // Works from the end, so that inserted codes do not shift the places still to come. A second
  // digit behind the caret rules out a power: 35m^3 becomes 35m^U3^U, 8^220 stays.
  for (int at = text.GetLength() - 2; at > 0; at--)
    if (text[at] == L'^' && std::iswdigit(text[at + 1]) && !std::iswdigit(text[at + 2]) &&
        isBase(text[at - 1]) && !EndsWithGrade(text.Left(at)))
      text = text.Left(at) + L"^U" + text[at + 1] + L"^U" + text.Mid(at + 2);
  return text;
}

// Relies on text_ being declared before tokens_: members are initialised in that order, and the
// split reads text_.
TTextParser::TTextParser(const wchar_t* text)
    : text_(text), tokens_(SplitText(text_, 0, text_.GetLength())) {}

int TTextParser::GetNext(CString& token) {
  if (next_ == tokens_.size()) return 0;
  const TextToken& found = tokens_[next_++];
  token = text_.Mid(found.first, found.last - found.first);
  switch (found.kind) {
    case TextToken::Superscript:
      return 3;
    case TextToken::Subscript:
      return 4;
    case TextToken::Circled:
      return 7;
    case TextToken::Underlined:
      return 9;
    // Overlined runs end up here too: they are one run, so a caller need not parse them again.
    default:
      return 1;
  }
}
