// Selection filters, read once and asked for many entities.
#pragma once

#include <unordered_map>
#include <vector>

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/entity.h"

// Groups joined by AND; -4 "<AND" "<OR" "<NOT" ... "AND>" "OR>" "NOT>" group them. Texts are comma lists with
// wildcards, without regard to case; numbers are equal. A null or empty filter passes everything.
class EntityFilter {
 public:
  explicit EntityFilter(const resbuf* filter);
  bool Passes(const AcDbEntity& entity) const;

 private:
  struct Node {
    enum Kind { And, Or, Not, Text, Number } kind = And;
    int group = 0;
    CString patterns;
    double number = 0;
    std::vector<Node> parts;
    std::unordered_map<const AcRxClass*, bool> classes;  // answers for group 0
  };
  static Node ReadGroup(const resbuf*& at, Node::Kind kind, const wchar_t* end);
  static bool Passes(Node& node, const AcDbEntity& entity);
  mutable Node root_;
};

// The values of a data group of the entity: "LINE" for 0, the layer for 8, "1" for 67 in a layout. Empty: it
// has none.
std::vector<CString> GroupValues(const AcDbEntity& entity, int group);
