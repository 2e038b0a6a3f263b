/*
 * Tests what is worked out from the parents of dogs: the inbreeding coefficient, loops in a
 * pedigree, parents of the wrong sex, and also the breeds and titles in use. Families are built
 * parents first, as a child is given the record numbers of its parents; a loop therefore needs a
 * later edit. Results come back as template text, as findings of a check or straight from the
 * transient state of the register.
 */
#include "core/program/preferences.h"
#include "records/animal_transient_state.h"
#include "tests/core/stored_bytes.h"
#include "tests/records/kennel.h"

class CInbreedingTest : public CKennelTest {
protected:
    int AddMale(const char *name, int father = kNoRecord, int mother = kNoRecord) {
        return AddDog({.name = name, .father = father, .mother = mother, .isMale = TRUE});
    }
    int AddFemale(const char *name, int father = kNoRecord, int mother = kNoRecord) {
        return AddDog({.name = name, .father = father, .mother = mother, .isMale = FALSE});
    }
    void SetFather(int recordNo, int father) {
        EditRecord(m_dogs, recordNo, [=](CRecord &dog) { dog.SetReference(field::Father, father); });
    }
    // "0,10": the coefficient over ten generations.
    CString GetText(int recordNo, const char *options) {
        return m_dogs.ExpandRecordTemplate(recordNo, CString("<InbreedingCoefficient,") + options + ">");
    }
    CStringArray Check(UINT flags) {
        CStringArray findings;
        CProgress progress;
        EXPECT_TRUE(m_dogs.GetTransientState().RunChecks(progress, flags, findings));
        return findings;
    }
};

TEST_F(CInbreedingTest, Options) {
    const int sire = AddMale("Sire"), dam = AddFemale("Dam");
    const int son = AddMale("Son", sire, dam), daughter = AddFemale("Daughter", sire, dam);
    // Full siblings as parents make two common ancestors, each adding (1/2)^3 = 12.5%, together
    // 25%.
    const int dog = AddMale("Dog", son, daughter);
    // The first option picks the figure; an empty, negative or unreadable one counts as 0. The
    // second is the number of generations: 6 is 2 + 4, the places in two of them, and 2097150 is
    // 2^21 - 2, those in twenty, so 1 and 25 are brought into that range.
    static constexpr struct {
        const char *options, *text;
    } kCases[] = {{"", "25.0%"}, {"0", "25.0%"}, {"-3", "25.0%"},     {"x,1", "25.0%"}, {"1", "2"},
                  {"2,x", "2"},  {"3,1", "6"},   {"3,25", "2097150"}, {"4", "6"},       {"5", "4"},
                  {"6", "2"},    {"7", "2"},     {"8", "0.00s"},      {"12", ""}};
    for (const auto &[options, text] : kCases)
        EXPECT_STREQ(GetText(dog, options), text) << options;
    // 6.25 lies halfway between two results and goes up.
    EXPECT_STREQ(FormatInbreedingPercent(0.0625), "6.3%");
    // While this transaction is open the coefficient reads as zero; it is back afterwards, though
    // no record was edited.
    m_document.BeginTransaction(0);
    EXPECT_STREQ(GetText(dog, "0"), "0.0%");
    m_document.Commit(FALSE);
    EXPECT_STREQ(GetText(dog, "0"), "25.0%");
}

// The parents of whoever stands no nearer than the last generation do not count, but those of nearer ones do.
TEST_F(CInbreedingTest, WhereTheLastGenerationEnds) {
    const int p = AddMale("P"), e = AddMale("E", p), a = AddMale("A", e), d = AddFemale("D", p);
    // E stands in generation 3 behind F and in 2 behind M, and adds (1/2)^4 = 0.0625. P, in 4 and
    // 3, adds (1/2)^6 = 0.015625. Three generations count only E as common, yet P adds its share,
    // because E is also reached in generation 2. Two generations hold nobody twice.
    const int x = AddMale("X", AddMale("F", a), AddFemale("M", e, d));
    auto &state = static_cast<CAnimalTransientState &>(m_dogs.GetTransientState());
    static constexpr struct {
        int generations, common;
        double coefficient;
    } kCases[] = {{2, 0, 0}, {3, 1, 0.078125}, {4, 2, 0.078125}};
    for (const auto &expected : kCases) {
        const CInbreedingResult result = state.GetInbreeding(x, expected.generations);
        // Sums of powers of two are exact in a double, so no tolerance is needed.
        EXPECT_EQ(result.coefficient, expected.coefficient) << expected.generations;
        EXPECT_EQ(result.commonAncestors, expected.common) << expected.generations;
    }
}

TEST_F(CInbreedingTest, Loops) {
    const int a = AddMale("A"), b = AddMale("B", a), c = AddMale("C", a);
    // A and B are now each other's father; seen from C, A stands in generations 1 and 3.
    SetFather(a, b);
    EXPECT_STREQ(GetText(c, "0"), "!G1-3");
    EXPECT_STREQ(GetText(c, "9"), "Circularity detected, G1-3:\nA-> \nB-> A\n");
    const CStringArray findings = Check(CAnimalTransientState::Loops8 | CAnimalTransientState::Loops32);
    ASSERT_EQ(findings.GetSize(), 3);
    EXPECT_STREQ(findings[2], "E'C' Circularity detected, G1-3: A->  B-> A ");

    const int ben = AddMale("Ben"), zoe = AddFemale("Zoe"), rex = AddMale("Rex", AddMale("Max", ben), zoe);
    EditRecord(m_dogs, ben, [=](CRecord &dog) { dog.SetReference(field::Mother, zoe); });
    // Rex comes back through his mother Zoe after two generations, and through Max, Ben and Zoe
    // after four. Only the short way fits into two generations; with ten, the longer one on the
    // father's side is reported.
    SetFather(zoe, rex);
    EXPECT_STREQ(GetText(rex, "0,2"), "!G0-2");
    EXPECT_STREQ(GetText(rex, "0,10"), "!G0-4");
}

TEST_F(CInbreedingTest, SexesOfParents) {
    const int ann = AddFemale("Ann"), sam = AddDog({.name = "Sam"}), bob = AddMale("Bob", AddMale("Tom"), ann);
    AddMale("Cid", ann, sam);
    EXPECT_EQ(Check(CAnimalTransientState::ParentSex),
              (CStringArray{"E'Ann' is female, but dog 'Cid' refers to it as father",
                            "E'Sam' is of unknown sex, but dog 'Cid' refers to it as mother"}));
    // Bob named Ann rightly as his mother, so ending that takes nothing off the findings.
    EditRecord(m_dogs, bob, [](CRecord &dog) { dog.SetReference(field::Mother, kNoRecord); });
    EXPECT_EQ(Check(CAnimalTransientState::ParentSex).GetSize(), 2);
}

TEST_F(CInbreedingTest, ParentsFollowAReplacement) {
    const int sire = AddMale("S"), dam = AddFemale("D"), other = AddMale("S2");
    const int x = AddMale("X", AddMale("Son", sire, dam), AddFemale("Daughter", sire, dam));
    // Both children now have S2 as father, so they are still full siblings.
    m_dogs.DeleteRecordByNumber(sire, other);
    EXPECT_STREQ(GetText(x, "0"), "25.0%");
    const std::vector<BYTE> stored = Store([&](CArchive &archive) { m_document.Serialize(archive); });
    m_document.OnNewDocument();
    ASSERT_EQ(Load(stored, [&](CArchive &archive) { m_document.Serialize(archive); }), "");
    EXPECT_STREQ(GetText(x, "0"), "25.0%");
}

TEST(ParentTables, TheLastRecordCanBeAParent) {
    CParentTables parents, loaded;
    // Only record 3 gets parents; record 2 must still load as having none.
    parents.Set(3, kRecordLimit - 1, 2);
    const std::vector<BYTE> stored = Store([&](CArchive &archive) { parents.Serialize(archive); });
    ASSERT_EQ(Load(stored, [&](CArchive &archive) { loaded.Serialize(archive); }), "");
    EXPECT_EQ(loaded.GetFather(3), kRecordLimit - 1);
    EXPECT_EQ(loaded.GetMother(3), 2);
    EXPECT_EQ(loaded.GetFather(2), kNoRecord);
}

TEST_F(CInbreedingTest, WordsInUse) {
    auto &state = static_cast<CAnimalTransientState &>(m_dogs.GetTransientState());
    AddDog({.name = "Rex", .breed = "old boxer", .title = " Ch"});
    AddDog({.name = "Max", .breed = "Old Boxer", .title = "Am Ch"});
    EXPECT_EQ(state.GetBreeds(), CStringArray{"Old Boxer"});
    EXPECT_EQ(state.GetTitles(), (CStringArray{"Am Ch", "Ch"}));
    AddDog({.name = "Ace", .breed = "beagle", .title = "ch"});
    // A breed typed in small letters is listed with capitals, while "ch" is the same title as
    // "Ch".
    EXPECT_EQ(state.GetBreeds(), (CStringArray{"Beagle", "Old Boxer"}));
    EXPECT_EQ(state.GetTitles().GetSize(), 2);
}
