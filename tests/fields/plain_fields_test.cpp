// Flags, dates, times, amounts and numbers. What all types have in common is in every_type_test.cpp.

#include "core/program/preferences.h"
#include "fields/base/sort_key_context.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/boolean/boolean_search.h"
#include "fields/date/date_search.h"
#include "fields/money/currency_search.h"
#include "fields/number/back_ref_count.h"
#include "fields/number/int_search.h"
#include "fields/time/time_search.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/core/stored_bytes.h"
#include "tests/fields/fake_registers.h"

#include <gtest/gtest.h>

namespace {

CCurrencyFieldValue Price(double amount) { return {kPrice, CCurrency(CMoney(amount))}; }
// A month or day of 0 is unknown: Birth(2003, 5) is some day in May 2003.
CDateFieldValue Birth(int year, int month = 0, int day = 0) { return {kBirth, CDate(year, month, day)}; }
// The time is counted in minutes from midnight, so 19:30 is 1170.
CTimeOfDayFieldValue MealTime(int hour, int minute) { return {kMealTime, CTimeOfDay(hour * 60 + minute)}; }

// Gives each test its own registers and a fixed clock, so that expected texts with today's date or
// an age stay right.
class PlainFields : public testing::Test {
protected:
    // The clock stands at 14:05 on 1 March 2026. The ages in TextsWithOptions, the samples in
    // ImportFormats and the proposals in FirstOffers depend on it.
    PlainFields() {
        const std::int64_t now = FromLocalTime({2026, 3, 1, 14, 5, 0, 0});
        // The function is called after this constructor has ended, so it holds its own copy of
        // now.
        System().now = [now] { return now; };
    }
    // The symbols are global. Tests change only these two, and the tests that follow expect the
    // point and the comma.
    ~PlainFields() override { SetMoneySymbols(".", ","); }
    void SetMoneySymbols(const char *decimal, const char *group) {
        g_strCurrencyFractionalSymbol = decimal;
        g_strCurrencyGroupSymbol = group;
    }
    std::string Describe(const CFieldMatchData &condition) {
        CString text;
        condition.Describe(text, m_dogs);
        return text.GetString();
    }
    std::string FormatWithOptions(const CFieldValue &value, const CStringArray &options, int flags = 0) {
        CString text;
        value.FormatWithOptions(text, m_dogs, options, flags);
        return text.GetString();
    }
    // Without the blocks that all types have in front.
    template <class Object> std::vector<BYTE> StoreOwnBlock(Object &object) {
        // Five common bytes come first, as many as LoadOwnBlock puts back in front. Cutting them
        // off relies on their being there: with a shorter result the range below would be invalid.
        const std::vector<BYTE> bytes = Store([&](CArchive &archive) { object.Serialize(archive); });
        return {bytes.begin() + 5, bytes.end()};
    }
    // Loads a type's own block behind suitable common bytes; the result is empty if the block was
    // accepted. The block is passed by value because it is changed here.
    template <class Object> std::string LoadOwnBlock(Object &object, std::vector<BYTE> block) {
        // Orders and conditions have different common bytes. This is also true when Object is
        // CFieldCompareData itself, so an order known only by its base class gets the right ones.
        const bool isOrder = std::is_base_of_v<CFieldCompareData, Object>;
        // Field 47, kBirth, stands in both, whatever the type of the object: only the block behind
        // it is under test.
        const std::vector<BYTE> base =
            isOrder ? std::vector<BYTE>{0x83, 0, 47, 0, 1} : std::vector<BYTE>{0x88, 1, 47, 0, 0};
        block.insert(block.begin(), base.begin(), base.end());
        return Load(block, [&](CArchive &archive) { object.Serialize(archive); });
    }

    // Members are built before the body of the constructor runs, so this is handed System() while
    // its clock is not yet replaced.
    CValueScope<CSystem> m_system{System()};
    CFakeDatabase m_database;
    CFakeRegister &m_dogs = m_database.dogs;
};

// Behind the common bytes each type writes one byte for itself, one for the version and then its
// data. A condition holds the value it was set from, low byte first: D3 07 is the year 2003, FE FF
// FF FF is -2, and the price ends in the same bytes that CCurrency writes for 10.25.
TEST_F(PlainFields, StoredForms) {
    const CBooleanFieldValue male(kSex, TRUE);
    const CCurrencyFieldValue price = Price(10.25);
    const CDateFieldValue birth = Birth(2003, 5);
    const CTimeOfDayFieldValue meal = MealTime(0, 1);
    const CIntFieldValue points(kPoints, -2);
    const struct {
        const CFieldValue &value;
        const char *order;
        int orderExpected, orderUnsupported;
        const char *condition;
        int conditionExpected, conditionUnsupported;
    } cases[] = {
        {male, "86 00", 8030, 8071, "8B 00 01", 8031, 8072},
        {price, "93 00", 8033, 8075, "94 01 00 00 01 0A 00 00 19", 8034, 8076},
        {birth, "91 00", 8035, 8078, "92 01 00 00 01 D3 07 05 00", 8036, 8079},
        {meal, "9D 00", 8065, 8109, "9E 00 00 02 00", 8066, 8110},
        {points, "A2 00", 8049, 8092, "A3 00 00 FE FF FF FF", 8050, 8093},
    };
    const auto check = [&](auto &object, const char *bytes, int expectedText, int unsupportedText) {
        std::vector<BYTE> block = StoreOwnBlock(object);
        EXPECT_EQ(Hex(block), bytes);
        // A version one higher than the newest has to be refused as unsupported.
        ++block[1];
        EXPECT_EQ(LoadOwnBlock(object, block), std::to_string(unsupportedText) + "/2");
        // The version stays raised, so the other message shows that the type is checked before the
        // version.
        ++block[0];
        EXPECT_EQ(LoadOwnBlock(object, block), std::to_string(expectedText) + "/1");
    };
    for (const auto &type : cases) {
        const int fieldId = type.value.m_fieldId;
        const auto order = type.value.CreateCompareData(fieldId, m_dogs, FALSE);
        const auto condition = type.value.CreateMatchData(fieldId, m_dogs, FALSE);
        // Sets the operand to the known value, so that the expected bytes do not rest on what a
        // type offers at first.
        condition->SetFromValue(type.value);
        check(*order, type.order, type.orderExpected, type.orderUnsupported);
        check(*condition, type.condition, type.conditionExpected, type.conditionUnsupported);
    }
}

// Forms of version 0 are still read but written as version 1. The old form has the date or the
// amount directly behind the comparison; the new one has the two bytes 00 01 between them.
TEST_F(PlainFields, OlderConditionsAreSavedAsTheNewest) {
    CDateFieldMatchData date;
    EXPECT_EQ(LoadOwnBlock(date, {0x92, 0, 3, 0xD3, 7, 5, 0}), "");
    EXPECT_EQ(Describe(date), "earlier than or equal to 05/2003");
    EXPECT_EQ(Hex(StoreOwnBlock(date)), "92 01 03 00 01 D3 07 05 00");
    // An impossible month or day is dropped without a complaint: 13 and 99 leave just the year.
    EXPECT_EQ(LoadOwnBlock(date, {0x92, 0, 3, 0xD3, 7, 13, 99}), "");
    EXPECT_EQ(Describe(date), "earlier than or equal to 2003");
    // Here the load fails, and nothing of the load before may remain: the comparison goes back to
    // EqualTo and the year 2003 is gone.
    EXPECT_EQ(LoadOwnBlock(date, {0x92, 1, 3, 0, 2}), "8077/1");
    EXPECT_EQ(date.m_operator, EqualTo);
    EXPECT_TRUE(date.m_operand.IsEmpty());

    CCurrencyFieldMatchData amount;
    EXPECT_EQ(LoadOwnBlock(amount, {0x94, 0, 4, 10, 0, 0, 0}), "");
    EXPECT_EQ(Describe(amount), "greater than \xA3"
                                "10.00");
    EXPECT_EQ(Hex(StoreOwnBlock(amount)), "94 01 04 00 01 0A 00 00 00");
}

// One value has different texts for different uses. An unset flag is empty in the list, but
// Female, f and 0 elsewhere. A cleared date also vanishes from the list alone, as it still holds
// its day. The number of offspring is shown only in the list, and not if it is zero.
TEST_F(PlainFields, Texts) {
    CDateFieldValue cleared = Birth(2003, 5, 1);
    cleared.m_noValue = TRUE;
    const CBooleanFieldValue male(kSex, TRUE), unknown(kSex);
    const CDateFieldValue birth = Birth(2003, 5);
    const CTimeOfDayFieldValue meal = MealTime(19, 30);
    const CCurrencyFieldValue debt = Price(-1234.5), noPrice(kPrice);
    const CIntFieldValue points(kPoints, -42);
    const CBackRefCountFieldValue offspring(kOffspring, 3), noOffspring(kOffspring, 0);
    const struct {
        const CFieldValue &value;
        const char *list, *plain, *canonical, *xmlType, *xml;
    } cases[] = {
        {male, "Male", "Male", "t", "bool", "1"},
        {unknown, "", "Female", "f", "bool", "0"},
        {birth, "05/2003", "?-May-2003", "2003/05/?", "date", "20030500"},
        {cleared, "", "01-May-2003", "2003/05/01", "date", "20030501"},
        {meal, "7:30pm", "7:30pm", "7:30pm", "", ""},
        {debt,
         "(\xA3"
         "1.234,50)",
         "(\xA3"
         "1.234,50)",
         "-1,234.50", "currency format='%a.%b'", "-1,234.50"},
        {noPrice, "", "", "", "currency format='%a.%b'", ""},
        {points, "-42", "-42", "-42", "int", "-42"},
        {offspring, "3", "", "", "", ""},
        {noOffspring, "", "", "", "", ""},
    };
    // Exchanged symbols show which texts follow the settings: list and plain text give 1.234,50,
    // while the canonical text and the XML value keep 1,234.50.
    SetMoneySymbols(",", ".");
    for (const auto &expected : cases) {
        // New strings for each value: a format that an amount puts into the attributes must not
        // show up with the next type.
        CString list, plain, canonical, xmlType, xml, attributes;
        expected.value.FormatText(list, m_dogs);
        expected.value.GetDefaultText(plain, m_dogs);
        expected.value.GetCanonicalText(canonical);
        expected.value.GetXmlType(xmlType, attributes);
        expected.value.GetXmlValue(xml, attributes);
        EXPECT_EQ(list, expected.list);
        EXPECT_EQ(plain, expected.plain);
        EXPECT_EQ(canonical, expected.canonical);
        EXPECT_EQ(attributes.IsEmpty() ? xmlType : xmlType + " " + attributes, expected.xmlType);
        EXPECT_EQ(xml, expected.xml);
    }
}

TEST_F(PlainFields, TextsWithOptions) {
    const CDateFieldValue birth = Birth(1999, 6, 1);
    // The birthday in June is still to come on 1 March 2026, so the age is 26 and not 27. The
    // names of options may be in capitals.
    EXPECT_EQ(FormatWithOptions(birth, {"FMT=years"}), "26");
    // The option rel names another day to count to, but only together with relfmt: at the end of
    // 2004 the dog is 5. Without relfmt the next call counts to today again, and a day that cannot
    // be read gives a question mark.
    EXPECT_EQ(FormatWithOptions(birth, {"fmt=years", "rel=31/12/2004", "relfmt=dd/mm/yyyy"}), "5");
    EXPECT_EQ(FormatWithOptions(birth, {"fmt=years", "rel=31/12/2004"}), "26");
    EXPECT_EQ(FormatWithOptions(birth, {"fmt=years", "rel=soon", "relfmt=dd/mm/yyyy"}), "?");
    // Export and sorting need the date itself, so their flags win over the option.
    EXPECT_EQ(FormatWithOptions(birth, {"fmt=years"}, CFieldValue::ExportText), "01/06/1999");
    EXPECT_EQ(FormatWithOptions(birth, {"fmt=years"}, CFieldValue::SortableDate), "1999/06/01");

    EXPECT_EQ(FormatWithOptions(Price(12), {"posfmt=X.y"}), "12");
    // An empty pattern counts as given: it prints nothing and does not fall back to the usual
    // format.
    EXPECT_EQ(FormatWithOptions(Price(12), {"posfmt="}), "");
    // Of two options with the same name the last one is used, and its colour is left out of the
    // text.
    EXPECT_EQ(FormatWithOptions(Price(-5), {"posfmt=X", "negfmt=-S", "negfmt=(X.Y)#red"}), "(5.00)");
    EXPECT_EQ(FormatWithOptions(Price(-5), {"negfmt=-X"}, CFieldValue::ExportText), "(\xA3"
                                                                                    "5.00)");

    const CBooleanFieldValue female(kSex, FALSE), male(kSex, TRUE);
    // The first text is for FALSE and the second for TRUE. If the second is missing, the usual
    // text is taken.
    EXPECT_EQ(FormatWithOptions(female, {"Bitch"}), "Bitch");
    EXPECT_EQ(FormatWithOptions(male, {"Bitch"}), "Male");
    EXPECT_EQ(FormatWithOptions(male, {"Bitch", "Dog"}), "Dog");
}

// For a flag the format lists the words for FALSE, for TRUE and for no value, with colons between
// them; capitals do not matter. Behind A: stands the pattern of a date, day first if there is
// none. Numbers may have nine digits: 4294967297 is 2^32 + 1 and would turn into 1 if it were cut
// to 32 bits. The text ?/05/2003 is good for kBirth but refused for kRegistered.
TEST_F(PlainFields, Import) {
    const char *const none = "none", *const refused = "refused";
    const struct {
        int fieldId;
        const char *format, *text, *result; // the canonical text
    } cases[] = {
        {kSex, "No N:Yes,Y", "y", "t"},
        {kSex, "No N:Yes,Y", "NO", "f"},
        {kSex, "No N:Yes,Y", "maybe", refused},
        {kSex, "No N:Yes,Y", "", none},
        {kSex, "No:Yes:?,x", "?", none},
        {kBirth, "A:mm/dd/yyyy", "12/25/2003", "2003/12/25"},
        {kBirth, "A:", "25/12/2003", "2003/12/25"},
        {kBirth, "A:dd/mm/yyyy", "31/02/2003", refused},
        {kBirth, "A:dd/mm/yyyy", "?/05/2003", "2003/05/?"},
        {kRegistered, "A:dd/mm/yyyy", "?/05/2003", refused},
        {kBirth, nullptr, "", none},
        {kMealTime, nullptr, "7:30pm", "7:30pm"},
        {kMealTime, nullptr, "noon", refused},
        {kMealTime, nullptr, nullptr, none},
        {kPrice, nullptr,
         "(\xA3"
         "12.34)",
         "-12.34"},
        {kPrice, nullptr, "abc", refused},
        {kPrice, nullptr, "  ", none},
        {kPoints, nullptr, " -42 ", "-42"},
        {kPoints, nullptr, "+7", "7"},
        {kPoints, nullptr, "-999999999", "-999999999"},
        {kPoints, nullptr, "1000000000", refused},
        {kPoints, nullptr, "4294967297", refused},
        {kPoints, nullptr, "1 000", refused},
        {kPoints, nullptr, "12a", refused},
        {kPoints, nullptr, "+-1", refused},
        {kPoints, nullptr, "", none},
        {kOffspring, nullptr, "3", refused},
    };
    for (const auto &[fieldId, format, text, expected] : cases) {
        // The array starts with a value in it, to show that ParseText does not leave it there: the
        // count returned has to be the size afterwards, also for refused text.
        CFieldValueArray values;
        values.Add(std::make_unique<CIntFieldValue>());
        const int count = m_dogs.CreateFieldValue(fieldId)->ParseText(m_dogs, text, format, values);
        EXPECT_EQ(count, values.GetSize());
        CString result = refused;
        // One value without content means that the text was read and says none. With any other
        // count the result stays at refused.
        if (count == 1 && values[0]->HasValue())
            values[0]->GetCanonicalText(result);
        else if (count == 1)
            result = none;
        EXPECT_EQ(result, expected) << (text ? text : "null") << " for " << fieldId;
    }
}

TEST_F(PlainFields, ImportFormats) {
    const auto describe = [this](const CFieldValue &value, const char *format) {
        CString text;
        value.DescribeImportFormat(text, format, m_dogs);
        return text;
    };
    CString format;
    const CBooleanFieldValue sex(kSex);
    sex.GetDefaultImportFormat(format, m_dogs);
    EXPECT_EQ(format, "F,B:M,D");
    EXPECT_EQ(describe(sex, "girl:boy"), "Female='girl', Male='boy'");
    // Without a colon the words for TRUE are missing, and the usual format is described instead.
    // The date format x below is treated likewise.
    EXPECT_EQ(describe(sex, "girl"), "Female='F,B', Male='M,D'");
    const CDateFieldValue birth(kBirth);
    birth.GetDefaultImportFormat(format, m_dogs);
    EXPECT_EQ(format, "A:dd/mm/yyyy");
    // The example is the date of the fixed clock, written in this format.
    EXPECT_EQ(describe(birth, "A:mmm-dd-yyyy"), "mon-dd-yyyy, e.g. Mar-01-2026");
    EXPECT_EQ(describe(birth, "x"), "dd/mm/yyyy, e.g. 01/03/2026");
}

// Only the parts that both dates have are compared, so 2003 equals 10 May 2003. Earlier and later
// have to be certain: 2003 is not earlier than 11 May 2003, but it is found by LessOrEqual, since
// it may be equal. The comparison 6 finds nothing.
TEST_F(PlainFields, DatesMatchAsFarAsTheyAreKnown) {
    const CDateFieldValue births[] = {Birth(2003), Birth(2003, 5), Birth(2003, 5, 10), Birth(2003, 5, 11), Birth(2004)};
    const struct {
        int comparison;
        CDate date;
        const char *found; // one letter for each birth
    } cases[] = {
        {EqualTo, {2003, 5, 10}, "yyynn"},
        {EqualTo, {2003, 0, 0}, "yyyyn"},
        {NotEqualTo, {2003, 5, 0}, "nnnny"},
        {LessThan, {2003, 5, 11}, "nnynn"},
        {LessOrEqual, {2003, 5, 0}, "yyyyn"},
        {GreaterThan, {2003, 5, 10}, "nnnyy"},
        {GreaterOrEqual, {2003, 5, 11}, "yynyy"},
        {GreaterThan, {2003, 0, 0}, "nnnny"},
        {6, {2003, 0, 0}, "nnnnn"},
    };
    for (const auto &[comparison, date, found] : cases) {
        CDateFieldMatchData condition(kBirth, CFieldMatchData::SpecificValue);
        condition.m_operator = comparison;
        condition.m_operand = date;
        CIndexRange range;
        // Dates that differ from the operand can lie on both sides of it, so NotEqualTo has no
        // single range.
        EXPECT_EQ(condition.GetIndexRange(range), comparison != NotEqualTo);
        std::string matches;
        for (const CDateFieldValue &birth : births) {
            matches += birth.Matches(m_dogs, condition, CurrentValue) ? 'y' : 'n';
            // A missing end leaves the range open on that side. The order of the range is used
            // only if there is an end to compare with.
            const bool inRange =
                (!range.low || birth.CompareToKey(*range.low, m_dogs, *range.order, CurrentValue) >= 0) &&
                (!range.high || birth.CompareToKey(*range.high, m_dogs, *range.order, CurrentValue) <= 0);
            // A range may hold too much but not too little: a birth that matches outside it would
            // be lost when an index is searched. One that lies inside without matching is no
            // error.
            EXPECT_TRUE(inRange || matches.back() == 'n') << Describe(condition);
        }
        EXPECT_EQ(matches, found) << Describe(condition);
    }
    // Nothing is equal to a date that was never given, but all are later: no part of an index may be cut away.
    CDateFieldMatchData empty(kBirth, CFieldMatchData::SpecificValue);
    empty.m_operator = GreaterThan;
    CIndexRange range;
    EXPECT_TRUE(births[0].Matches(m_dogs, empty, CurrentValue));
    EXPECT_FALSE(empty.GetIndexRange(range));
    EXPECT_EQ(Describe(empty), "");
}

TEST_F(PlainFields, BirthsAreSorted) {
    const CDateFieldValue births[] = {Birth(2100), Birth(2003, 5), CDateFieldValue(kBirth), Birth(1850), Birth(2003)};
    const CDateFieldCompareData order(kBirth);
    CSortKeyContext keys(order, m_dogs, 5);
    for (int i = 0; i < 5; ++i)
        keys.Fill(i, &births[i]);
    keys.Finish();
    // The keys are filled once and serve both directions; only the flag in CSortKey differs.
    const auto sort = [&](BOOL ascending) {
        std::vector<int> records{0, 1, 2, 3, 4};
        const CSortKey key{&keys, ascending};
        SortRecords(records, {&key, 1});
        return records;
    };
    // That is 1850, 2003, May 2003 and 2100: a year alone comes before a month of the same year.
    // The dog without a birth is last in both directions.
    EXPECT_EQ(sort(TRUE), (std::vector{3, 4, 1, 0, 2}));
    EXPECT_EQ(sort(FALSE), (std::vector{0, 1, 4, 3, 2}));
}

TEST_F(PlainFields, Descriptions) {
    // The condition is passed by value, so each call changes its own copy; auto is needed because
    // the types of condition and operand differ.
    const auto describe = [this](auto condition, int comparison, auto operand) {
        condition.m_operator = comparison;
        condition.m_operand = operand;
        return Describe(condition);
    };
    const int specific = CFieldMatchData::SpecificValue;
    EXPECT_EQ(describe(CTimeOfDayFieldMatchData(kMealTime, specific), LessThan, CTimeOfDay(450)),
              "earlier than 7:30am");
    // A comparison without an operand describes nothing. For numbers kNoNumber plays the part of
    // the empty operand.
    EXPECT_EQ(describe(CTimeOfDayFieldMatchData(kMealTime, specific), LessThan, CTimeOfDay()), "");
    EXPECT_EQ(describe(CIntFieldMatchData(kPoints, specific), GreaterThan, 10), "greater than 10");
    EXPECT_EQ(describe(CIntFieldMatchData(kPoints, specific), GreaterThan, CFieldValue::kNoNumber), "");
    // 200 is not a known comparison, so the operand stands alone.
    EXPECT_EQ(describe(CIntFieldMatchData(kPoints, specific), 200, 10), "10");
    // The kind decides first: with AnyValue neither the comparison nor the 10 is mentioned.
    EXPECT_EQ(describe(CIntFieldMatchData(kPoints, CFieldMatchData::AnyValue), LessThan, 10), "Any Value");
    CBooleanFieldMatchData isMale(kSex, specific);
    isMale.m_value = TRUE;
    EXPECT_EQ(Describe(isMale), "Male");
}

TEST_F(PlainFields, ReplaceRules) {
    // Puts the answer of ApplyReplace in front of the value that is left, so a change that is made
    // but not reported, or the other way round, is noticed.
    const auto apply = [](CFieldValue &&value, const CFieldReplace &rule) {
        const BOOL changed = value.ApplyReplace(rule);
        CString text;
        value.GetCanonicalText(text);
        return std::string(changed ? "now " : "still ") + (value.HasValue() ? text.GetString() : "none");
    };

    CBooleanFieldReplace flag(kSex);
    flag.m_findKind = CFieldReplace::FindSpecificValue;
    flag.m_newValue = TRUE;
    EXPECT_EQ(apply(CBooleanFieldValue(kSex), flag), "now t") << "FALSE also finds what is not set";
    EXPECT_EQ(apply(CBooleanFieldValue(kSex, FALSE), flag), "now t");
    flag.m_valueToFind = TRUE;
    EXPECT_EQ(apply(CBooleanFieldValue(kSex), flag), "still none");
    // The flag is found, but it already has the new value, and that is no change.
    EXPECT_EQ(apply(CBooleanFieldValue(kSex, TRUE), flag), "still t");

    CDateFieldReplace date(kBirth, CDate(2004, 1, 1));
    date.m_findKind = CFieldReplace::FindSpecificValue;
    date.m_operator = GreaterThan;
    // The whole year is meant: 15 March 2003 lies within it and is not later, 15 March 2004 is.
    date.m_operand = CDate(2003, 0, 0);
    EXPECT_EQ(apply(Birth(2004, 3, 15), date), "now 2004/01/01");
    EXPECT_EQ(apply(Birth(2003, 3, 15), date), "still 2003/03/15");
    EXPECT_EQ(apply(Birth(2004, 1, 1), date), "still 2004/01/01");
    date.m_findKind = CFieldReplace::FindNoValue;
    EXPECT_EQ(apply(CDateFieldValue(kBirth), date), "now 2004/01/01");
    // An empty new value clears what the rule finds. A field that was empty before does not count
    // as changed.
    date.m_newValue.Clear();
    EXPECT_EQ(apply(CDateFieldValue(kBirth), date), "still none");
    date.m_findKind = CFieldReplace::FindAnyValue;
    EXPECT_EQ(apply(Birth(2003), date), "now none");

    // The new amount is a zero, which is a value, unlike a CCurrency without an amount. The rule
    // turns debts into 0.00 and passes over a price of 0.
    CCurrencyFieldReplace amount(kPrice, CCurrency(CMoney()));
    amount.m_findKind = CFieldReplace::FindSpecificValue;
    amount.m_operator = LessThan;
    EXPECT_EQ(apply(Price(-3.5), amount), "now 0.00");
    EXPECT_EQ(apply(Price(0), amount), "still 0.00");

    // With kNoNumber as the new value the rule takes the number away.
    CIntFieldReplace number(kPoints, CFieldValue::kNoNumber);
    number.m_findKind = CFieldReplace::FindAnyValue;
    EXPECT_EQ(apply(CIntFieldValue(kPoints, 5), number), "now none");
}

// What a field offers to search for and to write when the user has typed nothing yet.
TEST_F(PlainFields, FirstOffers) {
    const auto offer = [this](int fieldId) {
        return Describe(*m_dogs.CreateFieldValue(fieldId)->CreateMatchData(fieldId, m_dogs, FALSE));
    };
    // Even an empty field makes a complete proposal: date and time come from the fixed clock, the
    // flag starts as FALSE, amounts and numbers start at zero.
    EXPECT_EQ(offer(kSex), "Female");
    EXPECT_EQ(offer(kBirth), "equal to 01/03/2026");
    EXPECT_EQ(offer(kMealTime), "equal to 2:05pm");
    EXPECT_EQ(offer(kPrice), "equal to \xA3"
                             "0.00");
    EXPECT_EQ(offer(kPoints), "equal to 0");

    // A field with a value proposes to find that value, here the year without month and day, and
    // to write today's date.
    const auto rule = Birth(2003).CreateReplace(kBirth);
    EXPECT_EQ(static_cast<CDateFieldReplace &>(*rule).m_operand, CDate(2003, 0, 0));
    EXPECT_EQ(static_cast<CDateFieldReplace &>(*rule).m_newValue, CDate(2026, 3, 1));
    EXPECT_EQ(rule->m_findKind, CFieldReplace::FindSpecificValue);
    // With nothing to look for, the proposal is to fill the empty fields.
    EXPECT_EQ(CDateFieldValue(kBirth).CreateReplace(kBirth)->m_findKind, CFieldReplace::FindNoValue);
}

} // namespace
