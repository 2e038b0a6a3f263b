#pragma once

#include "platform/data/base/collections.h"

// Composes the text of a form that lists the fields of a record: a bold label, a tab and the value on each line. A line
// whose value is empty is left out when the form is printed.
class CDetailsTemplateBuilder {
public:
    void Clear() { *this = {}; }
    void Append(const CDetailsTemplateBuilder &other);

    void AddBlankLine();
    // The value is a template; it takes the place of the "%" in the frame. All its lines stand in the column of values.
    void AddItem(const CString &label, const CString &value, const CString &frame = "%");
    void AddField(const CString &label, const CString &code) { AddItem(label, "<" + code + ">"); }
    void AddBlock(const CString &label, const CString &code); // of many lines, set off from the rest
    void AddTitledName(const CString &label, const CString &relation);
    void AddContactBlock(const CString &label, const CString &relation);

    // What every kind of record has.
    void AddUserFields();
    void AddNotes() { AddBlock("~Notes~", "Notes"); }
    void AddAdministration();

    int GetMaxLabelLength() const; // as they were written, terms unexpanded
    CString GetTemplate() const;
    CString GetText(BOOL empty) const { return empty ? CString() : GetTemplate(); }

private:
    void AddUserSeries(const char *code);
    void AddLine(const CString &label, const CString &value, const CString &frame);

    CString m_text;
    CStringArray m_labels;
};

// The pages of a dog's details. Their numbers are the styles of the wizard.
inline constexpr const char *kAnimalDetailsPages[] = {"General", "Admin", "All Details", "Notes",
                                                      "User Defined Fields"};
