/*
 * Makes a repeatable herd as plain values and stores it in a document's registers. A dog's
 * position in the vector doubles as its record number, and parents are given by that number, so
 * the dogs have to go into an empty register, from 0 upwards. Breeders and owners are numbers of
 * contacts in the same way, which is why the contacts are added before the dogs. The kinds of
 * records are defined before the first document is made.
 */
#pragma once

#include "bench/core/dog_names.h"
#include "core/terms/terms.h"
#include "platform/data/system/settings_store.h"
#include "records/kennel_document.h"
#include "records/record_kinds.h"

#include <random>

// Litters of five, whose parents were born some thousand dogs before, popular sires among them.
struct CHerdDog {
    CString name = {}, title = {}, breed = {}, variety = {}, registrationNo = {}, tattoo = {};
    bool isMale = false, isEntire = false;
    CDate born = {}, created = {};
    CTimeOfDay createdAt = {};
    int father = kNoRecord, mother = kNoRecord, breeder = 0, owner = 0;
};

// The fixed seed gives the same herd in each run. All choices draw from one sequence, so one more
// call of random() changes every dog after it.
inline std::vector<CHerdDog> MakeHerd(int count) {
    constexpr int kLitter = 5, kFounders = 2000, kYoungest = 2500, kOldest = 25000;
    constexpr int kContacts = 5000;
    std::mt19937 random(11);
    const CStringArray names = MakeDogNames(count);
    // The argument is a prefix: "KC" and 42 give "KC000042". Numbers may repeat.
    const auto makeNumber = [&](const char *format) {
        CString number;
        number.Format("%s%06u", format, unsigned(random() % 1000000));
        return number;
    };
    std::vector<CHerdDog> dogs;
    dogs.reserve(count);
    // With 100000 dogs so far, parents come from 75000 to 97499. Half of the sires have their
    // offset rounded down to a multiple of 50, so that 1234 becomes 1200 and many litters share a
    // sire. The lower bound of 1 for last keeps the divisor above zero while the herd is small.
    const auto pickParent = [&](bool isMale) {
        const int first = std::max(0, int(dogs.size()) - kOldest), last = std::max(1, int(dogs.size()) - kYoungest);
        const int popular = isMale && random() % 2 ? 50 : 1;
        int parent = first + int(random() % (last - first)) / popular * popular;
        // The step to the next dog of the wanted sex may pass last, but stays among dogs that are
        // older than the new litter.
        while (dogs[parent].isMale != isMale)
            ++parent;
        return parent;
    };
    while (int(dogs.size()) < count) {
        const int litter = int(dogs.size()) / kLitter;
        // These values and the parents hold for the whole litter; the loop below overwrites only
        // what differs between its dogs. Litter 1234 is born in year 1981, month 11, day 3. Days
        // end at 28, so each month has them.
        CHerdDog dog{.breed = CString("Retriever ") + char('A' + litter % 7),
                     .variety = CString("Colour ") + char('A' + random() % 20),
                     .born = CDate(1980 + litter / 1000, 1 + litter % 12, 1 + litter % 28),
                     .breeder = int(random() % kContacts)};
        if (int(dogs.size()) >= kFounders) {
            dog.father = pickParent(true);
            dog.mother = pickParent(false);
        }
        for (int i = 0; i < kLitter && int(dogs.size()) < count; ++i) {
            dog.name = names[int(dogs.size())];
            dog.title = random() % 4 == 0 ? "Ch" : "Mr";
            dog.registrationNo = makeNumber("KC");
            dog.tattoo = makeNumber("T");
            dog.isMale = random() % 2;
            dog.isEntire = random() % 3;
            dog.created = CDate(2000 + litter / 4000, 1 + litter % 12, 1 + litter % 28);
            dog.createdAt = CTimeOfDay(int(random() % 1440));
            dog.owner = int(random() % kContacts);
            dogs.push_back(dog);
        }
    }
    return dogs;
}

// The static runs the definitions once per process, whichever benchmark asks first.
inline void DefineKindsOnce() {
    static const bool isDone = [] {
        CSettingsStore::Get().SetFolder("/tmp/stirpex_bench"); // never written
        SetProductTerms();
        SetSpellingTerms();
        RegisterStandardTerms("/opt/stirpex");
        ContactDefinition();
        AnimalDefinition();
        return true;
    }();
    (void)isDone;
}

inline void AddContacts(CRegister &contacts, int count) {
    const CStringArray names = MakeDogNames(count);
    for (int i = 0; i < count; ++i) {
        CRecord &contact = *contacts.CreateRecord();
        contact.SetText(field::Surname, names[i]);
        contact.SetText(field::Forenames, i % 2 ? "Ann" : "John");
        contacts.StoreNewRecord(contact);
    }
}

inline void AddDogs(CRegister &animals, const std::vector<CHerdDog> &dogs, int first, int last) {
    for (int i = first; i < last; ++i) {
        const CHerdDog &dog = dogs[i];
        CRecord &record = *animals.CreateRecord();
        record.SetText(field::Name, dog.name);
        record.SetText(field::Title, dog.title);
        record.SetText(field::Breed, dog.breed);
        record.SetText(field::Variety, dog.variety);
        record.SetText(field::RegistrationNo, dog.registrationNo);
        record.SetText(field::Tattoo, dog.tattoo);
        record.SetFlag(field::Sex, dog.isMale);
        record.SetFlag(field::Status, dog.isEntire);
        record.SetDate(field::DateOfBirth, dog.born);
        record.SetDate(field::DateCreated, dog.created);
        record.SetTimeOfDay(field::TimeCreated, dog.createdAt);
        record.SetReference(field::Father, dog.father);
        record.SetReference(field::Mother, dog.mother);
        record.SetReference(field::Breeder, dog.breeder);
        record.SetReference(field::Owner, dog.owner);
        animals.StoreNewRecord(record);
        // The trim follows StoreNewRecord, so the record of this turn is already stored, and the
        // reference to it is not used again.
        if (i % 100 == 0)
            animals.GetDocument().TrimAllRegisters(TRUE);
    }
}

// A new database with these dogs, added in one transaction.
inline void FillDocument(CKennelDocument &document, const std::vector<CHerdDog> &dogs) {
    document.OnNewDocument();
    document.BeginTransaction(1);
    AddContacts(document.m_contacts, 5000);
    AddDogs(document.m_animals, dogs, 0, int(dogs.size()));
    document.Commit(TRUE, TRUE);
}
