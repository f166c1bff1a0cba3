// Which of the system's fonts draws a typeface. Texts of drawings and of dialogs ask here.
#pragma once

#include <QFont>
#include <QString>

// The family that draws texts in that typeface. Shape fonts (empty name) and the usual Windows names answer
// to one Chinese font; another name stands for itself where the system has it, else for that font too. A
// missing Chinese font is reported once, and whatever the system has takes its place. Needs the application
// object.
QString FontFamily(const QString& typeface);
// A family that has nothing but the signs 。 and 、, as wide as those of the Chinese font and where
// simplified Chinese places them. Empty: the system lacks the font that has them.
QString FullStopFamily();
// The font of texts in that typeface, with full stops from there.
QFont FontFor(const QString& typeface);
// Where the system has a font file, whatever the case of its name; empty: nowhere.
QString FindFontFile(const QString& name);
