// Filters, one chosen entity, and ordered sets of entities.
#pragma once

#include <memory>
#include <vector>

#include "platform/host/editor/editor.h"
#include "platform/kernel/geometry/point.h"

class TADSGePointList;

// Owns a chain of result buffers: a selection filter, or a list of points. Copies are deep.
class TRBList {
 public:
  TRBList(resbuf* chain = nullptr) : chain_(chain) {}  // takes the chain over
  TRBList(int code, const wchar_t* text) { Append(code, text); }
  TRBList(const TRBList& other);
  TRBList(TRBList&& other) noexcept;
  TRBList& operator=(TRBList other) noexcept;
  ~TRBList();

  TRBList& Append(int code, const wchar_t* text);
  TRBList& Append(int code, int number);
  TRBList& Append(int code, double number);
  TRBList& Append(int code, const TADSGePoint3d& point);
  TRBList& Append(resbuf* chain);           // takes the chain over
  TRBList& AppendCopy(const resbuf* item);  // that item alone
  void Free();
  bool IsEmpty() const { return !chain_; }
  int Length() const;
  operator const resbuf*() const { return chain_; }
  operator resbuf*() { return chain_; }
  resbuf* Find(int code) const;  // first item of that code, or null

 private:
  resbuf* chain_ = nullptr;
  resbuf* last_ = nullptr;  // of the chain, or an earlier item
};

// One entity, by its id.
class TEntitySet {
 public:
  TEntitySet(AcDbObjectId id = AcDbObjectId::kNull);
  explicit TEntitySet(const ads_name name);

  AcDbObjectId Id() const { return id_; }
  operator AcDbObjectId() const { return id_; }
  operator const int64_t*() const { return name_; }  // as ads_name
  explicit operator bool() const { return !id_.isNull(); }
  bool IsNull() const { return id_.isNull(); }
  bool operator==(const TEntitySet& other) const { return id_ == other.id_; }
  bool operator==(AcDbObjectId other) const { return id_ == other; }

  int Is(const wchar_t* dxfName) const;                          // exact name
  int MatchBase(const TRBList& filter) const;                    // its data pass the filter
  int GetExtend(TADSGePoint3d& low, TADSGePoint3d& high) const;  // WCS; RTNORM
  void Redraw(int mode) const;  // 1 show, 2 blank, 3 highlight, 4 remove highlight
  void Highlight() const { Redraw(3); }
  void Unhighlight() const { Redraw(4); }
  void Erase();  // erases the entity
  void Delete() { Erase(); }

  // The entity's data by group codes; changes are written by Modify.
  int GetData(TRBList& data) const;  // RTNORM
  template <class Value>
  void SetData(int code, const Value& value) {
    changes_.Append(code, value);
  }
  int Modify();         // RTNORM
  void Update() const;  // draws it afresh

  int GetLast();  // becomes the entity added last; RTNORM
  // The user picks one entity; the selection made beforehand is ignored. Points UCS, on the curve that was
  // hit. Results as in picks.h.
  int FilterSelect(const wchar_t* prompt, const TRBList& filter);
  int FilterSelect1(double aperture, const wchar_t* prompt, const TRBList& filter, TADSGePoint3d& point);

 private:
  AcDbObjectId id_;
  ads_name name_;
  TRBList changes_;
};

// What the arguments of TPickEntSet::Get may be; which ones a mode takes stands there.
class SelectionArgument {
 public:
  SelectionArgument(std::nullptr_t = nullptr) {}
  SelectionArgument(const wchar_t* prompt) : prompt(prompt) {}
  SelectionArgument(const TADSGePoint3d& point) : points{point}, isPoint(true) {}
  SelectionArgument(const AcGePoint3d& point) : points{point}, isPoint(true) {}
  SelectionArgument(const double* point) : points{point}, isPoint(true) {}
  SelectionArgument(const TADSGePointList& list);
  SelectionArgument(const TRBList& list);  // RTPOINT and RT3DPOINT items
  const wchar_t* prompt = nullptr;
  std::vector<TADSGePoint3d> points;
  bool isPoint = false;
};

// An ordered set of entities. Members that were erased meanwhile are skipped everywhere. Copies are
// independent.
class TPickEntSet {
 public:
  explicit TPickEntSet();
  TPickEntSet(const TPickEntSet& other);
  TPickEntSet& operator=(const TPickEntSet& other) { return entities_ = other.entities_, *this; }
  virtual ~TPickEntSet();

  int Length() const { return static_cast<int>(entities_.size()); }
  TEntitySet operator[](int index) const { return entities_[index]; }
  AcDbObjectIdArray AsIdArray() const;
  bool Has(AcDbObjectId id) const;
  void Add(AcDbObjectId id);  // unless it is in
  void Remove(int index);
  TPickEntSet& operator+=(const TPickEntSet& other);  // union, in order
  TPickEntSet& operator+=(const std::vector<AcDbObjectId>& entities);
  TPickEntSet& operator-=(const TPickEntSet& other);
  TPickEntSet& operator-=(const TEntitySet& entity);
  void Append(const TPickEntSet& other);  // keeps repeats
  virtual void Free() { entities_.clear(); }
  void Erase();  // erases the entities, and empties the set
  void Delete() { Erase(); }
  void BaseFilter(const TRBList& filter);   // keeps what matches
  void BaseExclude(const TRBList& filter);  // drops what matches

  void Redraw(int mode) const;
  void Highlight() const { Redraw(3); }
  void Unhighlight() const { Redraw(4); }
  void Transform(const AcGeMatrix3d& m);
  int GetExtend(TADSGePoint3d& low, TADSGePoint3d& high) const;  // WCS; RTNORM
  int GetExtend(TADSGePoint3d& centre, double& width, double& height) const;

  // Every entity that is added to model or paper space in between joins, by whatever route, in order of
  // creation; what was erased meanwhile does not.
  void IncludeBegin();
  void IncludeEnd();

  // Selects; what is found takes the place of the old members. RTNORM only when something was, else the set
  // is empty. Points UCS.
  //   "F"        a: points       what the fence crosses, ordered along it
  //   "C"        a, b: corners   crossing window
  //   "CP" "WP"  a: points       crossing, enclosing polygon
  //   "X"                        everything in the drawing, in order of creation
  //   "A"                        everything on thawed layers of the current space
  //   null       a: point        top-level entities under it; without a point the host's own prompt
  //   ":$" ":$-I"                a, b: prompts for adding and removing; until Enter
  //                              -I: whatever was selected beforehand
  //   ":S:$" "_-#-M:S:$"         a, b: prompts; one pick or window
  int Get(const wchar_t* mode, const SelectionArgument& a = {}, const SelectionArgument& b = {},
          const TRBList& filter = {});
  // One pass with keywords, mode ":S:$:K". prompts: for adding and removing.
  int GetEx(const wchar_t* mode, const wchar_t* const prompts[2], const wchar_t* keywords,
            const TRBList& filter);

  auto begin() const { return entities_.begin(); }
  auto end() const { return entities_.end(); }

 protected:
  std::vector<AcDbObjectId> entities_;

 private:
  std::unique_ptr<struct Collector> collector_;
};

// What the blocks of the current drawing hold; not its spaces, nor what belongs to attached drawings.
std::vector<AcDbObjectId> ContentsOfBlocks();

// A set for acedDragGen, which drags copies of its entities.
class TDragPickEntSet : public TPickEntSet {
 public:
  TDragPickEntSet();
  ~TDragPickEntSet() override;
  operator const int64_t*();  // as ads_name, with the entities of this moment

 private:
  ads_name name_ = {};
};

TPickEntSet& DocGetPickFirst();  // what the user selected before the command; Free empties it and its grips
void UpdateGraphic(const TPickEntSet& entities);  // draws them afresh, after a style changed
void UpdateGraphic(const TEntitySet& entity);
