/*
 * Answers a screen reader's questions about text by looking the window up again on each call, so
 * only the handle is kept and a closed window gives empty results. FindHosted yields the live text
 * control if there is one; without it GetText falls back on the node's own text, the caret stands
 * at 0 and setting a selection does nothing.
 */
#include "platform/window/accessibility/spoken_text.h"

#include "platform/data/base/code_page.h"
#include "platform/window/controls/hosted_text.h"
#include "platform/window/core/window_tree.h"

CHostedText *CSpokenText::FindHosted() const {
    const auto node = FindNode(m_window);
    CHostedText *text = node && node->behaviour ? node->behaviour->GetHostedText() : nullptr; // it may be in the making
    return text && text->GetWidget() ? text : nullptr;
}

QString CSpokenText::GetText() const {
    const auto node = FindNode(m_window);
    if (!node)
        return {};
    const CHostedText *text = FindHosted();
    const QString shown = text ? text->GetText() : TextToUnicode(node->text);
    // One bullet for each UTF-16 unit, so that offsets and lengths still fit the hidden text:
    // "abc" becomes three bullets.
    return node->style & ES_PASSWORD && text ? QString(shown.size(), QChar(0x2022)) : shown;
}

void CSpokenText::selection(int, int *start, int *end) const {
    const CHostedText *text = FindHosted();
    const CTextSelection selection = text ? text->GetSelection() : CTextSelection();
    *start = selection.GetStart();
    *end = selection.GetEnd();
}

int CSpokenText::selectionCount() const {
    int start = 0, end = 0;
    selection(0, &start, &end);
    // The comparison serves as the count: 1 for a real selection, 0 for a bare caret.
    return start < end;
}

// Collapses the selection onto the caret, which keeps its place.
void CSpokenText::removeSelection(int) { setCursorPosition(cursorPosition()); }

void CSpokenText::setSelection(int, int start, int end) {
    if (CHostedText *text = FindHosted())
        text->Select({start, end});
}

int CSpokenText::cursorPosition() const {
    const CHostedText *text = FindHosted();
    return text ? text->GetSelection().caret : 0;
}

QRect CSpokenText::characterRect(int offset) const {
    const CHostedText *text = FindHosted();
    if (!text)
        return {};
    const QRect rect = text->GetLetterRect(offset);
    return {text->GetMouseWidget()->mapToGlobal(rect.topLeft()), rect.size()};
}

int CSpokenText::offsetAtPoint(const QPoint &screen) const {
    const CHostedText *text = FindHosted();
    return text ? text->GetPlaceAt(text->GetMouseWidget()->mapFromGlobal(screen)) : -1;
}

QString CSpokenText::attributes(int, int *start, int *end) const { // the same from end to end
    *start = 0;
    *end = characterCount();
    return {};
}
