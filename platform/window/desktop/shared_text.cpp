/*
 * Converts line ends and letters between the program's text and that of other programs.
 */
#include "platform/window/desktop/shared_text.h"

#include "platform/data/base/code_page.h"

#include <QString>

QString ShareText(const CString &text) { return TextToUnicode(text).replace("\r\n", "\n"); }

QString TakeSharedLines(QString shared) {
    // All line ends become LF first; otherwise CR LF would grow to CR CR LF.
    return shared.replace("\r\n", "\n").replace('\r', '\n').replace("\n", "\r\n");
}

BOOL TakeSharedText(const QString &shared, CString &text) { return TextFromUnicode(TakeSharedLines(shared), text); }
