#include "ui/framework/dialogs/dialog_exchange.h"

#include "core/files/file_kinds.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/files/replacing.h"
#include "core/program/messages.h"
#include "platform/data/base/code_page.h"
#include "platform/data/system/user_folders.h"
#include "platform/window/controls/edit.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>
#include <bit>

// --- Texts

void DDX_TextTrimmed(CDataExchange *exchange, int id, CString &text, int least, int most, BOOL trimStart,
                     BOOL trimEnd) {
    DDX_Text(exchange, id, text);
    if (trimStart)
        text.TrimLeft();
    if (trimEnd)
        text.TrimRight();
    if (!exchange->m_bSaveAndValidate || (text.GetLength() >= least && text.GetLength() <= most))
        return;
    WarningBox(nullptr, 0, "Please enter between %d and %d characters.", least, most);
    exchange->Fail();
}

void DDX_TextLength(CDataExchange *exchange, int id, CString &text, int least, int most) {
    DDX_TextTrimmed(exchange, id, text, least, most, TRUE, TRUE);
}

void DDX_TextLengthTrimRight(CDataExchange *exchange, int id, CString &text, int least, int most) {
    DDX_TextTrimmed(exchange, id, text, least, most, FALSE, TRUE);
}

// --- Check boxes and radio buttons

void DDX_CheckInverted(CDataExchange *exchange, int id, int &value) {
    int ticked = !value;
    DDX_Check(exchange, id, ticked);
    value = !ticked;
}

template <class Flags> static void ExchangeFlag(CDataExchange *exchange, int id, Flags &flags, Flags mask) {
    int ticked = (flags & mask) != 0;
    DDX_Check(exchange, id, ticked);
    if (exchange->m_bSaveAndValidate)
        flags = ticked ? flags | mask : flags & ~mask;
}

void DDX_CheckFlag(CDataExchange *exchange, int id, DWORD &flags, DWORD mask) {
    ExchangeFlag(exchange, id, flags, mask);
}
void DDX_CheckFlagWord(CDataExchange *exchange, int id, WORD &flags, WORD mask) {
    ExchangeFlag(exchange, id, flags, mask);
}

void DDX_RadioBool(CDataExchange *exchange, int firstId, int &value) {
    int place = !value;
    DDX_Radio(exchange, firstId, place);
    value = place == 0;
}

void DDX_RadioBits(CDataExchange *exchange, int firstId, DWORD &flags, DWORD mask) {
    const int shift = std::countr_zero(mask), width = std::countr_one(mask >> shift);
    const DWORD highest = DWORD((std::uint64_t(1) << width) - 1);
    int place = int(std::min((flags & mask) >> shift, highest));
    DDX_Radio(exchange, firstId, place);
    if (place >= 0) // without a choice it stays
        flags = (flags & ~mask) | DWORD(place) << shift;
}

void DDX_RadioOffset(int least, int most, CDataExchange *exchange, int firstId, int &value) {
    int place = std::max(least, std::min(value, most)) - least;
    DDX_Radio(exchange, firstId, place);
    if (exchange->m_bSaveAndValidate)
        value = least + place;
}

int GetCheckedRadioIndex(CWnd *first) {
    const std::vector<CWnd *> buttons = ListRadioGroup(first);
    const auto checked = std::ranges::find_if(buttons, [](CWnd *button) { return button->SendMessage(BM_GETCHECK); });
    return checked != buttons.end() ? int(checked - buttons.begin()) : -1;
}

void EnableRadioGroup(const CWnd *dialog, int firstId, BOOL enable) {
    for (CWnd *button : ListRadioGroup(dialog->GetDlgItem(firstId)))
        button->EnableWindow(enable);
}

// --- Names of files and folders

static bool IsFolder(const CString &path) { return FileExists(path) && !IsPlainFile(path); }

// Each check with its message, in the order in which they are made. What is not given can only be asked for.
struct CPathCheck {
    UINT flag;
    bool ofEmptyPath;
    bool (*fails)(const CString &path);
    const char *message;
    bool asks; // Yes lets it pass
};
static constexpr CPathCheck kPathChecks[] = {
    {kAskBeforeOverwriting, false, [](const CString &path) { return bool(IsDatabase(path)); }, kIsDatabaseText, false},
    {kAskBeforeOverwriting, true, [](const CString &path) { return bool(FileExists(path)); },
     "%s already exists.\n\nAre you sure you want to overwrite it?", true},
    {kAskWhenMissing, false, [](const CString &path) { return !FileExists(path); },
     "%s does not exist.\n\nDo you wish to continue?", true},
    {kMustExist | kMustExistToRead, false, [](const CString &path) { return !FileExists(path); }, "%s does not exist",
     false},
    {kMustNotExist, true, [](const CString &path) { return bool(FileExists(path)); }, "%s already exists", false},
    {kIsFolder, false, [](const CString &path) { return !IsFolder(path); }, "%s is not a folder", false},
    {kIsFile, false, &IsFolder, "%s is not a file.", false},
};

static void ReadPath(CDataExchange *exchange, int id, CString &path, int kind, const CString &baseFolders,
                     UINT checks) {
    constexpr int kLongest = 32767;
    DDX_TextLength(exchange, id, path, 0, kLongest);
    path = NormalisePath(path);
    if ((checks & kAddExtension) && kind && !path.IsEmpty() && FileKindFromName(path) == kAnyFile)
        path += "." + GetFileKindExtensions(kind, TRUE);
    if (!path.IsEmpty() && baseFolders.IsEmpty() && IsRelativePath(path)) {
        const int itsKind = kind ? kind : FileKindFromName(path);
        path = CombinePath(GetLastFolder(GetFileKindExtensions(itsKind, TRUE)), path);
        exchange->m_pDlgWnd->SetDlgItemText(id, path);
    }
}

void DDX_Path(CDataExchange *exchange, int id, CString &path, int kind, const CString &baseFolders, UINT checks,
              const CString &description) {
    if (!exchange->m_bSaveAndValidate) {
        if (CWnd *edit = exchange->m_pDlgWnd->GetDlgItem(id))
            edit->ModifyStyle(0, ES_PATH);
        return DDX_Text(exchange, id, path);
    }
    ReadPath(exchange, id, path, kind, baseFolders, checks);

    const CString thing = !description.IsEmpty() ? description : CString(checks & kIsFolder ? "folder" : "file");
    if (path.IsEmpty() && (checks & kMustBeGiven)) {
        WarningBox(nullptr, 0, "%s must be given", thing.GetString());
        exchange->Fail();
    }
    const CString name = thing + " '" + path + "'", fullPath = FindFileInFolders(path, baseFolders);
    for (const CPathCheck &check : kPathChecks) {
        if (!(checks & check.flag) || (path.IsEmpty() && !check.ofEmptyPath) || !check.fails(fullPath))
            continue;
        if (check.asks && AskYesNoDefaultNoText(nullptr, nullptr, check.message, name.GetString()))
            continue;
        if (!check.asks)
            WarningBoxText(nullptr, nullptr, check.message, name.GetString());
        exchange->Fail();
    }
}
