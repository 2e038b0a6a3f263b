#pragma once

#include "core/files/file_kinds.h"
#include "platform/window/dialogs/data_exchange.h"

// What a dialog's DoDataExchange calls besides the exchanges of the layer. A value that is refused gets a message, and
// its control the focus.

// --- Texts, without white space at both ends, or only at the end
void DDX_TextTrimmed(CDataExchange *exchange, int id, CString &text, int least, int most, BOOL trimStart, BOOL trimEnd);
void DDX_TextLength(CDataExchange *exchange, int id, CString &text, int least, int most);
void DDX_TextLengthTrimRight(CDataExchange *exchange, int id, CString &text, int least, int most);

// --- Check boxes and radio buttons
void DDX_CheckInverted(CDataExchange *exchange, int id, int &value); // ticked = 0
void DDX_CheckFlag(CDataExchange *exchange, int id, DWORD &flags, DWORD mask);
void DDX_CheckFlagWord(CDataExchange *exchange, int id, WORD &flags, WORD mask);
void DDX_RadioBool(CDataExchange *exchange, int firstId, int &value);                        // the first button = TRUE
void DDX_RadioBits(CDataExchange *exchange, int firstId, DWORD &flags, DWORD mask);          // the place in those bits
void DDX_RadioOffset(int least, int most, CDataExchange *exchange, int firstId, int &value); // the first = least
int GetCheckedRadioIndex(CWnd *first); // in the group that begins there; -1 for none
void EnableRadioGroup(const CWnd *dialog, int firstId, BOOL enable);

// --- Names of files and folders
enum EPathChecks : UINT {
    kAskBeforeOverwriting = 0x001,
    kMustExist = 0x002,
    kMustExistToRead = 0x004, // checked alike
    kMustNotExist = 0x008,
    kIsFolder = 0x010,
    kIsFile = 0x020, // if it exists
    kMustBeGiven = 0x040,
    kAskWhenMissing = 0x080,
    kAddExtension = 0x100, // the first of the kind
};
// A relative name is sought in the base folders (separated by ";") and stays relative; without them it gets
// the folder where a file of its kind was last chosen. The description names the thing in messages: "picture file".
void DDX_Path(CDataExchange *exchange, int id, CString &path, int kind, const CString &baseFolders, UINT checks,
              const CString &description = {});
