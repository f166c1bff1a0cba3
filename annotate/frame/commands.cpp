// The command table: one line a command, grouped by the folder that holds its handler.
#include "annotate/frame/commands.h"

#include "annotate/dimension/create/commands.h"

// Flags: 0 without a selection made beforehand, 2 may take it, 6 and shows it again afterwards.
static const STArxCommandTable commandTable[] = {
    // frame
    {L"TAxisline", TAxisline, 2},
    // dimension
    {L"TDimMP", TDimMP, 2},
    {L"TDimTP", TDimTP, 2},
    {L"TDoubleLineDim", TDoubleLineDim, 2},
    // axis
    // text
    // symbol
};

static const STArxCommandTable demandLoadTable[] = {
    {L"TInsAAxis", TAxisline, 0},
};

static const std::span<const EditHook> editHooks;

std::span<const STArxCommandTable> CommandTable() { return commandTable; }
std::span<const STArxCommandTable> DemandLoadTable() { return demandLoadTable; }
std::span<const EditHook> EditHooks() { return editHooks; }

void TAxisline() {}
