// Notes of other programs: texts or blocks with leaders. What they look like stands in their groups.
#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/colours.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/smooth_paths.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/dxf/dxf_text.h"
#include "platform/host/dxf/foreign_objects.h"
#include "platform/host/dxf/foreign_pictures.h"
#include "platform/host/entities/polyline.h"

VEK_CLASS_BODY(ForeignNote, ForeignAnnotation, nullptr)

namespace {

// The groups by the part of the note that they tell of.
struct NoteParts {
  // landing holds the groups of the leader outside its lines, among them its end point.
  struct Leader {
    ForeignGroups landing;
    std::vector<ForeignGroups> lines;
  };
  ForeignGroups whole, content;
  std::vector<Leader> leaders;
};

NoteParts PartsOf(const ForeignGroups& groups) {
  NoteParts note;
  // Points to the list that is being filled. It is set anew at each emplace_back, which matters
  // because a growing vector moves the leaders it held before.
  ForeignGroups* part = &note.whole;
  for (const FileGroup& each : groups) {
    // The same codes also carry ordinary texts, so opening groups are told by their value too.
    // Groups that open or close a part are not stored.
    const auto& [group, value] = each;
    if (group == 300 && value == "CONTEXT_DATA{")
      part = &note.content;
    else if (group == 302 && value == "LEADER{")
      part = &note.leaders.emplace_back().landing;
    else if (group == 304 && value == "LEADER_LINE{" && !note.leaders.empty())
      part = &note.leaders.back().lines.emplace_back();
    else if (group == 305 && !note.leaders.empty())
      part = &note.leaders.back().landing;
    else if (group == 303)
      part = &note.content;
    else if (group == 301)
      part = &note.whole;
    else
      part->push_back(each);
  }
  return note;
}

// Its first byte tells the kind of colour. 0: that of the note.
int ColourOf(const ForeignGroups& groups, int group) {
  // Files give this as a signed number: -1023410171 is C3000005, so the kind is C3 and the colour
  // 5.
  const auto value = static_cast<unsigned>(IntegerOf(groups, group));
  switch (value >> 24) {
    case 0xC0:
      return 256;
    case 0xC2:
      return IndexOfColour(value & 0xFFFFFF);
    case 0xC3:
      return static_cast<int>(value & 0xFF);
    default:
      return 0;
  }
}

std::vector<CString> TextsOf(const ForeignGroups& groups, int group) {
  std::vector<CString> texts;
  for (const FileGroup& each : groups)
    if (each.group == group) texts.push_back(DecodeDxfText(each.value));
  return texts;
}

AcGePoint3d PointOf(const ForeignGroups& groups, int group) {
  const auto points = PointsOf(groups, group);
  return points.empty() ? AcGePoint3d() : points[0];
}

double AngleOf(const AcGePoint3d& direction) {
  return AcGeVector2d(direction.x, direction.y).angle();
}

std::unique_ptr<AcDbMText> TextIn(const ForeignGroups& content, AcDbObjectId style) {
  auto text = std::make_unique<AcDbMText>();
  CString contents;
  // A long text is spread over several groups, joined here in their order.
  for (const CString& part : TextsOf(content, 304)) contents += part;
  text->setContents(contents);
  text->setTextStyle(style);
  text->setTextHeight(RealOf(content, 41));
  text->setLineSpacingFactor(RealOf(content, 45, 1));
  text->setWidth(RealOf(content, 43));
  // Values outside 1 to 3 go to the nearer end, and Landing counts on this range.
  text->setAttachment(std::clamp(IntegerOf(content, 171), 1, 3));
  text->setLocation(PointOf(content, 12));
  const double turned = RealOf(content, 42);
  // An angle other than zero goes before the direction in group 13.
  text->setRotation(turned != 0 ? turned : AngleOf(PointOf(content, 13)));
  text->setColorIndex(ColourOf(content, 90));
  return text;
}

// From the end of the leader to the text; below it to its end where the text stands on the line.
DrawnPath Landing(const ForeignGroups& landing, const ForeignGroups& content, const AcDbMText& text) {
  const AcGePoint3d from = PointOf(landing, 10);
  const AcGeVector3d way = PointOf(landing, 11).asVector().normal(), along = text.direction();
  double length = RealOf(landing, 40);
  // The leader comes from the left when it runs in the reading direction of the text. Each side
  // has an attachment of its own.
  const bool comesFromLeft = way.dotProduct(along) > 0;
  enum { OnLastLine = 5, OnFirstLine = 6, OnLines = 8 };
  const int attachment = IntegerOf(content, comesFromLeft ? 174 : 175);
  if (attachment == OnLastLine || attachment == OnFirstLine || attachment == OnLines) {
    // How much of the text lies beyond its location, seen along the leader. From the left, text
    // attached at its left side (1) gives 2 halves, centred (2) gives 1, right (3) gives 0; from
    // the right it is the other way round.
    const int behind = comesFromLeft ? 3 - text.attachment() : text.attachment() - 1;  // halves of the text
    // With the location 8 ahead, 2 halves and a width of 20, the line becomes 28 long. It never
    // gets shorter than group 40 says.
    length = std::max(length, (text.location() - from).dotProduct(way) + behind * text.actualWidth() / 2);
  }
  DrawnPath path;
  path.vertices = {from, from + way * length};
  return path;
}

// Its block, with the texts that its attributes have here.
std::unique_ptr<AcDbBlockReference> BlockIn(const NoteParts& note, AcDbObjectId block) {
  // Place, scale and rotation must be set before the attributes are made, which take them over
  // through blockTransform.
  auto reference = std::make_unique<AcDbBlockReference>(PointOf(note.content, 15), block);
  reference->setScaleFactors(PointOf(note.content, 16).asVector());
  reference->setRotation(RealOf(note.content, 46));
  reference->setColorIndex(ColourOf(note.content, 93));
  // Texts have no tags here; they match the attribute definitions by order alone.
  const auto texts = TextsOf(note.whole, 302);
  auto text = texts.begin();
  const auto* const definition = AcDbBlockTableRecord::cast(LiveObject(block));
  for (const auto id : definition ? definition->EntityIds() : std::vector<AcDbObjectId>()) {
    const auto* const asked = AcDbAttributeDefinition::cast(LiveObject(id));
    // A constant definition uses up no text. With the texts A and B and the definitions constant,
    // X, Y, X gets A and Y gets B. Definitions beyond the last text get no attribute.
    if (!asked || asked->isConstant() || text == texts.end()) continue;
    auto* const attribute = new AcDbAttribute;
    attribute->setAttributeFromBlock(asked, reference->blockTransform());
    attribute->setTextString(*text++);
    // After the text is set, since the alignment depends on how long it is.
    attribute->adjustAlignment();
    reference->appendAttribute(attribute);
  }
  return reference;
}

}  // namespace

// Other filers, and reading from drawing files, go through all three fields, so the ids are there
// for Pieces.
void ForeignNote::FileFields(AcDbDwgFiler& filer) {
  Foreign::FileFields(filer);
  if (filer.IsDrawingFile() && !filer.IsReading()) return;  // they stand among its groups
  filer.Subclass("AcDbMLeader");
  filer.Field("textStyle", 340, textStyle_);
  filer.Field("block", 341, block_);
  filer.Field("arrow", 342, arrow_);
}

// Lines, arrows, and at last what it says. Those of colour 0 have that of the note.
std::vector<std::unique_ptr<AcDbEntity>> ForeignNote::Pieces() const {
  const NoteParts note = PartsOf(Groups());
  // Made before the leaders although it is added last, because Landing measures it.
  auto text = TextIn(note.content, textStyle_);
  std::vector<std::unique_ptr<AcDbEntity>> pieces;
  const auto addLine = [&](const DrawnPath& path) {
    pieces.push_back(PolylineAlong(path));
    pieces.back()->setColorIndex(ColourOf(note.whole, 91));
  };
  enum { Hidden, Straight, Smooth };
  const int lineType = IntegerOf(note.whole, 170, Straight);
  // Needs both groups of the whole note; either one with 0 turns the landings off.
  const bool hasLanding = IntegerOf(note.whole, 290, 1) != 0 && IntegerOf(note.whole, 291, 1) != 0;
  // Stands in for a dimension style, since ArrowOf takes its settings from one. All lines of the
  // note share it.
  AcDbDimStyleTableRecord arrows;
  arrows.setDimldrblk(arrow_);
  arrows.setDimasz(RealOf(note.content, 140));
  arrows.setDimclrd(ColourOf(note.whole, 91));
  for (const auto& [landing, lines] : note.leaders) {
    if (lineType == Hidden) break;
    const bool hasEnd = IntegerOf(landing, 290, 1) != 0;
    for (const ForeignGroups& line : lines) {
      DrawnPath path;
      path.vertices = PointsOf(line, 10);
      // The lines of a leader stop short of its end point, which joins them to the landing.
      if (hasEnd) path.vertices.push_back(PointOf(landing, 10));
      // ArrowOf reads the first two vertices.
      if (path.vertices.size() < 2) continue;
      if (lineType == Smooth) path = PathThrough(path.vertices);
      addLine(path);
      for (auto& piece : ArrowOf(path, arrows)) pieces.push_back(std::move(piece));
    }
    if (hasEnd && hasLanding) addLine(Landing(landing, note.content, *text));
  }
  // A note shows either its block or its text. An empty text adds no piece.
  if (IntegerOf(note.content, 296) != 0)
    pieces.push_back(BlockIn(note, block_));
  else if (*text->contents())
    pieces.push_back(std::move(text));
  return pieces;
}

bool ForeignNote::subWorldDraw(AcGiWorldDraw* draw) const {
  for (const auto& piece : Pieces()) {
    // Set before each piece, because lines, arrows and texts come mixed.
    draw->subEntityTraits().aim = AcDbPolyline::cast(piece.get()) ? Aim::Start : Aim::Nothing;
    draw->geometry().draw(piece.get());
  }
  return true;
}

Acad::ErrorStatus ForeignNote::subExplode(AcArray<void*>& pieces) const {
  for (auto& piece : Pieces()) {
    // Read before setPropertiesFrom, which puts the note's colour over it. Colour 0 is not put
    // back, so such pieces keep that of the note.
    const int colour = piece->colorIndex();
    piece->setPropertiesFrom(this);
    if (colour != 0) piece->setColorIndex(colour);
    // From here on the caller owns the piece.
    pieces.append(piece.release());
  }
  return Acad::eOk;
}
