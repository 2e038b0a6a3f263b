/*
 * Carries a message from its format to the button pressed. A message function builds the text and
 * passes it to ShowAppMessageBox, which calls whatever g_messageHost.show holds.
 */
#include "core/program/messages.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "platform/data/system/system.h"

#include <cstdarg>
#include <utility>

CMessageHost g_messageHost;

int CMessageHost::ShowSystemBox(const CAppMessage &message) {
    return System().messageBox(message.text, message.caption, message.type);
}

int ShowAppMessageBox(const CAppMessage &message) {
    if (message.text.IsEmpty())
        return -1;
    const int button = g_messageHost.show(message);
    // Compared as a whole: with any other flag added, the process goes on.
    if (message.type == MB_ICONHAND)
        System().exitProcess(1);
    return button;
}

static CString CaptionText(const char *caption) { return caption; }
static CString CaptionText(UINT id) {
    CString caption;
    if (id != 0)
        caption.LoadString(id);
    return caption;
}

template <class Caption>
int TMessageFunction<Caption>::operator()(const char *promptKey, Caption caption, const char *format, ...) const {
    va_list arguments;
    va_start(arguments, format);
    // Terms are expanded before the arguments go in, so a name that looks like a term stays as it
    // is.
    CString text = FormatTextV(ExpandFormatTerms(format), arguments);
    va_end(arguments);

    FinishSentence(text);
    const int button = text.IsEmpty() ? int(IDCANCEL)
                                      : ShowAppMessageBox({.text = text,
                                                           .caption = CaptionText(caption),
                                                           .type = type,
                                                           .extendedFlags = extendedFlags,
                                                           .promptKey = promptKey});
    // With yes set to IDYES the result is 1 or 0; IDCANCEL for an empty text thus counts as FALSE.
    return yes ? button == yes : button;
}

// The operator is defined only in this file, so each caption type needs its instantiation here to
// link.
template struct TMessageFunction<UINT>;
template struct TMessageFunction<const char *>;
