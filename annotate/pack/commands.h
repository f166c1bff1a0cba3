// Drawings in an archive.
#pragma once

void TDwgPack();
