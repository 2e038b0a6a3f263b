#pragma once

#include "platform/data/base/string.h"

CString GetPicturesFolder(); // the user's own

// Where a file of that kind was last chosen, at first the user's documents. The kind is an extension: "pdf".
CString GetLastFolder(const CString &kind);
void SetLastFolder(const CString &kind, const CString &folder);
void RememberLastFolders(const CString &settingsKey); // from one run to the next
