#include "ui/framework/dialogs/control_metrics.h"

#include "platform/data/resources/ids.h"
#include "platform/window/controls/tab.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/drawing/dc.h"

namespace {

constexpr UINT kMetricsDialog = 458; // never shown
enum : int {
    kFirstCheckBox = 39175,
    kSecondCheckBox,
    kEdit = 39179,
    kLabel,
    kGroupBox,
    kTab,
};

struct CMetrics {
    CMetrics();
    int checkBoxSize, checkBoxSpacing;
    CSize okText;
    CRect groupBoxMargins, tabBorders; // each side a width
};

CMetrics::CMetrics() {
    CDialog dialog;
    dialog.Create(kMetricsDialog);
    const auto placeOf = [&](int id) { return dialog.GetDlgItem(id)->GetWindowRect(); };

    const CRect checkBox = placeOf(kFirstCheckBox);
    checkBoxSize = checkBox.Height();
    checkBoxSpacing = placeOf(kSecondCheckBox).top - checkBox.bottom;

    const CRect box = placeOf(kGroupBox);
    CRect inside;
    inside.UnionRect(placeOf(kLabel), placeOf(kEdit));
    groupBoxMargins =
        CRect(inside.left - box.left, inside.top - box.top, box.right - inside.right, box.bottom - inside.bottom);

    CTabCtrl tab;
    tab.SubclassDlgItem(kTab, &dialog);
    tab.InsertItem(0, "Hi");
    constexpr CRect kPage(100, 100, 500, 500);
    CRect around = kPage;
    tab.AdjustRect(TRUE, &around);
    tabBorders = CRect(kPage.left - around.left, kPage.top - around.top, around.right - kPage.right,
                       around.bottom - kPage.bottom);

    okText = CDC().GetTextExtent(dialog.GetDlgItem(IDOK)->GetWindowText());
}

const CMetrics &Metrics() {
    static const CMetrics metrics;
    return metrics;
}

} // namespace

CSize GetCheckBoxSize() { return {Metrics().checkBoxSize, Metrics().checkBoxSize}; }
int GetCheckBoxSpacing() { return Metrics().checkBoxSpacing; }
CSize GetOkTextSize() { return Metrics().okText; }
int GetGroupBoxLeftMargin() { return Metrics().groupBoxMargins.left; }
int GetGroupBoxTopMargin() { return Metrics().groupBoxMargins.top; }
int GetGroupBoxRightMargin() { return Metrics().groupBoxMargins.right; }
int GetGroupBoxBottomMargin() { return Metrics().groupBoxMargins.bottom; }
CSize GetTabBorderTotal() {
    const CRect &borders = Metrics().tabBorders;
    return {borders.left + borders.right, borders.top + borders.bottom};
}
int GetTabBorderLeft() { return Metrics().tabBorders.left; }
int GetTabBorderTop() { return Metrics().tabBorders.top; }
