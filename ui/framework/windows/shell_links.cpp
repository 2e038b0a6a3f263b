#include "ui/framework/windows/shell_links.h"

#include "core/program/messages.h"
#include "platform/data/base/code_page.h"
#include "platform/window/desktop/desktop.h"

#include <cctype>

namespace {

BOOL Open(const CString &target, BOOL (*desktop)(const CString &)) {
    if (g_shellOpener ? g_shellOpener(target) : desktop(target))
        return TRUE;
    WarningBox(nullptr, 0, "Failed to open %s", target.GetString());
    return FALSE;
}

CString PercentEncode(const CString &text) {
    CString encoded, code;
    for (const BYTE byte : TextToUtf8(text.View())) {
        code.Format(byte < 0x80 && std::isalnum(byte) ? "%c" : "%%%02X", byte);
        encoded += code;
    }
    return encoded;
}

} // namespace

BOOL OpenDocumentInShell(const CString &path) { return Open(path, OpenWithProgram); }

BOOL OpenLinkInShell(const CString &address) { return Open(address, OpenLink); }

BOOL OpenWebLink(const CString &address) {
    return OpenLinkInShell(address.Find("://") < 0 ? "http://" + address : address);
}

BOOL OpenMailLink(const CString &address, const CString &subject) {
    return OpenLinkInShell("mailto:" + address +
                           (subject.IsEmpty() ? CString() : "?subject=" + PercentEncode(subject)));
}
