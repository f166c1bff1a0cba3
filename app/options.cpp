// Reads the program's arguments.
#include "app/options.h"

#include <map>

#include "platform/host/editor/documents.h"
#include "platform/windows/files/paths.h"

// Holds the help text and turns the argument list into an Options. ReadOptions first sorts each
// argument into its field, then completes the names of the drawings to be written, and last
// compares paths, so the comparison sees the completed names. The first fault ends the reading,
// and its text is the return value. An option that is added or renamed must be changed both in the
// text here and in ReadOptions, as nothing ties the two together.
const char* const kUsage = R"(vek [drawing.dxf] [options]

Opens a drawing, or a new one, and works the scripts in it. Without --headless the drawing is shown in a window, and
--save, --export, --plain and --plot write when that is closed.

  --script FILE        work the steps of a script; may stand several times
  --save FILE.dxf      write the drawing with every entity as it is
  --export FILE.dxf    write the drawing for other CAD programs: annotations, walls, doors and attached drawings
                       become lines, arcs, solids and texts there; all else stays as it is
  --plain FILE.dxf     write everything as lines, arcs, solids and texts, for programs that know nothing else
  --plot FILE          write a picture: .png (2500 pixels wide), .svg or .pdf, by the ending of the name. It shows the
                       current layout, or model space at its print scale on the smallest A sheet that holds it
  --transcript FILE    write all that was printed on the command line
  --headless           no window; so it is too where there is no screen
  --help               this text

The exit code is 0 when all scripts ran to their end and all files were written. After a script that fails nothing
is saved, exported or plotted.

Dialogs remember their choices from run to run: in ~/.config/vek, and in the folder that the environment variable
VEK_DATA names (a copy of data/), without it in the one beside the program. Typed texts lie in ~/.local/state/vek.

)";

// Compares full paths, not spellings, so broken.dxf and ./broken.dxf count as one file. An empty
// name stands for an option that was not given and equals nothing, not even another empty one.
static bool AreSameFile(const std::string& one, const std::string& other) {
  const auto path = [](const std::string& name) { return FullPath(PathFromStart(FromUtf8(name))); };
  return !one.empty() && !other.empty() && IsSameFile(path(one), path(other));
}

// After a fault the options keep what was set up to then, so they are of use only when the
// returned text is empty. --help does not stop the loop: a fault that stands after it is still
// returned.
std::string ReadOptions(const std::vector<std::string>& arguments, Options& options) {
  // The values point into the caller's options, so one lookup tells both that an option takes a
  // file and where its name goes. --script is missing here because it may stand several times and
  // fills a list.
  const std::map<std::string, std::string*> files = {{"--save", &options.save},
                                                     {"--export", &options.exported},
                                                     {"--plain", &options.plain},
                                                     {"--plot", &options.plot},
                                                     {"--transcript", &options.transcript}};
  for (size_t i = 0; i < arguments.size(); i++) {
    const auto& argument = arguments[i];
    // Because empty arguments end here, an empty field further down can only mean "not given yet".
    if (argument.empty()) return "a file name is empty";
    const auto file = files.find(argument);
    if (argument == "--help" || argument == "-h") {
      options.help = true;
    } else if (argument == "--headless") {
      options.headless = true;
    } else if (argument == "--script" || file != files.end()) {
      // Both tests come before the index moves, so the name taken by ++i exists and is not empty.
      if (i + 1 == arguments.size() || arguments[i + 1].empty())
        return argument + " needs the name of a file";
      const auto& name = arguments[++i];
      if (file == files.end())
        options.scripts.push_back(name);
      else if (!file->second->empty())
        return argument + " stands twice";
      else
        *file->second = name;
    } else if (argument.starts_with("-")) {
      // A drawing whose name begins with a dash ends up here too; written as ./-name.dxf it is
      // taken as a drawing.
      return "there is no option " + argument;
    } else if (!options.drawing.empty()) {
      return "only one drawing can be given: " + options.drawing + " and " + argument;
    } else {
      options.drawing = argument;
    }
  }
  for (std::string* const written : {&options.save, &options.exported, &options.plain}) {
    if (written->empty()) continue;
    // The completed name goes back into the options, since it is the one that the checks below
    // must compare.
    CString name = FromUtf8(*written);
    if (!CompleteDrawingName(name)) return *written + ": 只支持DXF";
    *written = ToUtf8(name.Std());
  }
  // --save is not in this list: saving over the drawing that was opened is allowed. The others
  // would put something lesser in its place, so "--save a.dxf --export a.dxf" is refused.
  for (const auto* const written : {&options.exported, &options.plain, &options.transcript})
    if (AreSameFile(*written, options.drawing) || AreSameFile(*written, options.save))
      return *written + " is the drawing itself, which this would destroy";
  return "";
}
