// What the buttons of the character toolbars do to the text of a dialog.
#include "annotate/frame/textdlg/insertions.h"

#include "platform/kernel/services/options.h"

namespace {
// Turns the command id of a toolbar button into an Insertion, the kind of change and, for Wrap and
// Replace, the code to put in. Constant tables hold the pairs, and the three public functions
// search them through Find; they differ in which tables they ask and in what order. For product 2
// a short table is asked first and overrides the usual one. An id that no table holds gives an
// Insertion of kind None, so callers may pass any command.
struct Button {
  UINT command;
  Insertion insertion;
};

// Count is deduced from the array, so tables of any length need no end mark. The first match wins.
// The pointer leads into the table itself, which is static and outlives every caller.
template <size_t Count>
const Insertion* Find(const Button (&buttons)[Count], UINT command) {
  for (const Button& button : buttons)
    if (button.command == command) return &button.insertion;
  return nullptr;
}
}  // namespace

// The last three rows give no code and keep the default empty string; their kind alone tells what
// to do.
static constexpr Button toolBar[] = {
    {32772, {Insertion::Wrap, L"^L"}},
    {32773, {Insertion::Wrap, L"^U"}},
    {32800, {Insertion::Wrap, L"^C"}},
    {32801, {Insertion::Wrap, L"^X"}},
    {32774, {Insertion::Replace, L"%%d"}},
    {32775, {Insertion::Replace, L"%%p"}},
    {32780, {Insertion::Replace, L"%%c"}},
    {32776, {Insertion::Replace, L"%%%"}},
    {32781, {Insertion::Replace, L"^1"}},
    {32777, {Insertion::Replace, L"^2"}},
    {32778, {Insertion::Replace, L"^3"}},
    {32779, {Insertion::Replace, L"^4"}},
    {33004, {Insertion::Replace, L"%%134"}},
    {33005, {Insertion::Replace, L"%%135"}},
    {33006, {Insertion::Replace, L"%%136"}},
    {33007, {Insertion::Replace, L"%%137"}},
    {33008, {Insertion::Replace, L"%%139"}},
    {32771, {Insertion::SpecialCharacter}},
    {32782, {Insertion::Word}},
    {32802, {Insertion::TextOfDrawing}},
};

// Steel grades of product 2.
static constexpr Button toolBarOfProduct2[] = {
    {32781, {Insertion::Replace, L"%%130"}},
    {32777, {Insertion::Replace, L"%%131"}},
    {32778, {Insertion::Replace, L"%%132"}},
    {32779, {Insertion::Replace, L"%%133"}},
};

// Steel sections of product 2 in the newer dialogs.
static constexpr Button toolBarNewOfProduct2[] = {
    {32781, {Insertion::Replace, L"%%150"}}, {32777, {Insertion::Replace, L"%%151"}},
    {32778, {Insertion::Replace, L"%%152"}}, {32779, {Insertion::Replace, L"%%153"}},
    {33004, {Insertion::Replace, L"%%154"}}, {33005, {Insertion::Replace, L"%%155"}},
    {33006, {Insertion::Replace, L"%%156"}}, {33007, {Insertion::Replace, L"%%157"}},
    {33008, {Insertion::Replace, L"%%158"}},
};

// These ids occur in none of the tables above. Grades and sections have buttons of their own here,
// so no product needs an override.
static constexpr Button floatBars[] = {
    {32876, {Insertion::Wrap, L"^U"}},
    {32877, {Insertion::Wrap, L"^L"}},
    {32878, {Insertion::Wrap, L"^S"}},
    {32879, {Insertion::Wrap, L"^X"}},
    {32880, {Insertion::Wrap, L"^C"}},
    {32881, {Insertion::Replace, L"≠"}},
    {32882, {Insertion::Replace, L"%%c"}},
    {32883, {Insertion::Replace, L"%%%"}},
    {32884, {Insertion::Replace, L"%%d"}},
    {32885, {Insertion::Replace, L"%%p"}},
    {32886, {Insertion::TextOfDrawing}},
    {32887, {Insertion::SpecialCharacter}},
    {32888, {Insertion::Word}},
    {32889, {Insertion::Replace, L"%%130"}},
    {32890, {Insertion::Replace, L"%%131"}},
    {32891, {Insertion::Replace, L"%%132"}},
    {32892, {Insertion::Replace, L"%%133"}},
    {32893, {Insertion::Replace, L"%%134"}},
    {32894, {Insertion::Replace, L"%%135"}},
    {32895, {Insertion::Replace, L"%%136"}},
    {32896, {Insertion::Replace, L"%%137"}},
    {32897, {Insertion::Replace, L"%%138"}},
    {32898, {Insertion::Replace, L"%%139"}},
    {32899, {Insertion::Replace, L"%%140"}},
    {32900, {Insertion::Replace, L"%%141"}},
    {32901, {Insertion::Replace, L"%%142"}},
    {32837, {Insertion::Replace, L"%%150"}},
    {32867, {Insertion::Replace, L"%%151"}},
    {32868, {Insertion::Replace, L"%%152"}},
    {32869, {Insertion::Replace, L"%%153"}},
    {32870, {Insertion::Replace, L"%%154"}},
    {32871, {Insertion::Replace, L"%%155"}},
    {32872, {Insertion::Replace, L"%%156"}},
    {32873, {Insertion::Replace, L"%%157"}},
    {32874, {Insertion::Replace, L"%%158"}},
};

// For product 2, 32781 gives %%130 instead of ^1, while 33004 is not in the short table and still
// gives %%134.
Insertion InsertionOfToolBar(UINT command) {
  const Insertion* special = g_nProductId == 2 ? Find(toolBarOfProduct2, command) : nullptr;
  const Insertion* usual = Find(toolBar, command);
  return special ? *special : usual ? *usual : Insertion();
}

// For product 2, 33004 gives %%154 here but %%134 from InsertionOfToolBar. The table asked here
// holds all the ids of toolBarOfProduct2, so the call below then finds only entries of toolBar.
// For other products both functions agree.
Insertion InsertionOfToolBarNew(UINT command) {
  const Insertion* special = g_nProductId == 2 ? Find(toolBarNewOfProduct2, command) : nullptr;
  return special ? *special : InsertionOfToolBar(command);
}

// Does not look at g_nProductId: a floating button means the same in each product.
Insertion InsertionOfFloatBar(UINT command) {
  const Insertion* insertion = Find(floatBars, command);
  return insertion ? *insertion : Insertion();
}
