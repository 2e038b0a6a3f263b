#include "recordui/conditions/field_page.h"

#include "core/texts/texts.h"
#include "ui/framework/windows/window_functions.h"

void FillInNames(CWnd *control, std::initializer_list<CString> names) {
    const bool showsAll = GetWindowClassName(control) == "Static" && control->GetStyle() & SS_NOPREFIX;
    CString done, rest = control->GetWindowText();
    for (const CString &name : names)
        if (const int place = rest.Find("%s"); place >= 0) {
            done += rest.Left(place) + (showsAll ? name : ReplaceChar(name, '&', "&&"));
            rest = rest.Mid(place + 2);
        }
    control->SetWindowText(done + rest);
}
