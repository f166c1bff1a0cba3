// A search through texts of the drawing: entity by entity, into blocks within blocks, one hit at a time.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <unordered_map>
#include <unordered_set>

#include "annotate/text/tools/find/searched_text.h"
#include "platform/kernel/services/entity_sets.h"

// Where a search looks.
struct TextScope {
  bool attributes = true, blocks = true, references = false;  // references: external ones
  bool ignoresHidden = true;
  CString kinds{};  // entity types, as selection filters name them; counts down to the first level of blocks
};

struct FoundText {
  AcDbObjectId entity;        // of the drawing
  AcDbObjectId holder;        // of the text; another one inside a block
  TTextPosition position;     // in the holder
  TTextRange outline;         // WCS
  CString kind, whole, text;  // kind of the holder, the text that was hit and the hit in it
};

class TextSearch {
 public:
  void Start(const TPickEntSet& entities, const CString& find, const TextScope& scope);
  std::optional<FoundText> Next();
  // A place between two hits, to come back to: behind the last one that Next told. Only Replace at or before
  // it makes it worthless.
  struct Mark {
    size_t entity = 0, place = 0;
    TTextPosition start;
  };
  Mark Here() const { return {entity_, place_, start_}; }
  void GoTo(const Mark& mark);  // Mark() is the beginning
  // False: the text of the hit that Next told last has changed, or is gone. The search begins that text anew.
  bool StillHolds(const FoundText& found);
  // Writes there and goes on behind it. False: the text stays, as on a locked layer; the search goes on as
  // well.
  bool Replace(const FoundText& found, const CString& by);
  // Replaces the given hit and all that follow; each text of a block once, however often it shows. by: what
  // takes the place of a hit; none: it stays. Tells how many were found and changed.
  struct Counts {
    int found = 0, replaced = 0;
  };
  Counts ReplaceAll(std::optional<FoundText> found,
                    const std::function<std::optional<CString>(const FoundText&)>& by);

 private:
  struct Place {
    AcDbObjectId holder;
    AcGeMatrix3d toWorld;   // inside a block: to its coordinates
    bool isShared = false;  // part of a definition
  };
  void FindPlaces(AcDbObjectId entity);
  // layer: that of the reference.
  const std::vector<Place>& PlacesInBlock(AcDbObjectId block, AcDbObjectId layer, bool isOutermost);
  std::vector<Place> PlacesIn(const class AcDbBlockReference& reference, AcDbObjectId layer,
                              bool isOutermost);
  struct Hiding {
    bool own = false, references = false;  // a layer that is off hides only what lies on it
  };
  Hiding HidingBy(AcDbObjectId layer);
  bool IsHidden(const AcDbEntity& entity, AcDbObjectId layer);
  bool HoldsHit(const AcDbEntity& entity) const;
  void Leave();  // the present place

  std::vector<AcDbObjectId> entities_;
  CString find_;
  TextScope scope_;
  size_t entity_ = 0, place_ = 0;
  std::vector<Place> places_;  // of the present entity, in order
  TTextPosition start_;
  std::unordered_map<AcDbObjectId, Hiding> hidingLayers_;  // as they were when the search met them first
  // Texts that hold a hit, and definitions of attributes; of blocks in the drawing and in other blocks, where
  // their references hide what lies on layer 0 and where they do not.
  std::map<std::pair<AcDbObjectId, bool>, std::vector<Place>> outermost_, nested_;
  // While all are replaced: blocks and texts of theirs that are through.
  std::optional<std::unordered_set<AcDbObjectId>> done_;
};
