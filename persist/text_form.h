#pragma once

#include "platform/data/base/collections.h"

#include <climits>
#include <functional>
#include <string_view>
#include <vector>

// One variable in a text form, and how it is spelled there.
struct CTextItem {
    static CTextItem Text(CString &text);
    static CTextItem Flag(int &flag); // "f", "t" or "i"
    static CTextItem Number(int &number, int least = INT_MIN, int most = INT_MAX);
    static CTextItem Letter(int &choice, std::string_view letters); // one for each choice, from 0
    static CTextItem List(CStringArray &texts);

    std::function<CString()> write;
    std::function<BOOL(const CString &text)> read;
};

// The variables of an object as a list text: a version letter, then the items. An older version has the first few.
//
//     CTextForm{{{"a", 1}, {"b", 2}}, {CTextItem::Text(m_name), CTextItem::Flag(m_isBold)}}
struct CTextForm {
    struct CVersion {
        const char *letter;
        int itemCount; // behind the letter
    };

    CString ToText() const; // in the last version
    // FALSE for an unknown version, another count, or at the first item that can't be read; those before it stay.
    BOOL FromText(std::string_view text) const;

    std::vector<CVersion> versions;
    std::vector<CTextItem> items;
};
