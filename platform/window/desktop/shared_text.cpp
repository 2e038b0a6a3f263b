#include "platform/window/desktop/shared_text.h"

#include "platform/data/base/code_page.h"

#include <QString>

QString ShareText(const CString &text) { return TextToUnicode(text).replace("\r\n", "\n"); }

BOOL TakeSharedText(QString shared, CString &text) {
    return TextFromUnicode(shared.replace("\r\n", "\n").replace('\r', '\n').replace("\n", "\r\n"), text);
}
