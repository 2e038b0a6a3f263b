#pragma once

#include "core/terms/terms.h"
#include "db/engine_host.h"
#include "db/view_redraw_lock.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/settings_store.h"
#include "records/animal_record.h"
#include "records/kennel_document.h"
#include "records/record_kinds.h"
#include "tests/core/program/message_script.h"

#include <functional>

// The two record kinds, defined once for all tests of the program, with the standard words.
inline void DefineKinds() {
    static const bool isDone = [] {
        CSettingsStore::Get().SetFolder(CString(testing::TempDir() + "kennel_test")); // never written
        SetProductTerms();
        SetSpellingTerms();
        RegisterStandardTerms("/opt/stirpex");
        ContactDefinition();
        AnimalDefinition();
        return true;
    }();
    (void)isDone;
}

// A world without windows, in which the members below stand for the user. A test replaces other answers of
// g_engineHost as it likes; all are put back.
class CHostScript {
public:
    CHostScript() {
        g_engineHost.createRecordWindow = [this](CRecord &record, const auto &options) {
            m_caption = options.caption;
            return std::make_unique<CWindow>(*this, record);
        };
        g_engineHost.chooseRecords = [this](auto &, int, int, CWnd *, std::vector<int> &recordNos) {
            recordNos = m_chosenRecords;
            return TRUE;
        };
        g_engineHost.showReport = [this](const CString &, const CStringArray &lines) { m_report = lines; };
    }

    // What he does in a record's window; TRUE for OK. The record has changed when it is another one then.
    std::function<BOOL(CRecord &record)> m_editRecord;
    std::vector<int> m_chosenRecords;
    CString m_caption; // of the last window
    CStringArray m_report;

private:
    struct CWindow : CRecordWindow {
        CWindow(CHostScript &host, CRecord &record) : m_host(host), m_record(record) {}
        BOOL RunModal() override { return m_host.m_editRecord && m_host.m_editRecord(m_record); }
        CWnd *GetWindow() override { return nullptr; }
        BOOL HasChanged() const override {
            for (int fieldId : m_record.GetSchema().m_storedFields) {
                const CFieldValue *before = m_record.FindFieldValue(fieldId, ValueBeforeEdit);
                const CFieldValue *now = m_record.FindFieldValue(fieldId);
                if (now && !now->IsEqual(*before))
                    return TRUE;
            }
            return FALSE;
        }
        CHostScript &m_host;
        CRecord &m_record;
    };

    const CValueScope<CEngineHost> m_scope{g_engineHost, {}};
};

// A new database, with a user who answers what a test expects to be asked.
class CKennelTest : public testing::Test {
protected:
    CKennelTest() { m_document.OnNewDocument(); }

    struct CDog {
        const char *name;
        int father = kNoRecord, mother = kNoRecord;
        int isMale = CRecord::kUnknown;
        int breeder = kNoRecord, owner = kNoRecord;
        const char *breed = "";
        const char *title = "";
        CDate born = {};
    };
    // Both return the number of the new record; inside a transaction or, without one, in one of their own.
    int AddDog(const CDog &dog) {
        return AddRecord(m_dogs, [&dog](CRecord &record) {
            record.SetText(field::Name, dog.name);
            record.SetReference(field::Father, dog.father);
            record.SetReference(field::Mother, dog.mother);
            record.SetFlag(field::Sex, dog.isMale);
            record.SetReference(field::Breeder, dog.breeder);
            record.SetReference(field::Owner, dog.owner);
            record.SetText(field::Breed, dog.breed);
            record.SetText(field::Title, dog.title);
            record.SetDate(field::DateOfBirth, dog.born);
        });
    }
    int AddContact(const char *surname, const char *prefixes = "") {
        return AddRecord(m_contacts, [=](CRecord &record) {
            record.SetText(field::Surname, surname);
            record.SetText(field::Prefixes, prefixes);
        });
    }
    template <class Fill> int AddRecord(CRegister &reg, Fill fill) {
        int recordNo = kNoRecord;
        InTransaction([&] {
            CRecord &record = *reg.CreateRecord();
            recordNo = record.GetRecordNo();
            fill(record);
            reg.StoreNewRecord(record);
        });
        return recordNo;
    }
    template <class Change> void EditRecord(CRegister &reg, int recordNo, Change change) {
        InTransaction([&] {
            CRecord &copy = *reg.BeginEdit(recordNo);
            change(copy);
            reg.CommitEdit(copy);
        });
    }
    template <class Work> void InTransaction(Work work, int mode = 1) {
        const bool isOuter = !m_document.IsTransactionOpen();
        if (isOuter)
            m_document.BeginTransaction(mode);
        work();
        if (isOuter)
            m_document.Commit(TRUE);
    }

private:
    struct CKinds {
        CKinds() { DefineKinds(); }
    } m_kinds;

protected:
    CMessageScript m_messages;
    CHostScript m_host;
    CKennelDocument m_document;
    CRegister &m_contacts = m_document.m_contacts, &m_dogs = m_document.m_animals;
};
