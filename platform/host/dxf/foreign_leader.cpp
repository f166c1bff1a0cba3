// Leaders of other programs: their arrows follow dimension styles.
#include <algorithm>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/dxf/foreign_objects.h"
#include "platform/host/dxf/foreign_pictures.h"
#include "platform/host/entities/dimension_look.h"

VEK_CLASS_BODY(ForeignLeader, AcDbEntity, nullptr)

static const AcDbDimStyleTableRecord& StyleNamed(const CString& name, const AcDbDatabase* drawing) {
  // Static, because a reference to it is returned when there is neither the named style nor the
  // current one of the drawing.
  static const AcDbDimStyleTableRecord plain;
  if (!drawing) return plain;
  for (const AcDbObjectId id : {drawing->FindDimStyle(name), drawing->dimstyle()})
    if (const auto* const style = AcDbDimStyleTableRecord::cast(LiveObject(id))) return *style;
  return plain;
}

// Changes the style it is given, so callers pass one of their own. The line needs at least two
// vertices.
std::vector<std::unique_ptr<AcDbEntity>> ArrowOf(const DrawnPath& line, AcDbDimStyleTableRecord& style) {
  // Dimensions have arrows of their own.
  style.setDimblk(style.dimldrblk());
  // Separate arrow blocks and ticks would take the place of the leader's arrow.
  style.setDimsah(false);
  style.setDimtsz(0);
  DimensionPicture picture;
  picture.style = &style;
  picture.scale = style.Scale();
  const AcGeVector3d out = line.vertices[0] - line.vertices[1];
  // A straight first segment must be twice as long as the arrow: with size 2.5 and scale 1, at
  // least 5.
  const bool hasRoom = line.smooth || out.length() >= 2 * style.dimasz() * picture.scale;
  if (hasRoom) picture.Arrow(line.vertices[0], out.normal());
  // A member is not moved out by a plain return, and these pointers cannot be copied.
  return std::move(picture.pieces);
}

bool ForeignLeader::subWorldDraw(AcGiWorldDraw* draw) const {
  const auto named =
      std::find_if(Groups().begin(), Groups().end(), [](const FileGroup& group) { return group.group == 3; });
  const CString name = named == Groups().end() ? CString() : CString(FromUtf8(named->value));
  const AcDbDatabase* const drawing =
      database() ? database() : acdbHostApplicationServices()->workingDatabase();
  const AcDbDimStyleTableRecord& common = StyleNamed(name, drawing);
  auto style = WithOwnSettings(*this, common);
  // A copy, since the common style is shared and ArrowOf writes into its argument.
  if (!style) style.reset(AcDbDimStyleTableRecord::cast(common.clone()));

  AcGiSubEntityTraits& traits = draw->subEntityTraits();
  // Kept so that the colour of the line does not pass on to the arrow.
  const AcGiSubEntityTraits own = traits;
  if (style->dimclrd() != 0) traits.setColor(style->dimclrd());
  traits.aim = Aim::Start;
  const auto paths = DrawForeign("LEADER", Groups());
  for (const DrawnPath& path : paths) draw->geometry().Draw(path);
  traits = own;
  // Group 71 with 0 asks for no arrow; where it is missing there is one.
  if (paths.empty() || IntegerOf(Groups(), 71, 1) == 0) return true;
  traits.aim = Aim::Nothing;
  for (const auto& piece : ArrowOf(paths[0], *style)) draw->geometry().draw(piece.get());
  return true;
}
