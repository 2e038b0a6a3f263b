// A million values of each type.

#include "bench/ratio.h"
#include "fields/base/field_value_ptr.h"
#include "fields/base/sort_key_context.h"
#include "fields/date/date_search.h"
#include "fields/links/reference_field_value.h"
#include "fields/money/currency_search.h"
#include "fields/number/int_search.h"
#include "fields/text/text_field_value.h"
#include "fields/text/text_match_data.h"
#include "fields/time/time_search.h"

#include <cstring>
#include <malloc.h>
#include <numeric>
#include <random>

namespace {

constexpr int kRecords = 1000000;
// All the overrides in CDogs that take a field number ignore it, so these numbers only tag values.
// The numbers, times, dates and amounts carry kOther, and the links carry kFather.
constexpr int kName = 1, kFather = 2, kOther = 3;

// Gives 5 to 24 characters. The set has 26 small letters, a space, 26 capitals, an apostrophe and
// one byte above 127, 55 in all, so the remainder 0 to 54 never reaches the closing null. A name
// can start or end with a space.
CString RandomName(std::mt19937 &random) {
    CString name;
    for (int length = 5 + int(random() % 20); length > 0; --length)
        name += "abcdefghijklmnopqrstuvwxyz ABCDEFGHIJKLMNOPQRSTUVWXYZ'\xE9"[random() % 55];
    return name;
}

// Dogs with a name and one more value; a father is one of the first ten thousand.
class CDogs : public CFieldRegister, public CFieldSchema {
public:
    // The fixed seed gives the same names in every run, so figures of two runs can be compared.
    // The position in names is the record number.
    CDogs() {
        std::mt19937 random(1);
        for (int i = 0; i < kRecords; ++i)
            names.emplace_back(kName, RandomName(random));
    }
    const CFieldSchema &Schema() const override { return *this; }
    // Links lead back into the same register, which is why a father's number can index names. The
    // cast drops const only because the interface wants a mutable pointer from a const method; the
    // object that Dogs() returns is not const.
    CFieldRegister *LinkedRegister(int) const override { return const_cast<CDogs *>(this); }
    void GetFieldLabel(CString &, int) const override {}
    void GetRecordTitle(CString &, int) override {}
    // Lends the address of an element of names, so that vector must not grow or be reordered once
    // the constructor is done. The record number is not checked and has to lie between 0 and
    // kRecords - 1.
    void LoadFieldValue(CFieldValuePtr &out, int recordNo, int, ValueVersion) override { out.Borrow(&names[recordNo]); }
    CTokenStore *TokenStore(int) override { return nullptr; }
    std::unique_ptr<CFieldValue> CreateFieldValue(int) const override {
        return std::make_unique<CTextFieldValue>(kName);
    }
    std::uint32_t FieldFlags(int) const override { return 0; }
    FieldKind GetFieldKind(int) const override { return FieldKind::Stored; }
    const CStringArray &ChoiceTexts(int) const override { return m_none; }
    const CStringArray &ImportPatterns(int) const override { return m_none; }
    int MainField() const override { return kName; }

    std::vector<CTextFieldValue> names;

private:
    CStringArray m_none;
};

// Built at the first call and then shared by the benchmarks. Sort calls it before MeasureRatio, so
// that making a million names does not count as sorting.
CDogs &Dogs() {
    static CDogs dogs;
    return dogs;
}

// Counts what is in use on the heap together with the blocks that malloc maps directly. Large
// arrays usually come as mapped blocks, and uordblks alone would miss them.
std::size_t GetAllocatedBytes() {
    const auto heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

// Fills a cache and sorts the record numbers through it; the yardstick sorts pairs of key and number.
template <class Value, class GetKey>
void Sort(benchmark::State &state, AtMost limit, AtMost bytesOfRecord, const std::vector<Value> &values, BOOL dynamic,
          GetKey getKey) {
    // The first value makes the compare data for the whole column, so the values must share one
    // type and field. It is passed on by reference and has to outlive keys. For links, dynamic
    // goes with the yardstick: TRUE where that compares record numbers, FALSE where it compares
    // names.
    const auto order = values[0].CreateCompareData(values[0].m_fieldId, Dogs(), dynamic);
    std::size_t bytes = 0;
    MeasureRatio(
        state, limit,
        [&] {
            // The difference covers what the constructor and the Fill calls leave allocated.
            // Whatever Finish takes or gives back is not in it.
            const std::size_t before = GetAllocatedBytes();
            CSortKeyContext keys(*order, Dogs(), kRecords);
            for (int i = 0; i < kRecords; ++i)
                keys.Fill(i, &values[i]);
            bytes = GetAllocatedBytes() - before;
            // Comes after the last Fill and before the sort, which reads the keys.
            keys.Finish();
            std::vector<int> records(kRecords);
            // The records start in ascending order, 0 to 999999, and only these numbers are
            // sorted; the values stay where they are.
            std::iota(records.begin(), records.end(), 0);
            const CSortKey key{&keys, TRUE};
            SortRecords(records, {&key, 1});
            benchmark::DoNotOptimize(records.data());
        },
        [&] {
            // The key comes first in the pair, so std::sort compares keys and falls back on the
            // record number for equal ones. Reserving beforehand keeps regrowth out of the
            // yardstick's time.
            std::vector<std::pair<decltype(getKey(values[0])), int>> pairs;
            pairs.reserve(kRecords);
            for (int i = 0; i < kRecords; ++i)
                pairs.emplace_back(getKey(values[i]), i);
            std::sort(pairs.begin(), pairs.end());
            benchmark::DoNotOptimize(pairs.data());
        });
    // The division is between integers and drops the fraction on purpose: 4,000,120 bytes for a
    // million records count as 4, so a small fixed overhead does not miss a limit of 4. The figure
    // is that of the last turn.
    Report(state, bytesOfRecord, double(bytes / kRecords), "whole bytes a record");
}

// The element type follows from what makeValue returns. The seed differs from that of the names
// but is fixed too, so a benchmark gets the same values in every run.
template <class MakeValue> auto MakeValues(MakeValue makeValue) {
    std::mt19937 random(2);
    std::vector<decltype(makeValue(random))> values;
    for (int i = 0; i < kRecords; ++i)
        values.push_back(makeValue(random));
    return values;
}

// The yardstick compares std::string, which means byte by byte, with capitals before small
// letters. It copies the text, so building the pairs also costs time there.
std::string GetName(const CTextFieldValue &value) { return std::string(value.m_text.View()); }

void SortTexts(benchmark::State &state) { Sort(state, AtMost{1.5}, AtMost{24}, Dogs().names, FALSE, GetName); }
BENCHMARK(SortTexts)->Unit(benchmark::kMillisecond);

void SortNumbers(benchmark::State &state) {
    // A million draws from a million possible numbers leave many duplicates, so ties are part of
    // the measured work.
    const auto values = MakeValues([](auto &random) { return CIntFieldValue(kOther, int(random() % 1000000)); });
    Sort(state, AtMost{2}, AtMost{4}, values, FALSE, [](const CIntFieldValue &value) { return value.m_value; });
}
BENCHMARK(SortNumbers)->Unit(benchmark::kMillisecond);

void SortTimes(benchmark::State &state) {
    const auto values =
        MakeValues([](auto &random) { return CTimeOfDayFieldValue(kOther, CTimeOfDay(int(random() % 1440))); });
    // The minutes of a day run from 0 to 1439 and fit in 16 bits, hence the limit of 2 bytes a
    // record.
    Sort(state, AtMost{2}, AtMost{2}, values, FALSE,
         [](const CTimeOfDayFieldValue &value) { return value.GetNumber(); });
}
BENCHMARK(SortTimes)->Unit(benchmark::kMillisecond);

// Dates of the last years, then of 500.
void SortDates(benchmark::State &state) {
    const int years = int(state.range(0));
    // Days stop at 28, so the date exists in any month. With 50 the years run from 1971 to 2020,
    // with 500 from 1521 to 2020.
    const auto values = MakeValues([years](auto &random) {
        return CDateFieldValue(kOther, CDate(2020 - int(random() % years), 1 + random() % 12, 1 + random() % 28));
    });
    // Fifty years have about 18,300 days and fit in 16 bits, which can tell 65,536 apart. Five
    // hundred years have about 182,600 and do not, so 4 bytes are allowed there.
    Sort(state, AtMost{2}, AtMost{years > 100 ? 4.0 : 2.0}, values, FALSE, [](const CDateFieldValue &value) {
        // Puts the year in front, then month and day: 7 March 2020 becomes 20200307, and the order
        // of these integers is that of the dates.
        return value.m_value.m_year * 10000 + value.m_value.m_month * 100 + value.m_value.m_day;
    });
}
BENCHMARK(SortDates)->Arg(50)->Arg(500)->Unit(benchmark::kMillisecond);

void SortAmounts(benchmark::State &state) {
    // Amounts have 0 to 4999 units and 0 to 99 hundredths, and about one in four is negative.
    const auto values = MakeValues([](auto &random) {
        return CCurrencyFieldValue(kOther,
                                   CCurrency(CMoney(int(random() % 5000), int(random() % 100), random() % 4 == 0)));
    });
    Sort(state, AtMost{2}, AtMost{8}, values, FALSE, [](const CCurrencyFieldValue &value) {
        // Units and hundredths are combined first and the sign applied last, as the amount keeps
        // it apart: a negative 12.34 gives 1234 and then -1234.
        const CMoney &amount = value.m_value.m_amount;
        const int total = amount.GetUnits() * 100 + amount.GetHundredths();
        return amount.IsNegative() ? -total : total;
    });
}
BENCHMARK(SortAmounts)->Unit(benchmark::kMillisecond);

// The numbers 0 to 9999 are valid indexes into the names of Dogs(). With a million links, a father
// turns up about a hundred times on average.
std::vector<CReferenceFieldValue> MakeFathers() {
    return MakeValues([](auto &random) { return CReferenceFieldValue(kFather, int(random() % 10000)); });
}

void SortLinks(benchmark::State &state) {
    // With TRUE the yardstick compares the fathers' record numbers; no name is looked up on that
    // side.
    Sort(state, AtMost{2}, AtMost{4}, MakeFathers(), TRUE,
         [](const CReferenceFieldValue &value) { return value.m_recordNo; });
}
BENCHMARK(SortLinks)->Unit(benchmark::kMillisecond);

void SortLinksByName(benchmark::State &state) {
    // The yardstick fetches and copies the father's name for each of the million links. The limit
    // stays at 4 bytes a record, too little to hold a name of 5 to 24 letters per link.
    Sort(state, AtMost{2}, AtMost{4}, MakeFathers(), FALSE,
         [](const CReferenceFieldValue &value) { return GetName(Dogs().names[value.m_recordNo]); });
}
BENCHMARK(SortLinksByName)->Unit(benchmark::kMillisecond);

// Anywhere, ignoring case.
void MatchTexts(benchmark::State &state) {
    CTextFieldMatchData condition(kName, CFieldMatchData::SpecificValue);
    condition.m_mode = 7;
    condition.m_pattern = "rex";
    MeasureRatio(
        state, AtMost{1},
        [&] {
            int found = 0;
            // A match adds 1. The sum gives the loop a result that DoNotOptimize can keep alive,
            // as in the yardstick below.
            for (const CTextFieldValue &name : Dogs().names)
                found += name.Matches(Dogs(), condition, CurrentValue);
            benchmark::DoNotOptimize(found);
        },
        [&] {
            int found = 0;
            for (const CTextFieldValue &name : Dogs().names)
                found += strcasestr(name.m_text, condition.m_pattern) != nullptr;
            benchmark::DoNotOptimize(found);
        });
}
BENCHMARK(MatchTexts)->Unit(benchmark::kMillisecond);

void PrintDates(benchmark::State &state) {
    MeasureRatio(
        state, AtMost{3},
        [] {
            // Years repeat after 70 turns, months after 12 and days after 28, so 420 different
            // dates come round again and again, from 1950 to 2019.
            for (int i = 0; i < kRecords; ++i)
                benchmark::DoNotOptimize(CDate(1950 + i % 70, 1 + i % 12, 1 + i % 28).Format("dd/mm/yyyy"));
        },
        [] {
            char text[16];
            for (int i = 0; i < kRecords; ++i) {
                // For i = 13 this writes 14/02/1963. Ten characters and the closing null fit into
                // the 16 bytes.
                snprintf(text, sizeof text, "%02d/%02d/%d", 1 + i % 28, 1 + i % 12, 1950 + i % 70);
                benchmark::DoNotOptimize(text);
            }
        });
}
BENCHMARK(PrintDates)->Unit(benchmark::kMillisecond);

// Each condition takes its pattern from another dog, so the texts vary; the count may not exceed
// kRecords.
std::vector<BYTE> StoreFilter(int conditions) {
    CFieldMatchDataArray filter;
    for (int i = 0; i < conditions; ++i) {
        auto condition = std::make_unique<CTextFieldMatchData>(kName, CFieldMatchData::SpecificValue);
        condition->m_pattern = Dogs().names[i].m_text;
        filter.Add(std::move(condition));
    }
    CMemFile file;
    CArchive archive(&file, CArchive::store);
    filter.Serialize(archive);
    // The archive buffers its output. It has to be closed before the bytes are taken from the
    // file, or the tail of the filter could be absent.
    archive.Close();
    return file.Detach();
}

void LoadTenfold(benchmark::State &state) {
    // Both inputs are stored before the measurement, so only loading is timed. Ten times the
    // conditions may take 12 times as long: linear work passes, while quadratic work would come
    // near 100.
    const std::vector<BYTE> once = StoreFilter(6000), tenfold = StoreFilter(60000);
    const auto load = [](const std::vector<BYTE> &bytes) {
        // The file is declared before the archive that points to it, and is therefore destroyed
        // after it.
        CMemFile file(bytes.data(), UINT(bytes.size()));
        CArchive archive(&file, CArchive::load);
        CFieldMatchDataArray filter;
        filter.Serialize(archive);
        benchmark::DoNotOptimize(filter.GetSize());
    };
    MeasureRatio(
        state, AtMost{12}, [&] { load(tenfold); }, [&] { load(once); });
}
BENCHMARK(LoadTenfold)->Unit(benchmark::kMillisecond);

} // namespace
