#pragma once

#include "platform/data/system/system.h"
#include "platform/window/core/wnd.h"
#include "platform/window/desktop/system_metrics.h"

#include <vector>

// --- Place and size
CSize GetWindowSize(const CWnd *window);
CSize GetWindowClientSize(const CWnd *window);
CRect GetWindowRectInParent(const CWnd *window); // in the client coordinates of its parent
inline CRect GetWorkArea() { return System().workArea(); }
CSize GetScrollBarSizes(const CWnd *window);         // what a bar would take; 0 where the window has a control for it
CSize GetTrueClientSize(const CWnd *window);         // as if it had no scroll bars
CRect DeflateByDialogFrame(const RECT &rect);        // what the frame of a dialog leaves
CRect FitRectInside(CRect rect, const RECT &bounds); // moved, not resized; its top left corner comes first

// --- Family and text
CString GetWindowClassName(const CWnd *window);
CString GetWindowTextTrimmed(const CWnd *window);
CWnd *FindOwningDialog(CWnd *window); // up to the first frame, dialog or sheet that is no child; else the topmost one
void EnableDlgItemOf(const CWnd *dialog, int id, BOOL enable);
std::vector<CWnd *> ListRadioGroup(CWnd *first); // the radio buttons from there up to the next group

// --- Dialog units: a quarter of a character's width, an eighth of its height
CSize GetDialogBaseUnits(const CWnd *window); // of its font, at least 1 each
CPoint DialogUnitsToPixels(int x, int y, const CWnd *window);
int GetTextHeightOfFont(const CFont &font);

// --- Input
inline void Beep() { System().beep(); }
UINT GetModifierKeyFlags(); // MK_SHIFT, MK_CONTROL: what is down now
inline int GetWheelScrollLines() { return GetWheelLines(); }

// Says so when the clipboard refuses.
void CopyTextToClipboard(const CString &text);
CString FormatLastError(); // the system's own words, in quotes
