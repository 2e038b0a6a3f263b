#pragma once

#include "recordui/links/record_link.h"

#include <optional>

// Chooses a father or a mother, as its flags say, among the dogs of that sex.
class CParentLink : public CRecordLink {
public:
    static const char *GetIndexName(int flags);
    static COptions MakeOptions(bool isFather); // for a new parent of that sex, which its window keeps

    void Init(CRegister &reg, COptions options) override;
    // In place of where the source has put its controls; from the next Layout on.
    void SetPlacement(const CRect &rect, bool buttonsBelow) { m_placement = {rect, buttonsBelow}; }
    void Layout() override;
    CSize GetButtonSize() const;

private:
    struct CPlacement {
        CRect rect;
        bool buttonsBelow;
    };
    std::optional<CPlacement> m_placement;
};
