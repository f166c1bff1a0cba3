// What is written can be read again, and stands where it was put.
#include "platform/package/xml_document.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

// Writes under one fixed name, so a later call replaces the file of an earlier one. One test uses
// this to play another program that saves the same file; documents read before keep their own
// tree.
static CString FileWith(const std::string& bytes) {
  const CString path = TempFolder() + L"词库.xml";
  EXPECT_TRUE(WriteWholeFile(HostPath(path), bytes));
  return path;
}

// "a(b,c)": the names of an element and of all in it.
static CString Outline(XmlNode node) {
  // The separator also tells whether there were children: it starts as "(" and turns into ","
  // after the first one, so an element without children gets no brackets.
  CString outline = node.Attribute(L"name"), separator = L"(";
  for (const XmlNode child : node.Children()) outline += separator + Outline(child), separator = L",";
  return separator == L"," ? outline + L")" : outline;
}

// Each text goes through an attribute and through the content of an element, as XML treats them
// differently: line breaks and tabs that stand raw in an attribute come back as spaces.
TEST(XmlDocument, KeepsEveryText) {
  struct {
    // What XML cannot hold is replaced or dropped: in the last case \v comes back as a line break,
    // 0x1F as a space, and 0x1A, 0x01 and 0xFFFF vanish.
    const wchar_t *text, *kept;
  } const cases[] = {
      {L"墙 & 柱 <A> \"B\" '&#65;' ㎡\x20BB7", L"墙 & 柱 <A> \"B\" '&#65;' ㎡\x20BB7"},
      {L" \r\n 两行\r\n\t末\n", L" \r\n 两行\r\n\t末\n"},
      {L"  ", L"  "},
      {L"", L""},
      {L"上\v下\x1Ftext\x1A\x01\xFFFF", L"上\r\n下 text"},
  };
  const CString path = FileWith("<?xml version='1.0' encoding='gb2312'?>\n<r>\n  <a/>\n\n  <b/>\n</r>\n");
  const auto document = XmlDocument::Read(path);
  ASSERT_TRUE(document);
  ASSERT_TRUE(document->Root().Change([&] {
    for (const auto& [text, kept] : cases) {
      XmlNode entry = document->Root().Append(L"词条");
      entry.SetAttribute(L"name", text);
      entry.SetText(L"old");
      entry.SetText(text);
    }
  }));
  std::string bytes;
  EXPECT_TRUE(ReadWholeFile(HostPath(path), bytes));
  // The file is UTF-8 now, whatever it declared before, and the blank line between a and b is
  // gone. The first 56 characters end right behind the element b.
  EXPECT_EQ(bytes.substr(0, 56), "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<r>\n  <a/>\n  <b/>");

  const auto again = XmlDocument::Read(path);
  ASSERT_TRUE(again);
  const std::vector<XmlNode> entries = again->Root().Children();
  ASSERT_EQ(entries.size(), 2 + std::size(cases));
  for (size_t i = 0; i < std::size(cases); i++) {
    EXPECT_EQ(entries[2 + i].Name(), L"词条");
    EXPECT_EQ(entries[2 + i].Text(), cases[i].kept);
    EXPECT_EQ(entries[2 + i].Attribute(L"name"), cases[i].kept);
  }
}

TEST(XmlDocument, PutsElementsInTheirPlaces) {
  const auto document =
      XmlDocument::Read(FileWith("<r name='r'><f name='a'><e name='b'/></f><f name='c'/></r>"));
  ASSERT_TRUE(document);
  XmlNode root = document->Root(), a = root.Children()[0], b = a.Children()[0], c = root.Children()[1];
  EXPECT_FALSE(b.Append(a));  // not into itself
  EXPECT_FALSE(a.InsertAfter(a));
  // An element that already has a place is moved with all in it, and the handles a and b go on
  // naming the same elements.
  c.Append(a);
  EXPECT_EQ(Outline(root), L"r(c(a(b)))");
  EXPECT_EQ(b.Parent(), a);
  // Returns the copy that it put in front of a, so the new name goes to the copy while b keeps its
  // own.
  a.InsertBefore(b.Copy()).SetAttribute(L"name", L"d");
  c.InsertAfter(b);
  EXPECT_EQ(Outline(root), L"r(c(d,a),b)");

  const auto other = XmlDocument::Read(FileWith("<r><f name='x'><e name='y'/></f></r>"));
  const XmlNode foreign = other->Root().Children()[0];
  // An element of another document is copied in: foreign still has its outline afterwards.
  b.InsertBefore(foreign);
  EXPECT_EQ(Outline(root), L"r(c(d,a),x(y),b)");
  EXPECT_EQ(Outline(foreign), L"x(y)");
  c.Remove();
  // a left the root together with c; this takes it out of the detached c, which stays readable
  // with d alone.
  a.Remove();
  EXPECT_EQ(Outline(root), L"r(x(y),b)");
  EXPECT_EQ(Outline(c), L"c(d)");
}

TEST(XmlDocument, ChangesJoinThoseOfOthers) {
  const CString path = FileWith("<r name='r'><f name='a'><e name='b'/></f><f name='c'><e name='d'/></f></r>");
  const auto document = XmlDocument::Share(path);
  ASSERT_TRUE(document);
  EXPECT_EQ(XmlDocument::Share(path), document);
  XmlNode root = document->Root(), a = root.Children()[0], c = root.Children()[1], d = c.Children()[0];
  const auto add = [](XmlNode to, const wchar_t* name) {
    return to.Change([&] { to.Append(L"e").SetAttribute(L"name", name); });
  };
  // Another program has changed the order, a text and elements; the one that it deleted is in use here.
  FileWith("<r name='r'><f name='x'/><f name='a'><e name='y'/><e name='b'>new</e></f></r>");
  // Change takes in what the file holds now: x, y and the new text of b arrive, and c, which the
  // file no longer has, is not put back by a change in a.
  EXPECT_TRUE(add(a, L"1"));
  EXPECT_EQ(Outline(XmlDocument::Read(path)->Root()), L"r(x,a(y,b,1))");
  EXPECT_EQ(a.Children()[1].Text(), L"new");
  // A change inside c brings it back with d, at the end of the root.
  EXPECT_TRUE(add(c, L"2"));
  EXPECT_EQ(Outline(XmlDocument::Read(path)->Root()), L"r(x,a(y,b,1),c(d,2))");
  c.Remove();
  EXPECT_TRUE(d.Change([&] { d.SetText(L"text"); }));
  EXPECT_EQ(Outline(XmlDocument::Read(path)->Root()), L"r(x,a(y,b,1),c(d,2))");

  // What cannot be written yet stays here and goes along with the next change.
  const std::string host = HostPath(path);
  // A folder under the name of the file makes the writing fail, while the file itself waits under
  // another name.
  std::filesystem::rename(host, host + ".old");
  std::filesystem::create_directory(host);
  EXPECT_FALSE(add(a, L"3"));
  std::filesystem::remove(host);
  std::filesystem::rename(host + ".old", host);
  EXPECT_TRUE(add(a, L"4"));
  EXPECT_EQ(Outline(XmlDocument::Read(path)->Root()), L"r(x,a(y,b,1,3,4),c(d,2))");

  // Nothing takes the place of what is no such file any more.
  FileWith("<r><b></r>");
  EXPECT_FALSE(add(a, L"5"));
  std::string bytes;
  EXPECT_TRUE(ReadWholeFile(host, bytes));
  EXPECT_EQ(bytes, "<r><b></r>");
  EXPECT_FALSE(XmlDocument::Read(path));
  EXPECT_FALSE(XmlDocument::Read(L"C:\\none.xml"));
  EXPECT_FALSE(document->SaveAs(L"C:\\none\\a.xml"));
}

TEST(XmlDocument, ElementsKeepWhatTheirEntitiesStandFor) {
  const auto read = [](const std::string& declarations, const std::string& element) {
    return XmlDocument::Read(FileWith("<!DOCTYPE r [" + declarations + "]><r>" + element + "</r>"));
  };
  const auto file = read("<!ENTITY firm '某设计院'>", "<a name='&firm;图'>&firm;图</a>");
  ASSERT_TRUE(file);
  // This document declares no entities, so the text can only survive if the entity is replaced by
  // what it stands for.
  XmlDocument taker(L"r");
  taker.Root().Append(file->Root().Children()[0]);
  const CString path = TempFolder() + L"taker.xml";
  ASSERT_TRUE(taker.SaveAs(path));
  const auto again = XmlDocument::Read(path);
  ASSERT_TRUE(again);
  EXPECT_EQ(again->Root().Children()[0].Text(), L"某设计院图");
  EXPECT_EQ(again->Root().Children()[0].Attribute(L"name"), L"某设计院图");

  // Other files are not read, and nothing swells.
  const std::string other = "<!ENTITY other SYSTEM '" + HostPath(path) + "'>";
  // The path names the file just written, so the refusal cannot come from a missing file.
  EXPECT_FALSE(read(other, "&other;"));
  EXPECT_FALSE(read("<!ENTITY % p ''> %p; " + other, "&other;"));
  // Each entity repeats the one before ten times: a0 has 10 letters, a1 has 100, and a11 would
  // have 10 to the power of 12.
  std::string swelling = "<!ENTITY a0 'aaaaaaaaaa'>";
  for (int i = 1; i < 12; i++) {
    swelling += "<!ENTITY a" + std::to_string(i) + " '";
    for (int copy = 0; copy < 10; copy++) swelling += "&a" + std::to_string(i - 1) + ";";
    swelling += "'>";
  }
  EXPECT_FALSE(read(swelling, "&a11;"));
}
