#pragma once

#include "core/files/resource_stream.h"

#include <string_view>

struct CTip {
    CString title, body, footer; // the body with tags
    UINT helpId = 0;
};

// The tips of resources/tips.txt, read from the stream that they are packed into:
//
//   DWORD count | (DWORD offset | DWORD help id | WORD title, body, footer length | WORD 0) ... | texts
class CTips {
public:
    static constexpr UINT kIndexResource = 50, kPieceResource = 51;
    static CTips &Get();
    static void Pack(std::string_view source);

    CTips();
    int GetCount() const { return m_count; }
    BOOL Read(int index, CTip &tip); // terms expanded, lines flowing

private:
    CResourceStream m_stream;
    int m_count = 0;
};
