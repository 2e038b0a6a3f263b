#pragma once

#include "fields/base/field_match_data.h"
#include "platform/data/base/checked_cast.h"
#include "recordui/conditions/field_page.h"

#include <memory>

// The controls that every source of a condition has. The three radio buttons stand in the order of the kinds.
enum : UINT {
    kMatchCaption = 39454,
    kMatchGroupBox = 39456,
    kMatchSpecificValue = 39459,
    kMatchAnyValue = 39457,
    kMatchNoValue = 39458,
};
inline constexpr UINT kStandardMatchControls[] = {kMatchCaption, kMatchGroupBox, kMatchSpecificValue, kMatchAnyValue,
                                                  kMatchNoValue};

// Edits a copy of a condition: all but its kind, which the dialog around it asks for.
class CFieldMatchPage : public CFieldPage {
public:
    using CFieldPage::CFieldPage;

    virtual CFieldMatchData &GetCondition() = 0;
    // Both with a condition of the page's own type.
    virtual void SetData(const CFieldMatchData &condition) = 0;
    virtual void GetData(CFieldMatchData &out) const = 0;
    // Where the value is typed; the page stands behind that control.
    virtual CWnd *GetValueControl(const CMyDialog &dialog, CWnd *before) const {
        return dialog.GetNextDlgTabItem(before);
    }
};

template <class Condition, UINT templateId> class TFieldMatchPage : public CFieldMatchPage {
public:
    using CFieldMatchPage::CFieldMatchPage;

    UINT GetTemplateId() const override { return templateId; }
    CFieldMatchData &GetCondition() override { return m_condition; }
    void SetData(const CFieldMatchData &condition) override {
        m_condition = checked_cast<const Condition &>(condition);
    }
    void GetData(CFieldMatchData &out) const override { checked_cast<Condition &>(out) = m_condition; }

protected:
    Condition m_condition;
};

// What a search in that field begins with.
std::unique_ptr<CFieldMatchData> MakeCondition(CRegister &reg, int fieldId);
// The page of its type, holding a copy of it; null for a type without one.
std::unique_ptr<CFieldMatchPage> MakePage(CRegister &reg, const CFieldMatchData &condition);
