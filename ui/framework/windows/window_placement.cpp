#include "ui/framework/windows/window_placement.h"

#include "core/program/registry_key.h"
#include "platform/window/desktop/system_metrics.h"
#include "ui/framework/windows/window_functions.h"

#include <cstdio>

static bool IsFull(int mode) { return mode == CWindowPlacement::kFull || mode == CWindowPlacement::kAlsoFull; }

void CWindowPlacement::FromWindow(const CWnd *window, EMode mode) {
    if (!IsFull(mode)) {
        m_rect = window->GetWindowRect();
        return;
    }
    const WINDOWPLACEMENT placement = window->GetWindowPlacement();
    m_rect = placement.rcNormalPosition;
    m_iconized = placement.showCmd == SW_SHOWMINIMIZED;
    m_maximized = placement.showCmd == SW_SHOWMAXIMIZED || placement.restoresToMaximised;
}

void CWindowPlacement::Save(CRegistryKey &key, EMode mode) const {
    CString text;
    if (!IsFull(mode)) {
        text.Format("%d %d", m_rect.left, m_rect.top);
        key.SetString("TopLeft", text);
        return;
    }
    text.Format("%d %d %d %d", m_rect.left, m_rect.top, m_rect.right, m_rect.bottom);
    key.SetString("Rect", text);
    key.SetDWord("Iconized", DWORD(m_iconized));
    key.SetDWord("Maximized", DWORD(m_maximized));
}

void CWindowPlacement::Load(const CRegistryKey &key, EMode mode) {
    CString text;
    if (!IsFull(mode)) {
        CPoint place;
        key.QueryString("TopLeft", text);
        const bool isPlace = std::sscanf(text, "%d %d", &place.x, &place.y) == 2;
        m_rect = CRect(isPlace ? place : kCentred, CSize());
        return;
    }
    key.QueryString("Rect", text);
    if (std::sscanf(text, "%d %d %d %d", &m_rect.left, &m_rect.top, &m_rect.right, &m_rect.bottom) != 4 ||
        m_rect.IsRectEmpty())
        m_rect = kDefaultRect;
    DWORD flag = 0;
    if (key.QueryDWord("Iconized", flag))
        m_iconized = flag != 0;
    if (key.QueryDWord("Maximized", flag))
        m_maximized = flag != 0;
}

static CRect BringOntoScreen(const CRect &rect) { return IsOnScreen(rect) ? rect : FitRectInside(rect, GetWorkArea()); }

int CWindowPlacement::ToWindow(CWnd *window, EMode mode) const {
    if (!IsFull(mode)) {
        const bool keepsSize = mode == kPositionOnly || m_rect.IsRectEmpty();
        if (m_rect.TopLeft() == kCentred)
            window->CenterWindow();
        else
            window->MoveWindow(BringOntoScreen(keepsSize ? CRect(m_rect.TopLeft(), GetWindowSize(window)) : m_rect));
        return -1;
    }
    const int show = m_iconized ? SW_SHOWMINIMIZED : m_maximized ? SW_SHOWMAXIMIZED : SW_SHOWNORMAL;
    if (show == SW_SHOWNORMAL && !window->IsWindowVisible()) // it is shown when it is ready
        window->MoveWindow(BringOntoScreen(m_rect));
    else
        window->SetWindowPlacement({show, BringOntoScreen(m_rect), m_iconized && m_maximized});
    return show;
}
