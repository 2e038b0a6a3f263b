/*
 * Checks the texts that a details box builds for its areas, and that its options survive being
 * written and read. The fixture starts with a pedigree heading; tests switch the kind or single
 * options and compare one area at a time. The last tests feed option texts of three versions
 * through the same box, whose words are not all written in the same number base.
 */
#include "forms/details/details_box.h"

#include "forms/box/box_factory.h"
#include "persist/list_text.h"
#include "tests/records/kennel.h"
#include "ui/framework/drawing/item_face.h"

namespace {

class DetailsBox : public CKennelTest {
protected:
    DetailsBox() {
        m_box.SetDefaults();
        SetKind(kPedigreeOfDetails);
    }
    // Kind and display style must change together: the style holds the defaults that belong to one
    // kind, so setting the kind alone would leave those of the kind before.
    void SetKind(int kind) {
        m_box.m_options.m_kind = kind;
        MakeDefaultDetailsStyle(kind, 0, m_box.m_options.m_displayStyle);
    }
    // Gives "style|text" for one area, shortened for comparison. The long name fragment contains a
    // bracket itself, so it has to become NAME before the text is cut at the first "[", or the cut
    // would fall inside the name.
    CString GetArea(int place) const {
        const CTextArea area = m_box.BuildAreas()[place];
        CString text = area.styleName + "|" + area.text;
        text.Replace("{k+}[,%!e,<$TitleHighlightStyle>,<Title>]<TitledName>{k-}", "NAME");
        return text.SpanExcluding("[");
    }

    CDetailsBox m_box;
};

TEST_F(DetailsBox, EachKindSetsTheNameInItsOwnWay) {
    EXPECT_STREQ(GetArea(kTop), "Pedigree - Name|Pedigree of\r\n{h+10%}NAME{h-}");
    EXPECT_STREQ(GetArea(kBottomLeft), "Pedigree - Details|{T19}");
    m_box.m_options.m_displayStyle.SetOption(option::PedigreeOf, false);
    // Without the words "Pedigree of" and with the details aligned to the top, name and details
    // share one area. The name then grows by 40% instead of 10%, and a font code switches to the
    // details' style after it.
    m_box.m_options.m_displayStyle.m_alignment = kTop;
    EXPECT_STREQ(GetArea(kTop), "Pedigree - Name|{h+40%}NAME{h-}{fPedigree - Details}\r\n");

    SetKind(kPedigreeDetails);
    EXPECT_STREQ(GetArea(kTop), "Pedigree - Name|{h+10%}NAME{h-}");
    SetKind(kRecordDetails);
    EXPECT_STREQ(GetArea(kTopLeft), "Normal|{s+}{h+20%}NAME{h-}{s-}:\r\n");
    SetKind(kCoverSheetDetails);
    EXPECT_STREQ(GetArea(kCentre), "Pedigree Cover Sheet|Pedigree of\r\n{s+}{h+20%}NAME{h-}{s-}\r\n\r\n\r\n"
                                   "{fPedigree Cover Sheet - Details}\r\n");
    SetKind(kNoDetails);
    EXPECT_TRUE(m_box.BuildAreas().AllEmpty());
}

TEST_F(DetailsBox, CustomTextsReplaceAllAndFollowThePrefix) {
    m_box.m_options.m_useCustomText = TRUE;
    m_box.m_options.m_customText[kRight].text = "<Name>";
    m_box.m_fieldPrefix = "Father";
    // The prefix goes inside the field code, so <Name> becomes <FatherName>. The top area, which
    // has no custom text, is empty rather than falling back to the kind's own heading.
    EXPECT_STREQ(GetArea(kRight), "Default|<FatherName>");
    EXPECT_STREQ(GetArea(kTop), "Default|");
}

TEST_F(DetailsBox, IsReadAsItWasWritten) {
    // Custom texts are switched off here, yet the text has to be saved all the same.
    m_box.m_options.m_customText[kRight].text = "unused";
    m_box.m_fieldPrefix = "Mother";
    const auto read = CreateBox('d');
    EXPECT_STREQ(read->GetName(), "Details");
    // The new box must differ first, or the equality after reading would prove nothing.
    EXPECT_FALSE(read->IsEqual(m_box));
    ASSERT_TRUE(read->FromText(m_box.ToText()));
    EXPECT_TRUE(read->IsEqual(m_box));
}

TEST_F(DetailsBox, ReadsOlderOptions) {
    const CString areas = CTextAreas().ToText();
    // Version "a" writes its one word in decimal, so "24" is 24 and not 0x24. Version "b" writes
    // one word in hexadecimal, and "c" writes four, so "A" is 10.
    const std::pair<CStringArray, CDisplayOptionBits> cases[] = {
        {{"a", "s", "24", "t", areas}, {24}},
        {{"b", "s", "400000018", "t", areas}, {0x400000018}},
        {{"c", "s", "1", "2", "3", "A", "t", areas}, {1, 2, 3, 10}},
    };
    for (const auto &[items, words] : cases) {
        ASSERT_TRUE(m_box.FromText(EncodeStringList({"a", m_box.GetSettings().ToText(), EncodeStringList(items)})));
        EXPECT_EQ(m_box.m_options.m_displayStyle.m_words, words);
        EXPECT_EQ(m_box.m_options.m_kind, kRecordDetails);
        EXPECT_TRUE(m_box.m_options.m_useCustomText);
    }
    // The kind letter is matched by case, and version "c" is refused when it brings one word
    // instead of four.
    EXPECT_FALSE(m_box.m_options.FromText(EncodeStringList({"a", "S", "24", "t", areas})));
    EXPECT_FALSE(m_box.m_options.FromText(EncodeStringList({"c", "s", "24", "t", areas})));
}

} // namespace
