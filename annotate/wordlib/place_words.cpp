// TWordLib: words of the library become texts of the drawing, or take the place of their words.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/wordlib/commands.h"
#include "annotate/wordlib/library.h"
#include "annotate/wordlib/library_dialog.h"
#include "platform/host/editor/commands.h"
#include "platform/host/entities/texts.h"
#include "platform/host/text/paragraph_layout.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/entities/text/text_codes.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"

namespace {

// A word of several lines is a page of its own width, whatever the alignment.
std::unique_ptr<TDbText> MakeText(const CArchTextLibDlg::Look& look, const TADSGePoint3d& location) {
  // Either sign of a line break is enough to make a page instead of a single line.
  const bool hasLines = look.word.FindOneOf(L"\r\n") >= 0;
  auto text = hasLines ? std::make_unique<TDbMText>() : std::make_unique<TDbText>();
  text->SetStyleId(look.style);
  text->SetHeight(look.height, kPaper);
  text->SetText(look.word);
  text->SetLocation(location);
  text->SetRotation(UcsAngleToWcs(0));
  if (auto* const page = TDbMText::cast(text.get())) {
    page->SetLineSpace(1.0, kPaper);
    // The width is measured, so this has to follow the style, height and text. The extra hundredth
    // keeps the longest line from wrapping at its own width.
    page->SetPageWidth(page->GetShowWidth() * 1.01, kDrawn);
  } else {
    text->SetAlignment(look.alignment);
  }
  return text;
}

// Drags the text that will stand there. What the dialog says counts at every move.
class TMTextEdJig : public TSymbEdJig {
 public:
  // last: where the word before stands, or null.
  TMTextEdJig(CArchTextLibDlg& dialog, const TADSGePoint3d* last) : dialog_(dialog), last_(last) {}
  // The point passes through the host's type and is written back whatever the status is.
  DragStatus GetPoint(TADSGePoint3d& point) override {
    AcGePoint3d acquired = point;
    // With a point before it, the drag is drawn from there; the first word of a command has none.
    const auto status = last_ ? acquirePoint(acquired, *last_) : acquirePoint(acquired);
    point = acquired;
    return status;
  }
  bool update() override {
    // The text is built anew and replaces the one before, so a pointer from entity() holds only
    // until the next update.
    text_ = MakeText(dialog_.GetLook(), m_ptCurrent);
    return true;
  }
  AcDbEntity* entity() const override { return text_.get(); }

 private:
  CArchTextLibDlg& dialog_;
  // Points into WordPlacing, which outlives the jig and changes the point only after the drag has
  // ended.
  const TADSGePoint3d* last_;
  std::unique_ptr<TDbText> text_;
};

// What the dialog takes over from a text in the drawing, plus the place from which the next drag
// starts.
struct PickedText {
  CString text;
  double height;  // ps
  AcDbObjectId style;
  TADSGePoint3d place;
};

// Own texts know their height on paper, while those of the host have it as drawn. That is divided
// by the scale: 700 at a scale of 100 gives 7. Whatever is neither TDbText nor AcDbText is taken
// for an AcDbMText without a check, so callers must let through only the types that WorkOnText
// lists.
PickedText Read(const AcDbEntity& entity) {
  if (const auto* const own = TDbText::cast(&entity))
    return {StringOf(entity), own->GetHeight(kPaper), own->GetStyleId(), own->GetLocation()};
  if (const auto* const line = AcDbText::cast(&entity))
    return {StringOf(entity), line->height() / DocGetPScale(), line->textStyle(), line->position()};
  const auto* const page = AcDbMText::cast(&entity);
  return {StringOf(entity), page->textHeight() / DocGetPScale(), page->textStyle(), page->location()};
}

// Texts of the host get the word without the codes that own texts understand. Pages keep several
// lines, and the others get them joined into one. TDbMText has to be tried before TDbText, since
// it is one too and would otherwise lose its line breaks.
void Write(AcDbEntity& entity, CString word) {
  if (!TDbText::cast(&entity)) word = WithoutCodes(word);
  if (auto* const page = AcDbMText::cast(&entity)) {
    page->setContents(ParagraphCodes(word));
    return;
  }
  if (auto* const page = TDbMText::cast(&entity)) return page->SetText(word);
  word = OnOneLine(word);
  if (auto* const own = TDbText::cast(&entity)) return own->SetText(word);
  AcDbText::cast(&entity)->setTextString(word);
}

// One step is one prompt, either for a point or for a text. The dialog stays open beside the
// prompts, so its mode and look are read afresh in each step and may change between two of them.
class WordPlacing {
 public:
  explicit WordPlacing(CArchTextLibDlg& dialog) : dialog_(dialog) {}
  // False: the command ends.
  bool Step() {
    // The user may have closed the dialog during the last prompt, which ends the command.
    if (!dialog_.IsWindowVisible()) return false;
    return dialog_.mode == CArchTextLibDlg::kInsert ? Insert() : WorkOnText();
  }

 private:
  bool Insert() {
    TMTextEdJig jig(dialog_, hasLast_ ? &last_ : nullptr);
    jig.SetKeyword(L"`");
    jig.SetPrompt(L"\n请指定文字的插入点<退出>:");
    const int answer = jig.DoIt();
    // The keyword ends just this prompt: the next step asks again, in the mode that the dialog has
    // by then. Other answers without a point end the command.
    if (answer != RTNORM) return answer == RTKWORD;
    last_ = jig.GetPickPoint();
    hasLast_ = true;
    const auto look = dialog_.GetLook();
    // The point is kept as the start of the next drag, though there is nothing to place.
    if (look.word.IsEmpty()) return true;
    auto text = MakeText(look, last_);
    if (g_bTextDefaultLayer) text->setLayer(InitLayer(LAY_TEXT, 1));
    // Once the drawing has taken the text it owns it, and the pointer must let go. If adding
    // failed, the text is deleted here.
    if (!VekExport::AddToCurrentSpace(text.get()).isNull()) text.release();
    dialog_.NoteRecent();
    return true;
  }

  // Replaces the word of a text, or takes over what it says and how it looks.
  bool WorkOnText() {
    const bool replaces = dialog_.mode == CArchTextLibDlg::kReplace;
    acedInitGet(0, L"`");
    ads_name name;
    ads_point point;
    const int answer =
        acedEntSel(replaces ? L"\n请选择要替换的文字图元<文字插入>:" : L"\n请选择要拾取的文字图元<文字插入>:",
                   name, point);
    if (answer == RTCAN) return false;
    if (answer == RTKWORD) return true;
    if (answer != RTNORM) {
      // A click beside the texts asks again, while Enter goes back to inserting, as the prompt
      // offers.
      if (!PickMissed()) dialog_.mode = CArchTextLibDlg::kInsert;
      return true;
    }
    const TEntitySet picked(name);
    const wchar_t* const texts[] = {L"TEXT", L"VEK_TEXT", L"MTEXT", L"VEK_MTEXT"};
    // This also upholds what Read and Write rely on when they cast: nothing but these four types
    // gets past.
    if (std::none_of(std::begin(texts), std::end(texts),
                     [&](const wchar_t* type) { return picked.Is(type); })) {
      acutPrintf(L"\n已滤除1个。");
      return true;
    }
    if (replaces) {
      if (IsLockedForEdits(picked)) return true;
      const CString word = dialog_.GetLook().word;
      // An empty word leaves the text as it is instead of wiping it.
      if (const ObjectGuard<AcDbEntity> text(picked, AcDb::kForWrite); text && !word.IsEmpty())
        Write(*text, word);
    } else if (const ObjectGuard<AcDbEntity> text(picked, AcDb::kForRead); text) {
      const auto taken = Read(*text);
      dialog_.TakeLook(taken.text, taken.height, taken.style);
      // The next word is dragged from the text that was picked, as if that had been placed last.
      last_ = taken.place;
      hasLast_ = true;
      dialog_.mode = CArchTextLibDlg::kInsert;
    }
    dialog_.NoteRecent();
    return true;
  }

  CArchTextLibDlg& dialog_;
  TADSGePoint3d last_;  // WCS
  bool hasLast_ = false;
};

}  // namespace

// Sets up the style, the library and the dialog, and leaves at the first that is missing. It then
// repeats the steps until one of them ends the command.
void TWordLib() {
  if (InitTextStyle(kTextPlain).isNull()) return;
  CString problem;
  const auto library = FindWordLibrary(problem, L"对不起，没有发现dict.xml文件！");
  if (!library) {
    acutPrintf(L"%s", problem);
    return;
  }
  CArchTextLibDlg dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, 1049)) return;
  constexpr int kIntersectionAndNearest = 32 | 512;
  // The merged snaps are worked out before the variable is touched. Its old value comes back when
  // keep goes out of scope, however the loop ended.
  const int snaps = MergeOsmode(kIntersectionAndNearest);
  const ScopedVariable keep(L"OSMODE", 0);
  SetSysVarInt(L"OSMODE", snaps);
  WordPlacing placing(dialog);
  while (placing.Step()) {
  }
  dialog.DestroyWindow();
}
