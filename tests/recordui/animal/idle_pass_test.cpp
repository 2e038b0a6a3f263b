/*
 * Checks that an idle pass over a settled ancestors page neither reads a dog from the register nor
 * repaints the page or its controls. The register counts its reads, and a message log watches for
 * paint messages.
 */
#include "db/transaction.h"
#include "tests/records/counted_kennel.h"
#include "tests/recordui/window/record_windows.h"

#include <gmock/gmock.h>

namespace {

using IdlePass = CRecordWindowTest;

TEST_F(IdlePass, OverTheAncestorsReadsAndPaintsNothing) {
    CCountedKennel kennel;
    kennel.OnNewDocument();
    int youngest = kNoRecord;
    CTransaction transaction(kennel);
    for (const char *name : {"Grandsire", "Sire", "Rex"}) {
        CRecord &dog = *kennel.m_animals.CreateRecord(nullptr, nullptr, CAnimalRecord::IsMale);
        dog.SetText(field::Name, name);
        // The exchange hands over the dog before and remembers this one, so Rex ends a line of
        // three and the page has ancestors to show.
        dog.SetReference(field::Father, std::exchange(youngest, dog.GetRecordNo()));
        kennel.m_animals.StoreNewRecord(dog);
    }
    transaction.Commit();

    Open(kennel.m_animals, youngest,
         {[] { GoToPage(kAncestors); },
          [&] {
              CMessageLog log{WM_PAINT};
              log.Watch(Page(), "page");
              for (const CWnd *control = Page().GetTopWindow(); control; control = control->GetNextWindow())
                  log.Watch(*control, "control");
              // Proves that the counter works before resetting it; otherwise the zero below would
              // mean nothing.
              EXPECT_GT(std::exchange(kennel.m_animals.m_reads, 0), 0);
              Top().SendMessage(WM_KICKIDLE);
              Settle();
              EXPECT_EQ(kennel.m_animals.m_reads, 0);
              EXPECT_THAT(log.Take(), testing::IsEmpty());
              Cancel();
          }});
}

} // namespace
