// Registers the commands when the library is loaded.
#include "platform/host/editor/commands.h"

#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"

namespace {

// Escape at any prompt ends the command without a word.
template <auto Command, class... Arguments>
void Run(Arguments... arguments) {
  try {
    // Only CommandLeft is caught; any other exception passes on to the caller.
    Command(arguments...);
  } catch (const CommandLeft&) {
  }
}

// One row for each command name; a new command needs only a row here. Run<...> makes a plain
// function without arguments of each, which is what the handler takes. The flags are modal unless
// a row gives its own, as the two field commands do to work with objects picked beforehand.
const struct {
  const wchar_t* name;
  CommandHandler handler;
  int flags = ACRX_CMD_MODAL;
} kCommands[] = {
    {L"WALL", Run<MakeWall>},
    {L"CURTAINWALL", Run<MakeCurtainWall>},
    {L"OPENING", Run<MakeOpening>},
    {L"COLUMN", Run<MakeColumn>},
    {L"SLAB", Run<MakeSlab>},
    {L"RAIL", Run<MakeRail>},
    {L"STAIR", Run<MakeStair>},
    {L"SYMBOL", Run<MakeSymbol>},
    {L"REDLINE", Run<MakeRedLine>},
    {L"TRADELABEL", Run<MakeTradeLabel>},
    {L"SPACE", Run<MakeSpace>},
    {L"BALCONY", Run<MakeBalcony>},
    {L"STEP", Run<MakeStep>},
    {L"APRON", Run<MakeApron>},
    {L"VERTSLAB", Run<MakeVertSlab>},
    {L"ASCENT", Run<MakeAscent>},
    {L"BEAM", Run<MakeBeam>},
    {L"FOOTING", Run<MakeFooting>},
    {L"STRIPFOOTING", Run<MakeStripFooting>},
    {L"SLABHOLE", Run<MakeSlabHole>},
    {L"FLOORSLAB", Run<MakeFloorSlab>},
    {L"CORNERWINDOW", Run<MakeCornerWindow>},
    {L"BANDWINDOW", Run<MakeBandWindow>},
    {L"DORMER", Run<MakeDormer>},
    {L"KINSERT", Run<MakeInsert>},
    {L"PROJECT", Run<EditProject>},
    {L"TProjectBar", Run<EditProject>},  // as other commands call it
    {L"SETFIELD", Run<SetFields>, ACRX_CMD_USEPICKSET | ACRX_CMD_REDRAW},
    {L"LISTFIELD", Run<ListFields>, ACRX_CMD_USEPICKSET | ACRX_CMD_REDRAW},
};

// The lambda runs while the library's static objects are set up, which is what registers the
// commands; the constant itself is not read. It stands below the table because it walks through
// it.
[[maybe_unused]] const bool theCommandsAreThere = [] {
  for (const auto& command : kCommands)
    CommandStack()->addCommand(L"VEK_BUILDING", command.name, command.name, command.flags, command.handler);
  // Editing an opening goes through Run as well, so Escape ends it quietly, and RTNORM is returned
  // in that case too.
  TDbOpening::SetEditMethod([](AcDbObjectId id) { return Run<EditOpening>(id), RTNORM; });
  return true;
}();

}  // namespace
