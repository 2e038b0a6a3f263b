/*
 * Reads texts in which "&" marks a letter, and fills in terms that stand between two "~".
 * TakePrefix removes the marks in place and RemoveMarks does so on a copy, while ExpandMarkedText
 * prepares a text so that TakePrefix reads it rightly later.
 */
#include "platform/window/drawing/marked_text.h"

#include "platform/data/base/code_page.h"

// Writing never overtakes reading, so no second buffer is needed. "&Save && E&xit" becomes "Save &
// Exit" and returns 8, the place of the x, as the last mark counts. A lone "&" at the end stays.
int TakePrefix(std::string &text) {
    int marked = -1;
    std::size_t to = 0;
    for (std::size_t from = 0; from < text.size(); ++from) {
        if (text[from] == '&' && from + 1 < text.size()) {
            ++from;
            if (text[from] != '&')
                marked = int(to);
        }
        text[to++] = text[from];
    }
    text.resize(to);
    return marked;
}

CString RemoveMarks(const CString &text) {
    std::string shown(text.View());
    TakePrefix(shown);
    return CString(shown);
}

char GetMnemonic(std::string_view text) {
    // The step inside the condition passes over both halves of "&&", so the second isn't taken for
    // a mark.
    for (std::size_t i = 0; i + 1 < text.size(); ++i)
        if (text[i] == '&' && text[++i] != '&')
            return LowerChar(text[i]);
    return 0;
}

CString ExpandMarkedText(const CString &text) {
    CString result;
    for (int start = 0; start < text.GetLength();) {
        // If the term isn't closed, or the host leaves it unchanged, just one character is copied
        // and the search goes on right after it, so the closing "~" may still open another term.
        const int end = text[start] == '~' ? text.Find('~', start + 1) : -1;
        const CString term = end < 0 ? CString() : text.Mid(start, end + 1 - start);
        CString word = term;
        g_stringHost.expandTerms(word);
        if (word == term) {
            result += text[start++];
            continue;
        }
        word.Replace("&", "&&");
        result += word;
        start = end + 1;
    }
    return result;
}
