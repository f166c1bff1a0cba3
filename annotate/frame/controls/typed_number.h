// What counts as a number where somebody types one, and fields of dialogs for them.
#pragma once

#include <optional>

#include "platform/windows/dialogs/dialog.h"

enum class NumberKind {
  kWhole,     // 0 or 12
  kCount,     // a whole one above 0
  kUnsigned,  // 0.5, .5 or 12
  kPositive,  // such a one from 0.001 on
  kSigned,    // also below 0
  // The same, but beginning with a digit: not .5
  kPlainUnsigned,
  kPlainPositive,  // nor 05
  kPlainSigned
};
std::optional<double> ReadNumber(const CString& text, NumberKind kind);
bool MayBecomeNumber(const CString& text, NumberKind kind);  // by further keys: "", "-", "0."

// For a text that is refused while it is typed: the field shows the old one, and the next key replaces it.
void PutBack(CWnd& dialog, int id, const CString& text);

// A field for a number, which goes back to the last good one.
class TypedNumber {
 public:
  // number: the last good one. refusal: what the user is told, if it is not the usual for that kind.
  TypedNumber(CWnd& dialog, int id, CString& number, NumberKind kind, const wchar_t* refusal = nullptr);

  // At each key. What may become a number waits for the next one; an emptied field counts as what it held
  // when the user came, and shows that when he leaves. false: the text was refused.
  bool Typed();
  // When the user leaves, or is done. decimals: with which the number is kept; else as typed. false: the text
  // was refused.
  bool Left(int decimals = -1);

 private:
  CString Text() const;
  bool Refuse();

  CWnd& dialog_;
  const int id_;
  CString& number_;
  const NumberKind kind_;
  const wchar_t* const refusal_;
  CString before_, typed_;  // when the user came; what he has typed since
};

// In an exchange: a field without a complaint.
void ExchangeNumberText(CDataExchange* exchange, int id, CString& number, NumberKind kind);
