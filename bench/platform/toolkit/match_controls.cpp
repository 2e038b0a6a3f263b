#include "bench/platform/toolkit/match_controls.h"

#include <QApplication>
#include <QCheckBox>
#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>

void ShowToolkitMatchControls() {
    static QWidget *dialog = [] {
        auto *window = new QWidget;
        window->resize(390, 280);
        window->setAttribute(Qt::WA_ShowWithoutActivating);
        window->show();
        return window;
    }();
    // The old page goes first, so that one paint shows the change and nothing is left for the other side to do.
    delete dialog->findChild<QWidget *>({}, Qt::FindDirectChildrenOnly);
    auto *page = new QWidget(dialog);
    page->setGeometry(8, 100, 374, 140);
    (new QLabel("&Match pattern:", page))->setGeometry(6, 10, 84, 14);
    (new QLineEdit(page))->setGeometry(94, 8, 198, 20);
    (new QCheckBox("Ignore case", page))->setGeometry(94, 34, 100, 16);
    int left = 6;
    for (const char *text : {"E&xact", "&Left", "&Right", "&Anywhere"})
        (new QRadioButton(text, page))->setGeometry(std::exchange(left, left + 68), 58, 66, 16);
    page->show();
    QApplication::processEvents();
}
