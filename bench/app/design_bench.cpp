// Designing a form is as quick as looking at one. What each is measured against:
//   ChangeBox        from OK until the form is painted, of choosing another dog
//   OrganiseBuiltIn  opening and OK with the built-in forms, of the same forms stored
//   PrintReport      10,000 lines against 1,000

#include "bench/app/program.h"
#include "bench/platform/toolkit/waiting.h"
#include "bench/ratio.h"
#include "core/program/commands.h"
#include "core/texts/numbers.h"
#include "formview/organise/organise_forms_dlg.h"
#include "formview/pane/doc_form_view.h"
#include "formview/pane/document_form_pane.h"
#include "formview/printing/printer_device.h"
#include "formview/reports/text_message_dlg.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/printers.h"
#include "ui/framework/dialogs/my_property_sheet.h"

namespace {

// Runs what opens a dialog, and presses OK as soon as that waits for the user.
template <class Open, class Fill> void AnswerOk(Open open, Fill fill) {
    // The hook is in place only while open runs. It holds fill and the dialog's answer by
    // reference, which is enough because open returns before they go out of scope.
    const CValueScope waiting(WhileWaiting(), std::function<bool()>([&] {
                                  CWnd &dialog = *GetModalOwner();
                                  fill(dialog);
                                  // Posted and not sent, so the command waits in the queue until
                                  // this function has returned and the dialog's own loop fetches
                                  // it.
                                  dialog.PostMessage(WM_COMMAND, IDOK);
                                  return true;
                              }));
    open();
}

// Compares the fastest change of the logo's width with the fastest choice of another dog, both up
// to the point where no message is left, so painting is included.
void ChangeBox(benchmark::State &state) {
    constexpr int kDogs = 2000, kWidthPercentage = 39081;
    ShowHerd(kDogs);
    auto &pane = checked_cast<CDocumentFormPane &>(*View().GetFormPaneWindow());
    auto &view = checked_cast<CDocFormView &>(*pane.GetFormView());
    pane.ShowForm("Pedigree - 5 G With Text Watermark");
    view.OnDesignMode();
    view.GetFormWindow().SelectBox("Logo");
    const CString before = view.GetDesignCopy().GetText();

    Clock::duration changing = Clock::duration::max(), choosing = changing;
    int turn = 0;
    for (auto _ : state) {
        Clock::time_point start = Clock::now();
        // Reads as ((++turn) % 2) * 50: turn 1 selects record 1949, turn 2 record 1999, turn 3
        // again 1949. Each turn thus has another dog to show.
        View().SelectRecord(kDogs - 1 - ++turn % 2 * 50, FALSE);
        HandleMessages();
        choosing = std::min(choosing, Clock::now() - start);

        AnswerOk([&] { view.OnBoxProperties(); },
                 [&](CWnd &dialog) {
                     auto &sheet = checked_cast<CPropertySheet &>(dialog);
                     sheet.SetActivePage(0);
                     // The width alternates between 30 and 31, so an OK has a real change to apply
                     // instead of the value of the turn before.
                     sheet.GetActivePage()->SetDlgItemText(kWidthPercentage, turn % 2 ? "30" : "31");
                     // Starts the clock again, so that opening the dialog and filling it in do not
                     // count.
                     start = Clock::now();
                 });
        HandleMessages();
        changing = std::min(changing, Clock::now() - start);
    }
    // Without this check, a dialog that ignored the new width would pass as a very quick one.
    if (view.GetDesignCopy().GetText() == before)
        state.SkipWithError("The box has not changed.");
    view.OnDesignMode();
    Report(state, AtMost{2}, Ratio(changing, choosing));
}
BENCHMARK(ChangeBox)->Iterations(10)->Unit(benchmark::kMillisecond);

// The map other holds the same forms with their full text stored. Each run of organise ends by
// swapping the two maps, so one lambda serves as work and as yardstick. This holds only while
// MeasureRatio calls the two in turn, the work first.
void OrganiseBuiltIn(benchmark::State &state) {
    CRegister &dogs = Document().m_animals;
    CNamedStringMap other = dogs.m_forms.m_texts;
    for (const CString &name : dogs.m_forms.GetNames())
        other.SetAt(name, dogs.m_forms.GetFullText(name));
    const auto organise = [&] {
        CString selected;
        // Nothing is filled in: the dialog is opened and closed with OK as it stands.
        AnswerOk([&] { OrganiseForms(dogs, selected); }, [](CWnd &) {});
        std::swap(dogs.m_forms.m_texts, other);
    };
    MeasureRatio(state, AtMost{1.2}, organise, organise);
}
BENCHMARK(OrganiseBuiltIn)->Iterations(10)->Unit(benchmark::kMillisecond);

// Offers a single queue with A4 paper and drops what is submitted, so no real printer takes part
// in the timing. It only counts the jobs, which lets the benchmark tell whether printing happened.
struct CForgetfulServer : CPrintServer {
    std::optional<CQueues> ListQueues() override { return CQueues{{"Laser"}, "Laser"}; }
    std::vector<CPaper> ListPapers(const CString &) override { return {{kPaperA4}}; }
    CString Submit(const CJob &) override { return ++jobs, CString(); }
    int jobs = 0;
};

void PrintReport(benchmark::State &state) {
    // Every line has nearly the same length, so 10,000 lines are about ten times the text of
    // 1,000. The limit of 11 therefore leaves a tenth for growth beyond the linear.
    const auto makeReport = [](int lines) {
        CString text;
        for (int line = 0; line < lines; ++line)
            text += "Dog " + FormatIntText(line) + " has a father who was born after him.\r\n";
        return text;
    };
    const CString longer = makeReport(10000), shorter = makeReport(1000);
    // Returns the server used before, so that a second call can put it back. Refreshing and
    // purging come after the switch, or printers known from the previous server could still be in
    // use.
    const auto use = [](CPrintServer *server) {
        CPrintServer *before = SetPrintServer(server);
        RefreshPrinters();
        PurgePrinterDevices();
        return before;
    };
    CMainDoc &document = Document();
    CForgetfulServer server;
    CPrintServer *before = use(&server);
    MeasureRatio(
        state, AtMost{11}, [&] { PrintInfo(&document, "Findings", longer, nullptr); },
        [&] { PrintInfo(&document, "Findings", shorter, nullptr); });
    // The server is a local object, so it must be replaced before it goes out of scope.
    use(before);
    if (server.jobs == 0)
        state.SkipWithError("Nothing was printed.");
}
BENCHMARK(PrintReport)->Iterations(2)->Unit(benchmark::kMillisecond);

} // namespace
