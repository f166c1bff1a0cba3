// Reads drawing files: first every table record by its name, so that the order of the file does not matter,
// then all objects with their fields. Only for the sources of the reader.
#pragma once

#include <map>
#include <set>

#include "platform/host/drawing/database_state.h"
#include "platform/host/dxf/dxf_fields.h"
#include "platform/host/dxf/foreign_objects.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/polyline.h"

class AcDbDimension;

class DrawingReader : public DxfNames {
 public:
  DrawingReader(DxfText& text, AcDbDatabase& drawing)
      : text_(text),
        groups_(text_.Groups()),
        drawing_(drawing),
        state_(*drawing.state_),
        fields_(text_, *this, drawing.Number()) {}

  void Read() {
    state_.fileHash = text_.Hash();
    FindSections();
    ReadHeader();
    FindFreeHandles();
    PrepareTables();
    ReadTables();
    ReadBlocks();
    ReadEntities(sections_["ENTITIES"], nullptr);
    ReadObjects();
    state_.nextHandle = lastHandle_ + 1;  // nothing in the file is lost by it
    TakeHeaderValues();
    state_.Complete();
    LinkExtensions();
    state_.CutRings();
  }

  AcDbObjectId Find(int group, std::string_view name) override;

 private:
  struct Span {
    size_t first = 0, last = 0;
  };
  // A record: its type and the groups behind its group 0, up to the next one.
  struct Record {
    std::string_view type;
    size_t first, last;
  };
  struct Table {
    const char* name;
    AcDbObjectId AcDbDatabase::State::*id;
    AcDbSymbolTable* (*make)();
    AcDbSymbolTableRecord* (*makeRecord)();
  };
  static const Table kTables[];
  enum { Linetypes, Layers, TextStyles, Applications, DimStyles, Blocks };  // their places there

  void FindSections();
  void FindFreeHandles();
  void ReadHeader();
  void PrepareTables();
  void ReadTables();
  void ReadRecords(const Table& table, Span span);
  void ReadBlocks();
  void ReadObjects();
  void TakeHeaderValues();
  void LinkExtensions();
  std::unordered_map<AcDbObjectId, AcDbObjectId> DrawingOrderIn(const ForeignObject& table) const;

  Record RecordAt(size_t group) const;  // that of the group 0 at this place
  std::vector<Record> RecordsIn(Span span) const;
  std::string_view ValueOf(const Record& record, int code) const;  // the first one; empty when there is none
  uint64_t HandleOf(const Record& record);                         // of its own, or a new one
  AcDbObjectId OwnerOf(const Record& record) const;
  void ReadXData(AcDbObject& object, size_t& last, size_t first) const;
  void ReadFields(AcDbObject& object, const Record& record, bool onlyCommon = false);
  std::vector<FileGroup> RawGroups(size_t first, size_t last) const;
  static void TakeFont(AcDbTextStyleTableRecord& style);
  AcDbSymbolTableRecord* AddRecord(const Table& table, const CString& name, uint64_t handle);

  void ReadEntities(Span span, AcDbBlockTableRecord* block);
  // The entity of a record, free, with the parts that follow it but for attributes; next moves behind them.
  std::unique_ptr<AcDbEntity> ReadEntity(const Record& record, size_t& next, size_t last);
  void ReadLook(AcDbDimension& dimension, const Record& record);
  std::unique_ptr<AcDbEntity> NewEntity(const Record& record);
  void CompleteText(AcDbEntity& entity);
  std::vector<FileGroup> OwnGroups(const Record& record, long long polylineFlags) const;
  std::unique_ptr<AcDbEntity> NewForeign(const Record& record);
  size_t ReadForeign(ForeignData& entity, const Record& record, size_t last);
  size_t ReadVertices(AcDb2dPolyline& polyline, const Record& head, size_t last);
  size_t ReadAttributes(AcDbBlockReference& reference, size_t next, size_t last);
  AcDbBlockTableRecord& Space(bool paper);
  uint64_t NextHandle() { return lastHandle_ = ++spareHandle_; }

  DxfText& text_;
  const std::vector<DxfGroup>& groups_;
  AcDbDatabase& drawing_;
  AcDbDatabase::State& state_;
  DxfFieldReader fields_;
  std::map<std::string_view, Span> sections_;
  std::map<std::string_view, Record> variables_;
  std::unordered_map<std::string_view, AcDbObjectId> names_[10];  // found before, by group
  std::unordered_map<std::string_view, AcRxClass*> classes_;
  std::map<std::string_view, Span> skippedBlocks_;  // with their contents
  std::vector<AcDbBlockReference*> clipped_;
  std::set<uint64_t> foreignParts_;  // the first of each entity: damaged files have copies that share theirs
  uint64_t spareHandle_ = 0, lastHandle_ = 0;
};
