// Interior views: what their dialog remembers, the symbols that come of it, and all symbols of one place as
// one object while they are dragged.
#pragma once

#include <memory>
#include <vector>

#include "platform/kernel/entities/symbol/in_sight.h"
#include "platform/kernel/services/styles.h"

struct InSightSettings {
  CString top = L"A", bottom = L"C", left = L"D", right = L"B";  // numbers of the views
  CString textStyle = GetTextStyleName(kTextSymbol);
  int mask = 0;
  int withDrawing = 0;  // each view has a symbol of its own, with the number of its drawing
  CString drawing;
  int fixedAngle = 1;       // all look along `angle`
  CString angle = L"0";     // degrees, of the user's x axis
  double Rotation() const;  // that angle in radians
};
extern InSightSettings g_inSight;

// Look and texts; not its place and direction.
void WriteInSight(const InSightSettings& settings, TDbInSight& symbol);

// One symbol for each number, looking to its side; a single one looks along the rotation. position WCS,
// rotation UCS.
std::vector<std::unique_ptr<TDbInSight>> InSightsAround(const InSightSettings& settings,
                                                        const TADSGePoint3d& position, double rotation);

// Never stored: it only shows the symbols.
class TDbTempIndexInSight : public TDbEntity {
 public:
  // With the module. false: another class has its name.
  static bool rxInit();
  static void Unregister();
  AcRxClass* isA() const override;

  void Set(const InSightSettings& settings, const TADSGePoint3d& position, double rotation);
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  const wchar_t* GetDefaultLayer() const override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;

 private:
  InSightSettings settings_;
  TADSGePoint3d position_;
  double rotation_ = 0;
};
