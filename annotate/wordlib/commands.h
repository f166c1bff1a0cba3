// The commands of this folder.
#pragma once

void TWordLib();   // places words of the library, one after the other
void TWriteIns();  // composes the notes of a sheet
