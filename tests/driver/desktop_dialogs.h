#pragma once

#include <memory>

// Cancels each of the desktop's own dialogs, for as long as what it returns is kept.
[[nodiscard]] std::shared_ptr<void> CancelDesktopDialogs();
