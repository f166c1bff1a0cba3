// The program from outside: what it does with its arguments, and how it says that something went wrong.
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

#include "testing/source_folder.h"

namespace {
// Starts the built program as a process of its own and judges it by its exit code, by what it
// printed and by the files it left. A test writes its scripts and drawings into a temporary
// folder, calls Run with names relative to that folder, and reads the results back. The code is -1
// when the program did not end normally, which no test expects, so a crash cannot pass for a
// refusal.
struct Outcome {
  int code;
  QString said;
};

class VekTest : public testing::Test {
 protected:
  // Both output channels are merged into one text, so a test need not know on which of them a
  // message came.
  Outcome Run(const QStringList& arguments) {
    QProcess vek;
    vek.setWorkingDirectory(folder.path());
    vek.setProcessChannelMode(QProcess::MergedChannels);
    vek.start(QCoreApplication::applicationDirPath() + "/vek", arguments);
    // This is false as well when the program could not be started. One that hangs is killed after
    // a minute and counts as -1.
    const bool ended = vek.waitForFinished(60000);
    if (!ended) vek.kill();
    return {ended && vek.exitStatus() == QProcess::NormalExit ? vek.exitCode() : -1,
            QString::fromUtf8(vek.readAll())};
  }
  // Replaces a file of the same name, which lets a test run the same script name with new content.
  QString Write(const QString& name, const QByteArray& content) {
    QFile file(folder.filePath(name));
    file.open(QIODevice::WriteOnly);
    file.write(content);
    return name;
  }
  // A file that cannot be opened reads as empty, so a missing output fails the expectations that
  // look for some content.
  QByteArray Read(const QString& name) {
    QFile file(folder.filePath(name));
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
  }
  // GoogleTest makes a new fixture for each test, so no test sees the files of another.
  QTemporaryDir folder;
};

TEST_F(VekTest, DrawsSavesAndShows) {
  Write("draw.txt",
        "# a wall\nrun LINE 0,0 5000,0 .\nrun BLOCK wall 0,0 ALL .\nrun INSERT wall 0,0 1 0\n"
        "run TDimMP 0,0 5000,0 5000,1000 .\n");
  const auto first = Run({"--headless", "--script", "draw.txt", "--save", "plan.dxf", "--plot", "plan.png",
                          "--export", "others.dxf", "--plain", "plain.dxf", "--transcript", "said.txt"});
  EXPECT_EQ(first.code, 0) << first.said.toStdString();
  EXPECT_TRUE(Read("plan.png").startsWith("\x89PNG"));
  EXPECT_TRUE(Read("plan.dxf").contains("VEK_DIMENSION2"));
  for (const char* const name : {"others.dxf", "plain.dxf"}) {
    EXPECT_FALSE(Read(name).contains("VEK_DIMENSION2")) << name;
    // Only others.dxf begins with an o: the export keeps block references, while the plain file
    // must have none left.
    EXPECT_EQ(Read(name).contains("\nINSERT\n"), name[0] == 'o');
  }
  // This prompt is not ASCII, so finding it also shows that the transcript is written in UTF-8.
  EXPECT_TRUE(Read("said.txt").contains("下一点"));

  // Opened and saved again it is the same.
  const auto second = Run({"plan.dxf", "--headless", "--save", "again.dxf"});
  EXPECT_EQ(second.code, 0) << second.said.toStdString();
  // Compared byte by byte, so anything that changes from one save to the next, such as an order or
  // a number, fails here.
  EXPECT_EQ(Read("again.dxf"), Read("plan.dxf"));
}

// A whole plan: commands of all kinds work on what others have drawn.
TEST_F(VekTest, DrawsASchool) {
  const QString script = QString::fromStdString(SourceFolder() + "/examples/school.txt");
  const auto outcome = Run({"--headless", "--script", script});
  EXPECT_EQ(outcome.code, 0);
  EXPECT_FALSE(outcome.said.contains("vek:")) << outcome.said.toStdString();
}

TEST_F(VekTest, SaysWhatWentWrong) {
  // Group 10 of a LINE needs a number, and abc is none, so the reading fails in the middle of an
  // entity.
  Write("broken.dxf", "  0\nSECTION\n  2\nENTITIES\n  0\nLINE\n 10\nabc");
  Write("ends.txt", "run CIRCLE 0,0");
  Write("unknown.txt", "\n\nrun NOSUCHCOMMAND");
  Write("refused.txt", "run CIRCLE 0,0\ntext wide");
  Write("saves.txt", "run SAVEAS b.dxf");
  Write("real.dwg", "AC1032 and more");
  Write("dialog.txt", "run TLeader\ndlg 1 list");
  Write("box.txt", "run TDbf2Sheet\nfile rooms.dbf");
  Write("scale.txt", "set PRINTSCALE 1:50");
  Write("utf8.txt", "\xef\xbb\xbfrun TEXT 0,0 300 0 墙\nrun NOSUCHCOMMAND");
  // Not valid UTF-8: after 0xCC a byte from 0x80 to 0xBF would have to follow, and 0xE5 is above
  // that.
  Write("gbk.txt", "run TEXT 0,0 300 0 \xc7\xbd\xcc\xe5");
  // The code is 2 where the arguments themselves are refused, and 1 where they were accepted but
  // the work failed. All cases run in one folder, one after the other, so what one writes is there
  // for the next.
  const struct {
    QStringList arguments;
    int code;
    const char* said;
  } cases[] = {
      {{"--headless", "--script", "ends.txt"}, 1, "ends.txt:1: out of input at 半径:"},
      {{"--headless", "--script", "unknown.txt"}, 1, "unknown.txt:3: there is no command NOSUCHCOMMAND"},
      {{"--headless", "--script", "refused.txt"},
       1,
       "refused.txt:2: refused: 请输入点或关键字。 (waiting: 半径:)"},
      {{"--headless", "--script", "missing.txt"}, 1, "missing.txt"},
      {{"--headless", "missing.dxf"}, 1, "missing.dxf"},
      {{"--headless", "broken.dxf", "--save", "broken.dxf"}, 1, "broken.dxf"},
      {{"--headless", "--plot", "plan.bmp"}, 1, "plan.bmp"},
      {{"--headless", "--save", "no/such/folder/plan.dxf"}, 1, "folder"},
      {{"--colour"}, 2, "--colour"},
      {{"--headless", "broken.dxf", "--export", "./broken.dxf"}, 2, "would destroy"},
      {{"--headless", "--save", "a.dxf", "--export", "a.dxf"}, 2, "would destroy"},
      {{"--headless", "broken.dxf", "--transcript", "broken.dxf"}, 2, "would destroy"},
      {{"--headless", "--script", "saves.txt", "--export", "b.dxf"}, 1, "b.dxf: 该图形已打开"},
      {{"--headless", "--save", "plan.dwg"}, 2, "只支持DXF"},
      {{"--headless", "real.dwg"}, 1, "只支持DXF"},
      {{"--headless", "--script", "dialog.txt"}, 1, "dialog 1 is not open; open: 1022 引出标注"},
      {{"--headless", "--script", "box.txt"}, 0, "box.txt:2: a message box took its default answer: "},
      {{"--script", "box.txt"}, 0, "there is no screen; --plot FILE"},
      {{"--headless", "--script", "scale.txt"}, 1, "PRINTSCALE takes a number"},
      {{"--headless", "--script", "utf8.txt"}, 1, "utf8.txt:2: there is no command NOSUCHCOMMAND"},
      {{"--headless", "--script", "gbk.txt", "--save", "gbk.dxf"}, 1, "gbk.txt: this script is not in UTF-8"},
  };
  for (const auto& [arguments, code, said] : cases) {
    const auto outcome = Run(arguments);
    EXPECT_EQ(outcome.code, code) << arguments.join(' ').toStdString();
    EXPECT_TRUE(outcome.said.contains(said)) << outcome.said.toStdString();
  }
  // Three cases above name this file as an output; none of them may have touched it.
  EXPECT_TRUE(Read("broken.dxf").endsWith("abc"));  // as it was
  // The script gives a bare name, but the message must show the full path in the working folder.
  EXPECT_TRUE(Run({"--headless", "--script", "box.txt"}).said.contains(folder.filePath("rooms.dbf")));
}

TEST_F(VekTest, ExplainsItself) {
  const auto help = Run({"--help"});
  EXPECT_EQ(help.code, 0);
  // The last three parts do not stand in kUsage, so the help has to print more than that text.
  for (const char* part : {"--script FILE", "--plot FILE", "run NAME", "dlg ID", "refused TEXT"})
    EXPECT_TRUE(help.said.contains(part)) << part;
}

TEST_F(VekTest, ModuleComesAndGoes) {
  Write("module.txt", "run MODULE U .\nrun TDimMP\n");
  // Each Run is a new process, so the module unloaded here is present again at the start of the
  // next one.
  const auto without = Run({"--headless", "--script", "module.txt"});
  EXPECT_EQ(without.code, 1);
  EXPECT_TRUE(without.said.contains("there is no command TDimMP")) << without.said.toStdString();
  Write("module.txt", "run MODULE U .\nrun MODULE L .\nrun TDimMP 0,0 5000,0 5000,1000 .\n");
  const auto again = Run({"--headless", "--script", "module.txt"});
  EXPECT_EQ(again.code, 0) << again.said.toStdString();
}
}  // namespace
