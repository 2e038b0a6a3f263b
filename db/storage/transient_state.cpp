/*
 * Stores a register's derived state as two marker bytes and an empty checksummed section, and on
 * loading accepts nothing else.
 */
#include "db/storage/transient_state.h"

#include "core/program/errors.h"
#include "db/engine_host.h"
#include "db/register.h"

static constexpr BYTE kTag = 0xA4;
static constexpr BYTE kVersion = 0;

void CRegTransientState::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << kTag << kVersion;
        archive.BeginCrcSection();
        archive.EndCrcSection();
        return;
    }
    BYTE tag, version;
    archive >> tag;
    if (tag != kTag)
        ThrowFileFormatError(8061, 1);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8104, 2);
    // No field is read between the two calls, so just the frame and its checksum are verified.
    archive.BeginCrcSection();
    if (!archive.EndCrcSection())
        ThrowArchiveException(CArchiveException::generic, archive.GetFileName());
}

BOOL CRegTransientState::RunChecks(CProgress &progress, UINT, CStringArray &) {
    // With nothing to check, the whole register counts as done at once.
    progress.Advance(m_register.GetRecordCount());
    return TRUE;
}
