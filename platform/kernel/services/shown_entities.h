// What references show, entity by entity, as the drawing shows it: the one answer for whoever measures,
// counts or reads what lies in blocks and attached drawings.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/host/drawing/shown.h"

class AcDbBlockTableRecord;

// All that shows a block, for filters; ReferenceOf tells the same of an entity.
inline constexpr wchar_t kReferences[] = L"INSERT,VEK_INSERT,VEK_BLOCK_INSERT,VEK_MVINSERT";
CString WithReferences(const CString& types);           // "A,B" and those
bool IsExternalReference(AcDbObjectId blockReference);  // it shows an attached drawing

struct ShownEntity {
  const AcDbEntity& entity;           // where it lies: its links lead to what stands beside it there
  const AcDbBlockTableRecord& block;  // that it lies in, or that its reference shows
  // Of that block: each place where the reference shows one has a number. Links between entities of a block
  // hold among those with the same one.
  int place;
  int depth;  // how many references show it, one in the other
  AcGeMatrix3d toWorld;
  AcDbObjectId layer;  // LayerWithin the references
  bool isHidden;       // by that layer; with HiddenParts::kTaken only
  double unitChange;   // by which references turn its drawing into another unit
  double copyChange;   // the share in toWorld that does so, also for attached drawings, which keep their unit
  const std::vector<std::vector<AcGePoint3d>>& clips;  // WCS; some part of it at least lies in all of them
  // Free, as large as it shows, on the layer above. Several where it is stretched into something else.
  std::vector<std::unique_ptr<AcDbEntity>> Copies() const;
};

enum class HiddenParts { kLeftOut, kTaken };  // what lies itself on a layer that is off or frozen

// Down to what is no reference itself: arrays once for each place, attributes with their values. What is
// invisible, clipped away or in a frozen reference is left out. Of an entity that shows no block: nothing.
void ForEachShown(const AcDbEntity& reference, const std::function<void(const ShownEntity&)>& take,
                  HiddenParts hidden = HiddenParts::kLeftOut);
