// One field of a record: from its stored bytes to a value and back.
#pragma once

#include "annotate/dbf/table_format.h"
#include "platform/windows/variant.h"

// Memo fields give the block number (VT_UI4) or, in SIx tables, the place of the memo (VT_DECIMAL). A blank
// or wrong date gives the empty value. Returns the length of the field.
int DecodeField(const BYTE* record, const DbfField& field, VARIANT& value);

// The empty value gives blanks, zeros or "F", whatever the type has for it. Throws COleException when the
// value cannot become what the field holds, or a number has more digits than fit before its decimal point;
// the field then stays as it was. Fields of pictures and unknown types are never written.
void EncodeField(BYTE* record, const DbfField& field, const VARIANT& value);
