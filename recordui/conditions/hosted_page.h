#pragma once

#include "recordui/conditions/field_page.h"
#include "ui/controls/creation/created_controls.h"

#include <span>

// The place of a page inside another dialog. The page's controls become children of that dialog itself, so that keys
// and radio buttons work as they do everywhere.
class CHostedPage {
public:
    // The standard controls of the sources are left out: their three buttons, and those named here.
    CHostedPage(EPageContext context, std::span<const UINT> standardIds)
        : m_context(context), m_standardIds(standardIds) {}

    CFieldPage *Get() const { return m_page; }

    // In the tab order it follows that control. The page before it keeps what was typed. FALSE when it is shown
    // already.
    BOOL Show(CMyDialog &dialog, CFieldPage &page, CPoint at, int afterId);
    void Leave(CMyDialog &dialog); // without reading its controls

    void EnableAll(CMyDialog &dialog, bool enable);

private:
    const EPageContext m_context;
    const std::span<const UINT> m_standardIds;
    CFieldPage *m_page = nullptr;
    CCreatedControls m_controls;
};

CPoint GetPlaceInGroupBox(const CWnd &box);
CPoint GetPlaceBelowCombo(const CWnd &combo); // in line with the label before it
