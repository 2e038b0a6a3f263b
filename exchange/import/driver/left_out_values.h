#pragma once

#include "platform/data/base/collections.h"

#include <vector>

class CImportField;
class CRegistersDocument;
class CWnd;

// What an import could not read. Its user is told at the end, for nobody has asked him.
class CLeftOutValues {
public:
    // Of the record that is being read. They count once it has been imported.
    void Add(const CImportField &field, const CString &text);
    void Add(const CString &fieldName, const CString &text, const CString &expected = {});
    bool HasNew() const { return !m_ofRecord.empty(); }
    void Keep(const CString &place, const CString &recordName);
    void Forget() { m_ofRecord.clear(); }

    void Show(CRegistersDocument &document, CWnd *parent) const; // nothing left out, no list

private:
    std::vector<CString> m_ofRecord;
    CStringArray m_lines; // "Line 3 | Rex: Date of Birth 'spring' ..."
    int m_count = 0;
};
