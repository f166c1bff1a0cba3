// Picks of texts, in the drawing and inside block references.
#include "annotate/frame/textdlg/text_pick.h"

#include <cwchar>
#include <memory>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/selection.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/kernel/services/text_hits.h"

static constexpr const wchar_t* textsAndReferences = L"VEK_*,TEXT,MTEXT,INSERT";

template <class Picked>
static CString TextAt(const Picked& picked, const TADSGePoint3d& point) {
  const std::unique_ptr<TSubText> text(HitTestOnText(picked, point));
  return text ? CString(text->GetText()) : CString();
}

std::optional<CString> PickDrawingText(const wchar_t* entityTypes, bool asStored) {
  TEntitySet picked;
  TADSGePoint3d point;
  if (SelectEntity(L"\n屏幕拾取文字内容：", picked, point, TRBList(RTDXF0, entityTypes)) != RTNORM) return {};
  const auto* const line = AcDbText::cast(LiveObject(picked));
  return line && asStored ? StringOf(*line, kHostText) : TextAt(picked, UcsToWcs(point));
}

// What the selection looks for; the host's callback for its keywords carries no context.
static bool g_bPickDrawingText = true;

static const wchar_t* SelectionPrompt() {
  return g_bPickDrawingText ? L"\n请拾取图中的文字[拾取块参照或外部参照内部文字(Q)]<退出>："
                            : L"\n请拾取块参照或外部参照内部文字[拾取图中的文字(Q)]<退出>：";
}

// The selection goes on in the other mode; what it finds is the result of the first one.
static resbuf* PickModeKwordCallback(const wchar_t* keyword) {
  if (std::wcscmp(keyword, L"Q") != 0) return acutBuildList(RTSTR, L"\nUnknown error", RTNONE);
  g_bPickDrawingText = !g_bPickDrawingText;
  const wchar_t* const prompts[] = {SelectionPrompt(), SelectionPrompt()};
  const TRBList filter(RTDXF0, g_bPickDrawingText ? L"VEK_*,TEXT,MTEXT" : kReferences);
  ads_name found;
  if (acedSSGet(L"_:S:$:K", prompts, L"Q _ Q", filter, found) != RTNORM) found[0] = found[1] = 0;
  return acutBuildList(RTPICKS, found, RTNONE);
}

static int SelectInEitherMode(TPickEntSet& found) {
  const KeywordCallbackScope scope(PickModeKwordCallback);
  const wchar_t* const prompts[] = {SelectionPrompt(), SelectionPrompt()};
  return found.GetEx(L"_:S:$:K", prompts, L"Q _ Q", TRBList(RTDXF0, textsAndReferences));
}

static CString TextInsideReference(const TEntitySet& picked, const TADSGePoint3d& point) {
  const auto* const reference = AcDbEntity::cast(LiveObject(picked));
  if (!reference) return {};
  for (const auto& leaf : CollectBlockRefEntities(*reference))
    if (const CString text = StringOf(*leaf); !text.IsEmpty() && IsOnText(*leaf, point)) return text;
  return {};
}

static std::optional<CString> PickInsideReference() {
  for (;;) {
    TEntitySet picked;
    TADSGePoint3d point;
    if (SelectEntity(L"\n请选择参照中的文字<退出>：", picked, point, TRBList(RTDXF0, textsAndReferences)) !=
        RTNORM)
      return {};
    if (const CString text = TextInsideReference(picked, UcsToWcs(point)); !text.IsEmpty()) return text;
    acutPrintf(L"\n选择无效，请重新选择！");
  }
}

std::optional<CString> PickDrawingOrReferenceText() {
  for (;;) {
    g_bPickDrawingText = true;
    TPickEntSet picked;
    if (SelectInEitherMode(picked) != RTNORM) return {};
    if (g_bPickDrawingText) {
      TADSGePoint3d point;
      VekExport::GetWcsCursor(point);
      return TextAt(picked, point);
    }
    const int answer = VekExport::YesNoQuestion(L"\n是否为该对象 ?", 1);
    if (answer == RTCAN) return {};
    if (answer) return PickInsideReference();
  }
}
