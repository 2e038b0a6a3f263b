#pragma once

// Private to the layer. Look and reactions of a scroll bar, for the bars that belong to windows and for the control.

#include "platform/window/core/messages.h"

#include <QStyle>

#include <functional>

class QPainter;

struct CScrollBarPart {
    bool vertical = false;
    bool enabled = true;
    CSize size;
    SCROLLINFO info;
    QStyle::SubControl pressed = QStyle::SC_None;

    int GetLimit() const; // the largest position
    void Draw(QPainter &painter, POINT at) const;
    QStyle::SubControl HitTest(POINT point) const;
    int GetThumbStart() const;
    int PositionOfThumb(int start) const; // when its thumb begins there
};

// Follows the mouse from its press on a bar to the release, and reports each step.
class CScrollTracker {
public:
    using Report = std::function<void(UINT code, int position)>;

    void Begin(const CScrollBarPart &bar, POINT point, Report report);
    void Move(const CScrollBarPart &bar, POINT point);
    void Repeat(const CScrollBarPart &bar); // the button is still held
    void End();
    bool IsActive() const { return m_pressed != QStyle::SC_None; }
    QStyle::SubControl GetPressed() const { return m_pressed; }
    int GetTrackPosition() const { return m_position; }

private:
    void Step();

    QStyle::SubControl m_pressed = QStyle::SC_None;
    Report m_report;
    POINT m_point;
    int m_grip = 0; // where the thumb was taken hold of
    int m_position = 0;
};
