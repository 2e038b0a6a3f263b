#pragma once

// At the end of the desktop's session each top-level window gets WM_QUERYENDSESSION, with all the time that its
// question needs, and WM_ENDSESSION when everybody has agreed.
void WatchSessionEnd();
