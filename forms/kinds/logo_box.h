#pragma once

#include "forms/areas/content_box.h"

//   list text: "a" | - | mode: "d" (once "a"), "o" or "t" | picture path | custom text
class CLogoSettings {
public:
    enum EMode : int { kDefaultLogo, kOtherPicture, kCustomLogo }; // the default is that of the preferences

    CLogoSettings();
    void Reset() { *this = CLogoSettings(); }
    BOOL IsEqual(const CLogoSettings &other) const { return *this == other; }
    friend bool operator==(const CLogoSettings &, const CLogoSettings &) = default;

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read

    CTextAreas BuildAreas() const;

    int m_mode = kDefaultLogo;
    CTextAreas m_customText;
    CString m_picturePath;
};

// The breeder's logo. It takes all the height that it is offered.
//
//   list text: "a" | settings | logo
class CLogoBox : public CContentBox {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CLogoBox() { ResetContent(); }
    CLogoBox *Clone() const override { return new CLogoBox(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    char GetTypeLetter() const override { return 'l'; }
    void SetDefaults() override;
    CString ToText() const override;
    BOOL FromText(const CString &text) override;

    void AddPropertyPages(CBoxPropertySheet &sheet) override;
    BOOL ApplyPropertyPages(CBoxPropertySheet &sheet) override;

    void ResetContent(); // and its name
    CTextAreas BuildAreas() const override { return m_logo.BuildAreas(); }
    CSize MeasureContent(CRegister *reg, const CForm &form, CDC *dc, const CContentRoom &room) override;

    CLogoSettings m_logo;
};
