#pragma once

#include "exchange/import/driver/import_notes.h"
#include "exchange/import/matching/import_pass.h"
#include "ui/controls/choices/my_list_box.h"
#include "ui/framework/dialogs/my_dialog.h"

// How much an importer asks and tells.
struct CImportManner {
    BOOL isAutomatic = TRUE;
    BOOL advisesOnLargeImports = TRUE;
    BOOL showsSummary = TRUE; // after Add All and Add Range
    BOOL showsFinalStatistics = FALSE;
    BOOL ignoresDecodeErrors = FALSE; // by the user's wish, for as long as the importer is open
};

// One pass of an import as the user sees it: each record of the source beside the one that it matches, to be added,
// skipped or amended; or all of them in one go, until one needs him.
class CImportReviewDlg : public CMyDialog, public CImportPass {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CImportReviewDlg(CWnd *importer, CRegistersDocument &document, CImportReader &reader, const CImportOptions &options,
                     CImportManner &manner, CImportNotes &notes, CPeopleFinder &people);

    BOOL Review(); // FALSE: cancelled. A pass without records shows nothing.
    bool HasSeenValues() const { return m_hasSeenValues; }

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void UpdateControlStates() override;
    void OnOK() override { IfEnabled<&CImportReviewDlg::OnAdd>(); }

private:
    // --- The buttons
    bool IsCommandEnabled() const {
        return m_state == CImportReader::Result::Record && !m_isAddingAll && !IsCancelled();
    }
    template <void (CImportReviewDlg::*Action)()> void IfEnabled() {
        if (IsCommandEnabled())
            (this->*Action)();
    }
    void OnAdd();
    void OnSkip();
    void OnSkipAll() { EndReview(CImportReader::Result::End); }
    void OnAddAll();
    void OnAddRange();
    void OnEditField();

    // --- Going through the source
    void AddRecords(int first, int last);
    int AddWhilePossible(int first, int last);
    BOOL AddRecord();
    void ReadNextRecord();
    void EndReview(CImportReader::Result how);

    // --- What is shown and asked
    void ShowRecord() override;
    CString FormatFieldLine(const CFieldValue &value, int link) const;
    CString FormatExistingLine(const CImportValue &item) const;
    BOOL AskMergeChoice(const CString &question, CMergeAnswer &answer) override;
    BOOL OnDecodeError(const CImportField &field, const CString &text) override;
    void OnLeftOut(CRegister &reg, int fieldId, const CString &text) override;
    void OnOtherField(const CString &name, const CString &ownName) override { m_notes.AddOtherField(name, ownName); }
    void OnTakenFor(int link, int recordNo) override;
    void OnUnnamed(int link, const CFieldValue &value) override;
    void OnOtherDog(const CString &nameAndReason) override { m_notes.AddOtherDog(nameAndReason); }
    void OnLettersLost(const CString &text, const CString &kept) override { m_notes.AddChanged(text, kept); }

    CImportReader &m_reader;
    CImportManner &m_manner;
    CImportNotes &m_notes;
    bool m_hasSeenValues = false;
    CImportReader::Result m_state = CImportReader::Result::Record;
    int m_recordNumber = 0;
    bool m_isAddingAll = false;
    CMyListBox m_importedList, m_existingList;
};
