#pragma once

#include "fields/base/field_class.h"
#include "fields/base/field_register.h"
#include "persist/persistent_object.h"

class CFieldCompareData;
class CFieldIdArray;
class CFieldMatchDataArray;
class CFieldReplace;
class CFieldValueArray;

// The value of one field of one record. A value without value keeps what it held before. "reg" is always the register
// of the record that the value belongs to.
class CFieldValue : public CPersistentObject {
public:
    static constexpr int kNoNumber = 1000000000;
    enum FormatFlags { PlainText = 0, ExportText = 1, SortableDate = 2 };

    explicit CFieldValue(int fieldId = 0) : m_fieldId(fieldId) {}
    virtual FieldClass GetClass() const = 0; // None: can be neither sorted by nor searched
    CFieldValue *Clone() const override = 0;
    BOOL IsEqual(const CPersistentObject &other) const override; // whatever the fields
    virtual void Assign(const CFieldValue &other) = 0;
    bool HasValue() const { return !m_noValue; }

    // Sorting: a value without value comes last in both directions.
    virtual int Compare(const CFieldValue &other, CFieldRegister &reg, const CFieldCompareData &order,
                        ValueVersion version) const;
    // The key is one that CFieldMatchData::GetIndexRange made.
    virtual int CompareToKey(const CFieldValue &key, CFieldRegister &reg, const CFieldCompareData &order,
                             ValueVersion version) const;
    // Null when the type cannot be sorted by. A dynamic order or condition of a link goes by the link itself, not by a
    // field of the linked record; other types make no difference.
    virtual std::unique_ptr<CFieldCompareData> CreateCompareData(int fieldId, CFieldRegister &reg, BOOL dynamic) const;

    // Searching.
    virtual BOOL Matches(CFieldRegister &reg, const CFieldMatchData &condition, ValueVersion version) const;
    virtual std::unique_ptr<CFieldMatchData> CreateMatchData(int fieldId, CFieldRegister &reg, BOOL dynamic) const;
    void AddEqualityCondition(CFieldMatchDataArray &filter, CFieldRegister &reg) const;

    // Replacing: TRUE when the value changed. A new rule finds this value.
    BOOL ApplyReplace(const CFieldReplace &rule);
    virtual std::unique_ptr<CFieldReplace> CreateReplace(int fieldId) const;

    // Texts: for lists, for finding by typing in a list sorted by that order (which may be null), short and plain, for
    // templates with their options, and free of the user's settings.
    virtual void FormatText(CString &out, CFieldRegister &reg) const;
    virtual void FormatSortText(CString &out, CFieldRegister &reg, const CFieldCompareData *order) const;
    virtual void GetDefaultText(CString &out, CFieldRegister &reg) const;
    virtual void FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &options, int flags) const;
    virtual void GetCanonicalText(CString &out) const;
    virtual int GetNumber() const { return kNoNumber; } // record number, minutes or count
    virtual const CString &GetText() const;

    // Import and export. ParseText empties the array and gives the number of values made, 0 for a text that cannot be
    // converted.
    virtual void GetDefaultImportFormat(CString &out, CFieldRegister &reg) const;
    virtual void DescribeImportFormat(CString &out, const char *format, CFieldRegister &reg) const;
    virtual void GetFieldIds(CFieldIdArray &out) const;
    virtual int ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const;
    virtual void GetXmlType(CString &out, CString &attributes) const;
    virtual void GetXmlValue(CString &out, CString &attributes) const;

    int m_fieldId;
    BOOL m_noValue = TRUE;

protected:
    // What the types tell apart. Each is asked only when both sides have a value.
    virtual BOOL HasSameContent(const CFieldValue &other) const;
    virtual int CompareContent(const CFieldValue &other, const CFieldCompareData &order) const; // ascending
    virtual BOOL MatchesContent(const CFieldMatchData &condition) const;
};

class CFieldValueArray : public CPersistentObjectArray<CFieldValue> {
public:
    // From that position on (from 0 without one), which becomes the place found or -1.
    CFieldValue *FindById(int fieldId, int *position = nullptr);
};
