/*
 * Carries the tests of import and export: it writes their files, runs a reader or the import
 * dialog over them, and turns the outcome into lines of text that are easy to compare. Read gives
 * a reader a target that only notes what it is handed, so no register changes. RunImporter goes
 * through the dialog instead, and List then shows what a register holds. Each test has its folder
 * from the constructor on; the destructor checks the database and removes the folder.
 */
#include "tests/exchange/exchange_test.h"

#include "db/layouts/export_layout.h"
#include "exchange/text/layout_windows.h"
#include "platform/data/base/scopes.h"
#include "tests/support/verify_database.h"
#include "ui/controls/config_items/config_item_windows.h"

#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace {

constexpr CConfigItemWindows kWindows[] = {{&CImportLayout::kClass, EditImportLayout, CreateLayoutOrganiser},
                                           {&CExportLayout::kClass, EditExportLayout, CreateLayoutOrganiser}};

// Gathers one record in m_line, in the order of the reader's calls. Read takes the line away after
// each record, or the next would be added to it.
class CListedValues : public CImportTarget {
public:
    void AddImportValue(CRegister &reg, std::unique_ptr<CFieldValue> value, int link) override {
        const auto getCode = [](const CRegister &owner, int fieldId) {
            return owner.GetFieldNameForm(fieldId, "(@,3)");
        };
        CString text = "-";
        if (value->HasValue())
            value->GetCanonicalText(text);
        // Link 0 stands for a field of the record itself. Otherwise the field belongs to the
        // linked register, so its code is looked up there and put behind that of the link.
        const CString name = link ? getCode(reg, link) + "." + getCode(*reg.LinkedRegister(link), value->m_fieldId)
                                  : getCode(reg, value->m_fieldId);
        AppendWithSeparator(m_line, name + "=" + text, "|");
    }

    void OnLeftOut(CRegister &reg, int fieldId, const CString &text) override {
        AppendWithSeparator(m_line, reg.GetFieldNameForm(fieldId, "(@,3)") + "?" + text, "|");
    }

    void OnLettersLost(const CString &, const CString &kept) override {
        AppendWithSeparator(m_line, "instead:" + kept, "|");
    }

    CString m_line;
};

} // namespace

// The process number keeps tests that run at the same time in different processes out of each
// other's folders.
CExchangeTest::CExchangeTest() : m_folder(testing::TempDir() + "exchange_test_" + std::to_string(getpid())) {
    std::filesystem::create_directories(m_folder);
    g_configItemHost = MakeConfigItemHost(kWindows);
}

CExchangeTest::~CExchangeTest() {
    // The document belongs to the base class, which is destroyed later, so it can still be checked
    // here.
    ExpectSoundDatabase(m_document);
    std::filesystem::remove_all(m_folder);
}

CString CExchangeTest::WriteFile(const std::string &name, const std::string &bytes) const {
    const std::filesystem::path path = m_folder + "/" + name;
    // The name may contain folders, as in "a/b.txt".
    std::filesystem::create_directories(path.parent_path());
    std::filesystem::remove(path); // quicker than emptying it
    std::ofstream(path, std::ios::binary) << bytes;
    return GetPath(name);
}

std::string CExchangeTest::ReadFile(const std::string &name) const {
    // Binary, so that line ends arrive as they were written. A missing file reads as empty.
    std::ifstream file(m_folder + "/" + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

Lines CExchangeTest::Read(CImportReader &&reader) {
    if (const CString error = reader.OpenSource(); !error.IsEmpty())
        return {error.GetString()};
    Lines lines;
    for (int pass = 0; reader.NextPass(pass); ++pass) {
        CListedValues values;
        CImportReader::Result result;
        // The loop leaves in result what ended the pass. Cancelled ends the whole reading;
        // anything else leads to the next pass, for which NextPass decides.
        while ((result = reader.ReadRecord(values)) == CImportReader::Result::Record)
            lines.emplace_back(std::exchange(values.m_line, {}).View());
        if (result == CImportReader::Result::Cancelled)
            return lines.push_back("Cancelled"), lines;
    }
    return lines;
}

void CExchangeTest::DamageFile(const std::string &name, const std::string &bytes, const std::function<void()> &read,
                               std::size_t first) {
    // Damaged files can raise questions; each is answered with yes, so that no read waits for a
    // person.
    const CValueScope agreeing(g_messageHost.show, [](auto &&...) { return IDYES; });
    // Three reads for each place: the file cut off before it, the byte as 0xFF, and the byte with
    // its lowest bit flipped, 'A' to '@'. A file of 100 bytes with first at 90 is read 30 times.
    for (std::size_t i = first; i < bytes.size(); ++i) {
        WriteFile(name, bytes.substr(0, i));
        read();
        for (const char byte : {'\xFF', char(bytes[i] ^ 1)}) {
            WriteFile(name, std::string(bytes).replace(i, 1, 1, byte));
            read();
        }
    }
    // Leaves the file whole for whatever the test does next.
    WriteFile(name, bytes);
}

void CExchangeTest::SetImportLayout(CRegister &reg, const std::vector<CImportColumn> &columns,
                                    const std::function<void(CImportLayout &)> &change) {
    CImportLayout layout;
    layout.m_ignoreHeader = FALSE;
    for (const CImportColumn &column : columns)
        layout.AddField(column);
    // Runs after the columns and the header setting, so it can override both.
    if (change)
        change(layout);
    reg.m_importLayouts.SetItem(kLayout, layout.GetText(), layout.m_itemId);
}

BOOL CExchangeTest::RunImporter(CImportFileDlg &importer, std::initializer_list<CSteps::Step> steps) {
    // These steps act on the importer itself once it is open. They must exist before DoModal,
    // which doesn't return until the dialog ends.
    const CSteps start{[&] {
        {
            // For the windows that open during the click; the inner block ends these steps before
            // the importer is looked at again.
            const CSteps inside(steps);
            Click(importer, IDOK);
        }
        // The importer has ended by itself, so there is no window left to close.
        if (!importer.ContinueModal())
            return;
        EXPECT_STREQ(importer.GetDlgItemText(IDCANCEL), "&Close");
        // Ends the dialog with IDCANCEL, which makes RunImporter return FALSE.
        Click(importer, IDCANCEL);
    }};
    return importer.CMyDialog::DoModal() == IDOK; // without the legal warning
}

Lines CExchangeTest::List(CRegister &reg, const char *text) {
    Lines lines;
    reg.ForEachRecordNo([&](int recordNo) { lines.emplace_back(reg.ExpandRecordTemplate(recordNo, text).View()); });
    return lines;
}

Lines CExchangeTest::GetItems(int listId) {
    // The list must exist in the window in front, since the pointer is used unchecked. The adapter
    // reads list boxes and combo boxes alike.
    const CListComboAdapter items(*Top().GetDlgItem(listId));
    Lines lines;
    for (int i = 0; i < items.GetCount(); ++i)
        lines.emplace_back(items.GetText(i).View());
    return lines;
}

void CExchangeTest::Choose(int listId, const char *text) {
    const Lines lines = GetItems(listId);
    // The first match counts, so the text must be long enough to tell similar items apart.
    const auto found = std::ranges::find_if(lines, [=](const std::string &line) { return line.starts_with(text); });
    ASSERT_NE(found, lines.end()) << text;
    CWnd &list = *Top().GetDlgItem(listId);
    CListComboAdapter(list).SetCurSel(int(found - lines.begin()));
    // Selecting from code sends no notice, as in Windows, so the window is told here.
    // LBN_SELCHANGE has the same value as CBN_SELCHANGE and therefore serves both kinds of list.
    Top().SendMessage(WM_COMMAND, MAKELONG(listId, LBN_SELCHANGE), LPARAM(list.m_hWnd));
}
