// XML files: a document, and the elements in it.
#pragma once

#include <memory>
#include <set>
#include <vector>

#include "platform/windows/base/text.h"

struct _xmlDoc;
struct _xmlNode;

// An element of a document, or none. Copies of it mean the same element. It may be used as long as its
// document lives, also after it was removed.
class XmlNode {
 public:
  XmlNode() = default;
  explicit operator bool() const { return node_; }
  bool operator==(const XmlNode& other) const = default;

  CString Name() const;
  CString Text() const;
  CString Attribute(const wchar_t* name) const;  // "" when it is missing
  XmlNode Parent() const;                        // none for the root
  std::vector<XmlNode> Children() const;

  // Texts keep blanks and line ends. Of the signs that XML forbids a vertical tab becomes a line end and
  // U+001F a blank; the others are left out.
  void SetText(const CString& text);
  void SetAttribute(const wchar_t* name, const CString& value);

  XmlNode Append(const wchar_t* name);  // a new last child
  // These put an element there, with all that it holds: one of this document moves, of one from another
  // document a copy is made. They give the element that now stands there; none when it would get into itself.
  XmlNode Append(XmlNode node);
  XmlNode InsertBefore(XmlNode node);  // that one before this one, which is not the root
  XmlNode InsertAfter(XmlNode node);
  XmlNode Copy() const;  // stands nowhere yet
  void Remove();

 private:
  friend class XmlDocument;
  explicit XmlNode(_xmlNode* node) : node_(node) {}
  class XmlDocument& Document() const;
  _xmlNode* Movable(XmlNode node) const;
  _xmlNode* node_ = nullptr;
};

class XmlDocument {
 public:
  explicit XmlDocument(const wchar_t* rootName);
  XmlDocument(const XmlDocument&) = delete;
  ~XmlDocument();

  // Null when the file is missing or no XML.
  static std::unique_ptr<XmlDocument> Read(const wchar_t* path);
  // The same, but while somebody holds the document of this file he and all who ask get the same one, with
  // the changes that are not saved yet.
  static std::shared_ptr<XmlDocument> Share(const wchar_t* path);

  XmlNode Root() const;
  // Writes the file from which it was read, if something was changed since. False: it could not be written
  // and is as it was.
  bool Save();
  bool SaveAs(const wchar_t* path) const;  // any file

 private:
  friend class XmlNode;
  explicit XmlDocument(_xmlDoc* document);
  _xmlDoc* document_;
  std::set<_xmlNode*> loose_;  // removed and copied elements; those that were placed again have a parent
  CString path_;
  bool isChanged_ = false;
};
