#include "ui/controls/lists/column_extents.h"

#include "persist/settings.h"

static CStringIntMap g_extents;
static constexpr int kMostPixels = 0x7FFF; // more can only come from damaged settings

// Keys hold names that users give, and the stored text divides at these two.
static CString MakeStorable(CString key) {
    key.Replace(',', '_');
    key.Replace('=', '_');
    return key;
}

int GetColumnExtent(const CString &key) {
    const int *pixels = key.IsEmpty() ? nullptr : g_extents.Find(MakeStorable(key));
    return pixels && *pixels > 0 && *pixels <= kMostPixels ? *pixels : 0;
}

void SetColumnExtent(const CString &key, int pixels) {
    if (GetColumnExtent(key) == pixels)
        return;
    g_extents[MakeStorable(key)] = pixels;
    g_bSettingsChanged = TRUE;
}

BOOL ExchangeListWindowSettings(CObject *holder, BOOL load) {
    CProfileExchange exchange{load, "ListWindows"};
    if (!holder)
        ExchangeProfileStringIntMap(exchange, "Extents", g_extents);
    return FALSE;
}
