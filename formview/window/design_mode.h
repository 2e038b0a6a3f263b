#pragma once

#include "ui/framework/commands/command_object.h"

// While a form is being designed, the program stays with that form and that record. The form view switches it.
inline bool DesignModeOn = false;

// Switches its commands off in Design Mode. Start-up tells it which they are.
CCommandHandlerMap &DesignModeCommandGuard();

int FormDesignNotFinishedMessage();
