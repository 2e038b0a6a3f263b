#pragma once

#include "platform/data/base/string.h"

#include <string>
#include <unordered_map>
#include <vector>

class CRegister;

// The people of a database by the words of their forenames and surnames, wherever one ends and the other begins. Case,
// accents, blanks and full stops make no difference, nor does ß for ss.
class CPeopleByWords {
public:
    explicit CPeopleByWords(CRegister &people) : m_people(people) {}

    std::vector<int> Find(const CString &name);
    void Add(int recordNo); // who was made meanwhile
    static std::string Normalise(CString name);

private:
    CRegister &m_people;
    bool m_isRead = false; // when it is first asked
    std::unordered_map<std::string, std::vector<int>> m_recordNos;
};
