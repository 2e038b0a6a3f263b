#pragma once

#include "ui/controls/edits/my_edit.h"
#include "ui/controls/looks/colour_popup.h"

// The button behind an edit box that shows a colour and its name. In a dialog's DoDataExchange:
//
//     DDX_ColourButtonCreate(exchange, kEditId, m_button, "The ~colour~ of the frame.", "Transparent");
//     DDX_Colour(exchange, kEditId, m_colour);
class CColourButton : public CFieldButton {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    // The top text names the automatic colour, which cannot be chosen without one.
    BOOL Attach(CHintToolTipCtrl *hints, const CString &hint, HWND window, CCustomColours *customColours,
                const CString &topText);

    COLORREF GetColour() const { return m_colour; }
    void SetColour(COLORREF colour);

    std::function<void()> m_onChosen; // by the user

    void OnPopupSelect(WPARAM wParam, LPARAM colour) override;
    void OnPopupClose() override { Enable(TRUE); }

protected:
    BOOL OnClicked() override;

private:
    CMyEdit m_field;
    CString m_topText;
    COLORREF m_colour = 0;
    CCustomColours *m_customColours = nullptr;
};

void DDX_ColourButtonCreate(CDataExchange *exchange, int editId, CColourButton &button, const CString &hint = {},
                            const CString &topText = {});
void DDX_Colour(CDataExchange *exchange, int editId, COLORREF &colour);
