// Makes and finds the records of dimension styles.
#include <algorithm>
#include <cmath>

#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/crt.h"

// Measured lengths are drawing units; the factor makes them what the drawing shows.
static double LengthFactor(const TDbConfig& config) {
  const bool metres = config.GetFlag(TDbConfig::kMetres),
             showsMetres = config.GetFlag(TDbConfig::kDimensionsInMetres);
  // A drawing in millimetres that shows metres gets 0.001, so 2500 reads 2.5; one in metres that
  // shows millimetres gets 1000.
  return metres == showsMetres ? 1 : showsMetres ? 0.001 : 1000;
}

void FillDimStyle(AcDbDimStyleTableRecord& style, AcDbObjectId textStyle, double height, int decimals,
                  double lengthFactor) {
  style.setDimtxsty(textStyle);
  const int colour = GetTextStyleColor(textStyle);
  style.setDimtxt(height);
  style.setDimdec(decimals);
  style.setDimlfac(lengthFactor);
  // GetTextStyleColor gives 0 when the style carries no colour; 7 takes its place.
  style.setDimclrt(colour > 0 ? colour : 7);
  style.setDimasz(2);
  style.setDimexe(2.5);
  style.setDimexo(3);
  style.setDimgap(1);
  style.setDimdli(0);
  // DimensionNumbers::IsPaper goes by this 1: the sizes set here are paper millimetres.
  style.setDimscale(1);
  style.setDimaunit(0);
  style.setDimazin(2);
  style.setDimtad(1);
  style.setDimtih(0);
  style.setDimtix(1);
  style.setDimtoh(0);
  style.setDimtofl(1);
  style.setDimtmove(2);
}

// Styles for views of sheets and for details are like the plain one but for their factors, by which they are
// named: they follow it. Others have a unit of their own.
static void FollowUnit(const AcDbDimStyleTableRecord& plain, const DimensionNumbers& before) {
  AcDbDimStyleTable* table = nullptr;
  if (plain.database()->getSymbolTable(table, AcDb::kForRead) != Acad::eOk) return;
  // The ids are collected first so that the table is closed before its records are opened for
  // writing.
  const auto ids = table->RecordIds();
  table->close();
  const CString stem = plain.Name() + L"_";
  for (const AcDbObjectId id : ids) {
    const auto* const scaled = AcDbDimStyleTableRecord::cast(LiveObject(id));
    // Takes names like "_VEK_DIM_0.5" as InitScaledDimStyle builds them. A further number, as in
    // "_VEK_DIM_0.5_2", passes too, since _wtof stops at the second underscore.
    if (!scaled || scaled->Name().Left(stem.GetLength()) != stem ||
        !(_wtof(scaled->Name().Mid(stem.GetLength())) > 0))
      continue;
    // Compared with the numbers the plain style had before, because the plain one has already been
    // changed by now.
    const DimensionNumbers its(*scaled);
    if (its.decimals != before.decimals || its.around != before.around || its.rounding != before.rounding)
      continue;  // a received one
    const ObjectGuard<AcDbDimStyleTableRecord> style(id, AcDb::kForWrite);
    if (!style) continue;
    // Keeps the ratio to the plain style: 0.5 beside a plain 1 becomes 0.0005 when the plain
    // factor turns to 0.001. The old factor cannot be zero, as InitDimStyle comes here only from
    // 1, 0.001 or 1000.
    style->setDimlfac(its.factor * plain.dimlfac() / before.factor);
    style->setDimdec(plain.dimdec());
  }
}

AcDbObjectId InitDimStyle(int kind, AcDbDatabase* database) {
  static constexpr const wchar_t* kNames[] = {L"_VEK_DIM", L"_VEK_DIM", L"_VEK_ANG", L"_VEK_RAD",
                                              L"_VEK_ARC"};
  // Kinds out of range fall back to the linear style, which keeps the index inside the array.
  const wchar_t* const name = kNames[kind > 0 && kind <= kDimArcLength ? kind : 0];
  double factor = 1;
  bool showsMetres = false;
  // Without a configuration the defaults above stand: factor 1 and no decimals.
  if (TDbConfig* const config = GetDwgGlobal(database, AcDb::kForRead)) {
    factor = LengthFactor(*config);
    showsMetres = config->GetFlag(TDbConfig::kDimensionsInMetres);
    config->close();
  }
  const AcDbObjectId found = VekExport::GetDimStyleId(name, database);
  if (found.isNull()) {
    return FindOrMakeRecord<AcDbDimStyleTable, AcDbDimStyleTableRecord>(
        database, name, [&](AcDbDimStyleTableRecord& style) {
          FillDimStyle(style, InitTextStyle(L"_VEK_DIM", database), 3.5, showsMetres ? 3 : 0, factor);
        });
  }
  // The unit may have changed since. What the user chose stays.
  const auto isOurs = [](double value) { return value == 1 || value == 0.001 || value == 1000; };
  const auto* const live = AcDbDimStyleTableRecord::cast(LiveObject(found));
  // Any other factor was not set by this function, so the style is left alone altogether.
  if (!live || !isOurs(live->dimlfac())) return found;
  // With drawing and dimensions in metres the factor stays 1; then only the decimals can tell.
  const bool otherFactor = live->dimlfac() != factor;
  // Decimals change only from the default of the other unit, so 2 chosen by the user stay 2. With
  // an unchanged factor, 0 turns to 3 when metres are shown, but 3 with millimetres is taken as a
  // choice and stays.
  const bool otherDecimals = live->dimdec() == (showsMetres ? 0 : 3) && (otherFactor || showsMetres);
  if (!otherFactor && !otherDecimals) return found;
  // Has to be read before the writes below, since FollowUnit needs the old factor and decimals.
  const DimensionNumbers before(*live);
  ObjectGuard<AcDbDimStyleTableRecord> style(found, AcDb::kForWrite);
  if (!style) return found;
  style->setDimlfac(factor);
  if (otherDecimals) style->setDimdec(showsMetres ? 3 : 0);
  FollowUnit(*style, before);
  return found;
}

bool FollowsUnit(AcDbObjectId id, double change, AcDbDatabase* drawing) {
  const auto* const style = AcDbDimStyleTableRecord::cast(LiveObject(id));
  // A style that came with an attached drawing is judged only when the caller names the drawing to
  // measure it by.
  if (!style || (!drawing && style->isDependent())) return false;
  const auto* const config = FindDwgGlobal(drawing ? drawing : style->database());
  // A change of 0.001 asks for a drawing in metres, 1000 for one in millimetres. The factor must
  // then be exactly the one InitDimStyle would set.
  return config && config->GetFlag(TDbConfig::kMetres) == (change < 1) &&
         style->dimlfac() == LengthFactor(*config);
}

DimensionNumbers::DimensionNumbers(const AcDbDimStyleTableRecord& style)
    : factor(style.LengthFactor()),
      around(style.dimpost()),
      decimals(style.dimdec()),
      rounding(style.dimrnd()),
      scale(style.Scale()) {}

int DimensionNumbers::DecimalsOfMillimetres() const {
  // On a sheet the factor holds the scale of the plan, too.
  const double millimetre = FromMillimetres(1) / (VekExport::IsPaperSpace() ? ModelPScale() : 1);
  // The power of ten of one millimetre as shown gives the decimals: 0.001 needs 3, 1 needs none,
  // and 10 would give -1, which is raised to 0.
  return std::max(0, -static_cast<int>(std::lround(std::log10(factor * millimetre))));
}

AcDbObjectId InitScaledDimStyle(AcDbObjectId like, const DimensionNumbers& numbers, AcDbDatabase* database,
                                bool* made) {
  const auto* const source = AcDbDimStyleTableRecord::cast(LiveObject(like));
  if (!source) return {};
  const auto fits = [&](const AcDbDimStyleTableRecord& style) {
    const DimensionNumbers its(style);
    // The tolerance is relative to the factor, so that small factors such as 0.001 are told apart
    // as finely as large ones.
    return std::fabs(its.factor - numbers.factor) <= 1e-9 * numbers.factor && its.around == numbers.around &&
           its.decimals == numbers.decimals && its.rounding == numbers.rounding && its.scale == numbers.scale;
  };
  if (fits(*source)) return like;
  // The name holds only the factor, and that to six digits. Styles that differ in the rest meet
  // under one name, and FindDimStyle then tells them apart by number.
  CString name = Formatted(L"%s_%g", source->Name(), numbers.factor);
  name.Replace(L'|', L'$');  // the style of a reference
  // FindDimStyle changes the name: when nothing fits, it holds the first free one, which the new
  // style gets below.
  const auto found = VekExport::FindDimStyle(name, fits, database);
  if (!found.isNull()) return found;
  std::unique_ptr<AcDbDimStyleTableRecord> style(AcDbDimStyleTableRecord::cast(source->clone()));
  style->setName(name);
  style->setDimlfac(numbers.factor);
  style->setDimpost(numbers.around);
  style->setDimdec(numbers.decimals);
  style->setDimrnd(numbers.rounding);
  style->setDimscale(numbers.scale);
  const auto id = VekExport::AddDimStyle(style.get(), database);
  if (id.isNull()) return {};
  // Given up only after the table has taken the record; on the failure above the pointer still
  // deletes it.
  style.release();
  // Written only when a style was made, so the caller has to set it to false beforehand.
  if (made) *made = true;
  return id;
}

AcDbObjectId VekExport::GetDimStyleId(const wchar_t* name, AcDbDatabase* database) {
  return FindRecord<AcDbDimStyleTable>(database, name);
}

AcDbObjectId VekExport::FindDimStyle(CString& name,
                                     const std::function<bool(const AcDbDimStyleTableRecord&)>& fits,
                                     AcDbDatabase* database) {
  const CString first = name;
  for (int number = 2;; number++) {
    const auto found = GetDimStyleId(name, database);
    if (found.isNull() || fits(*AcDbDimStyleTableRecord::cast(LiveObject(found)))) return found;
    // Built from the first name each time, which gives "NAME_3" and not "NAME_2_3".
    name.Format(L"%s_%d", first, number);
  }
}

AcDbObjectId VekExport::AddDimStyle(AcDbDimStyleTableRecord* record, AcDbDatabase* database) {
  const auto id = AddRecord<AcDbDimStyleTable>(database, record);
  // The id knows its own database, while the parameter may be null for the current one.
  if (!id.isNull()) id.database()->KeepAtUndo(id);
  return id;
}
