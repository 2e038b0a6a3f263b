#pragma once

#include "platform/data/base/string.h"

#include <functional>

// What is handed to the user's other programs. Each tells the user when that fails.
BOOL OpenDocumentInShell(const CString &path, const CString &name); // by which the user knows it
BOOL OpenLinkInShell(const CString &address);                       // with its scheme
BOOL OpenWebLink(const CString &address);                           // "http://" unless it has a scheme
BOOL OpenMailLink(const CString &address, const CString &subject = {});

// Takes the desktop's place, in tests: gets the path or the address.
inline std::function<BOOL(const CString &)> g_shellOpener;
