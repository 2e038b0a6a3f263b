#pragma once

#include "platform/data/base/string.h"
#include "platform/window/drawing/tools.h"

// What the desktop does for the program. FALSE when it does not.

bool HasDisplay();       // or nobody sees a window
bool IsDisplayMissing(); // one was looked for
// In place of a message box. A question gets the careful answer.
int TellOnStandardError(const CString &text, const CString &caption, UINT type);

BOOL SetClipboardText(const CString &text);
BOOL GetClipboardText(CString &text); // FALSE and empty when there is no text
// With letters that the code page lacks, and the first word that has one (platform/data/base/foreign_letters.h).
BOOL GetClipboardText(CString &text, CString &foreignWord);

BOOL OpenWithProgram(const CString &path); // a file or folder, with whatever is meant for it
// Web and mail addresses, scheme included. Other schemes are refused: an address may come from anybody's file.
BOOL OpenLink(const CString &address);

// The busy cursor, for as long as an object of this class lives; they may nest.
class CWaitCursor {
public:
    CWaitCursor();
    ~CWaitCursor();
    CWaitCursor(const CWaitCursor &) = delete;
    CWaitCursor &operator=(const CWaitCursor &) = delete;
};
