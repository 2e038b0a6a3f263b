// A letter typed into a pick list reads few fields, however long the list. Counted for the costliest
// letter, besides the rows that are drawn.

#include "bench/db/herd.h"
#include "bench/ratio.h"
#include "db/transaction.h"
#include "recordui/pick/record_pick_list.h"
#include "tests/records/counted_kennel.h"

namespace {

void PickByLetter(benchmark::State &state) {
    const int count = int(state.range(0));
    DefineKindsOnce();
    CCountedKennel kennel;
    kennel.OnNewDocument();
    std::vector<CHerdDog> herd = MakeHerd(count);
    for (CHerdDog &dog : herd)
        dog.breeder = dog.owner = 0;
    CTransaction transaction(kennel, CTransaction::Bulk);
    AddContacts(kennel.m_contacts, 1);
    AddDogs(kennel.m_animals, herd, 0, count);
    transaction.Commit(true);

    int mostReads = 0, sought = 0;
    for (auto _ : state) {
        CRecordPickList list;
        list.SetSource(*kennel.m_animals.FindIndex("d-uniq"), kNoRecord);
        const CString name = kennel.m_animals.GetRecord(sought = (sought + 7919) % count).GetText(field::Name);
        for (char letter : name.View()) {
            kennel.m_animals.m_reads = 0;
            list.TypeAhead(letter);
            mostReads = std::max(mostReads, kennel.m_animals.m_reads);
        }
    }
    Report(state, AtMost{60}, mostReads, "reads");
}
BENCHMARK(PickByLetter)->Apply(UpToAMillion)->Iterations(50);

} // namespace
