#pragma once

#include "core/containers/vectors.h"
#include "db/schema/field_declaration.h"
#include "platform/data/base/string.h"

class CDataExchange;
class CRegister;
class CWnd;
struct CLetterTargets;

// For one exchange of an options dialog: combo boxes that each choose the field which takes a value of another program,
// or none. Saving refuses a field that two of those in use have chosen.
class CTargetFieldChoices {
public:
    // All fields of that type are offered, but those that the importer fills by itself.
    CTargetFieldChoices(CDataExchange *exchange, const CRegister &reg, FieldGroup type, const CFieldIdArray &filled);

    // The name is that of the value: "Undefined - Tag ignored".
    void Exchange(int id, int &fieldId, const CString &name, bool isUsed = true);

    struct CLetterControls {
        void Enable(const CWnd &dialog) const;

        int mergeRadio, merged, firstSeparate;
        const char *mergedName, *name; // "Flags", "Flag"
    };
    void Exchange(const CLetterControls &controls, CLetterTargets &letters);

private:
    void CheckDistinctTargetField(int id, int fieldId);

    CDataExchange *m_exchange;
    const CRegister &m_register;
    CFieldIdArray m_offered, m_chosen;
};
