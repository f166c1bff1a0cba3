// The command of this folder.
#pragma once

void TWordLib();  // places words of the library, one after the other
