#pragma once

#include "forms/areas/content_box.h"

//   list text: "c" | text | style name | justification | placement | blank lines | vertical
//   "b" ends before the last item, "a" before the last two
class CStaticTextContents {
public:
    void SetDefaults() { *this = CStaticTextContents(); }
    BOOL IsEqual(const CStaticTextContents &other) const { return *this == other; }
    friend bool operator==(const CStaticTextContents &, const CStaticTextContents &) = default;

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read

    void SetTexts(const CString &styleName, const CString &text) { m_styleName = styleName, m_text = text; }
    void SetPlacement(int placement) { m_placement = placement; }
    CTextAreas BuildAreas() const;

    int m_placement = 6; // EPlace: the top left
    CString m_styleName = "Default";
    CString m_text;
    int m_justification = kLeftJustified;
    CSwitch m_reduceBlankLines; // none at either end, and never two together
    CSwitch m_vertical;
};

// One text, such as a title, the notes or the line for a signature.
//
//   list text: "a" | settings | contents
class CStaticTextBox : public CContentBox {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CStaticTextBox *Clone() const override { return new CStaticTextBox(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    char GetTypeLetter() const override { return 's'; }
    void SetDefaults() override;
    CString ToText() const override;
    BOOL FromText(const CString &text) override;

    void AddPropertyPages(CBoxPropertySheet &sheet) override;
    BOOL ApplyPropertyPages(CBoxPropertySheet &sheet) override;

    CTextAreas BuildAreas() const override { return m_contents.BuildAreas(); }
    CSize MeasureContent(CRegister *reg, const CForm &form, CDC *dc, const CContentRoom &room) override;

    CStaticTextContents &GetContents() { return m_contents; }
    const CStaticTextContents &GetContents() const { return m_contents; }
    void SetContents(const CStaticTextContents &contents) { m_contents = contents; }

private:
    CStaticTextContents m_contents;
};
