// References to other drawings: where their files lie, and their contents.
#pragma once

#include <vector>

#include "platform/host/drawing/object.h"

class AcDbBlockTableRecord;
class AcDbDatabase;
class AcDbObject;

// The place that the path of a reference means, seen from its drawing. Nothing need be there.
CString NamedPlace(const CString& path, const CString& drawing);

// The file that a reference of a drawing names, as a whole path: the one at that path, seen from the folder
// of the drawing; else a relative one upwards from there; else one of that name beside the drawing. Empty: it
// is nowhere.
CString FindXrefFile(const CString& path, const CString& drawing);

// What a user must know about the file that was found for a reference of a drawing: there is none, or it lies
// elsewhere than the drawing says, and may be that of another building. Empty: all is well.
CString PlaceFault(const AcDbBlockTableRecord& reference, const CString& file, const CString& drawing);

// The path by which a drawing names a file: one beside it, below, in a folder above or elsewhere in the same
// project, which is a folder up to two above the drawing, is named from there, so that both can move
// together.
CString PathFrom(const CString& drawing, const CString& file);

// By their blocks.
using ReferencePaths = std::vector<std::pair<AcDbObjectId, CString>>;

// Before a drawing is saved at another place: its references name the files that they show from there, also
// those that REDO may bring again. Comes back with the paths that were exchanged.
ReferencePaths KeepReferences(AcDbDatabase& drawing, const CString& path);

// References take these paths, and leave those that they had.
void ExchangePaths(ReferencePaths& paths);

// The file whose contents a reference shows, as a whole path; empty: none.
CString ShownFile(const AcDbBlockTableRecord& reference);

// The drawing that an object was made in: its own, or the one whose file a reference shows. The latter keeps
// its settings, while all that is shown has moved over. Null for a free object.
AcDbDatabase* SourceDrawing(const AcDbObject& object);

// What a table record that the object's source drawing calls by that name is called where the object is
// shown.
CString NameWhereShown(const AcDbObject& object, const CString& name);

// How much larger a reference must be placed to be as large here as in its own drawing; 1 where that does not
// say its unit. Who says none here draws in millimetres.
double ScaleFromUnits(const AcDbBlockTableRecord& reference);

// Gives the blocks of external references that are still empty the model space of their drawings, and those
// of the references in these. Layers, styles, line types and blocks of reference R are called "R|NAME";
// layers that the drawing knows already keep their looks. path: of the drawing itself. Comes back with a line
// for each reference that shows nothing, or a file from another place than it names. No part of undo.
std::vector<CString> LoadReferences(AcDbDatabase& drawing, const CString& path);

// Reads references again whose files were saved since, and those whose files have turned up. Comes back with
// what there is to tell.
std::vector<CString> RenewReferences(AcDbDatabase& drawing, const CString& path);

// Records that references have left behind, which are no longer there, belong to the drawing now: "R|NAME" is
// called "R$0$NAME"; one that has that name already takes over its looks. What nothing uses goes.
void TakeOverRecords(AcDbDatabase& drawing);

// Lets the drawing have a block of its own by the name of one that came with reference R: that one is called
// "R|NAME" from then on.
void ReleaseName(AcDbObjectId block);
