// Word-processor documents: a package of three XML parts.
#include <minizip/zip.h>

#include <cmath>
#include <cstdio>

#include "platform/office/office_document.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

namespace {

// Turns a document's blocks into WordprocessingML and packs it with the two parts that lead a
// reader to it. Paragraph and Table build strings, and Package zips them into a temporary file.
// The target is written only after that archive has been closed without an error, so a failed part
// never reaches it. Lengths arrive in points and leave in the units of the format.
constexpr char kNamespace[] = "http://schemas.openxmlformats.org/wordprocessingml/2006/main";

std::string Escaped(const CString& text) {
  std::string escaped;
  // This walks over UTF-8 bytes. Those of signs beyond ASCII are 0x80 and more, negative where
  // char is signed, so without the cast below they would be dropped as control signs, which XML
  // mostly forbids.
  for (const char sign : ToUtf8(text.GetString())) switch (sign) {
      case '&':
        escaped += "&amp;";
        break;
      case '<':
        escaped += "&lt;";
        break;
      case '>':
        escaped += "&gt;";
        break;
      case '"':
        escaped += "&quot;";
        break;
      default:
        if (static_cast<unsigned char>(sign) >= 0x20 || sign == '\t') escaped += sign;
    }
  return escaped;
}

// Each line of the text is a line of one paragraph.
std::string Paragraph(const OfficeText& text) {
  // Indexed by the alignment, so the order here has to follow the values of that enumeration.
  static constexpr const char* alignments[] = {"left", "center", "right"};
  // Six hexadecimal digits and the closing zero fit. Red is the lowest byte of the colour and is
  // written first.
  char colour[8];
  std::snprintf(colour, sizeof colour, "%02X%02X%02X", text.colour & 0xFF, text.colour >> 8 & 0xFF,
                text.colour >> 16 & 0xFF);
  // Sizes count half points: 10.5 becomes 21.
  const std::string font = Escaped(text.font), size = std::to_string(std::lround(2 * text.size));
  const std::string look = "<w:rPr><w:rFonts w:ascii=\"" + font + "\" w:hAnsi=\"" + font +
                           "\" w:eastAsia=\"" + font + "\"/><w:color w:val=\"" + colour +
                           "\"/><w:sz w:val=\"" + size + "\"/><w:szCs w:val=\"" + size + "\"/></w:rPr>";
  // An empty line is as high as the paragraph mark.
  std::string xml = std::string("<w:p><w:pPr><w:jc w:val=\"") + alignments[text.alignment] + "\"/>" + look +
                    "</w:pPr><w:r>" + look;
  CString lines = text.text;
  lines.Replace(L"\r\n", L"\n");
  // With <= an empty text still gives one empty line, and so does a line end at the close. For
  // "a\nb" the starts are 0 and 2; the next, 4, is past the length 3 and ends the loop.
  for (int from = 0; from <= lines.GetLength();) {
    int end = lines.Find(L'\n', from);
    if (end < 0) end = lines.GetLength();
    if (from > 0) xml += "<w:br/>";
    xml += "<w:t xml:space=\"preserve\">" + Escaped(lines.Mid(from, end - from)) + "</w:t>";
    from = end + 1;
  }
  return xml + "</w:r></w:p>";
}

// Twentieths of a point, rounded: 72 points, an inch, become 1440.
std::string Twips(double points) {
  return std::to_string(std::lround(20 * points));
}

std::string Table(const OfficeTable& table) {
  std::vector<double> widths = table.widths;
  // One width for each column: missing ones become 72 points, surplus ones are dropped. The grid,
  // the cover and the cell widths below all rely on this size.
  widths.resize(static_cast<size_t>(table.columns), 72);
  std::string xml =
      "<w:tbl><w:tblPr><w:tblW w:w=\"0\" w:type=\"auto\"/><w:jc w:val=\"center\"/><w:tblBorders>";
  for (const char* const side : {"top", "left", "bottom", "right", "insideH", "insideV"})
    xml += std::string("<w:") + side + " w:val=\"single\" w:sz=\"4\" w:space=\"0\" w:color=\"auto\"/>";
  xml += "</w:tblBorders><w:tblLayout w:type=\"fixed\"/></w:tblPr><w:tblGrid>";
  for (const double width : widths) xml += "<w:gridCol w:w=\"" + Twips(width) + "\"/>";
  xml += "</w:tblGrid>";

  // Which cell lies over each place of the grid, null where there is none. Rows can then be
  // written from left to right, whatever order the cells come in.
  std::vector<std::vector<const OfficeCell*>> cover(static_cast<size_t>(table.rows),
                                                    std::vector<const OfficeCell*>(widths.size()));
  for (const OfficeCell& cell : table.cells)
    for (int row = cell.row; row < std::min(cell.row + cell.rows, table.rows); row++)
      for (int column = cell.column; column < std::min(cell.column + cell.columns, table.columns); column++)
        cover[static_cast<size_t>(row)][static_cast<size_t>(column)] = &cell;
  for (int row = 0; row < table.rows; row++) {
    xml += "<w:tr>";
    for (int column = 0; column < table.columns;) {
      const OfficeCell* const cell = cover[static_cast<size_t>(row)][static_cast<size_t>(column)];
      // Columns from here to the cell's right edge: a cell at column 1 with 3 columns gives 3, and
      // the loop goes on at column 4. An empty place takes one.
      const int span = cell ? cell->column + cell->columns - column : 1;
      double width = 0;
      for (int i = column; i < std::min(column + span, table.columns); i++)
        width += widths[static_cast<size_t>(i)];
      xml += "<w:tc><w:tcPr><w:tcW w:w=\"" + Twips(width) + "\" w:type=\"dxa\"/>";
      if (span > 1) xml += "<w:gridSpan w:val=\"" + std::to_string(span) + "\"/>";
      const bool begins = !cell || cell->row == row;
      // A cell over rows 2 to 4 restarts the merge in row 2 and continues it in rows 3 and 4. The
      // continuing rows must repeat the same span, which the cover sees to.
      if (cell && cell->rows > 1) xml += begins ? "<w:vMerge w:val=\"restart\"/>" : "<w:vMerge/>";
      xml += "<w:vAlign w:val=\"center\"/></w:tcPr>";
      // The format demands a paragraph in every cell, so empty and continuing ones get a bare one;
      // the text stands only in the first row.
      xml += cell && begins ? Paragraph(*cell) : "<w:p/>";
      xml += "</w:tc>";
      column += span;
    }
    xml += "</w:tr>";
  }
  return xml + "</w:tbl>";
}

// Owns the archive's handle and closes it once, which is why it can't be copied.
class Package {
 public:
  explicit Package(const std::string& path) : zip_(zipOpen64(path.c_str(), APPEND_STATUS_CREATE)) {}
  Package(const Package&) = delete;
  ~Package() { Close(); }
  void Add(const char* name, const std::string& part) {
    // After the first failure later parts are skipped. An archive that could not be opened shows
    // here as well, through its null handle.
    whole_ = whole_ && zip_ &&
             zipOpenNewFileInZip64(zip_, name, nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                                   Z_DEFAULT_COMPRESSION, 0) == ZIP_OK &&
             zipWriteInFileInZip(zip_, part.data(), static_cast<unsigned>(part.size())) == ZIP_OK &&
             zipCloseFileInZip(zip_) == ZIP_OK;
  }
  bool Close() {
    // zipClose stands before whole_, so that the handle is released even when a part has failed.
    // Setting it to null lets the destructor call this again without harm.
    if (zip_) whole_ = zipClose(zip_, nullptr) == ZIP_OK && whole_;
    zip_ = nullptr;
    return whole_;
  }

 private:
  zipFile zip_;
  bool whole_ = true;
};

}  // namespace

bool WriteTextDocument(const CString& path, const OfficeDocument& document) {
  const std::string head = "<?xml version=\"1.0\" encoding=\"UTF-8\" standalone=\"yes\"?>\n";
  std::string body;
  for (const OfficeBlock& block : document)
    body += block.IsTable() ? Table(block.table) : Paragraph(block.paragraph);
  if (document.empty() || document.back().IsTable()) body += "<w:p/>";  // a document ends with a paragraph

  const std::string target = HostPath(path), made = HostPath(TemporaryOfficeFile(L".docx"));
  Package package(made);
  package.Add("[Content_Types].xml",
              head +
                  "<Types xmlns=\"http://schemas.openxmlformats.org/package/2006/content-types\">"
                  "<Default Extension=\"rels\" ContentType=\"application/vnd.openxmlformats-package."
                  "relationships+xml\"/><Default Extension=\"xml\" ContentType=\"application/xml\"/>"
                  "<Override PartName=\"/word/document.xml\" ContentType=\"application/vnd.openxmlformats-"
                  "officedocument.wordprocessingml.document.main+xml\"/></Types>");
  package.Add("_rels/.rels",
              head +
                  "<Relationships xmlns=\"http://schemas.openxmlformats.org/package/2006/relationships\">"
                  "<Relationship Id=\"rId1\" Type=\"http://schemas.openxmlformats.org/officeDocument/2006/"
                  "relationships/officeDocument\" Target=\"word/document.xml\"/></Relationships>");
  package.Add("word/document.xml",
              head + "<w:document xmlns:w=\"" + kNamespace + "\"><w:body>" + body + "</w:body></w:document>");
  std::string bytes;
  // The archive's directory is written only on closing, so the bytes can't be read before.
  const bool written = package.Close() && ReadWholeFile(made, bytes) && WriteWholeFile(target, bytes);
  // Goes whether or not the copy succeeded; the package is closed by now, and Windows would not
  // delete an open file.
  std::remove(made.c_str());
  return written;
}
