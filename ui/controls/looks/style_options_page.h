#pragma once

#include "ui/controls/looks/style_chooser_sheet.h"

#include <deque>

// One check box for each option of a range, in as many columns as the screen needs.
class CStyleOptionsPage : public CStyleChooserPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CStyleOptionsPage(UINT templateId, CStyleChooserSheet &chooser);

    static constexpr int kFirstBoxId = 100;

    void SetOptionRange(int first, int count);
    CSize Measure();
    void UpdateChoices(); // the style has settings for exactly those of these options that are ticked and have any

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    struct CEntry {
        int index; // among all options
        const CDisplayOption *option;
        int number;
        bool wasOn;
        CString caption;
        CRect rect;
        CButton box;

        bool IsOn() const { return box.m_hWnd ? box.GetCheck() : wasOn; }
    };

    CSize Layout(int heightLimit);
    int FindColumnEnd(int first, int heightLimit) const;
    int GetStep(int entry) const; // from the top of the one before
    void OnBoxClicked(UINT id);

    std::deque<CEntry> m_entries;
};
