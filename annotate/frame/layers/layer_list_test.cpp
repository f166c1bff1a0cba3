// Lists of layers in files and texts.
#include "annotate/frame/layers/layer_list.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "platform/windows/files/paths.h"

// Writes and reads a list through a real file, comparing raw bytes as well as names, and then
// checks how texts split into names. Names builds the arrays for both tests.
static CStringArray Names(std::initializer_list<const wchar_t*> names) {
  CStringArray array;
  for (const wchar_t* const name : names) array.Add(name);
  return array;
}

TEST(LayerList, FilesHoldOneNameALine) {
  const CString path = DataFilePath(L"Test.txt");
  const CLayerFiltrationFileOperator file(path);
  CStringArray layers = Names({L"C", L"B"});
  // The file does not exist yet; a failed read must leave the array as it was.
  EXPECT_FALSE(file.ReadLayers(layers));
  EXPECT_EQ(JoinLayers(layers), L"C&B");

  // The blank line is dropped, but two spaces count as a name. The second A is a duplicate, and
  // the last line needs no line end.
  std::ofstream(HostPath(path), std::ios::binary) << "A\r\n\r\nB\r\n  \r\nA\r\n\xC7\xBD";
  EXPECT_TRUE(file.ReadLayers(layers));
  EXPECT_EQ(JoinLayers(layers), L"C&B&A&  &墙");

  // Reads the bytes without converting them, so that the encoding itself is compared.
  const auto written = [&](const CStringArray& names) {
    EXPECT_TRUE(file.WriteLayers(names));
    std::ostringstream text;
    text << std::ifstream(HostPath(path), std::ios::binary).rdbuf();
    return text.str();
  };
  EXPECT_EQ(written(Names({L"墙", L"B"})), "\xC7\xBD\r\nB");
  // Names that the code page lacks make it a marked file of another one.
  EXPECT_EQ(written(Names({L"m²", L"墙"})), "\xEF\xBB\xBFm²\r\n墙");
  layers.RemoveAll();
  EXPECT_TRUE(file.ReadLayers(layers));
  EXPECT_EQ(JoinLayers(layers), L"m²&墙");
  EXPECT_EQ(written({}), "");
  layers.RemoveAll();
  EXPECT_TRUE(file.ReadLayers(layers));
  EXPECT_TRUE(layers.IsEmpty());
  EXPECT_FALSE(CLayerFiltrationFileOperator(L"V:\\vek\\nowhere\\x.txt").WriteLayers(layers));
}

TEST(LayerList, LinesBecomeNames) {
  EXPECT_EQ(LayerStringOfLines(L"\r\nA\r\n\r\nB\r\n"), L"A&&B");
  CStringArray layers = Names({L"old"});
  SplitLayerString(L"A&&B", layers);
  // "old" is gone: splitting replaces what the array held.
  EXPECT_EQ(layers.GetCount(), 2);
  SplitTextLines(L"\r\n", L"\r\nA\r\n\r\n B\r\n", layers);
  // Only empty lines go; the space before B is kept.
  EXPECT_EQ(JoinLayers(layers), L"A& B");
  SplitLayerString(L"", layers);
  EXPECT_TRUE(layers.IsEmpty());
}
