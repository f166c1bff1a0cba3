// Looks for table files that the library cannot bear:
//   cmake --preset fuzz && cmake --build build-fuzz
//   build-fuzz/fuzz_dbf_tables NEW_FOLDER annotate/dbf/samples/found
// Inputs that found something belong into annotate/dbf/samples/found, where a test reads them again.
#include "annotate/dbf/exercise_table.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  ExerciseTable(std::string(reinterpret_cast<const char*>(data), size));
  return 0;
}
