/*
 * Runs the folder dialog with a title and an owner window, and shortens the path that is shown for
 * the selected folder.
 */
#include "ui/controls/files/folder_chooser.h"

#include "core/texts/texts.h"
#include "platform/data/base/foreign_letters.h"
#include "platform/data/resources/ids.h"
#include "platform/window/dialogs/system_dialogs.h"

#include <cstdarg>

void CFolderChooser::SetTitle(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    m_title = FormatTextV(format, arguments);
    va_end(arguments);
}

int CFolderChooser::Browse() {
    const auto describe = [this](const CString &folder) { return OnSelChanged(folder); };
    return ChooseFolder(m_folder, m_title, m_owner, describe) ? IDOK : IDCANCEL;
}

CString CFolderChooser::OnSelChanged(const CString &folder) {
    constexpr int kMostLetters = 35;
    // A path of 35 letters stays whole; one of 36 becomes its first 35 and "...".
    return CountLetters(folder) > kMostLetters ? MidLetters(folder, 0, kMostLetters) + "..." : folder;
}
