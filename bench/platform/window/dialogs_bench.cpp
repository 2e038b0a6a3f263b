// A dialog of 80 controls from its source against one of the toolkit's own.

#include "bench/platform/toolkit/start.h"
#include "bench/ratio.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/dialogs/dialog.h"

#include <QApplication>
#include <QCheckBox>
#include <QDialog>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

namespace {

// In dialog units. The lowest button ends at 19 * 16 + 4 + 14 = 322, inside the 330 of the dialog.
constexpr int kRows = 20, kRowHeight = 16;

// Parsed and registered on the first call only. That call falls into a timed turn, but later turns
// find the source ready and the fastest one counts.
const CDialogSource &Source() {
    static const CDialogSource source = [] {
        CString text = "dialog 60000 300 330 \"Dog\"\n", row;
        for (int i = 0; i < kRows; ++i) {
            // Row 1 puts its label at 23, edit 101 at 21, check box 201 at 22 and button 301 at
            // 20. The numbers of the controls stay apart as long as there are at most 100 rows.
            row.Format("static - 5 %d 60 8 \"Name %d:\"\nedit %d 70 %d 100 12\ncheck %d 180 %d 50 10 \"Shown\"\n"
                       "button %d 240 %d 50 14 \"Choose...\"\n",
                       i * kRowHeight + 7, i, 100 + i, i * kRowHeight + 5, 200 + i, i * kRowHeight + 6, 300 + i,
                       i * kRowHeight + 4);
            text += row;
        }
        AddResourceSource("dialogs_bench.txt", text);
        return *FindDialogSource(60000);
    }();
    return source;
}

void OpenOurs() {
    CDialog dialog;
    dialog.CreateIndirect(Source());
    dialog.ShowWindow(SW_SHOW);
    dialog.UpdateWindow();
    dialog.DestroyWindow();
}

// The parent owns the widget and deletes it. MapDialogUnits turns the units of the source into
// pixels.
template <class Widget> void Add(QWidget &parent, const QString &text, const RECT &units) {
    auto *widget = new Widget(text, &parent);
    const CRect place = MapDialogUnits(units);
    widget->setGeometry(place.left, place.top, place.Width(), place.Height());
}

void OpenTheirs() {
    QDialog dialog;
    // The 300 by 330 units of the source, at 6/4 and 13/8 pixels a unit.
    dialog.resize(450, 536);
    for (const CControlSource &control : Source().controls) {
        const QString text = QString::fromLatin1(control.text.GetString());
        if (control.className == "Static")
            Add<QLabel>(dialog, text, control.rect);
        else if (control.className == "Edit")
            Add<QLineEdit>(dialog, text, control.rect);
        else if ((control.style & BS_TYPEMASK) == BS_AUTOCHECKBOX)
            Add<QCheckBox>(dialog, text, control.rect);
        else
            Add<QPushButton>(dialog, text, control.rect);
    }
    dialog.show();
    dialog.repaint();
    // Handles what showing has queued while the dialog still exists.
    QApplication::processEvents();
}

void OpenDialog(benchmark::State &state) {
    StartWithoutDisplay();
    MeasureRatio(state, AtMost{2}, &OpenOurs, &OpenTheirs);
}
BENCHMARK(OpenDialog)->Unit(benchmark::kMillisecond);

} // namespace
