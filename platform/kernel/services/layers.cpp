// Layers by kind, and the layer list of the package.
#include "platform/kernel/services/layers.h"

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/files/text_file.h"

AcDbObjectId InitLayer(const wchar_t* name, int colour, AcDbDatabase* database) {
  return FindOrMakeRecord<AcDbLayerTable, AcDbLayerTableRecord>(
      database, name, [colour](AcDbLayerTableRecord& layer) {
        layer.setColorIndex(colour > 0 && colour < 256 ? colour : 7);
      });
}

AcDbObjectId VekExport::GetLayerIdFromString(const wchar_t* name, AcDbDatabase* database) {
  return FindRecord<AcDbLayerTable>(database, name);
}

// Rows of the file: kind, layer, a number, four words; ` stands for a blank.
// The package's list. Entities are asked one by one whether they are axes, so it is read again only when it
// has changed.
static const std::vector<CString>& LayerRows() {
  static std::vector<CString> rows;
  static std::string stamp;
  const CString path = VekGeLib::g_strSysPath + L"layerdef.dat";
  const std::string now = FileStamp(HostPath(path));
  if (now != stamp) rows = ReadTextLines(path), stamp = now;
  return rows;
}

int GetSpecialLayersName(const wchar_t* kind, TDPtrList<CString>& names) {
  names.Free();
  for (const CString& row : LayerRows()) {
    wchar_t word[1024];
    if (!VekExport::GetStringAtIndex(row, 1, word) || CString(word) != kind) continue;
    if (!VekExport::GetStringAtIndex(row, 2, word)) continue;
    auto name = std::make_unique<CString>(word);
    name->Replace(L'`', L' ');
    names.Append(name.release());
  }
  return names.Length();
}

// The usual layer stands for a kind that the file lacks.
static int LayersOr(const wchar_t* usual, const wchar_t* kind, TDPtrList<CString>& names) {
  if (GetSpecialLayersName(kind, names) == 0) names.Append(new CString(usual));
  return names.Length();
}
int GetSpecialAxisLayersName(TDPtrList<CString>& names) {
  return LayersOr(LAY_AXIS, L"轴线", names);
}
int GetSpecialTextLayersName(TDPtrList<CString>& names) {
  return LayersOr(LAY_TEXT, L"文字", names);
}
int GetSpecialLeaderDimLayersName(TDPtrList<CString>& names) {
  return LayersOr(LAY_OTHER_DIM, L"引出标注", names);
}
int GetSpecialFurnitureLayersName(TDPtrList<CString>& names) {
  return LayersOr(L"FURNITURE", L"家具", names);
}

int GetSpecialAxisLayersNameNum() {
  TDPtrList<CString> names;
  return GetSpecialAxisLayersName(names);
}

int IsSpecialtyVer() {
  return g_bSpecialtyVer;
}

resbuf* GetAxisLayerRBMask() {
  TDPtrList<CString> names;
  GetSpecialAxisLayersName(names);
  CString list;
  for (const CString& name : names)
    for (const wchar_t* const drawing : {L"", L"*|", L"*$#$", L"*$##$"})
      list += (list.IsEmpty() ? L"" : L",") + (drawing + name);
  return acutBuildList(8, list.GetString(), RTNONE);
}
