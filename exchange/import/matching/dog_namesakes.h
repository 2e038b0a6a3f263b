#pragma once

#include "db/storage/entry_no_set.h"

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

class CImportOptions;
class CImportRecord;
class CRegister;
class CString;

// Tells dogs from others of the same name, and parents from those who only have the name of one. docs/import.md has the
// rules.
class CDogNamesakes {
public:
    CDogNamesakes(CRegister &dogs, const CImportOptions &options) : m_dogs(dogs), m_options(options) {}

    // Who has that name with ß for ss, or with another kind of apostrophe: "VOM GROSSEN MOOR" is "vom Großen Moor".
    // Where two such names come from another database, they are two dogs.
    int FindOtherwiseWritten(const CString &name);
    // How a record differs from the dog of the same name: "Sex Female, not Male". Empty when it may be the same.
    CString DescribeDifference(const CImportRecord &record, int dog);

    // --- What the import has done
    void OnStored(int dog, bool isNew); // from a record of its own
    void OnMadeAsParent(int dog);
    void OnNamedAsParent(int dog, int link); // by one row
    void OnNewParent(int dog, int link, int before) { m_newParents.push_back({dog, link, before}); }
    void ForgetNewParents(int dog); // the last of all, whose record was not stored

    // At the end. Each is told: "Bella: Father of Rex, not Female".
    void TakeBackWrongParents(const std::function<void(const CString &what)> &tell);

private:
    struct CNewParent {
        int dog, link, before;
    };

    void AddName(int dog);
    bool MayBeOther(int dog) const;
    bool IsSlip(const CImportRecord &record, int dog) const;
    bool HasSameParents(const CImportRecord &record, int dog) const;
    void CorrectSex(int parent);
    CString TakeBackIfWrong(const CNewParent &parent);

    CRegister &m_dogs;
    const CImportOptions &m_options;
    bool m_areNamesRead = false; // as soon as one is looked for
    std::unordered_map<std::string, int> m_dogsByLetters;
    CEntryNoSet m_new, m_stored, m_madeAsParents;
    CEntryNoSet m_namesakes; // of a dog that was left out
    std::vector<CNewParent> m_newParents;
    std::unordered_map<int, int> m_fatherRows; // that name a dog as a father, less those that name it as a mother
};
