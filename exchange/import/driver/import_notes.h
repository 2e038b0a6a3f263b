#pragma once

#include "platform/data/base/string.h"

#include <array>
#include <map>
#include <vector>

class CImportField;
class CRegistersDocument;
class CWnd;

// What an import has decided by itself, for nobody has asked its user. He is told at the end.
class CImportNotes {
public:
    // --- Of the record that is being read. They count once it has been imported.
    void AddLeftOut(const CImportField &field, const CString &text);
    void AddLeftOut(const CString &fieldName, const CString &text, const CString &expected = {});
    // A name was taken for that of somebody else, who may have got a dog by it. Perhaps only a title is missing.
    void AddTakenFor(const CString &name, const CString &existing, bool isOfDog, bool hasSameWords);
    void AddChanged(const CString &text, const CString &kept);
    void AddOtherDog(const CString &nameAndReason); // the database has one of the same name
    void AddOtherField(const CString &name, const CString &ownName);
    bool HasNew() const { return !m_ofRecord.empty(); }
    void Keep(const CString &place, const CString &recordName);
    void Forget() { m_ofRecord.clear(); }

    bool HasLeftOut() const { return m_lists[OtherDog].count + m_lists[OtherField].count > 0; }
    void Show(CRegistersDocument &document, CWnd *parent) const; // a list for each kind that there is

private:
    enum Kind { Taken, TakenWithoutTitle, Changed, OtherDog, OtherField, LeftOut, KindCount };

    struct CNote {
        Kind kind;
        CString text;
        bool isOfDog = false;
    };
    struct CLine {
        CString text; // "Line 3 | Rex: Date of Birth 'spring' ..."
        int dogs = 0;
    };
    struct CList {
        std::vector<CLine> lines; // the first of them
        int count = 0;
        std::map<CString, int> places; // of what is listed once, however often it occurs
    };

    std::vector<CNote> m_ofRecord;
    std::array<CList, KindCount> m_lists;
};
