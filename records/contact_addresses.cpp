/*
 * Turns the mail and web addresses stored with a contact into text that can go into a link, by
 * encoding the bytes of the one and checking the scheme of the other.
 */
#include "records/contact_addresses.h"

#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"

CString PrepareMailAddress(CString address) {
    address.Trim();
    CString prepared, code;
    for (char byte : TextToUtf8(address)) {
        const bool isPlain = std::string_view("@.,-_+~").find(byte) != std::string_view::npos || IsDigitChar(byte) ||
                             (BYTE(byte) < 0x80 && IsLetterChar(byte));
        // The cast to BYTE keeps a negative char from printing as eight hex digits. A blank
        // becomes %20, and an é, two bytes in UTF-8, becomes %C3%A9.
        code.Format(isPlain ? "%c" : "%%%02X", BYTE(byte));
        prepared += code;
    }
    return prepared;
}

CString PrepareWebAddress(CString address) {
    address.Trim();
    if (address.IsEmpty())
        return address;
    const int end = address.Find("://");
    if (end < 0 || address.Left(end).FindOneOf("/?#") >= 0) // within an address, another one may follow
        return "http://" + address;
    if (FindCommaListItem("http,https,ftp", address.Left(end).View()) >= 0)
        return address;
    WarningBox(nullptr, 0, "Only addresses that begin with http, https or ftp can be visited, not %s",
               address.GetString());
    return {};
}
