#pragma once

#include "platform/data/system/device_settings.h"

class CWnd;

// Lets the user choose among the papers of a printer. TRUE for OK; only then the settings have changed.
BOOL EditPrinterSettings(CWnd *parent, const CString &printerName, CDeviceSettings &settings);
