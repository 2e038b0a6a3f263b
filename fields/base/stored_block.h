#pragma once

#include "platform/data/archive.h"

// How a block of a stored object begins: with its tag and its version. The texts tell that another block stands there,
// or that a newer program wrote it.
struct CStoredBlock {
    BYTE tag, version;
    UINT expectedText, unsupportedText;
};
// Writes the two bytes, or reads them and throws the file format error (sub-code 1 or 2); returns the stored version.
BYTE ExchangeBlockHead(CArchive &archive, const CStoredBlock &block);
