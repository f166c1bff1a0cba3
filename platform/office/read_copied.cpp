// Office programs put what the user copies on the clipboard as HTML, whatever file it comes from.
#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>
#include <QRegularExpression>
#include <QTextDocument>
#include <QTextList>
#include <QTextTable>
#include <algorithm>

#include "platform/office/office_document.h"

namespace {

constexpr double kPixel = 72 / 96.0;  // points
constexpr int kPage = 640;            // pixels of which word processors name shares

QRegularExpression Pattern(const char* pattern) {
  return QRegularExpression(
      pattern, QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption);
}

// The document would draw wide blanks together; on the way through it this sign stands for them.
constexpr QChar kWideBlank(0x3000), kKeptBlank(0xF8F0);

// Nor does it know cells that a spreadsheet only draws as one; this margin stands for them, pixels.
constexpr int kRunsOver = 7777;

constexpr int kWholeRow = 256;  // so many columns and more: a cell reaches to the end of its sheet

// Marks of the copied part stand within tables, and styles within comments: the document reads neither well.
// Nor does it know alignments that only spreadsheets have; tables of drawings show them centred.
QString Plain(QString html) {
  html.replace(kWideBlank, kKeptBlank);
  html.remove("<!--StartFragment-->").remove("<!--EndFragment-->");
  static const QRegularExpression styles = Pattern("(<style[^>]*>)\\s*<!--(.*?)-->\\s*(</style>)"),
                                  indents = Pattern("(text-indent:\\s*[\\d.]+)[a-z]+"),
                                  starts = Pattern("(<ol\\b[^>]*)\\bstart\\s*=\\s*[\"']?(\\d+)[\"']?"),
                                  runsOver = Pattern("mso-ignore:\\s*colspan(-rowspan)?"),
                                  wholeRows = Pattern("\\bcolspan\\s*=\\s*[\"']?\\K\\d{4,}"),
                                  centred = Pattern(
                                      "text-align:(general|fill|distributed|center-across-selection)");
  // Rows and cells that nobody sees, for they only hold widths, and what comments leave in cells and below
  // the table. Where one has no end, none behind it has.
  static const QRegularExpression
      unseen = Pattern(
          "<!(--\\s*)?(<!)?\\[if\\s*!?support(Misaligned|Annotations)(*COMMIT).*?\\[endif\\](\\s*--)?>"),
      comments = Pattern("<comment\\b(*COMMIT).*?</comment>|<div[^>]*mso-element:\\s*comment-list.*");
  html.remove(comments).remove(unseen);
  html.replace(wholeRows, QString::number(kWholeRow));  // thousands of empty cells would take minutes
  html.replace(runsOver, QString("padding-left:%1px").arg(kRunsOver));
  html.replace(styles, "\\1\\2\\3");
  html.replace(centred, "text-align:center");
  html.replace(starts, "\\1style=\"-qt-list-number-prefix:'\\2'\"");  // a list's first number is not read
  return html.replace(indents, "\\1px");  // the only unit that is read; whether there is one counts
}

// The widths that a table names before its first row, points; 0: none, as for hidden columns.
std::vector<double> ColumnWidths(const QString& head) {
  static const QRegularExpression column = Pattern(
                                      "<(?:col|colgroup(?=[^>]*width)(?![^>]*>\\s*<col\\b))\\b([^>]*)>"),
                                  span = Pattern("\\bspan\\s*=\\s*[\"']?(\\d+)"),
                                  points = Pattern("[;'\"\\s]width\\s*:\\s*([\\d.]+)pt"),
                                  pixels = Pattern("\\bwidth\\s*[=:]\\s*[\"']?([\\d.]+)(?:px|[;'\"\\s]|$)"),
                                  share = Pattern("\\bwidth\\s*[=:]\\s*[\"']?([\\d.]+)[%*]");
  std::vector<double> widths;
  double shares = 0;  // all together; each is below 0 until they are known
  constexpr size_t kMost = 20000;
  for (auto found = column.globalMatch(head); found.hasNext() && widths.size() < kMost;) {
    const QString attributes = found.next().captured(1);
    double width = points.match(attributes).captured(1).toDouble();
    if (width <= 0) width = pixels.match(attributes).captured(1).toDouble() * kPixel;
    if (width <= 0) width = -share.match(attributes).captured(1).toDouble();
    const size_t count = std::clamp<size_t>(span.match(attributes).captured(1).toUInt(), 1, kMost);
    widths.insert(widths.end(), count, width);
    shares += std::min(width, 0.0) * count;
  }
  for (double& width : widths)
    if (width < 0) width *= kPage * kPixel / shares;
  if (std::count(widths.begin(), widths.end(), 0) == std::ssize(widths)) widths.clear();  // cells name them
  return widths;
}

// Between paragraphs the source's own line ends have become blanks.
CString ToText(QString text) {
  static const QRegularExpression blanks("[^\\S\n]+\n");
  text.replace(kKeptBlank, kWideBlank).replace(QChar::LineSeparator, '\n').replace(QChar::Nbsp, ' ');
  text.replace(blanks, "\n");
  while (!text.isEmpty() && text.back().isSpace()) text.chop(1);
  return text.toStdWString().c_str();
}

// a to z, aa.
QString Letters(int number) {
  QString letters;
  for (; number > 0; number = (number - 1) / 26) letters.prepend(QChar('a' + (number - 1) % 26));
  return letters;
}

QString RomanNumeral(int number) {
  static constexpr std::pair<int, const char*> kSigns[] = {
      {1000, "m"}, {900, "cm"}, {500, "d"}, {400, "cd"}, {100, "c"}, {90, "xc"}, {50, "l"},
      {40, "xl"},  {10, "x"},   {9, "ix"},  {5, "v"},    {4, "iv"},  {1, "i"}};
  QString numeral;
  for (const auto& [value, sign] : kSigns)
    for (; number >= value; number -= value) numeral += sign;
  return numeral;
}

// "3." before a paragraph of a numbered list.
QString NumberOf(const QTextBlock& block) {
  const QTextList* const list = block.textList();
  if (!list || list->format().style() > QTextListFormat::ListDecimal) return {};  // dots have no numbers
  const int number = std::max(1, list->format().numberPrefix().toInt()) + list->itemNumber(block);
  switch (list->format().style()) {
    case QTextListFormat::ListLowerAlpha:
      return Letters(number) + ".";
    case QTextListFormat::ListUpperAlpha:
      return Letters(number).toUpper() + ".";
    case QTextListFormat::ListLowerRoman:
      return RomanNumeral(number) + ".";
    case QTextListFormat::ListUpperRoman:
      return RomanNumeral(number).toUpper() + ".";
    default:
      return QString::number(number) + ".";
  }
}

// With its number. Raised and lowered signs stand between codes, as in the texts of drawings.
QString TextOf(const QTextBlock& block) {
  QString text;
  for (auto at = block.begin(); !at.atEnd(); ++at) {
    if (at.fragment().charFormat().isImageFormat()) continue;  // its text is a sign that nobody sees
    const QString part = at.fragment().text();
    const auto level = at.fragment().charFormat().verticalAlignment();
    QString code;
    if (level == QTextCharFormat::AlignSuperScript) code = "^U";
    if (level == QTextCharFormat::AlignSubScript) code = "^L";
    text += part.trimmed().isEmpty() ? part : code + part + code;
  }
  return text.isEmpty() ? text : NumberOf(block) + text;
}

// What stands in a cell; a table within it line by line.
QString TextFrom(QTextFrame::iterator at) {
  QStringList lines;
  for (; !at.atEnd(); ++at) {
    const QString line = at.currentFrame() ? TextFrom(at.currentFrame()->begin()) : TextOf(at.currentBlock());
    const bool isPicture = line.isEmpty() && at.currentBlock().length() > 1;
    if (!isPicture) lines += line;
  }
  return lines.join('\n');
}

OfficeText::Alignment AlignmentOf(Qt::Alignment alignment) {
  if (alignment & Qt::AlignHCenter) return OfficeText::kCentre;
  return alignment & Qt::AlignRight ? OfficeText::kRight : OfficeText::kLeft;
}

OfficeCell::Vertical VerticalOf(const QTextTableCell& cell) {
  switch (cell.format().verticalAlignment()) {
    case QTextCharFormat::AlignTop:
      return OfficeCell::kTop;
    case QTextCharFormat::AlignBottom:
      return OfficeCell::kBottom;
    default:
      return OfficeCell::kMiddle;
  }
}

OfficeCell ReadCell(const QTextTableCell& from) {
  OfficeCell cell;
  cell.row = from.row();
  cell.column = from.column();
  cell.rows = from.rowSpan();
  cell.columns = from.columnSpan();
  cell.text = ToText(TextFrom(from.begin()));
  const QTextBlock block = from.firstCursorPosition().block();
  cell.alignment = AlignmentOf(block.blockFormat().alignment());
  cell.vertical = VerticalOf(from);
  const QTextCharFormat look = block.begin().fragment().charFormat();
  if (const QStringList names = look.fontFamilies().toStringList(); !names.isEmpty())
    cell.font = names[0].toStdWString().c_str();
  if (look.fontPointSize() > 0) cell.size = look.fontPointSize();
  return cell;
}

bool HasText(const QTextTableCell& cell) {
  return !ToText(TextFrom(cell.begin())).IsEmpty();
}

// Merged cells reach beyond the copied columns, which named widths tell, and those over whole rows to the end
// of the sheet. None is left out in which a text begins.
int CountColumns(const QTextTable& from, int named) {
  int count = 1;
  for (int row = 0; row < from.rows(); row++) {
    int reach = 0;
    for (QTextTableCell cell = from.cellAt(row, 0); cell.isValid(); cell = from.cellAt(row, reach)) {
      if (reach >= count && HasText(cell)) count = reach + 1;
      if (cell.columnSpan() >= kWholeRow) break;
      reach += cell.columnSpan();
      count = std::max(count, std::min(reach, named));
    }
  }
  return count;
}

// As notes below a table are: blanks, which spreadsheets write into framed cells, are no texts.
bool IsOnlyTextOfRow(const QTextTableCell& cell, const QTextTable& from) {
  for (int column = 0; column < from.columns(); column++) {
    const QTextTableCell other = from.cellAt(cell.row(), column);
    if (HasText(other) != (other == cell)) return false;
  }
  return true;
}

OfficeTable ReadTable(const QTextTable& from, const std::vector<double>& widths) {
  OfficeTable table;
  table.widths = widths;
  if (widths.empty())
    for (const QTextLength& width : from.format().columnWidthConstraints())
      table.widths.push_back(width.type() == QTextLength::VariableLength ? 0 : width.value(kPage) * kPixel);
  table.rows = from.rows();
  table.columns = CountColumns(from, widths.empty() ? from.columns() : std::ssize(widths));
  for (int row = 0; row < table.rows; row++)
    for (int column = 0; column < table.columns; column++) {
      const QTextTableCell cell = from.cellAt(row, column);
      if (cell.row() != row || cell.column() != column) continue;
      OfficeCell& read = table.cells.emplace_back(ReadCell(cell));
      read.columns = std::min(cell.columnSpan(), table.columns - column);
      const bool runsOver = cell.format().toTableCellFormat().leftPadding() == kRunsOver;
      if (runsOver && !IsOnlyTextOfRow(cell, from)) read.rows = read.columns = 1;
    }
  return table;
}

class Reader {
 public:
  explicit Reader(const QString& html) : html_(Plain(html)) {
    QTextDocument document;
    document.setHtml(html_);
    Read(*document.rootFrame());
  }
  OfficeDocument result;

 private:
  void Read(const QTextFrame& frame) {
    for (auto at = frame.begin(); !at.atEnd(); ++at) {
      if (const auto* const table = qobject_cast<QTextTable*>(at.currentFrame()))
        AddTable(*table);
      else if (at.currentFrame())
        Read(*at.currentFrame());
      else
        AddParagraph(at.currentBlock());
    }
  }
  void AddTable(const QTextTable& table) {
    table_ = html_.indexOf("<table", table_ + 1, Qt::CaseInsensitive);
    const qsizetype rows = html_.indexOf("<tr", table_, Qt::CaseInsensitive);
    OfficeTable& added = result.emplace_back().table;
    added = ReadTable(table, ColumnWidths(html_.mid(table_, rows - table_)));
    static const QRegularExpression paragraph = Pattern("<td[^>]*>\\s*<p\\b");
    added.isOfText = paragraph.match(html_, rows).hasMatch();
  }
  void AddParagraph(const QTextBlock& block) {
    CString text = ToText(TextOf(block));
    if (text.IsEmpty()) return;
    if (block.blockFormat().textIndent() > 0) text = L"  " + text;
    result.emplace_back().paragraph.text = text;
  }

  const QString html_;
  qsizetype table_ = -1;  // where the latest one begins
};

}  // namespace

OfficeDocument ReadCopied() {
  const QMimeData* const copied = QGuiApplication::clipboard()->mimeData();
  return copied && copied->hasHtml() ? Reader(copied->html()).result : OfficeDocument();
}
