/*
 * Ties one column of an import to the field that it fills, in the register itself or in a record
 * that the register links to. A column read from text is checked against the allowed fields before
 * a CImportField is built from it. The type object made in the constructor supplies the default
 * format and later describes the current one, both times with the register that owns the value.
 * The functions at the end build the lists of permitted targets and refuse a list in which two
 * columns fill the same field.
 */
#include "exchange/import/fields/import_field.h"

#include "core/texts/texts.h"
#include "db/register.h"

#include <set>

CImportField::CImportField(CRegister &reg, int fieldId, int linkedFieldId)
    : CImportColumn{fieldId, linkedFieldId}, m_register(&reg) {
    if (IsIgnored())
        m_type = std::make_shared<CIgnoreFieldValue>();
    else
        m_type = GetValueRegister().Schema().CreateFieldValue(linkedFieldId ? linkedFieldId : fieldId);
    // This sets m_format, so a caller with a format of its own must put it in afterwards, as
    // CreateFromText does.
    m_type->GetDefaultImportFormat(m_format, GetValueRegister());
}

std::optional<CImportField> CImportField::CreateFromText(const CString &text, CRegister &reg,
                                                         const CFieldIdArray &allowed) {
    CImportColumn column;
    if (!column.FromText(text))
        return {};
    const auto isAmong = [](const CFieldIdArray &ids, int id) { return std::ranges::count(ids, id) > 0; };
    if (column.m_fieldId != field::Ignored && !isAmong(allowed, column.m_fieldId))
        return {};
    const CRegister *linked = reg.LinkedRegister(column.m_fieldId);
    // A link must name a target in its linked register, and a field that is no link must carry 0.
    // GetValueRegister relies on this when it dereferences the linked register without a test.
    if (linked ? !isAmong(BuildLinkedTargetFields(*linked), column.m_linkedFieldId) : column.m_linkedFieldId != 0)
        return {};
    CImportField field(reg, column.m_fieldId, column.m_linkedFieldId);
    // The constructor has just put in the default format. Assigning the base part brings back the
    // format, tag, column and width that were read, while the register and the type stay.
    static_cast<CImportColumn &>(field) = column;
    return field;
}

CRegister &CImportField::GetValueRegister() const {
    return m_linkedFieldId ? *m_register->LinkedRegister(m_fieldId) : *m_register;
}

CString CImportField::GetName(const char *separator) const {
    if (IsIgnored())
        return "Ignore Field";
    const CString label = m_register->GetFieldLabel(m_fieldId);
    return m_linkedFieldId ? label + separator + GetValueRegister().GetFieldLabel(m_linkedFieldId) : label;
}

CString CImportField::GetDescription(Flags flags) const {
    CString place;
    if (flags == ByTag)
        place = ", tag=" + m_tag;
    else if (flags == ByColumns && m_column > 0)
        place.Format(", Column %d, Width %d", m_column, m_width);
    else if (flags == ByColumns)
        place = "*** Column/Width not set ***";
    CString text = GetName() + place;
    AppendWithComma(text, DescribeFormat());
    return text;
}

CString CImportField::DescribeFormat() const {
    CString text;
    m_type->DescribeImportFormat(text, m_format, GetValueRegister());
    return text;
}

CFieldIdArray BuildImportTargetFields(const CRegister &reg) {
    const CRecordSchema &schema = reg.Schema();
    CFieldIdArray fields = schema.m_storedFields;
    fields.AddMissing(schema.m_pseudoFields);
    fields.RemoveAll(schema.m_hiddenFields);
    fields.RemoveAll({field::DateCreated, field::TimeCreated, field::DateUpdated, field::TimeUpdated, field::History});
    return fields;
}

CFieldIdArray BuildLinkedTargetFields(const CRegister &linked) {
    CFieldIdArray fields = BuildImportTargetFields(linked);
    // Without the links of the linked record an import reaches one link deep: the father's name
    // can be a target, but not the father's father.
    fields.RemoveAll(linked.Schema().m_linkFields);
    return fields;
}

CString CheckImportFields(std::span<const CImportField> fields, const CRegister &reg) {
    // The key is the link with the field, so a name and the father's name do not clash. A
    // composite column counts with each field it fills: one that fills fields 5 and 6 clashes with
    // a column for 6.
    std::set<std::pair<int, int>> seen;
    for (const CImportField &field : fields) {
        if (field.IsIgnored())
            continue;
        CFieldIdArray filled;
        field.GetType().GetFieldIds(filled);
        for (int fieldId : filled) {
            if (seen.emplace(field.GetLink(), fieldId).second)
                continue;
            const CString link = field.GetLink() ? reg.GetFieldLabel(field.GetLink()) + ":" : CString();
            return "Duplicate field detected - " + link + field.GetValueRegister().GetFieldLabel(fieldId) + ".";
        }
    }
    // A list that holds nothing but ignored columns passes, because it is not empty.
    return fields.empty() ? "No import fields were specified." : "";
}
