// How the built-in certificates look. What is drawn here lies in pictures/certificates of the build, to be looked at.

#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "pedigree/chart/ancestors_box.h"
#include "pictures/bitmaps/image_file_writer.h"
#include "platform/data/base/scopes.h"
#include "tests/driver/print_server.h"
#include "tests/pedigree/show_dogs.h"
#include "text/markup/markup_text.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace {

// Draws built-in forms, chosen by row, for dogs made to be ordinary or extreme. Publish does the
// whole path from the form's text to the two files, while the other tests change the form, the dog
// or a setting between those steps and look at the pages, pixels or fonts that result.
class Certificates : public CShowDogsTest {
protected:
    // The folder's name is a member with an initialiser, so it is set before this body runs.
    Certificates() { std::filesystem::create_directories(m_folder.GetString()); }

    // As an image of 100 dots to the inch and as a PDF file, each with its margins.
    void Publish(int row, int dog, const CString &suffix = {}) {
        SCOPED_TRACE(row);
        // A failure here leaves only Publish. The caller's loop goes on with the next row, and the
        // trace tells which row failed.
        ASSERT_TRUE(m_form.SetText(GetRowText(row)) && LayOutFor(dog));
        EXPECT_EQ(m_form.m_layout.pageCount, 1);
        const CString path = m_folder + "/" + FormatIntText(row, 3) + suffix;
        const CSize page = GetPageSize();

        // The page is measured at 600 dots to the inch, so a sixth of it has 100. A page of 6000 x
        // 4500 becomes 1000 x 750, and 50 more on each side make the image 1100 x 850.
        CPaperBitmap image({page.cx / 6 + 100, page.cy / 6 + 100});
        m_form.DrawPage(&image, {.pageRect = CRect(CPoint(50, 50), CSize(page.cx / 6, page.cy / 6)),
                                 .flags = kDrawContents | kDrawForScreen});
        CImageFileWriter writer;
        writer.CreateFromBitmap(image.m_bitmap);
        EXPECT_TRUE(writer.SaveToFile(path + ".png", CImageFileWriter::kPng));

        // The PDF keeps the full 600 dots to the inch, with 300 dots or half an inch of margin on
        // each side, as in the image.
        CPrinterDC pdf({page.cx + 600, page.cy + 600});
        ASSERT_TRUE(pdf.BeginPdf(path + ".pdf"));
        m_form.DrawPage(&pdf, {.pageRect = CRect(CPoint(300, 300), page)});
        EXPECT_TRUE(pdf.EndPdf());
    }

    const CString m_folder = CombinePath(GetProgramFolder(), "pictures/certificates");
};

TEST_F(Certificates, AllAreDrawnAsImageAndPdf) {
    const int dog = AddShowDog(6);
    // Rows count from 1, so the last one equals the count and must be included.
    for (int row = 1; row <= m_dogs.Schema().CountBuiltInForms(); ++row)
        Publish(row, dog);
}

TEST_F(Certificates, AreDrawnWithoutAncestorsAndWithLongNames) {
    // The two extremes: a dog with no parents at all, and one whose ancestors have names of 60
    // characters.
    const int foundling = AddDog({.name = "Foundling"}), grandee = AddShowDog(6, 60);
    for (int row : {1, 2, 3, 4, 5, 6, 7, 8, 11, 13, 34, 57, 93}) {
        // The suffix keeps the files of the two dogs apart, which would otherwise overwrite each
        // other and those of the test above.
        Publish(row, foundling, "_alone");
        Publish(row, grandee, "_long");
    }
}

TEST_F(Certificates, TwelveLinesOfNotesStayOnThePage) {
    ASSERT_TRUE(m_form.SetText(m_dogs.m_forms.GetFullText("Pedigree - 4 G Portrait With Notes")));
    const int dog = AddShowDog(0);
    for (int lineCount : {11, 12, 30}) {
        CString notes = "Calm";
        // Starts at 1 because "Calm" is the first line already: for 12 lines the loop adds 11.
        for (int line = 1; line < lineCount; ++line)
            notes += "\r\nWorks sheep daily";
        EditRecord(m_dogs, dog, [&](CRecord &record) { record.SetText(field::Notes, notes); });
        // The notes were changed after the last layout, so the form must be laid out again before
        // its pages are counted.
        ASSERT_TRUE(LayOutFor(dog));
        EXPECT_EQ(m_form.m_layout.pageCount, lineCount > 12 ? 2 : 1) << lineCount;
    }
}

TEST_F(Certificates, TheirTextCanBeSearchedAlsoSideways) {
    ASSERT_TRUE(m_form.SetText(GetRowText(3)));
    // Set after SetText, which fills the boxes from the form's text, and before the layout, which
    // turns the texts of the first column on their side.
    checked_cast<CAncestorsBox &>(*m_form.FindBox("Ancestors")).m_chart.m_sidewaysColumns = 1;
    ASSERT_TRUE(LayOutFor(AddDog({.name = "Rex", .father = AddDog({.name = "Sideways Sam", .isMale = TRUE})})));
    const CString path = m_folder + "/sideways.pdf";
    ASSERT_TRUE(m_printer.BeginPdf(path));
    m_form.DrawPage(&m_printer, {.pageRect = CRect(CPoint(300, 300), kLandscape)});
    ASSERT_TRUE(m_printer.EndPdf());

    // The name is found only if the turned text went into the PDF as characters and not as a mere
    // picture of them.
    EXPECT_THAT(ReadPdfText(path.GetString()), testing::HasSubstr("Sideways Sam"));
    // The quotes keep a path with spaces together as one argument of the command.
    const std::string fonts = ReadCommandOutput(("pdffonts '" + path + "'").GetString());
    EXPECT_THAT(fonts, testing::HasSubstr("LiberationSerif"));
    EXPECT_THAT(fonts, testing::Not(testing::ContainsRegex(" no +(yes|no) +(yes|no) "))); // embedded, subset, Unicode
}

TEST_F(Certificates, AreRepaintedWithoutMeasuringATextOrReadingTheDog) {
    // Counts how often a text is measured on it. The override has to stay const to replace the
    // inherited method, hence the mutable counter.
    struct CCountingPaper : CPaperBitmap {
        using CPaperBitmap::CPaperBitmap;
        CSize GetTextExtent(const char *text, int count) const override {
            return ++m_measured, CPaperBitmap::GetTextExtent(text, count);
        }
        mutable int m_measured = 0;
    } before({1000, 750}), after({1000, 750}), zoomed({1700, 1275});
    const int dog = AddShowDog(5);
    ASSERT_TRUE(m_form.SetText(GetRowText(34)) && LayOutFor(dog));
    m_form.DrawPage(&before, {.pageRect = before.m_rect});

    // The names change after the layout, so a repaint that read the records would show "Another"
    // and differ from the first picture. This relies on the mother having the number just before
    // her son's.
    for (int changed : {dog, dog - 1}) // and his mother
        EditRecord(m_dogs, changed, [](CRecord &record) { record.SetText(field::Name, "Another"); });
    // The larger paper comes first, so that anything a repaint at another size left behind in the
    // form would show in the second picture of the first size.
    for (CCountingPaper *paper : {&zoomed, &after})
        m_form.DrawPage(paper, {.pageRect = paper->m_rect});
    EXPECT_EQ(before.m_measured + zoomed.m_measured + after.m_measured, 0);
    int differing = 0;
    for (int y = 0; y < 750; ++y)
        for (int x = 0; x < 1000; ++x)
            differing += before.At(x, y) != after.At(x, y);
    EXPECT_EQ(differing, 0);

    // The counterpart of the zero above: a layout on the same kind of paper does raise the
    // counter. Five generations have 2 + 4 + 8 + 16 + 32 = 62 ancestors.
    ASSERT_TRUE(m_form.Layout(&m_dogs, &after, {6000, 4500}));
    EXPECT_GT(after.m_measured, 62); // what a layout would have counted
}

TEST_F(Certificates, AllTheirInkHasThePrintColour) {
    // Set before the form is read and laid out, and put back when the test ends, so that other
    // tests keep their colour.
    const CValueScope blue(g_crDefaultPrintTextColour, RGB(0, 0, 160));
    ASSERT_TRUE(m_form.SetText(GetRowText(78)) && LayOutFor(AddShowDog(4)));
    CPaperBitmap page({2000, 1500});
    m_form.DrawPage(&page, {.pageRect = page.m_rect});
    // An empty rectangle means that not one pixel is pure black.
    EXPECT_EQ(page.FindInk({}, RGB(0, 0, 0)), CRect());
    CImageFileWriter writer;
    writer.CreateFromBitmap(page.m_bitmap);
    EXPECT_TRUE(writer.SaveToFile(m_folder + "/blue.png", CImageFileWriter::kPng));
}

// The page at half the printer's resolution. Each text area is drawn alone, and must find its pixels free.
class InkOfCertificates : public CShowDogsTest {
protected:
    // Applies to the page, the frames and the boxes alike; if one of them were left at full size,
    // the areas would be compared with the wrong pixels.
    static constexpr int kScale = 2;
    static CSize Scaled(CSize size) { return {size.cx / kScale, size.cy / kScale}; }
    CRect GetPageRect() const { return {CPoint(), Scaled(GetPageSize())}; }

    // Without a record a form has no texts but the titles, which are made white.
    void DrawLines(int row) {
        ASSERT_TRUE(m_form.SetText(GetRowText(row)));
        // White text leaves the pixels as they were, so the titles do not count as ink before
        // their own areas are drawn.
        checked_cast<CAncestorsBox &>(*m_form.FindBox("Ancestors")).m_chart.m_titleTextColour = kPaperWhite;
        ASSERT_TRUE(m_form.Layout(&m_dogs, &m_printer, GetPageSize()));
        // A new bitmap for each call, so no ink is left from the dog or row before.
        m_page = std::make_unique<CPaperBitmap>(GetPageRect().Size());
        m_form.DrawPage(m_page.get(), {.pageRect = GetPageRect()});
    }

    void DrawAreas(const CBox &box, const CBoxAreaTexts &texts, const CRect &content) {
        // The texts were laid out at the printer's resolution, so the areas are scaled from the
        // box's layout size to its size on this page.
        const auto rects = texts.PlaceAreas(content, GetRectOf(box).Size(), box.m_layoutSize);
        for (int place = 0; place < kAreaCount; ++place)
            if (!rects[place].IsRectEmpty()) {
                ++m_areaCount;
                EXPECT_EQ(DrawAlone(*texts.GetLayout(place), rects[place]), 0)
                    << box.GetName() << ": " << texts.GetText(place);
            }
    }

    void DrawAllAreas() {
        CPaperBitmap scratch(GetPageRect().Size()); // the chart lays itself out as it is drawn
        m_form.DrawPage(&scratch, {.pageRect = GetPageRect()});
        for (const auto &box : m_form.GetBoxes()) {
            const CRect &frame = box->m_frameInsets;
            // The frame's insets are in the printer's dots and must be halved like the page.
            const CRect content = InsideInsets(GetRectOf(*box), {frame.left / kScale, frame.top / kScale,
                                                                 frame.right / kScale, frame.bottom / kScale});
            // A chart has many blocks with texts and a rectangle of their own, any other box has
            // just one set of areas within its frame.
            if (const auto *chart = dynamic_cast<const CAncestorsBox *>(box.get()))
                for (const CAncestorsBox::CDrawnBlock &block : chart->GetDrawnBlocks(content.TopLeft()))
                    DrawAreas(*box, *block.texts, block.textRect);
            else
                DrawAreas(*box, checked_cast<const CContentBox &>(*box).GetAreaTexts(), content);
        }
    }

    int m_areaCount = 0;

private:
    CRect GetRectOf(const CBox &box) const { return m_form.GetBoxRectOnPage(box, 0, GetPageRect()); }

    // Returns how many of its pixels had ink already.
    int DrawAlone(const CMarkupText &text, const CRect &rect) {
        // The area gets a bitmap of its own, so its ink can be told from what the page already
        // has. The pixel 3, 4 of an area at 100, 50 is compared with 103, 54 of the page.
        CPaperBitmap alone(rect.Size());
        text.Draw(&alone, alone.m_rect, alone.m_rect);
        int shared = 0;
        for (int y = 0; y < rect.Height(); ++y)
            for (int x = 0; x < rect.Width(); ++x)
                if (alone.At(x, y) != kPaperWhite) {
                    shared += m_page->At(rect.left + x, rect.top + y) != kPaperWhite;
                    // Marks the pixel as taken, so that a later area which overlaps this one is
                    // found too and not only one that crosses a line.
                    m_page->m_bitmap.SetPixel(rect.left + x, rect.top + y, RGB(0, 0, 0));
                }
        return shared;
    }

    std::unique_ptr<CPaperBitmap> m_page;
};

TEST_F(InkOfCertificates, NoTextTouchesAnotherOrALine) {
    const int dogs[] = {AddDog({.name = "Foundling"}), AddShowDog(6), AddShowDog(6, 60)};
    for (int row : {5, 6, 34})
        for (int dog : dogs) {
            SCOPED_TRACE(testing::Message() << "row " << row << ", dog " << dog);
            DrawLines(row);
            // DrawLines left the form with white titles and no record, so it is read afresh and
            // laid out for the dog.
            ASSERT_TRUE(m_form.SetText(GetRowText(row)) && LayOutFor(dog));
            m_areaCount = 0;
            DrawAllAreas();
            // Guards against passing with nothing drawn: the dogs with ancestors must show more
            // areas than there are ancestors in five generations.
            EXPECT_GT(m_areaCount, dog == dogs[0] ? 5 : 62);
        }
}

} // namespace
