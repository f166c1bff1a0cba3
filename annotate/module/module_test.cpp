// The module comes and goes without a trace.
#include "annotate/module/module.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>

#include "annotate/module/commands.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/modules.h"
#include "testing/drawing_test.h"

// Loads and unloads the annotate module and compares what the host knows before, during and after.
// The fixture takes a snapshot of the commands, the edit callbacks and one LISP function, and the
// first test compares such snapshots around every load, document change and unload. FormerEdit
// plays the callback of an earlier owner, so that a hook that was given back can be told from one
// that was cleared. The second test runs scripts in a separate program and judges them by its exit
// status.
static int FormerEdit(AcDbObjectId) {
  return 0;
}

class ModuleLife : public DrawingTest {
 protected:
  // What the module registers: commands with their flags, the callbacks for edits, the LISP function.
  static auto Registrations() {
    std::multimap<CString, int> commands;
    for (const auto& command : CommandStack()->Commands())
      commands.emplace(command.group + L" " + command.name, command.flags);
    std::vector<AcDbEntity::EditMethod> edits;
    for (const auto& hook : EditHooks()) {
      // setEditMethod returns the callback that it replaces, so reading one means putting null
      // there for a moment. The next line puts it back; without that the snapshot itself would
      // clear the hooks.
      edits.push_back(hook.setEditMethod(nullptr));
      hook.setEditMethod(edits.back());
    }
    return std::tuple(commands, edits, HasFunction(L"C:TInsAAxis"));
  }
};

TEST_F(ModuleLife, UnloadingTakesEverythingBack) {
  const bool wasThere = CommandStack()->Find(L"TAxisline");  // for other tests
  if (wasThere) UnloadModule();
  std::vector<AcDbEntity::EditMethod> others;
  // Taken after the unload, so that others holds what stood there without the module. It goes back
  // before InitModule, in the order of EditHooks().
  for (const auto& hook : EditHooks()) others.push_back(hook.setEditMethod(FormerEdit));

  const auto before = Registrations();
  ASSERT_TRUE(acrxLoadModule(L"Vek_annotate.arx")) << ModuleError();
  const auto loaded = Registrations();
  EXPECT_EQ(std::get<0>(loaded).size(), std::get<0>(before).size() + CommandTable().size());
  for (size_t i = 0; i < EditHooks().size(); i++) EXPECT_EQ(std::get<1>(loaded)[i], EditHooks()[i].callback);
  EXPECT_TRUE(std::get<2>(loaded));

  acDocManager->New();
  EXPECT_EQ(Registrations(), loaded);
  acDocManager->Close(acDocManager->curDocument());
  EXPECT_EQ(Registrations(), loaded);
  Run(L"set CMDECHO 1\nrun TInsAAxis\nrun TAxisline");
  EXPECT_EQ(GetShortVariable(L"CMDECHO"), 1);

  acrxUnloadModule(L"Vek_annotate.arx");
  EXPECT_EQ(Registrations(), before);
  ASSERT_TRUE(acrxLoadModule(L"Vek_annotate.arx"));
  EXPECT_EQ(Registrations(), loaded);
  acrxUnloadModule(L"Vek_annotate.arx");

  for (size_t i = 0; i < others.size(); i++) EditHooks()[i].setEditMethod(others[i]);
  if (wasThere) InitModule();
}

// Here the library really leaves the process.
TEST(ModuleInProgram, CanBeLoadedAgain) {
  const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "vek";
  const auto works = [&](const std::string& steps) {
    const std::string script = std::filesystem::temp_directory_path() / "steps";
    std::ofstream(script) << steps;
    return std::system(("'" + program + "' --headless --script " + script).c_str()) == 0;
  };
  const std::string dimension = "run TDimMP 0,0 1000,0 0,500 2000,0 .\nrun TInsAAxis\n";
  const std::string unload = "run MODULE U .\n", load = "run MODULE L .\n";
  // A command of the unloaded module has to fail the script. This also shows that the exit status
  // reports errors, on which the next check relies.
  EXPECT_FALSE(works(unload + "run TInsAAxis"));
  EXPECT_TRUE(works(dimension + unload + load + "run NEW\n" + dimension + "run CLOSE Y\n" + dimension +
                    unload + load + dimension));
}
