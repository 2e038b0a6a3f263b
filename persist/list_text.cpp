#include "persist/list_text.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"

#include <charconv>

namespace {

// What a damaged or hostile text may make us build.
constexpr int kMostItems = 1000000;
constexpr std::int64_t kMostBytes = 64 << 20;

struct Run {
    int repeat;
    int length; // of each item
};

void AppendNumber(std::string &text, int number, char end) {
    char digits[12];
    text.append(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
    text += end;
}

void AppendRun(std::string &text, const Run &run) {
    if (run.repeat > 1)
        AppendNumber(text, run.repeat, ':');
    AppendNumber(text, run.length, ',');
}

// Calls each(run, its first item) for every row of neighbours that are the same.
template <class Same, class Each> void ForEachRun(const CStringArray &items, Same same, Each each) {
    const CString *const end = items.GetData() + items.GetSize();
    for (const CString *first = items.GetData(), *next; first != end; first = next) {
        for (next = first + 1; next != end && same(*next, *first); ++next) {
        }
        each(Run{int(next - first), first->GetLength()}, *first);
    }
}

bool TakeNumber(std::string_view &rest, int least, int &number) {
    const std::size_t comma = rest.find(',');
    if (comma == std::string_view::npos || !ParseIntText(rest.substr(0, comma), number) || number < least)
        return false;
    rest.remove_prefix(comma + 1);
    return true;
}

bool TakeRun(std::string_view &rest, Run &run) {
    if (rest.empty() || !IsDigitChar(rest[0]))
        return false;
    std::size_t digits = 1;
    while (digits < rest.size() && IsDigitChar(rest[digits]))
        ++digits;
    run.repeat = 1;
    if (digits < rest.size() && rest[digits] == ':') {
        if (!ParseIntText(rest.substr(0, digits), run.repeat) || run.repeat < 2)
            return false;
        rest.remove_prefix(digits + 1);
    }
    return TakeNumber(rest, 0, run.length);
}

} // namespace

CString EncodeStringList(const CStringArray &items) {
    int runs = 0;
    std::size_t bytes = 0;
    ForEachRun(items, std::equal_to<>(), [&](const Run &run, const CString &) {
        ++runs;
        bytes += std::size_t(run.repeat) * run.length;
    });

    std::string text;
    text.reserve(bytes + 4 * std::size_t(runs) + 16);
    if (runs < items.GetSize() / 2) {
        text += 'r';
        AppendNumber(text, items.GetSize(), ',');
        AppendNumber(text, runs, ',');
        ForEachRun(items, std::equal_to<>(), [&](const Run &run, const CString &) { AppendRun(text, run); });
        ForEachRun(items, std::equal_to<>(), [&](const Run &, const CString &item) { text += item.View(); });
        return CString(std::move(text));
    }
    text += 'a';
    AppendNumber(text, items.GetSize(), ',');
    const auto sameLength = [](const CString &a, const CString &b) { return a.GetLength() == b.GetLength(); };
    ForEachRun(items, sameLength, [&](const Run &run, const CString &) { AppendRun(text, run); });
    for (const CString &item : items)
        text += item.View();
    return CString(std::move(text));
}

BOOL DecodeStringList(std::string_view text, CStringArray &items) {
    items.RemoveAll();
    const bool repeats = !text.empty() && text[0] == 'r';
    if (!repeats && (text.empty() || text[0] != 'a'))
        return FALSE;
    text.remove_prefix(1);
    int announced, runCount = kMostItems;
    if (!TakeNumber(text, 0, announced) || announced > kMostItems)
        return FALSE;
    if (announced == 0)
        return TRUE;
    if (repeats && !TakeNumber(text, 1, runCount))
        return FALSE;

    std::vector<Run> runs;
    std::int64_t count = 0, storedBytes = 0, bytes = 0;
    while (repeats ? int(runs.size()) < runCount : count < announced) {
        Run run;
        if (!TakeRun(text, run))
            return FALSE;
        runs.push_back(run);
        count += run.repeat;
        bytes += std::int64_t(run.repeat) * run.length;
        storedBytes += std::int64_t(repeats ? 1 : run.repeat) * run.length;
        if (count > (repeats ? kMostItems : announced) || bytes > kMostBytes)
            return FALSE;
    }
    if (storedBytes != std::int64_t(text.size()))
        return FALSE;

    items.Reserve(int(count));
    for (const Run &run : runs)
        for (int i = 0; i < run.repeat; ++i) {
            items.Add(CString(text.substr(0, run.length)));
            if (!repeats || i == run.repeat - 1)
                text.remove_prefix(run.length);
        }
    return count == announced;
}

CString EncodeIntList(const CUIntArray &values) {
    CString text = FormatIntText(values.GetSize());
    for (UINT value : values)
        text += "," + FormatUIntText(value);
    return text;
}

BOOL DecodeIntList(std::string_view text, CUIntArray &values) {
    values.RemoveAll();
    CStringArray pieces;
    SplitText(text, pieces, ",");
    int count;
    if (pieces.IsEmpty() || !ParseIntText(pieces[0].View(), count) || count < 0 || count >= pieces.GetSize())
        return FALSE;
    values.SetSize(count);
    for (int i = 0; i < count; ++i)
        if (!ParseUIntText(pieces[i + 1].View(), values[i])) {
            values.RemoveAll();
            return FALSE;
        }
    return TRUE;
}
