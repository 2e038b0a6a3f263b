#pragma once

// Private to the layer: key codes of messages and those of Qt.

#include <Qt>

class QKeyEvent;

int KeyFromQt(const QKeyEvent &event); // 0 when messages do not know it
int KeyToQt(int key);
Qt::KeyboardModifiers GetHeldModifiers(); // by the key state that belongs to the current message
