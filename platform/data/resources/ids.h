#pragma once

#include "platform/data/base/types.h"

// The numbers of buttons and boxes that texts and stored answers compute with.
enum : UINT { IDOK = 1, IDCANCEL, IDABORT, IDRETRY, IDIGNORE, IDYES, IDNO };

enum : UINT {
    MB_OK = 0,
    MB_OKCANCEL = 1,
    MB_ABORTRETRYIGNORE = 2,
    MB_YESNOCANCEL = 3,
    MB_YESNO = 4,
    MB_RETRYCANCEL = 5,
    MB_ICONHAND = 0x10,
    MB_ICONQUESTION = 0x20,
    MB_ICONEXCLAMATION = 0x30,
    MB_ICONINFORMATION = 0x40,
    MB_DEFBUTTON1 = 0,
    MB_DEFBUTTON2 = 0x100,
    MB_DEFBUTTON3 = 0x200,
    MB_DEFBUTTON4 = 0x300,
};

// Button sets of the program's own message box, which come with a default button and an extra one that prints.
enum : DWORD {
    MBX_OKTOALLCANCEL = 1,    // OK, OK to all, Cancel
    MBX_ABORTRETRYIGNORE = 2, // each with its "all"
    MBX_YESNOTOALLCANCEL = 3, // Yes, Yes to all, No, No to all, Cancel
    MBX_YESNOTOALL = 4,       // Yes, Yes to all, No, No to all
    MBX_RETRYTOALLCANCEL = 5, // Retry, Retry all, Cancel
    MBX_YESTOALLNO = 6,       // Yes, Yes to all, No
    MBX_BUTTONSETMASK = 0xF,
    MBX_DEFBUTTONMASK = 0xF00, // place in the row, from 0
    MBX_PRINTINFO = 0x1000,
};
// Stored with remembered answers.
enum : UINT {
    IDABORTALL = 33197,
    IDIGNOREALL,
    IDNOTOALL,
    IDOKTOALL,
    IDPRINTINFO,
    IDRETRYALL,
    IDYESTOALL,
};

// Texts of resources/strings.txt that the platform layer shows by itself.
enum : UINT {
    kSaveAsText = 0xF001,
    kOpenFailedText = 0xF101,
    kSaveFailedText,
    kSaveChangesText, // %1 = the document
    kWholeNumberText = 0xF110,
    kWholeNumberRangeText, // %1 to %2
};
