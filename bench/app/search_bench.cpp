// Finding and replacing stay quick. What each is measured against:
//   QuickSearch      200,000 dogs against 2,000: it halves the list
//   ChangeFindField  the same controls as the toolkit's own
//   ReplaceBreeds    1,000,000 dogs against 500,000

#include "bench/app/driven.h"
#include "bench/platform/toolkit/match_controls.h"
#include "bench/ratio.h"
#include "db/engine_host.h"
#include "fields/text/text_replace.h"
#include "recordui/replace/find_and_replace.h"
#include "recordui/search/find_dialogs.h"
#include "recordui/search/quick_search.h"
#include "ui/controls/lists/list_items.h"

namespace {

// Looks up the 26 beginnings "ba" to "bz". Halving takes about 11 steps for 2,000 dogs and 18 for
// 200,000, so the steps alone stay below a factor of 2. The limit of 5 leaves room for slower
// memory access in the larger list.
void QuickSearch(benchmark::State &state) {
    Program();
    CKennelDocument large, small;
    FillDocument(large, MakeHerd(200'000));
    FillDocument(small, MakeHerd(2000));
    const auto search = [](CKennelDocument &document) {
        return [&document] {
            for (char letter = 'a'; letter <= 'z'; ++letter)
                benchmark::DoNotOptimize(FindByBeginning(*document.m_animals.FindIndex(""), CString("b") + letter));
        };
    };
    MeasureRatio(state, AtMost{5}, search(large), search(small));
}
BENCHMARK(QuickSearch)->Iterations(20);

void ChangeFindField(benchmark::State &state) {
    constexpr int kFieldCombo = 39455;
    ShowHerd(100);
    TDriven<CFindRecordDlg> dialog(Document().m_animals, nullptr);
    // The measurement runs inside the open dialog, which is cancelled as soon as it ends.
    dialog.Drive([&] {
        const CWnd &combo = *dialog.GetDlgItem(kFieldCombo);
        int fieldId = field::Name;
        const auto change = [&] {
            // Goes back and forth between name and breed, so each change really switches the
            // field.
            fieldId = fieldId == field::Name ? field::Breed : field::Name;
            CListComboAdapter(combo).SelectItemData(-1, fieldId);
            // Selecting an item from code does not notify the parent window as a user's choice
            // does. The notification is therefore sent by hand, with the control's number in the
            // low word and the event in the high word.
            dialog.SendMessage(WM_COMMAND, MAKELONG(kFieldCombo, CBN_SELCHANGE), LPARAM(combo.m_hWnd));
            HandleMessages();
        };
        MeasureRatio(state, AtMost{1.5}, change, ShowToolkitMatchControls);
    });
}
BENCHMARK(ChangeFindField)->Iterations(50);

void ReplaceBreeds(benchmark::State &state) {
    Program();
    CKennelDocument large, small;
    FillDocument(large, MakeHerd(int(state.range(0))));
    // Half the dogs should take half the time, so a limit of 3 allows growth somewhat above the
    // linear factor of 2.
    FillDocument(small, MakeHerd(int(state.range(0) / 2)));
    CTextFieldReplace rule(field::Breed);
    // The rule does not look for one certain breed, so the work grows with the herd and not with
    // how often a breed occurs in it.
    rule.m_findKind = CFieldReplace::FindAnyValue;
    rule.m_newText = "Beagle";
    const auto replace = [&rule](CKennelDocument &document) {
        return [&] {
            CProgress progress;
            ReplaceInRecords(document.m_animals, document.m_animals.FindIndex("")->m_entries.GetNumbers(), rule,
                             progress);
        };
    };
    MeasureRatio(state, AtMost{3}, replace(large), replace(small));
}
BENCHMARK(ReplaceBreeds)->Apply(UpToAMillion)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
