/*
 * Checks the text export at three levels: into a string, into a file, and through the dialogs that
 * choose a layout, edit its columns and rename user fields. The tests of dialogs create a CSteps
 * object before the modal call, and its steps then drive the windows while that call waits. A
 * message that the program will show is announced with m_messages.Expect before the action that
 * raises it. Expected texts are written out in full, so a changed heading, delimiter or order of
 * records shows at once.
 */
#include "tests/exchange/exchange_test.h"

#include "db/layouts/export_layout.h"
#include "exchange/fieldnames/field_names_dlg.h"
#include "exchange/text/export/output_field_list_editor.h"
#include "exchange/text/export/text_export_dlg.h"
#include "platform/window/desktop/desktop.h"
#include "tests/driver/full_disk.h"

namespace {

// Ids of controls in the layout editor, by which the steps click buttons and read lists.
enum : int { kEdit = 39815, kAvailable = 39817, kAdd = 39820, kChosen = 39826, kRemove };

class TextExportTest : public CExchangeTest {
protected:
    static CExportLayout Load(const CRegister &reg, const char *name) {
        CExportLayout layout;
        // EXPECT and not ASSERT, because ASSERT returns without a value and cannot stand in a
        // function that has a result.
        EXPECT_TRUE(layout.LoadFromList(reg.m_exportLayouts.m_texts, name));
        return layout;
    }

    // Records come out in the order of recordNos. The text has no byte order mark, unlike the file
    // that the round trip gets from WriteFile.
    static std::string Export(CRegister &reg, const CExportLayout &layout, const std::vector<int> &recordNos = {}) {
        CString text;
        CProgress progress;
        CTextExport(reg, layout).WriteText(text, recordNos, progress);
        return text.GetString();
    }
};

TEST_F(TextExportTest, ColumnsAndHeadings) {
    CExportLayout layout;
    layout.SetText(BuildExportLayoutText({"Name", "RegNo"}));
    layout.m_quotationKind = CExportLayout::DoubleQuotes;
    const int rex = AddDog({"Rex"}), zoe = AddDog({.name = "Zo\xEB [2]", .father = rex});
    EXPECT_EQ(Export(m_dogs, layout, {rex}), "\"Name\",\"Reg. No.\"\r\n\"Rex\",\"\"\r\n");

    // Replaces the second column by a custom one with its own heading. The part in brackets gives
    // text only for a dog with a father: Zoe gets "by Rex", while Rex gets an empty column.
    layout.m_fields[1] =
        CAdornedOutputField{.m_customLabel = "P\xE8re", .m_customText = "[e,by %,<FatherName>]"}.GetText();
    layout.m_quotationKind = CExportLayout::NoQuotes;
    layout.m_delimiterKind = CExportLayout::OtherDelimiter;
    layout.m_otherDelimiter = "";
    layout.m_removeDiacritics = TRUE;
    // Diacritics go from headings and values alike, as Pere and Zoe show. The brackets in the
    // plain name "Zoe [2]" stay, since they have a meaning in custom text only.
    EXPECT_EQ(Export(m_dogs, layout, {zoe, rex}), "Name,Pere\r\nZoe [2],by Rex\r\nRex,\r\n");
}

TEST_F(TextExportTest, TheBuiltInLayoutsHaveAHeadingForEachColumn) {
    const int pup =
        AddDog({.name = "Pup", .father = AddDog({.name = "Rex", .title = "Ch"}), .owner = AddContact("Lee", "Acme")});
    EXPECT_EQ(Export(m_contacts, Load(m_contacts, "Sample"), {0}),
              "Full Name,Phone,Kennel,Email,Web Site\r\nLee,,Acme,,\r\n");
    // This layout writes no line of headings, and its fourth column repeats the name.
    EXPECT_EQ(Export(m_dogs, Load(m_dogs, "FSpeed"), {pup}), "Pup,Rex,,Pup,\r\n");
    const std::string sample = Export(m_dogs, Load(m_dogs, "Sample"), {pup});
    EXPECT_THAT(sample, testing::EndsWith("\r\nPup,,,,,Lee,Ch Rex,,\r\n"));
    // A custom column without a label is headed "Custom", so the word would betray a column that
    // lacks a heading of its own.
    EXPECT_THAT(sample, testing::Not(testing::HasSubstr("Custom")));
    // Nine columns need eight commas, once in the headings and once in the record, which makes 16.
    // A heading left out or one too many would change the count.
    EXPECT_EQ(std::ranges::count(sample, ','), 2 * 8);
}

TEST_F(TextExportTest, CancelAndAFullDiskLeaveTheOlderFile) {
    struct CImpatient : CProgress {
        bool IsCancelled() const override { return true; }
    } impatient;
    const CExportLayout layout = Load(m_dogs, "FSpeed");
    // AddDog runs once here; the vector holds the same record number 5000 times. At 12 bytes a
    // line that makes some 60,000 bytes to write.
    const std::vector<int> many(5000, AddDog({"Rex"}));
    EXPECT_EQ(CTextExport(m_dogs, layout).WriteFile(GetPath("out.txt"), many, impatient),
              CTextExport::Result::Cancelled);
    EXPECT_FALSE(FileExists(GetPath("out.txt")));

    CProgress progress;
    m_messages.Expect("for write access");
    // The folder "no" does not exist, so opening the file fails before a record is written.
    EXPECT_EQ(CTextExport(m_dogs, layout).WriteFile(GetPath("no/out.txt"), many, progress),
              CTextExport::Result::Failed);
    m_messages.Expect("Failed to write to file");
    WriteFile("out.txt", "older");
    // The temporary CFullDisk lives to the end of this full expression, so the disk is full during
    // WriteFile and usable again when ReadFile looks at the older file.
    const auto result = (CFullDisk(100), CTextExport(m_dogs, layout).WriteFile(GetPath("out.txt"), many, progress));
    EXPECT_EQ(result, CTextExport::Result::Failed);
    EXPECT_EQ(ReadFile("out.txt"), "older");
}

TEST_F(TextExportTest, TheDialogWritesAFileOrTheClipboardAndRemembers) {
    const int rex = AddDog({"Rex"});
    AddDog({"Ann"});
    {
        CTextExportDlg dialog(nullptr, *m_dogs.FindIndex({}), rex);
        const CSteps steps{[&] {
            Choose(39443, "FSpeed");
            // The path is typed without an extension; the dialog adds .txt, as the message and the
            // file's name show.
            dialog.SetDlgItemText(39446, GetPath("out"));
            SavePicture(dialog, "export_text");
            Click(dialog, IDOK);
        }};
        m_messages.Expect("2 record(s) were exported to " + GetPath("out.txt"));
        EXPECT_EQ(dialog.DoModal(), IDOK);
        // Ann comes first although Rex was added first: the records follow the index given to the
        // dialog, not their numbers.
        EXPECT_EQ(ReadFile("out.txt"), "Ann,,,Ann,\r\nRex,,,Rex,\r\n");
    }
    CTextExportDlg dialog(nullptr, *m_dogs.FindIndex({}), rex);
    const CSteps steps{[&] {
        // The first dialog has stored its choices, and the path comes back with the extension
        // added.
        EXPECT_EQ(dialog.GetDlgItemText(39446), GetPath("out.txt"));
        // Limits the export to rex, the record handed to the constructor, so Ann is missing from
        // the clipboard.
        Choose(40066, "The currently selected");
        Click(dialog, 39447);
        Click(dialog, IDOK);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    CString text;
    GetClipboardText(text);
    EXPECT_STREQ(ToLf(text), "Rex,,,Rex,\n");
}

// --- The editor of layouts

TEST_F(TextExportTest, EditingKeepsWhatCanBeResolved) {
    const CExportLayout sample = Load(m_dogs, "Sample");
    CExportLayout layout = sample;
    // Adds a column that is there already, a text that is no field at all and a field with an
    // unknown name. Merely opening and confirming the editor drops the three, which leaves the
    // layout equal to the sample.
    for (const CString &text : {sample.m_fields[1], CString("damaged"), CAdornedOutputField{"Nonsense"}.GetText()})
        layout.m_fields.Add(text);
    const CSteps steps{[] { SavePicture(Top(), "export_layout"), Click(Top(), IDOK); }};
    EXPECT_TRUE(layout.Edit(nullptr, "Sample", FALSE, &m_dogs, 0));
    EXPECT_TRUE(layout.IsEqual(sample));
}

TEST_F(TextExportTest, ColumnsAreChosenAndCustomised) {
    CExportLayout layout;
    // Makes a step that is run later, so the name is captured by value; the pointer stays good
    // because the callers pass literals.
    const auto add = [](const char *name) -> CSteps::Step {
        return [=] { Choose(kAvailable, name), Click(Top(), kAdd); };
    };
    // Belongs to the first step: OK with an empty list is refused and the editor stays open for
    // the steps that follow.
    m_messages.Expect("You must set up at least one field in the right hand list");
    const CSteps steps{[] { Click(Top(), IDOK); },
                       add("Custom"),
                       [] {
                           // Adding Custom has opened a second dialog, which is now the one that
                           // Top returns.
                           Top().SetDlgItemText(40451, "<Surname>!");
                           SavePicture(Top(), "export_field");
                           Click(Top(), IDOK);
                       },
                       add("Phone"),
                       [] { Click(Top(), 40453), Top().SetDlgItemText(40450, "Tel"), Click(Top(), IDOK); },
                       [] {
                           // A label that differs from the field's own is shown behind it in
                           // brackets. Custom can still be chosen after it was added.
                           EXPECT_EQ(GetItems(kChosen), (Lines{"Custom", "Phone ('Tel')"}));
                           EXPECT_THAT(GetItems(kAvailable), testing::Contains("Custom"));
                           // Opens the column again, and the next step takes the label Tel back;
                           // that is why the final heading reads Phone.
                           Click(Top(), kEdit);
                       },
                       [] { Click(Top(), 40449), Click(Top(), IDOK); },
                       [] { Click(Top(), 39442); },
                       [] {
                           EXPECT_FALSE(Top().GetDlgItem(kAdd)->IsWindowEnabled());
                           Click(Top(), 39441);
                       },
                       [] { Click(Top(), 39434), Click(Top(), IDOK); }};
    EXPECT_TRUE(layout.Edit(nullptr, "New", TRUE, &m_contacts, 0));
    EXPECT_EQ(Export(m_contacts, layout, {AddContact("Lee")}), "Custom\tPhone\r\nLee!\t\r\n");
}

TEST_F(TextExportTest, ASecondListSharesTheAvailableFields) {
    // A bare dialog around the editor, which is told both here and in DoDataExchange that there is
    // a second list.
    struct CHost : CMyDialog {
        explicit CHost(CRegister &reg) : m_editor(reg, true) {}
        void DoDataExchange(CDataExchange *exchange) override { m_editor.DoDataExchange(exchange, true); }
        COutputFieldListEditor m_editor;
    } host(m_contacts);
    CDialogSource source = *FindDialogSource(490);
    for (const auto &[model, id] : {std::pair<UINT, UINT>(kChosen, 39822), {kAdd, 39818}}) {
        // Copies the control before changing its id and adding it. A reference into the vector
        // could dangle once push_back moves the elements. The model must exist in the dialog, as
        // the result of find is used unchecked.
        CControlSource control = *std::ranges::find(source.controls, model, &CControlSource::id);
        control.id = id;
        source.controls.push_back(control);
    }
    host.m_editor.m_first.texts = {CAdornedOutputField{"Fax"}.GetText()};
    host.m_editor.m_second.texts = {CAdornedOutputField{"Fax"}.GetText(),
                                    CAdornedOutputField{.m_customText = "x"}.GetText()};
    host.InitModalIndirect(&source);
    const CSteps steps{[&] {
        Choose(kAvailable, "Phone");
        host.GetDlgItem(39818)->SendMessage(BM_CLICK);
        Click(host, IDOK);
    }};
    EXPECT_EQ(host.DoModal(), IDOK);
    // Phone alone is left in the second list: Fax is taken by the first, and the custom text is
    // not kept either.
    EXPECT_EQ(host.m_editor.m_second.texts, CStringArray{CAdornedOutputField{"Phone"}.GetText()});
}

// --- Names of user fields

TEST_F(TextExportTest, UserFieldsGetNamesOfTheirOwn) {
    {
        const CSteps steps{[] { SavePicture(Top(), "field_names"), Click(Top(), IDOK); }};
        EditFieldNames(m_dogs);
    }
    // Confirming without an edit is enough to store the default names and to mark the document as
    // modified.
    EXPECT_STREQ(m_dogs.m_labelMap["g_str_u1"], "User Field 1\nUser Field 1\nUser1\nUser1\n0");
    EXPECT_TRUE(m_document.IsModified());

    const auto rename = [](const char *keys) {
        Top().GetDlgItem(39160)->SetFocus();
        // F2 starts editing the label in place; the newline at the end of the typed keys finishes
        // it before OK is clicked.
        Press(VK_F2);
        Type(keys);
        Click(Top(), IDOK);
    };
    m_messages.Expect("Field names may not be empty");
    // The first step deletes the name and is refused with the message above, so the dialog is
    // still open when the second types a proper one.
    const CSteps steps{[&] { rename("\b\n"), rename("Microchip\n"); }};
    EditFieldNames(m_dogs);
    EXPECT_STREQ(m_dogs.GetFieldLabel(field::UserText1), "Microchip");
}

} // namespace
