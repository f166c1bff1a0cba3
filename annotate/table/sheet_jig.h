// Finding tables, and picking their rows, columns and cells: what is under the pointer lights up. Points WCS.
#pragma once

#include <vector>

#include "annotate/frame/controls/tip_window.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/package/symbol_jig.h"

// The table of the current space that holds a point; null: none. Its border does not count.
AcDbObjectId PickSheetAtPoint(const TADSGePoint3d& point);

struct CellRange {
  int firstRow = 0, firstColumn = 0, lastRow = -1, lastColumn = -1;
  bool IsEmpty() const { return lastRow < firstRow || lastColumn < firstColumn; }
  bool operator==(const CellRange&) const = default;
};
// The cells between those under two points, with the whole of merged ones. Empty: a point is on no cell.
CellRange CellsBetween(TDbSheet& table, const TADSGePoint3d& a, const TADSGePoint3d& b);
// The cells of a range one by one, row by row; merged ones whole, once, where they begin in it.
std::vector<CellRange> SingleCells(const TDbSheet& table, const CellRange& range);

// Writes what a position shows; its row takes the height that it needs.
void WriteCell(TDbSheet& table, int row, int column, const CString& text);
void ExplodeMergedCell(TDbSheet& table, int row, int column);  // its rows take the heights that they need

// A run of cells that is filled from its first one: along the row when both picked cells share one, else
// along the column of the first. Merged cells count once; each is named by its first row and column.
struct CellPlace {
  int row, column;
};
std::vector<CellPlace> RunOfCells(TDbSheet& table, const TADSGePoint3d& first, const TADSGePoint3d& last);
// The texts that fill the run behind its first cell: counted up, down with Ctrl, plain copies with Shift.
CString NextTextOfRun(const CString& text);

// Parts of a table, lit up so that their texts still show. Never added to a drawing.
class CMultiSolidEntity : public AcDbEntity {
 public:
  void Light(const TDbSheet& table, const CellRange& range);
  void Clear() { areas_.clear(); }

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d&) override { return Acad::eNotApplicable; }

 private:
  std::vector<std::vector<AcGePoint3d>> areas_;
};

// One jig serves a whole command.
class TSheetEdJig : public TSymbEdJig {
 public:
  enum Mode {
    kRow = 1,  // of the table under the pointer
    kRows,     // from the first point on, in the table set before
    kColumn,
    kColumns,
    kCell,
    kCells,
    kRun,  // of cells, with a tip that shows how it ends
  };
  ~TSheetEdJig() override;

  // Drags; what was picked is the current point. Result codes of TSymbEdJig::DoIt.
  int Pick(Mode mode, const wchar_t* prompt, const wchar_t* keywords = L"", int* keyword = nullptr);
  // Asks for the first of two points; the table becomes that under it, or null. Result codes of acedGetPoint.
  int PickFirstPoint(const wchar_t* prompt, const wchar_t* keywords = L"");
  // Both corners of what a command works on; false: the user wants no more, or there is no table.
  bool PickCells(const wchar_t* firstPrompt, const wchar_t* lastPrompt, Mode mode = kCells);
  void SetFirstPoint(const TADSGePoint3d& point) { m_ptFirst = point; }
  const TADSGePoint3d& GetFirstPoint() const { return m_ptFirst; }

  // The one picked, or null. On a locked layer the user has been told, and it is null too.
  AcDbObjectId GetTable() const { return m_table; }
  void SetTable(AcDbObjectId table) { m_table = table; }
  // Where the picked points are in it. Rows and columns beyond the table count as its first or last; single
  // ones there are -1.
  int GetRowAtCursor(const TDbSheet& table) const;
  int GetColumnAtCursor(const TDbSheet& table) const;
  void GetRowRange(const TDbSheet& table, int& first, int& last) const;
  void GetColumnRange(const TDbSheet& table, int& first, int& last) const;
  CellRange GetCellRange(TDbSheet& table) const { return CellsBetween(table, m_ptFirst, m_ptCurrent); }

  std::vector<CellRange> m_kept;  // cells of the table that stay lit while others are picked

  DragStatus GetPoint(TADSGePoint3d& point) override;
  bool update() override;
  AcDbEntity* entity() const override { return &m_light; }

 private:
  CellRange PickedCells(TDbSheet& table) const;
  void ShowTip(TDbSheet& table);
  void HideTip();

  Mode m_mode = kCell;
  AcDbObjectId m_table;
  TADSGePoint3d m_ptFirst;
  mutable CMultiSolidEntity m_light;
  CTipWnd* m_tip = nullptr;
  CellPlace m_tipCell{-1, -1};
};
