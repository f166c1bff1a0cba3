// Commands that draw.
#include <numbers>

#include "platform/host/commands/host_commands.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/texts.h"
#include "platform/host/view/drawing_view.h"

// The first letter of the keyword that answered a prompt; 0: something else did.
static wchar_t KeywordLetter(int code) {
  // Starts empty, so that a point, Enter or Escape gives 0.
  wchar_t keyword[8] = L"";
  if (code == RTKWORD) acedGetInput(keyword, std::size(keyword));
  return *keyword;
}

void DrawLine() {
  // There is always one point more than there are lines: line i leads from point i to point i + 1.
  // Both lists must grow and shrink together.
  std::vector<AcGePoint3d> points(1);
  std::vector<AcDbObjectId> lines;  // from each point to the next
  if (!AskPoint(L"\n第一点:", points[0])) return;
  for (;;) {
    // Closing supplies no point, so the line then leads to this preset first one.
    AcGePoint3d to = points[0];
    acedInitGet(0, L"C U");
    const int code = acedGetPoint(&points.back().x, L"\n下一点或 [闭合(C)/回退(U)]<退出>:", &to.x);
    if (code != RTNORM && code != RTKWORD) return;
    const wchar_t letter = KeywordLetter(code);
    // Closing needs two lines, as one alone would only be drawn back over itself. Going back needs
    // one; otherwise the prompt is repeated.
    if (letter && lines.size() < (letter == L'C' ? 2 : 1)) continue;
    if (letter == L'U') {
      const ObjectGuard<AcDbLine> line(lines.back(), AcDb::kForWrite);
      if (line) line->erase();
      lines.pop_back();
      points.pop_back();
      continue;
    }
    // Each line enters the drawing at once, so ending the command by Enter or Escape keeps what
    // was drawn.
    lines.push_back(Add(std::make_unique<AcDbLine>(ToWorld(points.back()), ToWorld(to))));
    points.push_back(to);
    // Going back has left this pass already, so a letter here means that the outline was closed.
    if (letter) return;
  }
}

// Unlike LINE, this keeps its work out of the drawing until the end and shows it as a passing
// outline meanwhile.
void DrawPolyline() {
  auto polyline = std::make_unique<AcDbPolyline>();
  const OutlineInSight drawn;
  AcGePoint3d point;
  if (!AskPoint(L"\n起点:", point)) return;
  // Starts as if a point had just been given, so the first vertex is added by the same lines as
  // the later ones.
  for (int code = RTNORM;;) {
    if (code == RTNORM) {
      const auto world = ToWorld(point);
      polyline->addVertexAt(polyline->numVerts(), {world.x, world.y});
    }
    drawn.Show(RecordPicture(*polyline));
    acedInitGet(0, L"C B U");
    // The point is both base and result. A keyword leaves it alone, so the next prompt still
    // starts from the last vertex.
    code = acedGetPoint(&point.x, L"\n下一点或 [闭合(C)/下一段凸度(B)/回退(U)]<退出>:", &point.x);
    const wchar_t letter = KeywordLetter(code);
    const unsigned last = polyline->numVerts() - 1;
    if (letter == L'B') {
      double bulge = 0;
      acedGetReal(L"\n凸度(圆心角四分之一的正切):", &bulge);
      // A bulge belongs to the vertex at which its segment starts, so it can be set before the
      // next point is known. A bulge of 1 gives a half circle, since the tangent of 45 degrees is
      // 1.
      polyline->setBulgeAt(last, bulge);
    } else if (letter == L'U') {
      if (last == 0) continue;
      polyline->removeVertexAt(last);
      // The vertex before now ends the polyline and must lose the bulge of the segment just
      // removed, or the next segment would inherit it.
      polyline->setBulgeAt(last - 1, 0);
      polyline->getPointAt(last - 1, point);
      point = ToUcs(point);
    } else if (code != RTNORM) {
      // The other letters were dealt with above, so this one is C. Enter and Escape leave the
      // polyline open but still keep it, if it has two vertices.
      if (letter) polyline->setClosed(true);
      if (last > 0) Add(std::move(polyline));
      return;
    }
  }
}

void DrawCircle() {
  AcGePoint3d centre;
  double radius;
  if (!AskPoint(L"\n圆心:", centre)) return;
  // Refuses zero (2) and negative numbers (4) at the prompt.
  acedInitGet(2 | 4, nullptr);
  if (acedGetDist(&centre.x, L"\n半径:", &radius) != RTNORM || radius <= 0) return;
  Add(std::make_unique<AcDbCircle>(ToWorld(centre), AcGeVector3d::kZAxis, radius));
}

void DrawArc() {
  AcGePoint3d start, middle, end;
  if (!AskPoint(L"\n起点:", start) || !AskPoint(L"\n第二点:", middle, &start) ||
      !AskPoint(L"\n端点:", end, &middle))
    return;
  const auto a = ToWorld(start), b = ToWorld(middle), c = ToWorld(end);
  // The centre lies as far from a as from b and c.
  const double bx = b.x - a.x, by = b.y - a.y, cx = c.x - a.x, cy = c.y - a.y,
               twice = 2 * (bx * cy - by * cx);
  // This value is four times the signed area of the triangle. It vanishes when the points lie on
  // one line or two of them coincide, and the divisions below would then fail.
  if (std::abs(twice) < 1e-9) {
    Complain(L"三点共线，不能画弧。");
    return;
  }
  const double bb = bx * bx + by * by, cc = cx * cx + cy * cy;
  // For 0,0, then 1,1, then 2,0, twice is -4, bb is 2 and cc is 4, which gives the centre 1,0.
  const AcGePoint3d centre(a.x + (cy * bb - by * cc) / twice, a.y + (bx * cc - cx * bb) / twice, a.z);
  const double from = acutAngle(&centre.x, &a.x), to = acutAngle(&centre.x, &c.x);
  const bool isLeft = twice > 0;  // counter-clockwise through the three points
  // Arcs run counter-clockwise from start to end. In the example above the points go clockwise, so
  // the ends are exchanged: the arc runs from 0 to pi and passes through 1,1.
  Add(std::make_unique<AcDbArc>(centre, centre.distanceTo(a), isLeft ? from : to, isLeft ? to : from));
}

void DrawRectangle() {
  AcGePoint3d a, b;
  if (!AskPoint(L"\n第一角点:", a)) return;
  if (acedGetCorner(&a.x, L"\n另一角点:", &b.x) != RTNORM) return;
  auto rectangle = std::make_unique<AcDbPolyline>(4);
  // The corners are formed in user coordinates and converted one by one, so the sides follow a
  // turned UCS.
  for (const auto& corner : {a, AcGePoint3d(b.x, a.y), b, AcGePoint3d(a.x, b.y)}) {
    const auto world = ToWorld(corner);
    rectangle->addVertexAt(rectangle->numVerts(), {world.x, world.y});
  }
  rectangle->setClosed(true);
  Add(std::move(rectangle));
}

void DrawPoint() {
  AcGePoint3d point;
  if (AskPoint(L"\n点:", point)) Add(std::make_unique<AcDbPoint>(ToWorld(point)));
}

// The height that the current style prescribes, else the user's; false after Escape.
static bool AskHeight(double& height) {
  const auto* style = AcDbTextStyleTableRecord::cast(LiveObject(CurrentDrawing().textstyle()));
  height = style ? style->textSize() : 0;
  // A style with a fixed height asks nothing, so scripts must not answer a height prompt then.
  if (height > 0) return true;
  height = 3.5;
  acedInitGet(2 | 4, nullptr);
  return acedGetDist(nullptr, L"\n文字高度<3.5>:", &height) != RTCAN;
}

void DrawTextLine() {
  AcGePoint3d start;
  double height, rotation = 0;
  CString text;
  if (!AskPoint(L"\n文字起点:", start) || !AskHeight(height)) return;
  // Enter is no refusal: it leaves the preset rotation of 0.
  if (acedGetAngle(&start.x, L"\n旋转角度<0>:", &rotation) == RTCAN) return;
  if (!AskText(L"\n文字:", text, true) || text.IsEmpty()) return;
  // The angle was given relative to the UCS, the text keeps it relative to the world.
  Add(std::make_unique<AcDbText>(ToWorld(start), text, CurrentDrawing().textstyle(), height,
                                 rotation + UcsAngle()));
}

void DrawParagraph() {
  AcGePoint3d corner;
  double height, width = 0;
  CString contents, line;
  if (!AskPoint(L"\n左上角点:", corner) || !AskHeight(height)) return;
  // Refuses negative widths but lets zero pass, which stands for lines that are not wrapped.
  acedInitGet(4, nullptr);
  if (acedGetDist(&corner.x, L"\n行宽<不换行>:", &width) == RTCAN) return;
  while (AskText(L"\n文字<结束>:", line, true) && !line.IsEmpty()) {
    contents += (contents.IsEmpty() ? L"" : L"\\P") + line;
    // AskText leaves its text alone when nothing is typed. Without this, Enter would add the last
    // line again and the loop would not end.
    line.Empty();
  }
  if (contents.IsEmpty()) return;
  auto paragraph = std::make_unique<AcDbMText>();
  paragraph->setLocation(ToWorld(corner));
  paragraph->setTextHeight(height);
  paragraph->setWidth(width);
  paragraph->setRotation(UcsAngle());
  paragraph->setContents(contents);
  Add(std::move(paragraph));
}
