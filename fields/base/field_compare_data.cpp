/*
 * Compares, stores and checks the components of a sort order. A stored component begins with a
 * block that names its class; loading reads this first, makes an object of that class and lets it
 * read the rest.
 */
#include "fields/base/field_compare_data.h"

#include "core/program/errors.h"
#include "fields/base/field_value.h"
#include "fields/base/stored_block.h"

static constexpr CStoredBlock kBlock{0x83, 0, 8042, 8085};
static constexpr CStoredBlock kArrayBlock{0x87, 0, 8043, 8086};
static constexpr CStoredBlock kClassBlock{0x90, 0, 8044, 8087};
static constexpr UINT kInvalidClass = 8010;

BOOL CFieldCompareData::IsEqual(const CPersistentObject &other) const {
    const auto &component = checked_cast<const CFieldCompareData &>(other);
    // The negations compare the directions as truth values, so 1 and another nonzero BOOL count as
    // equal.
    return component.GetClass() == GetClass() && component.m_fieldId == m_fieldId &&
           !component.m_ascending == !m_ascending;
}

void CFieldCompareData::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        ExchangeBlockHead(archive, kBlock);
        archive << WORD(m_fieldId) << BYTE(m_ascending != FALSE);
        return;
    }
    m_fieldId = 0;
    m_ascending = TRUE;
    ExchangeBlockHead(archive, kBlock);
    // Read into variables of the stored width, two bytes and one, as the members are wider.
    WORD fieldId;
    BYTE ascending;
    archive >> fieldId >> ascending;
    m_fieldId = fieldId;
    m_ascending = ascending != 0;
}

BOOL CFieldCompareData::HasSameOptions(const CFieldCompareData &other) const {
    return other.GetClass() == GetClass() && !other.m_ascending == !m_ascending;
}

void CFieldCompareData::Describe(CString &out, CFieldRegister &) const {
    out = m_ascending ? "ascending" : "descending";
}

BOOL CFieldCompareData::FitsRegister(CFieldRegister &reg) const {
    // Asked first, so that a value is made only for a field that the register stores.
    if (reg.Schema().GetFieldKind(m_fieldId) != FieldKind::Stored)
        return FALSE;
    const std::unique_ptr<CFieldValue> value = reg.Schema().CreateFieldValue(m_fieldId);
    // The field makes a component of its own, and the class of that one must match. A null means
    // that the field can't be sorted by.
    const auto own = value->CreateCompareData(m_fieldId, reg, GetClass() == FieldClass::DynamicReference);
    return own && own->GetClass() == GetClass();
}

void CFieldCompareDataArray::Serialize(CArchive &archive) {
    ExchangeArrayBlock(archive, kArrayBlock, *this, StoreFieldCompareData, LoadFieldCompareData);
}

BOOL CFieldCompareDataArray::FitsRegister(CFieldRegister &reg) const {
    for (int i = 0; i < GetSize(); ++i)
        if (!(*this)[i]->FitsRegister(reg))
            return FALSE;
    return TRUE;
}

void StoreFieldCompareData(CArchive &archive, CFieldCompareData &object) {
    ExchangeBlockHead(archive, kClassBlock);
    archive << BYTE(object.GetClass());
    object.Serialize(archive);
}

std::unique_ptr<CFieldCompareData> LoadFieldCompareData(CArchive &archive, BOOL insideLink) {
    ExchangeBlockHead(archive, kClassBlock);
    BYTE stored;
    archive >> stored;
    // Detail 1 stands for a missing class; detail 2 below for an unknown one, or for a link inside
    // a link.
    if (stored == 0)
        ThrowFileFormatError(kInvalidClass, 1);
    const FieldClass type{stored};
    std::unique_ptr<CFieldCompareData> object = CreateFieldCompareData(type);
    // Tested before the object loads, so a Reference within a link is refused without reading its
    // content.
    if (!object || (insideLink && IsLinkClass(type)))
        ThrowFileFormatError(kInvalidClass, 2);
    object->Serialize(archive);
    return object;
}
