/*
 * Keeps byte strings by id in one map and joins several into a stream that is read in order or
 * from a chosen position. Open copies the pieces, so setting a resource later doesn't change a
 * stream already open.
 */
#include "core/files/resource_stream.h"

#include <map>

namespace {

std::map<UINT, std::string> g_dataResources;

std::string_view FindDataResource(UINT id) {
    const auto found = g_dataResources.find(id);
    return found == g_dataResources.end() ? std::string_view() : found->second;
}

} // namespace

void SetDataResource(UINT id, std::string bytes) { g_dataResources[id] = std::move(bytes); }

BOOL CResourceStream::Open(UINT indexId) {
    *this = {};
    CResourceStream index;
    index.m_bytes = FindDataResource(indexId);
    WORD count = 0;
    if (!index.Read(&count, sizeof count))
        return FALSE;
    std::string bytes;
    for (WORD i = 0; i < count; ++i) {
        struct {
            WORD size, id;
        } piece;
        // A piece may be longer than the index says; only its first size bytes are taken.
        if (!index.Read(&piece, sizeof piece) || FindDataResource(piece.id).size() < piece.size)
            return FALSE;
        bytes += FindDataResource(piece.id).substr(0, piece.size);
    }
    m_bytes = std::move(bytes);
    return TRUE;
}

BOOL CResourceStream::Seek(std::size_t position) {
    if (position > m_bytes.size())
        return FALSE;
    m_position = position;
    return TRUE;
}

BOOL CResourceStream::Read(void *buffer, std::size_t count) {
    // Seek and Read keep m_position within the size, so the difference can't wrap round; position
    // + count could.
    if (count > m_bytes.size() - m_position)
        return FALSE;
    m_position += m_bytes.copy(static_cast<char *>(buffer), count, m_position);
    return TRUE;
}
