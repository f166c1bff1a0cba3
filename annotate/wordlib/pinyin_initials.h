// Finding words by the first letter of their pinyin.
#pragma once

#include "platform/windows/base/text.h"

// A capital for each character that has one, "[" for a part of characters; letters, digits and signs of ASCII
// stand for themselves. Other signs give nothing.
CString PinyinInitials(const wchar_t* word);
