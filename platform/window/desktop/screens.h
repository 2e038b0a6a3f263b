#pragma once

// Private to the layer: the monitors of the desktop and how large it wants its texts.

#include "platform/window/core/window_tree.h"

class QScreen;

const QScreen &GetCurrentScreen();   // that of the active window: what opens next belongs there
int GetTitleHeight();                // of a window, as the window manager draws it
int GetRoomFor(const CNode &dialog); // how high its inside may be there
void FitDialog(CNode &dialog);       // one that opens: it gives way when it is higher
void WatchScreens();
void KeepOnScreen(CNode &window); // the screens have changed: what lies partly outside comes back

// Makes the toolkit's application object. Sizes are constants of the program, so a larger font of the desktop enlarges
// everything alike, as the desktop's own scale does.
void StartToolkit(int &argc, char **argv);
