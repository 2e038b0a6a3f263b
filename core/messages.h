#pragma once

#include "platform/data/ids.h"
#include "platform/data/string.h"

#include <cstdarg>
#include <functional>

// Everything that the program says to its user. A format is a constant, and its terms are expanded here; names and
// paths are only ever arguments. The text is made a sentence; an empty one shows nothing and answers IDCANCEL.
//
// With a prompt key the user can switch a message off and have his answer remembered; null for none. The caption is a
// text of the string table or, where a name ends in Text, a text; 0 or null stand for the program's name.

// --- Questions: TRUE for Yes or OK
[[gnu::format(printf, 3, 4)]] BOOL AskYesNo(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] BOOL AskYesNoText(const char *promptKey, const char *caption, const char *format, ...);
[[gnu::format(printf, 3, 4)]] BOOL AskYesNoWarning(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] BOOL AskYesNoDefaultNo(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] BOOL AskYesNoDefaultNoText(const char *promptKey, const char *caption, const char *format,
                                                         ...);
[[gnu::format(printf, 3, 4)]] BOOL AskYesNoWarningDefaultNoText(const char *promptKey, const char *caption,
                                                                const char *format, ...);
[[gnu::format(printf, 3, 4)]] BOOL AskOkCancel(const char *promptKey, UINT captionId, const char *format, ...);

// --- Questions with more answers: the id of the button
[[gnu::format(printf, 3, 4)]] int AskYesNoCancel(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] int AskYesNoCancelDefaultNo(const char *promptKey, UINT captionId, const char *format,
                                                          ...);
[[gnu::format(printf, 3, 4)]] int AskYesNoCancelDefaultCancelText(const char *promptKey, const char *caption,
                                                                  const char *format, ...);
[[gnu::format(printf, 3, 4)]] int AskYesNoCancelWarningText(const char *promptKey, const char *caption,
                                                            const char *format, ...);
[[gnu::format(printf, 3, 4)]] int AskYesToAll(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] int AskYesYesToAllNo(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] int AskYesNoToAllCancelText(const char *promptKey, const char *caption,
                                                          const char *format, ...);

// --- Statements
[[gnu::format(printf, 3, 4)]] int InfoBox(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] int InfoBoxText(const char *promptKey, const char *caption, const char *format, ...);
[[gnu::format(printf, 3, 4)]] int InfoBoxPrintable(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] int InfoBoxPrintableText(const char *promptKey, const char *caption, const char *format,
                                                       ...);
[[gnu::format(printf, 3, 4)]] int ErrorBox(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] int WarningBox(const char *promptKey, UINT captionId, const char *format, ...);
[[gnu::format(printf, 3, 4)]] int WarningBoxText(const char *promptKey, const char *caption, const char *format, ...);
// Ends the process with exit code 1 once the user has seen it.
[[gnu::format(printf, 3, 4)]] int FatalBox(const char *promptKey, UINT captionId, const char *format, ...);

// --- What they all stand on
[[gnu::format(printf, 3, 0)]] int MessageBoxWithCaptionId(const char *promptKey, UINT captionId, const char *format,
                                                          va_list arguments, UINT type, DWORD extendedFlags);
[[gnu::format(printf, 3, 0)]] int MessageBoxWithCaptionText(const char *promptKey, const char *caption,
                                                            const char *format, va_list arguments, UINT type,
                                                            DWORD extendedFlags);

struct CAppMessage {
    CString text;
    CString caption;         // empty for the program's name
    UINT type = MB_OK;       // MB_ICONHAND alone ends the process
    UINT helpId = 0;         // help to offer while the box is up
    DWORD extendedFlags = 0; // MBX_...
    UINT iconId = 0;         // 0 for the icon of the type
    CString promptKey;
};
// Returns the id of the button, or -1 for an empty text.
int ShowAppMessageBox(const CAppMessage &message);

// Who shows the box: the application, or the script of a test. Unset, the system does. Returns the one before.
using MessageBoxPresenter = std::function<int(const CAppMessage &)>;
MessageBoxPresenter SetMessageBoxPresenter(MessageBoxPresenter presenter);
