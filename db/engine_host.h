#pragma once

#include "core/program/modal_runner.h"
#include "db/document/record_history.h"

#include <functional>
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
// (core/program/messages.h). The answers that stand here are those of a world without windows, whose user cancels.
struct CEngineHost {
    // --- Long work
    std::function<std::shared_ptr<void>()> showWaitCursor = [] { return nullptr; }; // for as long as that lives
    enum ProgressIcon : UINT { kProgramIcon = 103, kWaitingIcon = 1505, kLoadingIcon = 1506, kSavingIcon = 1509 };
    struct CProgressOptions {
        CString caption = {}, message = {};
        bool canCancel = false;
        UINT icon = kWaitingIcon;
    };
    std::function<std::unique_ptr<CProgress>(const CProgressOptions &options)> showProgress = [](auto &&...) {
        return std::make_unique<CProgress>();
    };

    // --- Windows
    struct CRecordWindowOptions {
        BOOL isNew;
        int flags; // the caller's, for the window of that kind
        CString caption;
        CWnd *parent;
    };
    std::function<std::unique_ptr<CRecordWindow>(CRecord &record, const CRecordWindowOptions &options)>
        createRecordWindow = [](auto &&...) { return nullptr; };
    struct CPickOptions {
        int excludedRecord;
        CString title, prompt;
        CWnd *parent;
        int selectedRecord = kNoRecord; // at first
    };
    std::function<int(CRegisterIndex &index, const CPickOptions &options)> pickRecord = [](auto &&...) {
        return kNoRecord;
    };
    // Which records of a list something is done with; FALSE when cancelled.
    std::function<BOOL(CRegisterIndex &index, int currentRecord, int scope, CWnd *parent, std::vector<int> &recordNos)>
        chooseRecords = [](auto &&...) { return FALSE; };
    // The commands that a record answers, as CCmdTarget::OnCmdMsg.
    std::function<BOOL(CRecord &record, UINT id, int code, void *extra, CCmdHandlerInfo *info)> onRecordCommand =
        [](auto &&...) { return FALSE; };

    std::function<bool(const char *promptKey)> isPromptSwitchedOff = [](auto &&...) { return false; };
    // Errors begin with "E", everything else is a warning.
    std::function<void(const CString &caption, const CStringArray &lines)> showReport = [](auto &&...) {};

    // --- The list that is shown; none has register -1
    std::function<CRecordHistoryElement(const CRegistersDocument &document)> getShownPlace = [](auto &&...) {
        return CRecordHistoryElement();
    };
    std::function<BOOL(CRegistersDocument &document, const CRecordHistoryElement &place)> showPlace = [](auto &&...) {
        return FALSE;
    };
    std::function<BOOL(CRegistersDocument &document, int registerNo)> activateRegisterView = [](auto &&...) {
        return FALSE;
    };
    std::function<void(CRegistersDocument &document)> redrawShownList = [](auto &&...) {};

    // --- Links of contacts. The program remembers whom it was, too.
    std::function<void(const CRecord &contact, const CString &address)> openWebLink = [](auto &&...) {};
    std::function<void(const CRecord &contact, const CString &address)> openMailLink = [](auto &&...) {};

    // --- Printers. FALSE: the one of this configuration cannot be used; the text then names the default printer.
    std::function<BOOL(CString &configText)> checkPrinterConfig = [](auto &&...) { return TRUE; };
    std::function<BOOL()> isResettingPrinters = [] { return FALSE; }; // asked for on the command line
};
extern CEngineHost g_engineHost;

class CHostWaitCursor {
public:
    explicit CHostWaitCursor(bool isNeeded = true) : m_cursor(isNeeded ? g_engineHost.showWaitCursor() : nullptr) {}

private:
    const std::shared_ptr<void> m_cursor;
};
