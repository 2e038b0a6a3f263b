/*
 * Shows the paper choice for the printer in info, owned by the view's top owner.
 */
#include "platform/window/printing/print_info.h"

#include "platform/window/core/wnd.h"
#include "platform/window/printing/printer_settings_dialog.h"

BOOL DoPreparePrinting(CWnd &view, CPrintInfo &info) {
    return EditPrinterSettings(view.GetTopOwner(), info.printer.name, info.settings);
}
