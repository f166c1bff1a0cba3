// XML files: a document, and the elements in it.
#pragma once

#include <functional>
#include <map>
#include <memory>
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

  // Makes a change to this element or below it and writes it at once, into the file as it is now: the
  // document takes over first what others wrote there since. The element comes back if they removed it; it
  // stays the same one as long as its kind and its attribute "name" do. False: the file is as it was, and the
  // change stands in the document alone.
  bool Change(const std::function<void()>& change);

 private:
  friend class XmlDocument;
  explicit XmlNode(_xmlNode* node) : node_(node) {}
  class XmlDocument& Document() const;
  _xmlNode* Movable(XmlNode node) const;
  void PutBack();
  void Follow(XmlNode other);
  _xmlNode* node_ = nullptr;
};

class XmlDocument {
 public:
  explicit XmlDocument(const wchar_t* rootName);
  XmlDocument(const XmlDocument&) = delete;
  ~XmlDocument();

  // Null when the file is missing or no XML.
  static std::unique_ptr<XmlDocument> Read(const wchar_t* path);
  // The same, but while somebody holds the document of this file he and all who ask get the same one.
  static std::shared_ptr<XmlDocument> Share(const wchar_t* path);

  XmlNode Root() const;
  bool SaveAs(const wchar_t* path) const;  // false: the file could not be written and is as it was

 private:
  friend class XmlNode;
  explicit XmlDocument(_xmlDoc* document);
  bool TakeOver(const std::string& bytes);
  std::string Serialized() const;
  _xmlDoc* document_;
  // Removed and copied elements, with what they stood in; those that were placed again have a parent.
  std::map<_xmlNode*, _xmlNode*> loose_;
  CString path_;
  std::string known_;  // the file as it was read or written last
  bool isChanged_ = false;
};
