#pragma once

#include "forms/areas/content_box.h"
#include "text/details/details_options.h"

// The name of a dog, set as the kind says, and the details that the style has chosen.
void MakeDetailsTextAreas(CTextAreas &out, int kind, const CDisplayStyle &style);

// What a details box shows: texts made from a style, or the user's own.
//
//   list text: "d" | kind | display style | custom text is used | custom text
//
// In place of the style, "a" has its first word as a decimal number, "b" in hexadecimal, and "c" all four.
class CDetailsOptions {
public:
    explicit CDetailsOptions(int kind = kNoDetails) : m_kind(kind) {}
    void Reset(); // the alignment of the style stays
    BOOL IsEqual(const CDetailsOptions &other) const { return *this == other; }
    friend bool operator==(const CDetailsOptions &, const CDetailsOptions &) = default;

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read
    void MakeTextAreas(CTextAreas &out, const CString &fieldPrefix = {}) const;

    CSwitch m_useCustomText;
    CTextAreas m_customText;
    CDisplayStyle m_displayStyle;
    int m_kind;
};

//   list text: "b" | settings | options | field prefix, which "a" lacks
class CDetailsBox : public CContentBox {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CDetailsBox() { m_settings.SetName(kName); }
    CDetailsBox *Clone() const override { return new CDetailsBox(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    char GetTypeLetter() const override { return 'd'; }
    void SetDefaults() override; // the kind stays
    CString ToText() const override;
    BOOL FromText(const CString &text) override;

    void AddPropertyPages(CBoxPropertySheet &sheet) override;
    BOOL ApplyPropertyPages(CBoxPropertySheet &sheet) override;

    CTextAreas BuildAreas() const override;

    CDetailsOptions m_options;
    CString m_fieldPrefix; // "Father" shows his details

private:
    static constexpr char kName[] = "Details";
};
