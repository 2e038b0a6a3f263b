// What the wizards make without being asked. The forms of a new database lie in pictures/ready_forms of the build.

#include "core/files/paths.h"
#include "core/texts/texts.h"
#include "formview/printing/printer_device.h"
#include "formview/window/doc_form_wnd.h"
#include "formview/wizards/form_wizard.h"
#include "formview/wizards/form_wizards.h"
#include "platform/data/files/archive.h"
#include "tests/driver/print_server.h"
#include "tests/pedigree/show_dogs.h"

#include <gmock/gmock.h>

using testing::ContainsRegex;
using testing::HasSubstr;

namespace {

// Renews the form lists and prints single forms to PDF, whose text the tests then read. m_form
// keeps the layout of the last Print, so its page count can be asked for afterwards.
class ReadyForms : public CShowDogsTest {
protected:
    ReadyForms() {
        // The wizards must be registered before OnReset, which fills the emptied form lists again
        // with what they make.
        RegisterFormWizards();
        for (CRegister *reg : {&m_dogs, &m_contacts}) {
            reg->m_forms.RemoveAll();
            reg->OnReset();
        }
        std::filesystem::create_directories(m_folder.GetString());
    }

    // The text of its pages, with the columns kept.
    std::string Print(CRegister &reg, int recordNo, const CString &name) {
        const CString path = m_folder + "/" + name + ".pdf";
        EXPECT_TRUE(m_form.SetText(reg.m_forms.GetFormText(name))) << name;
        const CSize page = GetPageSize();
        // The sheet is larger than the page by 300 on each side, the same 300 by which pageRect is
        // shifted below.
        CPrinterDC pdf({page.cx + 600, page.cy + 600});
        m_form.PrepareForRecord(&reg, recordNo);
        EXPECT_TRUE(m_form.Layout(&reg, &pdf, page) && pdf.BeginPdf(path)) << name;
        // BeginPdf has already opened the first page, so a new one is begun only from the second
        // on.
        for (int i = 0; i < m_form.m_layout.pageCount; ++i) {
            if (i > 0)
                pdf.NewPdfPage();
            m_form.DrawPage(&pdf, {.page = i, .pageRect = CRect(CPoint(300, 300), page)});
        }
        EXPECT_TRUE(pdf.EndPdf());
        // pdftotext ends each page with a form feed, by which a test can tell the pages apart. The
        // path is quoted because form names hold spaces and commas.
        return ReadCommandOutput(("pdftotext -layout '" + path + "' -").GetString());
    }

    const CString m_folder = CombinePath(GetProgramFolder(), "pictures/ready_forms");
};

TEST_F(ReadyForms, EachPrintsTheDog) {
    const int dog = AddShowDog(5);
    EditRecord(m_contacts, m_breeder, [](CRecord &breeder) {
        breeder.SetText(field::Address, "High Fell Farm\r\nKirkby Lonsdale\r\nCumbria");
        breeder.SetText(field::Phone, "015242 70000");
        breeder.SetText(field::Email, "j_hartley@example.org");
    });
    EditRecord(m_dogs, dog, [](CRecord &record) {
        record.SetText(field::Name, "Windermoor K9000");
        record.SetText(field::UserText1, "Loves water");
        // Each of the 70 letters becomes a line, enough to push the last words on to another page.
        record.SetText(field::Notes, ReplaceAll(CString('x', 70), "x", "Won his class on a wet day.\r\n") + "The end.");
    });

    int printed = 0;
    for (const CString &name : m_dogs.m_forms.GetNames())
        if (m_dogs.Schema().FindBuiltInForm(name) < 0) {
            ++printed;
            EXPECT_THAT(Print(m_dogs, dog, name), HasSubstr("K9000")) << name;
            // Forms whose names end in one of these two ways must run over one page, and the
            // others must not. The count is that of the Print just above.
            EXPECT_EQ(m_form.m_layout.pageCount > 1, name.Right(5) == "Notes" || name.Right(11) == "All Details")
                << name;
        }
    // Without this count an empty list of forms would pass unnoticed.
    EXPECT_EQ(printed, 15);
    EXPECT_THAT(Print(m_dogs, dog, "Pedigree - 4 G Grid, Logo, Printed By Line"), ContainsRegex("Printed by [^ \n]"));
    // The form feed before the last words proves that they stand on a later page and were not cut
    // off.
    EXPECT_THAT(Print(m_dogs, dog, "Record Details - Notes"), ContainsRegex("\f[^\f]*The end"));
    EXPECT_THAT(Print(m_dogs, dog, "Record Details - General"), HasSubstr("j_hartley@example.org"));
}

TEST_F(ReadyForms, AContactListsHisDogs) {
    AddShowDog(3);
    EXPECT_THAT(Print(m_contacts, m_owner, "Dogs - Document Forms - Dogs Owned By"), HasSubstr("15 dogs found"));
    EXPECT_THAT(Print(m_contacts, m_breeder, "Dogs - Document Forms - Dogs Bred By"), HasSubstr("Bred By Hartley"));
}

TEST_F(ReadyForms, EveryTemplateAndLayoutIsSoundOnA4AndLetter) {
    for (const auto paper : {kPaperA4, kPaperLetter}) {
        CFakePrintServer server;
        server.m_papers = {{paper, {423, 423, 423, 423}}};
        // The server must have its one paper before the printers are read, and devices from the
        // round before must go, or the other paper could still be in use.
        RefreshPrinters();
        PurgePrinterDevices();
        for (CRegister *reg : {&m_dogs, &m_contacts}) {
            CDocFormWnd window(CDocFormWnd::kTemplates);
            window.CreateEx(0, GetDocFormWndClass(), "", WS_POPUP, CRect(0, 0, 200, 150), nullptr, 0);
            window.SetMode(CDocFormWnd::kPreview);
            window.SetRecord(reg, kNoRecord);
            // A failed ASSERT leaves only this lambda, so the remaining texts are still checked.
            const auto check = [&](const CString &name, const CString &text) {
                window.SetFormText(text);
                window.PrepareForm();
                ASSERT_TRUE(window.IsLaidOut()) << name;
                EXPECT_EQ(window.ValidateLayout(), "") << name;
                const CSize page = window.GetForm().m_layout.pageSize;
                // Letter is 8.5 inches wide, 5100 dots at 600 to the inch, which leaves 4500
                // between two margins of 300; A4 leaves 4361.
                EXPECT_EQ(std::min(page.cx, page.cy) == 4500, paper == kPaperLetter) << name;
            };
            for (const CString &name : reg->m_templates.GetNames())
                check(name, reg->GetTemplateText(name));
            for (const auto &wizard : reg->Schema().GetFormDefinitions())
                for (const auto &[key, text] : checked_cast<CWizardBase &>(*wizard).GetLayoutTexts())
                    check(key, text);
            window.DestroyWindow();
        }
    }
    PurgePrinterDevices();
}

TEST_F(ReadyForms, UnchangedTemplatesTakeNoRoomInTheFile) {
    const auto countBytes = [](CFormList &list) {
        CMemFile file;
        CArchive archive(&file, CArchive::store);
        list.Serialize(archive);
        // Closing writes out what the archive still buffers; the length would be short without it.
        archive.Close();
        return file.GetLength();
    };
    CFormList empty(FALSE);
    // An empty list comes to the same length, so none of the 268 templates is written.
    EXPECT_EQ(countBytes(m_dogs.m_templates), countBytes(empty));
    EXPECT_EQ(m_dogs.m_templates.m_texts.GetCount(), 268);
}

} // namespace
