/*
 * Judges a loaded database from the packed form of its records. For each register
 * CheckLoadedDatabase decodes the records, enters their links in one CLinkTable and tests the
 * index entries. Only when the links of all registers are in does CheckBackRefs take out one for
 * each back-reference, as these can name records of a later register. Success needs an empty
 * table, so that links and back-references match one to one. Derived states that disagree are
 * merely noted on the way and rebuilt when all else has passed.
 */
#include "db/document/database_repair.h"
#include "db/record/packed_record.h"

#include <cstring>

namespace {

// The links of all records. Each back-reference takes the one that it stands for; in the end none is left.
class CLinkTable {
public:
    explicit CLinkTable(const CRegistersDocument &document) : m_links(document.GetRegisterCount()) {}

    void Add(const CRegister &reg, int recordNo, const CPackedLinks &links) {
        std::vector<CPackedLinks> &ofRegister = m_links[reg.GetId()];
        // Sized at the first record of the register. A register without records stays empty, and
        // Take refuses links from it by the size test.
        if (ofRegister.empty())
            ofRegister.resize(reg.m_records.m_numbers.GetHighest() + 1, kNoLinks);
        ofRegister[recordNo] = links;
        // Adds the links that are set: a record with two of them adds 2, which two calls of Take
        // must bring down again.
        m_left += kLinkRoles - std::ranges::count(links, kNoRecord);
    }
    BOOL Take(const CBackRef &link, int recordNo) {
        std::vector<CPackedLinks> &ofRegister = m_links[link.registerNo];
        if (link.recordNo >= std::ssize(ofRegister) || ofRegister[link.recordNo][link.role] != recordNo)
            return FALSE;
        // Blanked, so that a second back-reference for the same link fails.
        ofRegister[link.recordNo][link.role] = kNoRecord;
        --m_left;
        return TRUE;
    }
    bool IsEmpty() const { return m_left == 0; }

private:
    static constexpr CPackedLinks kNoLinks = [] {
        CPackedLinks links;
        links.fill(kNoRecord);
        return links;
    }();
    std::vector<std::vector<CPackedLinks>> m_links; // by register and record
    std::int64_t m_left = 0;
};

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
                m_leadsHere[i][role] = link && link->targetRegister == reg.GetId();
            }
    }

    BOOL AllowLinks(const CPackedLinks &links) const {
        // A link that is set needs both a declared target for its role and a used record there;
        // kNoRecord passes.
        for (int role = 0; role < kLinkRoles; ++role)
            if (links[role] != kNoRecord && !(m_targets[role] && m_targets[role]->IsUsed(links[role])))
                return FALSE;
        return TRUE;
    }
    BOOL AllowBackRefs(int recordNo, std::span<const BYTE> packed, CLinkTable &links) const {
        const auto wordAt = [packed](std::size_t offset) {
            DWORD word;
            std::memcpy(&word, packed.data() + offset, sizeof word);
            return word;
        };
        // The first word is the count, so even a record without back-references has to bring that
        // one.
        if (packed.size() < sizeof(DWORD) || packed.size() % sizeof(DWORD) != 0)
            return FALSE;
        DWORD count = 0;
        for (std::size_t offset = sizeof(DWORD); offset < packed.size(); offset += sizeof(DWORD)) {
            const DWORD word = wordAt(offset);
            // Zero words are gaps and do not count: a count of 2 followed by a link, a zero and
            // another link passes.
            if (word == 0)
                continue;
            const CBackRef link = CBackRef::FromWord(word);
            // The order matters: m_leadsHere refuses registers and roles that the document lacks
            // before Take uses them as indexes. The comparison of words refuses bits that CBackRef
            // does not keep.
            if (link.GetWord() != word || !m_leadsHere[link.registerNo][link.role] || !links.Take(link, recordNo))
                return FALSE;
            ++count;
        }
        return count == wordAt(0);
    }

private:
    std::array<const CRegister *, kLinkRoles> m_targets{};
    std::array<std::array<bool, 64>, 16> m_leadsHere{}; // all that a back-reference can name
};

BOOL CheckRecords(const CRegistersDocument &document, CRegister &reg, CLinkTable &allLinks, BOOL &agrees) {
    const CLinkRules rules(document, reg);
    CPackedLinks links;
    for (int i = 0; (i = reg.m_records.m_numbers.FindNextUsed(i)) != kNoRecord; ++i) {
        if (!CheckPackedRecord(reg, reg.m_records.GetPacked(i).fields, links) || !rules.AllowLinks(links))
            return FALSE;
        allLinks.Add(reg, i, links);
        // A state that disagrees is no failure; after the first disagreement AgreesWith is not
        // asked again.
        agrees = agrees && reg.GetTransientState().AgreesWith(i, links);
    }
    return TRUE;
}

BOOL CheckBackRefs(const CRegistersDocument &document, CLinkTable &allLinks) {
    for (int r = 0; r < document.GetRegisterCount(); ++r) {
        const CRegister &reg = document.GetRegister(r);
        const CLinkRules rules(document, reg);
        for (int i = 0; (i = reg.m_records.m_numbers.FindNextUsed(i)) != kNoRecord; ++i)
            if (!rules.AllowBackRefs(i, reg.m_records.GetPacked(i).backRefs, allLinks))
                return FALSE;
    }
    return allLinks.IsEmpty();
}

BOOL CheckEntries(const CRegister &reg, const CRegisterIndex &index) {
    std::vector<bool> isKnown(reg.m_records.m_numbers.GetHighest() + 1);
    for (int recordNo : index.m_entries) {
        // IsUsed goes first to keep the index into isKnown in range.
        if (!reg.IsUsed(recordNo) || isKnown[recordNo])
            return FALSE;
        isKnown[recordNo] = true;
    }
    // The entries are distinct and used by now, so equal counts prove that no record is left out.
    return !index.TakesAllRecords() || index.m_entries.GetSize() == reg.GetRecordCount();
}

} // namespace

BOOL CheckLoadedDatabase(CRegistersDocument &document) {
    std::vector<CRegTransientState *> outdated;
    CLinkTable links(document);
    for (int i = 0; i < document.GetRegisterCount(); ++i) {
        CRegister &reg = document.GetRegister(i);
        BOOL agrees = TRUE;
        if (!CheckRecords(document, reg, links, agrees))
            return FALSE;
        for (int k = 0; k < reg.m_indexes.GetSize(); ++k)
            if (!CheckEntries(reg, reg.m_indexes[k]))
                return FALSE;
        if (!agrees)
            outdated.push_back(&reg.GetTransientState());
    }
    if (!CheckBackRefs(document, links))
        return FALSE;
    // Comes last, so that no state is rebuilt when the answer is FALSE.
    for (CRegTransientState *state : outdated)
        state->Rebuild();
    return TRUE;
}
