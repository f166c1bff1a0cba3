// Commands that set up the drawing: layers, the user's coordinate system, layouts.
#include <functional>
#include <numbers>

#include "platform/host/commands/host_commands.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/view/drawing_view.h"

// The layer that has just this name, else all that fit it as a pattern.
static std::vector<AcDbObjectId> LayersNamed(const CString& name) {
  // The exact name goes first, so that a layer whose own name holds pattern signs is found alone.
  if (const auto layer = CurrentDrawing().FindLayer(name); !layer.isNull()) return {layer};
  std::vector<AcDbObjectId> fitting;
  AcDbLayerTable* table = nullptr;
  if (CurrentDrawing().getSymbolTable(table, AcDb::kForRead) != Acad::eOk) return fitting;
  // Both sides are raised to upper case, so that the pattern wall* fits a layer WALL-1.
  for (const auto id : table->RecordIds())
    if (const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(id));
        layer && acutWcMatch(CString(layer->Name()).MakeUpper(), CString(name).MakeUpper()) == RTNORM)
      fitting.push_back(id);
  table->close();
  return fitting;
}

// Applies a change to each layer of a comma list of names and patterns.
static void ForLayers(const wchar_t* prompt, const std::function<void(AcDbLayerTableRecord&)>& apply) {
  // The current layer is set beforehand as the default that the prompts offer as <当前>.
  CString names = GetTextVariable(L"CLAYER");
  if (!AskName(prompt, names)) return;
  int position = 0;
  // Tokenize passes over empty parts, so an empty result means the end of the list: "A,,B" gives A
  // and B.
  for (CString name = names.Tokenize(L",", position); !name.IsEmpty();
       name = names.Tokenize(L",", position)) {
    // Trim works on the name itself, so the complaint below also shows it without outer blanks.
    const auto layers = LayersNamed(name.Trim());
    if (layers.empty()) Complain(L"没有图层 %s。", name);
    for (const auto id : layers)
      if (const ObjectGuard<AcDbLayerTableRecord> layer(id, AcDb::kForWrite); layer) apply(*layer);
  }
}

// Adds the layer only when the drawing has none of that name, and then makes it current; for a
// name that exists, only the second step is left.
static void MakeLayer() {
  CString name;
  if (!AskName(L"\n图层名:", name)) return;
  if (CurrentDrawing().FindLayer(name).isNull()) {
    AcDbLayerTable* table = nullptr;
    if (CurrentDrawing().getSymbolTable(table, AcDb::kForWrite) != Acad::eOk) return;
    auto layer = std::make_unique<AcDbLayerTableRecord>();
    // The unique_ptr gives the record up only after the table took it, so a refused name or a
    // failed add still deletes it here. A record that was added is open and must be closed.
    if (layer->setName(name) == Acad::eOk && table->add(layer.get()) == Acad::eOk)
      layer.release()->close();
    else
      Complain(L"图层名 %s 无效。", name);
    table->close();
  }
  SetVariable(L"CLAYER", name);
}

static void SetLayerColour() {
  int colour = 7;
  // The flags bar zero and negative numbers, so only the upper bound is checked below. Enter
  // leaves the preset 7.
  acedInitGet(2 | 4, nullptr);
  if (acedGetInt(L"\n颜色(1-255)<7>:", &colour) == RTCAN || colour > 255) return;
  ForLayers(L"\n图层名<当前>:", [&](AcDbLayerTableRecord& layer) { layer.setColorIndex(colour); });
}

// Asked for a line type only when the drawing lacks it. While it is null, the drawing's own line
// types are all there is.
static LinetypeSource linetypeSource = nullptr;

void SetLinetypeSource(LinetypeSource source) {
  linetypeSource = source;
}

static void SetLayerLinetype() {
  CString name;
  if (!AskName(L"\n线型名:", name)) return;
  auto linetype = CurrentDrawing().FindLinetype(name);
  if (linetype.isNull() && linetypeSource) linetype = linetypeSource(name);
  if (linetype.isNull()) Complain(L"没有线型 %s。", name);
  // The layers are asked for even when no line type was found, so an answer already typed for that
  // prompt is still used up by it. The change then does nothing.
  ForLayers(L"\n图层名<当前>:", [&](AcDbLayerTableRecord& layer) {
    if (!linetype.isNull() && layer.setLinetypeObjectId(linetype) != Acad::eOk)
      Complain(L"图层不能使用线型 %s。", name);
  });
}

void EditLayers() {
  const wchar_t* const names = L"\n图层名<当前>:";
  for (;;) {
    wchar_t choice[16];
    // The capitals are the shortest input: L alone means Ltype, so locking needs LO. The choice
    // comes back spelled as in this list, and the comparisons below rely on that spelling.
    acedInitGet(0, L"Make Set ON OFF Color Ltype Freeze Thaw LOck Unlock");
    if (acedGetKword(
            L"\n[新建(M)/置为当前(S)/开(ON)/关(OFF)/颜色(C)/线型(L)/冻结(F)/解冻(T)/锁定(LO)/解锁(U)]<退出>:",
            choice, std::size(choice)) != RTNORM)
      return;
    const CString chosen(choice);
    if (chosen == L"Make") {
      MakeLayer();
    } else if (chosen == L"Set") {
      CString name;
      if (AskName(L"\n图层名:", name) && !SetVariable(L"CLAYER", name)) Complain(L"没有图层 %s。", name);
    } else if (chosen == L"Color") {
      SetLayerColour();
    } else if (chosen == L"Ltype") {
      SetLayerLinetype();
    } else {
      // The six switches share one call. Each test takes a pair of opposites, and the second
      // comparison gives the value: OFF sets the flag to true, ON to false.
      ForLayers(names, [&](AcDbLayerTableRecord& layer) {
        if (chosen == L"ON" || chosen == L"OFF") layer.setIsOff(chosen == L"OFF");
        if (chosen == L"Freeze" || chosen == L"Thaw") layer.setIsFrozen(chosen == L"Freeze");
        if (chosen == L"LOck" || chosen == L"Unlock") layer.setIsLocked(chosen == L"LOck");
      });
    }
  }
}

// Sets the user's system from a point, a keyword or Enter. Points are typed in the system that
// still holds, so each goes through ToWorld before SetUcs replaces it.
void SetUcs() {
  auto& drawing = CurrentDrawing();
  AcGePoint3d origin, onX;
  acedInitGet(0, L"World Move Z");
  const int code = acedGetPoint(nullptr, L"\n原点或 [世界(W)/移动(M)/绕Z轴(Z)]<世界>:", &origin.x);
  // Enter brings neither point nor keyword, so this preset leads it into the World branch.
  wchar_t keyword[16] = L"World";
  if (code == RTKWORD) acedGetInput(keyword, std::size(keyword));
  if (code == RTCAN) return;
  const auto x = drawing.ucsxdir(), y = drawing.ucsydir();
  if (code == RTNORM) {
    const AcGePoint3d world = ToWorld(origin);
    const int answer = acedGetPoint(&origin.x, L"\nX轴上的点<不变>:", &onX.x);
    if (answer == RTCAN) return;
    const bool turned = answer == RTNORM;
    const auto direction = turned ? (ToWorld(onX) - world).normal() : x;
    // A point on the axis that equals the origin gives no direction, and the system stays as it
    // was.
    if (direction.isZeroLength()) return;
    // A new x axis needs a y perpendicular to it. After Enter both old axes stay and only the
    // origin moves.
    drawing.SetUcs(world, direction, turned ? direction.perpVector() : y);
  } else if (*keyword == L'W') {
    drawing.SetUcs(AcGePoint3d::kOrigin, AcGeVector3d::kXAxis, AcGeVector3d::kYAxis);
  } else if (*keyword == L'M') {
    if (AskPoint(L"\n新原点:", origin)) drawing.SetUcs(ToWorld(origin), x, y);
  } else {
    double angle;
    if (acedGetAngle(&AcGePoint3d::kOrigin.x, L"\n绕Z轴的角度:", &angle) != RTNORM) return;
    auto turnedX = x, turnedY = y;
    // The turn goes about the system's own z, taken from the axes before they change, so that a
    // tilted system stays in its plane. From the world's axes, 90 degrees gives x = 0,1 and y =
    // -1,0.
    const auto z = x.crossProduct(y);
    drawing.SetUcs(drawing.ucsorg(), turnedX.rotateBy(angle, z), turnedY.rotateBy(angle, z));
  }
}

// A factor on the scale of new viewports, asked for each time one is made; 1 until another source
// is set.
static UnitSource unitSource = [] { return 1.0; };

void SetUnitSource(UnitSource source) {
  unitSource = source;
}

// False: the user gave up. The centre lies in the plan's own coordinates.
static bool AskForScale(double& scale, AcGePoint3d& centre) {
  for (;;) {
    // What acedInitGet sets holds for one prompt only, so it is repeated in each round.
    acedInitGet(2 | 4, L"Centre");
    const int answer = acedGetReal(L"\n比例 1: 或 [视图中心(C)]<100>:", &scale);
    // Enter counts as an answer and keeps the scale that the caller preset. The keyword alone
    // leads round again, so a centre can be given before the scale.
    if (answer != RTKWORD) return answer != RTCAN;
    if (AcGePoint3d typed; AskPoint(L"\n视图中心在模型中的坐标:", typed))
      centre = CurrentDrawing().ModelUcs() * typed;
  }
}

// A window in the sheet that shows the plan upright in its own system, as a rule its middle.
static void AddViewport() {
  auto& drawing = CurrentDrawing();
  // Viewports made here belong on a sheet, so the model tab is refused before anything is asked.
  if (drawing.tilemode()) {
    Complain(L"请先切换到布局。");
    return;
  }
  AcGePoint3d a, b;
  double scale = 100;
  if (!AskPoint(L"\n视口第一角点:", a) || acedGetCorner(&a.x, L"\n视口另一角点:", &b.x) != RTNORM) return;
  a = ToWorld(a), b = ToWorld(b);
  const auto shown = ShownExtents(drawing.ModelSpaceId());
  AcGePoint3d centre;
  // In an empty model the centre stays at the origin.
  if (!shown.IsEmpty()) centre = shown.minPoint() + (shown.maxPoint() - shown.minPoint()) * 0.5;
  if (!AskForScale(scale, centre)) return;
  auto viewport = std::make_unique<AcDbViewport>();
  viewport->setCenterPoint(a + (b - a) * 0.5);
  // The corners may be picked in any order, hence the absolute sizes.
  viewport->setWidth(std::abs(b.x - a.x));
  viewport->setHeight(std::abs(b.y - a.y));
  const AcGeVector3d right = drawing.ModelUcs() * AcGeVector3d::kXAxis;
  // The view turns back by the angle of the plan's x axis. If that axis points along the world's
  // y, the angle is 90 degrees and the twist is -90, which lays it level in the window.
  const double twist = -std::atan2(right.y, right.x);
  // The view centre counts in the turned view, so the world point must turn by the same angle:
  // with a twist of -90 degrees, 10,0 becomes 0,-10.
  centre.rotateBy(twist, AcGeVector3d::kZAxis);
  viewport->setTwistAngle(twist);
  viewport->setViewCenter({centre.x, centre.y});
  // Sheet units for one model unit: a scale of 100 with a factor of 1 gives 0.01.
  viewport->setCustomScale(1 / (scale * unitSource()));
  Add(std::move(viewport));
}

void EditLayouts() {
  wchar_t choice[16];
  CString name;
  acedInitGet(0, L"New Set Viewport");
  if (acedGetKword(L"\n[新建(N)/切换(S)/视口(V)]<退出>:", choice, std::size(choice)) != RTNORM) return;
  if (*choice == L'V') return AddViewport();
  if (!AskName(L"\n布局名:", name)) return;
  AcDbObjectId layout;
  // A layout that was added without error goes on to the second test and so becomes current, as
  // after Set.
  if (*choice == L'N' && AddLayout(CurrentDrawing(), name, layout) != Acad::eOk)
    Complain(L"不能新建布局 %s。", name);
  else if (!SetVariable(L"CTAB", name))
    Complain(L"没有布局 %s。", name);
}

void EditSettings() {
  CString name, value;
  if (!AskText(L"\n设置名:", name) || name.IsEmpty()) return;
  name = PlainSigns(name);
  // Only a known variable has an old value to offer; for other names the prompt shows no default.
  if (HasVariable(name)) value = VariableAsText(name);
  if (!AskText(value.IsEmpty() ? CString(L"\n新值:") : L"\n新值<" + value + L">:", value, true)) return;
  // An empty text from ChangeSetting means that the value was taken.
  if (!ChangeSetting(name, value).IsEmpty()) Complain(L"%s 不能设为 %s。", name, value);
}
