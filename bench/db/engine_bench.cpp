// 200,000 dogs of 15 values each, with all default indexes, beside the same dogs in SQLite. Best of five turns, for the
// first opening pays for fresh memory.

#include "bench/db/published_inbreeding.h"
#include "bench/db/sqlite.h"
#include "bench/ratio.h"
#include "db/document/progress_archive.h"
#include "db/engine_host.h"
#include "db/index/index_builder.h"
#include "fields/text/text_match_data.h"
#include "records/animal_transient_state.h"

namespace {

constexpr int kDogs = 200000;
constexpr char kPath[] = "/tmp/stirpex_bench.db", kSqlitePath[] = "/tmp/stirpex_bench.sqlite";

// The data shared by the benchmarks below: the same dogs as a plain list, in SQLite and in a
// document. The member animals refers into document and so has to be declared after it.
struct CWorld {
    CWorld() {
        dogs = MakeHerd(kDogs);
        FillDocument(document, dogs);
        SaveWithProgress("bench", kPath, document);
        // Reads back the file just written, so the document is in the state of one that was opened
        // and has no changes since.
        LoadWithProgress("bench", kPath, document);
        sqlite.Insert(dogs);
        // The index is built once, after the rows are in. BEGIN leaves a transaction open, so the
        // later selects do not each have to start and end one of their own.
        sqlite.Run("CREATE INDEX by_name ON dogs (name COLLATE NOCASE); BEGIN");
    }
    ~CWorld() {
        std::remove(kPath);
        std::remove(kSqlitePath);
    }
    std::vector<CHerdDog> dogs;
    CSqlite sqlite{kSqlitePath};
    CKennelDocument document;
    CRegister &animals = document.m_animals;
};
// Built at the first call and shared from then on. The kinds are defined before the first document
// is made.
CWorld &World() {
    DefineKindsOnce();
    static CWorld world;
    return world;
}

template <class Work, class Yardstick, class Prepare = void (*)()>
void Compare(
    benchmark::State &state, AtMost limit, Work work, Yardstick yardstick, Prepare prepare = [] {}) {
    // Builds the world before the clock runs, or the first turn would pay for filling and saving
    // 200,000 dogs.
    World();
    MeasureRatio(state, limit, work, yardstick, prepare);
}
void FiveTurns(benchmark::internal::Benchmark *benchmark) { benchmark->Iterations(5)->Unit(benchmark::kMillisecond); }

void SaveUnchanged(benchmark::State &state) {
    Compare(
        state, AtMost{0.5}, [] { SaveWithProgress("bench", kPath, World().document); },
        [] {
            constexpr char kNewFile[] = "/tmp/stirpex_bench_new.sqlite";
            {
                // The inner block closes the database before the file is removed, so closing it
                // belongs to the measured time. The yardstick writes all dogs anew, while the work
                // saves a document without changes.
                CSqlite sqlite(kNewFile);
                sqlite.Insert(World().dogs);
            }
            std::remove(kNewFile);
        });
}
BENCHMARK(SaveUnchanged)->Apply(FiveTurns);

void Open(benchmark::State &state) {
    // Called here although Compare does it too, because the kinds must be defined before the
    // document on the next line is made.
    World();
    // Lives through all turns, so later turns load into a document that has been filled before.
    CKennelDocument opened;
    Compare(
        state, AtMost{1.5}, [&] { LoadWithProgress("bench", kPath, opened); },
        [] {
            CSqlite::CStatement select(World().sqlite, "SELECT * FROM dogs");
            // Stepping alone would leave the columns unread; ReadRow makes SQLite hand over the
            // values as well.
            while (select.Step())
                select.ReadRow();
        });
}
BENCHMARK(Open)->Apply(FiveTurns);

// The yardstick for both index benchmarks: copies the names with their numbers and sorts them.
// Equal names are ordered by number, as pairs compare their second part when the first is the
// same.
void SortPairs() {
    std::vector<std::pair<std::string, int>> pairs;
    pairs.reserve(kDogs);
    for (int i = 0; i < kDogs; ++i)
        pairs.emplace_back(World().dogs[i].name.View(), i);
    std::sort(pairs.begin(), pairs.end());
    benchmark::DoNotOptimize(pairs.data());
}

void BuildIndexByName(benchmark::State &state) {
    Compare(
        state, AtMost{3}, [] { World().animals.FindIndex("")->Rebuild(); }, SortPairs);
}
BENCHMARK(BuildIndexByName)->Apply(FiveTurns);

void BuildAllIndexes(benchmark::State &state) {
    Compare(
        state, AtMost{20}, [] { World().animals.m_indexes.Rebuild(CIndexList::AllIndexes); }, SortPairs);
}
BENCHMARK(BuildAllIndexes)->Apply(FiveTurns);

// Makes a filter with a single condition on the name. The condition is moved into the filter, so
// it has to be complete before that.
CEntryMatchData NameIs(const CString &pattern, int mode) {
    auto condition = std::make_unique<CTextFieldMatchData>(field::Name, CFieldMatchData::SpecificValue);
    condition->m_pattern = pattern;
    condition->m_mode = mode;
    CEntryMatchData filter;
    filter.Add(std::move(condition));
    return filter;
}

void FindName(benchmark::State &state) {
    // With 200,000 dogs a step of 199 gives 1,006 look-ups, from dog 0 to dog 199,995, spread over
    // the herd.
    constexpr int kStep = 199;
    Compare(
        state, AtMost{0.85},
        [] {
            CRegisterIndex &unique = *World().animals.FindIndex("d-uniq");
            for (int i = 0; i < kDogs; i += kStep)
                benchmark::DoNotOptimize(unique.FindMatch(NameIs(World().dogs[i].name, 4)));
        },
        [] {
            CSqlite::CStatement select(World().sqlite, "SELECT id FROM dogs WHERE name = ? COLLATE NOCASE");
            for (int i = 0; i < kDogs; i += kStep) {
                select.Bind(World().dogs[i].name).Step();
                benchmark::DoNotOptimize(select.GetInt(0));
                // A statement has to be reset before SQLite accepts the next value for it.
                select.Reset();
            }
        });
}
BENCHMARK(FindName)->Iterations(50)->Unit(benchmark::kMillisecond);

void SearchNames(benchmark::State &state) {
    Compare(
        state, AtMost{0.7},
        [] {
            CRegisterIndex &byName = *World().animals.FindIndex("");
            // Takes over the sort order of the default index, so the subset lists what it finds in
            // the same order.
            World().animals.FindIndex("subset")->SetCriteria(byName.m_sortOrder, NameIs("quinxan", 7));
        },
        [] {
            // A pattern that begins with % cannot use the index on the name, so SQLite has to look
            // at every row.
            CSqlite::CStatement select(World().sqlite, "SELECT id FROM dogs WHERE name LIKE '%quinxan%'");
            while (select.Step())
                benchmark::DoNotOptimize(select.GetInt(0));
        });
}
BENCHMARK(SearchNames)->Apply(FiveTurns);

void ShowRows(benchmark::State &state) {
    constexpr int kRows = 50;
    int first = 0;
    // Jumps through the list so that the rows are not the ones just read: 7,919, then 15,838, up
    // to 197,975, then 5,944. The remainder is at most 199,949, so a page of 50 rows ends within
    // the list.
    const auto nextPage = [&first] { return first = (first + 7919) % (kDogs - kRows); };
    Compare(
        state, AtMost{1},
        [&] {
            CRegister &animals = World().animals;
            CRegisterIndex &index = *animals.FindIndex("");
            CFieldValuePtr value;
            CString text;
            for (int row = nextPage(), last = row + kRows; row < last; ++row)
                for (int fieldId : {field::Title, field::Name, field::Sex, field::Breed, field::Father, field::Mother})
                    if (value.Load(animals, index.m_entries[row], fieldId); value.HasValue()) {
                        value->FormatText(text, animals);
                        benchmark::DoNotOptimize(text.GetString());
                    }
        },
        [&] {
            // The left joins keep dogs whose father or mother is not known, as the list shows them
            // too.
            CSqlite::CStatement select(World().sqlite,
                                       "SELECT d.title, d.name, d.sex, d.breed, f.name, m.name FROM dogs d LEFT JOIN "
                                       "dogs f ON f.id = d.father LEFT JOIN dogs m ON m.id = d.mother WHERE d.id = ?");
            CRegisterIndex &index = *World().animals.FindIndex("");
            // Uses first as the work has left it and does not move on, so both sides show the same
            // rows. The work must therefore run before the yardstick.
            for (int row = first, last = row + kRows; row < last; ++row) {
                // Relies on the ids in SQLite being the record numbers of the document.
                select.Bind(index.m_entries[row]).Step();
                select.ReadRow();
                select.Reset();
            }
        });
}
BENCHMARK(ShowRows)->Iterations(200)->Unit(benchmark::kMillisecond);

// The yardstick takes every fiftieth dog.
void Coefficients(benchmark::State &state) {
    constexpr int kGenerations = 10, kSample = 50;
    CParentTables parents;
    for (int i = 0; i < kDogs; ++i)
        parents.Set(i, World().dogs[i].father, World().dogs[i].mother);
    CPublishedInbreeding published(parents);
    CAncestry ancestry(parents);
    // Before any timing, 201 dogs are worked out in both ways. A difference above rounding ends
    // the benchmark, since the speed of a wrong result would mean nothing.
    for (int i = 0; i < kDogs; i += 997) {
        published.MakeList(i, kGenerations);
        if (std::abs(published.Compute() - ancestry.Analyse(i, kGenerations).coefficient) > 1e-12)
            return state.SkipWithError("the coefficients differ");
    }
    Clock::duration work = Clock::duration::max(), yardstick = Clock::duration::max();
    for (auto _ : state) {
        // Without this, a turn could profit from what the previous one has worked out.
        ancestry.Reset();
        const auto start = Clock::now();
        for (int i = 0; i < kDogs; ++i)
            benchmark::DoNotOptimize(ancestry.Analyse(i, kGenerations).coefficient);
        work = std::min(work, Clock::now() - start);
        Clock::duration sum{};
        for (int i = 0; i < kDogs; i += kSample) {
            published.MakeList(i, kGenerations);
            // The clock starts after the list is made, so only the computation counts against the
            // yardstick.
            const auto middle = Clock::now();
            benchmark::DoNotOptimize(published.Compute());
            sum += Clock::now() - middle;
        }
        // The sample has 4,000 dogs; times 50 it stands for all 200,000, the number the work has
        // analysed.
        yardstick = std::min(yardstick, sum * kSample);
    }
    // A limit of 0.05 asks for at least twenty times the speed of the yardstick.
    Report(state, AtMost{0.05}, Ratio(work, yardstick));
}
BENCHMARK(Coefficients)->Apply(FiveTurns);

// The herd is expected to pass all checks, so this measures the cost of looking and not of
// reporting. A finding ends the benchmark with its text.
void ChecksWithNothingToFind(benchmark::State &state) {
    Compare(
        state, AtMost{1},
        [&] {
            CProgress progress;
            CStringArray findings;
            // ~0u has every bit set, so no check is left out by the mask.
            for (CRegister *reg : {&World().document.m_contacts, &World().animals})
                reg->GetTransientState().RunChecks(progress, ~0u, findings);
            if (!findings.IsEmpty())
                state.SkipWithError(findings[0]);
        },
        [] {
            // Does a single check with one join: it counts the dogs whose father has a sex other
            // than 1. All checks of both registers together may take no longer.
            CSqlite::CStatement select(World().sqlite, "SELECT count(*) FROM dogs d JOIN dogs f ON f.id = d.father "
                                                       "WHERE f.sex <> 1");
            select.Step();
            benchmark::DoNotOptimize(select.GetInt(0));
        },
        [] { // forgets what was found out before
            World().document.m_contacts.GetTransientState().Rebuild();
            World().animals.GetTransientState().Rebuild();
        });
}
BENCHMARK(ChecksWithNothingToFind)->Apply(FiveTurns);

} // namespace
