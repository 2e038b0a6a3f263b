#pragma once

// Private to the layer.

#include "platform/window/core/window_tree.h"

#include <QWidget>

// The widget that shows a top-level window. It copies pixels and reports what Qt tells it to the message queue; the
// program's code never runs inside its events.
class CHostWidget : public QWidget {
public:
    CHostWidget(CNode &node, bool popup);

    HWND GetWindow() const { return m_window; }
    bool IsPopup() const { return windowType() == Qt::Popup; }
    void ApplyStyle(const CNode &node);
    void SetIcon(HICON icon);
    void Place(const CRect &rect);
    CRect GetPlace() const;
    void SetLimits(CSize least, CSize most);
    void Show(int show, bool activate);
    int GetShowState() const;
    bool ResizeSurface(); // to the size of its window, keeping the pixels that remain; TRUE when it keeps none
    void MarkDirty(const QRegion &region);
    void ShowDirtyPixels();
    void Retire(); // its window is gone

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void SetFixed(bool fixed);
    void KeepTitleInSight();

    HWND m_window;
    std::shared_ptr<CSurface> m_surface;
    QRegion m_dirty;
    bool m_fixedSize = false;     // the user cannot change it
    bool m_isNewOnScreen = false; // shown or restored, and not painted since
};
