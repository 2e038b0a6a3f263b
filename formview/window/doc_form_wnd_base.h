#pragma once

#include "db/record_numbers.h"
#include "ui/controls/canvas/zoom_scroll_wnd.h"

class CRegister;

// What a form window is to show: a form, by name or as its text, and a record. Every change only drops what was
// prepared, so that several in a row cost one preparation, at the next paint.
class CDocFormWndBase : public CZoomScrollWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    enum ESource { kTemplates, kForms }; // where names are looked up
    explicit CDocFormWndBase(ESource source) : m_source(source) {}

    void SetRecord(CRegister *reg, int recordNo);
    void SetFormName(const CString &name, BOOL redraw = TRUE);
    void SetFormText(const CString &text, BOOL redraw = TRUE);
    const CString &GetFormName() const { return m_formName; }
    CString GetFormText() const; // of whichever was given last; empty for an unknown name
    void Refresh();

protected:
    virtual void Relayout() = 0;

    static constexpr int kUnknownStamp = -1;
    CRegister *m_register = nullptr;
    int m_recordNo = kNoRecord;
    int m_changeStamp = kUnknownStamp; // of the document, when the form was prepared
    bool m_wasDocumentBusy = false;
    bool m_isNameNew = false;     // not shown yet
    bool m_isPlacingBars = false; // a scroll bar that comes or goes is no new size

private:
    void OnSize(UINT how, int cx, int cy);

    const ESource m_source;
    CString m_formName, m_formText;
    bool m_isByName = true;
};

const char *GetDocFormWndClass();
