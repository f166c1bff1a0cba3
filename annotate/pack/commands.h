// Drawings in an archive.
#pragma once

void TDwgPack();  // with their fonts and references
