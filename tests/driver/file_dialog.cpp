/*
 * Answers or rejects the modal Qt dialog by setting its widgets directly, without sending keys.
 */
#include "tests/driver/file_dialog.h"

#include <gtest/gtest.h>

#include <QAbstractItemView>
#include <QApplication>
#include <QFileDialog>
#include <QLineEdit>

void CancelFileDialog() { QMetaObject::invokeMethod(QApplication::activeModalWidget(), "reject"); }

void AnswerFileDialog(const CString &path) {
    auto *dialog = qobject_cast<QFileDialog *>(QApplication::activeModalWidget());
    ASSERT_NE(dialog, nullptr);
    dialog->findChild<QAbstractItemView *>("listView")->clearSelection(); // as typing does
    dialog->findChild<QLineEdit *>("fileNameEdit")->setText(path.GetString());
    // QFileDialog keeps accept protected, so it is called by name through the meta-object.
    QMetaObject::invokeMethod(dialog, "accept");
}
