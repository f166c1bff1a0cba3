// Finding entities: under a point, in a window, along a fence, by filter. The tests use what is drawn, not
// boxes, and never depend on the visible view. acedSSGet (editor.h) and the package's sets stand on these
// functions.
#pragma once

#include <vector>

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/entity.h"
#include "platform/host/view/drawing_view.h"

struct InputEvent;
using EntityIds = std::vector<AcDbObjectId>;

// True when the entity passes the filter: groups joined by AND, operators -4 "<AND" "<OR" "<NOT" ..., comma
// lists and wildcards without regard to case. An empty item of a list matches nothing. A null filter passes
// everything.
bool PassesFilter(const AcDbEntity& entity, const resbuf* filter);

// Whole drawing, every layout, hidden ones and any layer, in order of creation.
EntityIds AllEntities(const AcDbDatabase& database, const resbuf* filter);
// Current space, thawed layers, locked ones too.
EntityIds EntitiesOfSpace(const resbuf* filter);

// Points UCS. Windows and polygons give the order of creation, fences the order along them. Windows and
// fences also meet the pick curves of entities; touching counts.
EntityIds EntitiesInWindow(const AcGePoint3d& a, const AcGePoint3d& b, bool crossing, const resbuf* filter);
EntityIds EntitiesInPolygon(const AcGePoint3dArray& polygon, bool crossing, const resbuf* filter);
EntityIds EntitiesAlongFence(const AcGePoint3dArray& fence, const resbuf* filter);
EntityIds EntitiesAt(const AcGePoint3d& point, const resbuf* filter);  // top-level ones, nearest first

AcDbObjectId LastEntity(const AcDbDatabase& database);  // made last, of those that still exist
// Shown entities of the current space that may draw something so near to the WCS point.
EntityIds VisibleEntitiesNear(const AcGePoint3d& point, double distance);

struct EntityPick {
  AcDbObjectId entity;  // null: nothing was hit
  AcGePoint3d point;    // UCS, on the curve that was hit; on a text or an area where the pointer was
  // Only for picks into blocks:
  AcGeMatrix3d toWorld;  // from the block that holds the entity
  EntityIds containers;  // references that hold it, innermost first
};
// aperture: half its size in drawing units; 0: PICKBOX at the present zoom. meant: comes first where several
// are hit.
EntityPick PickAt(const AcGePoint3d& point, const resbuf* filter, bool intoBlocks = false,
                  double aperture = 0, AcDbObjectId meant = AcDbObjectId());

// Asks for one entity. RTNORM; RTERROR with ERRNO 7 for a miss or what the filter refuses; RTERROR with ERRNO
// 52 for Enter; RTCAN; RTKWORD. takeFirst: the first match of the selection made beforehand is taken without
// asking, and that selection emptied.
int AskEntity(const wchar_t* prompt, const resbuf* filter, EntityPick& pick, bool intoBlocks = false,
              double aperture = 0, bool takeFirst = false);

// Asks for several. The letters of mode mean the same as in acedSSGet: "S" one action, "I" not the selection
// made beforehand, "K" keywords (those of the next call, acedInitGet). found is replaced on RTNORM only.
// Enter with something picked RTNORM, without RTERROR and ERRNO 52; RTCAN; RTKWORD when a keyword came and no
// callback is set.
struct SelectionRequest {
  CString addPrompt = L"\n选择对象:", removePrompt = addPrompt;
  bool oneAction = false;
  bool ignoreFirst = false;
  CString keywords;
  const resbuf* filter = nullptr;
  bool endAtKeyword = false;  // RTKWORD instead of the keyword callback
};
int AskEntities(const SelectionRequest& request, EntityIds& found);

// With what selections bring along: all members of the selectable groups that one of them belongs to.
EntityIds WithGroups(const EntityIds& entities);

// The selection made beforehand, of the current drawing; shown highlighted.
const EntityIds& FirstSelection();
void SetFirstSelection(EntityIds entities);
void ClearFirstSelection();
// The pointer while no command runs: a click takes the grip or adds the entity there, or is a corner of a
// window.
void ChooseFirstSelection(const InputEvent& event);
// A selection window between two UCS points, to be shown.
PlanView::Guide WindowGuide(const AcGePoint3d& a, const AcGePoint3d& b);

// Selection sets as interfaces hand them over.
EntityIds* SetOf(const ads_name set);  // null for a freed or foreign name
void NewSet(EntityIds entities, ads_name set);

// Says how many cannot be moved.
void TransformEntities(const EntityIds& entities, const AcGeMatrix3d& m);

// Drags real entities. RTNORM: moved by the way to the picked point; RTNONE, RTKWORD, RTCAN: back at their
// old place. Points UCS. areNew: the user never gave the point from which they hang, so it is no base.
int DragEntities(const EntityIds& entities, const AcGePoint3d& from, const wchar_t* prompt,
                 const wchar_t* keywords = nullptr, bool areNew = false);
// The same with copies, which come into the drawing at the picked point.
int DragCopies(const EntityIds& entities, const AcGePoint3d& base, const wchar_t* prompt);

// A drag of copies: transform(UCS point, WCS matrix) places them; nothing in the drawing moves. Flag is 0.
using DragTransform = int (*)(ads_point, ads_matrix);
int acedDragGen(const ads_name set, const wchar_t* prompt, int flag, DragTransform transform, ads_point out);
