#include "db/document/database_repair.h"
#include "db/record/packed_record.h"

#include <cstring>

namespace {

// Which records the links of one register may lead to, and which links may lead to its records.
class CLinkRules {
public:
    CLinkRules(const CRegistersDocument &document, const CRegister &reg) {
        for (int i = 0; i < document.GetRegisterCount(); ++i)
            for (int role = 0; role < kLinkRoles; ++role) {
                const CRecordSchema &schema = document.GetRegister(i).Schema();
                const CLinkDeclaration *const link = schema.GetField(schema.GetRoleField(role)).link;
                if (link && i == reg.GetId())
                    m_targets[role] = &document.GetRegister(link->targetRegister);
                if (link && link->targetRegister == reg.GetId())
                    m_referrers[i][role] = &document.GetRegister(i);
            }
    }

    BOOL AllowLinks(const CPackedLinks &links) const {
        for (int role = 0; role < kLinkRoles; ++role)
            if (links[role] != kNoRecord && !(m_targets[role] && m_targets[role]->IsUsed(links[role])))
                return FALSE;
        return TRUE;
    }
    BOOL AllowBackRefs(std::span<const BYTE> packed) const {
        const auto wordAt = [packed](std::size_t offset) {
            DWORD word;
            std::memcpy(&word, packed.data() + offset, sizeof word);
            return word;
        };
        if (packed.size() < sizeof(DWORD) || packed.size() % sizeof(DWORD) != 0)
            return FALSE;
        DWORD count = 0;
        for (std::size_t offset = sizeof(DWORD); offset < packed.size(); offset += sizeof(DWORD)) {
            const DWORD word = wordAt(offset);
            if (word == 0)
                continue;
            const CBackRef link = CBackRef::FromWord(word);
            const CRegister *const referrer = m_referrers[link.registerNo][link.role];
            if (!referrer || !referrer->IsUsed(link.recordNo))
                return FALSE;
            ++count;
        }
        return count == wordAt(0);
    }

private:
    std::array<const CRegister *, kLinkRoles> m_targets{};
    std::array<std::array<const CRegister *, 64>, 16> m_referrers{}; // all that a back-reference can name
};

BOOL CheckRecords(CRegistersDocument &document, CRegister &reg, BOOL &agrees) {
    const CLinkRules rules(document, reg);
    CPackedLinks links;
    for (int i = 0; (i = reg.m_records.m_numbers.FindNextUsed(i)) != kNoRecord; ++i) {
        const CCluster::CPackedEntry packed = reg.m_records.GetPacked(i);
        if (!CheckPackedRecord(reg, packed.fields, links) || !rules.AllowLinks(links) ||
            !rules.AllowBackRefs(packed.backRefs))
            return FALSE;
        agrees = agrees && reg.GetTransientState().AgreesWith(i, links);
    }
    return TRUE;
}

BOOL CheckEntries(const CRegister &reg, const CEntryNoArray &entries) {
    std::vector<bool> isKnown(reg.m_records.m_numbers.GetHighest() + 1);
    for (int recordNo : entries) {
        if (!reg.IsUsed(recordNo) || isKnown[recordNo])
            return FALSE;
        isKnown[recordNo] = true;
    }
    return TRUE;
}

} // namespace

BOOL CheckLoadedDatabase(CRegistersDocument &document) {
    std::vector<CRegTransientState *> outdated;
    for (int i = 0; i < document.GetRegisterCount(); ++i) {
        CRegister &reg = document.GetRegister(i);
        BOOL agrees = TRUE;
        if (!CheckRecords(document, reg, agrees))
            return FALSE;
        for (int k = 0; k < reg.m_indexes.GetSize(); ++k)
            if (!CheckEntries(reg, reg.m_indexes[k].m_entries))
                return FALSE;
        if (!agrees)
            outdated.push_back(&reg.GetTransientState());
    }
    for (CRegTransientState *state : outdated)
        state->Rebuild();
    return TRUE;
}
