// The dialog of text extraction: from what, in which order, and where to.
#pragma once

#include "platform/package/modeless_dialog.h"

// What is read, and whether blocks are looked into.
enum ExtractedKind {
  kTexts,
  kArrows,
  kLeaders,
  kDefinitions,
  kPointers,
  kSectionIndexes,
  kBuildUps,
  kDrawingIndexes,
  kDrawingNames,
  kInsideBlocks,
  kExtractedKinds
};
enum ExtractedOrder { kByX, kByY, kAsPicked };
enum ExtractedForm { kAsParagraph, kAsTextFile, kAsDocument };

class CPickTextDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CPickTextDlg)
 public:
  explicit CPickTextDlg(CWnd* parent = nullptr) : CModelessDialog(52051, parent) {}
  bool Takes(ExtractedKind kind) const { return kinds_[kind] != 0; }
  int GetOrder() const { return order_; }
  int GetForm() const { return form_; }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnKind(UINT id);
  void OnAll();
  DECLARE_MESSAGE_MAP()

 private:
  int kinds_[kExtractedKinds] = {1};
  int all_ = 0, order_ = kByY, form_ = kAsParagraph;
};
