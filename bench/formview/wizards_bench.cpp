// Templates cost little until one is wanted. What each is measured against:
//   ListTemplates     registering the wizards and listing their 268 templates, of making the texts
//   PreviewLayout     reading, laying out and drawing that form into a bitmap of the same size
//   ShowTemplateTree  the second page of New Form with 2,680 templates against 268

#include "bench/db/herd.h"
#include "bench/platform/toolkit/start.h"
#include "bench/platform/toolkit/waiting.h"
#include "bench/ratio.h"
#include "core/texts/numbers.h"
#include "formview/wizards/form_wizards.h"
#include "formview/wizards/new_form.h"
#include "formview/wizards/wizard_windows.h"
#include "pedigree/pedigree_forms.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/base/scopes.h"
#include "platform/window/printing/printer_dc.h"
#include "ui/controls/config_items/config_item_windows.h"

namespace {

// The order of the members matters: started registers kinds, forms and wizards before the document
// is constructed, and OnNewDocument runs when all members exist. The reference dogs points into
// the document beside it.
struct CNewDatabase {
    CNewDatabase() { document.OnNewDocument(); }

    // Runs for each database, so twice in ShowTemplateTree.
    struct CStarted {
        CStarted() {
            StartWithoutDisplay();
            SetPrintServer(nullptr);
            g_configItemHost = MakeConfigItemHost({});
            DefineKindsOnce();
            RegisterPedigreeForms();
            RegisterFormWizards();
        }
    } started;
    CKennelDocument document;
    CRegister &dogs = document.m_animals;
};

// Runs what opens a sheet, works in that as soon as it waits for the user, and cancels it.
template <class Open, class Work> void InSheet(Open open, Work work) {
    // Has to be in place before open(), which returns only when the sheet is closed; the work runs
    // from inside that call.
    const CValueScope waiting(WhileWaiting(), std::function<bool()>([&] {
                                  auto &sheet = checked_cast<CPropertySheet &>(*GetModalOwner());
                                  work(sheet);
                                  // Posted rather than sent: the cancel is handled after this
                                  // callback has returned, so the sheet is not closed under the
                                  // code that still uses it.
                                  sheet.PostMessage(WM_COMMAND, IDCANCEL);
                                  return true;
                              }));
    open();
}

void ListTemplates(benchmark::State &state) {
    CNewDatabase database;
    CFormList &templates = database.dogs.m_templates;
    // The first callback includes the registration. At 0.2 it may take a fifth of the time for
    // making the texts, which it could hardly keep if it made them all itself.
    MeasureRatio(
        state, AtMost{0.2},
        [&] {
            RegisterPedigreeForms();
            RegisterFormWizards();
            templates.AddDefaultItems(&database.document);
        },
        [&] {
            for (const auto &[name, placeholder] : templates.m_texts)
                benchmark::DoNotOptimize(templates.GetFullText(name));
        },
        [&] {
            // Empties both registries and the list, so that the next turn registers and lists from
            // nothing instead of finding its own entries.
            AnimalForms() = {};
            ContactForms() = {};
            templates.RemoveAll();
        });
}
BENCHMARK(ListTemplates)->Unit(benchmark::kMillisecond);

void PreviewLayout(benchmark::State &state) {
    constexpr int kPreview = 39247, kLayouts = 39473;
    constexpr char kLayout[] = "Logo+Details+Picture+Name & Address+Signature";
    CNewDatabase database;
    auto &wizard = checked_cast<CWizardBase &>(*database.dogs.Schema().FindFormDefinition("Pedigree"));
    // Runs inside the open sheet, as the page, its list of layouts and its preview exist only
    // there.
    const auto measure = [&](CPropertySheet &sheet) {
        CWnd &page = *sheet.GetActivePage(), &layouts = *page.GetDlgItem(kLayouts);
        auto &preview = checked_cast<CDocFormWnd &>(*page.GetDlgItem(kPreview));
        const auto choose = [&](const char *key) {
            // Looks for the whole text from the start of the list, so "Details" does not find the
            // longer entry that contains it.
            layouts.SendMessage(CB_SETCURSEL, layouts.SendMessage(CB_FINDSTRINGEXACT, -1, LPARAM(key)));
            // Setting the selection by message does not notify the parent. The page gets the
            // notification by hand, as if the user had picked the entry.
            page.SendMessage(WM_COMMAND, MAKELONG(kLayouts, CBN_SELCHANGE), LPARAM(layouts.m_hWnd));
            preview.UpdateWindow();
        };
        // The bitmap takes the preview's client size, so both sides fill the same number of
        // pixels.
        const CRect client = preview.GetClientRect();
        CPrinterDC printer(CPrinterName::OfPdfFile(), {kPaperA4, true});
        CBitmap bitmap;
        bitmap.CreateBitmap(client.Width(), client.Height());
        CDC dc;
        dc.SelectObject(&bitmap);
        // Starts with an empty form in each turn, so reading the layout is part of the yardstick,
        // as it is of the choice. The page size and the place of the page come from the preview.
        const auto byHand = [&] {
            CForm form;
            wizard.LoadLayout(kLayout, form);
            form.Layout(&database.dogs, &printer, preview.GetForm().m_layout.pageSize, CBox::kNoStretching);
            dc.FillRect(client, &kWhiteBrush);
            form.DrawPage(&dc, {.pageRect = preview.GetGeometry()->GetPageRects(0).printable,
                                .flags = kDrawPlaceholders | kDrawForScreen});
        };
        // Going back to "Details" in the last callback makes the next choice of kLayout a change
        // again.
        MeasureRatio(
            state, AtMost{1.5}, [&] { choose(kLayout); }, byHand, [&] { choose("Details"); });
    };
    int picture;
    InSheet([&] { wizard.RunWizard({database.dogs}, picture); }, measure);
}
BENCHMARK(PreviewLayout)->Unit(benchmark::kMillisecond);

// The time is written by the callback while the wizard waits, and returned once the sheet has been
// cancelled.
Clock::duration TimeSecondPage(CRegister &dogs) {
    constexpr int kName = 40444;
    Clock::duration taken{};
    InSheet([&] { RunNewFormWizard(dogs, dogs.m_forms.m_texts, nullptr); },
            [&](CPropertySheet &sheet) {
                // The name is filled in before the clock starts, so typing it is not part of the
                // time.
                sheet.GetActivePage()->SetDlgItemText(kName, "Mine");
                const Clock::time_point start = Clock::now();
                // The clock covers changing to the page with index 1 and drawing the whole sheet,
                // so work put off until painting counts too.
                sheet.SetActivePage(1);
                sheet.RedrawWindow();
                taken = Clock::now() - start;
            });
    return taken;
}

void ShowTemplateTree(benchmark::State &state) {
    CNewDatabase usual, crowded;
    // Adds nine copies, numbered 2 to 10, of each template to the database that already has the
    // originals: 268 x 10 = 2,680.
    for (const CString &name : usual.dogs.m_templates.GetNames())
        for (int copy = 2; copy <= 10; ++copy)
            crowded.dogs.m_templates.SetItem(name + " " + FormatIntText(copy), "text", 41);

    // Both start at the largest duration, so the first measured time replaces them. The smallest
    // of all turns is kept, which leaves out turns slowed by other work on the machine.
    Clock::duration few = Clock::duration::max(), many = few;
    for (auto _ : state) {
        // The two sizes take turns within one iteration, so a slow spell of the machine is likely
        // to hit both.
        few = std::min(few, TimeSecondPage(usual.dogs));
        many = std::min(many, TimeSecondPage(crowded.dogs));
    }
    Report(state, AtMost{11}, Ratio(many, few));
}
BENCHMARK(ShowTemplateTree)->Unit(benchmark::kMillisecond);

} // namespace
