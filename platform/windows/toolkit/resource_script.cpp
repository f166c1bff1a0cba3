// The reader of resource scripts: words first, then statements.
#include "platform/windows/toolkit/resource_script.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Turns the text of a resource script into words, reads statements from them, and fills the maps
// of one Content. The words are made in one pass that ends with an End word, and the reader walks
// over them with a single index, looking one word ahead at most. What cannot be read is thrown as
// a Fault and caught by the loop over statements or by the loop over a dialog's controls, which
// notes it and skips on. Both passes add to the same list of faults, and that list becomes the
// error lines at the very end.
struct Word {
  // Kind decides how the reader may use a word: only a Text can be a caption or file name, and a
  // Text never counts as a keyword, whatever it says.
  enum Kind { Name, Number, Text, Mark, End } kind = End;
  std::string text;
  // The line is that on which the word begins. Error lines, the joining of neighbouring texts and
  // the skipping after a fault all depend on it.
  int number = 0, line = 0;
};

// Serves both as the exception that breaks off a statement and as the entry kept in the list of
// faults.
struct Fault {
  std::string what;
  int line;
};

// Splits the script into words and drops blanks, comments and lines that begin with "#". A fault
// here does not stop the pass: it is noted and the word is kept, so the reader can still make use
// of the statement.
std::vector<Word> Words(const std::string& script, std::vector<Fault>& faults) {
  std::vector<Word> words;
  int line = 1;
  size_t at = 0;
  // Gives a zero character beyond the end, so the tests for two-character marks need no bounds
  // check of their own.
  const auto peek = [&](size_t ahead) { return at + ahead < script.size() ? script[at + ahead] : '\0'; };
  // A UTF-8 byte order mark would otherwise become three marks before the first statement.
  if (script.rfind("\xEF\xBB\xBF", 0) == 0) at = 3;
  bool fresh = true;  // nothing but blanks on this line so far
  while (at < script.size()) {
    const char c = script[at];
    if (c == '\n') {
      line++, at++, fresh = true;
    } else if (static_cast<unsigned char>(c) <= ' ') {
      at++;
    } else if ((c == '/' && peek(1) == '/') || (c == '#' && fresh)) {
      while (at < script.size() && script[at] != '\n') at++;
    } else if (c == '/' && peek(1) == '*') {
      // Without its closing mark a comment runs to the end of the script. The line breaks inside
      // it are counted, or the lines of all later words would be too low.
      const size_t end = script.find("*/", at + 2);
      const size_t stop = end == std::string::npos ? script.size() : end + 2;
      line += static_cast<int>(std::count(script.begin() + at, script.begin() + stop, '\n'));
      at = stop;
    } else if (c == '"') {
      // The word is made before its characters are read, with the line of the opening quote.
      Word word{Word::Text, "", 0, line};
      bool closed = false;
      for (at++; at < script.size() && script[at] != '\n'; at++) {
        // A quote closes the text only if no second quote follows. With "a""b" the first inner
        // quote is stepped over and the second is added, which gives a"b.
        if (script[at] == '"' && peek(1) != '"') {
          at++, closed = true;
          break;
        }
        if (script[at] == '"') {
          at++;  // a doubled quote
        } else if (script[at] == '\\' && at + 1 < script.size()) {
          const char next = script[++at];
          word.text += next == 'n' ? '\n' : next == 'r' ? '\r' : next == 't' ? '\t' : next;
          continue;
        }
        word.text += script[at];
      }
      if (!closed) faults.push_back({"a text is not closed", line});
      words.push_back(word);
      fresh = false;
    } else if (std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-') {
      // A minus sign can begin a word but not continue it: "-1" is one word, while "5-3" becomes 5
      // and -3.
      size_t end = at + 1;
      while (end < script.size() &&
             (std::isalnum(static_cast<unsigned char>(script[end])) || script[end] == '_'))
        end++;
      Word word{Word::Name, script.substr(at, end - at), 0, line};
      char* rest = nullptr;
      // Base 0 lets the prefix decide: 10 is ten, 0x10 is sixteen and 010 is eight.
      const long number = std::strtol(word.text.c_str(), &rest, 0);
      // The whole word must be used up, but for one L at its end: 12L is the number 12, 12AB stays
      // a name. The last test keeps a lone "L" a name, since there nothing was converted.
      if (*rest == 0 || ((*rest == 'L' || *rest == 'l') && rest[1] == 0 && rest != word.text.c_str())) {
        word.kind = Word::Number;
        word.number = static_cast<int>(number);
      }
      words.push_back(word);
      at = end;
      fresh = false;
    } else {
      // Commas, bars, brackets and braces arrive here as words of one character, which Is()
      // compares like names.
      words.push_back({Word::Mark, std::string(1, c), 0, line});
      at++;
      fresh = false;
    }
  }
  // The reader counts on this last word: thanks to it the list is never empty, and there is a word
  // behind each one that is not the End.
  words.push_back({Word::End, "", 0, line});
  return words;
}

// Finds the value of a style by its name. The names must match in case, unlike the keywords of the
// script.
const std::map<std::string, DWORD>& Styles() {
// Writes the name once as text and once as value, so the two cannot drift apart.
#define STYLE(name) \
  { #name, name }
  // Built at the first call and shared by all readers. Styles of different classes may have the
  // same value, as BS_LEFT and ES_NOHIDESEL do, since only the name is looked up. ES_LEFT is zero
  // and changes nothing, but must be listed so as not to be an unknown style.
  static const std::map<std::string, DWORD> styles = {STYLE(WS_POPUP),
                                                      STYLE(WS_CHILD),
                                                      STYLE(WS_VISIBLE),
                                                      STYLE(WS_DISABLED),
                                                      STYLE(WS_CLIPSIBLINGS),
                                                      STYLE(WS_CLIPCHILDREN),
                                                      STYLE(WS_CAPTION),
                                                      STYLE(WS_BORDER),
                                                      STYLE(WS_VSCROLL),
                                                      STYLE(WS_HSCROLL),
                                                      STYLE(WS_SYSMENU),
                                                      STYLE(WS_THICKFRAME),
                                                      STYLE(WS_GROUP),
                                                      STYLE(WS_TABSTOP),
                                                      STYLE(WS_MINIMIZEBOX),
                                                      STYLE(WS_MAXIMIZEBOX),
                                                      STYLE(WS_EX_TOPMOST),
                                                      STYLE(WS_EX_TRANSPARENT),
                                                      STYLE(WS_EX_TOOLWINDOW),
                                                      STYLE(WS_EX_CLIENTEDGE),
                                                      {"WS_EX_STATICEDGE", 0x20000},
                                                      {"WS_EX_CONTROLPARENT", 0x10000},
                                                      STYLE(DS_SETFONT),
                                                      {"DS_SHELLFONT", 0x48},
                                                      {"DS_FIXEDSYS", 8},
                                                      {"DS_3DLOOK", 4},
                                                      STYLE(DS_MODALFRAME),
                                                      STYLE(DS_CONTROL),
                                                      STYLE(DS_CENTER),
                                                      STYLE(SS_LEFT),
                                                      STYLE(SS_CENTER),
                                                      STYLE(SS_RIGHT),
                                                      STYLE(SS_ICON),
                                                      STYLE(SS_BLACKFRAME),
                                                      STYLE(SS_GRAYFRAME),
                                                      STYLE(SS_BITMAP),
                                                      STYLE(SS_ETCHEDHORZ),
                                                      STYLE(SS_ETCHEDVERT),
                                                      STYLE(SS_ETCHEDFRAME),
                                                      STYLE(SS_NOTIFY),
                                                      STYLE(SS_CENTERIMAGE),
                                                      STYLE(SS_SUNKEN),
                                                      {"SS_NOPREFIX", 0x80},
                                                      {"SS_REALSIZEIMAGE", 0x800},
                                                      STYLE(SS_LEFTNOWORDWRAP),
                                                      STYLE(SS_SIMPLE),
                                                      STYLE(BS_PUSHBUTTON),
                                                      STYLE(BS_DEFPUSHBUTTON),
                                                      STYLE(BS_CHECKBOX),
                                                      STYLE(BS_AUTOCHECKBOX),
                                                      STYLE(BS_RADIOBUTTON),
                                                      STYLE(BS_GROUPBOX),
                                                      STYLE(BS_AUTORADIOBUTTON),
                                                      STYLE(BS_OWNERDRAW),
                                                      STYLE(BS_ICON),
                                                      STYLE(BS_BITMAP),
                                                      STYLE(BS_PUSHLIKE),
                                                      STYLE(BS_NOTIFY),
                                                      STYLE(BS_FLAT),
                                                      {"BS_CENTER", 0x300},
                                                      {"BS_LEFT", 0x100},
                                                      {"BS_VCENTER", 0xC00},
                                                      {"BS_MULTILINE", 0x2000},
                                                      {"ES_LEFT", 0},
                                                      STYLE(ES_CENTER),
                                                      STYLE(ES_RIGHT),
                                                      STYLE(ES_MULTILINE),
                                                      STYLE(ES_AUTOVSCROLL),
                                                      STYLE(ES_AUTOHSCROLL),
                                                      STYLE(ES_READONLY),
                                                      STYLE(ES_WANTRETURN),
                                                      STYLE(ES_NUMBER),
                                                      {"ES_NOHIDESEL", 0x100},
                                                      STYLE(CBS_SIMPLE),
                                                      STYLE(CBS_DROPDOWN),
                                                      STYLE(CBS_DROPDOWNLIST),
                                                      STYLE(CBS_OWNERDRAWFIXED),
                                                      STYLE(CBS_OWNERDRAWVARIABLE),
                                                      STYLE(CBS_AUTOHSCROLL),
                                                      STYLE(CBS_SORT),
                                                      STYLE(CBS_HASSTRINGS),
                                                      STYLE(CBS_NOINTEGRALHEIGHT),
                                                      STYLE(CBS_DISABLENOSCROLL),
                                                      STYLE(LBS_NOTIFY),
                                                      STYLE(LBS_SORT),
                                                      STYLE(LBS_MULTIPLESEL),
                                                      STYLE(LBS_OWNERDRAWFIXED),
                                                      STYLE(LBS_HASSTRINGS),
                                                      STYLE(LBS_NOINTEGRALHEIGHT),
                                                      STYLE(LBS_EXTENDEDSEL),
                                                      STYLE(LVS_REPORT),
                                                      STYLE(LVS_SINGLESEL),
                                                      STYLE(LVS_SHOWSELALWAYS),
                                                      STYLE(LVS_NOCOLUMNHEADER),
                                                      STYLE(LVS_NOSORTHEADER),
                                                      STYLE(TVS_HASBUTTONS),
                                                      STYLE(TVS_HASLINES),
                                                      STYLE(TVS_LINESATROOT),
                                                      STYLE(TVS_EDITLABELS),
                                                      STYLE(TVS_SHOWSELALWAYS),
                                                      STYLE(TVS_CHECKBOXES),
                                                      STYLE(TVS_FULLROWSELECT),
                                                      STYLE(UDS_WRAP),
                                                      STYLE(UDS_SETBUDDYINT),
                                                      STYLE(UDS_ALIGNRIGHT),
                                                      STYLE(UDS_ALIGNLEFT),
                                                      STYLE(UDS_AUTOBUDDY),
                                                      STYLE(UDS_ARROWKEYS),
                                                      STYLE(UDS_HORZ),
                                                      STYLE(UDS_NOTHOUSANDS),
                                                      STYLE(UDS_HOTTRACK)};
#undef STYLE
  return styles;
}

// One short form of a control: the class it stands for, the styles it brings along besides
// WS_CHILD and WS_VISIBLE, and whether a caption comes before the id.
struct ControlWord {
  const char *word, *kind;
  DWORD style;
  bool hasText;
};
// Words are compared whole, so the order of the rows does not matter. A row with false at its end
// makes Control() expect the id right after the word, as in EDITTEXT 5, 10, 20, 60, 12.
const ControlWord kControls[] = {
    {"LTEXT", "Static", SS_LEFT | WS_GROUP, true},
    {"CTEXT", "Static", SS_CENTER | WS_GROUP, true},
    {"RTEXT", "Static", SS_RIGHT | WS_GROUP, true},
    {"ICON", "Static", SS_ICON, true},
    {"GROUPBOX", "Button", BS_GROUPBOX, true},
    {"PUSHBUTTON", "Button", BS_PUSHBUTTON | WS_TABSTOP, true},
    {"DEFPUSHBUTTON", "Button", BS_DEFPUSHBUTTON | WS_TABSTOP, true},
    {"CHECKBOX", "Button", BS_CHECKBOX | WS_TABSTOP, true},
    {"AUTOCHECKBOX", "Button", BS_AUTOCHECKBOX | WS_TABSTOP, true},
    {"RADIOBUTTON", "Button", BS_RADIOBUTTON, true},
    {"AUTORADIOBUTTON", "Button", BS_AUTORADIOBUTTON, true},
    {"EDITTEXT", "Edit", WS_BORDER | WS_TABSTOP, false},
    {"COMBOBOX", "ComboBox", WS_TABSTOP, false},
    {"LISTBOX", "ListBox", LBS_NOTIFY | WS_BORDER, false},
};
// The classes that a CONTROL statement may name. The spelling here is the one that goes into the
// template: "STATIC" in a script becomes "Static", on which the comparison at the end of Control()
// relies.
const char* const kClasses[] = {"Static",          "Button",         "Edit",          "ComboBox",
                                "ListBox",         "SysListView32",  "SysTreeView32", "SysTabControl32",
                                "msctls_updown32", "ToolbarWindow32"};

// Compares without regard to case. As both ends are given to std::equal, the lengths must agree
// too, so "CON" does not pass for "CONTROL".
bool SameName(const std::string& a, const char* b) {
  return std::equal(a.begin(), a.end(), b, b + std::char_traits<char>::length(b),
                    [](char x, char y) { return std::tolower(x) == std::tolower(y); });
}

// Reads by descent: Statement() calls Dialog(), which calls Control(), and these call the small
// methods that take single words. Only Take() moves the index forward, and a method that fails
// leaves the offending word untaken, which the skipping after a fault builds on.
class Reader {
 public:
  // The words must end with an End word. The faults and the content are only referred to and have
  // to outlive the reader.
  Reader(std::vector<Word> words, std::vector<Fault>& faults, ResourceFolder::Content& into,
         std::string folder)
      : words_(std::move(words)), faults_(faults), into_(into), folder_(std::move(folder)) {}

  void Run() {
    while (Now().kind != Word::End) {
      // Kept from before the statement is read, because SkipStatement() must know where the
      // damaged one began.
      const int line = Now().line;
      try {
        Statement();
      } catch (const Fault& fault) {
        faults_.push_back(fault);
        SkipStatement(line);
      }
    }
  }

 private:
  const Word& Now() const { return words_[at_]; }
  // Stops at the End word instead of passing it, so Now() has a word at any time and taking too
  // often does no harm. The words do not change after construction, so the reference stays good
  // after the step.
  const Word& Take() { return words_[at_ + 1 < words_.size() ? at_++ : at_]; }
  // The fault stands where the statement broke off, not on the next line.
  [[noreturn]] void Fail(const std::string& what) const {
    throw Fault{what, at_ ? words_[at_ - 1].line : Now().line};
  }
  // A quoted "END" in a table of texts must not close the block, hence the test for Text.
  bool Is(const char* name) const { return Now().kind != Word::Text && SameName(Now().text, name); }
  // Steps on only if the word matches, so it serves for optional words as well as for choosing
  // between statements.
  bool Accept(const char* name) {
    if (!Is(name)) return false;
    Take();
    return true;
  }
  // BEGIN and the brace are interchangeable, and a block opened by one may be closed by the other.
  bool AtBegin() const { return Is("BEGIN") || Is("{"); }
  bool AtEnd() const { return Is("END") || Is("}"); }
  void Begin() {
    if (!AtBegin()) Fail("BEGIN expected");
    Take();
  }
  int Number() {
    if (Now().kind != Word::Number) Fail("a number expected instead of \"" + Now().text + "\"");
    return Take().number;
  }
  // The comma belongs to the number behind it, so a row of numbers is read as Number() and then
  // NextNumber() for each further one.
  int NextNumber() {
    if (!Accept(",")) Fail("a comma expected before \"" + Now().text + "\"");
    return Number();
  }
  // Joins texts that follow each other on the same line: "ab" "cd" gives abcd. A text on the next
  // line is left alone, as it may belong to something else.
  std::string Text() {
    if (Now().kind != Word::Text) Fail("a text expected instead of \"" + Now().text + "\"");
    std::string text = Take().text;
    while (Now().kind == Word::Text && Now().line == words_[at_ - 1].line) text += Take().text;
    return text;
  }

  // Names and numbers joined by "|"; NOT takes a style away from those given before or by default.
  DWORD Style(DWORD style) {
    // Works from left to right on the styles handed in. Starting with WS_CHILD | WS_VISIBLE, the
    // words NOT WS_VISIBLE | WS_BORDER first leave WS_CHILD and then give WS_CHILD | WS_BORDER.
    do {
      const bool open = Accept("(");
      const bool not_ = Accept("NOT");
      DWORD value = 0;
      if (Now().kind == Word::Number) {
        value = static_cast<DWORD>(Take().number);
      } else {
        const auto found = Styles().find(Now().text);
        if (found == Styles().end()) Fail("unknown style \"" + Now().text + "\"");
        value = found->second;
        Take();
      }
      style = not_ ? style & ~value : style | value;
      if (open) Accept(")");
    } while (Accept("|"));
    return style;
  }

  void Statement() {
    // The only kinds of statement without an id in front are this one and LANGUAGE, so they are
    // tried before Number().
    if (Accept("STRINGTABLE")) {
      while (!AtBegin() && Now().kind != Word::End) Take();  // memory and language options
      for (Begin(); !AtEnd();) {
        // Also ends the loop when the script stops without END: the End word is no number and
        // raises a fault.
        const int id = Number();
        Accept(",");
        // A later text replaces an earlier one with the same id, whereas a second dialog, tool bar
        // or picture is an error. Texts stored before a fault in the table stay.
        into_.texts[id] = CString(FromUtf8(Text()));
      }
      Take();
      return;
    }
    if (Accept("LANGUAGE")) {
      // Both parts must be written as numbers. They are read only to get past them.
      Number();
      NextNumber();
      return;
    }
    // Ids have to be numbers already; a symbolic name raises a fault here.
    const int id = Number();
    if (Is("DIALOGEX") || Is("DIALOG")) {
      Take();
      Dialog(id);
    } else if (Accept("TOOLBAR")) {
      // Filled apart and stored only after END, so a tool bar with a fault leaves nothing behind.
      // In its list of buttons 0 stands for a separator.
      ToolBarTemplate bar;
      bar.image.cx = Number();
      bar.image.cy = NextNumber();
      for (Begin(); !AtEnd();) {
        if (Accept("BUTTON"))
          bar.buttons.push_back(Number());
        else if (Accept("SEPARATOR"))
          bar.buttons.push_back(0);
        else
          Fail("BUTTON or SEPARATOR expected");
      }
      Take();
      if (!into_.toolBars.emplace(id, bar).second) Fail("tool bar " + std::to_string(id) + " stands twice");
    } else if (Now().kind == Word::Name) {
      // Compared exactly, so these kinds must be in capitals. The word becomes part of the key
      // under which the picture is found.
      std::string kind = Take().text;
      if (kind != "BITMAP" && kind != "ICON" && kind != "PNG" && kind != "CURSOR")
        Fail("unknown kind \"" + kind + "\"");
      const std::string file = Text();
      // Kind and id together form the key, so ICON 5 and BITMAP 5 can stand side by side. With the
      // folder "res", the text "a.ico" is stored as "res/a.ico". Of two equal keys the first
      // stays.
      if (!into_.pictures.emplace(std::pair(kind, id), folder_ + "/" + file).second)
        Fail(kind + " " + std::to_string(id) + " stands twice");
    } else {
      Fail("a kind of resource expected");
    }
  }

  // Reads the place, then the head in any order up to BEGIN, then the controls. The dialog is
  // stored only after its END; a control with a fault is left out, while a fault in the head loses
  // the whole dialog.
  void Dialog(int id) {
    DialogTemplate dialog;
    dialog.id = id;
    // Holds only for a dialog without a STYLE line, as that one starts again from 0.
    dialog.style = WS_POPUP | WS_BORDER | WS_SYSMENU;
    dialog.size.left = Number();
    dialog.size.top = NextNumber();
    // The third and fourth numbers are stored as they stand: 10, 20, 100, 50 gives right 100 and
    // bottom 50, so these two hold the width and the height.
    dialog.size.right = NextNumber();
    dialog.size.bottom = NextNumber();
    while (!AtBegin()) {
      if (Accept("STYLE")) {
        dialog.style = Style(0);
      } else if (Accept("EXSTYLE")) {
        // Read for its words alone: an unknown name is still reported, but the value is dropped.
        Style(0);
      } else if (Accept("CAPTION")) {
        dialog.caption = CString(FromUtf8(Text()));
      } else if (Accept("FONT")) {
        dialog.fontSize = Number();
        Accept(",");
        // The numbers that may follow the name of the font are passed over by the next line.
        dialog.font = CString(FromUtf8(Text()));
        while (Accept(",")) Number();
      } else if (Accept("LANGUAGE")) {
        Number();
        NextNumber();
      } else {
        Fail("\"" + Now().text + "\" in the head of dialog " + std::to_string(id));
      }
    }
    for (Begin(); !AtEnd();) {
      // Must come before Control(): at the End word that would fail without taking anything, its
      // fault would be caught below, and the loop would never finish. Thrown outside the inner
      // try, this one reaches Run().
      if (Now().kind == Word::End) Fail("dialog " + std::to_string(id) + " has no END");
      const int line = Now().line;
      try {
        dialog.controls.push_back(Control());
      } catch (const Fault& fault) {
        faults_.push_back(fault);
        while (Now().kind != Word::End && Now().line <= std::max(line, fault.line) && !AtEnd()) Take();
      }
    }
    Take();
    if (!into_.dialogs.emplace(id, dialog).second) Fail("dialog " + std::to_string(id) + " stands twice");
  }

  // A number names a picture, a text is shown or names one in quotes. The comma behind it is
  // required in both forms.
  void Caption(ControlTemplate& control) {
    if (Now().kind == Word::Number)
      control.imageId = Take().number;
    else
      control.text = CString(FromUtf8(Text()));
    if (!Accept(",")) Fail("a comma expected after the text");
  }
  void Place(ControlTemplate& control) {
    control.place = {0, 0, 0, 0};
    // Each side takes a comma and a number, so the caller must leave the first comma untaken. As
    // with dialogs, right and bottom receive width and height.
    for (LONG* side : {&control.place.left, &control.place.top, &control.place.right, &control.place.bottom})
      *side = NextNumber();
  }

  // CONTROL has the order caption, id, class, style, place; the short forms have caption, id,
  // place and then perhaps a style. LTEXT "Name", 5, 10, 20, 40, 8 becomes a Static with id 5 at
  // 10, 20, 40 wide and 8 high.
  ControlTemplate Control() {
    ControlTemplate control;
    if (Accept("CONTROL")) {
      Caption(control);
      control.id = Number();
      if (!Accept(",")) Fail("a comma expected after the id");
      const std::string kind = Text();
      for (const char* known : kClasses)
        if (SameName(kind, known)) control.kind = known;
      if (control.kind.empty()) Fail("unknown control class \"" + kind + "\"");
      if (!Accept(",")) Fail("a comma expected after the class");
      // Visible unless the script says NOT WS_VISIBLE, since the given styles are added to these
      // two.
      control.style = Style(WS_CHILD | WS_VISIBLE);
      Place(control);
      if (Accept(",")) Style(0);
    } else {
      const auto known = std::find_if(std::begin(kControls), std::end(kControls),
                                      [&](const auto& word) { return Is(word.word); });
      if (known == std::end(kControls)) Fail("unknown control \"" + Now().text + "\"");
      Take();
      control.kind = known->kind;
      control.style = known->style | WS_CHILD | WS_VISIBLE;
      if (known->hasText) Caption(control);
      control.id = Number();
      Place(control);
      // The script's styles are added to those of the short form. An EDITTEXT loses its border
      // only by NOT WS_BORDER, and keeps WS_TABSTOP even then.
      if (Accept(",")) control.style = Style(control.style);
      if (Accept(",")) Style(0);
    }
    // The types of a Static are numbers within a mask and not single bits, so they are compared as
    // a whole. A picture's id may also be quoted: "123" gives 123, while a text without leading
    // digits gives 0 and so no picture.
    if ((control.style & (SS_TYPEMASK)) == SS_BITMAP && control.kind == "Static" && !control.imageId)
      control.imageId = std::atoi(ToUtf8(control.text.Std()).c_str());
    return control;
  }

  // To the end of the block that the damaged statement opened, or to the next line.
  void SkipStatement(int line) {
    // Stays 0 if the fault came after BEGIN, which is then taken already; the first END brings it
    // to -1 and ends the skipping just as well.
    int depth = 0;
    while (Now().kind != Word::End) {
      if (AtBegin()) depth++;
      const bool end = AtEnd();
      // A new statement is a number at the start of a later line with a name behind it. A row such
      // as 5 "text" in a table does not look like that. Being on a later line also means that
      // there is a word before this one, which the last test reads.
      if (depth == 0 && !end && Now().line > line && Now().kind == Word::Number &&
          words_[at_ + 1].kind == Word::Name && words_[at_ - 1].line < Now().line)
        return;
      Take();
      if (end && --depth <= 0) return;
    }
  }

  std::vector<Word> words_;
  std::vector<Fault>& faults_;
  ResourceFolder::Content& into_;
  std::string folder_;
  // Index of the word that Now() gives; it stops at the End word.
  size_t at_ = 0;
};

}  // namespace

void ReadResourceScript(const std::string& text, const std::string& name, const std::string& folder,
                        ResourceFolder::Content& into) {
  // Gathers the faults of both passes. Those of the words come first, so the error lines are not
  // in the order of the script.
  std::vector<Fault> faults;
  auto words = Words(text, faults);
  // Adds to what the content already holds, so an id that an earlier script used for a dialog,
  // tool bar or picture of the same kind counts as standing twice.
  Reader(std::move(words), faults, into, folder).Run();
  for (const Fault& fault : faults)
    into.errors.push_back(name + ":" + std::to_string(fault.line) + ": " + fault.what);
}
