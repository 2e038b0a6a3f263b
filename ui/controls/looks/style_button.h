#pragma once

#include "persist/display_style.h"
#include "ui/framework/windows/field_button.h"

// What a display style is chosen from.
struct CStyleOffer {
    const CDisplayStyleOptions *options = nullptr; // outlives the button
    BOOL allowRestricted = FALSE;
    std::function<CString(const CString &label)> expandLabel = {}; // unset: only terms are expanded
    BOOL alignmentChoosable = FALSE;
};

// The "Change" button behind a read-only box that describes a display style. In a dialog's DoDataExchange:
//
//     DDX_StyleButtonCreate(exchange, kBoxId, m_button, "", {.options = &options});
//     DDX_Style(exchange, kBoxId, m_style);
class CStyleButton : public CFieldButton {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(CHintToolTipCtrl *hints, const CString &hint, HWND window, const CStyleOffer &offer);

    const CDisplayStyle &GetDisplayStyle() const { return m_style; }
    void SetStyle(const CDisplayStyle &style);
    void ShowCustom(bool isCustom); // for the time that the user's own texts stand in place of the style

    CStyleOffer m_offer;

protected:
    BOOL OnClicked() override;

private:
    using CFieldButton::Create;

    CDisplayStyle m_style;
};

void DDX_StyleButtonCreate(CDataExchange *exchange, int boxId, CStyleButton &button, const CString &hint,
                           const CStyleOffer &offer);
void DDX_Style(CDataExchange *exchange, int boxId, CDisplayStyle &style);
