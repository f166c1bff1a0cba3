// File dialogs: the toolkit's own by hand, the script's answer without one.
#include "platform/windows/dialogs/file_dialog.h"

#include <QApplication>
#include <QFileDialog>
#include <QFileInfo>
#include <QFileSystemModel>
#include <QLineEdit>
#include <cwctype>

#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/toolkit/dialog_window.h"
#include "platform/windows/toolkit/input.h"
#include "platform/windows/window/drawing_link.h"

IMPLEMENT_DYNAMIC(CFileDialog, CDialog)

CFileDialog::CFileDialog(BOOL open, const wchar_t* extension, const wchar_t* name, DWORD flags,
                         const wchar_t* filter, CWnd* parent)
    : CDialog(0, parent), open_(open), extension_(extension), path_(name), filters_(SplitFilters(filter)) {
  m_ofn.Flags = flags;
}

static int LastSeparator(const CString& path) {
  return std::max(path.ReverseFind(L'\\'), path.ReverseFind(L'/'));
}

CString CFileDialog::GetFileName() const {
  return path_.Mid(LastSeparator(path_) + 1);
}
CString CFileDialog::GetFileExt() const {
  const CString name = GetFileName();
  const int dot = name.ReverseFind(L'.');
  return dot < 0 ? CString() : name.Mid(dot + 1);
}

std::vector<CFileDialog::Filter> CFileDialog::SplitFilters(const CString& all) {
  std::vector<CString> parts;
  int from = 0;
  for (int bar = all.Find(L'|'); bar >= 0; bar = all.Find(L'|', from)) {
    parts.push_back(all.Mid(from, bar - from));
    from = bar + 1;
  }
  parts.push_back(all.Mid(from));
  std::vector<Filter> filters;
  for (size_t i = 0; i + 1 < parts.size() && !parts[i].IsEmpty(); i += 2)
    filters.push_back({parts[i], parts[i + 1]});
  return filters;
}

const CFileDialog::Filter* CFileDialog::ChosenFilter() const {
  const int index = m_ofn.nFilterIndex - 1;
  return index >= 0 && index < static_cast<int>(filters_.size()) ? &filters_[index] : nullptr;
}

bool CFileDialog::AskUser(CString& answer) {
  const DrawingLink* link = GetDrawingLink();
  if (link ? link->IsHeadless() || link->IsAborting() : !HasScreen()) return false;
  QStringList names;
  for (const auto& [text, patterns] : filters_) {
    const QString label = ToQt(text).section('(', 0, 0).trimmed();
    names << (label.isEmpty() ? ToQt(text) : label) + " (" + ToQt(patterns).replace(';', ' ') + ")";
  }
  const wchar_t* title = m_ofn.lpstrTitle ? m_ofn.lpstrTitle : open_ ? L"打开" : L"另存为";
  const CString folder =
      m_ofn.lpstrInitialDir ? CString(m_ofn.lpstrInitialDir) : path_.Left(LastSeparator(path_) + 1);
  QFileDialog dialog(MainFrame()->Native()->widget, ToQt(title), QString::fromStdString(HostPath(folder)));
  dialog.setOption(QFileDialog::DontUseNativeDialog);
  dialog.setOption(QFileDialog::DontConfirmOverwrite);  // IsAccepted asks, about the completed name
  dialog.setAcceptMode(open_ ? QFileDialog::AcceptOpen : QFileDialog::AcceptSave);
  // The toolkit finds no file whose ending wasn't typed: IsAccepted looks for those that must be there.
  const bool several = open_ && (m_ofn.Flags & OFN_ALLOWMULTISELECT);
  const bool toolkitLooks = open_ && !(m_ofn.Flags & OFN_FILEMUSTEXIST);
  dialog.setFileMode(several        ? QFileDialog::ExistingFiles
                     : toolkitLooks ? QFileDialog::ExistingFile
                                    : QFileDialog::AnyFile);
  if (!names.isEmpty()) dialog.setNameFilters(names);
  if (ChosenFilter()) dialog.selectNameFilter(names[m_ofn.nFilterIndex - 1]);
  dialog.selectFile(ToQt(GetFileName()));
  auto* const name = dialog.findChild<QLineEdit*>();
  name->setCompleter(nullptr);  // its list breaks off words that are being composed
  // The name of a folder that was typed is spent once it is open.
  if (open_)
    QObject::connect(dialog.findChild<QFileSystemModel*>(), &QFileSystemModel::rootPathChanged, name,
                     &QLineEdit::clear);
  ModalScope scope;
  scope.Begin(nullptr);
  if (dialog.exec() != QDialog::Accepted) return false;
  answer.Empty();
  for (const QString& file : dialog.selectedFiles())
    answer += (answer.IsEmpty() ? L"" : L"|") + SystemPath(file.toStdString());
  m_ofn.nFilterIndex = static_cast<int>(names.indexOf(dialog.selectedNameFilter())) + 1;
  return true;
}

std::vector<CString> CFileDialog::GetPathNames() const {
  std::vector<CString> all{path_};
  all.insert(all.end(), others_.begin(), others_.end());
  return all;
}

bool CFileDialog::Exists() const {
  return QFileInfo::exists(QString::fromStdString(HostPath(path_)));
}

// The kind follows from the name, so the chosen filter decides, not the default extension.
void CFileDialog::CompleteName() {
  if (open_ && Exists()) return;
  const Filter* filter = ChosenFilter();
  const CString pattern = filter ? filter->patterns.SpanExcluding(L";") : CString();
  CString extension = pattern.Find(L"*.") == 0 ? pattern.Mid(2) : CString();
  if (extension.IsEmpty() || extension.FindOneOf(L"*?") >= 0) extension = extension_;
  if (extension.IsEmpty()) return;
  // Points stand in names, too: "1.总平面图" has no extension, and "1.plan" means the file that lies there.
  const CString completed = path_ + L"." + extension;
  const CString typed = GetFileExt();
  const bool isExtension = typed[0] < 0x80 && std::iswalpha(typed[0]);
  if (!isExtension || (typed.CompareNoCase(extension) != 0 && PathFileExistsW(completed))) path_ = completed;
}

bool CFileDialog::IsAccepted(bool scripted) {
  const bool exists = Exists();
  if (open_ && (m_ofn.Flags & OFN_FILEMUSTEXIST))
    for (const CString& path : GetPathNames())
      if (!PathFileExistsW(path)) {
        MessageBox(ShownPath(path) + L"\n找不到该文件。", L"打开", MB_ICONEXCLAMATION);
        return false;
      }
  const UINT look = MB_YESNO | MB_ICONEXCLAMATION | (scripted ? 0 : MB_DEFBUTTON2);
  return open_ || !(m_ofn.Flags & OFN_OVERWRITEPROMPT) || !exists ||
         MessageBox(ShownPath(path_) + L" 已存在。\n要替换它吗?", L"另存为", look) == IDYES;
}

intptr_t CFileDialog::DoModal() {
  for (;;) {
    CString answer;
    DrawingLink* link = GetDrawingLink();
    const bool scripted = link && link->TakeFileAnswer(answer);
    if (!scripted && !AskUser(answer)) return IDCANCEL;
    others_.clear();
    if (m_ofn.Flags & OFN_ALLOWMULTISELECT)
      for (int bar; (bar = answer.ReverseFind(L'|')) > 0; answer = answer.Left(bar))
        others_.insert(others_.begin(), FullPath(answer.Mid(bar + 1)));
    path_ = FullPath(answer);
    CompleteName();
    if (IsAccepted(scripted)) return IDOK;
    if (scripted) return IDCANCEL;
  }
}
