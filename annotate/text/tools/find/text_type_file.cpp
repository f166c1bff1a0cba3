// A child of the root is a kind: its name, whether it is ticked, and the entity types as a selection filter
// has them.
#include "annotate/text/tools/find/text_type_file.h"

#include "platform/package/xml_document.h"

// Shows the kinds in a list of two columns and writes changed ticks back to the same file. Row and
// child are matched by position, so Load has to fill the list before Save, and the rows must keep
// their order.
static constexpr const wchar_t *kName = L"name", *kTicked = L"selected";

bool CTextTypeFileReader::Load() {
  if (!list_) return false;
  list_->InsertColumn(0, L"", LVCFMT_CENTER, 150);
  list_->InsertColumn(1, L"", LVCFMT_CENTER, 170);
  const auto file = XmlDocument::Read(path_);
  if (!file) return false;
  for (const XmlNode& kind : file->Root().Children()) {
    const CString ticked = kind.Attribute(kTicked);
    const int row = list_->InsertItem(list_->GetItemCount(), kind.Attribute(kName));
    list_->SetItemText(row, 1, kind.Text().Trim());
    list_->SetCheck(row, !ticked.IsEmpty() && ticked != L"0");
  }
  return true;
}

bool CTextTypeFileReader::Save() const {
  const auto file = list_ ? XmlDocument::Read(path_) : nullptr;
  if (!file) return false;
  return file->Root().Change([&] {
    int row = 0;
    for (XmlNode kind : file->Root().Children()) {
      // The name is compared as well, so a file changed in the meantime does not get the tick of
      // another kind.
      if (!kind.Attribute(kTicked).IsEmpty() && kind.Attribute(kName) == list_->GetItemText(row, 0)) {
        const bool wasTicked = kind.Attribute(kTicked) != L"0", isTicked = list_->GetCheck(row);
        // Unchanged ticks keep their spelling: a stored 1 counts as ticked and stays 1.
        if (wasTicked != isTicked) kind.SetAttribute(kTicked, isTicked ? L"-1" : L"0");
      }
      // Skipped children count too, since Load gave each of them a row.
      row++;
    }
  });
}
