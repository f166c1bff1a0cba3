// Lists, and values on their way between tables and dialogs.
#include "annotate/table/look_fields.h"

#include <cmath>

#include "annotate/frame/text_combos.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/styles.h"

// Carries the look of table texts and lines between style objects and dialog controls. Load turns
// a style into list indexes and strings, Share blanks what differs between several items, Fill
// builds the lists, Exchange moves values to and from the controls, and Save writes back what was
// chosen. Load has to come first, since the other steps lean on what it stores. Where a text field
// can inherit, entry 0 of its list stands for that and the own entries shift up by one; Load and
// Save must agree on this shift.
const AlignmentChoice verticalAlignments[3] = {{L"靠上", 3}, {L"居中", 2}, {L"靠下", 1}};
static constexpr AlignmentChoice horizontalAlignments[] = {
    {L"左对齐", 0}, {L"居中", 1}, {L"右对齐", 2}, {L"两端对齐", 5}};
static constexpr const wchar_t* widths[] = {L"0.0(细)", L"0.2(中)", L"0.5(粗)"};

// Modes other than 3 and 2 give 2, so the result is a valid index into verticalAlignments for
// whatever mode comes in.
int VerticalIndex(int mode) {
  return mode == 3 ? 0 : mode == 2 ? 1 : 2;
}

static int HorizontalIndex(int mode) {
  // Mode 4 has no entry of its own and is shown as "居中". A mode that is not in the list gives -1,
  // which callers must handle before they index with it.
  if (mode == 4) mode = 1;
  for (int i = 0; i < 4; i++)
    if (horizontalAlignments[i].mode == mode) return i;
  return -1;
}

CString Inherited(const CString& name) {
  return name + L"(继承)";
}

static CString StyleName(AcDbObjectId style) {
  return style.isNull() ? CString(GetTextStyleName(kTextTable)) : VekExport::GetSymbolName(style);
}

void FillCombo(CWnd* control, std::initializer_list<const wchar_t*> texts) {
  auto* const combo = dynamic_cast<CComboBox*>(control);
  if (!combo) return;
  combo->ResetContent();
  // Empty texts are skipped because Entry returns one where nothing can be inherited. The same
  // lists then serve both cases, and without an inherited entry the own ones begin at 0.
  for (const wchar_t* const text : texts)
    if (*text) combo->AddString(text);
}

void FillRowHeightStyles(CWnd* combo) {
  FillCombo(combo, {L"固定", L"至少", L"自由", L"自动"});
}

void FillRowHeights(CWnd* combo) {
  FillCombo(combo, {L"5", L"6", L"7", L"8", L"9", L"10", L"12", L"14"});
}

void TextLookFields::Load(const TGridStyle& own, const TGridStyle* above) {
  inherits_ = above != nullptr;
  if (above) above_ = *above;
  height_ = lineSpace_ = ShownNumber();
  // The table's own look has no level above it, so there each field counts as its own whatever its
  // flag says.
  const auto isOwn = [&](int field) { return !inherits_ || own.TestFlagBit(field); };
  aboveStyle_ = Entry(StyleName(above_.GetTextStyleId()));
  aboveHeight_ = Entry(ShownNumber().Show(above_.GetTextHeight(), 1));
  aboveLineSpace_ = Entry(ShownNumber().Show(above_.GetLineSpaceFactor(), 1));

  const int horizontal = HorizontalIndex(own.GetHorMode());
  // Mode 2 stands at index 2 of horizontalAlignments; behind an inherited entry it becomes 3. A
  // field that inherits gets 0.
  horizontal_ = isOwn(TGridStyle::kHorMode) ? horizontal + inherits_ : 0;
  vertical_ = isOwn(TGridStyle::kVerMode) ? VerticalIndex(own.GetVerMode()) + inherits_ : 0;
  style_ = isOwn(TGridStyle::kTextStyle) ? StyleName(own.GetTextStyleId()) : aboveStyle_;
  heightText_ = isOwn(TGridStyle::kTextHeight) ? height_.Show(own.GetTextHeight(), 1) : aboveHeight_;
  lineSpaceText_ =
      isOwn(TGridStyle::kLineSpaceFactor) ? lineSpace_.Show(own.GetLineSpaceFactor(), 1) : aboveLineSpace_;
  // While wrapping is inherited, the check box shows the value from above, not the one stored in
  // the style.
  inheritWrap_.value = !isOwn(TGridStyle::kTextWrap);
  wrap_.value = inheritWrap_.value ? above_.GetTextWrap() : own.GetTextWrap();
  colour_ = isOwn(TGridStyle::kTextColor) ? own.GetTextColor() : 0;
}

void TextLookFields::Share(const TextLookFields& other) {
  isShared_ = true;
  // A field is emptied if either the numbers or their texts differ. Save takes an empty text, and
  // -1 in the lists and the colour, as no choice.
  if (!(height_ == other.height_)) heightText_.Empty();
  if (!(lineSpace_ == other.lineSpace_)) lineSpaceText_.Empty();
  ::Share(heightText_, other.heightText_, CString());
  ::Share(lineSpaceText_, other.lineSpaceText_, CString());
  ::Share(style_, other.style_, CString());
  ::Share(horizontal_, other.horizontal_, -1);
  ::Share(vertical_, other.vertical_, -1);
  ::Share(colour_, other.colour_, -1);
  wrap_.Share(other.wrap_);
  inheritWrap_.Share(other.inheritWrap_);
}

// Three outcomes: the untouched inherited entry clears the flag and copies the field from above,
// another text sets the flag and stores its number, and an empty text changes nothing. inherits_
// is tested first because aboveEntry is empty without a level above, and an empty text would
// otherwise match it.
void TextLookFields::SaveNumber(TGridStyle& style, int field, const CString& text, const ShownNumber& number,
                                const CString& aboveEntry, void (TGridStyle::*set)(double)) const {
  if (inherits_ && text == aboveEntry) {
    style.SetFlagBit(field, 0);
    style.CopyField(field, above_);
  } else if (!text.IsEmpty()) {
    style.SetFlagBit(field);
    (style.*set)(number.Read(text));
  }
}

void TextLookFields::Save(TGridStyle& style) const {
  // 0 inherits where that is possible. True: there is an own value to store.
  const auto owns = [&](int field, bool isOwn) {
    if (inherits_) style.SetFlagBit(field, isOwn);
    // An inheriting field still holds a copy of the value from above, next to its cleared flag.
    if (!isOwn) style.CopyField(field, above_);
    return isOwn;
  };
  const int first = inherits_;  // of the lists' own entries
  // -1 must be ruled out before owns is called, since owns already changes the style. With an
  // inherited entry in front, index 3 less 1 gives entry 2, which is mode 2.
  if (horizontal_ >= 0 && owns(TGridStyle::kHorMode, horizontal_ >= first))
    style.SetHorMode(horizontalAlignments[horizontal_ - first].mode);
  if (vertical_ >= 0 && owns(TGridStyle::kVerMode, vertical_ >= first))
    style.SetVerMode(verticalAlignments[vertical_ - first].mode);
  if (inherits_ && style_ == aboveStyle_) {
    owns(TGridStyle::kTextStyle, false);
  } else if (const AcDbObjectId id = VekExport::GetTextStyleId(style_); !id.isNull()) {
    owns(TGridStyle::kTextStyle, true);
    style.SetTextStyleId(id);
  }
  SaveNumber(style, TGridStyle::kLineSpaceFactor, lineSpaceText_, lineSpace_, aboveLineSpace_,
             &TGridStyle::SetLineSpaceFactor);
  SaveNumber(style, TGridStyle::kTextHeight, heightText_, height_, aboveHeight_, &TGridStyle::SetTextHeight);
  // Both checks are saved together, because the one decides whether the value of the other is
  // used.
  if ((wrap_.IsGiven() || inheritWrap_.IsGiven()) && owns(TGridStyle::kTextWrap, !inheritWrap_.value))
    style.SetTextWrap(wrap_.value);
  // With a level above, colour 0 means inherit; in the table's own look it is stored like other
  // colours.
  if (colour_ >= 0 && owns(TGridStyle::kTextColor, !inherits_ || colour_ != 0)) style.SetTextColor(colour_);
}

void TextLookFields::Fill(CWnd& dialog) {
  const auto entry = [&](const wchar_t* name) { return Entry(name); };
  const int horizontal = HorizontalIndex(above_.GetHorMode());
  // HorizontalIndex may return -1, which would read before the start of the array.
  const CString aboveHorizontal = entry(horizontalAlignments[std::max(horizontal, 0)].name),
                aboveVertical = entry(verticalAlignments[VerticalIndex(above_.GetVerMode())].name);
  FillCombo(dialog.GetDlgItem(kHorizontal), {aboveHorizontal, L"左对齐", L"居中", L"右对齐", L"两端对齐"});
  FillCombo(dialog.GetDlgItem(kVertical), {aboveVertical, L"靠上", L"居中", L"靠下"});
  FillCombo(dialog.GetDlgItem(kLineSpace), {aboveLineSpace_, L"0", L"0.1", L"0.2", L"0.3", L"0.4", L"0.5",
                                            L"0.6", L"0.7", L"0.8", L"0.9", L"1.0"});
  FillCombo(dialog.GetDlgItem(kHeight),
            {aboveHeight_, L"2.5", L"3.0", L"3.5", L"4.0", L"5.0", L"7.0", L"10.0", L"14.0", L"20.0"});
  auto& styles = dialog.Combo(kStyle);
  // FillCombo empties the list, so it has to run before the styles are added.
  FillCombo(&styles, {aboveStyle_});
  FillTextStyles(styles);
  SetComboDropWidth(&dialog, styles);
}

void RequireNumber(CDataExchange* exchange, int id, const CString& text, NumberKind kind, bool mayBeEmpty) {
  if (mayBeEmpty && text.IsEmpty()) return;
  const int bracket = text.Find(L'(');
  // "3.5(继承)" is checked as "3.5", and "0.2(中)" as "0.2".
  const CString number = bracket < 0 ? text : text.Left(bracket);
  // PrepareEditCtrl tells the exchange which control is meant, so that Fail can put the focus back
  // there. Fail throws, so fields exchanged later are not read.
  if (exchange->m_bSaveAndValidate && exchange->PrepareEditCtrl(id) && !ReadNumber(number, kind))
    exchange->Fail();
}

void TextLookFields::Exchange(CDataExchange* exchange) {
  DDX_Control(exchange, kColour, colours_);
  if (inherits_ && above_.GetTextColor() != 0) colours_.SetByBlockColor(above_.GetTextColor());
  ExchangeColour(exchange, kColour, colours_, colour_);
  DDX_CBIndex(exchange, kHorizontal, horizontal_);
  DDX_CBIndex(exchange, kVertical, vertical_);
  DDX_CBString(exchange, kStyle, style_);
  DDX_Check(exchange, kWrap, wrap_.value);
  if (inherits_) DDX_Check(exchange, kInheritWrap, inheritWrap_.value);
  if (CWnd* const wrap = exchange->m_pDlgWnd->GetDlgItem(kWrap)) wrap->EnableWindow(!inheritWrap_.value);
  DDX_CBString(exchange, kLineSpace, lineSpaceText_);
  RequireNumber(exchange, kLineSpace, lineSpaceText_, NumberKind::kUnsigned, isShared_);
  DDX_CBString(exchange, kHeight, heightText_);
  RequireNumber(exchange, kHeight, heightText_, NumberKind::kPositive, isShared_);
}

void TextLookFields::InheritWrapClicked(CWnd& dialog) {
  // Reads all controls first; otherwise the write back below would overwrite what the user has
  // just typed.
  dialog.UpdateData(TRUE);
  if (inheritWrap_.value) wrap_.value = above_.GetTextWrap();
  dialog.UpdateData(FALSE);
}

void LineLookFields::Load(const TDividerStyle& line) {
  noLine_.value = line.GetDividerFlag() == TDividerStyle::kNone;
  colour_ = line.GetColor();
  const AcDbObjectId type = line.GetLineTypeId();
  lineType_ =
      VekExport::GetSymbolName(type.isNull() ? VekExport::GetLinetypeIdFromString(L"CONTINUOUS") : type);
  loadedLineType_ = lineType_;
  CString text = Formatted(L"%.2f", line.GetLineWidth());
  // A width of 0.2 is first "0.20" and then becomes the list's "0.2(中)", as _wtof stops at the
  // bracket. A width like 0.35 matches no entry and keeps its two decimals.
  for (const wchar_t* const width : widths)
    if (std::abs(_wtof(width) - line.GetLineWidth()) < 1e-5) text = width;
  width_.Show(line.GetLineWidth(), text);
  widthText_ = text;
}

void LineLookFields::Share(const LineLookFields& other) {
  isShared_ = true;
  if (!(width_ == other.width_)) widthText_.Empty();
  ::Share(widthText_, other.widthText_, CString());
  ::Share(lineType_, other.lineType_, CString());
  ::Share(loadedLineType_, other.loadedLineType_, CString());
  ::Share(colour_, other.colour_, -1);
  noLine_.Share(other.noLine_);
}

void LineLookFields::Save(TDividerStyle& line) const {
  if (noLine_.IsGiven()) line.SetDividerFlag(noLine_.value ? TDividerStyle::kNone : TDividerStyle::kLine);
  if (!widthText_.IsEmpty()) line.SetLineWidth(std::max(width_.Read(widthText_), 0.0));
  if (colour_ >= 0) line.SetColor(colour_);
  // Equal names mean the type was not touched, or that both were emptied by Share because the
  // types differ. A line without a type id thus does not get one merely because it was shown as
  // CONTINUOUS.
  if (lineType_ == loadedLineType_) return;
  if (const AcDbObjectId id = VekExport::GetLinetypeIdFromString(lineType_); !id.isNull())
    line.SetLineTypeId(id);
}

void LineLookFields::Fill(CWnd& dialog) {
  FillCombo(dialog.GetDlgItem(kWidth), {widths[0], widths[1], widths[2]});
  auto& types = dialog.Combo(kLineType);
  types.ResetContent();
  // Names with "|" come from external references and are left out of the list.
  for (const CString& name : TSymbolStringList(L"LTYPE"))
    if (name.Find(L'|') < 0) types.AddString(name);
  SetComboDropWidth(&dialog, types);
}

void LineLookFields::Exchange(CDataExchange* exchange) {
  DDX_Check(exchange, kNoLine, noLine_.value);
  ExchangeColour(exchange, kColour, colours_, colour_);
  DDX_CBString(exchange, kLineType, lineType_);
  DDX_CBString(exchange, kWidth, widthText_);
  RequireNumber(exchange, kWidth, widthText_, NumberKind::kUnsigned, isShared_);
}

// The check for no line stays usable by itself, so that the line can be switched on again. noLine_
// must be up to date, so an exchange that saves comes before this.
void LineLookFields::Enable(CWnd& dialog, bool usable) {
  dialog.EnableItems({kNoLine}, usable);
  dialog.EnableItems({kColour, kLineType, kWidth}, usable && !noLine_.value);
}
