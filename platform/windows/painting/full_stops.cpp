// Makes a font of the two signs that AR PL UMing has in the middle of their square, from its sister for
// simplified Chinese: her other signs are narrower or wider than those of the texts around them.
#include <QFile>
#include <QFontDatabase>
#include <QRawFont>
#include <QtEndian>
#include <map>

#include "platform/windows/painting/fonts.h"

namespace {

const QString sister = "AR PL SungtiL GB", signs = "、。";

template <class Number>
Number NumberAt(const QByteArray& bytes, qsizetype at) {
  return at + static_cast<qsizetype>(sizeof(Number)) <= bytes.size()
             ? qFromBigEndian<Number>(bytes.constData() + at)
             : 0;
}
template <class Number>
void Write(QByteArray& bytes, qsizetype at, Number number) {
  bytes.resize(std::max<qsizetype>(bytes.size(), at + sizeof(Number)));
  qToBigEndian(number, bytes.data() + at);
}
QByteArray Words(std::initializer_list<qsizetype> words) {
  QByteArray bytes;
  for (const auto word : words) Write(bytes, bytes.size(), static_cast<quint16>(word));
  return bytes;
}

using Tables = std::map<QByteArray, QByteArray>;  // of a TrueType file, by name

// Copies nothing of the file, which must stay.
QByteArray TableOf(const QByteArray& file, const QByteArray& name) {
  for (qsizetype i = 0, entry = 12; i < NumberAt<quint16>(file, 4); i++, entry += 16) {
    const qsizetype first = NumberAt<quint32>(file, entry + 8), size = NumberAt<quint32>(file, entry + 12);
    if (file.mid(entry, 4) == name && first + size <= file.size())
      return QByteArray::fromRawData(file.constData() + first, size);
  }
  return {};
}

QByteArray FileOf(const Tables& tables) {
  QByteArray file = Words({1, 0, static_cast<qsizetype>(tables.size()), 0, 0, 0}), contents;
  const qsizetype start = file.size() + 16 * static_cast<qsizetype>(tables.size());
  for (const auto& [name, table] : tables) {
    file += name + QByteArray(4, 0);  // no program asks for the sum of the table
    Write(file, file.size(), static_cast<quint32>(start + contents.size()));
    Write(file, file.size(), static_cast<quint32>(table.size()));
    contents += table + QByteArray(-table.size() & 3, 0);
  }
  return file + contents;
}

// Its first glyph, which stands for missing ones, is empty.
Tables TablesWithSigns(const QByteArray& source, const QString& family) {
  Tables tables;
  for (const char* const name : {"OS/2", "cvt ", "fpgm", "head", "hhea", "maxp", "prep"})
    tables[name] = TableOf(source, name);
  const auto indices = QRawFont::fromFont(QFont(sister)).glyphIndexesForString(signs);
  const auto places = TableOf(source, "loca"), glyphs = TableOf(source, "glyf");
  const auto em = NumberAt<quint16>(tables["head"], 18);
  const int count = 1 + static_cast<int>(indices.size());

  auto &codes = tables["cmap"], &loca = tables["loca"], &glyf = tables["glyf"], &widths = tables["hmtx"];
  codes = Words({0, 1, 3, 10, 0, 12, 12, 0, 0, 16 + 12 * signs.size(), 0, 0, 0, signs.size()});
  loca = Words({0, 0, 0, 0});
  widths = Words({em, 0});
  for (int i = 1; i < count; i++) {
    const auto place = NumberAt<quint32>(places, 4 * indices[i - 1]);
    const auto glyph = glyphs.mid(place, NumberAt<quint32>(places, 4 * (indices[i - 1] + 1)) - place);
    const auto sign = signs[i - 1].unicode();
    codes += Words({0, sign, 0, sign, 0, i});
    widths += Words({em, NumberAt<qint16>(glyph, 2)});
    glyf += glyph;
    Write(loca, loca.size(), static_cast<quint32>(glyf.size()));
  }
  Write<quint16>(tables["head"], 50, 1);  // how places are written
  Write<quint16>(tables["hhea"], 34, count);
  // In dialogs, where texts are 12 pixels high, lines are placed as those of the other font: 11 pixels stand
  // above the baseline, 1 below.
  const int above = (11 * em + 11) / 12, below = em / 12;
  for (const auto& [table, at, height] : {std::tuple("hhea", 4, above),
                                          {"hhea", 6, -below},
                                          {"hhea", 8, 0},
                                          {"OS/2", 68, above},
                                          {"OS/2", 70, -below},
                                          {"OS/2", 72, 0},
                                          {"OS/2", 74, above},
                                          {"OS/2", 76, below}})
    Write(tables[table], at, static_cast<qint16>(height));
  Write<quint16>(tables["maxp"], 4, count);
  tables["post"] = Words({3, 0}) + QByteArray(28, 0);
  // The name of the family is that of the font in documents, too.
  const auto length = 2 * family.size();
  auto& name = tables["name"] = Words({0, 2, 30, 3, 1, 0x409, 1, length, 0, 3, 1, 0x409, 6, length, 0});
  for (const QChar letter : family) name += Words({letter.unicode()});
  return tables;
}

}  // namespace

QString FullStopFamily() {
  static const QString family = [] {
    const QString made = "VekFullStops";
    QFile file(FindFontFile("gbsn00lp.ttf"));
    uchar* const bytes = file.open(QIODevice::ReadOnly) ? file.map(0, file.size()) : nullptr;
    if (!bytes || !QFontDatabase::hasFamily(sister)) return QString();
    const auto source = QByteArray::fromRawData(reinterpret_cast<const char*>(bytes), file.size());
    return QFontDatabase::addApplicationFontFromData(FileOf(TablesWithSigns(source, made))) < 0 ? QString()
                                                                                                : made;
  }();
  return family;
}
