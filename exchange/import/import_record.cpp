/*
 * Keeps the values of one record in a flat list, told apart by field and link, and answers
 * questions by searching it from the front; link 0 stands for the record itself. AddValue also
 * sets the register, which GetRegisterOf and GetName depend on, so neither may be called before
 * the first value or after Clear.
 */
#include "exchange/import/import_record.h"

#include "core/texts/texts.h"
#include "db/register.h"

#include <algorithm>

void CImportRecord::AddValue(CRegister &reg, std::unique_ptr<CFieldValue> value, int link) {
    m_register = &reg;
    for (CImportValue &old : m_values)
        if (old.link == link && old.value->m_fieldId == value->m_fieldId) {
            // Replaced where it stands, so the order of reading is kept and a pair of field and
            // link occurs once.
            old.value = std::move(value);
            return;
        }
    m_values.push_back({std::move(value), link});
}

const CFieldValue *CImportRecord::FindValue(int fieldId, int link) const {
    for (const CImportValue &item : m_values)
        if (item.link == link && item.value->m_fieldId == fieldId)
            return item.value.get();
    return nullptr;
}

CString CImportRecord::GetText(int fieldId, int link) const {
    const CFieldValue *value = FindValue(fieldId, link);
    return value && value->HasValue() ? value->GetText() : CString();
}

bool CImportRecord::HasGivenValue() const {
    return std::ranges::any_of(m_values, [](const CImportValue &item) { return item.value->HasValue(); });
}

CRegister &CImportRecord::GetRegisterOf(int link) const {
    return link ? *m_register->LinkedRegister(link) : *m_register;
}

CString CImportRecord::GetName(int link) const {
    CRegister &reg = GetRegisterOf(link);
    // A contact is named by these three fields, whatever its unique fields are: "Dr", "Ann" and
    // "Lee" give "Dr Ann Lee".
    const CFieldIdArray parts = reg.GetId() == kContactRegister
                                    ? CFieldIdArray{field::ContactTitle, field::Forenames, field::Surname}
                                    : reg.Schema().m_uniqueFields;
    CString name;
    for (int fieldId : parts)
        if (const CFieldValue *value = FindValue(fieldId, link); value && value->HasValue()) {
            CString part;
            value->GetDefaultText(part, reg);
            AppendWithSpace(name, part);
        }
    return name;
}

void CImportRecord::Clear() {
    m_register = nullptr;
    m_values.clear();
    m_wholeNames.clear();
}
