// The host's commands know the line types of the package's file and the unit of the drawing, too.
#include "platform/host/editor/commands.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

[[maybe_unused]] static const bool known = [] {
  SetLinetypeSource([](const wchar_t* name) { return VekExport::InitLineType(name); });
  SetUnitSource([] { return FromMillimetres(1); });
  return true;
}();
