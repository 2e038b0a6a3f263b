/*
 * Checks the links between dogs and contacts from both ends: the reference fields of a dog and the
 * back references counted at the linked record. The tests add records, announce the messages they
 * expect along with the answers, replace parts of the global engine host such as the record picker
 * or the progress window, and then delete or edit. Further tests cover the offers made when a
 * contact gets a new kennel name, and what contacts derive from their own fields.
 */
#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "records/contact_record.h"
#include "records/contact_transient_state.h"
#include "tests/records/kennel.h"
#include "tests/support/verify_database.h"

namespace {

class Links : public CKennelTest {
protected:
    // Reads the link afresh by number, so that no record reference has to be held across a
    // deletion.
    int GetLink(int dog, int fieldId) { return m_dogs.GetRecord(dog).GetReference(fieldId); }
    CRegister::CLock m_lock;
};

// Five links are added and two removed, which leaves three. The two mother links then take the
// places that became free, so five words hold five links and the list has not grown. The second
// removal of 3 must not lower the count.
TEST(BackRefs, ReusePlaces) {
    CBackRefs links;
    for (int i = 0; i < 5; ++i)
        links.Add({i, kAnimalRegister, kFatherRole});
    links.Remove({1, kAnimalRegister, kFatherRole});
    links.Remove({3, kAnimalRegister, kFatherRole});
    links.Remove({3, kAnimalRegister, kFatherRole}); // is not there any more
    EXPECT_EQ(links.GetCount(), 3);
    links.Add({7, kAnimalRegister, kMotherRole});
    links.Add({8, kAnimalRegister, kMotherRole});
    EXPECT_EQ(links.GetWords().size(), 5u);
    EXPECT_EQ(links.CountRoles(RoleSet({kMotherRole})), 2);
    EXPECT_EQ(links.CollectReferrers(RoleSet({kFatherRole})), (std::vector{0, 2, 4}));
}

TEST_F(Links, DeletionAsksWhoTakesThemOver) {
    const int smith = AddContact("Smith"), jones = AddContact("Jones 100%");
    // Rex counts under both roles, so Smith has three dogs but four links: one as owner and three
    // as breeder.
    const int rex = AddDog({.name = "Rex", .breeder = smith, .owner = smith});
    for (const char *name : {"Ace", "Bob"})
        AddDog({.name = name, .breeder = smith});
    const char *const question = "Smith is linked to 1 dog as 'owner' and 3 dogs as 'breeder'.\nDo you wish to replace "
                                 "these links with links to another contact?";
    // IDCANCEL stops at the question. IDYES goes on to the choice of a replacement, and having
    // none keeps Smith just as well.
    for (int answer : {IDCANCEL, IDYES}) { // and no other record is picked
        m_messages.Expect("Are you sure you want to remove the contact 'Smith' permanently?", IDYES);
        m_messages.Expect(question, answer);
        EXPECT_FALSE(m_contacts.DeleteRecord(nullptr, m_lock, smith));
    }
    // From here on the picker answers with Jones. It also checks that the record about to be
    // deleted is excluded from the choice.
    g_engineHost.pickRecord = [&](CRegisterIndex &, const CEngineHost::CPickOptions &options) {
        EXPECT_EQ(options.excludedRecord, smith);
        EXPECT_STREQ(options.prompt, "Please select the contact that is to replace existing links to contact 'Smith'.");
        return jones;
    };
    // Part of the message is enough for a match; the loop above gives the same question in full.
    m_messages.Expect("remove the contact 'Smith'", IDYES);
    m_messages.Expect(question, IDYES);
    EXPECT_TRUE(m_contacts.DeleteRecord(nullptr, m_lock, smith));
    EXPECT_EQ(GetLink(rex, field::Owner), jones);
    EXPECT_EQ(m_contacts.CountBackRefs(jones, ~LinkRoles()), 4);
    EXPECT_FALSE(m_contacts.IsUsed(smith));

    // The percent sign in the name must come through as plain text, although messages are often
    // built from format strings.
    m_messages.Expect("Are you sure you want to remove the contact 'Jones 100%' permanently?", IDYES);
    // With Smith gone, neither of the contacts added here is left to take over the links of Jones,
    // so the message speaks of removing them.
    m_messages.Expect("By deleting this contact these links will be removed.\n\nAre you sure you want to do this?",
                      IDYES);
    EXPECT_TRUE(m_contacts.DeleteRecord(nullptr, m_lock, jones));
    EXPECT_EQ(GetLink(rex, field::Owner), kNoRecord);
}

// Max and Rex are linked to each other and go in the same run. Ace stays and loses his link to
// Rex.
TEST_F(Links, DeletingAListedScope) {
    const int father = AddDog({.name = "Max", .isMale = TRUE}), rex = AddDog({.name = "Rex", .father = father});
    const int ace = AddDog({.name = "Ace", .father = rex});
    m_host.m_chosenRecords = {father, rex};
    m_messages.Expect(
        "You are about to delete the details of 2 dogs in the current database.\nAre you *absolutely* sure "
        "you want to do this?",
        IDYES);
    EXPECT_TRUE(m_dogs.DeleteRecords(nullptr, m_lock, *m_dogs.FindIndex(""), father, 0));
    EXPECT_EQ(m_dogs.GetRecordCount(), 1);
    EXPECT_EQ(GetLink(ace, field::Father), kNoRecord);
}

// Few deletions take records out of the indexes one by one, many have them built anew.
TEST_F(Links, CancellingADeletionKeepsTheOthers) {
    // Counts as cancelled once a position above 0 has been set. The message expected below shows
    // that this happens after 100 deletions.
    struct CCancelled : CProgress {
        void SetPosition(int position) override { m_isCancelled = position > 0; }
        bool IsCancelled() const override { return m_isCancelled; }
        bool m_isCancelled = false;
    };
    g_engineHost.showProgress = [](auto &&...) { return std::make_unique<CCancelled>(); };
    const int smith = AddContact("Smith");
    std::vector<int> herd;
    InTransaction([&] {
        // Each dog has the one before it as father, so deleting from this chain also concerns the
        // links of dogs that stay.
        for (int i = 0; i < 1600; ++i)
            herd.push_back(AddDog({.name = FormatIntText(i), .father = i ? herd[i - 1] : kNoRecord, .owner = smith}));
    });
    // Both rounds stop after 100 deletions, but the first had 120 of 1600 dogs to delete and the
    // second 1400 of 1500. That covers both ways of bringing the indexes up to date, and in the
    // second the many dogs that were chosen but not deleted must be found in them again.
    for (int chosen : {120, 1400}) {
        const auto first = herd.end() - chosen;
        m_host.m_chosenRecords.assign(first, herd.end());
        m_messages.Expect("You are about to delete", IDYES);
        m_messages.Expect("100 of " + FormatIntText(chosen) + " dogs have been deleted.", IDOK);
        EXPECT_TRUE(m_dogs.DeleteRecords(nullptr, m_lock, *m_dogs.FindIndex(""), herd[0], 0));
        // The size of herd is the count that must remain: 1500 after the first round and 1400
        // after the second.
        herd.resize(herd.size() - 100);
        EXPECT_EQ(m_dogs.GetRecordCount(), int(herd.size()));
        ExpectSoundDatabase(m_document);
    }
    m_contacts.DeleteRecordByNumber(smith);
    EXPECT_EQ(GetLink(herd[0], field::Owner), kNoRecord);
    ExpectSoundDatabase(m_document);
}

TEST_F(Links, AnExceptionLeavesTheOthersInAllLists) {
    // Throws at the first position it is given and stays quiet afterwards, since std::exchange
    // returns the old value while setting the new one. The flag belongs to the object, so each new
    // progress window fails once.
    struct CFailing : CProgress {
        void SetPosition(int) override {
            if (!std::exchange(m_hasFailed, true))
                ThrowUserException();
        }
        bool m_hasFailed = false;
    };
    g_engineHost.showProgress = [](auto &&...) { return std::make_unique<CFailing>(); };
    const int smith = AddContact("Smith");
    InTransaction([&] {
        // The first dog gets number 0 and is the father of all the others, and Smith owns every
        // one of them.
        for (int i = 0; i < 1400; ++i)
            m_host.m_chosenRecords.push_back(
                AddDog({.name = FormatIntText(i), .father = i ? 0 : kNoRecord, .owner = smith}));
    });
    m_messages.Expect("You are about to delete", IDYES);
    EXPECT_THROW(m_dogs.DeleteRecords(nullptr, m_lock, *m_dogs.FindIndex(""), 0, 0), CUserException);
    // The exception comes with the first report of progress, after 100 deletions. These stay done:
    // 1400 less 100 makes 1300.
    EXPECT_EQ(m_dogs.GetRecordCount(), 1300);
    ExpectSoundDatabase(m_document);

    m_messages.Expect("permanently?", IDYES);
    m_messages.Expect("is linked to 1300 dogs", IDYES);
    // Here the failure strikes while the links of 1300 dogs are dealt with. The contact must then
    // still exist, or dogs could be left with links to a record that is gone.
    EXPECT_THROW(m_contacts.DeleteRecord(nullptr, m_lock, smith), CUserException);
    EXPECT_TRUE(m_contacts.IsUsed(smith));
    ExpectSoundDatabase(m_document);
    // The database must still be fit for work after two failures. This deletion concerns every dog
    // that is left, as dog 0 is their father.
    m_dogs.DeleteRecordByNumber(0);
    ExpectSoundDatabase(m_document);
}

TEST_F(Links, NobodyBecomesHisOwnFather) {
    const int father = AddDog({.name = "Max"}), rex = AddDog({.name = "Rex", .father = father});
    const int ace = AddDog({.name = "Ace", .father = father});
    // Rex takes over the links to Max, but his own father link would then point to himself, so it
    // is cleared instead. Ace simply gets Rex as father.
    m_dogs.DeleteRecordByNumber(father, rex);
    EXPECT_EQ(GetLink(rex, field::Father), kNoRecord);
    EXPECT_EQ(GetLink(ace, field::Father), rex);
}

// Dogs named after a kennel are offered to whoever gets its name.

class KennelNames : public CKennelTest {
protected:
    KennelNames() {
        // For the kennel name "Foo", the first two names start with it as a word of its own, and
        // "Lady of Foo" and "Ben von foo" use it as an affix, whatever the case. "Foobar" goes on
        // without a word break and "Foo" has nothing besides the kennel name, so neither is
        // offered.
        for (const char *name : {"Foo Bar", "Foo's Best", "Foobar", "Lady of Foo", "Ben von foo", "Foo"})
            AddDog({.name = name});
    }
    // Gives the titles of the dogs whose linkField points to the contact, each followed by a
    // semicolon.
    CString ListDogs(int contact, int linkField) {
        CString names;
        m_dogs.ForEachRecordNo([&](int dog) {
            if (m_dogs.GetRecord(dog).GetReference(linkField) == contact)
                names += m_dogs.GetRecordTitle(dog) + ";";
        });
        return names;
    }
    // Mode 0 lets the transaction ask its questions and mode 1 keeps it silent. Expected messages
    // must therefore be announced before the call, and the links are in place when it returns.
    int AddKennel(const char *prefixes, int mode) {
        int contact = kNoRecord;
        InTransaction([&] { contact = AddContact("Smith", prefixes); }, mode);
        return contact;
    }
    // The cast is not checked at run time; it relies on the contacts' register having this type of
    // state.
    CContactTransientState &GetState() { return static_cast<CContactTransientState &>(m_contacts.GetTransientState()); }
};

TEST_F(KennelNames, AreOfferedAsBreederAndOwner) {
    const int jones = AddKennel("Foo", 1); // bulk work asks nothing
    EXPECT_STREQ(ListDogs(jones, field::Breeder), "");
    // Takes the first holder of "Foo" away, so that the name is new once more for the next
    // contact. Both are called Smith, as AddKennel gives them all that surname.
    m_contacts.DeleteRecordByNumber(jones);
    m_messages.Expect(
        "set the breeder of all dogs (2) that currently have no breeder set up, but whose name starts with "
        "the kennel name 'Foo', to be Smith?",
        IDYES);
    m_messages.Expect(
        "set the owner of all dogs (2) that currently have no owner set up, but whose name uses the kennel "
        "name 'Foo' as an affix, to be Smith?",
        IDYES);
    const int smith = AddKennel("Foo", 0);
    EXPECT_STREQ(ListDogs(smith, field::Breeder), "Foo Bar;Foo's Best;");
    EXPECT_STREQ(ListDogs(smith, field::Owner), "Lady of Foo;Ben von foo;");
    // Two dogs linked by breeder and two by owner make four back references.
    EXPECT_EQ(m_contacts.CountBackRefs(smith, ~LinkRoles()), 4);
}

TEST_F(KennelNames, LinkingThousandsShowsHowFarItIs) {
    // Writes the percentage to a place outside the object, so that it can be read after the
    // progress window is gone.
    struct CBar : CProgress {
        explicit CBar(int &percent) : m_percent(percent) {}
        void SetRange(int, int total) override { m_total = total; }
        void SetPosition(int position) override { m_percent = 100 * position / m_total; }
        // Only m_percent is a reference; m_total is a plain number. It starts at 1 so that a
        // position set before the range does not divide by zero.
        int &m_percent, m_total = 1;
    };
    std::map<std::string, int> percents;
    g_engineHost.showProgress = [&](const auto &options) {
        // A caption seen for the first time gets an entry of 0. References to the elements of a
        // std::map stay valid when others are added, so several windows may write to it.
        return std::make_unique<CBar>(percents[options.caption.GetString()]);
    };
    constexpr int kDogs = 1200;
    InTransaction([&] {
        for (int i = 0; i < kDogs; ++i)
            AddDog({.name = "Hill " + FormatIntText(i)});
    });
    m_messages.Expect("set the breeder of all dogs (1200)", IDYES);
    const int smith = AddKennel("Hill", 0);
    EXPECT_EQ(m_contacts.CountBackRefs(smith, ~LinkRoles()), kDogs);
    EXPECT_EQ(percents["Setting Breeder..."], 100);
    // The last report need not be at the very end: position 1100 of 1200, for instance, gives 91
    // in whole numbers.
    EXPECT_GT(percents["Storing Changes..."], 90);
    ExpectSoundDatabase(m_document);
}

TEST_F(KennelNames, OnlyNewOnesAreOffered) {
    const int smith = AddKennel("Foo", 1);
    const auto rename = [&](const char *prefixes) {
        InTransaction(
            [&] { EditRecord(m_contacts, smith, [=](CRecord &copy) { copy.SetText(field::Prefixes, prefixes); }); }, 0);
    };
    // No message is announced, as none may come: "FOO" is the old name in other letters, and no
    // dog is named after Jones.
    rename("FOO, Jones (Kennels, Ltd)");
    AddDog({.name = "Hill Rex"});
    AddDog({.name = "Dale Rex"});
    // Yes to all covers "Dale" as well, so a single message is announced although dogs of two
    // kennels get linked. "Foo" was there before and is not asked about.
    m_messages.Expect("'Hill'", IDYESTOALL);
    rename("Hill, Foo, Dale");
    EXPECT_STREQ(ListDogs(smith, field::Breeder), "Hill Rex;Dale Rex;");
    // The look-up ignores case, and an empty name belongs to nobody.
    EXPECT_EQ(GetState().LookUpPrefix("dale"), smith);
    EXPECT_EQ(GetState().LookUpPrefix(""), kNoRecord);
    // None of the present names has a space in it. "Jones (Kennels, Ltd)" had one, so the value
    // must not be left over from the earlier names.
    EXPECT_EQ(GetState().GetLongestPrefixSpaces(), 0);
    m_contacts.DeleteRecordByNumber(smith);
    EXPECT_EQ(GetState().LookUpPrefix("dale"), kNoRecord);
}

TEST_F(KennelNames, DuplicatesAreFound) {
    AddContact("Smith", "Foo, Hill");
    AddContact("Jones", "foo");
    CProgress progress;
    CStringArray findings;
    EXPECT_TRUE(GetState().RunChecks(progress, CContactTransientState::DuplicatePrefixes, findings));
    // "Foo" and "foo" count as the same name, and the pair gives one finding rather than one for
    // each contact. "Hill" has a single holder and gives none.
    ASSERT_EQ(findings.GetSize(), 1);
    EXPECT_STREQ(findings[0], "E'Jones' and 'Smith' both have the same kennel name 'foo'");
}

TEST_F(KennelNames, TitlesInUse) {
    const auto addTitle = [this](const char *title) {
        AddRecord(m_contacts, [=](CRecord &record) { record.SetText(field::ContactTitle, title); });
    };
    for (const char *title : {"Mrs", " Dr", "mrs"})
        addTitle(title);
    // The titles come out sorted, " Dr" without its space, and "mrs" is merged into "Mrs", which
    // was there first.
    EXPECT_EQ(GetState().GetTitlesInUse(), (CStringArray{"Dr", "Mrs"}));
    addTitle("Lady");
    // Asking a second time shows that the list takes in titles added since it was first read.
    EXPECT_EQ(GetState().GetTitlesInUse(), (CStringArray{"Dr", "Lady", "Mrs"}));
}

// Contacts.

TEST_F(Links, AddressesAreOpenedAsNothingElse) {
    CString opened;
    g_engineHost.openWebLink = g_engineHost.openMailLink = [&](auto &, const CString &address) { opened = address; };
    CContactRecord contact(m_contacts);
    EXPECT_FALSE(contact.VisitWebSite());
    // VisitWebSite returns TRUE even where it opens nothing, so the test goes by the address
    // passed on. It is emptied first, lest the one from the call before be taken for a result.
    const auto visit = [&](const char *address) {
        opened.Empty();
        contact.SetText(field::Website, address);
        EXPECT_TRUE(contact.VisitWebSite());
        return opened;
    };
    EXPECT_STREQ(visit("www.foo.uk/~smith"), "http://www.foo.uk/~smith");
    EXPECT_STREQ(visit("HTTPS://foo.uk"), "HTTPS://foo.uk");
    EXPECT_STREQ(visit("foo.uk/?to=https://bar.uk"), "http://foo.uk/?to=https://bar.uk");
    // Another scheme leads to a message that names the address, and nothing is opened.
    m_messages.Expect("file:///etc/passwd");
    EXPECT_STREQ(visit("file:///etc/passwd"), "");
    contact.SetText(field::Email, "j@s.uk?attach=/etc/passwd&x=%41 \xE9");
    EXPECT_TRUE(contact.SendMail());
    // Characters with a meaning in a mail link are escaped, so that the text stays one address and
    // adds no fields such as an attachment. The percent sign is escaped too: "%41" becomes "%2541"
    // and cannot turn into "A". The byte E9 is sent as its two UTF-8 bytes, C3 A9.
    EXPECT_STREQ(opened, "j@s.uk%3Fattach%3D%2Fetc%2Fpasswd%26x%3D%2541%20%C3%A9");
}

TEST_F(Links, ContactsKnowWhatTheyHave) {
    g_strDefaultCountry = "Wales";
    const int smith = AddRecord(m_contacts, [](CRecord &contact) {
        contact.SetText(field::Surname, "Smith");
        contact.SetText(field::Forenames, "John");
        contact.SetText(field::Email, "j@s.uk");
    });
    // The default is global and is emptied before the checks, so "Wales" must come from the record
    // itself.
    g_strDefaultCountry = "";
    const CRecord &contact = m_contacts.GetRecord(smith);
    EXPECT_STREQ(m_contacts.GetRecordTitle(smith), "John Smith");
    EXPECT_STREQ(contact.GetText(field::Country), "Wales");
    // The test sets neither flag. They follow the text fields, and emptying the address below
    // turns HasEmail off again.
    EXPECT_EQ(contact.GetFlag(field::HasEmail), TRUE);
    EXPECT_EQ(contact.GetFlag(field::HasWebsite), FALSE);
    EditRecord(m_contacts, smith, [](CRecord &copy) { copy.SetText(field::Email, ""); });
    EXPECT_EQ(m_contacts.GetRecord(smith).GetFlag(field::HasEmail), FALSE);
}

} // namespace
