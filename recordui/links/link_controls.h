#pragma once

#include "ui/controls/looks/text_sample_button.h"

class CRecordLink;

// The controls of a record link. A letter typed on any of them opens its list; Space presses.

class CRecordLinkNameBox : public CTextSampleButton {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    explicit CRecordLinkNameBox(CRecordLink &link);

    void SetNameStyle(const CString &styleText) { m_nameStyle = styleText; } // in place of the dialog's font
    void ShowName(const CString &name);
    void OpenPickList(char typedKey, bool isClicked);
    bool IsPopupOpen() const { return m_isPopupOpen; }

    void OnPopupSelect(WPARAM wParam, LPARAM recordNo) override;
    void OnPopupClose() override { m_isPopupOpen = false; }

protected:
    BOOL OnClicked() override;
    void DrawCaption(CDC &dc, const CRect &rect) const override;

private:
    UINT OnGetDlgCode() { return DLGC_WANTCHARS; } // as a button, the "&" of a name would give it a key
    void OnChar(UINT character, UINT repeat, UINT flags);

    CRecordLink &m_link;
    CString m_nameStyle;
    bool m_isPopupOpen = false;
};

// Clear, details, new.
class CRecordLinkEdit : public CFieldButton {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CRecordLinkEdit(CRecordLinkNameBox &nameBox, EGlyph glyph, std::function<void()> action);

private:
    UINT OnGetDlgCode() { return DLGC_BUTTON | DLGC_WANTCHARS; }
    void OnChar(UINT character, UINT repeat, UINT flags);

    CRecordLinkNameBox &m_nameBox;
};
