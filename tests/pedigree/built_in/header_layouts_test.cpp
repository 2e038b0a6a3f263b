/*
 * Checks the header layouts by laying out the form text of each without a record and comparing
 * where its boxes fall. PlaceBoxes does this for one name, using the list that is made anew for
 * each test. The last test looks only at the flags that decide which layouts become templates.
 */
#include "pedigree/built_in/header_layouts.h"

#include "core/texts/texts.h"
#include "tests/pedigree/show_dogs.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class HeaderLayouts : public CShowDogsTest {
protected:
    std::vector<CRect> PlaceBoxes(const CString &name) {
        const auto layout = std::ranges::find(m_layouts, name, &CHeaderLayout::name);
        std::vector<CRect> rects;
        // An unknown name or a refused text gives an empty list, which then fails the comparison
        // with the full page.
        if (layout != m_layouts.end() && m_form.SetText(layout->formText) && LayOutFor(kNoRecord))
            for (const auto &box : m_form.GetBoxes())
                rects.push_back(box->GetPlacedRect());
        return rects;
    }

    const std::vector<CHeaderLayout> m_layouts = MakeHeaderLayouts();
};

TEST_F(HeaderLayouts, EachFillsThePageWithoutOverlap) {
    ASSERT_EQ(m_layouts.size(), 31u);
    for (const CHeaderLayout &layout : m_layouts) {
        CRect all;
        const std::vector<CRect> rects = PlaceBoxes(layout.name);
        for (std::size_t i = 0; i < rects.size(); ++i) {
            // The union begins empty and takes in each box, so it ends as the outer bounds of them
            // all. Gaps between boxes are allowed.
            all.UnionRect(all, rects[i]);
            // Comparing only with earlier boxes meets each pair once. Boxes that merely touch have
            // an empty intersection and pass.
            for (std::size_t before = 0; before < i; ++before)
                EXPECT_FALSE(CRect().IntersectRect(rects[i], rects[before])) << layout.name;
        }
        EXPECT_EQ(all, CRect(CPoint(), kLandscape)) << layout.name;
    }
    EXPECT_EQ(m_layouts[0].name, "Logo+Details+Signature");
    EXPECT_THAT(PlaceBoxes("Logo+Details+Signature"),
                ElementsAre(CRect(0, 0, 1980, 1125), CRect(2040, 0, 6000, 1125), CRect(0, 1170, 6000, 4185),
                            CRect(0, 4320, 6000, 4500)));
    EXPECT_THAT(PlaceBoxes("Blank header style B"),
                ElementsAre(CRect(0, 0, 2940, 1125), CRect(3060, 0, 6000, 1125), CRect(0, 1170, 6000, 4500)));
}

TEST_F(HeaderLayouts, NineBecomeTemplatesInEveryStyle) {
    CString names;
    // Both flags are needed, and the names keep the order of the list, which the expected text
    // therefore fixes as well.
    for (const CHeaderLayout &layout : m_layouts)
        if (layout.isListed && layout.isInEveryStyle)
            AppendWithComma(names, layout.name);
    EXPECT_EQ(names, "Logo+Details+Signature, Logo+Details, Logo+Details+Picture+Signature, Logo+Details+Picture, "
                     "Details+Signature, Details, Details+Picture+Signature, Details+Picture, Logo+Details+ByLine");
}

} // namespace
