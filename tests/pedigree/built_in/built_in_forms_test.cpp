/*
 * Checks the built-in forms: one by its length, checksum and placed boxes, some by how they are
 * looked up, and the whole list by printing it. A form goes through SetText, PrepareForRecord,
 * Layout and DrawPage in that order, since each step builds on what the one before left in m_form.
 * The dogs carry their route in their names, so the printed text tells which ancestor stands on a
 * page.
 */
#include "pedigree/built_in/built_in_forms.h"

#include "core/program/preferences.h"
#include "platform/data/base/scopes.h"
#include "tests/driver/print_server.h"
#include "tests/pedigree/show_dogs.h"

#include <gmock/gmock.h>
#include <zlib.h>

namespace {

class CBuiltInFormsTest : public CShowDogsTest {
protected:
    // With all ancestors of that many generations, each named after its route.
    int AddWithAncestors(const CString &name, int generations, BOOL isMale = TRUE) {
        // Ends the recursion: 0 generations give a dog without parents, 6 give 127 dogs, himself
        // and 126 ancestors.
        if (generations < 0)
            return kNoRecord;
        // Parents are added before their child, whose record needs their numbers. The father of
        // Rex's mother becomes Rexmf.
        const int father = AddWithAncestors(name + "f", generations - 1, TRUE);
        const int mother = AddWithAncestors(name + "m", generations - 1, FALSE);
        return AddDog({.name = name, .father = father, .mother = mother, .isMale = isMale});
    }
};

TEST_F(CBuiltInFormsTest, TheTextOfAFormNeverChanges) {
    const CValueScope inMillimetres(g_nMeasurementUnits, 1);
    const CString text = m_dogs.m_forms.GetFullText("Pedigree - 5 G With Text Watermark");
    EXPECT_EQ(text.GetLength(), 1776);
    // The length alone would miss a changed character, which the checksum catches.
    EXPECT_EQ(crc32(0, reinterpret_cast<const Bytef *>(text.GetString()), text.GetLength()), 0x36222c1eu);

    ASSERT_TRUE(m_form.SetText(text));
    m_form.PrepareForRecord(&m_dogs, AddWithAncestors("Rex", 0));
    ASSERT_TRUE(m_form.Layout(&m_dogs, &m_printer, {6000, 4500}));
    std::vector<CRect> boxes;
    for (const auto &box : m_form.GetBoxes())
        boxes.push_back(box->GetPlacedRect());
    // A hundredth of the page lies between the boxes: 60 of 6000 across, 45 of 4500 down.
    EXPECT_THAT(boxes, testing::ElementsAre(CRect(0, 0, 1980, 1125), CRect(2040, 0, 6000, 1125),
                                            CRect(0, 1170, 6000, 4230), CRect(0, 4275, 6000, 4500)));
}

TEST_F(CBuiltInFormsTest, AreKnownByDisplayNameOnly) {
    const CFormCatalogue &catalogue = m_dogs.Schema();
    EXPECT_EQ(catalogue.FindBuiltInForm(catalogue.GetDefaultForm()), 28);
    EXPECT_EQ(catalogue.GetBuiltInForm(0).key, "Pedigree - Custom - 4 G Large Title");
    // The key of form 0 differs from its display name, so looking it up finds nothing and gives
    // -1.
    EXPECT_EQ(catalogue.FindBuiltInForm(catalogue.GetBuiltInForm(0).key), -1);
    EXPECT_EQ(std::ranges::count_if(BuiltInFormCatalogue(), [](auto &form) { return form.key != form.displayName; }),
              39);
}

TEST_F(CBuiltInFormsTest, EachIsOnePageThatNamesTheAncestors) {
    const int rex = AddWithAncestors("Rex", 6);
    const std::string file = testing::TempDir() + "built_in.pdf";
    const CStringArray names = m_dogs.m_forms.GetNames();
    ASSERT_EQ(names.GetSize(), 103);
    ASSERT_TRUE(m_printer.BeginPdf(file.c_str()));
    for (const CString &name : names) {
        const CString text = m_dogs.m_forms.GetFullText(name);
        ASSERT_TRUE(m_form.SetText(text)) << name;
        EXPECT_EQ(m_form.GetText(), text) << name;
        m_form.PrepareForRecord(&m_dogs, rex);
        ASSERT_TRUE(m_form.Layout(&m_dogs, &m_printer, {6000, 4500})) << name;
        EXPECT_EQ(m_form.m_layout.pageCount, 1) << name;
        m_form.DrawPage(&m_printer, {.pageRect = CRect(300, 300, 6300, 4800)});
        m_printer.NewPdfPage();
    }
    ASSERT_TRUE(m_printer.EndPdf());

    std::istringstream pages(ReadPdfText(file));
    std::string page;
    for (const CString &name : names) {
        // Every form was followed by a new page, so the pages, parted by form feeds, come in the
        // order of the names.
        std::getline(pages, page, '\f');
        // In lower case the search also finds names that a form prints in capitals. The one sought
        // is three generations back.
        std::ranges::transform(page, page.begin(), ::tolower);
        EXPECT_THAT(page, testing::HasSubstr("rexmfm")) << name;
    }
}

} // namespace
