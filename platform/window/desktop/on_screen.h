#pragma once

class CWnd;

// Brings a new top-level window to the user's eyes before work that handles no messages. Gives up after a moment.
void PutOnScreen(CWnd &window);
