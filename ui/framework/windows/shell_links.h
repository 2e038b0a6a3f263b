#pragma once

#include "platform/data/base/string.h"

// What is handed to the user's other programs. Each tells the user when that fails.
BOOL OpenDocumentInShell(const CString &path, const CString &name); // by which the user knows it
BOOL OpenLinkInShell(const CString &address);                       // with its scheme
BOOL OpenWebLink(const CString &address);                           // "http://" unless it has a scheme
BOOL OpenMailLink(const CString &address, const CString &subject = {});
