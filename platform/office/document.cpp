// Text documents: three small XML parts in an archive.
#include <minizip/zip.h>

#include <QTemporaryDir>
#include <QXmlStreamWriter>

#include "platform/office/office_files.h"
#include "platform/windows/files/replace_file.h"

namespace {

// Gives each part its content type. The part name here has to match the name under which
// WriteDocument packs the body.
constexpr char kTypes[] =
    R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?><Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/word/document.xml" ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/></Types>)";
// Leads a reader from the package to its main part; the target is relative to the root of the
// archive.
constexpr char kRelations[] =
    R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?><Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="rId1" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/officeDocument" Target="word/document.xml"/></Relationships>)";

// Builds the body's XML as a stream: the constructor opens the document, Add appends paragraphs
// and tables in the order of the calls, and Finish closes it. The format prescribes the order of
// the property elements, so those calls must not be rearranged.
class Body {
 public:
  Body() {
    xml_.writeStartDocument("1.0", true);
    xml_.writeStartElement("w:document");
    xml_.writeAttribute("xmlns:w", "http://schemas.openxmlformats.org/wordprocessingml/2006/main");
    xml_.writeStartElement("w:body");
  }

  void Add(const OfficeText& text) {
    xml_.writeStartElement("w:p");
    xml_.writeStartElement("w:pPr");
    // Any alignment other than left and right is written as centred.
    Value("w:jc", text.align == OfficeText::kLeft    ? "left"
                  : text.align == OfficeText::kRight ? "right"
                                                     : "center");
    xml_.writeEndElement();
    xml_.writeStartElement("w:r");
    xml_.writeStartElement("w:rPr");
    const QString font = QString::fromStdWString(text.font.Std());
    xml_.writeEmptyElement("w:rFonts");
    // Fonts are set per script. Without eastAsia, Chinese characters would not take this font.
    for (const char* const script : {"w:ascii", "w:hAnsi", "w:eastAsia"}) xml_.writeAttribute(script, font);
    const auto colour = text.colour;
    // A COLORREF has red in its lowest byte, the file wants red first: 0x0000FF becomes "FF0000".
    // Padding to two digits keeps small values in their place.
    Value("w:color", QString("%1%2%3")
                         .arg(colour & 0xFF, 2, 16, QChar('0'))
                         .arg(colour >> 8 & 0xFF, 2, 16, QChar('0'))
                         .arg(colour >> 16 & 0xFF, 2, 16, QChar('0')));
    Value("w:sz", QString::number(qRound(text.size * 2)));  // half points
    xml_.writeEndElement();
    // Without the carriage returns, "\r\n" and "\n" split alike. An empty text still gives one
    // empty line.
    const QStringList lines = QString::fromStdWString(text.text.Std()).remove('\r').split('\n');
    for (const QString& line : lines) {
      // Breaks go between lines, so none comes before the first. Comparing addresses tells the
      // first line from a later one with the same words.
      if (&line != &lines.front()) xml_.writeEmptyElement("w:br");
      xml_.writeStartElement("w:t");
      // Otherwise blanks at the start and end of a line could be dropped by the reader.
      xml_.writeAttribute("xml:space", "preserve");
      xml_.writeCharacters(line);
      xml_.writeEndElement();
    }
    xml_.writeEndElement();
    xml_.writeEndElement();
  }

  void Add(const OfficeTable& table) {
    xml_.writeStartElement("w:tbl");
    xml_.writeStartElement("w:tblPr");
    Value("w:jc", "center");
    xml_.writeStartElement("w:tblBorders");
    for (const char* const side : {"w:top", "w:left", "w:bottom", "w:right", "w:insideH", "w:insideV"}) {
      Value(side, "single");
      // Joins the border element that Value has just written: the writer accepts attributes for an
      // empty element until something else follows. The size counts in eighths of a point, so 4 is
      // half a point.
      xml_.writeAttribute("w:sz", "4");
    }
    xml_.writeEndElement();
    xml_.writeEndElement();
    xml_.writeStartElement("w:tblGrid");
    for (const double width : table.columnWidths) {
      xml_.writeEmptyElement("w:gridCol");
      xml_.writeAttribute("w:w", Twips(width));
    }
    xml_.writeEndElement();

    // The cell that shows at each place.
    const size_t columns = table.columnWidths.size();
    // One pointer per place, row after row, null where no cell stands. A cell that reaches beyond
    // the table is cut at its edge. The pointers are into table.cells, which stays unchanged
    // meanwhile.
    std::vector<const OfficeCell*> shown(columns * table.rows);
    for (const OfficeCell& cell : table.cells)
      for (int row = cell.row; row < std::min(cell.row + cell.rows, table.rows); row++)
        for (size_t column = cell.column; column < std::min<size_t>(cell.column + cell.columns, columns);
             column++)
          shown[row * columns + column] = &cell;
    for (int row = 0; row < table.rows; row++) {
      xml_.writeStartElement("w:tr");
      for (size_t column = 0; column < columns;) {
        const OfficeCell* const cell = shown[row * columns + column];
        // A cell over several rows is written again in every row it covers, and those below its
        // first are marked as continuing it.
        AddCell(cell, cell && cell->row < row, table.columnWidths[column]);
        // A cell over two columns is a single element that spans both, so the next place to write
        // is two further on. An empty place still gets a cell of its own.
        column += cell ? cell->columns : 1;
      }
      xml_.writeEndElement();
    }
    xml_.writeEndElement();
  }

  QByteArray Finish() {
    // Closes the body and the document element, which are still open. Nothing can be added after
    // that.
    xml_.writeEndDocument();
    return bytes_;
  }

 private:
  static QString Twips(double points) { return QString::number(qRound(points * 20)); }
  void Value(const char* element, const QString& value) {
    xml_.writeEmptyElement(element);
    xml_.writeAttribute("w:val", value);
  }

  // null: nothing stands there. continues: it began in a row above.
  void AddCell(const OfficeCell* cell, bool continues, double width) {
    xml_.writeStartElement("w:tc");
    xml_.writeStartElement("w:tcPr");
    xml_.writeEmptyElement("w:tcW");
    xml_.writeAttribute("w:w", Twips(width));
    xml_.writeAttribute("w:type", "dxa");
    if (cell && cell->columns > 1) Value("w:gridSpan", QString::number(cell->columns));
    // A cell over rows 1 and 2 says "restart" in row 1 and "continue" in row 2; readers join the
    // two into one.
    if (cell && cell->rows > 1) Value("w:vMerge", continues ? "continue" : "restart");
    Value("w:vAlign", "center");
    xml_.writeEndElement();
    // A cell has to contain a paragraph, so continued and empty places get one without text. The
    // cast picks the Add for texts.
    Add(cell && !continues ? static_cast<const OfficeText&>(*cell) : OfficeText());
    xml_.writeEndElement();
  }

  // Has to stand before xml_, which takes its address on construction and writes into it until the
  // end.
  QByteArray bytes_;
  QXmlStreamWriter xml_{&bytes_};
};

// Opens, writes and closes one entry. The first step that fails ends the chain and makes the
// result false.
bool Pack(void* archive, const char* name, const QByteArray& bytes) {
  return zipOpenNewFileInZip(archive, name, nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                             Z_DEFAULT_COMPRESSION) == ZIP_OK &&
         zipWriteInFileInZip(archive, bytes.data(), static_cast<unsigned>(bytes.size())) == ZIP_OK &&
         zipCloseFileInZip(archive) == ZIP_OK;
}

}  // namespace

bool WriteDocument(const std::string& path, const std::vector<std::variant<OfficeText, OfficeTable>>& parts) {
  Body body;
  for (const auto& part : parts) std::visit([&body](const auto& each) { body.Add(each); }, part);
  // The archive is built in a folder that disappears with its content on return, so a failure
  // while packing does not touch the file at path.
  const QTemporaryDir folder;
  const std::string draft = folder.filePath("document.docx").toStdString();
  void* const archive = zipOpen64(draft.c_str(), APPEND_STATUS_CREATE);
  if (!archive) return false;
  const bool isWhole = Pack(archive, "[Content_Types].xml", kTypes) &&
                       Pack(archive, "_rels/.rels", kRelations) &&
                       Pack(archive, "word/document.xml", body.Finish());
  std::string bytes;
  // zipClose comes first so that the archive is closed even when a part has failed. It also writes
  // the archive's directory, so the draft can be read only afterwards.
  return zipClose(archive, nullptr) == ZIP_OK && isWhole && ReadWholeFile(draft, bytes) &&
         WriteWholeFile(path, bytes);
}
