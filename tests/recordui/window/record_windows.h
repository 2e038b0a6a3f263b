/*
 * Gives tests a database and the helpers to operate its real record windows. The constructor sets
 * the shared preferences and installs the window host; Add and Open then go through the register,
 * which shows a modal window, while the given steps work on the window on top. The destructor
 * checks the database after the test. A test that uses SampleDog should call AddSampleHerd first,
 * as a name that is not found is added.
 */
#pragma once

#include "core/program/preferences.h"
#include "records/sample_records.h"
#include "recordui/window/record_sheet.h"
#include "recordui/window/record_windows_host.h"
#include "tests/recordui/conditions/field_dialogs.h"
#include "tests/support/verify_database.h"

// A database whose records open their real windows.
class CRecordWindowTest : public CKennelTest {
protected:
    enum : int { kName = 39016, kFemale = 39014, kBorn = 39012, kBreeder = 41192, kOwner = 39018, kSurname = 39147 };
    // The values serve as page indexes, so their order must be that of the tabs. They hold only
    // while the ancestors page is shown; without it the later pages move up by one.
    enum EDogPage { kGeneral, kAncestors, kNotes, kUserFields, kAdmin };
    // These count controls from the link's own field in window order: kDetails is two controls
    // further on.
    enum ELinkButton { kClear = 1, kDetails, kNew };

    CRecordWindowTest() {
        // The preferences are globals which a test may change, so they are set anew for each test.
        g_strDataEntryDateFormat = g_strOutputDateFormat = "dd/mm/yyyy";
        g_bCoalesceMultipleSpaces = g_bAssumeBreederIsOwner = TRUE;
        g_bOverlappingAncestorEntry = FALSE;
        g_engineHost = MakeRecordWindowsHost();
    }
    ~CRecordWindowTest() override { ExpectSoundDatabase(m_document); }

    static CRecordSheet &Sheet() { return dynamic_cast<CRecordSheet &>(Top()); }
    static CWnd &Page() { return *Sheet().GetActivePage(); }
    static CWnd &GoToPage(int index) {
        EXPECT_TRUE(Sheet().SetActivePage(index));
        Settle();
        return Page();
    }
    static std::string Text(int id) { return Page().GetDlgItemText(id).GetString(); }
    static void Ok() { Click(Top(), IDOK); }
    static void Cancel() { Click(Top(), IDCANCEL); }

    static CWnd &After(const CWnd &dialog, int id, int steps) {
        CWnd *control = dialog.GetDlgItem(id);
        // Zero steps give the control with that id itself. The walk must end on an existing
        // control, since the result is dereferenced.
        while (steps--)
            control = control->GetNextWindow();
        return *control;
    }
    static void ClickAfter(const CWnd &dialog, int id, int steps) {
        const CWnd &control = After(dialog, id, steps);
        Click(control, control.GetClientRect().CenterPoint());
    }
    static void Pick(const CWnd &dialog, int linkId, const char *beginning) {
        dialog.GetDlgItem(linkId)->SetFocus();
        Type(beginning);
        Press(VK_RETURN);
    }

    // Both run the steps in the window. The first gives the new record, or kNoRecord.
    int Add(CRegister &reg, std::initializer_list<CSteps::Step> steps, int flags = 0) {
        // The script must be in place before AddRecord, which comes back only when the window has
        // closed.
        const CSteps script(steps);
        CRegister::CLock lock;
        int recordNo;
        reg.AddRecord({.windowFlags = flags}, lock, &recordNo);
        return recordNo;
    }
    bool Open(CRegister &reg, int recordNo, std::initializer_list<CSteps::Step> steps, int flags = 0) {
        const CSteps script(steps);
        CRegister::CLock lock;
        return reg.ShowRecordDetails(recordNo, flags, nullptr, lock);
    }

    int Link(int dog, int fieldId) { return m_dogs.GetRecord(dog).GetReference(fieldId); }

    void AddSampleHerd() {
        CTermMap terms;
        for (const char *person :
             {"DomesticBreeder1", "DomesticBreeder2", "DomesticBreeder3", "DomesticBreeder4", "DomesticBreeder5",
              "ForeignBreeder1", "ForeignBreeder2", "Vet1", "Vet2", "StudOwner1"})
            terms.SetAt(CString(person) + "Name", CString("Ms^^") + person);
        for (int row = 1; row <= 30; ++row) {
            const CString dog("animal" + std::to_string(row));
            terms.SetAt(dog + "name", SampleName(row));
            terms.SetAt(dog + "picture", "");
            terms.SetAt(dog + "title", "Ch");
        }
        InTransaction([&] {
            m_contacts.GetPrototype().AddSampleRecords(terms);
            m_dogs.GetPrototype().AddSampleRecords(terms);
        });
    }
    static CString SampleName(int row) {
        // Adding 100 keeps the numbers at three digits, so the names sort in the order of the
        // rows: "Dog 102" of row 2 comes before "Dog 110" of row 10.
        return CString("Dog " + std::to_string(100 + row) + " of the Long Green Meadows");
    }
    int SampleDog(int row) { return FindOrAddAnimalByName(m_dogs, SampleName(row)); }
};
