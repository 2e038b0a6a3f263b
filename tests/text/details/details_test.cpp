/*
 * Tests the templates that show a dog's details, from the style that selects them to the finished
 * markup. A test makes a style from option numbers and choices, has a template built from it, and
 * expands that for a dog added to the test kennel. Results are mostly compared as markup, where
 * "_" prints as a space and \2 is a comma inside a value; some tests strip the markup first to
 * compare what a reader sees.
 */
#include "db/text/plain_text.h"
#include "db/text/template_functions.h"
#include "tests/records/kennel.h"
#include "text/details/details_options.h"
#include "text/details/details_templates.h"
#include "ui/framework/drawing/item_face.h"

#include <set>

namespace {

CDisplayStyle MakeStyle(std::initializer_list<int> options, std::initializer_list<CStyleChoice> choices = {}) {
    CDisplayStyle style;
    for (int number : options)
        style.SetOption(number);
    for (const CStyleChoice &choice : choices)
        style.m_choices.Add(choice.ToText());
    return style;
}

class Details : public CKennelTest {
protected:
    // Terms are replaced in the template before the dog's values go in, and functions are
    // evaluated last. By then an underscore or comma of a value has become \1 or \2, so it is not
    // mistaken for a space or for the end of an argument.
    std::string Show(int dog, const CString &text) {
        return EvaluateMarkupFunctions(
                   m_dogs.ExpandRecordTemplate(dog, ExpandTerms(text), {}, {}, CRegister::ForFunctions))
            .GetString();
    }
    std::string ShowDetails(int dog, const CDisplayStyle &style, int layout = kDetailPerLine, int place = kBottomLeft) {
        return Show(dog, BuildRecordDetailsTemplate(style, layout, place));
    }
};

TEST_F(Details, EveryOptionHasItsOwnNumberAndKnownFields) {
    // Breeder and owner are filled in so that the templates for people have someone to show.
    const int person = AddContact("Smith"), dog = AddDog({.name = "Rex", .breeder = person, .owner = person});
    for (const auto &[options, count] :
         {std::pair(&GetDetailsStyleOptions(), 63), {&GetAncestorDetailsOptions(), 55}}) {
        std::set<int> numbers;
        for (int i = 0; i < options->GetSize(); ++i) {
            const CDisplayOption &row = (*options)[i];
            // A number given twice is held once in the set, so the size would fall short of the 63
            // or 55 expected below.
            numbers.insert(options->GetOptionNumber(i));
            CString text = row.texts[kFieldLabel] + row.texts[kTemplate] + row.texts[kTemplate2];
            text.Replace("%s", "");
            // A "!" in the result counts as the sign of a field that is not known, unless the text
            // is nothing but "!".
            EXPECT_TRUE(text == "!" || Show(dog, text).find('!') == std::string::npos) << text.GetString();
        }
        EXPECT_EQ(int(numbers.size()), count);
        EXPECT_EQ(*numbers.rbegin(), 255);

        CUIntArray sizes;
        CStringArray titles;
        options->GetPages(sizes, titles);
        EXPECT_EQ(titles, (CStringArray{"General", "Br/Own", "User"}));
        EXPECT_EQ(sizes[2], 22u);
    }
}

TEST_F(Details, OptionsExplainThemselves) {
    EXPECT_STREQ(
        GetAncestorDetailsOptions()[3].hint,
        "Causes the ancestor's status to be included (entire/neuter). If the 'Include Field Labels' option (on "
        "the General tab) is turned on, this will be displayed with a label to the left; by default this is "
        "'Status'.\n\nClick the Advanced tab to alter the label or the positioning of this field.\n\nAdvanced "
        "Customisation Mode: you can achieve the same effect as this option by using the following formatting "
        "instructions:\n<Status>");
    // Row 33 covers two fields: its hint names the joint label but offers no formatting
    // instructions. Find gives a negative index for a text that is not there.
    const CString &both = GetDetailsStyleOptions()[33].hint;
    EXPECT_GT(both.Find("'Breeder/Owner'"), 0);
    EXPECT_LT(both.Find("instructions"), 0);
    EXPECT_STREQ(DescribePedigreeDetails(15), "Breed + Variety + Reg. No.s & Inbreeding");
    // Number 0 has a text of its own and does not mean "no details"; the next test uses kNoDetails
    // for that.
    EXPECT_STREQ(DescribePedigreeDetails(0), "Variety");
}

TEST_F(Details, DefaultStyles) {
    CDisplayStyle style;
    MakeDefaultDetailsStyle(kPedigreeDetails, 15, style);
    EXPECT_STREQ(style.ToText(), "a7,1,11,2:1,10,3,2,a20480010078004000000000a0,sw");
    // The same object goes through three makers in turn. Comparing it with a fresh style shows
    // that nothing of the previous contents is left.
    MakeGenerationDisplayStyle(15, 5, style);
    EXPECT_EQ(style, MakeStyle({option::Breed, option::Variety}));
    MakeDefaultDetailsStyle(kNoDetails, 3, style);
    EXPECT_EQ(style, MakeStyle({}));
}

TEST_F(Details, BreederAndOwnerShareALineWhenTheyAreOne) {
    const int smith = AddContact("Smith, J"), lee = AddContact("Lee, K");
    const CDisplayStyle style = MakeStyle({option::Labels, option::Sex, option::BreederOwner});
    EXPECT_EQ(ShowDetails(AddDog({.name = "Rex", .isMale = TRUE, .breeder = smith, .owner = smith}), style, 1),
              "{T19}{L19}Sex:_{t}Male{L0}\r\n{L19}Breeder/Owner:_{t}Smith\2 J{L0}");
    const int sold = AddDog({.name = "Max", .breeder = smith, .owner = lee});
    // The column stays at 19 although these labels are shorter than "Breeder/Owner", so it does
    // not depend on whether the two people are the same.
    EXPECT_EQ(ShowDetails(sold, style, 1), "{T19}{L19}Breeder:_{t}Smith\2 J{L0}\r\n{L19}Owner:_{t}Lee\2 K{L0}");
    // The comma splits the label of choice 41: "Bred by" goes to the breeder and "Kept by" to the
    // owner.
    EXPECT_EQ(ShowDetails(sold, MakeStyle({option::Labels, option::BreederOwner}, {{41, "Bred by,Kept by", 8, 1}})),
              "Bred_by:_Smith\2 J\r\nKept_by:_Lee\2 K");
    const int kept = AddDog({.name = "Ben", .breeder = lee, .owner = lee});
    EXPECT_EQ(ShowDetails(kept, MakeStyle({option::Labels, option::BreederOwner}, {{41, "Kennel", 8, 1}})),
              "Kennel:_Lee\2 K");
}

TEST_F(Details, LabelsAndValuesAreShownAsTyped) {
    // Label and value hold characters with a meaning in markup: "_" would print as a space, "["
    // would open a function and "\\" would escape. They must come out unchanged.
    const int dog = AddDog({.name = "Rex", .breed = "AK_041/7 \\"});
    const CDisplayStyle style = MakeStyle({option::Labels, option::Breed}, {{option::Breed, "Hip_1 [L/R]", 8, 1}});
    EXPECT_STREQ(StripMarkup(ShowDetails(dog, style)), "Hip_1 [L/R]: AK_041/7 \\");
}

TEST_F(Details, ChoicesGiveOrderPlaceAndLabel) {
    const int dog = AddDog({.name = "Rex", .isMale = TRUE, .breed = "Collie", .title = "Ch"});
    // Choices come first in their own order, then options without one: RegNo, Breed, Sex. An empty
    // label keeps the usual "Breed". RegNo has no value here, yet its line remains. Option 0, the
    // title, is placed on the right and so is missing at the bottom left.
    const CDisplayStyle style =
        MakeStyle({option::Labels, option::Sex, option::Breed, option::RegNo, 0},
                  {{option::RegNo, "No", kBottomLeft, 1, 1}, {0, "", kRight}, {option::Breed, ""}});
    EXPECT_EQ(ShowDetails(dog, style), "No:_\r\nBreed:_Collie\r\nSex:_Male");
    EXPECT_EQ(ShowDetails(dog, style, kDetailPerLine, kRight), "Title:_Ch");
    EXPECT_STREQ(BuildRecordDetailsTemplate(style, kDetailPerLine, kTop), "");
}

TEST_F(Details, OfAnAncestor) {
    const int father = AddDog({.name = "Rex", .isMale = TRUE, .breed = "Collie"});
    const int dog = AddDog({.name = "Max", .father = father});
    const CString text = BuildAncestorDetailsTemplate(MakeStyle({option::Breed, option::Variety}), kDetailsInOneLine,
                                                      kBottomLeft, "Father");
    // The template is built once and the father edited afterwards, so leaving out "Standard" is
    // decided when it is expanded. The comma in "Black, Tan" must not split the value.
    for (const auto &[variety, shown] : {std::pair("Black, Tan", "Collie, Black, Tan"), {"Standard", "Collie"}}) {
        EditRecord(m_dogs, father, [&](CRecord &record) { record.SetText(field::Variety, variety); });
        EXPECT_STREQ(StripMarkup(Show(dog, text)), shown);
    }
}

TEST_F(Details, TheNameOfAnAncestor) {
    const CString text =
        BuildAncestorNameTemplate(MakeStyle({option::PictureAboveName}), kShowMissingName | kHighlightTitle, {}, "^");
    EXPECT_STREQ(text, "[s[m<TitledName>],,[m<^ShowMissingAncestorsAs>],[m[e,{p%|||s}\r\n,[u[m<PictureFileName>]]]"
                       "{k+}[,%!e,<$TitleHighlightStyle>,<Title>]<TitledName>{k-}]]");
    const int dog = AddDog({.name = "Rex", .title = "Ch"});
    EditRecord(m_dogs, dog, [](CRecord &record) { record.SetText(field::Picture, "a_b,c.jpg"); });
    CString highlighted = text;
    // The highlight tag is put in by hand, here as red. The {k-} behind the name ends it, by going
    // back to the look that {k+} kept.
    highlighted.Replace("<$TitleHighlightStyle>", "{r#ff0000}");
    EXPECT_EQ(Show(dog, highlighted), "{pa\1b\2c.jpg|||s}\r\n{k+}{r#ff0000}Ch Rex{k-}");
}

} // namespace
