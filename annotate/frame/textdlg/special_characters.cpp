// The special characters that the pickers offer, by category.
#include "annotate/frame/textdlg/special_characters.h"

// Holds the characters of six categories as plain strings and lists them in two orders, one for
// each picker. The place in a string is the cell, ten to a row, so inserting a character moves all
// that follow it. A string may have at most 60 characters, the cells of the grid.
static constexpr wchar_t greekLetters[] =
    L"ΑΒΓΔΕΖΗΘΙΚΛΜΝΞΟΠΡΣΤΥΦΧΨΩαβγδεζηθικλμνξοπ"
    L"ρστυφχψω";
// The 37 signs and three blanks fill four rows; the blanks are cells that give no character.
static constexpr wchar_t mathematicalSigns[] = L"≈≡＝≤≥＜＞≮≯∷±＋－×÷／∫∮∝∞∧∨∑∏∪∩∈∵∴⊥∥∠⌒⊙≌∽√   ";
static constexpr wchar_t romanNumerals[] = L"ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩⅪⅫⅰⅱⅲⅳⅴⅵⅶⅷⅸⅹ";
// Exactly 60 characters: the grid is full.
static constexpr wchar_t numberedMarks[] =
    L"⒈⒉⒊⒋⒌⒍⒎⒏⒐⒑⒒⒓⒔⒕⒖⒗⒘⒙⒚⒛"
    L"⑴⑵⑶⑷⑸⑹⑺⑻⑼⑽⑾⑿⒀⒁⒂⒃⒄⒅⒆⒇"
    L"①②③④⑤⑥⑦⑧⑨⑩㈠㈡㈢㈣㈤㈥㈦㈧㈨㈩";
static constexpr wchar_t punctuation[] =
    L"。，、；：？！．∶…—·ˉˇ‘’“”々～‖＂＇｀｜〃¨〔〕〈〉《》「」『』〖〗【"
    L"】（）［］｛｝";
static constexpr wchar_t specialSymbols[] = L"°′″＄￡￥‰％℃¤￠§№☆★○●◎◇◆□■△▲※→←↑↓〓＃＆＠＼＾＿￣▼▽";

const CharacterCategories specialCharacters{{{L"希腊字母", greekLetters},
                                             {L"数学符号", mathematicalSigns},
                                             {L"罗马数字", romanNumerals},
                                             {L"数字序号", numberedMarks},
                                             {L"标点符号", punctuation},
                                             {L"特殊符号", specialSymbols}}};

// Greek letters have index 1 here and 0 above, so an index remembered for one list does not fit
// the other.
const CharacterCategories specialCharactersNew{{{L"数学符号", mathematicalSigns},
                                                {L"希腊字母", greekLetters},
                                                {L"罗马数字", romanNumerals},
                                                {L"数字序号", numberedMarks},
                                                {L"标点符号", punctuation},
                                                {L"特殊字符", specialSymbols}}};
