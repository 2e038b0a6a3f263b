#pragma once

#include "platform/data/base/string.h"

class QLocale;

// What CSystem::regionalSetting answers under that locale; nothing under the C locale.
BOOL AnswerRegionalSetting(const QLocale &locale, const char *key, CString &answer);
