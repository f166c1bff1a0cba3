// The road from a template to the table of openings that stands in the drawing.
#pragma once

#include <functional>
#include <vector>

#include "annotate/statistics/openings/opening_rows.h"
#include "annotate/statistics/openings/settings_dialog.h"
#include "platform/kernel/entities/table/sheet.h"

// What a column of a template may show. Its head says so by a marker in brackets, or else by its characters.
struct OpeningField {
  std::vector<const wchar_t*> markers;  // without brackets
  const wchar_t* characters;            // that the head has all of; "": only the markers count
  // head: of the column, as the template has it.
  std::function<CString(const TOpeningTableItem& row, const CString& head)> text;
  bool isFitted = false;  // the column becomes wide enough for its texts
};
// The first field is the kind of the opening: cells below each other that say the same become one.
using OpeningFields = std::vector<OpeningField>;

// Floors of a building, each with a column of its own from that of the marker 楼层名 on.
struct FloorColumns {
  std::vector<CString> labels;
  std::vector<int> factors;  // how many floors each stands for
};

struct OpeningTableWords {
  const wchar_t* noTemplate;
  const wchar_t* prompt;              // for its place
  const wchar_t* settings = nullptr;  // the keyword that opens them there
};

// Loads the chosen template, fills it with the rows and lets the user place it. Where the template does not
// serve, he is told and may choose another one. RTNORM: the table stands in the drawing. RTKWORD: the
// settings were open, so the rows must be counted again. Else there is none.
int DrawOpeningTable(CSheetSettingsDlg& settings, const OpeningFields& fields, const OpeningRows& rows,
                     const OpeningTableWords& words, const FloorColumns& floors = {});
