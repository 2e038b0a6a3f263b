// The plain box behind AfxMessageBox, for what happens before the program can show its own.

#include "platform/window/dialogs/message_box.h"
#include "platform/data/resources/ids.h"
#include "platform/window/desktop/system_metrics.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/drawing/dc.h"

namespace {

struct CButtonText {
    int id;
    const char *text;
};
// Ordered by id without a gap, from IDOK = 1 to IDNO = 7: LayOut looks up the text as kButtons[id
// - 1], so IDRETRY = 4 finds the fourth entry.
constexpr CButtonText kButtons[] = {{IDOK, "OK"},        {IDCANCEL, "Cancel"},  {IDABORT, "&Abort"},
                                    {IDRETRY, "&Retry"}, {IDIGNORE, "&Ignore"}, {IDYES, "&Yes"},
                                    {IDNO, "&No"}};

constexpr std::initializer_list<int> kSets[] = { // MB_OK to MB_RETRYCANCEL
    {IDOK},        {IDOK, IDCANCEL},   {IDABORT, IDRETRY, IDIGNORE}, {IDYES, IDNO, IDCANCEL},
    {IDYES, IDNO}, {IDRETRY, IDCANCEL}};

constexpr UINT kIconId = 20, kTextId = 21;

// Dialog units, rounded up.
int ToUnitsX(int pixels) { return (pixels * 2 + 2) / 3; }
// Eight units make 13 pixels: 32 pixels give (256 + 12) / 13 = 20, where rounding down would give
// 19 and cut off the last pixels.
int ToUnitsY(int pixels) { return (pixels * 8 + 12) / 13; }

// The constructor measures the text and builds the whole source in m_box before any window exists;
// OnInitDialog then fills in what the source leaves empty, the text and the icon.
class CPlainMessageBox : public CDialog {
public:
    // A button set beyond the table falls back to the last one: 9 becomes 5, retry and cancel.
    CPlainMessageBox(const CString &text, const CString &caption, UINT type)
        : m_text(text), m_type(type), m_buttons(kSets[std::min<std::size_t>(type & 0xF, std::size(kSets) - 1)]) {
        m_box.caption = caption;
        m_box.style = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME;
        LayOut();
        InitModalIndirect(&m_box);
    }

    // Neither terms nor prefixes: the text is what someone typed, or a path.
    BOOL OnInitDialog() override {
        SetDlgItemText(kTextId, m_text);
        // MB_ICONQUESTION, 0x20, gives 1; no icon gives -1, and there is no control to fill.
        if (const int icon = (m_type >> 4 & 0xF) - 1; icon >= 0 && icon < 4)
            GetDlgItem(kIconId)->SendMessage(STM_SETICON, WPARAM(LoadStandardIcon(EStandardIcon(icon)).value));
        // MB_DEFBUTTON2, 0x100, gives 1, the second button; in a box with one button it is brought
        // down to 0.
        const int defaultButton = std::min<int>(m_type >> 8 & 0xF, int(m_buttons.size()) - 1);
        SetDefID(m_buttons.begin()[defaultButton]);
        GetDlgItem(m_buttons.begin()[defaultButton])->SetFocus();
        // The focus is set already; TRUE would let it go to the first control instead.
        return FALSE;
    }
    BOOL OnCommand(WPARAM wParam, LPARAM) override {
        const int id = LOWORD(wParam);
        // Yes and No without Cancel leave Escape without effect, as IDCANCEL is not in the set and
        // there are two answers.
        if (std::find(m_buttons.begin(), m_buttons.end(), id) != m_buttons.end())
            EndDialog(id);
        else if (id == IDCANCEL && m_buttons.size() == 1) // Escape means the only answer there is
            EndDialog(*m_buttons.begin());
        return TRUE;
    }

private:
    void Add(const char *className, UINT id, const CRect &rect, DWORD style, const char *text) {
        CControlSource control;
        control.className = className;
        control.id = id;
        control.rect = rect;
        control.style = style | WS_CHILD | WS_VISIBLE;
        control.text = text;
        m_box.controls.push_back(control);
    }

    void LayOut() {
        constexpr int kMargin = 7, kGap = 5, kButtonWidth = 50, kButtonHeight = 14, kWidestText = 400;
        CRect measured(0, 0, kWidestText, 0);
        CDC().DrawText(m_text, &measured, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX);
        const bool hasIcon = m_type & 0xF0;
        const int iconSize = GetSystemMetrics(SM_CXICON);
        const int textLeft = kMargin + (hasIcon ? ToUnitsX(iconSize) + kMargin : 0);
        const CSize text(ToUnitsX(measured.Width()) + 1, ToUnitsY(measured.Height()));
        const int buttonsWidth = int(m_buttons.size()) * (kButtonWidth + kGap) - kGap;
        const int bottom = kMargin + std::max(text.cy, hasIcon ? ToUnitsY(iconSize) : 0) + kMargin;
        // Two buttons take 2 * 55 - 5 = 105 units; below text of 80 without an icon they decide
        // the width, 7 + 105 + 7 = 119.
        m_box.size =
            CSize(std::max(textLeft + text.cx, kMargin + buttonsWidth) + kMargin, bottom + kButtonHeight + kMargin);

        if (hasIcon)
            Add("Static", kIconId, CRect(CPoint(kMargin, kMargin), CSize(ToUnitsX(iconSize), ToUnitsY(iconSize))),
                SS_ICON, "");
        Add("Static", kTextId, CRect(CPoint(textLeft, kMargin), text), SS_NOPREFIX, "");
        int left = m_box.size.cx - kMargin - buttonsWidth;
        // WS_GROUP on the first button ends the group of the text, so the arrow keys go round
        // among the buttons.
        for (int id : m_buttons) {
            Add("Button", id, CRect(CPoint(left, bottom), CSize(kButtonWidth, kButtonHeight)),
                WS_TABSTOP | (id == *m_buttons.begin() ? WS_GROUP : 0u), kButtons[id - 1].text);
            left += kButtonWidth + kGap;
        }
    }

    CString m_text;
    UINT m_type;
    const std::initializer_list<int> &m_buttons;
    CDialogSource m_box;
};

} // namespace

int ShowPlainMessageBox(const CString &text, const CString &caption, UINT type) {
    return CPlainMessageBox(text, caption, type).DoModal();
}
