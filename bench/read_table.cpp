// Reading a table of ten fields record by record, here and by shapelib. "grown" is how much the peak of the
// program's memory rose, in kilobytes: it must not depend on the number of records.
#include <benchmark/benchmark.h>
#include <shapefil.h>
#include <sys/resource.h>

#include <filesystem>

#include "annotate/dbf/record_cursor.h"
#include "platform/windows/files/paths.h"

namespace {

// Compares two ways of reading every field of a dBASE table: ReadHere moves a CDBFRecordset from
// record to record, ReadByShapelib asks by record and field number. The list of fields serves both
// the writing of the file, where it defines the columns, and the shapelib loop, where its types
// pick the read function. Table writes the file before timing starts and removes it when the
// benchmark ends. Memory is measured after the writing and again after the loop, so the writing
// does not count as growth.
constexpr struct {
  const char* name;
  DBFFieldType type;
  int width, decimals;
} fields[] = {{"NUMBER", FTString, 8, 0},  {"NAME", FTString, 20, 0},  {"REMARK", FTString, 40, 0},
              {"FLOOR", FTInteger, 4, 0},  {"COUNT", FTInteger, 9, 0}, {"WIDTH", FTDouble, 10, 2},
              {"HEIGHT", FTDouble, 10, 2}, {"AREA", FTDouble, 14, 4},  {"PRICE", FTDouble, 12, 2},
              {"OPENS", FTLogical, 1, 0}};
constexpr int fieldCount = std::size(fields);

// A table file that lives as long as the benchmark.
class Table {
 public:
  explicit Table(int records) {
    const DBFHandle table = DBFCreate(path_.c_str());
    for (const auto& field : fields) DBFAddField(table, field.name, field.type, field.width, field.decimals);
    for (int i = 0; i < records; ++i) {
      // The column numbers below follow the order of the list: 0 to 2 are texts, 3 and 4 integers,
      // 5 to 8 doubles, 9 the logical one. A change of that order must be made here too.
      DBFWriteStringAttribute(table, i, 0, ("M" + std::to_string(i % 10000)).c_str());
      DBFWriteStringAttribute(table, i, 1, "\xB7\xC0\xBB\xF0\xC3\xC5 1021");
      DBFWriteStringAttribute(table, i, 2, "see the drawing of the entrance hall");
      DBFWriteIntegerAttribute(table, i, 3, i % 40);
      DBFWriteIntegerAttribute(table, i, 4, i);
      // With a million records the last WIDTH is 999999 * 0.37 + 5 = 370004.63, nine characters in
      // a column of ten.
      for (int field = 5; field < 9; ++field) DBFWriteDoubleAttribute(table, i, field, i * 0.37 + field);
      DBFWriteLogicalAttribute(table, i, 9, i % 3 ? 'T' : 'F');
    }
    DBFClose(table);
  }
  ~Table() { std::filesystem::remove(path_); }
  const std::string& Path() const { return path_; }

 private:
  // The name is fixed, so two tables alive at once would share one file; the benchmarks here run
  // one after the other.
  const std::string path_ = std::filesystem::temp_directory_path() / "vek_read_table.dbf";
};

double PeakMemory() {
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  // This peak belongs to the whole process and never falls, so a difference shows only memory
  // beyond what earlier work had reached.
  return static_cast<double>(usage.ru_maxrss);
}

void ReadHere(benchmark::State& state) {
  const Table file(static_cast<int>(state.range(0)));
  const double before = PeakMemory();
  for (auto _ : state) {
    CDBFRecordset table;
    table.Open(SystemPath(file.Path()), CFile::modeRead);
    VARIANT value;
    for (; !table.IsEOF(); table.MoveNext()) {
      for (int field = 0; field < fieldCount; ++field) {
        table.GetFieldValue(field, value);
        benchmark::DoNotOptimize(value);
      }
    }
  }
  state.counters["grown"] = PeakMemory() - before;
}

void ReadByShapelib(benchmark::State& state) {
  const Table file(static_cast<int>(state.range(0)));
  const double before = PeakMemory();
  for (auto _ : state) {
    const DBFHandle table = DBFOpen(file.Path().c_str(), "rb");
    const int records = DBFGetRecordCount(table);
    for (int i = 0; i < records; ++i) {
      for (int field = 0; field < fieldCount; ++field) {
        // Shapelib has one read function for each type; the default serves the logical field, the
        // only other type in the list.
        switch (fields[field].type) {
          case FTString:
            benchmark::DoNotOptimize(DBFReadStringAttribute(table, i, field));
            break;
          case FTInteger:
            benchmark::DoNotOptimize(DBFReadIntegerAttribute(table, i, field));
            break;
          case FTDouble:
            benchmark::DoNotOptimize(DBFReadDoubleAttribute(table, i, field));
            break;
          default:
            benchmark::DoNotOptimize(DBFReadLogicalAttribute(table, i, field));
        }
      }
    }
    DBFClose(table);
  }
  state.counters["grown"] = PeakMemory() - before;
}

}  // namespace

BENCHMARK(ReadHere)->Arg(10'000)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadByShapelib)->Arg(10'000)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
