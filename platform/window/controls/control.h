#pragma once

// Private to the layer: what all controls share. A handler may destroy the control at any time. Its object then lives
// until the running message ends, but has nothing more to say or to show: each call that reaches a handler returns
// FALSE.

#include "platform/window/core/window_tree.h"
#include "platform/window/drawing/system_colours.h"

#include <QStyle>

class QStyleOption;

class CControl : public CBehaviour {
public:
    using CBehaviour::CBehaviour;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    virtual void Paint() = 0;

    bool HasStyle(DWORD bits) const { return m_node.style & bits; }
    bool HasFocus() const { return GetFocusWindow() == m_node.handle; }
    CRect GetClient() const { return CRect(POINT{}, m_node.GetClientSize()); }
    const CFont &GetFont() const { return m_node.font ? *m_node.font : GetDefaultGuiFont(); }
    int GetTextHeight() const { return GetFont().GetMetrics().GetTextMetric().tmHeight; }
    void Redraw(bool erase = true) { InvalidateNode(m_node, nullptr, erase); }
    void Redraw(const CRect &client);

    // Erases the client area with what the parent answers to the message, and prepares the context for texts.
    void BeginText(CDC &dc, UINT colourMessage);

    // Shows one of the window's scroll bars while there is more than a page, which may change the client area.
    void UpdateBar(int bar, int count, int page, int position);

    bool TakeFocus();
    bool SendToParent(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *answer = nullptr);
    // An owner-drawn item, or the whole control: with the control's font, and the context as it was afterwards.
    bool SendDrawItem(CDC &dc, DRAWITEMSTRUCT &item);
};

// Where a message of a scroll bar leads to.
int GetScrollTarget(UINT code, int position, int at, int line, int page, int last);

// Parts of controls in the desktop's look. The state is that of an enabled or a disabled part, with what is added.
void PrepareOption(QStyleOption &option, CSize size, bool enabled, QStyle::State added = QStyle::State_None);
void DrawStyled(CDC &dc, POINT at, QStyle::ControlElement element, QStyleOption &option);
void DrawStyled(CDC &dc, POINT at, QStyle::PrimitiveElement element, QStyleOption &option);
