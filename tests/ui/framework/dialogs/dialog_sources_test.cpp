// Every dialog source as the user sees it. Their pictures lie in the folder "pictures" of the build.

#include "core/terms.h"
#include "platform/data/resources.h"
#include "platform/window/drawing/dc.h"
#include "tests/driver/driver.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/windows/window_functions.h"

#include <gtest/gtest.h>

// The room that a control leaves for its text; empty when it shows none.
static CSize GetTextRoom(const CWnd &control) {
    constexpr int kIndicator = 20, kButtonFrame = 6;
    const CSize size = GetWindowClientSize(&control);
    const CString className = GetWindowClassName(&control);
    const DWORD type = control.GetStyle() & BS_TYPEMASK;
    if (className == "Static")
        return (control.GetStyle() & SS_TYPEMASK) <= SS_LEFTNOWORDWRAP ? size : CSize();
    if (className != "Button" || type == BS_OWNERDRAW)
        return {};
    const bool isIndicator = type == BS_AUTOCHECKBOX || type == BS_AUTO3STATE || type == BS_AUTORADIOBUTTON;
    return {size.cx - (isIndicator ? kIndicator : kButtonFrame), size.cy};
}

TEST(DialogSources, EveryTextHasRoom) {
    SetProductTerms();
    RegisterWindowClass("Holder", {});
    CWnd holder; // of forms that are part of another window
    holder.CreateEx(0, "Holder", "", WS_POPUP | WS_VISIBLE, {0, 0, 800, 600}, nullptr, 0);
    for (const BOOL american : {FALSE, TRUE}) {
        g_bAmericanEnglish = american;
        SetSpellingTerms();
        RegisterStandardTerms("");
        for (UINT id : ListDialogSources()) {
            CMyDialog dialog;
            ASSERT_TRUE(dialog.Create(id, &holder)) << id;
            for (const CWnd *control = dialog.GetTopWindow(); control; control = control->GetNextWindow()) {
                const CString text = control->GetWindowText();
                const CSize room = GetTextRoom(*control);
                CRect needed(0, 0, room.cx, 0);
                CDC dc;
                if (const CFont *font = control->GetFont())
                    dc.SelectObject(font);
                dc.DrawText(text, &needed, DT_CALCRECT | DT_WORDBREAK);
                EXPECT_TRUE(room == CSize() || (needed.Width() <= room.cx && needed.Height() <= room.cy + 1))
                    << id << ": " << text.GetString();
            }
            if (!american) {
                dialog.ShowWindow(SW_SHOW);
                SavePicture(dialog, ("dialog_" + std::to_string(id)).c_str());
            }
        }
    }
    g_bAmericanEnglish = FALSE;
}
