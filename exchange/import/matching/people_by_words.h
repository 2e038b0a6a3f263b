#pragma once

#include "db/record_numbers.h"
#include "platform/data/base/string.h"

#include <set>
#include <string>
#include <unordered_map>
#include <vector>

class CRegister;

// The people of a database by the words of their names, with and without the title, wherever one part ends and the next
// begins. Case, accents, blanks, hyphens and full stops make no difference, nor does ß for ss or the kind of
// apostrophe.
class CPeopleByWords {
public:
    explicit CPeopleByWords(CRegister &people) : m_people(people) {}

    struct CHits {
        int same = kNoRecord;   // has just these words
        int titled = kNoRecord; // has a title besides
    };
    CHits Find(const CString &name);
    void Add(int recordNo); // who was made meanwhile, or has got a title

    static std::string Normalise(CString name);
    static std::string FoldLetters(CString name); // the same, but as many blanks, hyphens and full stops as it has
    // "Frau Dr. Lee" may also be "Dr. Lee", "Frau Lee" or "Lee". One of "Mr & Mrs Lee" is somebody else.
    static std::vector<CString> ListForms(const CString &name, int titleLength);

private:
    CString LoadName(int recordNo, bool withTitle) const;

    CRegister &m_people;
    bool m_isRead = false; // when it is first asked
    std::unordered_map<std::string, std::set<int>> m_recordNos;
};
