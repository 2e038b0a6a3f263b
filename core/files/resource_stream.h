#pragma once

#include "platform/data/base/string.h"

#include <string>

// Bytes that the program holds under an id, in place of any before.
void SetDataResource(UINT id, std::string bytes);

// Reads several of them as one. Their index is a resource too: WORD count | (WORD size | WORD id) ...
class CResourceStream {
public:
    BOOL Open(UINT indexId); // FALSE when the index or a piece is missing or short
    // FALSE for what lies beyond the end.
    BOOL Seek(std::size_t position);
    BOOL Read(void *buffer, std::size_t count);

private:
    std::string m_bytes;
    std::size_t m_position = 0;
};
