/*
 * Describes the columns of a record list, reads and writes them, and finds their headings. A field
 * id of 0 marks a template column, and most methods branch on that. Loading checks only the form
 * of the data and the range of the field id; whether a field suits a particular register is left
 * to FitsRegister, which has to be asked afterwards.
 */
#include "db/lists/custom_column.h"

#include "core/containers/vectors.h"
#include "core/program/errors.h"
#include "db/register.h"

static constexpr WORD kMark = 0xFD17;
static constexpr WORD kVersion = 0;

BOOL CCustomColumn::IsEqual(const CPersistentObject &other) const {
    // The static cast is unchecked, so the other object must be a CCustomColumn.
    const auto &column = static_cast<const CCustomColumn &>(other);
    return column.m_fieldId == m_fieldId && column.m_label == m_label && column.m_string == m_string;
}

CString CCustomColumn::GetHeading(const CRegister &reg) const {
    // A label of the user's own wins over the field's; a template without a label has an empty
    // heading.
    return m_label.IsEmpty() && m_fieldId != 0 ? reg.GetFieldShortLabel(m_fieldId) : m_label;
}

CString CCustomColumn::GetCaption(const CRegister &reg, BOOL isShort) const {
    if (m_fieldId != 0)
        return GetHeading(reg);
    return isShort ? CString("Custom Column") : "Custom Column: '" + m_label + "'";
}

BOOL CCustomColumn::FitsRegister(const CRegister &reg) const {
    const FieldKind kind = reg.Schema().GetFieldKind(m_fieldId);
    // A template fits every register, whatever kind was looked up for id 0.
    return m_fieldId == 0 || kind == FieldKind::Stored || kind == FieldKind::Count;
}

void CCustomColumn::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kMark << kVersion << DWORD(m_fieldId) << m_label << m_string;
        return;
    }
    WORD mark, version;
    archive >> mark;
    if (mark != kMark)
        ThrowFileFormatError(8059, 1);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8102, 2);
    DWORD fieldId;
    archive >> fieldId;
    // The comparison is made while the id is still unsigned: 0xFFFFFFFF is refused here, while as
    // an int it would be -1 and slip below the limit.
    if (fieldId > DWORD(field::Last))
        ThrowFileFormatError(8017, 2);
    // Reading goes into a temporary, so an exception in the middle leaves this column as it was.
    CCustomColumn loaded{int(fieldId)};
    archive >> loaded.m_label >> loaded.m_string;
    *this = std::move(loaded);
}

BOOL CCustomColumnArray::IsEqual(const CCustomColumnArray &other) const {
    // Passing both ends makes arrays of different length unequal instead of reading past the
    // shorter one.
    return std::equal(begin(), end(), other.begin(), other.end(),
                      [](const CCustomColumn &a, const CCustomColumn &b) { return a.IsEqual(b); });
}

BOOL CCustomColumnArray::FitsRegister(const CRegister &reg) const {
    return std::all_of(begin(), end(), [&](const CCustomColumn &column) { return column.FitsRegister(reg); });
}

void CCustomColumnArray::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << DWORD(GetSize());
        for (CCustomColumn &column : *this)
            column.Serialize(archive);
        return;
    }
    RemoveAll();
    DWORD count;
    CCustomColumn column;
    for (archive >> count; count > 0; --count) {
        // One column serves for all rounds, because a successful load replaces all three members.
        // If a load throws, the array keeps the columns added so far.
        column.Serialize(archive);
        Add(column);
    }
}

void CCustomColumnArray::LoadFieldIds(CArchive &archive) {
    CFieldIdArray fieldIds;
    fieldIds.Serialize(archive);
    RemoveAll();
    // These blocks hold nothing but ids, so the labels stay empty and the fields' own headings
    // show.
    for (int fieldId : fieldIds)
        Add(CCustomColumn(fieldId));
}
