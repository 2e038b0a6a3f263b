/*
 * Translates system colour numbers into colours of the application's Qt palette. A table gives the
 * role and group for a number; the outlines, and the shadow on a dark face, are settled before it
 * is consulted. The palette is read anew in each call, so nothing has to be refreshed when it
 * changes.
 */
#include "platform/window/drawing/system_colours.h"

#include "platform/window/core/convert.h"

#include <QGuiApplication>
#include <QPalette>

COLORREF GetSysColor(int index) {
    struct Source {
        QPalette::ColorRole role = QPalette::Window;
        QPalette::ColorGroup group = QPalette::Active;
    };
    // Numbers without an entry keep the defaults of Source, so COLOR_BTNFACE, COLOR_MENU and
    // COLOR_DESKTOP give the active window colour.
    static constexpr auto kSources = [] {
        std::array<Source, kSystemColourCount> sources{};
        sources[COLOR_SCROLLBAR] = {QPalette::Midlight};
        sources[COLOR_ACTIVECAPTION] = {QPalette::Highlight};
        sources[COLOR_INACTIVECAPTION] = {QPalette::Mid};
        sources[COLOR_WINDOW] = {QPalette::Base};
        sources[COLOR_MENUTEXT] = {QPalette::WindowText};
        sources[COLOR_WINDOWTEXT] = {QPalette::Text};
        sources[COLOR_CAPTIONTEXT] = {QPalette::HighlightedText};
        sources[COLOR_APPWORKSPACE] = {QPalette::Mid};
        sources[COLOR_HIGHLIGHT] = {QPalette::Highlight};
        sources[COLOR_HIGHLIGHTTEXT] = {QPalette::HighlightedText};
        sources[COLOR_BTNSHADOW] = {QPalette::Dark};
        sources[COLOR_GRAYTEXT] = {QPalette::Text, QPalette::Disabled};
        sources[COLOR_BTNTEXT] = {QPalette::WindowText};
        sources[COLOR_BTNHIGHLIGHT] = {QPalette::Light};
        sources[COLOR_3DLIGHT] = {QPalette::Midlight};
        sources[COLOR_INFOTEXT] = {QPalette::ToolTipText};
        sources[COLOR_INFOBK] = {QPalette::ToolTipBase};
        sources[COLOR_HOTLIGHT] = {QPalette::Link};
        sources[COLOR_MENUHILIGHT] = {QPalette::Highlight};
        return sources;
    }();
    // Keeps the table from being read outside its 31 entries; such a number gives 0, which is
    // black.
    if (index < 0 || index >= kSystemColourCount)
        return 0;
    const QPalette palette = QGuiApplication::palette();
    // The face also tells whether the palette is dark: its lightness is then below that of the
    // window text.
    const QColor face = palette.color(QPalette::Active, QPalette::Window);
    // A factor of 140 divides the brightness by 1.4: a face of 240 gives about 171.
    if (index == COLOR_OUTLINE || index == COLOR_WINDOWFRAME || index == COLOR_3DDKSHADOW)
        return FromQt(face.darker(140));
    // Greyed texts and pictures are drawn in it too, which no shadow could show on a dark face.
    if (index == COLOR_BTNSHADOW && face.lightness() < palette.color(QPalette::WindowText).lightness())
        return GetSysColor(COLOR_GRAYTEXT);
    return FromQt(palette.color(kSources[index].group, kSources[index].role));
}
