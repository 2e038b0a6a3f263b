#pragma once

#include "persist/persistent_object.h"

class CWnd;

// Characters allowed in the names of configuration items.
inline constexpr char kBasicItemNameCharacters[] = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789 _-.";
inline constexpr char ConfigItemNameCharacters[] =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789 _-.,;&$*()@+#/'%";

// A named object that users create, copy, edit and delete: a text style, a layout, a form. A list keeps its name and
// its text form; the object itself is a working copy.
//
// Editors get two values from the list's owner: the object whose document the item belongs to, and a number of the
// owner's choice.
class CConfigItem : public CPersistentObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    virtual void Reset() = 0;
    virtual CString GetText() const = 0; // all but the name: a list text, its first item a version letter
    virtual BOOL SetText(const CString &text) = 0;
    virtual CString GetDescription() const = 0; // one line for organisers; may be empty

    // TRUE when the user confirmed; the item then has the new state. The base asks the program (CConfigItemHost).
    virtual BOOL Edit(CWnd *parent, const CString &caption, BOOL isNew, CObject *context, LPARAM option);
    virtual CString GetPropertiesHint(const CString &kindName, LPARAM option) const;
    virtual CString GetPropertiesTitle(const CString &kindName, LPARAM option) const;

    int m_itemId = -1; // picture beside its name; -1 = none
};
