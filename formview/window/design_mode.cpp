/*
 * Reports commands as disabled while DesignModeOn is set, and has the message that asks for the
 * form to be finished.
 */
#include "formview/window/design_mode.h"

#include "core/program/messages.h"

CCommandHandlerMap &DesignModeCommandGuard() {
    static struct : CCommandHandlerMap {
        BOOL IsEnabled(UINT) override { return !DesignModeOn; }
    } guard;
    return guard;
}

int FormDesignNotFinishedMessage() {
    return InfoBox(nullptr, 0, "You need to finish designing the form before you can do this");
}
