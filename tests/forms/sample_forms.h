/*
 * Builds a small certificate with five boxes and offers white paper on which forms can be drawn
 * and examined. Each box is written as a row of stored rules, which AddBox reads into the settings
 * of a new box before the form takes it over. The paper is a device context with its own bitmap,
 * so a test draws through the usual calls and then reads single pixels or the bounds of the ink.
 */
#pragma once

#include "forms/box/box_factory.h"
#include "forms/details/details_box.h"
#include "forms/form/form.h"
#include "forms/frames/standard_frame_styles.h"
#include "forms/kinds/static_text_box.h"
#include "platform/data/base/checked_cast.h"
#include "platform/window/drawing/dc.h"

#include <gtest/gtest.h>

// A box by its rules, as they are stored.
struct CBoxRules {
    // Selects the class that CreateBox makes; it has to suit the Kind that the caller of AddBox
    // asks for.
    char kind;
    const char *name, *horizontal, *vertical, *width, *height;
};

template <class Kind = CBox> Kind &AddBox(CForm &form, const CBoxRules &rules) {
    // The rules are read while the box is still held here, as moving it hands ownership to the
    // form. The result refers to the form's box and lasts as long as that. If Kind does not match,
    // the cast throws std::bad_cast.
    std::unique_ptr<CBox> box = CreateBox(rules.kind);
    CBoxSettings &settings = box->GetSettings();
    settings.SetName(rules.name);
    EXPECT_TRUE(settings.m_horizontalPosition.FromText(rules.horizontal) &&
                settings.m_verticalPosition.FromText(rules.vertical) && settings.m_width.FromText(rules.width) &&
                settings.m_height.FromText(rules.height));
    return dynamic_cast<Kind &>(*form.FindBoxByNumber(form.AddBox(std::move(box))));
}

// One box of each kind that this folder knows.
inline void MakeCertificate(CForm &form) {
    // The order gives the numbers to which the rules refer: Logo is 1, Picture 3. In the left
    // column the heights and gaps fill the page: 25 + 1 + 68 + 1 + 5 = 100%.
    AddBox(form, {'l', "Logo", "p0:aa0 in", "p0:aa0 in", "ap33%", "ap25%"});
    auto &details = AddBox<CDetailsBox>(form, {'d', "Details", "P0:aa0 in", "L1:aa0 in", "ap66%", "ab1,100%"});
    details.GetSettings().m_frameStyle = GetStandardFrameStyle(kSingleLineFrame);
    details.m_options.m_kind = kPedigreeOfDetails;
    MakeDefaultDetailsStyle(kPedigreeOfDetails, 7, details.m_options.m_displayStyle);
    AddBox(form, {'p', "Picture", "p0:aa0 in", "U1:ap1%", "ap33%", "ap68%"});
    AddBox(form, {'t', "Remarks", "U3:ap1%", "L3:aa0 in", "ap66%", "ap68%"});
    AddBox<CStaticTextBox>(form, {'s', "Signature", "p0:aa0 in", "U3:ap1%", "ap100%", "ap5%"}).GetContents().m_text =
        "Signed: <OwnerFullName>";
}

inline constexpr COLORREF kPaperWhite = RGB(255, 255, 255);

// White paper to draw on and to look at.
class CPaperBitmap : public CDC {
public:
    explicit CPaperBitmap(CSize size) : m_rect({}, size) {
        m_bitmap.CreateBitmap(size.cx, size.cy);
        SelectObject(&m_bitmap);
        FillSolidRect(m_rect, kPaperWhite);
    }
    // Members are destroyed before the base class, so the bitmap is deselected first, while both
    // it and the device context still exist.
    ~CPaperBitmap() override { SelectObject(static_cast<CBitmap *>(nullptr)); }

    COLORREF At(int x, int y) const { return m_bitmap.GetPixel(x, y); }
    // Around all that has this colour within a part; around all ink without a colour.
    CRect FindInk(CRect part = {}, COLORREF colour = kAutomaticColour) const {
        // Starts empty and grows by one pixel at a time, as a union ignores an empty rectangle. A
        // single dot at (5,7) gives (5,7)-(6,8); no match gives an empty rectangle.
        CRect ink;
        part = part == CRect() ? m_rect : part;
        for (int y = part.top; y < part.bottom; ++y)
            for (int x = part.left; x < part.right; ++x)
                if (colour == kAutomaticColour ? At(x, y) != kPaperWhite : At(x, y) == colour)
                    ink.UnionRect(ink, CRect(x, y, x + 1, y + 1));
        return ink;
    }

    const CRect m_rect;
    CBitmap m_bitmap;
};

// gtest finds this by argument lookup, so it must stay in the namespace of CRect.
inline void PrintTo(const CRect &rect, std::ostream *out) {
    *out << "(" << rect.left << "," << rect.top << ")-(" << rect.right << "," << rect.bottom << ")";
}
