/*
 * Translates between Qt's key codes and the virtual key codes of messages, and reports the held
 * modifier keys in Qt's form. Ranges of consecutive codes are computed, while the remaining keys
 * come from two tables that serve both directions. Going to Qt and back can lose a distinction,
 * because several Qt keys share one message key.
 */
#include "platform/window/core/key_codes.h"

#include "platform/data/system/system.h"
#include "platform/window/core/messages.h"

#include <QKeyEvent>

// KeyToQt takes the first row that matches, so the order counts: VK_TAB gives Key_Tab, not
// Key_Backtab, and VK_RETURN gives Key_Return.
static constexpr struct {
    int qtKey;
    int key;
} kKeys[] = {
    {Qt::Key_Backspace, VK_BACK},   {Qt::Key_Tab, VK_TAB},       {Qt::Key_Backtab, VK_TAB},
    {Qt::Key_Return, VK_RETURN},    {Qt::Key_Enter, VK_RETURN},  {Qt::Key_Shift, VK_SHIFT},
    {Qt::Key_Control, VK_CONTROL},  {Qt::Key_Alt, VK_MENU},      {Qt::Key_Pause, VK_PAUSE},
    {Qt::Key_CapsLock, VK_CAPITAL}, {Qt::Key_Escape, VK_ESCAPE}, {Qt::Key_Space, VK_SPACE},
    {Qt::Key_PageUp, VK_PRIOR},     {Qt::Key_PageDown, VK_NEXT}, {Qt::Key_End, VK_END},
    {Qt::Key_Home, VK_HOME},        {Qt::Key_Left, VK_LEFT},     {Qt::Key_Up, VK_UP},
    {Qt::Key_Right, VK_RIGHT},      {Qt::Key_Down, VK_DOWN},     {Qt::Key_Insert, VK_INSERT},
    {Qt::Key_Delete, VK_DELETE},    {Qt::Key_Menu, VK_APPS},     {Qt::Key_NumLock, VK_NUMLOCK},
};
static constexpr struct {
    int qtKey;
    int key;
} kKeypadKeys[] = {
    {Qt::Key_Asterisk, VK_MULTIPLY}, {Qt::Key_Plus, VK_ADD},      {Qt::Key_Minus, VK_SUBTRACT},
    {Qt::Key_Period, VK_DECIMAL},    {Qt::Key_Comma, VK_DECIMAL}, {Qt::Key_Slash, VK_DIVIDE},
};

int KeyFromQt(const QKeyEvent &event) {
    const int key = event.key();
    // Keypad keys that match neither the digits nor the table go on to the general rules, so the
    // keypad's Enter still becomes VK_RETURN.
    if (event.modifiers() & Qt::KeypadModifier) {
        if (key >= Qt::Key_0 && key <= Qt::Key_9)
            return VK_NUMPAD0 + key - Qt::Key_0;
        for (const auto &row : kKeypadKeys)
            if (row.qtKey == key)
                return row.key;
    }
    // Qt and messages use the same codes for letters and digits, which are those of the ASCII
    // characters.
    if ((key >= Qt::Key_A && key <= Qt::Key_Z) || (key >= Qt::Key_0 && key <= Qt::Key_9))
        return key;
    if (key >= Qt::Key_F1 && key <= Qt::Key_F12)
        return VK_F1 + key - Qt::Key_F1;
    for (const auto &row : kKeys)
        if (row.qtKey == key)
            return row.key;
    return 0;
}

int KeyToQt(int key) {
    if (key >= VK_NUMPAD0 && key <= VK_NUMPAD0 + 9)
        return Qt::Key_0 + key - VK_NUMPAD0;
    if (key >= VK_F1 && key <= VK_F12)
        return Qt::Key_F1 + key - VK_F1;
    for (const auto &row : kKeys)
        if (row.key == key)
            return row.qtKey;
    for (const auto &row : kKeypadKeys)
        if (row.key == key)
            return row.qtKey;
    // Letters and digits pass unchanged, and so does a code that neither table knows.
    return key;
}

Qt::KeyboardModifiers GetHeldModifiers() {
    Qt::KeyboardModifiers held;
    held.setFlag(Qt::ShiftModifier, System().isKeyDown(VK_SHIFT));
    held.setFlag(Qt::ControlModifier, System().isKeyDown(VK_CONTROL));
    held.setFlag(Qt::AltModifier, System().isKeyDown(VK_MENU));
    return held;
}
