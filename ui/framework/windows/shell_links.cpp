#include "ui/framework/windows/shell_links.h"

#include "core/program/messages.h"
#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"

#include <cctype>

namespace {

BOOL Open(const CString &target, const std::function<BOOL(const CString &)> &open, const CString &name) {
    if (open(target))
        return TRUE;
    const bool isPage = target.Right(5) == ".html" || target.Left(4) == "http";
    WarningBox(nullptr, 0, isPage ? "No web browser was found on this computer to show %s." : "Failed to open %s",
               name.GetString());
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

BOOL OpenDocumentInShell(const CString &path, const CString &name) {
    return Open(path, System().openWithProgram, name);
}

BOOL OpenLinkInShell(const CString &address) { return Open(address, System().openLink, address); }

BOOL OpenWebLink(const CString &address) {
    return OpenLinkInShell(address.Find("://") < 0 ? "http://" + address : address);
}

BOOL OpenMailLink(const CString &address, const CString &subject) {
    return OpenLinkInShell("mailto:" + address +
                           (subject.IsEmpty() ? CString() : "?subject=" + PercentEncode(subject)));
}
