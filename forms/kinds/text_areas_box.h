#pragma once

#include "forms/areas/content_box.h"

//   list text: "a" | areas
class CTextAreasData {
public:
    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read
    friend bool operator==(const CTextAreasData &, const CTextAreasData &) = default;

    CTextAreas m_areas;
};

// Nine texts, as the user has written them.
//
//   list text: "a" | settings | data
class CTextAreasBox : public CContentBox {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CTextAreasBox *Clone() const override { return new CTextAreasBox(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    char GetTypeLetter() const override { return 't'; }
    void SetDefaults() override;
    CString ToText() const override;
    BOOL FromText(const CString &text) override;

    void AddPropertyPages(CBoxPropertySheet &sheet) override;
    BOOL ApplyPropertyPages(CBoxPropertySheet &sheet) override;

    CTextAreas BuildAreas() const override { return m_data.m_areas; }

    CTextAreasData m_data;
};
