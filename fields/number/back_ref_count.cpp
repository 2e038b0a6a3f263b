/*
 * Writes the count as digits, or as empty text for zero.
 */
#include "fields/number/back_ref_count.h"

#include "core/texts/numbers.h"

void CBackRefCountFieldValue::FormatText(CString &out, CFieldRegister &) const {
    out = HasValue() && m_count > 0 ? FormatIntText(m_count) : CString();
}
