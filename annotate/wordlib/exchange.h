// Word libraries from and for others: library files, the tables of an earlier library, and plain texts with a
// word a line. Words are only ever added, or replaced when the user says so.
#pragma once

#include <functional>

#include "platform/package/xml_document.h"

enum class ExchangeKind { kLibrary, kText, kTable };
ExchangeKind KindOfFile(const wchar_t* path);  // by what follows the first dot of its name

// Takes the folders and words of a library file into a folder. replaces: asks whether one that is there under
// the same name gives way. False: the file is no word library, and nothing changed.
using AskReplace = std::function<bool(const CString& name)>;
bool ImportLibrary(XmlNode target, const wchar_t* path, const AskReplace& replaces);
// Takes the words of a table dict.dbf into the folders of the library that it names. False: as above.
bool ImportTable(XmlNode root, const wchar_t* path);
// The lines of a text become words of the folder. refuse: is told of each whose name is below it already.
// False: the file cannot be read.
bool ImportText(XmlNode target, const wchar_t* path, const std::function<void(const CString& name)>& refuse);

// Writes a folder, within those above it, or the whole library when it is the root. False: the file is as it
// was.
bool ExportLibrary(XmlNode folder, const wchar_t* path);
bool ExportText(XmlNode folder, const wchar_t* path);  // without the recent words of its folders
