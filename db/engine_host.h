#pragma once

#include "core/program/modal_runner.h"
#include "db/document/record_history.h"

#include <memory>

struct CCmdHandlerInfo;
class CRecord;
class CRegister;
class CRegisterIndex;

// How far a long work is. This base shows nothing.
class CProgress {
public:
    virtual ~CProgress() = default;
    virtual void SetMessage(const CString & /*text*/) {}
    virtual void SetRange(int /*position*/, int /*total*/) {}
    virtual void SetPosition(int /*position*/) {} // also lets the user cancel
    virtual bool IsCancelled() const { return false; }
    virtual void ForbidCancel() {} // for the rest

    void Advance(int steps = 1) { SetPosition(m_position += steps); }
    void Start(int position, int total) { SetRange(m_position = position, total); }

private:
    int m_position = 0;
};

// The window in which a record is edited.
class CRecordWindow : public CModalRunner {
public:
    virtual BOOL HasChanged() const = 0; // has the user changed the record?
};

// A menu that records put their commands in. Texts come ready, with every "&" of a name doubled; an empty one stands
// for the command's own text.
class CRecordMenu {
public:
    virtual ~CRecordMenu() = default;
    virtual bool IsEmpty() const = 0;
    virtual void AddSeparator() = 0;
    virtual void AddCommand(UINT command) = 0;
    virtual void AddRecordCommand(UINT command, const CRecord &record, const CString &text) = 0; // acts on that record
    virtual CRecordMenu &AddSubMenu(const CString &text, UINT pictureCommand) = 0;               // 0: no picture

    void SeparateItems() { // from what follows
        if (!IsEmpty())
            AddSeparator();
    }
};

// All that engine and record kinds ask of the world around them, except questions and notices
// (core/program/messages.h). This base answers as if there were no windows and the user had cancelled. The program sets
// one that opens windows, a test one that follows a script.
class CEngineHost {
public:
    virtual ~CEngineHost() = default;

    // --- Long work
    virtual void BeginWaitCursor() {}
    virtual void EndWaitCursor() {}
    enum ProgressIcon : UINT { kProgramIcon = 103, kWaitingIcon = 1505, kLoadingIcon = 1506, kSavingIcon = 1509 };
    struct CProgressOptions {
        CString caption = {}, message = {};
        bool canCancel = false;
        UINT icon = kWaitingIcon;
    };
    virtual std::unique_ptr<CProgress> ShowProgress(const CProgressOptions &) { return std::make_unique<CProgress>(); }

    // --- Windows
    struct CRecordWindowOptions {
        BOOL isNew;
        int flags; // the caller's, for the window of that kind
        CString caption;
        CWnd *parent;
    };
    virtual std::unique_ptr<CRecordWindow> CreateRecordWindow(CRecord &, const CRecordWindowOptions &) { return {}; }
    struct CPickOptions {
        int excludedRecord;
        CString title, prompt;
        CWnd *parent;
        int selectedRecord = kNoRecord; // at first
    };
    virtual int PickRecord(CRegisterIndex &, const CPickOptions &) { return kNoRecord; }
    // Which records of a list something is done with; FALSE when cancelled.
    virtual BOOL ChooseRecords(CRegisterIndex &, int /*currentRecord*/, int /*scope*/, CWnd * /*parent*/,
                               std::vector<int> & /*recordNos*/) {
        return FALSE;
    }
    // The commands that a record answers, as CCmdTarget::OnCmdMsg.
    virtual BOOL OnRecordCommand(CRecord &, UINT /*id*/, int /*code*/, void * /*extra*/, CCmdHandlerInfo *) {
        return FALSE;
    }

    virtual bool IsPromptSwitchedOff(const char * /*promptKey*/) { return false; }
    // Errors begin with "E", everything else is a warning.
    virtual void ShowReport(const CString & /*caption*/, const CStringArray & /*lines*/) {}

    // --- The list that is shown; none has register -1
    virtual CRecordHistoryElement GetShownPlace(const CRegistersDocument &) { return {}; }
    virtual BOOL ShowPlace(CRegistersDocument &, const CRecordHistoryElement &) { return FALSE; }
    virtual BOOL ActivateRegisterView(CRegistersDocument &, int /*registerNo*/) { return FALSE; }
    virtual void RedrawShownList(CRegistersDocument &) {}

    // --- Links of contacts. The program remembers whom it was, too.
    virtual void OpenWebLink(const CRecord & /*contact*/, const CString & /*address*/) {}
    virtual void OpenMailLink(const CRecord & /*contact*/, const CString & /*address*/) {}

    // --- Printers. FALSE: the one of this configuration cannot be used; the text then names the default printer.
    virtual BOOL CheckPrinterConfig(CString & /*configText*/) { return TRUE; }
    virtual BOOL IsResettingPrinters() { return FALSE; } // asked for on the command line
};
CEngineHost &EngineHost();
CEngineHost *SetEngineHost(CEngineHost *host); // null: the base; returns the one before

class CHostWaitCursor {
public:
    explicit CHostWaitCursor(bool isNeeded = true) : m_isOn(isNeeded) {
        if (m_isOn)
            EngineHost().BeginWaitCursor();
    }
    ~CHostWaitCursor() {
        if (m_isOn)
            EngineHost().EndWaitCursor();
    }
    CHostWaitCursor(const CHostWaitCursor &) = delete;
    CHostWaitCursor &operator=(const CHostWaitCursor &) = delete;

private:
    bool m_isOn;
};
