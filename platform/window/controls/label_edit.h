#pragma once

// Private to the layer.

#include "platform/window/controls/edit.h"

#include <functional>
#include <optional>

// An edit box over the label of an item. Enter and a click elsewhere end it with its text, Escape without.
class CLabelEdit : public CEdit {
public:
    using Done = std::function<void(const std::optional<CString> &text)>;
    static HWND Open(CWnd &parent, const CRect &rect, const CString &text, Done done);

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void PostNcDestroy() override { delete this; }

private:
    void End(bool keepsText);

    Done m_done;
};
