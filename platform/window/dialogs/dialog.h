#pragma once

#include "platform/data/resources/resources.h"
#include "platform/window/core/wnd.h"

// A window full of controls, most often from a source under resources/. Modal: DoModal. Modeless: Create, and its owner
// destroys it.
class CDialog : public CWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CDialog() = default;
    explicit CDialog(UINT templateId, CWnd *parent = nullptr) : m_templateId(templateId), m_pParentWnd(parent) {}

    BOOL Create(UINT templateId, CWnd *parent = nullptr);
    BOOL CreateIndirect(const CDialogSource &source, CWnd *parent = nullptr);
    void InitModalIndirect(const CDialogSource *source, CWnd *parent = nullptr); // kept until DoModal has ended
    // What EndDialog was given; -1 without a source. Without a parent, it belongs to whatever modal window is on top,
    // else to the main window.
    virtual int DoModal();
    void EndDialog(int result);

    // Expands the terms in the caption and all texts, then exchanges once. TRUE = the first tab stop gets the focus.
    virtual BOOL OnInitDialog();
    virtual void OnOK();
    virtual void OnCancel(); // also by Escape and the close box

    UINT GetTemplateId() const { return m_templateId; }
    void SetDefID(UINT id) { SendMessage(DM_SETDEFID, id); }

    BOOL PreTranslateMessage(MSG *message) override;
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override; // then owner, then application

protected:
    virtual BOOL CreateForModal(CWnd *owner);

    UINT m_templateId = kNoId;
    const CDialogSource *m_source = nullptr;
    CWnd *m_pParentWnd = nullptr;

private:
    LRESULT HandleInitDialog(WPARAM wParam, LPARAM lParam);
    void RunModal(CWnd *owner);
};

// Makes a window of the source, with its controls, for an object of any class: views are dialogs as well. Nothing is
// shown and WM_INITDIALOG not sent yet.
BOOL CreateDialogWindow(CWnd &window, const CDialogSource &source, DWORD style, DWORD exStyle, CWnd *parent);
// Sends WM_INITDIALOG, and leaves the focus for the time when the dialog is shown.
void InitDialogWindow(CWnd &window);
// The terms in its caption and in the texts of its controls.
void ExpandDialogTexts(CWnd &window);
CRect MapDialogUnits(const RECT &rect);
CWnd *GetModalOwner(); // the topmost modal window, else the main window
