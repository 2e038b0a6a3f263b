#pragma once

#include "exchange/import/import_reader.h"
#include "exchange/importers/kcbs/kcbs_options.h"

#include <map>

class CRegistersDocument;

// What both readers for KCBS 4 share. Dogs have a code for their colour, which a file of the installation explains:
//
//   win\colour.cde   76 bytes | for each colour: code, 4 | name, 34; both filled up with blanks
class CImportKcbsReader : public CImportReader {
protected:
    CImportKcbsReader(CRegistersDocument &document, const CImportKcbsOptions &options);

    void LoadColourTable();                          // the user is told when there is none
    CString LookupColour(const CString &code) const; // empty when unknown
    // The letter is "D" for a dog and "B" for a bitch.
    void SendBasics(const CValueSender &send, const CString &name, const CString &sex, const CSourceDate &born,
                    const CString &colourCode) const;

    CRegister &m_animals, &m_contacts;
    const CImportKcbsOptions &m_options;

private:
    std::map<CString, CString> m_colours;
};
