/*
 * Carries the program's requests to the desktop through Qt: clipboard text, files and links to
 * open, and the busy cursor. Text is converted on its way to and from the clipboard. The wait
 * cursors share a nesting count and the cursor to restore.
 */
#include "platform/window/desktop/desktop.h"

#include "platform/data/base/code_page.h"
#include "platform/data/base/foreign_letters.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/wnd.h"
#include "platform/window/desktop/shared_text.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QGuiApplication>
#include <QUrl>

#include <algorithm>
#include <iostream>

bool HasDisplay() { return QGuiApplication::platformName() != QLatin1String("offscreen"); }
// With "xcb;offscreen" in the variable Qt falls back to the second when the first fails; a plain
// "offscreen" was chosen on purpose and gives false.
bool IsDisplayMissing() { return !HasDisplay() && qgetenv("QT_QPA_PLATFORM").startsWith("xcb"); }

int TellOnStandardError(const CString &text, const CString &, UINT type) {
    std::cerr << TextToUtf8(text) << std::endl;
    // The low four bits hold the set of buttons; all sets but the lone OK are answered with IDNO.
    return (type & 0xF) == MB_OK ? IDOK : IDNO;
}

BOOL SetClipboardText(const CString &text) {
    QGuiApplication::clipboard()->setText(ShareText(text));
    return TRUE;
}

BOOL GetClipboardText(CString &text) {
    TakeSharedText(QGuiApplication::clipboard()->text(), text);
    return !text.IsEmpty();
}

BOOL GetClipboardText(CString &text, CString &foreignWord) {
    // The clipboard is read once, so that word and text come from the same contents.
    const QString shared = TakeSharedLines(QGuiApplication::clipboard()->text());
    foreignWord = FindForeignWord(shared);
    text = TextWithForeignLetters(shared);
    return !text.IsEmpty();
}

BOOL OpenWithProgram(const CString &path) {
    return QDesktopServices::openUrl(QUrl::fromLocalFile(QString::fromLocal8Bit(PathToDisk(path).c_str())));
}

BOOL OpenLink(const CString &address) {
    static constexpr const char *kSchemes[] = {"http", "https", "ftp", "mailto"};
    // QUrl turns schemes into lower case, so "HTTP" passes too; an address without a scheme
    // matches none and is refused.
    const QUrl url(TextToUnicode(address));
    const bool known = std::any_of(std::begin(kSchemes), std::end(kSchemes),
                                   [&](const char *scheme) { return url.scheme() == QLatin1String(scheme); });
    return known && QDesktopServices::openUrl(url);
}

static int theWaits = 0;
static HCURSOR theCursorBefore;

CWaitCursor::CWaitCursor() {
    const HCURSOR before = SetCursor(LoadStandardCursor(EStandardCursor::wait));
    // Only the outermost object notes the old cursor: an inner one would note the wait cursor and
    // leave it standing.
    if (theWaits++ == 0)
        theCursorBefore = before;
}

CWaitCursor::~CWaitCursor() {
    if (--theWaits == 0)
        SetCursor(theCursorBefore);
}
