/*
 * Opens the file and colour dialogs and answers them through the Qt dialogs that appear on the
 * screen. Steps queued before the modal call find the open dialog, read or change it, and accept
 * or reject it; the test then checks what the call gave back. The folders remembered for kinds of
 * files and the custom colours of Qt belong to the whole program, not to one dialog.
 */
#include "tests/driver/driver.h"

#include "platform/data/base/code_page.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "platform/data/system/user_folders.h"
#include "platform/window/dialogs/system_dialogs.h"
#include "tests/driver/queued_input.h"

#include <gmock/gmock.h>

#include <QApplication>
#include <QColorDialog>
#include <QFile>
#include <QFileDialog>
#include <QTemporaryDir>

using testing::ElementsAre;

namespace {

// Call this only from a step, while a dialog of exactly this kind is the active modal window: the
// cast gives null for anything else, and the result is dereferenced.
template <class Dialog> Dialog &GetOpen() { return *qobject_cast<Dialog *>(QApplication::activeModalWidget()); }

TEST(SystemDialogs, FilesKeepTheirNamesWhateverTheyAre) {
    QTemporaryDir folder;
    const QString name = folder.filePath(QString::fromUtf8("Stamm\u00e9 \u5bb6.txt"));
    // The dialog is told that the file must exist, so an empty one is made first. The temporary
    // object closes it at the end of the statement.
    QFile(name).open(QIODevice::WriteOnly);
    CFileDialog dialog(TRUE, "txt", PathFromDisk(QFile::encodeName(name).toStdString()), OFN_FILEMUSTEXIST);
    dialog.m_title = "Open a herd";
    dialog.m_okText = "Select";
    dialog.m_filters = {{"Texts (*.txt;*.csv)", "*.txt;*.csv"}, {"All files (*.*)", "*.*"}};
    QStringList filters;
    CSteps steps{[&] {
        auto &shown = GetOpen<QFileDialog>();
        EXPECT_EQ(shown.windowTitle(), "Open a herd");
        EXPECT_EQ(shown.labelText(QFileDialog::Accept), "Select");
        filters = shown.nameFilters();
        // QFileDialog keeps accept protected, so it is called by its name.
        QMetaObject::invokeMethod(&shown, "accept");
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(PathToDisk(dialog.GetPathName()), QFile::encodeName(name).toStdString());
    // Each letter becomes a pair such as [tT], which makes the pattern match either case. "*.*"
    // turns into "*", so that names without a dot are listed too.
    EXPECT_THAT(filters, ElementsAre("Texts (*.txt;*.csv) (*.[tT][xX][tT] *.[cC][sS][vV])", "All files (*.*) (*)"));
}

TEST(SystemDialogs, EachKindOfFileHasItsFolder) {
    const QTemporaryDir settings, herds, documents;
    const auto toText = [](const QString &path) { return PathFromDisk(QFile::encodeName(path).toStdString()); };
    CSettingsStore::Get().SetFolder(toText(settings.path()));
    const CValueScope system(System());
    System().documentsFolder = [&] { return toText(documents.path()); };
    RememberLastFolders("Folders");
    // Returns the folder in which the dialog opened, and accepts the dialog, which makes the
    // folder of the chosen file the one remembered for this kind.
    const auto open = [&](const char *kind, const CString &name) {
        CFileDialog dialog(FALSE, kind, name);
        CString folder;
        CSteps steps{[&] {
            folder = toText(GetOpen<QFileDialog>().directory().path());
            QMetaObject::invokeMethod(&GetOpen<QFileDialog>(), "accept");
        }};
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_EQ(dialog.GetPathName().Left(folder.GetLength()), folder);
        return folder;
    };
    open("sdg", toText(herds.filePath("Rex.sdg")));
    // A bare name opens where the last "sdg" file was. No "pdf" file has been chosen yet, so that
    // kind starts in the documents folder.
    EXPECT_EQ(open("sdg", "Bess.sdg"), toText(herds.path()));
    EXPECT_EQ(open("pdf", "Bess.pdf"), toText(documents.path()));
    // The setting outlives this test, so it is emptied for those that follow.
    RememberLastFolders({});
}

TEST(SystemDialogs, ChoosingAKindOfFileGivesTheNameItsPlainExtension) {
    CFileDialog dialog(FALSE, "png", "Rex.png", 0);
    dialog.m_filters = {{"PNG", "*.png"}, {"JPEG", "*.jpg;*.jpeg"}};
    CSteps steps{[] {
        auto &shown = GetOpen<QFileDialog>();
        shown.selectNameFilter(shown.nameFilters().back());
        QMetaObject::invokeMethod(&shown, "accept");
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    // The chosen filter has two patterns, and the first one gives the extension.
    EXPECT_THAT(dialog.GetPathName().GetString(), testing::EndsWith("/Rex.jpg"));
}

TEST(SystemDialogs, ADotInANameIsNoExtension) {
    const QTemporaryDir folder;
    const auto choose = [&](const char *typed) {
        CFileDialog dialog(FALSE, "sdg", PathFromDisk(folder.filePath("x.sdg").toStdString()), OFN_OVERWRITEPROMPT);
        dialog.m_filters = {{"Dogs (*.sdg)", "*.sdg"}};
        CSteps steps{[&] {
            GetOpen<QFileDialog>().selectFile(folder.filePath(typed));
            QMetaObject::invokeMethod(&GetOpen<QFileDialog>(), "accept");
        }};
        EXPECT_EQ(dialog.DoModal(), IDOK);
        // Cuts off the folder and the slash after it, which leaves the bare name.
        return dialog.GetPathName().Mid(int(folder.path().size()) + 1);
    };
    EXPECT_EQ(choose("Heide"), "Heide.sdg");
    // ".Heide" is not an extension of the filter, so ".sdg" is added after it. "Heide.SDG" matches
    // but for its case and stays as typed.
    EXPECT_EQ(choose("v.d.Heide"), "v.d.Heide.sdg");
    EXPECT_EQ(choose("Heide.SDG"), "Heide.SDG");
}

TEST(SystemDialogs, CustomColoursComeBackAfterCancel) {
    std::array<COLORREF, 16> custom{};
    COLORREF colour = RGB(1, 2, 3);
    CSteps steps{[] {
        QColorDialog::setCustomColor(15, QColor(7, 8, 9));
        GetOpen<QColorDialog>().reject();
    }};
    EXPECT_FALSE(ChooseColour(colour, custom));
    // Cancel leaves the colour alone but still hands back the custom colours, here the last of the
    // sixteen.
    EXPECT_EQ(custom[15], RGB(7, 8, 9));
    EXPECT_EQ(colour, RGB(1, 2, 3));
}

// The window could close, or open the same dialog again, beneath the function that waits for the answer.
TEST(SystemDialogs, InputThatWasWaitingDoesNotReachTheWindowsBeneath) {
    RegisterWindowClass("Plain", {});
    CWnd window;
    window.CreateEx(0, "Plain", "", WS_POPUP | WS_CAPTION | WS_VISIBLE, {0, 0, 100, 100}, nullptr, 0);
    window.SetFocus();
    Settle();
    CMessageLog log({WM_LBUTTONDOWN, WM_LBUTTONUP, WM_KEYDOWN});
    log.Watch(window, "window");
    {
        // The click and the key must still be waiting when the dialog opens, so nothing in this
        // block may settle the queue.
        const CQueuedInput waiting;
        Click(window, POINT{5, 5});
        Press(VK_ESCAPE);
    }
    std::array<COLORREF, 16> custom{};
    COLORREF colour = 0;
    CSteps steps{[] { GetOpen<QColorDialog>().reject(); }};
    ChooseColour(colour, custom, &window);
    // Lets anything that is still waiting arrive; without it an empty log would prove nothing.
    Settle();
    EXPECT_THAT(log.Take(), ElementsAre());
}

} // namespace
