#pragma once

// Private to the layer.

#include <functional>

class QAccessibleEvent;

void StartScreenReader();
// What has changed since the last call: the place of the focus, names and states. Nothing while nobody listens.
void TellScreenReader();
std::function<void(QAccessibleEvent &)> &ReaderHook(); // listens in place of a reader, in tests
