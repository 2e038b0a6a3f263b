/*
 * Runs the database checks through their modal dialog and looks for either a message or a report.
 * The steps are set up before the call, since they have to answer the dialog while the call is
 * still waiting.
 */
#include "recordui/database/inconsistency_checks.h"
#include "tests/recordui/conditions/field_dialogs.h"

namespace {

class InconsistencyChecks : public CKennelTest {
protected:
    void RunAll() {
        // Sets every bit of the mask, so that no check is left out.
        m_document.GetSettings().m_inconsistencyChecks = ~0u;
        const CSteps steps{[] { SavePicture(Top(), "checks"), Click(Top(), IDOK); }};
        CheckInconsistencies(m_document);
    }
};

TEST_F(InconsistencyChecks, ReportFindingsOrThatThereAreNone) {
    const int rosie = AddDog({.name = "Rosie", .isMale = TRUE});
    AddDog({.name = "Rex", .father = rosie, .isMale = TRUE});
    m_messages.Expect("No database inconsistencies were found.");
    RunAll();
    // Rosie stays Rex's father but is female now, a contradiction for the second run to report.
    EditRecord(m_dogs, rosie, [](CRecord &dog) { dog.SetFlag(field::Sex, FALSE); });
    RunAll();
    EXPECT_FALSE(m_host.m_report.IsEmpty());
}

TEST_F(InconsistencyChecks, NeedAtLeastOneBox) {
    AddDog({.name = "Rex"});
    m_messages.Expect("You must select at least one check");
    const CSteps steps{[] { Click(Top(), IDOK), Click(Top(), IDCANCEL); }};
    CheckInconsistencies(m_document);
}

TEST_F(InconsistencyChecks, SayNothingWhenCancelledAtOnce) {
    struct CCancelled : CProgress {
        bool IsCancelled() const override { return true; }
    };
    // Says that it is cancelled from the first time it is asked, so the checks must end without a
    // report.
    g_engineHost.showProgress = [](auto &&...) { return std::make_unique<CCancelled>(); };
    for (int i = 0; i < 600; ++i)
        AddDog({.name = ("Rex " + std::to_string(i)).c_str(), .isMale = TRUE});
    RunAll();
    EXPECT_TRUE(m_host.m_report.IsEmpty());
}

} // namespace
