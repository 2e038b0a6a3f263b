/*
 * Gives each test a fresh folder, a clock that moves only when the test sets m_now, and a new
 * document made under these conditions. The constructor points the settings into the folder before
 * it creates the document, and the destructor removes the folder. ReadFile and CountContactsIn
 * look at the saved files apart from the document under test.
 */
#pragma once

#include "app/main_doc.h"
#include "core/files/files.h"
#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/records/kennel.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <unistd.h>

inline std::int64_t MakeTime(int month, int day, int hour = 12, int minute = 0, int second = 0) {
    return FromLocalTime({2026, month, day, hour, minute, second});
}

// A missing file reads as an empty string, like an empty one.
inline std::string ReadFile(const CString &path) {
    std::ifstream stream(path.GetString(), std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// A database in an empty folder, with a clock that stands still.
class CMainDocTest : public testing::Test {
protected:
    CMainDocTest() {
        std::filesystem::remove_all(m_folder.GetString());
        std::filesystem::create_directories(m_folder.GetString());
        CSettingsStore::Get().SetFolder(m_folder + "/settings");
        System().now = [this] { return m_now; };
        g_nBackupCount = 2;
        g_nAutoSaveMinutes = 0;
        m_document.OnNewDocument();
    }
    ~CMainDocTest() override { std::filesystem::remove_all(m_folder.GetString()); }

    CString Path(const char *name) const { return m_folder + "/" + name; }
    void SetContents(int number) { // something to recognise a file by
        m_document.BeginTransaction(1);
        CRecord &contact = *m_document.m_contacts.CreateRecord();
        contact.SetText(field::Surname, "Smith " + FormatIntText(number));
        m_document.m_contacts.StoreNewRecord(contact);
        m_document.Commit(TRUE);
    }
    int CountContactsIn(const char *name) {
        CMainDoc other;
        other.SetSmallMemoryLimits(TRUE);
        // A file that is missing or refused counts as 0, like one without contacts.
        return FileExists(Path(name)) && other.OnOpenDocument(Path(name)) ? other.m_contacts.GetRecordCount() : 0;
    }

private:
    // Declared first, so that DefineKinds has run before m_document, the last member, is
    // constructed.
    struct CKinds {
        CKinds() { DefineKinds(); }
    } m_kinds;

protected:
    // The process number keeps test programs that run side by side out of each other's folder.
    const CString m_folder = CString(testing::TempDir() + "main_doc_test" + std::to_string(getpid()));
    CValueScope<CSystem> m_system{System()};
    std::int64_t m_now = MakeTime(3, 1);
    CMessageScript m_messages;
    CHostScript m_host;
    const CValueScope<CMainDocHost> m_mainDocHost{g_mainDocHost};
    CMainDoc m_document;
};
