/*
 * Keeps a file's bytes in a vector, with one position that reading, writing and seeking share.
 * Reading goes through Lend and committed buffers go through Write, so each direction works out
 * its bounds in one place.
 */
#include "platform/data/files/file.h"

#include <algorithm>
#include <cstring>
#include <utility>

CMemFile::CMemFile(const void *bytes, UINT count)
    : m_bytes(static_cast<const BYTE *>(bytes), static_cast<const BYTE *>(bytes) + count) {}

UINT CMemFile::Read(void *buffer, UINT count) {
    const Lent lent = Lend(false, count);
    const UINT size = UINT(lent.end - lent.start);
    if (size)
        std::memcpy(buffer, lent.start, size);
    return size;
}

void CMemFile::Write(const void *buffer, UINT count) {
    if (count == 0)
        return;
    const std::int64_t end = m_position + count;
    // Seek may have left the position behind the end. With 4 bytes and position 10, writing 2
    // grows the file to 12, and bytes 4 to 9 become zero.
    if (end > GetLength())
        m_bytes.resize(end);
    std::memcpy(m_bytes.data() + m_position, buffer, count);
    m_position = end;
}

std::int64_t CMemFile::Seek(std::int64_t offset, SeekPosition from) {
    const std::int64_t origins[] = {0, m_position, GetLength()};
    const std::int64_t position = origins[from] + offset;
    if (position < 0)
        ThrowFileException(CFileException::badSeek);
    return m_position = position;
}

CFile::Lent CMemFile::Lend(bool forWriting, UINT count) {
    if (forWriting) {
        // Resizing may move the buffer, so the pointers hold only until the next Lend for writing.
        m_lent.resize(count);
        return {m_lent.data(), m_lent.data() + count};
    }
    // With 5 bytes and position 3, asking for 10 lends 2. At or behind the end the clamp gives 0.
    const std::int64_t size = std::clamp<std::int64_t>(GetLength() - m_position, 0, count);
    if (size == 0)
        return {};
    BYTE *const start = m_bytes.data() + m_position;
    m_position += size;
    return {start, start + size};
}

void CMemFile::CommitLent(UINT count) { Write(m_lent.data(), count); }

std::vector<BYTE> CMemFile::Detach() {
    m_position = 0;
    return std::exchange(m_bytes, {});
}
