// Drags of leader notes: the leader point, the base line of the texts, and further leaders. Points WCS.
#pragma once

#include "annotate/symbol/leader/leader_settings.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/package/symbol_jig.h"

class TLeaderEdJig : public TSymbEdJig {
 public:
  enum Stage { kLeaderPoint = 1, kBaseLine = 2 };
  // The note stays the caller's; the settings are those that its dialog changes while the drag runs.
  TLeaderEdJig(TDbSymbMultiLeader* leader, const LeaderSettings& settings)
      : m_pLeader(leader), settings_(settings) {}

  int DoIt(int* keyword = nullptr) override;
  DragStatus GetPoint(TADSGePoint3d& point) override;
  bool TakesBase() const override { return false; }
  bool update() override;
  AcDbEntity* entity() const override { return m_pLeader; }

  int m_nStage = 0;
  int m_bFixedAngle = 0;
  double m_dFixedAngle = 0;  // degrees, in the quadrant of the pointer

 private:
  TADSGePoint3d FirstVertex() const;  // the current point when the note has none
  void MoveLeaderPoint(const TADSGePoint3d& point);
  TDbSymbMultiLeader* m_pLeader;
  const LeaderSettings& settings_;
};

// How one more leader runs.
struct FurtherLeader {
  bool parallel = false, collinear = false, equalLength = false;
};

class TLeaderAddOtherPtJig : public TSymbEdJig {
 public:
  // onFirst: a point that gives the direction of the first leader from the leader point.
  TLeaderAddOtherPtJig(const FurtherLeader& rules, const TADSGePoint3d& onFirst,
                       const TADSGePoint3d& leaderPoint, double layoutRotation);
  // The rules follow the settings at each move.
  TLeaderAddOtherPtJig(const LeaderSettings& settings, const TADSGePoint3d& onFirst,
                       const TADSGePoint3d& leaderPoint, double layoutRotation);
  bool update() override;
  AcDbEntity* entity() const override { return &rubberBand_; }

 private:
  const LeaderSettings* settings_ = nullptr;
  FurtherLeader rules_;
  TADSGePoint3d onFirst_, leaderPoint_;
  double layoutRotation_;
  mutable AcDbLine rubberBand_;
};

// The start of a further leader for the cursor, and where it meets the first leader or the base line.
struct LeaderRun {
  TADSGePoint3d start, foot;
};
LeaderRun PlaceFurtherLeader(const FurtherLeader& rules, const TADSGePoint3d& onFirst,
                             const TADSGePoint3d& leaderPoint, double layoutRotation,
                             const TADSGePoint3d& cursor);
