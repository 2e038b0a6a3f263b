#include "fields/base/stored_block.h"

#include "core/program/errors.h"

BYTE ExchangeBlockHead(CArchive &archive, const CStoredBlock &block) {
    if (archive.IsStoring()) {
        archive << block.tag << block.version;
        return block.version;
    }
    BYTE tag, version;
    archive >> tag;
    if (tag != block.tag)
        ThrowFileFormatError(block.expectedText, 1);
    archive >> version;
    if (version > block.version)
        ThrowFileFormatError(block.unsupportedText, 2);
    return version;
}
