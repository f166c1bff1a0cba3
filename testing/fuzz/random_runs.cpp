// Works commands at random, as a hurried user would, and reports what must never happen:
//   cmake --build build-test --target random_runs
//   build-test/random_runs TDimMP              one command; without a name any of them; EDIT: double clicks,
//                                              GRIP: drags
//   build-test/random_runs --minutes 5 --seed 100 --plan examples/symbols.txt TLeader
//   build-test/random_runs --again FILE        a script that it has found, in this process, for a debugger
// Each step answers what waits at that moment: a prompt, a drag or the dialogs that are open. A run fails
// when the program dies or hangs, a system variable stays changed, one U does not take the command back,
// REDO does not bring it again, or the drawing looks different once it was saved and opened. The script of
// such a run is cut down to what it takes, and written to build-test/random_runs_found/.
#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QApplication>
#include <chrono>
#include <clocale>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <random>
#include <set>
#include <sstream>

#include "annotate/module/module.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/modules.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"
#include "platform/host/prompts/grips.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/toolkit/menus.h"
#include "testing/own_folders.h"
#include "testing/unseen_window.h"

namespace {

using Steps = std::vector<std::string>;  // those of one command end with a line "#"
using Clock = std::chrono::steady_clock;

// Looked up anew at each call, because DrawPlan opens another document after the program has
// started.
AcDbDatabase& Drawing() {
  return *acDocManager->curDocument()->database();
}

// ---- What an entity looks like, for comparisons.

struct Look {
  std::string kind, words;
  std::vector<double> numbers;
};

// Height is left out, so two drawings that differ in z alone look the same.
void AddPoint(Look& look, const AcGePoint3d& point) {
  look.numbers.insert(look.numbers.end(), {point.x, point.y});
}

std::vector<Look> LookOf(const AcDbDatabase& drawing) {
  std::vector<Look> looks;
  for (const auto id : AllEntities(drawing, nullptr)) {
    const auto& entity = *AcDbEntity::cast(LiveObject(id));
    Look look{ToUtf8(entity.DxfName()), {}, {}};
    for (const auto& drawn : entity.GetPicture().shapes) {
      if (const auto* text = std::get_if<DrawnText>(&drawn.shape)) {
        look.words += ToUtf8(text->text.Std()) + "|";
        AddPoint(look, text->origin);
        // The far end of the text's line goes in beside its origin, so that a turned or stretched
        // text shows up although its words and origin are the same.
        AddPoint(look, text->origin + text->along * text->width);
      } else {
        const auto& path = std::get<DrawnPath>(drawn.shape);
        look.words += path.filled ? "area " : "path ";
        for (const auto& vertex : path.vertices) AddPoint(look, vertex);
        look.numbers.insert(look.numbers.end(), path.bulges.begin(), path.bulges.end());
      }
      look.words += std::to_string(drawn.colour) + " ";
    }
    looks.push_back(std::move(look));
  }
  return looks;
}

// Empty, or how two drawings differ; what depends on the steps stands in brackets.
std::string Difference(const std::vector<Look>& a, const std::vector<Look>& b) {
  // The tolerance grows with the first value: about 0.000001 near zero, 0.001 at 1000. Exact
  // equality would report the rounding of numbers that went through a file.
  const auto near = [](double x, double y) { return std::fabs(x - y) <= 1e-6 * (1 + std::fabs(x)); };
  // KindOf cuts a finding at its first " [". What stands before it must therefore stay the same
  // from run to run, and counts and texts belong into the details.
  const auto finding = [&](const std::string& what, const std::string& details) {
    return what + " [" + details + "; " + std::to_string(a.size()) + " and " + std::to_string(b.size()) +
           " entities]";
  };
  // Entities are compared by their position in the list. One that is missing in the middle shifts
  // those after it, and is then reported as a difference of kind, looks or place at the first pair
  // that does not match.
  for (size_t i = 0; i < std::min(a.size(), b.size()); i++) {
    const auto words = a[i].words.substr(0, 80);
    if (a[i].kind != b[i].kind) return finding(a[i].kind + " against " + b[i].kind, words);
    if (a[i].words != b[i].words)
      return finding(a[i].kind + " looks different", words + " / " + b[i].words.substr(0, 80));
    if (!std::equal(a[i].numbers.begin(), a[i].numbers.end(), b[i].numbers.begin(), b[i].numbers.end(), near))
      return finding(a[i].kind + " lies elsewhere", words);
  }
  if (a.size() == b.size()) return {};
  // All pairs were alike, so the first surplus entity names the finding: with 3 entities in a and
  // 5 in b it is b[3].
  return finding((a.size() > b.size() ? a[b.size()] : b[a.size()]).kind + " in one of them only", "");
}

// ---- The hurried user.

class RandomScript : public Script {
 public:
  RandomScript(unsigned seed, const CString& first, int log)
      : Script(L"random", first), random_(seed), stepsLeft_(Number(3, 40)), log_(log) {
    Log(first);
  }

  // He goes on after a mistake.
  void Fail(const CString& message) override {
    // The word becomes a line of the log like any step. Shorten may drop it, and a repeated run
    // gets it along with the others.
    if (message.Left(7) == L"refused") Log(L"refused");
  }

 protected:
  // Empty ends the answers: when the command no longer waits at a prompt, or when the 3 to 40
  // steps drawn at the start are used up. The first case is tested before the countdown and costs
  // no step. A step is logged before it is handed over, so one that kills the process is the last
  // line of the log.
  CString FurtherSteps(Asker asker) override {
    if (asker == Asker::kPrompt && !TheEditor().IsWaiting()) return {};
    if (stepsLeft_-- <= 0) return {};
    const CString step = asker == Asker::kPrompt   ? AnswerPrompt()
                         : asker == Asker::kDialog ? WorkSomeDialog()
                         : asker == Asker::kBox    ? OneOf({L"box 1", L"box 2", L"box 6", L"box 7"})
                                                   : L"file V:\\vek\\SYS\\found.txt";
    Log(step);
    return step;
  }

 private:
  // Both ends can come up. The standard leaves the method of the distribution to the library, so a
  // seed gives the same run with the same library only; a written script does not depend on that.
  int Number(int from, int to) { return std::uniform_int_distribution<>(from, to)(random_); }
  bool Chance(int percent) { return Number(1, 100) <= percent; }
  CString OneOf(std::initializer_list<const wchar_t*> choices) {
    // An entry that is listed several times is that much likelier: "click %d" stands three times
    // among five, which makes 60 percent.
    return choices.begin()[Number(0, static_cast<int>(choices.size()) - 1)];
  }
  void Log(const CString& step) {
    const std::string line = ToUtf8(step.Std()) + "\n";
    // Written straight to the descriptor, without a buffer in this process, so the line outlasts a
    // crash or SIGKILL. A run whose steps cannot be recorded ends with 3, which the parent takes
    // for a failure.
    if (write(log_, line.data(), line.size()) < 0) _exit(3);
  }

  AcDbObjectId SomeEntity() {
    const auto all = EntitiesOfSpace(nullptr);
    if (all.empty()) return {};
    // What came last is touched most.
    const int last = static_cast<int>(all.size()) - 1;
    // In 40 percent one of the last four, else any. In a drawing of two entities last is 1, and a
    // step back of 2 or 3 is held at 0.
    return all[Chance(40) ? std::max(0, last - Number(0, 3)) : Number(0, last)];
  }

  // Often exactly on something, or where the last one was: there the hard cases lie.
  CString SomePoint() {
    AcGePoint3d point;
    const auto* entity = AcDbEntity::cast(LiveObject(SomeEntity()));
    // Of ten cases one repeats the last point, five start from an entity and four lie on a grid of
    // 100 units, from -4000 to 14000 across and to 12000 upwards. An empty drawing has no entity,
    // so there the grid serves for the five as well.
    const int kind = Number(1, 10);
    if (kind == 1) return lastPoint_;
    if (entity && kind < 7) {
      const auto extents = entity->GetPicture().Extents();
      point = Chance(50) ? extents.minPoint() : extents.maxPoint();
      // Each path may take the point over from the one before, so later ones win more often. With
      // two paths the second gives it in 40 percent, the first in 24, and the corner of the
      // extents stays in 36.
      for (const auto& drawn : entity->GetPicture().shapes)
        if (const auto* path = std::get_if<DrawnPath>(&drawn.shape);
            path && Chance(40) && !path->vertices.empty())
          point = path->vertices[Number(0, static_cast<int>(path->vertices.size()) - 1)];
      if (kind == 6) point.x += Number(-2000, 2000), point.y += Number(-2000, 2000);
    } else {
      point = {Number(-40, 140) * 100.0, Number(-40, 120) * 100.0, 0};
    }
    // A coordinate beyond 1e9 on either axis sends the whole point to the origin; it is not cut to
    // the limit.
    if (std::fabs(point.x) > 1e9 || std::fabs(point.y) > 1e9) point = {};
    CString text;
    text.Format(L"*%.6f,%.6f", point.x, point.y);
    return lastPoint_ = text;
  }

  CString SomeText() {
    if (Chance(50)) {
      CString number;
      // Small numbers from -1 to 12, or the same times 300, from -300 to 3600: counts and choices
      // as well as lengths, with zero and negative ones among them.
      number.Format(L"%d", Number(-1, 12) * (Chance(50) ? 1 : 300));
      return number;
    }
    return OneOf({L"0", L"0.5", L"-1", L"1e9", L"abc", L"A", L"1/A", L"12.50", L"240厚砖墙", L"^U2^U%%c20",
                  L"1:50", L"2*3600 1800", L"~*", L"％", L"|", L"a&b", L"3.000", L"."});
  }

  // Letters that the prompt offers: 参考点(R).
  CString SomeKeyword() {
    // Needs a prompt that waits. FurtherSteps sees to that before it calls AnswerPrompt, the one
    // way to here.
    const CString prompt = TheEditor().TopWait()->Prompt();
    std::vector<CString> keywords;
    for (int open = prompt.Find(L'('); open >= 0; open = prompt.Find(L'(', open + 1)) {
      const int close = prompt.Find(L')', open);
      // Takes one to three characters between the brackets. In 参考点(R) the brackets stand at 3 and
      // 5, which gives "R". Empty brackets and longer remarks are passed over, and so is one that
      // is not closed, where close is -1.
      if (close > open + 1 && close < open + 5) keywords.push_back(prompt.Mid(open + 1, close - open - 1));
    }
    return keywords.empty() ? SomeText() : keywords[Number(0, static_cast<int>(keywords.size()) - 1)];
  }

  // One throw decides, and the limits add up: 56 to 60 is a click, 64 to 75 a pick. Up to 25 an
  // open dialog or menu is worked; when there is none, the same throw falls through to "pt", which
  // then has 55 percent instead of 30.
  CString AnswerPrompt() {
    const int kind = Number(1, 100);
    if (kind <= 25)
      if (const CString step = WorkSomeDialog(); !step.IsEmpty()) return step;
    if (kind <= 55) return L"pt " + SomePoint();
    if (kind <= 60) return L"click " + SomePoint();
    if (kind <= 63) return L"move " + SomePoint();
    if (kind <= 75) return L"pick " + SomePoint();
    if (kind <= 79) return L"window " + SomePoint() + L" " + SomePoint();
    if (kind <= 85) return L"text " + SomeKeyword();
    if (kind <= 88) return L"text " + SomeText();
    if (kind <= 98) return L"enter";
    return OneOf({L"esc", L"rclick", L"wheel", L"mod ctrl on", L"mod ctrl off"});
  }

  CString ChooseInMenu(const OpenMenu& menu) {
    if (menu.items.empty() || Chance(20)) return L"dlg menu close";
    const auto& item = menu.items[Number(0, static_cast<int>(menu.items.size()) - 1)];
    return Formatted(L"dlg menu choose %d", item.id);
  }

  // Dots of a control, counted from its corner.
  CString SomePlace() { return Formatted(L"%d,%d", Number(0, 200), Number(0, 120)); }

  CString WorkSomeDialog() {
    // An open menu is answered before the dialogs, one of which may have opened it.
    if (const auto* menu = CurrentMenu()) return ChooseInMenu(*menu);
    const auto dialogs = OpenDialogs();
    for (const auto& dialog : dialogs) {
      // The first dialog that passes is worked. A step names its dialog by id, so one without an
      // id cannot be addressed. A modeless one is skipped now and then, which lets the dialogs
      // behind it or the prompt have their turn.
      if (!dialog.visible || !dialog.id || (!dialog.modal && Chance(20))) continue;
      CString step;
      step.Format(L"dlg %d ", dialog.id);
      const auto controls = UsableControls(dialog.window);
      if (controls.empty() || Chance(3)) return step + L"close";
      if (Chance(6)) return step + OneOf({L"key 13", L"key 27", L"key 9", L"key 40", L"key 38", L"key 46"});
      if (Chance(5)) return step + OneOf({L"key 65 ctrl", L"key 67 ctrl", L"key 86 ctrl", L"key 88 ctrl"});
      const int id = controls[Number(0, static_cast<int>(controls.size()) - 1)];
      const auto state = ReadControl(dialog.window, id);
      CString action;
      // The chances apply one after the other. A control with items is chosen from in 70 percent,
      // typed into in 9, dragged in about 2 and clicked in 19; one without items is typed into in
      // 30, dragged in 7 and clicked in 63.
      if (!state.items.empty() && Chance(70))
        action.Format(L"choose %d #%d", id, Number(0, static_cast<int>(state.items.size()) - 1));
      else if (Chance(30))
        action.Format(L"type %d \"%s\"", id, SomeText());
      else if (Chance(10))
        action = Formatted(L"drag %d ", id) + SomePlace() + L" " + SomePlace();
      else
        action.Format(OneOf({L"click %d", L"click %d", L"click %d", L"double %d", L"right %d"}), id);
      return step + action;
    }
    // Empty tells AnswerPrompt to answer the prompt instead.
    return {};
  }

  // Must stay declared before stepsLeft_: members are initialised in this order, and the
  // constructor draws stepsLeft_ from it.
  std::mt19937 random_;
  int stepsLeft_, log_;
  CString lastPoint_ = L"*0,0";
};

// The steps of an earlier run again, mistakes included.
class RepeatedScript : public Script {
 public:
  explicit RepeatedScript(const CString& steps) : Script(L"again", steps) {}
  // Where Shorten has left steps out, later ones may no longer fit. Passing over the mistake lets
  // the rest still be tried.
  void Fail(const CString&) override {}
};

// ---- One run, in a process of its own.

[[noreturn]] void Report(const std::string& what) {
  // In a run stderr is the file that ReadVerdict searches for "FOUND: ". _exit leaves out the
  // destructors, so the child does not tear down its copies of the parent's objects; it flushes
  // nothing either, hence the fflush.
  std::fprintf(stderr, "FOUND: %s\n", what.c_str());
  std::fflush(stderr);
  _exit(1);
}

void WorkScript(std::shared_ptr<Script> script) {
  TheEditor().AddScript(std::move(script));
  while (TheEditor().IdleStep()) continue;
}

// These follow what was drawn last, or are choices that stay.
bool MayChange(const CString& variable) {
  static const std::set<std::wstring> names = {L"LASTPOINT", L"CLAYER", L"TEXTSTYLE", L"DIMSTYLE",
                                               L"TEXTSIZE",  L"ERRNO",  L"TILEMODE",  L"USERS3",
                                               L"DIMLFAC",   L"DIMDEC"};
  return names.contains(variable.Std());
}

// Made just before a command, it keeps the variables and the look of the drawing; Check compares
// with them once the command is done. Variables are checked after each command, while saving, U
// and REDO come after the last one only, as they would disturb the commands that follow.
class Watch {
 public:
  Watch() : variables_(SaveVariables()), before_(LookOf(Drawing())) {}

  void Check(bool lastOne) {
    for (const auto& [name, value] : SaveVariables())
      if (variables_[name] != value && !MayChange(name))
        Report("system variable " + ToUtf8(name.Std()) + " stays changed");
    const auto after = LookOf(Drawing());
    // When nothing was drawn there is nothing for U to take back, and it might reach the command
    // before.
    if (!lastOne || Difference(before_, after).empty()) return;
    const CString file = L"V:\\vek\\SYS\\run.dxf";
    if (Drawing().saveAs(file) != Acad::eOk)
      Report("the drawing cannot be saved: " + ToUtf8(Drawing().LastMessage().Std()));
    // Without a default drawing of its own and without a document, as readDwgFile wants it.
    AcDbDatabase again(false, true);
    if (again.readDwgFile(file) != Acad::eOk)
      Report("the saved drawing cannot be opened: " + ToUtf8(again.LastMessage().Std()));
    // While its entities are looked at the read drawing is the working one, in case a picture asks
    // for it. The real one must be back before "again" goes out of scope, or the host would keep a
    // database that is gone.
    acdbHostApplicationServices()->setWorkingDatabase(&again);
    const auto opened = LookOf(again);
    acdbHostApplicationServices()->setWorkingDatabase(&Drawing());
    if (const auto what = Difference(after, opened); !what.empty()) Report("saved and opened: " + what);
    // U must lead back to the look before the command, then REDO to the look after it. REDO has to
    // follow U directly, for it brings back only what was just undone.
    WorkScript(std::make_shared<RepeatedScript>(L"run U"));
    if (const auto what = Difference(before_, LookOf(Drawing())); !what.empty()) Report("one U: " + what);
    WorkScript(std::make_shared<RepeatedScript>(L"run REDO"));
    if (const auto what = Difference(after, LookOf(Drawing())); !what.empty()) Report("REDO: " + what);
  }

 private:
  VariableValues variables_;
  std::vector<Look> before_;
};

// Chooses an entity and presses on one of its grips.
CString TakeSomeGrip(AcDbObjectId id, std::mt19937& random) {
  // Gives two lines, a pick by the handle in hexadecimal and a click on the grip, or the pick
  // alone for an entity without grips.
  const auto grips = GripsOf(id);
  const CString choice = Formatted(L"pick %llX", id.Handle());
  if (grips.empty()) return choice;
  const auto& grip = grips[random() % grips.size()].point;
  return choice + Formatted(L"\nclick *%.6f,%.6f", grip.x, grip.y);
}

// Works one to three commands in the same drawing, all drawn from the seed. A command that was
// asked for by name runs first as it is; later turns may instead edit an entity or drag a grip, so
// that its results are used too.
void WorkAtRandom(const std::string& wanted, unsigned seed, int log) {
  std::mt19937 random(seed);
  const auto& all = CommandStack()->Commands();
  const int count = 1 + random() % 3;
  for (int i = 0; i < count; i++) {
    CString name = FromUtf8(wanted);
    while (name.IsEmpty()) {
      const auto& command = all[random() % all.size()];
      if (command.group == L"VEK_ANNOTATE") name = command.name;
    }
    CString first = L"run " + name;
    const bool takesGrip = wanted == "GRIP" || ((i > 0 || wanted.empty()) && random() % 5 == 0);
    if (takesGrip || wanted == "EDIT" || (i > 0 && random() % 2)) {
      const auto entities = EntitiesOfSpace(nullptr);
      // Besides having nothing to edit, an empty drawing would make reach 0, and the remainder
      // below would divide by it.
      if (entities.empty()) return;
      // Later on mostly something that has just been made.
      const size_t reach =
          i == 0 || random() % 4 == 0 ? entities.size() : std::min<size_t>(entities.size(), 6);
      const auto id = entities[entities.size() - 1 - random() % reach];
      first = takesGrip ? TakeSomeGrip(id, random) : Formatted(L"edit %llX", id.Handle());
    }
    Watch watch;
    WorkScript(std::make_shared<RandomScript>(random(), first, log));
    // Written before the check: a finding of Check then has its command closed in the log, while a
    // crash inside the command leaves the mark out and InOwnProcess adds it.
    if (write(log, "#\n", 2) < 0) return;
    watch.Check(i == count - 1);
  }
}

// Steps gather until "#" and then run as one script. The count of marks tells which command is the
// last and gets the full check. Steps behind the last "#" would not run at all, so a list has to
// end with one.
void WorkAgain(const Steps& steps) {
  const size_t commands = std::count(steps.begin(), steps.end(), "#");
  std::string part;
  size_t done = 0;
  for (const auto& step : steps) {
    if (step != "#") {
      part += step + "\n";
      continue;
    }
    Watch watch;
    WorkScript(std::make_shared<RepeatedScript>(FromUtf8(part)));
    part.clear();
    watch.Check(++done == commands);
  }
}

struct Outcome {
  std::string what;  // empty: nothing wrong
  Steps steps;
};

// What the process said of its end, without addresses and numbers that change from run to run.
std::string ReadVerdict(const std::filesystem::path& file, int status) {
  std::ifstream said(file);
  std::string verdict;
  for (std::string line; std::getline(said, line);) {
    // These lines settle it at once. A runtime error or a terminate message is only kept in case
    // none of them follows, and of several such lines the last one counts.
    if (line.starts_with("FOUND: ") || line.starts_with("SUMMARY: ")) return line;
    if (line.find("runtime error") != std::string::npos || line.find("terminate called") != std::string::npos)
      verdict = line;
  }
  // This is the raw status of waitpid, not the exit code: _exit(3) appears as 768, an end by
  // signal 9 as 9.
  return verdict.empty() ? "ended with status " + std::to_string(status) : verdict;
}

template <class Work>
Outcome InOwnProcess(const Work& work) {
  const OwnFolders folders;
  const auto log = folders.Path() / "steps", said = folders.Path() / "said";
  // Output still in the buffers would be copied by fork and could appear twice.
  std::fflush(nullptr);
  // The child starts with a copy of the drawing as DrawPlan left it. So all runs begin alike, and
  // whatever one destroys in memory ends with it.
  const pid_t child = fork();
  if (child == 0) {
    const int errors = open(said.c_str(), O_CREAT | O_WRONLY, 0600);
    dup2(errors, 1), dup2(errors, 2);
    work(open(log.c_str(), O_CREAT | O_WRONLY | O_APPEND, 0600));
    _exit(0);
  }
  int status = 0;
  const auto end = Clock::now() + std::chrono::seconds(60);
  while (waitpid(child, &status, WNOHANG) == 0) {
    if (Clock::now() > end) {
      kill(child, SIGKILL);
      // Fetches the killed child, which would otherwise stay as a zombie. Its status would tell of
      // signal 9, so -1 replaces it to mark a run that took over 60 seconds.
      waitpid(child, &status, 0);
      status = -1;
      break;
    }
    usleep(5000);
  }
  Outcome outcome;
  if (status == -1)
    outcome.what = "hangs";
  else if (status != 0)
    outcome.what = ReadVerdict(said, status);
  std::ifstream steps(log);
  for (std::string line; std::getline(steps, line);) outcome.steps.push_back(line);
  // Closes a command that was broken off, as WorkAgain needs it; an empty log becomes a single
  // "#".
  if (outcome.steps.empty() || outcome.steps.back() != "#") outcome.steps.push_back("#");
  return outcome;
}

// Of two findings the kind counts: what stands in brackets differs with the steps that are left.
std::string KindOf(const std::string& what) {
  // "FOUND: one U: LINE lies elsewhere [path; 4 and 4 entities]" counts as "FOUND: one U: LINE
  // lies elsewhere". Other verdicts, and findings without brackets, are compared whole.
  return what.starts_with("FOUND: ") ? what.substr(0, what.find(" [")) : what;
}

// Leaves out steps, many at a time at first, while the same goes wrong.
Steps Shorten(Steps steps, const std::string& what) {
  // Starting from 40 steps the pieces are 20, 10, 5, 2 and 1 long. Single steps are tried in
  // further rounds until one round removes nothing, since one removal can make another possible. A
  // finding that does not come again leaves the list as it was.
  for (size_t size = std::max<size_t>(steps.size() / 2, 1);; size = std::max<size_t>(size / 2, 1)) {
    bool shorter = false;
    for (size_t at = 0; at < steps.size();) {
      Steps fewer = steps;
      fewer.erase(fewer.begin() + at, fewer.begin() + std::min(at + size, steps.size()));
      if (!fewer.empty() && fewer.back() == "#" &&
          KindOf(InOwnProcess([&](int) { WorkAgain(fewer); }).what) == KindOf(what)) {
        // The position stays, because the steps behind the removed piece have moved up to it.
        steps = fewer;
        shorter = true;
      } else {
        at += size;
      }
    }
    if (size == 1 && !shorter) return steps;
  }
}

struct Options {
  double minutes = 3;
  unsigned seed = std::random_device()();
  std::vector<std::string> plans;
  std::string command, again;
};

// False leads to the usage text: for an unknown option, or one that stands last without its value.
// --plan adds up; of the others, and of several commands, the last counts.
bool ReadOptions(int argc, char** argv, Options& options) {
  for (int i = 1; i < argc; i++) {
    const std::string word = argv[i];
    if (!word.starts_with("--"))
      options.command = word;
    else if (i + 1 == argc)
      return false;
    else if (word == "--minutes")
      options.minutes = std::atof(argv[++i]);
    else if (word == "--seed")
      options.seed = static_cast<unsigned>(std::atoi(argv[++i]));
    else if (word == "--plan")
      options.plans.push_back(argv[++i]);
    else if (word == "--again")
      options.again = argv[++i];
    else
      return false;
  }
  return true;
}

// In another process, which may paint: the toolkit's painting threads would not come along into those of the
// runs.
bool DrawPlan(const std::vector<std::string>& files) {
  const CString drawing = L"V:\\vek\\SYS\\plan.dxf";
  const pid_t child = fork();
  if (child == 0) {
    acDocManager->New();
    for (const auto& file : files) {
      CString message;
      const auto script = ReadScript(file, message);
      if (script) WorkScript(script);
      if (script && !script->HasFailed()) continue;
      std::fprintf(stderr, "%s\n", ToUtf8((script ? script->Failure() : message).Std()).c_str());
      _exit(1);
    }
    // A failed save gives exit code 1, a good one 0. Only then does the parent open the file,
    // which both know by the same path.
    _exit(Drawing().saveAs(drawing) != Acad::eOk);
  }
  int status = 0;
  waitpid(child, &status, 0);
  CString message;
  return status == 0 && acDocManager->Open(drawing, message);
}

Steps ReadSteps(const std::string& path) {
  Steps steps;
  std::ifstream file(path);
  // The blank after "#" matters: "# after ..." is a remark at the head of a found script, a bare
  // "#" ends a command and must stay.
  for (std::string line; std::getline(file, line);)
    if (!line.starts_with("# ")) steps.push_back(line);
  return steps;
}

int RunFor(const Options& options) {
  const std::filesystem::path found = SourceFolder() + "/build-test/random_runs_found";
  const auto end = Clock::now() + std::chrono::milliseconds(static_cast<long>(options.minutes * 60000));
  std::set<std::string> known;
  int runs = 0;
  // The time is looked at between runs only, so the last run and its shortening may go on beyond
  // the end. Counting the seed up makes each run repeatable by its own number.
  for (unsigned seed = options.seed; Clock::now() < end; seed++, runs++) {
    const auto outcome = InOwnProcess([&](int log) { WorkAtRandom(options.command, seed, log); });
    // A kind of finding that is known already is not shortened and written again; its run still
    // counts.
    if (outcome.what.empty() || !known.insert(KindOf(outcome.what)).second) continue;
    const Steps steps = Shorten(outcome.steps, outcome.what);
    std::filesystem::create_directories(found);
    const auto file =
        found / ((options.command.empty() ? "any" : options.command) + "-" + std::to_string(seed) + ".txt");
    std::ofstream script(file);
    script << "# " << outcome.what << "\n# after";
    for (const auto& plan : options.plans) script << " " << plan;
    script << "\n";
    for (const auto& step : steps) script << step << "\n";
    std::printf("%s\n  %s\n", outcome.what.c_str(), file.c_str());
    std::fflush(stdout);
  }
  std::printf("%d runs from seed %u, %zu findings\n", runs, options.seed, known.size());
  return known.empty() ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) {
  Options options;
  if (!ReadOptions(argc, argv, options)) {
    std::fprintf(stderr, "random_runs [--minutes N] [--seed N] [--plan SCRIPT]... [COMMAND]\n");
    return 2;
  }
  if (options.plans.empty())
    options.plans = {SourceFolder() + "/examples/floor_plan.txt", SourceFolder() + "/examples/notes.txt"};
  // Has to be set before QApplication is made, which chooses its platform then.
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  // QApplication takes over the user's locale on Unix, so this comes after it. A decimal comma
  // could not be told from the one between x and y in a point.
  std::setlocale(LC_NUMERIC, "C");
  const OwnFolders folders;
  // Must come before the runs: WorkAtRandom draws until it meets a command of the module's group,
  // and would not end without one.
  acrxEntryPoint(static_cast<int>(ModuleMessage::Load), nullptr);
  PaintUnseen();
  int code = 2;
  if (DrawPlan(options.plans)) {
    if (options.again.empty())
      code = RunFor(options);
    else
      WorkAgain(ReadSteps(options.again)), code = 0;
  }
  // Comes while the folders and the application still exist; both go when main returns.
  CloseEverything();
  return code;
}
