// What twice as many dogs cost, and what a database needs in memory.

#include "bench/db/herd.h"
#include "bench/ratio.h"
#include "core/program/messages.h"
#include "db/document/database_repair.h"
#include "db/document/progress_archive.h"
#include "db/engine_host.h"
#include "fields/text/text_match_data.h"
#include "platform/data/base/scopes.h"

#include <cstring>
#include <ctime>
#include <malloc.h>
#include <sys/stat.h>

namespace {

constexpr int kMillion = 1000000;
constexpr char kPath[] = "/tmp/stirpex_growth.db";

// The herd is made on the first call and then kept. A part of it is its first dogs, and as parents
// stand in front of their offspring, no parent lies outside such a part.
const std::vector<CHerdDog> &Dogs() {
    static const std::vector<CHerdDog> dogs = MakeHerd(kMillion);
    return dogs;
}

// Of the processor, for there is one turn only and the machine may be busy.
double CpuTime(auto work) {
    const std::clock_t start = std::clock();
    work();
    return double(std::clock() - start) / CLOCKS_PER_SEC;
}

// How many times as long the work takes with a million dogs as with a part of them.
template <class Work> void Grow(benchmark::State &state, AtMost limit, int part, Work work) {
    DefineKindsOnce();
    // Each message gets the answer Yes at once, so that no question holds up the run.
    const CValueScope agreeing(g_messageHost.show, [](auto &&...) { return IDYES; });
    // Entry 0 is the time of the part, entry 1 that of the million: 1.5 and 3.6 seconds give 2.4.
    // Only what the work returns counts, so it can fill the document first and leave that out.
    double seconds[2];
    for (auto _ : state)
        for (int i : {0, 1}) {
            CKennelDocument document;
            document.OnNewDocument();
            seconds[i] = work(document, i == 0 ? part : kMillion);
        }
    Report(state, limit, seconds[1] / seconds[0]);
}
// One iteration is fixed, as the library would otherwise choose the number itself and each one
// fills whole documents. The functions take their count from kMillion, not from the argument.
void Once(benchmark::internal::Benchmark *benchmark) {
    benchmark->Arg(kMillion)->Iterations(1)->Unit(benchmark::kSecond);
}

// Contacts come first, as the dogs refer to breeders and owners by the numbers 0 to 4999; the 5000
// has to agree with kContacts in MakeHerd.
void Fill(CKennelDocument &document, int count) {
    document.BeginTransaction(1);
    AddContacts(document.m_contacts, 5000);
    AddDogs(document.m_animals, Dogs(), 0, count);
    document.Commit(TRUE, TRUE);
}

// A sire with a hundred offspring gets another name.
void CommitOneSire(benchmark::State &state) {
    // A million is almost 17 times 60000, so the limit of 8 asks for less than proportional
    // growth. The part must stay above 3717, or the offspring picked below would reach the sire's
    // own number.
    Grow(state, AtMost{8}, 60000, [](CKennelDocument &document, int count) {
        constexpr int kOffspring = 100, kSire = 17, kTurns = 20;
        Fill(document, count);
        CRegister &animals = document.m_animals;
        const auto edit = [&](int recordNo, auto change) {
            CRecord &copy = *animals.BeginEdit(recordNo);
            change(copy);
            animals.CommitEdit(copy);
        };
        document.BeginTransaction(1);
        for (int i = 1; i <= kOffspring; ++i)
            edit(count - i * 37, [](CRecord &dog) { dog.SetReference(field::Father, kSire); });
        document.Commit(TRUE);
        double fastest = 1e9;
        for (int i = 0; i < kTurns; ++i)
            fastest = std::min(fastest, CpuTime([&] {
                                   document.BeginTransaction(0);
                                   // Zoe on even turns and Ace on odd ones, so that each turn
                                   // after the first has a real change to commit.
                                   edit(kSire, [i](CRecord &dog) { dog.SetText(field::Name, i % 2 ? "Ace" : "Zoe"); });
                                   document.Commit(TRUE);
                               }));
        return fastest;
    });
}
BENCHMARK(CommitOneSire)->Apply(Once);

void AddInOneTransaction(benchmark::State &state) {
    // Proportional growth gives 2 here and quadratic growth 4; the limit of 3 lies between them.
    Grow(state, AtMost{3}, kMillion / 2,
         [](CKennelDocument &document, int count) { return CpuTime([&] { Fill(document, count); }); });
}
BENCHMARK(AddInOneTransaction)->Apply(Once);

void RollBack(benchmark::State &state) {
    Grow(state, AtMost{3}, kMillion / 2, [](CKennelDocument &document, int count) {
        document.BeginTransaction(1);
        AddContacts(document.m_contacts, 5000);
        AddDogs(document.m_animals, Dogs(), 0, count);
        return CpuTime([&] { document.Commit(FALSE); });
    });
}
BENCHMARK(RollBack)->Apply(Once);

void Repair(benchmark::State &state) {
    Grow(state, AtMost{3}, kMillion / 2, [](CKennelDocument &document, int count) {
        Fill(document, count);
        return CpuTime([&] { RepairDatabase(document, RepairReason::AskedFor); });
    });
}
BENCHMARK(Repair)->Apply(Once);

void DeleteAll(benchmark::State &state) {
    Grow(state, AtMost{3}, kMillion / 2, [](CKennelDocument &document, int count) {
        Fill(document, count);
        return CpuTime([&] {
            // The test comes before the decrement, so the body sees count - 1 down to 0.
            for (int i = count; i-- > 0;) {
                document.m_animals.DeleteRecordByNumber(i);
                if (i % 100 == 0)
                    document.m_animals.TrimUnpackedRecords(FALSE);
            }
        });
    });
}
BENCHMARK(DeleteAll)->Apply(Once);

// Memory, as a multiple of the file.

double ReadStatus(const char *name) { // in bytes
    std::unique_ptr<FILE, int (*)(FILE *)> file(std::fopen("/proc/self/status", "r"), std::fclose);
    char line[200];
    const std::size_t length = std::strlen(name);
    while (std::fgets(line, sizeof line, file.get()))
        if (std::strncmp(line, name, length) == 0)
            return std::atof(line + length + 1) * 1024;
    return 0;
}
// Free heap goes back to the system first; writing 5 then lowers the peak, VmHWM, to what is
// resident at that moment. The other way round, the peak would still contain the free heap.
void ForgetPeak() {
    malloc_trim(0);
    if (FILE *file = std::fopen("/proc/self/clear_refs", "w")) {
        std::fputs("5", file);
        std::fclose(file);
    }
}

void Memory(benchmark::State &state) {
    DefineKindsOnce();
    const CValueScope agreeing(g_messageHost.show, [](auto &&...) { return IDYES; });
    for (auto _ : state) {
        {
            CKennelDocument document;
            document.OnNewDocument();
            Fill(document, kMillion);
            SaveWithProgress("bench", kPath, document);
        }
        struct stat file;
        stat(kPath, &file);
        CKennelDocument document;
        ForgetPeak();
        // The herd that Fill has made stays in memory and belongs to this start, so it drops out
        // of the figures. Each step subtracts the same start, so the later ones include the opened
        // document.
        const double start = ReadStatus("VmRSS");
        const auto measure = [&](const char *name, const char *size, AtMost limit, auto work) {
            ForgetPeak();
            work();
            // The third letter tells VmRSS from VmHWM. Resident memory is read after free heap is
            // returned; a peak is already recorded, so trimming would not change it.
            if (size[2] == 'R')
                malloc_trim(0);
            Report(state, limit, (ReadStatus(size) - start) / double(file.st_size), name);
        };
        measure("opened", "VmRSS", AtMost{1.5}, [&] { LoadWithProgress("bench", kPath, document); });
        CRegister &animals = document.m_animals;
        measure("indexes", "VmHWM", AtMost{3}, [&] { animals.m_indexes.Rebuild(CIndexList::AllIndexes); });
        measure("search", "VmHWM", AtMost{3}, [&] {
            auto condition = std::make_unique<CTextFieldMatchData>(field::Name, CFieldMatchData::SpecificValue);
            condition->m_pattern = "a";
            condition->m_mode = 7;
            CEntryMatchData filter;
            filter.Add(std::move(condition));
            animals.FindIndex("subset")->SetCriteria(animals.FindIndex("")->m_sortOrder, filter);
        });
        measure("checks", "VmHWM", AtMost{3}, [&] {
            CProgress progress;
            CStringArray findings;
            animals.GetTransientState().RunChecks(progress, ~0u, findings);
        });
        measure("repair", "VmHWM", AtMost{3}, [&] { RepairDatabase(document, RepairReason::AskedFor); });
    }
    std::remove(kPath);
}
BENCHMARK(Memory)->Apply(Once);

} // namespace
