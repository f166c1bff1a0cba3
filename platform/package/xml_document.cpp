// XML files through libxml2. Its documents point back to ours, so that an element finds its owner.
#include "platform/package/xml_document.h"

#include <libxml/SAX2.h>
#include <libxml/chvalid.h>
#include <libxml/parser.h>
#include <libxml/tree.h>

#include <algorithm>
#include <deque>

#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

// Wraps libxml2 trees as documents and light element handles, and merges changes with what others
// wrote into the same file. Each tree points back to its XmlDocument, where a handle finds the
// change flag and loose_, the map of detached nodes. Change is the main path: TakeOver merges the
// file's present bytes through Follow, PutBack restores the element if it was removed, then the
// edit runs and the tree is serialized. Removed elements are not freed at once but kept in loose_,
// so handles to them work until the document is destroyed.
static const xmlChar* Bytes(const std::string& text) {
  return reinterpret_cast<const xmlChar*>(text.c_str());
}

// Takes ownership of a string that libxml2 allocated; null, as for a missing attribute, becomes an
// empty text.
static CString Taken(xmlChar* text) {
  const CString taken = text ? CString(FromUtf8(reinterpret_cast<const char*>(text))) : CString();
  xmlFree(text);
  return taken;
}

// A file with one forbidden sign could never be read again.
static std::string Allowed(const CString& text) {
  std::wstring allowed;
  for (const wchar_t sign : text.Std()) {
    if (sign == L'\v')
      allowed += L"\r\n";
    else if (sign == 0x1F)
      allowed += L' ';
    else if (xmlIsCharQ(static_cast<unsigned>(sign)))
      allowed += sign;
  }
  return ToUtf8(allowed);
}

XmlDocument& XmlNode::Document() const {
  return *static_cast<XmlDocument*>(node_->doc->_private);
}

CString XmlNode::Name() const {
  return FromUtf8(reinterpret_cast<const char*>(node_->name));
}

CString XmlNode::Text() const {
  return Taken(xmlNodeGetContent(node_));
}

CString XmlNode::Attribute(const wchar_t* name) const {
  return Taken(xmlGetNoNsProp(node_, Bytes(ToUtf8(name))));
}

XmlNode XmlNode::Parent() const {
  // The root's parent is the document node, which is no element, so it gives none.
  return XmlNode(node_->parent && node_->parent->type == XML_ELEMENT_NODE ? node_->parent : nullptr);
}

std::vector<XmlNode> XmlNode::Children() const {
  std::vector<XmlNode> children;
  for (xmlNode* child = xmlFirstElementChild(node_); child; child = xmlNextElementSibling(child))
    children.push_back(XmlNode(child));
  return children;
}

void XmlNode::SetText(const CString& text) {
  // Only what is not an element goes, so child elements survive and the new text comes after them.
  // The next node is read before the current one is freed.
  for (xmlNode *child = node_->children, *next; child; child = next) {
    next = child->next;
    if (child->type == XML_ELEMENT_NODE) continue;
    xmlUnlinkNode(child);
    xmlFreeNode(child);
  }
  // Not xmlNodeSetContent, which takes "&" for the beginning of a code.
  if (const std::string bytes = Allowed(text); !bytes.empty())
    xmlAddChild(node_, xmlNewDocText(node_->doc, Bytes(bytes)));
  Document().isChanged_ = true;
}

void XmlNode::SetAttribute(const wchar_t* name, const CString& value) {
  xmlSetProp(node_, Bytes(ToUtf8(name)), Bytes(Allowed(value)));
  Document().isChanged_ = true;
}

XmlNode XmlNode::Append(const wchar_t* name) {
  Document().isChanged_ = true;
  return XmlNode(xmlAddChild(node_, xmlNewDocNode(node_->doc, nullptr, Bytes(ToUtf8(name)), nullptr)));
}

// The element that may be put into this one or one above it.
_xmlNode* XmlNode::Movable(XmlNode node) const {
  if (node.node_->doc != node_->doc) return xmlDocCopyNode(node.node_, node_->doc, 1);
  // Starts at this element itself, so it can be put neither into nor beside itself, nor into
  // anything it holds.
  for (const xmlNode* above = node_; above; above = above->parent)
    if (above == node.node_) return nullptr;
  return node.node_;
}

XmlNode XmlNode::Append(XmlNode node) {
  xmlNode* const moved = Movable(node);
  if (!moved) return XmlNode();
  Document().isChanged_ = true;
  // xmlAddChild wants a detached node; the sibling calls of the two methods below detach it
  // themselves.
  xmlUnlinkNode(moved);
  return XmlNode(xmlAddChild(node_, moved));
}

XmlNode XmlNode::InsertBefore(XmlNode node) {
  xmlNode* const moved = Movable(node);
  if (!moved) return XmlNode();
  Document().isChanged_ = true;
  return XmlNode(xmlAddPrevSibling(node_, moved));
}

XmlNode XmlNode::InsertAfter(XmlNode node) {
  xmlNode* const moved = Movable(node);
  if (!moved) return XmlNode();
  Document().isChanged_ = true;
  return XmlNode(xmlAddNextSibling(node_, moved));
}

XmlNode XmlNode::Copy() const {
  xmlNode* const copy = xmlDocCopyNode(node_, node_->doc, 1);
  // Recorded without a former place, so the destructor frees the copy if it is never put anywhere.
  Document().loose_[copy] = nullptr;
  return XmlNode(copy);
}

void XmlNode::Remove() {
  Document().isChanged_ = true;
  // Must be read before unlinking. Removing an element twice keeps the place noted the first time.
  if (node_->parent) Document().loose_[node_] = node_->parent;
  xmlUnlinkNode(node_);
}

// With all above it that was removed, each last in what it stood in.
void XmlNode::PutBack() {
  // Once a node is attached again its parent is set, so the climb goes on through ancestors that
  // were removed too.
  for (xmlNode* node = node_; node && node->type == XML_ELEMENT_NODE; node = node->parent) {
    if (node->parent) continue;
    if (xmlNode* const above = Document().loose_[node]) xmlAddChild(above, node);
    Document().isChanged_ = true;
  }
}

// Becomes like an element of another document. What both have stays the same one.
void XmlNode::Follow(XmlNode other) {
  // Attributes are replaced as a whole; own ones that the other element lacks are lost.
  xmlFreePropList(node_->properties);
  node_->properties = xmlCopyPropList(node_, other.node_->properties);
  const auto own = Children(), others = other.Children();
  std::deque<XmlNode> left(own.begin(), own.end());
  for (const XmlNode child : others) {
    // Same kind and same "name" make a match, and each own child serves once. With own a, b and
    // others b, c: b moves to the end and follows its match, c is copied in, and a is left over
    // and removed.
    const auto same = std::find_if(left.begin(), left.end(), [&](XmlNode candidate) {
      return candidate.Name() == child.Name() && candidate.Attribute(L"name") == child.Attribute(L"name");
    });
    if (same == left.end()) {
      Append(child);
      continue;
    }
    // Appending matches in turn gives the children the other element's order.
    Append(*same);
    same->Follow(child);
    left.erase(same);
  }
  for (XmlNode gone : left) gone.Remove();
  // Comes after the removals because Text() includes the text of everything below. With child
  // elements in the other one, its loose text is not taken.
  if (others.empty() && Text() != other.Text()) SetText(other.Text());
}

bool XmlNode::Change(const std::function<void()>& change) {
  XmlDocument& document = Document();
  bool isMade = false;
  std::string written;
  const bool isWritten = ChangeFile(HostPath(document.path_), [&](std::string& bytes) {
    // Merging comes before PutBack, since it may remove this very element.
    if (!document.TakeOver(bytes)) return false;
    PutBack();
    change();
    isMade = true;
    // An edit that changed nothing hands the bytes back as they were.
    if (document.isChanged_) bytes = document.Serialized();
    written = bytes;
    return true;
  });
  // If the file could not be taken over, the edit still happens, in memory only.
  if (!isMade) change();
  if (!isWritten) return false;
  // Settled only after a successful write. After a failed one the flag stays set, so the next
  // Change writes the edit too, provided the file has not changed meanwhile.
  document.known_ = written;
  document.isChanged_ = false;
  return true;
}

XmlDocument::XmlDocument(_xmlDoc* document) : document_(document) {
  document_->_private = this;
}

XmlDocument::XmlDocument(const wchar_t* rootName) : XmlDocument(xmlNewDoc(Bytes("1.0"))) {
  xmlDocSetRootElement(document_, xmlNewDocNode(document_, nullptr, Bytes(ToUtf8(rootName)), nullptr));
}

XmlDocument::~XmlDocument() {
  // Elements that were placed again are freed with the tree they stand in; freeing them here as
  // well would free them twice. The detached ones go before the document they belong to.
  std::erase_if(loose_, [](const auto& entry) { return entry.first->parent; });
  for (const auto& [node, above] : loose_) xmlFreeNode(node);
  xmlFreeDoc(document_);
}

// Entities of the file are replaced by what they stand for: an element that moves to another document could
// not take their declarations along. One that stands for another file, or for nothing known, is an error.
static xmlDoc* Parsed(const std::string& bytes) {
  const std::unique_ptr<xmlParserCtxt, void (*)(xmlParserCtxt*)> context(xmlNewParserCtxt(),
                                                                         xmlFreeParserCtxt);
  context->sax->entityDecl = [](void* parser, const xmlChar* name, int type, const xmlChar* publicId,
                                const xmlChar* systemId, xmlChar* content) {
    // Declarations of outside entities are dropped, so references to them stay unresolved.
    if (type == XML_INTERNAL_GENERAL_ENTITY || type == XML_INTERNAL_PARAMETER_ENTITY)
      xmlSAX2EntityDecl(parser, name, type, publicId, systemId, content);
  };
  // Known entities are substituted while parsing. A reference that arrives here was not, and
  // clearing the flag makes the read give null.
  context->sax->reference = [](void* parser, const xmlChar*) {
    static_cast<xmlParserCtxt*>(parser)->wellFormed = 0;
  };
  return xmlCtxtReadMemory(
      context.get(), bytes.data(), static_cast<int>(bytes.size()), nullptr, nullptr,
      XML_PARSE_NOENT | XML_PARSE_NOBLANKS | XML_PARSE_NONET | XML_PARSE_NOERROR | XML_PARSE_NOWARNING);
}

std::unique_ptr<XmlDocument> XmlDocument::Read(const wchar_t* path) {
  std::string bytes;
  if (!ReadWholeFile(HostPath(path), bytes)) return nullptr;
  xmlDoc* const document = Parsed(bytes);
  if (!document) return nullptr;
  std::unique_ptr<XmlDocument> read(new XmlDocument(document));
  read->path_ = FullPath(path);
  // The raw bytes, not a serialized form, so that TakeOver can tell an untouched file by
  // comparing.
  read->known_ = bytes;
  return read;
}

std::shared_ptr<XmlDocument> XmlDocument::Share(const wchar_t* path) {
  // Weak pointers let a document go with its last holder; the next call then reads the file again,
  // as it does after a failed read.
  static std::map<std::string, std::weak_ptr<XmlDocument>> open;
  std::weak_ptr<XmlDocument>& known = open[HostPath(path)];
  std::shared_ptr<XmlDocument> document = known.lock();
  if (!document) known = document = Read(path);
  return document;
}

XmlNode XmlDocument::Root() const {
  return XmlNode(xmlDocGetRootElement(document_));
}

// False: the file holds something else now. One that is gone is written anew.
bool XmlDocument::TakeOver(const std::string& bytes) {
  if (bytes == known_) return true;
  // No bytes count as a missing file: the flag makes Change write the whole document.
  isChanged_ = bytes.empty();
  if (isChanged_) return true;
  xmlDoc* const read = Parsed(bytes);
  if (!read) return false;
  // Owns the parsed tree and frees it on return. Follow copies what it takes, so nothing here
  // points into it afterwards.
  const XmlDocument other(read);
  if (other.Root().Name() != Root().Name()) return false;
  Root().Follow(other.Root());
  known_ = bytes;
  // Follow sets the flag while merging, but the document now matches the file.
  isChanged_ = false;
  return true;
}

std::string XmlDocument::Serialized() const {
  xmlChar* text = nullptr;
  int length = 0;
  xmlDocDumpFormatMemoryEnc(document_, &text, &length, "utf-8", 1);
  const std::string bytes(reinterpret_cast<const char*>(text), length);
  xmlFree(text);
  return bytes;
}

bool XmlDocument::SaveAs(const wchar_t* path) const {
  const std::string bytes = Serialized();
  // An empty result means that serializing failed; the file is then left alone.
  return !bytes.empty() && WriteWholeFile(HostPath(path), bytes);
}
