/*
 * Shows Qt's dialogs for files, colours and folders behind the interface the program calls. Each
 * finds the widget of its owner, converts what it is given to Qt's types and takes the program's
 * font, then blocks in exec until the user has answered. The converted choice goes back into the
 * members or the caller's variables; after Cancel the path, colour or folder is left as it was.
 * For files, MakeNameFilter and ChoosePath fit the program's filters and default extension to the
 * way Qt treats them.
 */
#include "platform/window/dialogs/system_dialogs.h"

#include "platform/data/base/code_page.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/user_folders.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/drawing/tools.h"

#include <QApplication>
#include <QColorDialog>
#include <QDir>
#include <QFile>
#include <QFileDialog>
#include <QFileInfo>
#include <QGridLayout>
#include <QLabel>
#include <QUrl>

static QWidget *FindOwnerWidget(CWnd *parent) {
    const CWnd *owner = parent ? parent->GetTopOwner() : GetModalOwner();
    const auto node = owner ? FindNode(owner->m_hWnd) : nullptr;
    // Without a node the dialog simply gets no parent widget.
    return node ? node->host : nullptr;
}

// Both directions pass through the bytes a name has on disk, so that a chosen path comes back as
// the same file.
static QString PathToQt(const CString &path) { return QFile::decodeName(PathToDisk(path).c_str()); }
static CString PathFromQt(const QString &path) { return PathFromDisk(QFile::encodeName(path).toStdString()); }

static void UseProgramFont(QDialog &dialog) { dialog.setFont(GetDefaultGuiFont().GetMetrics().GetQFont()); }

// Some desktops tell "JPG" from "jpg".
static QString MatchEitherCase(const CString &pattern) {
    // "*.jpg" becomes "*.[jJ][pP][gG]". "*.*" turns into "*", as it would leave out names without
    // a dot.
    QString result;
    for (const QChar letter : TextToUnicode(pattern == "*.*" ? CString("*") : pattern))
        result += letter.isLetter() ? '[' + letter.toLower() + letter.toUpper() + ']' : QString(letter);
    return result;
}

// The last brackets hold what Qt looks for, divided by blanks; the user sees what stands before them.
static QString MakeNameFilter(const CFileFilter &filter, bool isForSaving) {
    QStringList patterns;
    // For saving, "*.jpg;*.jpeg" gives "*.jpg *.[jJ][pP][gG] *.[jJ][pP][eE][gG]": the plain
    // pattern comes first, because the brackets hold no extension that could be added to a name.
    if (isForSaving && filter.patterns != "*.*") // choosing the filter gives the name the end of its first pattern
        patterns << TextToUnicode(filter.patterns.SpanExcluding(";"));
    for (int start = 0; start >= 0 && start < filter.patterns.GetLength();) {
        const int end = filter.patterns.Find(';', start);
        patterns << MatchEitherCase(filter.patterns.Mid(start, (end < 0 ? filter.patterns.GetLength() : end) - start));
        start = end < 0 ? -1 : end + 1;
    }
    return TextToUnicode(filter.description) + " (" + patterns.join(' ') + ")";
}

CFileDialog::CFileDialog(BOOL open, const CString &defaultExtension, const CString &fileName, UINT flags, CWnd *parent)
    : m_bOpenFileDialog(open), m_defaultExtension(defaultExtension), m_fileName(fileName), m_flags(flags),
      m_pParentWnd(parent) {}

// The extension by which the folders of its files are remembered.
CString CFileDialog::GetKind() const {
    if (!m_defaultExtension.IsEmpty() || m_filters.empty())
        return m_defaultExtension;
    // "*.jpg;*.jpeg" gives "jpg": the first pattern without its "*.".
    return m_filters.front().patterns.SpanExcluding(";").Mid(2);
}

// Empty after Cancel. Qt takes the end of "Zwinger v.d.Heide" for an extension, and adds none.
static QString ChoosePath(QFileDialog &dialog, const QString &patterns) {
    while (dialog.exec() == QDialog::Accepted && !dialog.selectedFiles().isEmpty()) {
        const QString path = dialog.selectedFiles().front(), fullPath = path + '.' + dialog.defaultSuffix();
        // A name is taken as it stands when opening, without a default extension, when it fits one
        // of the patterns, or when such a file exists.
        if (dialog.acceptMode() == QFileDialog::AcceptOpen || dialog.defaultSuffix().isEmpty() ||
            QDir::match(patterns, QFileInfo(path).fileName()) || QFile::exists(path))
            return path;
        if (dialog.testOption(QFileDialog::DontConfirmOverwrite) || !QFile::exists(fullPath))
            return fullPath;
        // With the extension added the name exists, and Qt has not asked about that one. Accepted
        // again, the name ends in the default extension, fits the patterns and leaves the loop.
        dialog.selectFile(fullPath); // now it asks whether to replace that one
    }
    return {};
}

int CFileDialog::DoModal() {
    QFileDialog dialog(FindOwnerWidget(m_pParentWnd));
    UseProgramFont(dialog);
    dialog.setAcceptMode(m_bOpenFileDialog ? QFileDialog::AcceptOpen : QFileDialog::AcceptSave);
    dialog.setFileMode(m_flags & OFN_FILEMUSTEXIST ? QFileDialog::ExistingFile : QFileDialog::AnyFile);
    dialog.setOption(QFileDialog::DontConfirmOverwrite, !(m_flags & OFN_OVERWRITEPROMPT));
    if (!m_title.IsEmpty())
        dialog.setWindowTitle(TextToUnicode(m_title));
    if (!m_okText.IsEmpty())
        dialog.setLabelText(QFileDialog::Accept, TextToUnicode(m_okText));
    dialog.setOption(QFileDialog::HideNameFilterDetails);
    QStringList filters;
    // The default extension is a pattern too, so a name that already ends in it is not given it
    // twice.
    CString patterns = "*." + m_defaultExtension;
    for (const CFileFilter &filter : m_filters) {
        filters << MakeNameFilter(filter, !m_bOpenFileDialog);
        patterns += ";" + filter.patterns;
    }
    if (!filters.isEmpty())
        dialog.setNameFilters(filters);
    dialog.setDefaultSuffix(TextToUnicode(m_defaultExtension));
    const QDir folder(PathToQt(m_initialFolder.IsEmpty() ? GetLastFolder(GetKind()) : m_initialFolder));
    dialog.setDirectory(folder);
    if (!m_fileName.IsEmpty())
        dialog.selectFile(folder.filePath(PathToQt(m_fileName)));
    const QString path = ChoosePath(dialog, TextToUnicode(patterns));
    if (path.isEmpty())
        return IDCANCEL;
    m_fileName = PathFromQt(path);
    // "/data/a.txt" leaves "/data" for the next dialog of this kind.
    SetLastFolder(GetKind(), m_fileName.Left(m_fileName.ReverseFind('/')));
    return IDOK;
}

BOOL ChooseColour(COLORREF &colour, std::array<COLORREF, 16> &customColours, CWnd *parent) {
    // Qt keeps the custom colours for all its colour dialogs, so they are put in before this one
    // is made and read back afterwards, even when it is cancelled.
    for (int i = 0; i < int(customColours.size()); ++i)
        QColorDialog::setCustomColor(i, ToQt(customColours[i]));
    QColorDialog dialog(ToQt(colour), FindOwnerWidget(parent));
    UseProgramFont(dialog);
    const bool isChosen = dialog.exec() == QDialog::Accepted;
    for (int i = 0; i < int(customColours.size()); ++i)
        customColours[i] = FromQt(QColorDialog::customColor(i));
    if (isChosen)
        colour = FromQt(dialog.selectedColor());
    return isChosen;
}

// Memory sticks and the like, where desktops mount them.
static QList<QUrl> ListRemovableDrives() {
    QList<QUrl> drives;
    for (const QString base : {"/media/", "/run/media/"})
        for (const QFileInfo &drive :
             QDir(base + qEnvironmentVariable("USER")).entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot))
            drives << QUrl::fromLocalFile(drive.filePath());
    return drives;
}

BOOL ChooseFolder(CString &folder, const CString &title, CWnd *parent,
                  const std::function<CString(const CString &selected)> &describe) {
    QFileDialog dialog(FindOwnerWidget(parent), TextToUnicode(title), PathToQt(folder));
    UseProgramFont(dialog);
    dialog.setOptions(QFileDialog::ShowDirsOnly |
                      QFileDialog::DontUseNativeDialog); // the desktop's has no room for more
    dialog.setFileMode(QFileDialog::Directory);
    auto *status = new QLabel(TextToUnicode(describe(folder)));
    status->setTextFormat(Qt::PlainText);
    // The label goes in as a last row across all columns. Without a grid it is only made a child,
    // so that the dialog still deletes it.
    if (auto *grid = qobject_cast<QGridLayout *>(dialog.layout()))
        grid->addWidget(status, grid->rowCount(), 0, 1, -1);
    else
        status->setParent(&dialog);
    // Both selecting a folder and stepping into one bring a new description.
    for (const auto signal : {&QFileDialog::currentChanged, &QFileDialog::directoryEntered})
        QObject::connect(&dialog, signal, status, [&](const QString &path) {
            GuardCallFromQt([&] { status->setText(TextToUnicode(describe(PathFromQt(path)))); });
        });
    const QList<QUrl> bookmarks = dialog.sidebarUrls();
    dialog.setSidebarUrls(bookmarks + ListRemovableDrives());
    const bool isChosen = dialog.exec() == QDialog::Accepted && !dialog.selectedFiles().isEmpty();
    // Done after OK and Cancel alike, hence before the return.
    dialog.setSidebarUrls(bookmarks); // Qt would remember the drives
    if (!isChosen)
        return FALSE;
    folder = PathFromQt(dialog.selectedFiles().front());
    return TRUE;
}

// True for any modal widget of Qt, not only for the dialogs above.
bool IsSystemDialogOpen() { return QApplication::activeModalWidget() != nullptr; }
