// XML files through libxml2. Its documents point back to ours, so that an element finds its owner.
#include "platform/package/xml_document.h"

#include <libxml/SAX2.h>
#include <libxml/chvalid.h>
#include <libxml/parser.h>
#include <libxml/tree.h>

#include <map>

#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

static const xmlChar* Bytes(const std::string& text) {
  return reinterpret_cast<const xmlChar*>(text.c_str());
}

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
  return XmlNode(node_->parent && node_->parent->type == XML_ELEMENT_NODE ? node_->parent : nullptr);
}

std::vector<XmlNode> XmlNode::Children() const {
  std::vector<XmlNode> children;
  for (xmlNode* child = xmlFirstElementChild(node_); child; child = xmlNextElementSibling(child))
    children.push_back(XmlNode(child));
  return children;
}

void XmlNode::SetText(const CString& text) {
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
  for (const xmlNode* above = node_; above; above = above->parent)
    if (above == node.node_) return nullptr;
  return node.node_;
}

XmlNode XmlNode::Append(XmlNode node) {
  xmlNode* const moved = Movable(node);
  if (!moved) return XmlNode();
  Document().isChanged_ = true;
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
  return XmlNode(*Document().loose_.insert(xmlDocCopyNode(node_, node_->doc, 1)).first);
}

void XmlNode::Remove() {
  Document().isChanged_ = true;
  xmlUnlinkNode(node_);
  Document().loose_.insert(node_);
}

XmlDocument::XmlDocument(_xmlDoc* document) : document_(document) {
  document_->_private = this;
}

XmlDocument::XmlDocument(const wchar_t* rootName) : XmlDocument(xmlNewDoc(Bytes("1.0"))) {
  xmlDocSetRootElement(document_, xmlNewDocNode(document_, nullptr, Bytes(ToUtf8(rootName)), nullptr));
}

XmlDocument::~XmlDocument() {
  std::erase_if(loose_, [](const xmlNode* node) { return node->parent; });
  for (xmlNode* node : loose_) xmlFreeNode(node);
  xmlFreeDoc(document_);
}

// Entities of the file are replaced by what they stand for: an element that moves to another document could
// not take their declarations along. One that stands for another file, or for nothing known, is an error.
static xmlDoc* Parsed(const std::string& bytes) {
  const std::unique_ptr<xmlParserCtxt, void (*)(xmlParserCtxt*)> context(xmlNewParserCtxt(),
                                                                         xmlFreeParserCtxt);
  context->sax->entityDecl = [](void* parser, const xmlChar* name, int type, const xmlChar* publicId,
                                const xmlChar* systemId, xmlChar* content) {
    if (type == XML_INTERNAL_GENERAL_ENTITY || type == XML_INTERNAL_PARAMETER_ENTITY)
      xmlSAX2EntityDecl(parser, name, type, publicId, systemId, content);
  };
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
  return read;
}

std::shared_ptr<XmlDocument> XmlDocument::Share(const wchar_t* path) {
  static std::map<std::string, std::weak_ptr<XmlDocument>> open;
  std::weak_ptr<XmlDocument>& known = open[HostPath(path)];
  std::shared_ptr<XmlDocument> document = known.lock();
  if (!document) known = document = Read(path);
  return document;
}

XmlNode XmlDocument::Root() const {
  return XmlNode(xmlDocGetRootElement(document_));
}

bool XmlDocument::Save() {
  if (isChanged_ && !SaveAs(path_)) return false;
  isChanged_ = false;
  return true;
}

bool XmlDocument::SaveAs(const wchar_t* path) const {
  xmlChar* text = nullptr;
  int length = 0;
  xmlDocDumpFormatMemoryEnc(document_, &text, &length, "utf-8", 1);
  const std::string bytes(reinterpret_cast<const char*>(text), length);
  xmlFree(text);
  return !bytes.empty() && WriteWholeFile(HostPath(path), bytes);
}
