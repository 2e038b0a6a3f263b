/*
 * Builds dogs with full pedigrees and lays out forms for them, as a base for tests of printed
 * certificates. A test adds a dog with AddShowDog, gives m_form its contents and calls LayOutFor,
 * which prepares the form for the record before laying it out. The page size follows from the
 * paper name in the form.
 */
#pragma once

#include "core/texts/numbers.h"
#include "pedigree/pedigree_forms.h"
#include "platform/window/printing/printer_dc.h"
#include "tests/forms/sample_forms.h"
#include "tests/records/kennel.h"

// As the first base of CShowDogsTest, this does its registrations before the kennel and the form
// member are constructed.
struct CPedigreeFormsRegistered {
    CPedigreeFormsRegistered() { DefineKinds(), RegisterPedigreeForms(); }
};

// Dogs with all that a certificate can print about them, and a form to print them with.
class CShowDogsTest : private CPedigreeFormsRegistered, public CKennelTest {
protected:
    static constexpr CSize kLandscape{6000, 4500}, kPortrait{4500, 6000};

    // With all ancestors of that many generations. Names are filled up to a length.
    int AddShowDog(int generations, int nameLength = 0, BOOL isMale = TRUE) {
        constexpr const char *kKennels[] = {"Windermoor", "Ashgrove", "Highcroft", "Larkfield", "Tamarisk"};
        constexpr const char *kNames[] = {"Bramble", "Morning Star", "Jet", "Quiet Promise", "Fly", "Tweed", "Sky"};
        // Parents are added first, so the dog can refer to their records and comes last itself.
        // The pedigree has 2^(generations + 1) - 1 dogs: 2 generations add 7.
        const int father = generations > 0 ? AddShowDog(generations - 1, nameLength, TRUE) : kNoRecord;
        const int mother = generations > 0 ? AddShowDog(generations - 1, nameLength, FALSE) : kNoRecord;
        // The count before adding serves as a running number. Kennel and name repeat together
        // after 5 * 7 = 35 dogs, hence the suffix: number 1 is "Ashgrove Morning Star 1" and
        // number 36 is "Ashgrove Morning Star 2".
        const int number = m_dogs.GetRecordCount();
        CString name = CString(kKennels[number % 5]) + " " + kNames[number % 7] + " " + FormatIntText(number / 35 + 1);
        if (nameLength > 0)
            name = (name + " Majestic Wanderer of the Northern Highlands and Islands").Left(nameLength);
        return AddRecord(m_dogs, [&](CRecord &dog) {
            dog.SetText(field::Name, name);
            dog.SetText(field::Title, number % 3 == 0 ? "Ch" : "");
            dog.SetFlag(field::Sex, isMale);
            dog.SetText(field::Breed, "Border Collie");
            dog.SetText(field::Variety, number % 2 ? "Black, Tan" : "Blue Merle");
            dog.SetText(field::RegistrationNo, "AK0" + FormatIntText(41200 + number));
            dog.SetText(field::HipScore, "4/5");
            dog.SetText(field::Picture, SOURCE_DIR "/resources/samples/Windermoor Bramble.jpg");
            dog.SetText(field::Notes, "Best of Breed at the county show [see page 2].\r\nWorks sheep daily.");
            // Parents come out three years older than their offspring: 2006, 2003 and 2000 for two
            // generations.
            dog.SetDate(field::DateOfBirth, {2000 + 3 * generations, 5, 12});
            dog.SetReference(field::Father, father);
            dog.SetReference(field::Mother, mother);
            dog.SetReference(field::Breeder, m_breeder);
            dog.SetReference(field::Owner, m_owner);
        });
    }

    // Counted from 1.
    CString GetRowText(int row) const {
        return m_dogs.Schema().GetBuiltInFormText(m_dogs.Schema().GetBuiltInForm(row - 1).displayName);
    }
    CSize GetPageSize() const {
        return m_form.m_pageDecoration.m_printerPaperName == "Default-Portrait" ? kPortrait : kLandscape;
    }
    BOOL LayOutFor(int dog) {
        m_form.PrepareForRecord(&m_dogs, dog);
        return m_form.Layout(&m_dogs, &m_printer, GetPageSize());
    }

    const int m_breeder = AddContact("Hartley"), m_owner = AddContact("Okonkwo");
    CPrinterDC m_printer{{6600, 6600}};
    CForm m_form;
};
