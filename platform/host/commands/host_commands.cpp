// The table of the host's commands, and what they share.
#include "platform/host/commands/host_commands.h"

#include "platform/host/drawing/block.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/documents.h"
#include "platform/host/prompts/grips.h"

// Enters the host's commands into the command stack when the program starts, and gives them their
// common ways to ask for input and add entities. Handlers take points in user coordinates from
// AskPoint, convert them, build an entity and hand it to Add. The flags combine: what keeps the
// selection also takes it.
static constexpr int plain = ACRX_CMD_MODAL, takesSelection = ACRX_CMD_USEPICKSET,
                     keepsSelection = takesSelection | ACRX_CMD_REDRAW;

// One row for each name that can be typed; a row without a short name passes null. LAYER and
// -LAYER share a handler. Undo, redo and saving carry noUndoStep, so that U goes back to the last
// real change instead of to one of them.
static const struct {
  const wchar_t* name;
  CommandHandler handler;
  int flags;
  const wchar_t* shortName = nullptr;
} hostCommands[] = {
    {L"LINE", DrawLine, plain, L"L"},
    {L"PLINE", DrawPolyline, plain, L"PL"},
    {L"CIRCLE", DrawCircle, plain, L"C"},
    {L"ARC", DrawArc, plain},
    {L"RECTANG", DrawRectangle, plain, L"REC"},
    {L"POINT", DrawPoint, plain},
    {L"TEXT", DrawTextLine, plain},
    {L"MTEXT", DrawParagraph, plain},
    {L"-BOUNDARY", DrawBoundary, plain},
    {L"BLOCK", DefineBlock, takesSelection},
    {L"INSERT", InsertBlock, plain},
    {L"CLIP", ClipReference, plain},
    {L"ATTACH", AttachDrawing, plain},
    {L"ERASE", EraseEntities, takesSelection, L"E"},
    {L"COPY", CopyEntities, takesSelection, L"CO"},
    {L"MOVE", MoveEntities, takesSelection, L"M"},
    {L"ROTATE", RotateEntities, takesSelection, L"RO"},
    {L"GRIP", MoveGrip, keepsSelection},
    {L"EXPLODE", ExplodeEntities, takesSelection, L"X"},
    {L"JUSTIFYTEXT", JustifyText, takesSelection},
    {L"U", Undo, plain | noUndoStep},
    {L"REDO", Redo, plain | noUndoStep},
    {L"LAYER", EditLayers, plain, L"LA"},
    {L"-LAYER", EditLayers, plain},
    {L"UCS", SetUcs, plain},
    {L"LAYOUT", EditLayouts, plain},
    {L"SET", EditSettings, takesSelection},
    {L"ZOOM", Zoom, keepsSelection, L"Z"},
    {L"PAN", Pan, keepsSelection},
    {L"REDRAW", Redraw, keepsSelection},
    {L"REGEN", Regenerate, keepsSelection, L"RE"},
    {L"NEW", NewDrawing, plain | worksWithoutDrawing},
    {L"OPEN", OpenDrawing, plain | worksWithoutDrawing},
    {L"CLOSE", CloseDrawing, plain},
    {L"SAVE", SaveDrawing, plain | noUndoStep},
    {L"QSAVE", SaveDrawingByKey, plain | noUndoStep},
    {L"SAVEAS", SaveDrawingAs, plain | noUndoStep},
    {L"MODULE", EditModules, plain | worksWithoutDrawing},
};

// The initializer does the registering before main runs. The value itself is not read, hence the
// attribute.
[[maybe_unused]] static const bool registered = [] {
  for (const auto& command : hostCommands)
    CommandStack()->addCommand(L"HOST", command.name, command.shortName, command.flags, command.handler);
  return true;
}();

// Asks for the working database at each call. A reference kept while another drawing becomes
// current would still mean the former one.
AcDbDatabase& CurrentDrawing() {
  return *acdbHostApplicationServices()->workingDatabase();
}

// Fills in the point through the address of x, as the call expects three doubles in a row.
// Anything but a point, Enter included, gives false.
bool AskPoint(const wchar_t* prompt, AcGePoint3d& ucs, const AcGePoint3d* base) {
  return acedGetPoint(base ? &base->x : nullptr, prompt, &ucs.x) == RTNORM;
}

bool AskText(const wchar_t* prompt, CString& text, bool blanks) {
  wchar_t typed[2048] = L"";
  const int code = acedGetString(blanks, prompt, typed, std::size(typed));
  // An empty answer leaves the text as it was and still counts as success. Callers put their
  // default there beforehand, or clear it if Enter is to mean nothing.
  if (code == RTNORM && *typed) text = typed;
  return code == RTNORM;
}

bool AskName(const wchar_t* prompt, CString& name) {
  // Trims the name in place. Blanks alone are refused, while a default already in the name passes
  // on Enter.
  return AskText(prompt, name, true) && !name.Trim().IsEmpty();
}

AcDbObjectId Add(std::unique_ptr<AcDbEntity> entity) {
  AcDbObjectId id;
  ObjectGuard<AcDbBlockTableRecord> space(CurrentDrawing().CurrentSpaceId(), AcDb::kForWrite);
  // The drawing owns the entity only after a successful append, so the pointer is released then
  // and the entity closed. If the space can't be opened or refuses it, the entity is deleted on
  // return and the id stays null.
  if (space && space->appendAcDbEntity(id, entity.get()) == Acad::eOk) entity.release()->close();
  return id;
}
