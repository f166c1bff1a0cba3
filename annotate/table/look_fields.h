// The controls for the look of a table's texts and lines, as the pages and dialogs of tables share them.
// Where a level may take a value from the one above, the lists begin with that value, marked "(继承)".
#pragma once

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "platform/host/dialogs/cad_combos.h"
#include "platform/kernel/entities/table/sheet_parts.h"
#include "platform/windows/dialogs/dialog.h"

struct AlignmentChoice {
  const wchar_t* name;
  int mode;
};
// "靠上", "居中", "靠下".
extern const AlignmentChoice verticalAlignments[3];
int VerticalIndex(int mode);  // in that list
CString Inherited(const CString& name);

// A combo box gets the texts as its items. null: the template has no such control.
void FillCombo(CWnd* combo, std::initializer_list<const wchar_t*> texts);

void FillRowHeightStyles(CWnd* combo);  // "固定", "至少", "自由", "自动", in the order of their values
void FillRowHeights(CWnd* combo);

// In an exchange that saves: refuses a text that is no such number, and leaves the user in its field. What
// follows in brackets counts for nothing.
void RequireNumber(CDataExchange* exchange, int id, const CString& text, NumberKind kind,
                   bool mayBeEmpty = false);

// Dialogs for several cells, rows or columns: a field in which these differ begins empty, and what stands
// there at the end goes to all; an empty one to none.
template <class Value>
void Share(Value& shown, const Value& other, const Value& empty) {
  if (shown != other) shown = empty;
}
// A check box cannot be empty: where they differ, it counts once it was changed.
struct SharedCheck {
  int value = 0, differing = -1;
  void Share(const SharedCheck& other) {
    if (value != other.value) differing = value;
  }
  bool IsGiven() const { return value != differing; }
};

class TextLookFields {
 public:
  enum Control {
    kWrap = 1016,
    kInheritWrap,
    kColour,
    kHorizontal,
    kVertical,
    kLineSpace = 1022,
    kStyle,
    kHeight
  };
  // above: what the level would inherit; null: it is the table's own look.
  void Load(const TGridStyle& own, const TGridStyle* above);
  void Share(const TextLookFields& other);  // the same for one more, after Load of both
  // Fields without a choice stay as they are.
  void Save(TGridStyle& style) const;

  void Fill(CWnd& dialog);  // the lists, after Load
  void Exchange(CDataExchange* exchange);
  void InheritWrapClicked(CWnd& dialog);

 private:
  CString Entry(const CString& aboveName) const { return inherits_ ? Inherited(aboveName) : CString(); }
  void SaveNumber(TGridStyle& style, int field, const CString& text, const ShownNumber& number,
                  const CString& aboveEntry, void (TGridStyle::*set)(double)) const;

  bool inherits_ = false;
  TGridStyle above_;
  CString aboveStyle_, aboveHeight_, aboveLineSpace_;  // as their entries say it
  CString style_, heightText_, lineSpaceText_;
  ShownNumber height_, lineSpace_;
  int horizontal_ = -1, vertical_ = -1, colour_ = 0;
  SharedCheck wrap_, inheritWrap_;
  bool isShared_ = false;
  CAcUiColorComboBox colours_;
};

class LineLookFields {
 public:
  enum Control { kColour = 1021, kLineType = 1026, kWidth, kNoLine = 1030 };
  void Load(const TDividerStyle& line);
  void Share(const LineLookFields& other);
  void Save(TDividerStyle& line) const;

  void Fill(CWnd& dialog);
  void Exchange(CDataExchange* exchange);
  void Enable(CWnd& dialog, bool usable);  // also by whether there is a line

 private:
  SharedCheck noLine_;
  int colour_ = 256;
  bool isShared_ = false;
  CString lineType_, loadedLineType_, widthText_;
  ShownNumber width_;
  CAcUiColorComboBox colours_;
};
