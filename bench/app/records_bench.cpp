// The window of a dog does not feel the size of the herd. What each is measured against:
//   OpenDog        1,000 dogs and 100 contacts; with its ancestors and its list of breeders
//   TypeName       the same
//   ShowAncestors  a page with as many plain buttons

#include "bench/app/driven.h"
#include "bench/ratio.h"
#include "db/transaction.h"
#include "recordui/animal/animal_sheet.h"

namespace {

constexpr int kName = 39016, kBreeder = 41192, kAncestorsPage = 1;

// The last dog gets four full generations, 2 + 4 + 8 + 16 = 30 ancestors, without repeats. With
// 1,000 dogs, 999 has the parents 998 and 997, 998 has 996 and 995, and so on to 985 with 970 and
// 969. This needs at least 31 dogs.
void Fill(CKennelDocument &document, int dogs) {
    std::vector<CHerdDog> herd = MakeHerd(dogs);
    // There is one contact for ten dogs. The remainder keeps the numbers of breeders and owners
    // below that count: 1,000 dogs refer to contacts 0 to 99.
    for (CHerdDog &dog : herd)
        dog.breeder %= dogs / 10, dog.owner %= dogs / 10;
    // Both show thirty ancestors.
    for (int i = 0; i < 15; ++i)
        herd[dogs - 1 - i].father = dogs - 2 - 2 * i, herd[dogs - 1 - i].mother = dogs - 3 - 2 * i;
    document.OnNewDocument();
    CTransaction transaction(document, CTransaction::Bulk);
    // Contacts go in before the dogs that refer to them.
    AddContacts(document.m_contacts, dogs / 10);
    AddDogs(document.m_animals, herd, 0, dogs);
    transaction.Commit(true);
}

// Opens the sheet of the last dog, the one with the thirty ancestors from Fill. The copy is given
// back with CancelEdit and the transaction is not committed, so the next turn finds the same herd.
void UseYoungest(CKennelDocument &document, const std::function<void(CAnimalSheet &)> &use) {
    const CTransaction transaction(document);
    CRecord &copy = *document.m_animals.BeginEdit(document.m_animals.GetRecordCount() - 1);
    {
        // The inner block destroys the sheet before CancelEdit gives back the copy it works on.
        TDriven<CAnimalSheet> sheet(copy, {FALSE, 0, "Dog", nullptr});
        sheet.Drive([&] { use(sheet); });
    }
    document.m_animals.CancelEdit(copy);
}

struct CHerds {
    explicit CHerds(benchmark::State &state) {
        Fill(large, int(state.range(0)));
        Fill(small, 1000);
    }
    CKennelDocument large, small;
};

void OpenDog(benchmark::State &state) {
    Program();
    CHerds herds(state);
    const auto look = [](CAnimalSheet &sheet) {
        checked_cast<CRecordLinkNameBox &>(*sheet.GetActivePage()->GetDlgItem(kBreeder)).OpenPickList(0, false);
        HandleMessages();
        // Sent to whichever window has the focus once the list is open, to close the list before
        // the page changes.
        CWnd::GetFocus()->SendMessage(WM_KEYDOWN, VK_ESCAPE);
        sheet.SetActivePage(kAncestorsPage);
        HandleMessages();
    };
    MeasureRatio(
        state, AtMost{1.5}, [&] { UseYoungest(herds.large, look); }, [&] { UseYoungest(herds.small, look); });
}
BENCHMARK(OpenDog)->Apply(UpToAMillion)->Iterations(10)->Unit(benchmark::kMillisecond);

void TypeName(benchmark::State &state) {
    Program();
    CHerds herds(state);
    const auto type = [](CAnimalSheet &sheet) {
        // The control is looked up once, when the lambda is made, so only typing and clearing are
        // timed.
        return [&edit = *sheet.GetActivePage()->GetDlgItem(kName)] {
            for (char letter : std::string_view("Rose Hill"))
                edit.SendMessage(WM_CHAR, letter);
            // Empties the box, so the next turn types the same name from the start.
            edit.SetWindowText("");
        };
    };
    // The sheets are nested so that both are open while MeasureRatio runs; opening them is not
    // part of the result. Each belongs to its own document, so the two edits do not meet.
    UseYoungest(herds.large, [&](CAnimalSheet &large) {
        UseYoungest(herds.small,
                    [&](CAnimalSheet &small) { MeasureRatio(state, AtMost{1.5}, type(large), type(small)); });
    });
}
BENCHMARK(TypeName)->Apply(UpToAMillion)->Iterations(20);

void ShowAncestors(benchmark::State &state) {
    // Turns the buttons of the template into ordinary ones that the toolkit draws itself. That
    // happens before the base class sets up the page, while the buttons have not yet been shown.
    struct CPlainPage : CMyPropertyPage {
        CPlainPage() : CMyPropertyPage(813) {}
        BOOL OnInitDialog() override {
            for (CWnd *control = GetTopWindow(); control; control = control->GetNextWindow())
                if (control->SendMessage(WM_GETDLGCODE) & DLGC_BUTTON)
                    control->ModifyStyle(BS_OWNERDRAW, BS_PUSHBUTTON);
            return CMyPropertyPage::OnInitDialog();
        }
    };
    Program();
    CKennelDocument document;
    Fill(document, 1000);
    Clock::duration fastest[] = {Clock::duration::max(), Clock::duration::max()};
    for (auto _ : state)
        for (int isPlain : {0, 1})
            UseYoungest(document, [&](CAnimalSheet &sheet) {
                // The plain page is added in both cases, so the two sheets have equal pages and
                // only the page being switched to differs.
                sheet.AddOwnPage(std::make_unique<CPlainPage>());
                const auto start = Clock::now();
                // The page just added is the last one, hence the count less one.
                sheet.SetActivePage(isPlain ? sheet.GetPageCount() - 1 : kAncestorsPage);
                HandleMessages();
                fastest[isPlain] = std::min(fastest[isPlain], Clock::now() - start);
            });
    // Index 0 is the ancestors page and index 1 the plain one, as in the loop over isPlain.
    Report(state, AtMost{2}, Ratio(fastest[0], fastest[1]));
}
BENCHMARK(ShowAncestors)->Iterations(10)->Unit(benchmark::kMillisecond);

} // namespace
