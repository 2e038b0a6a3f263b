/*
 * Stores an export column as list text, and derives from it the template that is evaluated and the
 * labels that are shown. A column with a code gets its template and default label from that code;
 * one without uses the user's own template. Labels are looked up through links as well, one
 * register at a time.
 */
#include "db/layouts/output_field.h"

#include "db/register.h"
#include "persist/text_form.h"

namespace {

CTextForm GetTextForm(CAdornedOutputField &column) {
    return {{{"a", 2}, {"b", 4}},
            {CTextItem::Text(column.m_fieldName), CTextItem::List(column.m_options),
             CTextItem::Text(column.m_customLabel), CTextItem::Text(column.m_customText)}};
}

// Empty when the kind does not know the code. Templates understand more codes than the kind offers.
CString FindLabel(CRegister &reg, const CString &code) {
    // The sources are tried in turn: a field, then a further code of the schema, then the title,
    // and only then a link into another register.
    if (const int fieldId = reg.FindFieldByCode(code))
        return reg.GetFieldLabel(fieldId);
    if (const CString *label = reg.Schema().m_codes.Find(code))
        return *label;
    if ("<" + code + ">" == reg.Schema().GetTitleTemplate())
        return reg.Schema().m_titleCaption;

    CRegister *linked = &reg;
    int recordNo = kNoRecord;
    CString rest = code;
    if (!reg.Schema().SplitLinkPrefix(linked, recordNo, rest) || rest.IsEmpty())
        return {};
    // What the split took off the front is the link: if 4 of 10 characters remain, the first 6 are
    // labelled in this register and the last 4 in the linked one. Both halves may contain links
    // again, hence the recursion. If either has no label, the whole code has none.
    const CString link = FindLabel(reg, code.Left(code.GetLength() - rest.GetLength())),
                  label = FindLabel(*linked, rest);
    return link.IsEmpty() || label.IsEmpty() ? CString() : link + ", " + label;
}

} // namespace

CString CAdornedOutputField::GetText() const {
    // The form refers to members it could also write to, so a const object hands it a copy.
    CAdornedOutputField copy = *this;
    return GetTextForm(copy).ToText();
}

BOOL CAdornedOutputField::SetText(const CString &text) {
    *this = {};
    return GetTextForm(*this).FromText(text);
}

CString CAdornedOutputField::GetReferenceText() const {
    CString text = m_fieldName;
    for (const CString &option : m_options)
        text += "," + option;
    return text;
}

// The code and its options go between angle brackets, as in "<DateOfBirth,a,b>"; a custom template
// is used as it stands.
CString CAdornedOutputField::GetOutputString() const {
    return IsCustom() ? m_customText : "<" + GetReferenceText() + ">";
}

bool CAdornedOutputField::CanBeResolved(CRegister &reg) const {
    CRegister *owner = &reg;
    int recordNo = kNoRecord;
    CString code = m_fieldName;
    // Each round strips one link and moves owner to the register it leads to, until a plain code
    // is left.
    while (owner->Schema().SplitLinkPrefix(owner, recordNo, code)) {
    }
    // No record is needed to ask: the code counts as unknown when the answer is just "!" followed
    // by that code.
    return owner->EvaluateFieldReference(kNoRecord, "@" + code) != "!" + code;
}

CString CAdornedOutputField::GetDefaultLabel(CRegister &reg) const {
    const CString label = IsCustom() ? CString() : FindLabel(reg, m_fieldName);
    return label.IsEmpty() ? "Custom" : label;
}

CString CAdornedOutputField::GetDescription(CRegister &reg) const {
    return m_customLabel.IsEmpty() ? GetDefaultLabel(reg) : GetDefaultLabel(reg) + " ('" + m_customLabel + "')";
}
