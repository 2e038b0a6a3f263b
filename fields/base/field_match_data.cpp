/*
 * Holds what the search conditions of the field types share: the field, whether a specific value,
 * any or none is wanted, and how this is stored, described and checked. A stored condition has its
 * class in front, by which loading makes the right object. Where a condition is optional, the
 * class None stands for its absence.
 */
#include "fields/base/field_match_data.h"

#include "core/program/errors.h"
#include "fields/base/field_compare_data.h"
#include "fields/base/field_value.h"
#include "fields/base/stored_block.h"

static constexpr CStoredBlock kBlock{0x88, 1, 8045, 8088};
static constexpr CStoredBlock kArrayBlock{0x8C, 0, 8046, 8089};
static constexpr CStoredBlock kClassBlock{0x8F, 0, 8047, 8090};
static constexpr UINT kInvalidClass = 8012;

// Defined here because the objects that a range owns can be deleted only where their classes are
// complete, as the includes above make them.
CIndexRange::CIndexRange() = default;
CIndexRange::~CIndexRange() = default;

BOOL CFieldMatchData::IsEqual(const CPersistentObject &other) const {
    const auto &condition = checked_cast<const CFieldMatchData &>(other);
    return condition.GetClass() == GetClass() && condition.m_fieldId == m_fieldId && condition.m_kind == m_kind;
}

void CFieldMatchData::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        ExchangeBlockHead(archive, kBlock);
        archive << WORD(m_fieldId) << BYTE(m_kind);
        return;
    }
    m_fieldId = 0;
    m_kind = NoValue;
    const BYTE version = ExchangeBlockHead(archive, kBlock);
    WORD fieldId;
    BYTE kind;
    archive >> fieldId >> kind;
    m_fieldId = fieldId;
    // Version 0 stored a flag: 1 gives NoValue and 0 SpecificValue. Later blocks store the kind
    // itself, and a number above NoValue is read as SpecificValue.
    if (version == 0)
        m_kind = kind ? NoValue : SpecificValue;
    else
        m_kind = kind <= NoValue ? Kind(kind) : SpecificValue;
}

BOOL CFieldMatchData::CanNarrowIndex(const CFieldCompareData &component) const {
    // The other kinds name no value that could bound a stretch of the index.
    return component.m_fieldId == m_fieldId && m_kind == SpecificValue;
}

// By default a condition gives no range; types that can be ordered override this, as
// CComparisonMatchData does.
BOOL CFieldMatchData::GetIndexRange(CIndexRange &) const { return FALSE; }

void CFieldMatchData::Describe(CString &out, CFieldRegister &reg) const {
    GetKindText(out);
    // An empty text means that a specific value is wanted, which only the type can describe.
    if (out.IsEmpty())
        DescribeValue(out, reg);
}

void CFieldMatchData::GetKindText(CString &out) const {
    out = m_kind == NoValue ? "No Value" : m_kind == AnyValue ? "Any Value" : "";
}

BOOL CFieldMatchData::FitsRegister(CFieldRegister &reg) const {
    // Asked before a value is made, so a field number from a file that the register doesn't store
    // ends here.
    if (reg.Schema().GetFieldKind(m_fieldId) != FieldKind::Stored)
        return FALSE;
    const std::unique_ptr<CFieldValue> value = reg.Schema().CreateFieldValue(m_fieldId);
    // The field makes a condition of its own to compare classes with. A dynamic reference asks for
    // the dynamic form, as it would otherwise be measured against another class.
    const auto own = value->CreateMatchData(m_fieldId, reg, GetClass() == FieldClass::DynamicReference);
    return own && own->GetClass() == GetClass();
}

void CFieldMatchDataArray::Serialize(CArchive &archive) {
    ExchangeArrayBlock(archive, kArrayBlock, *this, StoreFieldMatchData, LoadFieldMatchData);
}

// Gives the first condition on the field if there are several, and -1 if there is none.
int CFieldMatchDataArray::IndexOfField(int fieldId) const {
    for (int i = 0; i < GetSize(); ++i)
        if ((*this)[i]->m_fieldId == fieldId)
            return i;
    return -1;
}

BOOL CFieldMatchDataArray::FitsRegister(CFieldRegister &reg) const {
    for (int i = 0; i < GetSize(); ++i)
        if (!(*this)[i]->FitsRegister(reg))
            return FALSE;
    return TRUE;
}

void StoreFieldMatchData(CArchive &archive, CFieldMatchData &object) {
    ExchangeBlockHead(archive, kClassBlock);
    archive << BYTE(object.GetClass());
    object.Serialize(archive);
}

// Lets None and unknown numbers through; the callers decide what they mean.
static FieldClass LoadClass(CArchive &archive) {
    ExchangeBlockHead(archive, kClassBlock);
    BYTE stored;
    archive >> stored;
    return FieldClass{stored};
}

static std::unique_ptr<CFieldMatchData> LoadObject(CArchive &archive, FieldClass type, BOOL insideLink) {
    std::unique_ptr<CFieldMatchData> object = CreateFieldMatchData(type);
    // None has no object either, so it is an error here; LoadOptionalFieldMatchData must catch it
    // before.
    if (!object || (insideLink && IsLinkClass(type)))
        ThrowFileFormatError(kInvalidClass, 2);
    object->Serialize(archive);
    return object;
}

std::unique_ptr<CFieldMatchData> LoadFieldMatchData(CArchive &archive, BOOL insideLink) {
    const FieldClass type = LoadClass(archive);
    return LoadObject(archive, type, insideLink);
}

void StoreOptionalFieldMatchData(CArchive &archive, CFieldMatchData *object) {
    if (object)
        return StoreFieldMatchData(archive, *object);
    // The head and a class of 0 are written even without a condition, so the reader finds a block
    // in either case.
    ExchangeBlockHead(archive, kClassBlock);
    archive << BYTE(FieldClass::None);
}

std::unique_ptr<CFieldMatchData> LoadOptionalFieldMatchData(CArchive &archive) {
    const FieldClass type = LoadClass(archive);
    // Only None means that there is no condition; an unknown class still throws. Links are allowed
    // at this level.
    return type == FieldClass::None ? nullptr : LoadObject(archive, type, FALSE);
}
