/*
 * Reads the locked modifiers from the X server's keyboard state; a failed query counts as both
 * off.
 */
#include "platform/window/desktop/lock_keys.h"

#include <QGuiApplication>

#include <X11/XKBlib.h>
#include <X11/keysym.h>

CLockKeys GetLockKeys() {
    const auto *x11 = qGuiApp ? qGuiApp->nativeInterface<QNativeInterface::QX11Application>() : nullptr;
    XkbStateRec state;
    if (!x11 || !x11->display() || XkbGetState(x11->display(), XkbUseCoreKbd, &state) != Success)
        return {};
    // Caps Lock has a fixed modifier bit; that of Num Lock depends on the keyboard map and is
    // looked up.
    return {.caps = (state.locked_mods & LockMask) != 0,
            .num = (state.locked_mods & XkbKeysymToModifiers(x11->display(), XK_Num_Lock)) != 0};
}
