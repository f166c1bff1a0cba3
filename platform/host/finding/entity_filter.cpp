// Asks entities for the groups that filters name.
#include "platform/host/finding/entity_filter.h"

#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/attributes.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/polyline.h"

// How a filter holds the value of a group.
static bool IsTextGroup(int group) {
  return (group >= 0 && group <= 9) || (group >= 100 && group <= 109) || (group >= 300 && group <= 319) ||
         (group >= 410 && group <= 419) || (group >= 430 && group <= 439) || (group >= 1000 && group <= 1009);
}
// A group that neither this nor IsTextGroup claims is read as an integer, so a code missing from
// both makes ReadGroup take the wrong member of resval.
static bool IsRealGroup(int group) {
  return (group >= 38 && group <= 59) || (group >= 140 && group <= 149) || (group >= 1040 && group <= 1042);
}

// The root is an AND group without an end mark, so it runs to the end of the list. A null filter
// leaves it without parts, and all_of over nothing is true.
EntityFilter::EntityFilter(const resbuf* filter) {
  root_ = ReadGroup(filter, Node::And, nullptr);
}

// The position is shared by reference through the recursion: a nested call reads up to and
// including its own end mark, and the caller goes on behind it. If the list ends first, the group
// keeps the parts read so far.
EntityFilter::Node EntityFilter::ReadGroup(const resbuf*& at, Node::Kind kind, const wchar_t* end) {
  Node group;
  group.kind = kind;
  while (at) {
    const resbuf& item = *at;
    // Moves on before the item is looked at, so that a nested ReadGroup starts behind the opening
    // mark and not on it again.
    at = at->rbnext;
    Node part;
    // RTDXF0 becomes 0, so that the tests below and GroupValues know one code for the entity type.
    part.group = item.restype == RTDXF0 ? 0 : item.restype;
    if (item.restype == -4) {
      CString mark(item.resval.rstring);
      mark.MakeUpper().Trim();
      if (end && mark == end) return group;
      if (mark == L"<AND")
        group.parts.push_back(ReadGroup(at, Node::And, L"AND>"));
      else if (mark == L"<OR")
        group.parts.push_back(ReadGroup(at, Node::Or, L"OR>"));
      else if (mark == L"<NOT")
        group.parts.push_back(ReadGroup(at, Node::Not, L"NOT>"));
      continue;
    }
    if (IsTextGroup(part.group)) {
      part.kind = Node::Text;
      // Patterns are put in capitals once here; Passes does the same to the value before it
      // compares.
      part.patterns = CString(item.resval.rstring).MakeUpper();
    } else {
      part.kind = Node::Number;
      // The group decides which member of resval was filled: 40 takes rreal, 90 takes rlong, 62
      // takes rint.
      part.number = IsRealGroup(part.group)                ? item.resval.rreal
                    : part.group >= 90 && part.group <= 99 ? item.resval.rlong
                                                           : item.resval.rint;
    }
    group.parts.push_back(std::move(part));
  }
  return group;
}

bool EntityFilter::Passes(const AcDbEntity& entity) const {
  return Passes(root_, entity);
}

// The node is not const because a text node for group 0 stores answers in it; this is why root_ is
// mutable.
bool EntityFilter::Passes(Node& node, const AcDbEntity& entity) {
  const auto passes = [&](Node& part) { return Passes(part, entity); };
  switch (node.kind) {
    case Node::And:
      return std::all_of(node.parts.begin(), node.parts.end(), passes);
    case Node::Or:
      return std::any_of(node.parts.begin(), node.parts.end(), passes);
    case Node::Not:
      // Several parts are negated together: NOT of A and B passes as soon as one of them fails.
      // Without parts it passes nothing.
      return !std::all_of(node.parts.begin(), node.parts.end(), passes);
    case Node::Text: {
      const auto matches = [&] {
        const auto values = GroupValues(entity, node.group);
        return std::any_of(values.begin(), values.end(), [&](const CString& value) {
          return acutWcMatch(CString(value).MakeUpper(), node.patterns) == RTNORM;
        });
      };
      // If the class itself has a DXF name, the match for group 0 is done once per class and node,
      // then reused. For other classes it is worked out for each entity.
      const bool isSameForClass = node.group == 0 && entity.isA()->dxfName();
      if (!isSameForClass) return matches();
      const auto [known, isNew] = node.classes.try_emplace(entity.isA(), false);
      if (isNew) known->second = matches();
      return known->second;
    }
    default: {
      const auto values = GroupValues(entity, node.group);
      // Entities in model space have no value for 67, yet a filter for 67 = 0 must find them. For
      // other groups no value means no match.
      if (values.empty()) return node.group == 67 && node.number == 0;
      return std::any_of(values.begin(), values.end(), [&](const CString& value) {
        double number;
        // Values arrive as text and are parsed back. The tolerance grows with the value: 1e-9 at
        // 0, about 1e-6 at 1000.
        return ParseNumber(value, number) && std::abs(number - node.number) <= 1e-9 * (1 + std::abs(number));
      });
    }
  }
}

static std::vector<CString> LayoutValues(const AcDbEntity& entity, int group) {
  const auto* block = AcDbBlockTableRecord::cast(LiveObject(entity.blockId()));
  const auto* layout = block ? AcDbLayout::cast(LiveObject(block->getLayoutId())) : nullptr;
  // 410 always has an answer, "Model" where no layout is found, while 67 has one only in a layout
  // with another name.
  if (group == 410) return {layout ? layout->Name() : L"Model"};
  const bool inLayout = layout && layout->Name().CompareNoCase(L"Model") != 0;
  return inLayout ? std::vector<CString>{L"1"} : std::vector<CString>{};
}

std::vector<CString> GroupValues(const AcDbEntity& entity, int group) {
  const auto number = [](double value) { return std::vector<CString>{ShortestText(value)}; };
  CString value;
  // The entity's own answer goes before all the general ones below.
  if (entity.FilterGroup(group, value)) return {value};
  switch (group) {
    case 0: {
      const wchar_t* name = entity.DxfName();
      return {name ? name : entity.isA()->name()};
    }
    case 6:
      return {entity.linetypeId().isNull() ? CString(L"BYLAYER") : entity.linetype()};
    case 8:
      return {entity.layer()};
    case 62:
      return number(entity.colorIndex());
    case 67:
    case 410:
      return LayoutValues(entity, group);
    default:
      break;
  }
  if (const auto* text = AcDbText::cast(&entity)) {
    if (group == 1) return {text->textString()};
    if (group == 40) return number(text->height());
    // Attributes and their definitions pass through the text branch, so they answer 1 and 40 like
    // texts and 2 with their tag.
    if (const auto* tagged = AcDbAttributeDefinition::cast(text); tagged && group == 2)
      return {tagged->tag()};
    if (const auto* tagged = AcDbAttribute::cast(text); tagged && group == 2) return {tagged->tag()};
  } else if (const auto* reference = AcDbBlockReference::cast(&entity)) {
    const auto* block = AcDbBlockTableRecord::cast(LiveObject(reference->blockTableRecord()));
    if (group == 2 && block) return {block->Name()};
  } else if (const auto* circle = AcDbCircle::cast(&entity)) {
    if (group == 40) return number(circle->radius());
  } else if (const auto* arc = AcDbArc::cast(&entity)) {
    if (group == 40) return number(arc->radius());
  } else if (const auto* polyline = PlanePolyline::cast(&entity)) {
    if (group == 70) return number(polyline->isClosed() ? 1 : 0);
  } else if (const auto* dimension = AcDbDimension::cast(&entity)) {
    // The sum is compared as a whole, not bit by bit: Kind 1 gives 33 with the text in its default
    // place and 161 with it moved.
    if (group == 70)
      return number(dimension->Kind() + 32 + (dimension->isUsingDefaultTextPosition() ? 0 : 128));
  }
  return {};
}
