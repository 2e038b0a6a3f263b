/*
 * Gives value classes that can be ordered a common search condition and a common replace rule, as
 * templates over the value class. Both hold an operator and an operand, and pass the result of
 * CompareTo to MeetsOperator. The condition can also be stored and turned into an index range; its
 * subclasses supply the block and the form of the operand in the archive.
 */
#pragma once

#include "fields/base/field_compare_data.h"
#include "fields/base/field_match_data.h"
#include "fields/base/field_replace.h"
#include "fields/base/field_value.h"
#include "fields/base/stored_block.h"

// Numbers, amounts, dates and times are searched for and replaced alike: by comparing them with another. Their value
// classes keep what they hold in m_value, can be made from it, and tell by CompareTo how they stand to another.

enum ComparisonOperator { EqualTo, NotEqualTo, LessThan, LessOrEqual, GreaterThan, GreaterOrEqual };
// The order is -1, 0 or 1. An operator that a newer program or a damaged file brought is never met and has no name.
bool MeetsOperator(int comparisonOperator, int order);
const char *GetOperatorText(int comparisonOperator);     // "less than"
const char *GetTimeOperatorText(int comparisonOperator); // "earlier than"

// The type's own block has the operator behind its head, then the operand.
template <class Value> class CComparisonMatchData : public CFieldMatchData {
public:
    using Operand = decltype(Value::m_value);

    using CFieldMatchData::CFieldMatchData;
    BOOL IsEqual(const CPersistentObject &other) const override {
        // The base compares the class first, so the cast below meets an object of the same type.
        if (!CFieldMatchData::IsEqual(other))
            return FALSE;
        const auto &condition = checked_cast<const CComparisonMatchData &>(other);
        return condition.m_operator == m_operator && condition.m_operand == m_operand;
    }
    void Serialize(CArchive &archive) override {
        if (archive.IsStoring()) {
            CFieldMatchData::Serialize(archive);
            ExchangeBlockHead(archive, GetBlock());
            archive << BYTE(m_operator);
            StoreOperand(archive);
            return;
        }
        // The defaults are set before anything is read, so a load that throws does not leave the
        // old condition behind.
        m_operator = EqualTo;
        m_operand = Operand();
        CFieldMatchData::Serialize(archive);
        const BYTE version = ExchangeBlockHead(archive, GetBlock());
        BYTE stored;
        archive >> stored;
        m_operand = LoadOperand(archive, version);
        // Any byte is taken as it comes, since MeetsOperator turns down numbers that it doesn't
        // know.
        m_operator = stored;
    }
    void SetFromValue(const CFieldValue &value) override {
        // An empty value changes only the kind; operator and operand stay as they were.
        m_kind = value.HasValue() ? SpecificValue : NoValue;
        if (!value.HasValue())
            return;
        m_operator = EqualTo;
        m_operand = static_cast<const Value &>(value).m_value;
    }
    // Looks at the operator and operand alone; m_kind has no part in the answer.
    bool IsMetBy(const Value &value) const { return MeetsOperator(m_operator, value.CompareTo(m_operand)); }
    BOOL GetIndexRange(CIndexRange &range) const override {
        const Value bound(m_fieldId, m_operand);
        // NotEqualTo would need two ranges, one on each side of the operand, so it gets none.
        if (m_kind != SpecificValue || m_operator == NotEqualTo || !bound.HasValue())
            return FALSE;
        range.order = CreateFieldCompareData(GetClass());
        range.order->m_fieldId = m_fieldId;
        // For an operand of 50, EqualTo sets both bounds to 50, LessThan only the high one and
        // GreaterThan only the low one. LessThan and LessOrEqual give the same range, so the
        // records in it still have to be tested with the operator.
        if (m_operator != LessThan && m_operator != LessOrEqual)
            range.low = std::make_unique<Value>(bound);
        if (m_operator != GreaterThan && m_operator != GreaterOrEqual)
            range.high = std::make_unique<Value>(bound);
        return TRUE;
    }

    // An int rather than the enum, so that an unknown stored number can be held.
    int m_operator = EqualTo;
    Operand m_operand{};

protected:
    virtual const CStoredBlock &GetBlock() const = 0;
    virtual void StoreOperand(CArchive &archive) const = 0;
    // The version comes from the block's head, so that a subclass can tell older forms of its
    // operand apart.
    virtual Operand LoadOperand(CArchive &archive, BYTE version) const = 0;
};

// Finds values by comparison and puts m_newValue in their place. The new value is independent of
// the operand: SetFromValue changes what is searched for, not what is written.
template <class Value> class CComparisonReplace : public CFieldReplace {
public:
    using Operand = decltype(Value::m_value);

    CComparisonReplace(int fieldId, const Operand &initial)
        : CFieldReplace(fieldId), m_operand(initial), m_newValue(initial) {}
    CComparisonReplace *Clone() const override { return new CComparisonReplace(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override {
        const auto &rule = checked_cast<const CComparisonReplace &>(other);
        return CFieldReplace::IsEqual(other) && rule.m_operator == m_operator && rule.m_operand == m_operand &&
               rule.m_newValue == m_newValue;
    }
    void SetFromValue(const CFieldValue &value) override {
        m_findKind = value.HasValue() ? FindSpecificValue : FindNoValue;
        if (!value.HasValue())
            return;
        m_operator = EqualTo;
        m_operand = static_cast<const Value &>(value).m_value;
    }
    BOOL WriteNewValue(CFieldValue &value) const override {
        const Value changed(value.m_fieldId, m_newValue);
        // A value that already equals the new one is left alone, and FALSE tells that nothing
        // changed.
        if (value.IsEqual(changed))
            return FALSE;
        value.Assign(changed);
        return TRUE;
    }

    int m_operator = EqualTo;
    Operand m_operand;
    Operand m_newValue;

protected:
    BOOL FindsContent(const CFieldValue &value) const override {
        // The cast is unchecked, so the rule must be given values of its own field type.
        return MeetsOperator(m_operator, static_cast<const Value &>(value).CompareTo(m_operand));
    }
};
