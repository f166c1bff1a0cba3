// The base of the drags that place and reshape symbols: it keeps the current point, which update() writes
// into the symbol. Points WCS.
#pragma once

#include "platform/host/prompts/jig.h"
#include "platform/kernel/geometry/point.h"

class TSymbEdJig : public AcEdJig {
 public:
  // Plain texts for the next DoIt; keywords are separated by blanks, "" takes them away.
  void SetPrompt(const wchar_t* prompt) { setDispPrompt(L"%s", prompt); }
  void SetKeyword(const wchar_t* keywords) { setKeywordList(keywords); }

  DragStatus sampler() override;
  bool update() override { return true; }
  AcDbEntity* entity() const override { return nullptr; }

  // Drags: RTNORM for a point, RTKWORD (*keyword = its index from 0), RTNONE for Enter, RTCAN. The current
  // point is kept from before: subclasses preset it.
  virtual int DoIt(int* keyword = nullptr);
  virtual DragStatus GetPoint(TADSGePoint3d& point);                 // asks for the point of this moment
  virtual int IsPosChanged(const TADSGePoint3d& point) const;        // it differs from the current point
  const TADSGePoint3d& GetPickPoint() const { return m_ptCurrent; }  // as the last update left it

 protected:
  // false: a click on the base of the rubber band, as the second one of a double click, is no answer; the
  // drag goes on.
  virtual bool TakesBase() const { return true; }
  // The code of a status of the jig's own drag().
  int GetRetCode(DragStatus status, int* keyword = nullptr) const;
  TADSGePoint3d m_ptCurrent;
};
