// Text styles that leave western characters as they are.
#include "annotate/dimension/edit/neutral_style.h"

#include <cmath>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/text/text_style.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"

static bool IsNeutral(AcDbObjectId style) {
  const TextLook look = LookOfPackageText(style, 1);
  // The look was asked for at height 1, so both values are ratios and 1 means unchanged.
  return std::fabs(look.westernHeight - 1) <= VekGeLib::NumberTolerance &&
         std::fabs(look.westernWidth - 1) <= VekGeLib::NumberTolerance;
}

AcDbObjectId GetNeutralTextStyle(AcDbObjectId style) {
  const ObjectGuard<AcDbTextStyleTableRecord> source(style, AcDb::kForRead);
  if (!source) return {};
  CString name = VekExport::GetSymbolName(style);
  // Tries the style, then its name with one suffix, then with two, until one is neutral or the
  // name is free. If "A" and "A$VEK" both have other ratios, the loop ends with "A$VEK$VEK", and
  // the twin gets that name.
  for (AcDbObjectId known = style; !known.isNull(); known = VekExport::GetTextStyleId(name)) {
    if (IsNeutral(known)) return known;
    name += L"$VEK";
  }
  AcDbTextStyleTable* table = nullptr;
  if (acdbHostApplicationServices()->workingDatabase()->getSymbolTable(table, AcDb::kForWrite) != Acad::eOk)
    return {};
  auto* const twin = AcDbTextStyleTableRecord::cast(source->clone());
  twin->setName(name);
  // Extended data is refused for an application that is not registered, so this precedes setXData.
  acdbRegApp(L"_VEK");
  resbuf* const plain = acutBuildList(1001, L"_VEK", 1040, 1.0, 1040, 1.0, 1070, 0, RTNONE);
  twin->setXData(plain);
  // The entity keeps its own copy, so the list is released here.
  acutRelRb(plain);
  AcDbObjectId id;
  table->add(id, twin);
  twin->close();  // deletes it when the table refused it
  table->close();
  // Still null when the table refused the twin.
  return id;
}

void UseNeutralTextStyle(AcDbObjectId id) {
  const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForRead);
  if (!dimension) return;
  const ObjectGuard<AcDbDimStyleTableRecord> style(dimension->GetStyleId(), AcDb::kForRead);
  if (!style) return;
  // Opened for writing only if the text style really changes; a second dimension of the same style
  // finds it neutral already.
  const AcDbObjectId present = style->dimtxsty(), neutral = GetNeutralTextStyle(present);
  if (!neutral.isNull() && neutral != present && style->upgradeOpen() == Acad::eOk)
    style->setDimtxsty(neutral);
}
