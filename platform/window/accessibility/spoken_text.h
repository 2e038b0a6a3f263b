#pragma once

// Private to the layer.

#include "platform/data/base/types.h"

#include <QAccessibleTextInterface>

class CHostedText;

// What stands in an edit box, with its caret and selection, or what is chosen in a combo box.
class CSpokenText : public QAccessibleTextInterface {
public:
    explicit CSpokenText(HWND window) : m_window(window) {}

    QString GetText() const;

    void selection(int index, int *start, int *end) const override;
    int selectionCount() const override;
    void addSelection(int start, int end) override { setSelection(0, start, end); }
    void removeSelection(int index) override;
    void setSelection(int index, int start, int end) override;
    int cursorPosition() const override;
    void setCursorPosition(int position) override { setSelection(0, position, position); }

    QString text(int start, int end) const override { return GetText().mid(start, end - start); }
    int characterCount() const override { return int(GetText().size()); }
    QRect characterRect(int offset) const override;
    int offsetAtPoint(const QPoint &screen) const override;
    void scrollToSubstring(int start, int) override { setCursorPosition(start); }
    QString attributes(int offset, int *start, int *end) const override;

private:
    CHostedText *FindHosted() const; // null when nothing can be typed

    HWND m_window;
};
