/*
 * Works out from the records what a database keeps beside them, and compares the two. A shared
 * walk hands over the record numbers of each register in turn; the checks of links and parent
 * tables and the text snapshot are built on it, while indexes are visited register by register.
 * Nothing is kept between calls, so the functions can be called at any point of a test.
 */
#include "tests/support/verify_database.h"

#include "db/registers_document.h"
#include "records/animal_transient_state.h"
#include "records/record_kinds.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <vector>

namespace {

template <class Visit> void ForEachRecord(CRegistersDocument &document, Visit visit) {
    for (int i = 0; i < document.GetRegisterCount(); ++i) {
        CRegister &reg = document.GetRegister(i);
        reg.ForEachRecordNo([&](int recordNo) { visit(reg, recordNo); });
    }
}

// Two passes, because a record can be linked from another register: the expected words must be
// complete before the first comparison. If dogs 3 and 5 both name 8 as father, the list for 8 gets
// two words, one made from 3 and one from 5.
void ExpectMirroredLinks(CRegistersDocument &document) {
    std::map<std::pair<int, int>, std::vector<DWORD>> expected; // by register and number of the target
    ForEachRecord(document, [&](CRegister &reg, int recordNo) {
        for (int fieldId : reg.Schema().m_linkFields) {
            const CLinkDeclaration &link = *reg.Schema().GetField(fieldId).link;
            const int target = reg.GetRecord(recordNo).GetReference(fieldId);
            if (target == kNoRecord)
                continue;
            EXPECT_TRUE(document.GetRegister(link.targetRegister).IsUsed(target)) << "link of record " << recordNo;
            expected[{link.targetRegister, target}].push_back(CBackRef{recordNo, reg.GetId(), link.role}.GetWord());
        }
    });
    ForEachRecord(document, [&](CRegister &reg, int recordNo) {
        const auto words = reg.GetRecord(recordNo).m_backRefs.GetWords();
        std::vector<DWORD> links(words.begin(), words.end());
        // Zero words stand for no link. The rest is sorted on both sides, so order does not
        // matter, but a word held twice still differs from one held once.
        std::erase(links, 0u);
        // The map makes an empty list for a record that nothing links to, which must then hold no
        // back-references.
        std::vector<DWORD> &wanted = expected[{reg.GetId(), recordNo}];
        std::ranges::sort(links);
        std::ranges::sort(wanted);
        EXPECT_EQ(links, wanted) << "back-references of record " << recordNo << " in register " << reg.GetId();
    });
}

void ExpectTrueParentTables(CRegistersDocument &document) {
    ForEachRecord(document, [](CRegister &reg, int dog) {
        if (const auto *state = dynamic_cast<const CAnimalTransientState *>(&reg.GetTransientState())) {
            EXPECT_EQ(state->GetFather(dog), reg.GetRecord(dog).GetReference(field::Father)) << dog;
            EXPECT_EQ(state->GetMother(dog), reg.GetRecord(dog).GetReference(field::Mother)) << dog;
        }
    });
}

void ExpectSoundIndex(CRegister &reg, CRegisterIndex &index) {
    SCOPED_TRACE(index.m_name.GetString());
    const std::vector<int> entries = index.m_entries.GetNumbers();
    // Neighbours may compare as equal. A failed ASSERT leaves this function, not its caller, so
    // the next index is still checked.
    for (std::size_t i = 1; i < entries.size(); ++i)
        ASSERT_LE(index.m_sortOrder.Compare(reg, entries[i - 1], entries[i], CurrentValue), 0);
    // Built with the same order and filter, the second index shows entries that are missing or
    // left over, which the check of neighbours cannot.
    CRegisterIndex anew(reg, {.name = {}, .sortOrder = index.m_sortOrder, .filter = index.m_filter});
    anew.Rebuild();
    ASSERT_EQ(anew.m_entries.GetNumbers(), entries);
}

} // namespace

void ExpectSoundIndexes(CRegistersDocument &document) {
    for (int i = 0; i < document.GetRegisterCount(); ++i) {
        CRegister &reg = document.GetRegister(i);
        for (int k = 0; k < reg.m_indexes.GetSize(); ++k)
            ExpectSoundIndex(reg, reg.m_indexes[k]);
    }
}

void ExpectSoundDatabase(CRegistersDocument &document) {
    ASSERT_FALSE(document.IsTransactionOpen());
    ExpectMirroredLinks(document);
    ExpectTrueParentTables(document);
    ExpectSoundIndexes(document);
}

std::string DescribeRecords(CRegistersDocument &document) {
    std::string text;
    CFieldValuePtr value;
    ForEachRecord(document, [&](CRegister &reg, int recordNo) {
        text += std::to_string(recordNo);
        for (int fieldId : reg.Schema().m_storedFields) {
            CString content;
            // A field without a value still adds its separator, so "7|Rex||Collie" differs from
            // "7|Rex|Collie|".
            if (value.Load(reg, recordNo, fieldId)->HasValue())
                value->FormatText(content, reg);
            text += "|" + std::string(content.View());
        }
        text += "\n";
    });
    return text;
}
