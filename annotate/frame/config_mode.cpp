// The mode word of the drawing's settings, set for a scope.
#include "annotate/frame/config_mode.h"

#include <optional>

#include "platform/host/editor/documents.h"
#include "platform/kernel/services/scale.h"

// Opens the drawing's settings for each access and closes them before returning; a scope reads the
// old mode first, then sets its own.
static constexpr unsigned short kUsualMode = 3;

bool SetDwgConfigMode(unsigned short mode) {
  std::optional<AcAxDocLock> lock;
  // Only the application context takes a lock. The optional holds it until the function returns,
  // after the settings are closed.
  if (acDocManager->isApplicationContext()) lock.emplace();
  TDbConfig* const settings = GetDwgGlobal(nullptr, AcDb::kForWrite);
  if (!settings) return false;
  settings->SetMode(mode);
  settings->close();
  return true;
}

static unsigned short CurrentMode() {
  TDbConfig* const settings = GetDwgGlobal();
  if (!settings) return kUsualMode;
  const int mode = settings->GetMode();
  settings->close();
  return static_cast<unsigned short>(mode);
}

DwgConfigModeScope::DwgConfigModeScope(unsigned short mode) : before_(CurrentMode()) {
  SetDwgConfigMode(mode);
}
