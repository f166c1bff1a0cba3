// Files that the desktop shows.
#include <QCoreApplication>
#include <QDesktopServices>
#include <QDir>
#include <QFile>
#include <QUrl>

#include "platform/office/office_document.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/window/drawing_link.h"

// Picks names for office files in the temporary folder and hands finished files to the desktop. A
// name joins the process id with a count that rises through the whole run, and names already in
// the folder are passed over; no file is made here.
CString TemporaryOfficeFile(const wchar_t* ending) {
  static int count = 0;
  for (;;) {
    const CString name = Formatted(
        L"/vek-%lld-%d%s", static_cast<long long>(QCoreApplication::applicationPid()), ++count, ending);
    const QString path = QDir::tempPath() + QString::fromStdWString(name.GetString());
    if (!QFile::exists(path)) return SystemPath(path.toStdString());
  }
}

// Write-protected, so that nobody saves his work into a folder that is emptied.
bool ShowOfficeFile(const CString& path) {
  const QString file = QString::fromStdString(HostPath(path));
  if (file.startsWith(QDir::tempPath())) QFile::setPermissions(file, QFile::ReadOwner | QFile::ReadUser);
  DrawingLink* const link = GetDrawingLink();
  // Without a link this counts as headless too: nothing opens, nothing is printed and the result
  // is true.
  const bool headless = link ? link->IsHeadless() : true;
  const bool shown = headless || QDesktopServices::openUrl(QUrl::fromLocalFile(file));
  if (link && (headless || !shown)) link->Print(L"\n" + ShownPath(path));
  return shown;
}
