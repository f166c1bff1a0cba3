// The order in which sorted boxes and lists show texts.
#pragma once

// Signs, digits, Latin letters without case, then Chinese by pinyin. Below 0: a comes first; 0: equal but for
// case.
int CollateNoCase(const wchar_t* a, const wchar_t* b);
