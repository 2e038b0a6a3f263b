#pragma once

#include "db/lists/entry_match_data.h"
#include "db/record_numbers.h"

#include <span>

class CRegister;
class CRegisterIndex;
struct CImportValue;

// Looks for the record that imported values name, by the unique fields of its kind, whatever their case and accents.
class CRecordFinder {
public:
    struct CHits {
        int GetBest() const { return exact != kNoRecord ? exact : similar; }
        bool AreSimilar() const { return exact == kNoRecord && similar != kNoRecord; }

        int exact = kNoRecord;   // has nothing in the unique fields that were not named
        int similar = kNoRecord; // without an exact one, that with the most fields alike
        bool areSeveral = false; // told only without an exact one
    };

    // By the given values with that link, which outlive it. Without an index nothing is found.
    CRecordFinder(CRegister &reg, CRegisterIndex *index, std::span<const CImportValue> values, int link);

    void CompleteFrom(int recordNo); // the parts of the name that are missing, as that record has them
    bool NamesNobody() const { return m_match.m_conditions.IsEmpty(); }
    CHits Find() const;

    CRegister &GetRegister() const { return m_register; }
    CRegisterIndex &GetIndex() const { return *m_index; }
    const CString &GetKey() const { return m_key; } // tells one name from another

private:
    void AddCondition(const CFieldValue &value);
    bool IsNamed(int fieldId) const;
    bool HasRequiredName() const;
    // What a record has beyond the given name.
    struct CLikeness {
        bool isExact = true;
        int count = 0; // of fields that are the same, among them parts of the name that are missing on both sides
    };
    CLikeness Compare(int recordNo, CFieldValuePtr &value) const;

    CRegister &m_register;
    CRegisterIndex *m_index;
    const std::span<const CImportValue> m_values;
    const int m_link;
    CEntryMatchData m_match;
    CString m_key;
};
