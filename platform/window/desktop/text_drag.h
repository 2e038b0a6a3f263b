#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"

#include <optional>

class CWnd;

// Text that is dragged between windows, ours or those of other programs.

enum DROPEFFECT : UINT { DROPEFFECT_NONE = 0, DROPEFFECT_COPY = 1, DROPEFFECT_MOVE = 2 };

// What is dropped or pasted.
class COleDataObject {
public:
    BOOL AttachClipboard(); // FALSE when it holds no text
    bool IsDataAvailable() const { return m_text.has_value(); }

    std::optional<CString> m_text; // lines end with "\r\n"
};

// What is dragged or copied.
class COleDataSource {
public:
    BOOL SetClipboard() const;
    // Returns when the button is released, with one of the effects that were allowed or with none. Messages are handled
    // meanwhile.
    DROPEFFECT DoDragDrop(const CWnd &from, UINT effects) const;

    CString m_text;
};

// Takes text for one window, until it is revoked or either of them ends. Points are those of the client area, keys
// MK_SHIFT and MK_CONTROL.
class COleDropTarget {
public:
    COleDropTarget() = default;
    virtual ~COleDropTarget() { Revoke(); }
    COleDropTarget(const COleDropTarget &) = delete;
    COleDropTarget &operator=(const COleDropTarget &) = delete;

    BOOL Register(CWnd *window);
    void Revoke();

    virtual DROPEFFECT OnDragEnter(CWnd *window, const COleDataObject *data, UINT keys, CPoint at) = 0;
    virtual DROPEFFECT OnDragOver(CWnd *window, const COleDataObject *data, UINT keys, CPoint at) = 0;
    virtual void OnDragLeave(CWnd *window) = 0;
    virtual DROPEFFECT OnDropEx(CWnd *window, const COleDataObject *data, DROPEFFECT proposed, UINT allowed,
                                CPoint at) = 0;

private:
    HWND m_window;
};
