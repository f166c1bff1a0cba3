// Start values of the leader dialogs.
#include "annotate/symbol/leader/leader_settings.h"

#include "platform/kernel/services/options.h"

LeaderSettings::LeaderSettings() : alignIndex(g_nMultiLeaderTextAlign) {
  arrowSize.Format(L"%.1f", g_nMultiLeaderArrowLen);
}

LeaderSettings g_leader, g_leaderNew;
TADSGePoint3d g_ptLeaderFirst;
