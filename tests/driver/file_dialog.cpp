#include "tests/driver/file_dialog.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QFileDialog>
#include <QLineEdit>

void AnswerFileDialog(const CString &path) {
    auto *dialog = qobject_cast<QFileDialog *>(QApplication::activeModalWidget());
    ASSERT_NE(dialog, nullptr);
    dialog->findChild<QLineEdit *>("fileNameEdit")->setText(path.GetString());
    QMetaObject::invokeMethod(dialog, "accept");
}
