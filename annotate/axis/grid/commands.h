// The command of this folder.
#pragma once

void TAxisGridCmd();  // TAxisGrid: designs a rectangular or an arc grid of axes and drags it into place
