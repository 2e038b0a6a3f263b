// What a first start can print. It lies in pictures/sample_forms of the build, to be looked at.

#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "core/terms/terms.h"
#include "forms/form/form.h"
#include "platform/data/base/scopes.h"
#include "platform/window/printing/printer_dc.h"
#include "tests/app/form_view_fixture.h"

#include <gmock/gmock.h>

#include <set>

namespace {

const std::set kMoreRows{11, 13, 29, 34, 57, 93}; // the other certificates only combine what these have

class SampleForms : public CFormViewTest {
protected:
    // m_pictures already has its value here, although it is declared last, because members are
    // initialised before the constructor's body runs.
    SampleForms() { std::filesystem::create_directories(m_pictures.GetString()); }

    // A part of the title is enough. Without a match the result is the record count, which is no
    // record's number, so the title asked for has to exist.
    static int Find(CRegister &reg, const char *title) {
        int recordNo = 0;
        while (recordNo < reg.GetRecordCount() && reg.GetRecordTitle(recordNo).Find(title) < 0)
            ++recordNo;
        return recordNo;
    }

    // On A4 with margins of half an inch. Returns its text.
    std::string Print(CRegister &reg, int recordNo, const CString &name) {
        CForm form;
        EXPECT_TRUE(form.SetText(reg.m_forms.GetFullText(name))) << name;
        const bool isPortrait = form.m_pageDecoration.m_printerPaperName == "Default-Portrait";
        // A4 at 600 dots per inch is 4961 by 7016, and half an inch is 300. Both margins together
        // take 600 from each direction, which leaves 4361 by 6416 in portrait.
        const CSize paper = isPortrait ? CSize(4961, 7016) : CSize(7016, 4961), page(paper.cx - 600, paper.cy - 600);
        CPrinterDC pdf(paper);
        const CString path = CombinePath(m_pictures, name + ".pdf");
        form.PrepareForRecord(&reg, recordNo);
        // Layout needs the record prepared above and sets the page count checked below. When it
        // fails, && keeps the PDF from being begun.
        EXPECT_TRUE(form.Layout(&reg, &pdf, page) && pdf.BeginPdf(path)) << name;
        EXPECT_EQ(form.m_layout.pageCount, 1) << name;
        form.DrawPage(&pdf, {.pageRect = CRect(CPoint(300, 300), page)});
        EXPECT_TRUE(pdf.EndPdf());
        return ReadPdfText(path.GetString());
    }

    const CString m_pictures = CombinePath(GetProgramFolder(), "pictures/sample_forms");
};

TEST_F(SampleForms, NoneLacksAPictureOrAField) {
    Use([&] {
        const CValueScope withLogo(g_bDefaultLogoIsPath, TRUE);
        for (const auto &[reg, title] : {std::pair<CRegister *, const char *>(&Document().m_animals, "Bramble"),
                                         {&Document().m_contacts, "Ashworth"}})
            for (const CString &name : reg->m_forms.GetNames()) {
                // Rows count from 1 here. Row 8 is still printed, row 9 is passed over, and row 11
                // is printed because it is in kMoreRows.
                if (const int row = reg->Schema().FindBuiltInForm(name) + 1; row > 8 && !kMoreRows.contains(row))
                    continue;
                const std::string text = Print(*reg, Find(*reg, title), name);
                // The dog's name has to appear on the contact's forms as well. RAMBLE also matches
                // capitals whose first letter is set apart from the rest.
                EXPECT_THAT(text, testing::ContainsRegex("Bramble|RAMBLE")) << name;
                // A field such as <FatherName> that was printed instead of filled in would leave
                // its '<' in the text.
                EXPECT_THAT(text, testing::Not(testing::ContainsRegex("[*][*]|[!<{~]"))) << name;
            }
    });
}

TEST_F(SampleForms, TheirLabelsFollowTheWordsOfTheDatabase) {
    Use([&] {
        CRegister &dogs = Document().m_animals;
        CTermMap words;
        words.SetAt("Breed", "Race");
        ApplyDatabaseTerms(words);
        g_mainDocHost.followWords();
        EXPECT_THAT(Print(dogs, Find(dogs, "Bramble"), "Pedigree - 4 G Copperplate - With Picture"),
                    testing::HasSubstr("Race:"));
        // The words apply to the whole process, so they are put back for the tests that follow.
        // The check above doesn't end the test when it fails, so this is reached then too.
        ApplyDatabaseTerms(CTermMap());
        g_mainDocHost.followWords();
    });
}

} // namespace
