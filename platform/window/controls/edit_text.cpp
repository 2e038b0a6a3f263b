/*
 * Converts an edit's text between its bytes and the letters that the widget shows, and positions
 * in the one to positions in the other. Both position functions walk the text in units measured by
 * ReadUnit, which have to agree with what ShowEditText produces.
 */
#include "platform/window/controls/edit_text.h"

#include "platform/data/base/code_page.h"

#include <QString>

#include <algorithm>

namespace {

struct CUnit { // what the caret steps over at once
    int bytes, shown;
};

// Needs a text that is not empty. An escaped letter is measured by decoding it and encoding it
// again; beyond U+FFFF it shows as two UTF-16 units.
CUnit ReadUnit(std::string_view text, bool multiLine) {
    constexpr std::size_t kLongestLetter = 12;
    if (multiLine && text.starts_with("\r\n"))
        return {2, 1};
    if (text[0] != '\x81')
        return {1, 1};
    const char32_t letter = TextToUnicode(text.substr(0, kLongestLetter)).toStdU32String()[0];
    const QString shown = QString::fromUcs4(&letter, 1);
    return {TextFromShown(shown).GetLength(), int(shown.size())};
}

} // namespace

QString ShowEditText(std::string_view text, bool multiLine) {
    QString shown = TextToUnicode(text);
    // CR LF goes first, or each pair would become two breaks.
    if (multiLine)
        shown.replace("\r\n", "\n").replace('\r', '\n');
    return shown;
}

CString ReadEditText(QString shown, bool multiLine) {
    if (multiLine)
        shown.replace(QChar::ParagraphSeparator, '\n').replace(QChar::LineSeparator, '\n').replace("\n", "\r\n");
    return TextFromShown(shown);
}

// With several lines, byte 2 of "a\r\nb" gives 1 and byte 3 gives 2.
int GetShownPosition(std::string_view text, int byte, bool multiLine) {
    int shown = 0;
    const int end = std::min(byte, int(text.size()));
    for (int at = 0; at < end;) {
        const CUnit unit = ReadUnit(text.substr(at), multiLine);
        at += unit.bytes;
        if (at <= end) // a place inside a unit counts as its start
            shown += unit.shown;
    }
    return shown;
}

// A place inside a unit is moved to the unit's end, not to its start.
int GetBytePosition(std::string_view text, int shown, bool multiLine) {
    int at = 0;
    for (int passed = 0; passed < shown && at < int(text.size());) {
        const CUnit unit = ReadUnit(text.substr(at), multiLine);
        at += unit.bytes;
        passed += unit.shown;
    }
    return at;
}
