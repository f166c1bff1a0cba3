#include <gtest/gtest.h>

#include "annotate/dbf/exercise_table.h"
#include "testing/source_folder.h"

// Files that once broke something: reading and writing them must end, inside their bytes, without growing
// them much.
TEST(FoundFiles, AreBorne) {
  const CString folder = SystemPath(SourceFolder() + "/annotate/dbf/samples/found") + L"\\";
  const std::vector<CString> names = FindFiles(folder + L"*");
  EXPECT_FALSE(names.empty());
  for (const CString& name : names) {
    SCOPED_TRACE(ToUtf8(name.Std()));
    EXPECT_NO_THROW(ExerciseTable(Bytes(folder + name)));
  }
}
