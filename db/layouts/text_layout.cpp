/*
 * Gives import and export layouts their common text conversion, their effective delimiter and
 * quote, and the shared part of their comparison. The derived class supplies the items through
 * GetTextForm, and the base runs them in either direction.
 */
#include "db/layouts/text_layout.h"

#include "persist/text_form.h"

// GetTextForm is not const because the same form is used for reading; ToText is only meant to look
// at the members.
CString CTextLayout::GetText() const { return const_cast<CTextLayout *>(this)->GetTextForm().ToText(); }

BOOL CTextLayout::SetText(const CString &text) {
    // Older texts have fewer items, so the reset must come first: otherwise the missing ones would
    // keep the values of the previous text.
    Reset();
    return GetTextForm().FromText(text);
}

BOOL CTextLayout::LoadFromList(const CNamedStringMap &texts, const CString &name) {
    const CString *text = texts.Find(name);
    return text && SetText(*text);
}

char CTextLayout::GetDelimiter() const {
    // An empty other delimiter yields its terminating zero, which means none.
    return m_delimiterKind == Tab ? '\t' : m_delimiterKind == OtherDelimiter ? *m_otherDelimiter.GetString() : ',';
}

char CTextLayout::GetQuote() const {
    switch (m_quotationKind) {
    case NoQuotes:
        return 0;
    case SingleQuotes:
        return '\'';
    case OtherQuotes:
        return *m_otherQuotation.GetString();
    }
    return '"';
}

bool CTextLayout::HasSameColumns(const CTextLayout &other) const {
    // The item id keeps an import layout from equalling an export layout. The other delimiter and
    // quotation are compared even when their kinds do not use them.
    return m_itemId == other.m_itemId && m_fields == other.m_fields && m_delimiterKind == other.m_delimiterKind &&
           m_quotationKind == other.m_quotationKind && m_otherDelimiter == other.m_otherDelimiter &&
           m_otherQuotation == other.m_otherQuotation;
}
