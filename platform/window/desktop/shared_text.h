#pragma once

// Private to the layer: text that goes to and comes from other programs. Its lines end in LF there, in CR LF here.

#include "platform/data/base/string.h"

class QString;

QString ShareText(const CString &text);
QString TakeSharedLines(QString shared);                   // for whoever keeps every letter
BOOL TakeSharedText(const QString &shared, CString &text); // FALSE = letters were left out that no near one stands for
