#pragma once

#include "db/schema/field_catalogue.h"

#include <bitset>
#include <initializer_list>

// The fields that a page or a form edits, in no order.
class CFieldIdSet {
public:
    CFieldIdSet() = default;
    CFieldIdSet(std::initializer_list<int> ids) { AddIds(ids); }

    int GetCount() const { return int(m_ids.count()); }
    bool Contains(int fieldId) const { return m_ids[fieldId]; }
    int AddIds(std::initializer_list<int> ids) { // returns how many are new
        const int before = GetCount();
        for (int id : ids)
            m_ids.set(id, id != field::None);
        return GetCount() - before;
    }

private:
    std::bitset<field::Last + 1> m_ids;
};
