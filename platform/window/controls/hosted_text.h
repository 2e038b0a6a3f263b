#pragma once

// Private to the layer: the text widgets of Qt that edit boxes host, one for a single line and one for several, behind
// the same few functions. They bring input methods, selection and undo. Places count the widget's letters.

#include "platform/data/base/types.h"

#include <QFocusEvent>
#include <QPointer>
#include <QWidget>

#include <functional>
#include <memory>

struct CTextSelection {
    int anchor = 0, caret = 0;
    int GetStart() const { return std::min(anchor, caret); }
    int GetEnd() const { return std::max(anchor, caret); }
};

class CHostedText {
public:
    struct COptions {
        HWND window; // which hosts it
        bool multiLine = false, wrap = false, password = false;
        Qt::Alignment alignment = Qt::AlignLeft;
    };
    static std::unique_ptr<CHostedText> Make(QWidget *parent, const COptions &options);
    virtual ~CHostedText();

    QWidget *GetWidget() const { return m_widget; } // null once its window is gone
    virtual QWidget *GetMouseWidget() const { return m_widget; }
    bool TakeEdited() { return std::exchange(m_edited, false); } // since the last call

    virtual QString GetText() const = 0;
    virtual void SetText(const QString &text) = 0;
    virtual CTextSelection GetSelection() const = 0;
    virtual void Select(CTextSelection selection) = 0;
    virtual void Insert(const QString &text) = 0; // in place of the selection
    virtual int GetPlaceAt(QPoint point) const = 0;
    virtual QRect GetLetterRect(int place) const = 0;
    virtual void SetReadOnly(bool readOnly) = 0;
    virtual void Undo() = 0;
    virtual void Redo() = 0;
    virtual bool CanUndo() const = 0;
    virtual void ShowCaret() = 0;

    // Lines, of a text that scrolls.
    struct CScrollState {
        int count = 1, page = 1, top = 0;
        friend bool operator==(const CScrollState &, const CScrollState &) = default;
    };
    virtual CScrollState GetScrollState() const { return {}; }
    virtual void ScrollTo(int /*line*/) {}

    std::function<void()> m_onLinesCounted = [] {}; // Qt lays the text out when it likes, last when it is first shown

protected:
    CHostedText(QWidget *widget, HWND window);
    void OnEdited() { m_edited = true; }

    // Goes with this object, while the widget stays a little longer and must not lose who else listens to it.
    QObject m_listener;

private:
    QPointer<QWidget> m_widget;
    std::unique_ptr<QObject> m_filter;
    bool m_edited = false;
};

HWND FindTextHost(const QObject &widget); // null for any other widget
