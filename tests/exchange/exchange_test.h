#pragma once

#include "core/texts/texts.h"
#include "db/layouts/import_layout.h"
#include "exchange/import/driver/import_file_dlg.h"
#include "platform/data/base/scopes.h"
#include "tests/driver/driver.h"
#include "tests/records/kennel.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

using Lines = std::vector<std::string>;

// A file of another program: zeros, but for what a test puts in.
class CFixtureFile : public std::string {
public:
    explicit CFixtureFile(std::size_t size) : std::string(size, '\0') {}

    CFixtureFile &Put(std::size_t offset, std::string_view bytes) {
        return replace(offset, bytes.size(), bytes), *this;
    }
    CFixtureFile &Put(std::size_t offset, std::initializer_list<int> bytes) {
        return Put(offset, std::string(bytes.begin(), bytes.end()));
    }
};

// An empty database, a folder for files, and the windows of layouts. Whatever a test does, the database ends sound.
class CExchangeTest : public CKennelTest {
protected:
    CExchangeTest();
    ~CExchangeTest() override;

    CString GetPath(const std::string &name) const { return CString(m_folder + "/" + name); }
    CString WriteFile(const std::string &name, const std::string &bytes) const; // its path
    std::string ReadFile(const std::string &name) const;

    // A line for each record: "Name=Rex|Father.Name=Max|Title=-|DateOfBirth?spring": a title not given, a date not
    // read. "instead:Dvorak" stands before a text that has lost letters. What keeps the reader from opening, and
    // "Cancelled", are lines too.
    static Lines Read(CImportReader &&reader);
    // Every cut and every changed byte of a file, from that place on, is read or refused.
    void DamageFile(const std::string &name, const std::string &bytes, const std::function<void()> &read,
                    std::size_t first = 0);

    // A layout of that name with commas, double quotes and no header, unless the change says otherwise.
    void SetImportLayout(CRegister &reg, const std::vector<CImportColumn> &columns,
                         const std::function<void(CImportLayout &)> &change = {});
    static constexpr char kLayout[] = "Test";

    // Presses Import, then takes the steps in whatever opens. TRUE when the importer ends by itself.
    BOOL RunImporter(CImportFileDlg &importer, std::initializer_list<CSteps::Step> steps = {});
    // The records of a register in the order of their numbers, each as that template makes it.
    static Lines List(CRegister &reg, const char *text);

    static CWnd &Top() { return *GetModalOwner(); }
    static Lines GetItems(int listId);
    static void Choose(int listId, const char *text); // the item that begins so

    const std::string m_folder;
    CString m_storedOptions;
    const CValueScope<CConfigItemHost> m_windows{g_configItemHost};
};
