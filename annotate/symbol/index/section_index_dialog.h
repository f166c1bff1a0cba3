// The dialogs of section indexes: the part of the index dialog that cuts need, with a text look of their own.
#pragma once

#include "annotate/frame/textdlg/float_bar_dialog.h"
#include "annotate/symbol/index/index_dialog.h"

class CSectIndexDimDlg : public IndexDialog<CBaseTextDlg> {
 public:
  explicit CSectIndexDimDlg(CWnd* parent)
      : IndexDialog(kPlacing, kSections, 1023, parent, g_sectionIndex, {L"sectindex.his", L"sectindex1.his"},
                    {g_sectionIndex.noteHeight, g_sectionIndex.noteStyle}) {}

 protected:
  BOOL OnInitDialog() override;
};

class CSectIndexDimNewDlg : public FloatBarDialog<IndexDialog<CBaseTextDlgNew>> {
 public:
  explicit CSectIndexDimNewDlg(CWnd* parent)
      : FloatBarDialog(30, 38, kPlacing, kSections, 0, parent, g_sectionIndexNew,
                       TextHistoryFiles{L"sectindexnew.his", L"sectindex1new.his"},
                       TextDefaults{g_sectionIndexNew.noteHeight, g_sectionIndexNew.noteStyle}) {}
};
