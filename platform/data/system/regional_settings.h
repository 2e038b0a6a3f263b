#pragma once

#include "platform/data/base/string.h"

class QLocale;

// What CSystem::regionalSetting answers under that locale; nothing under the C locale. "iPaperSize" is 1 for Letter, 9
// for A4.
BOOL AnswerRegionalSetting(const QLocale &locale, const char *key, CString &answer);
