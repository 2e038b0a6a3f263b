#pragma once

#include "platform/data/base/string.h"

// As a step: chooses that file in the open file dialog.
void AnswerFileDialog(const CString &path);
void CancelFileDialog();
