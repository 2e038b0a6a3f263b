#pragma once

#include "forms/areas/content_box.h"

//   list text: "c" | kind of details, written as "i" and never used | picture number | label
//   "b" ends before the label, "a" before the number
class CPictureBoxData {
public:
    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read
    friend bool operator==(const CPictureBoxData &, const CPictureBoxData &) = default;

    CTextAreas BuildAreas(const CString &namePrefix) const;

    int m_pictureNumber = 1; // 1 to 4; only kept
    CString m_label;         // a template for a line above the picture
};

// The picture of the animal that the form is shown for.
//
//   list text: "b" | settings | data | name prefix; "a" has no prefix
class CPictureBox : public CContentBox {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CPictureBox() { ResetContent(); }
    CPictureBox *Clone() const override { return new CPictureBox(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    char GetTypeLetter() const override { return 'p'; }
    void SetDefaults() override;
    CString ToText() const override;
    BOOL FromText(const CString &text) override;

    void AddPropertyPages(CBoxPropertySheet &sheet) override;
    BOOL ApplyPropertyPages(CBoxPropertySheet &sheet) override;

    void ResetContent(); // and its name
    CTextAreas BuildAreas() const override { return m_data.BuildAreas(m_namePrefix); }

    CPictureBoxData m_data;
    CString m_namePrefix; // "Father" shows his picture
};
