// File dialogs: the toolkit's own by hand, the script's answer without one.
#include "platform/windows/file_dialog.h"

#include <QApplication>
#include <QFileDialog>
#include <QFileInfo>

#include "platform/windows/drawing_link.h"
#include "platform/windows/paths.h"
#include "platform/windows/toolkit/dialog_window.h"
#include "platform/windows/toolkit/input.h"

// Gets one path, from a script or from Qt's file dialog, and finishes it the same way whichever it
// came from. DoModal takes the answer into path_, adds an extension where there is none, and only
// then looks whether the file exists. A person who is turned down goes round the loop again; a
// script gets IDCANCEL. The name getters cut path_ afresh at every call, so they tell the proposed
// name before DoModal and the chosen one after it.
IMPLEMENT_DYNAMIC(CFileDialog, CDialog)

CFileDialog::CFileDialog(BOOL open, const wchar_t* extension, const wchar_t* name, DWORD flags,
                         const wchar_t* filter, CWnd* parent)
    : CDialog(0, parent), open_(open), extension_(extension), path_(name), filter_(filter) {
  m_ofn.Flags = flags;
}

// ReverseFind gives -1 where there is no separator, so adding 1 yields 0: the whole text is then
// the name and the folder is empty.
static int LastSeparator(const CString& path) {
  return std::max(path.ReverseFind(L'\\'), path.ReverseFind(L'/'));
}

CString CFileDialog::GetFileName() const {
  return path_.Mid(LastSeparator(path_) + 1);
}
CString CFileDialog::GetFileTitle() const {
  const CString name = GetFileName();
  // The dot is sought in the name alone, so that "V:\a.b\plan" has no extension.
  const int dot = name.ReverseFind(L'.');
  return dot < 0 ? name : name.Left(dot);
}
CString CFileDialog::GetFileExt() const {
  const CString name = GetFileName();
  const int dot = name.ReverseFind(L'.');
  return dot < 0 ? CString() : name.Mid(dot + 1);
}

// Pairs of a text and its patterns, in the order given.
static std::vector<std::pair<CString, CString>> Filters(const CString& all) {
  // "DXF (*.dxf)|*.dxf||" splits into the text, its pattern and two empty parts.
  std::vector<CString> parts;
  int from = 0;
  for (int bar = all.Find(L'|'); bar >= 0; bar = all.Find(L'|', from)) {
    parts.push_back(all.Mid(from, bar - from));
    from = bar + 1;
  }
  parts.push_back(all.Mid(from));
  std::vector<std::pair<CString, CString>> filters;
  // Stops at the first empty text, which is how the closing "||" ends the list; a last text
  // without patterns is dropped too.
  for (size_t i = 0; i + 1 < parts.size() && !parts[i].IsEmpty(); i += 2)
    filters.emplace_back(parts[i], parts[i + 1]);
  return filters;
}

intptr_t CFileDialog::DoModal() {
  const auto filters = Filters(filter_);
  // nFilterIndex counts from 1, and 0 or a number past the end means no filter. It is read at each
  // call, so the call below the dialog sees the user's new choice.
  const auto chosen = [&] {
    return m_ofn.nFilterIndex >= 1 && m_ofn.nFilterIndex <= static_cast<int>(filters.size())
               ? &filters[m_ofn.nFilterIndex - 1]
               : nullptr;
  };
  DrawingLink* link = GetDrawingLink();
  CString answer;
  for (;;) {
    bool scripted = link && link->TakeFileAnswer(answer);
    if (!scripted) {
      // With nobody there to answer, cancelling is the only way not to wait for ever.
      if (link ? link->IsHeadless() || link->IsAborting() : !HasScreen()) return IDCANCEL;
      QStringList names;
      for (const auto& [text, patterns] : filters) {
        QString list = ToQt(patterns);
        const QString label = ToQt(text).section('(', 0, 0).trimmed();
        // Qt reads the patterns from the brackets, parted by spaces: "DXF (*.dxf)" with
        // "*.dxf;*.dwg" becomes "DXF (*.dxf *.dwg)". A text that begins with a bracket would leave
        // no label, so it stays whole.
        names << (label.isEmpty() ? ToQt(text) : label) + " (" + list.replace(';', ' ') + ")";
      }
      // In a second round path_ is the refused answer, so without an initial folder the dialog
      // opens where the user just was.
      const CString folder =
          m_ofn.lpstrInitialDir ? CString(m_ofn.lpstrInitialDir) : path_.Left(LastSeparator(path_) + 1);
      QFileDialog dialog(MainFrame()->Native()->widget,
                         ToQt(m_ofn.lpstrTitle ? m_ofn.lpstrTitle
                              : open_          ? L"打开"
                                               : L"另存为"),
                         QString::fromStdString(HostPath(folder)));
      dialog.setOption(QFileDialog::DontUseNativeDialog);
      dialog.setOption(QFileDialog::DontConfirmOverwrite);  // asked below, about the completed name
      dialog.setAcceptMode(open_ ? QFileDialog::AcceptOpen : QFileDialog::AcceptSave);
      dialog.setFileMode(open_ ? QFileDialog::ExistingFile : QFileDialog::AnyFile);
      if (!names.isEmpty()) dialog.setNameFilters(names);
      // names runs parallel to filters, so the distance of the pointer from the first filter is
      // the index in both.
      if (const auto* preset = chosen()) dialog.selectNameFilter(names[preset - filters.data()]);
      dialog.selectFile(ToQt(GetFileName()));
      ModalScope scope;
      scope.Begin(nullptr);
      if (dialog.exec() != QDialog::Accepted) return IDCANCEL;
      answer = SystemPath(dialog.selectedFiles().value(0).toStdString());
      // indexOf gives -1 for an unknown filter, which becomes 0, no filter.
      m_ofn.nFilterIndex = static_cast<int>(names.indexOf(dialog.selectedNameFilter())) + 1;
    }
    path_ = FullPath(answer);
    if (GetFileExt().IsEmpty()) {
      // The kind follows from the name, so the chosen filter decides, not the default extension.
      const auto* filter = chosen();
      const CString pattern = filter ? filter->second.SpanExcluding(L";") : CString();
      CString extension = pattern.Find(L"*.") == 0 ? pattern.Mid(2) : CString();
      // From "*.dxf;*.dwg" comes "dxf"; "*.*" would leave "*", which is no extension, so the
      // default one steps in.
      if (extension.IsEmpty() || extension.FindOneOf(L"*?") >= 0) extension = extension_;
      if (!extension.IsEmpty()) path_ += L"." + extension;
    }
    // Looked up only now, since the extension may have made it another file.
    const bool exists = QFileInfo::exists(QString::fromStdString(HostPath(path_)));
    if (open_ && (m_ofn.Flags & OFN_FILEMUSTEXIST) && !exists) {
      MessageBox(path_ + L"\n找不到该文件。", L"打开", MB_ICONEXCLAMATION);
      // Going round would ask the script for a further answer, or open a dialog in its place.
      if (scripted) return IDCANCEL;
      continue;
    }
    if (!open_ && (m_ofn.Flags & OFN_OVERWRITEPROMPT) && exists &&
        MessageBox(path_ + L" 已存在。\n要替换它吗?", L"另存为", MB_YESNO | MB_ICONEXCLAMATION) != IDYES) {
      if (scripted) return IDCANCEL;
      continue;
    }
    return IDOK;
  }
}
