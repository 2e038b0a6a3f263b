#pragma once

#include "platform/data/base/string.h"
#include "platform/data/resources/ids.h"

#include <functional>

class CWnd;

// Everything that the program says to its user. Each row below is a function:
//
//     if (AskYesNo("PromptKey", captionId, "Delete ~animal~ %s?", name.GetString()))
//
// With a prompt key the user can switch the message off and have his answer remembered; null for none. The caption is a
// text of the string table or, where a name ends in Text, a text; 0 or null stand for the program's name. The format is
// a constant whose terms are expanded here; names and paths are only ever arguments. What comes out is made a sentence;
// an empty one shows nothing and answers IDCANCEL.
template <class Caption> struct TMessageFunction {
    UINT type;
    DWORD extendedFlags = 0; // MBX_...
    int yes = 0;             // the button that makes the answer TRUE; 0 to be told the button

    [[gnu::format(printf, 4, 5)]] int operator()(const char *promptKey, Caption caption, const char *format, ...) const;
};
using CMessageFunction = TMessageFunction<UINT>;
using CTextMessageFunction = TMessageFunction<const char *>;

// --- TRUE for Yes or OK
inline constexpr CMessageFunction AskYesNo = {MB_YESNO | MB_ICONQUESTION, 0, IDYES};
inline constexpr CTextMessageFunction AskYesNoText = {MB_YESNO | MB_ICONQUESTION, 0, IDYES};
inline constexpr CMessageFunction AskYesNoWarning = {MB_YESNO | MB_ICONEXCLAMATION, 0, IDYES};
inline constexpr CMessageFunction AskYesNoDefaultNo = {MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, 0, IDYES};
inline constexpr CTextMessageFunction AskYesNoDefaultNoText = {MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, 0, IDYES};
inline constexpr CTextMessageFunction AskYesNoWarningDefaultNoText = {MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2, 0,
                                                                      IDYES};
inline constexpr CMessageFunction AskOkCancel = {MB_OKCANCEL | MB_ICONQUESTION, 0, IDOK};

// --- The id of the button
inline constexpr CMessageFunction AskYesNoCancel = {MB_YESNOCANCEL | MB_ICONQUESTION};
inline constexpr CMessageFunction AskYesNoCancelDefaultNo = {MB_YESNOCANCEL | MB_ICONQUESTION | MB_DEFBUTTON2};
inline constexpr CTextMessageFunction AskYesNoCancelDefaultCancelText = {MB_YESNOCANCEL | MB_ICONQUESTION |
                                                                         MB_DEFBUTTON3};
inline constexpr CTextMessageFunction AskYesNoCancelWarningText = {MB_YESNOCANCEL | MB_ICONEXCLAMATION | MB_DEFBUTTON3};
inline constexpr CMessageFunction AskYesToAll = {MB_ICONQUESTION, MBX_YESNOTOALL | 0x100};
inline constexpr CMessageFunction AskYesYesToAllNo = {MB_ICONQUESTION, MBX_YESTOALLNO | 0x200};
inline constexpr CTextMessageFunction AskYesNoToAllCancelText = {MB_ICONQUESTION, MBX_YESNOTOALLCANCEL | 0x400};

inline constexpr CMessageFunction InfoBox = {MB_ICONINFORMATION};
inline constexpr CTextMessageFunction InfoBoxText = {MB_ICONINFORMATION};
inline constexpr CMessageFunction InfoBoxPrintable = {MB_ICONINFORMATION, MBX_PRINTINFO};
inline constexpr CTextMessageFunction InfoBoxPrintableText = {MB_ICONINFORMATION, MBX_PRINTINFO};
inline constexpr CMessageFunction ErrorBox = {MB_ICONEXCLAMATION};
inline constexpr CMessageFunction WarningBox = {MB_ICONEXCLAMATION};
inline constexpr CTextMessageFunction WarningBoxText = {MB_ICONEXCLAMATION};
inline constexpr CMessageFunction FatalBox = {MB_ICONHAND}; // ends the process with exit code 1

// --- What they stand on, for a text that is complete already
struct CAppMessage {
    CString text = {};
    CString caption = {}; // empty for the program's name
    UINT type = MB_OK;    // MB_ICONHAND alone ends the process
    UINT helpId = 0;      // what help shows while the box is up
    DWORD extendedFlags = 0;
    UINT iconId = 0; // 0 for the icon of the type
    CString promptKey = {};
};
// Returns the id of the button, or -1 for an empty text.
int ShowAppMessageBox(const CAppMessage &message);

// What shows them: the program, or the script of a test.
struct CMessageHost {
    static int ShowSystemBox(const CAppMessage &message);

    std::function<int(const CAppMessage &message)> show = &ShowSystemBox; // the id of the button
    // Unset, nobody can click "Print".
    std::function<void(const CString &title, const CString &text, CWnd *parent)> print;
};
extern CMessageHost g_messageHost;
