#pragma once

#include "exchange/import/driver/import_options_dlg.h"
#include "exchange/import/driver/import_review_dlg.h"
#include "pictures/choosing/file_edit.h"

class CTransaction;

// The base of all importers: the source, the mode, and the import itself, which is kept whole or undone whole. It ends
// with IDOK after an import, and stays open after one that failed, was empty or was cancelled. docs/import.md has more.
class CImportFileDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    int DoModal() override;
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void UpdateControlStates() override;
    void OnOK() override;
    void OnCancel() override;

protected:
    // The list of that register comes to the front.
    CImportFileDlg(CRegistersDocument &document, UINT templateId, int registerNo, CStoredOptions stored, CWnd *parent);

    virtual CImportOptions &GetOptions() = 0;
    virtual void OnOptions() = 0;
    virtual std::unique_ptr<CImportReader> CreateReader() = 0; // for one import

    CRegistersDocument &m_document;
    CRegister &m_register; // that is filled last
    CImportManner m_manner;
    CUIntArray m_fileKinds;

private:
    struct COutcome {
        bool isCompleted = true, hasChanges = false, hasValues = false;
        int updated = 0, added = 0;
        CImportNotes notes;
    };

    void SaveOptions() { m_stored.save(GetOptions().ToText()); }
    BOOL Import();
    COutcome RunPasses(CImportReader &reader);
    BOOL RunDeferredJobs(CImportPass &pass);
    void TellWhyNothingChanged(const COutcome &outcome) const;
    void EndTransaction(CTransaction &transaction, bool commit);

    const CStoredOptions m_stored;
    CFileEdit m_fileButton;
    bool m_isImporting = false;
};

// An importer with its options, which its options dialog gets a copy of.
template <class Options> class TImporterDlg : public CImportFileDlg {
protected:
    TImporterDlg(CRegistersDocument &document, UINT templateId, int registerNo, const CStoredOptions &stored,
                 CWnd *parent)
        : CImportFileDlg(document, templateId, registerNo, stored, parent) {
        m_options.FromText(stored.text);
    }

    virtual std::unique_ptr<CImportOptionsDlg> CreateOptionsDlg(Options &options) = 0;

    Options m_options;

private:
    CImportOptions &GetOptions() final { return m_options; }
    void OnOptions() final {
        Options copy = m_options;
        if (CreateOptionsDlg(copy)->DoModal() == IDOK)
            m_options = copy;
    }
};
