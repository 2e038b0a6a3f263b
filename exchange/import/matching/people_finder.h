#pragma once

#include "exchange/import/matching/people_by_words.h"
#include "exchange/import/matching/record_finder.h"

#include <unordered_map>

class CImportOptions;
class CImportRecord;

// Whom a person's name means, from the first pass of an import to its last. The rules stand in docs/import.md. A name
// is that of the record itself (link 0), a member then, or that of an owner or breeder.
class CPeopleFinder {
public:
    CPeopleFinder(CRegister &people, const CImportOptions &options);

    // The finder may know more of the name than the record does: what the present owner completes.
    CRecordFinder::CHits Find(CImportRecord &record, int link, const CRecordFinder &finder);
    // Whom it meant in the end.
    void Remember(const CImportRecord &record, int link, int person);

private:
    CRecordFinder MakeFinder(const CImportRecord &record, int link) const;
    std::string GetKey(const CImportRecord &record, int link) const;
    bool IsNamedAgain(const CImportRecord &record, int link, int person) const;
    bool IsReachedOtherwise(const CImportRecord &record, int link, int person) const;
    int FindByWords(CRecordFinder::CHits &hits, const CImportRecord &record, int link);
    void DivideNameAsHis(CImportRecord &member, int person, bool keepTitle);

    CRegister &m_people;
    CRegisterIndex *const m_index;
    const CImportOptions &m_options;
    CPeopleByWords m_byWords;
    std::unordered_map<std::string, int> m_knownNames; // by their keys
    std::unordered_map<int, CString> m_named;          // by this import, and how they are reached
};
