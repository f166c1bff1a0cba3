// The special characters that the pickers offer, by category.
#pragma once

#include <array>

struct CharacterCategory {
  const wchar_t* name;
  const wchar_t* characters;  // one a cell; a blank is an empty cell
};
using CharacterCategories = std::array<CharacterCategory, 6>;

extern const CharacterCategories specialCharacters;     // in the order of CCharDlg
extern const CharacterCategories specialCharactersNew;  // in the order of CCharDlgNew
