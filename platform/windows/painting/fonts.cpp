// Finds the Chinese font, also where the system's font list lacks it.
#include "platform/windows/painting/fonts.h"

#include <QDirIterator>
#include <QFontDatabase>
#include <QSet>
#include <QStandardPaths>

#include "platform/windows/window/drawing_link.h"

// Decides which installed family draws a requested typeface. The first call of FontFamily looks
// for the Chinese font in the system's list, then in font files, and finally settles for a
// substitute and reports it. Later calls reuse that answer, and FontFor adds the family for full
// stops where it fits.
static const QString chineseFamily = "AR PL UMing CN";

static void Report(const std::wstring& message) {
  auto* link = GetDrawingLink();
  if (link) link->Print((L"\n" + message).c_str());
  // With no link, or a headless one, the message goes to the error stream as well.
  if (!link || link->IsHeadless()) fprintf(stderr, "vek: %s\n", ToUtf8(message).c_str());
}

static QStringList FontFilesNamed(const QStringList& names) {
  QStringList found;
  for (const auto& folder : QStandardPaths::standardLocations(QStandardPaths::FontsLocation) +
                                QStringList{"/usr/share/fonts", "/usr/local/share/fonts"}) {
    // Folders may overlap, so a file can be found twice; both callers stop at the first that
    // serves them.
    QDirIterator files(folder, names, QDir::Files,
                       QDirIterator::Subdirectories | QDirIterator::FollowSymlinks);
    while (files.hasNext()) found += files.next();
  }
  return found;
}

QString FindFontFile(const QString& name) {
  return FontFilesNamed({name}).value(0);
}

static bool LoadFontFile() {
  for (const QString& file : FontFilesNamed({"uming.ttc", "uming.ttf"})) {
    const int id = QFontDatabase::addApplicationFont(file);
    // A file that loads is not enough: it must also provide the expected family.
    if (id >= 0 && QFontDatabase::applicationFontFamilies(id).contains(chineseFamily)) return true;
  }
  return false;
}

static QString FindChineseFamily() {
  if (QFontDatabase::hasFamily(chineseFamily) || LoadFontFile()) return chineseFamily;
  const auto others = QFontDatabase::families(QFontDatabase::SimplifiedChinese);
  const QString instead =
      others.isEmpty() ? QFontDatabase::systemFont(QFontDatabase::GeneralFont).family() : others[0];
  Report(FormatText(
      L"The font AR PL UMing CN (package fonts-arphic-uming) is missing; %s takes its place, so texts look "
      L"different and are not as wide.",
      {instead.toStdWString()}));
  return instead;
}

QString FontFamily(const QString& typeface) {
  static const QString chinese = FindChineseFamily();
  static const QSet<QString> answered = {"",      "宋体",         "simsun",         "nsimsun", "新宋体",
                                         "arial", "ms shell dlg", "ms shell dlg 2", "zygj"};
  const auto name = typeface.trimmed();
  // The listed names win over installed fonts, so "Arial" gives the Chinese font even where the
  // system has Arial.
  if (answered.contains(name.toLower()) || !QFontDatabase::hasFamily(name)) return chinese;
  return name;
}

QFont FontFor(const QString& typeface) {
  const QString family = FontFamily(typeface);
  // The signs are made to match AR PL UMing, so a substitute or another family keeps its own.
  const QString fullStops = family == chineseFamily ? FullStopFamily() : QString();
  // Qt takes each character from the first family that has it, so the one with the two signs must
  // come first.
  return fullStops.isEmpty() ? QFont(family) : QFont(QStringList{fullStops, family});
}
