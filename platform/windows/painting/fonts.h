// Which of the system's fonts draws a typeface. Texts of drawings and of dialogs ask here.
#pragma once

#include <QString>

// The family that draws texts in that typeface. Shape fonts (empty name) and the usual Windows names answer
// to one Chinese font; another name stands for itself where the system has it, else for that font too. A
// missing Chinese font is reported once, and whatever the system has takes its place. Needs the application
// object.
QString FontFamily(const QString& typeface);
// Where the system has a font file, whatever the case of its name; empty: nowhere.
QString FindFontFile(const QString& name);
