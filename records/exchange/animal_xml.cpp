/*
 * Exchanges a dog with XML in both directions. Fields that match one number go through the table
 * of DefaultFieldLists; the other methods handle what does not fit there: breeder and owner as
 * groups of names, several titles, and notes under two numbers. On reading, CXmlRecord holds what
 * was found so far, and a name or title already there wins over one worked out later, so separate
 * name parts are tried before whole names.
 */
#include "core/texts/texts.h"
#include "db/record/xml_exchange.h"
#include "db/register.h"
#include "records/animal_record.h"

namespace {

enum : int { kTitleFid = 520, kCommentFid = 803, kNotesFid = 804, kWinFid = 807 };

// A breeder or an owner is a group of four numbers.
struct CPersonGroup {
    // The link is the dog's field that refers to the contact, and also the key under which the
    // values read for that contact are kept. The others are numbers in the XML: for a breeder, 630
    // is the whole name and 633 the surname.
    int link, fullName, title, forenames, surname;
};
constexpr CPersonGroup kPersonGroups[] = {{field::Breeder, 630, 631, 632, 633}, {field::Owner, 634, 635, 636, 637}};

BOOL WritePerson(CXmlWriter &writer, const CPersonGroup &fids, const CRecord &contact) {
    const CString title = contact.GetText(field::ContactTitle), forenames = contact.GetText(field::Forenames),
                  surname = contact.GetText(field::Surname);
    // A contact without a surname is left out, which counts as success, so the export goes on.
    if (surname.IsEmpty())
        return TRUE;
    return writer.WriteStart("<g>") && writer.WriteValue(fids.fullName, JoinWithSpaces(title, forenames, surname)) &&
           (title.IsEmpty() || writer.WriteValue(fids.title, title)) &&
           (forenames.IsEmpty() || writer.WriteValue(fids.forenames, forenames)) &&
           writer.WriteValue(fids.surname, surname) && writer.WriteEnd("</g>");
}

// The first name for a link counts.
void AddPerson(CXmlRecord &record, int link, const CString &title, const CString &forenames, const CString &surname) {
    // The surname marks the link as filled, so title and forenames are not taken from a second
    // person.
    if (surname.IsEmpty() || record.HasValue(field::Surname, link))
        return;
    record.AddText(field::Surname, surname, link);
    if (!title.IsEmpty())
        record.AddText(field::ContactTitle, title, link);
    if (!forenames.IsEmpty())
        record.AddText(field::Forenames, forenames, link);
}

void ReadPerson(CXmlRecord &record, const CPersonGroup &fids) {
    // Parts belong together by their group: a breeder's surname, 633, takes the title 631 and the
    // forenames 632 of its own group.
    for (const CXmlElement &element : record.GetElements())
        if (element.fid == fids.surname)
            AddPerson(record, fids.link, record.GetTrimmedText(fids.title, element.group),
                      record.GetTrimmedText(fids.forenames, element.group), element.GetTrimmedText());

    for (const CXmlElement &element : record.GetElements()) {
        // Whole names count just when no surname was found. One that cannot be split is handed to
        // LeaveOut and the loop goes on, so a later one can still fill the link.
        if (element.fid != fids.fullName || record.HasValue(field::Surname, fids.link))
            continue;
        CString surname, title, forenames;
        if (SplitPersonName(element.GetTrimmedText(), surname, title, forenames)) {
            AddPerson(record, fids.link, title, forenames, surname);
            record.OnWholeName(fids.link);
        } else {
            record.LeaveOut(fids.link, element.GetTrimmedText());
        }
    }
}

} // namespace

std::vector<CExchangeField> CAnimalRecord::DefaultFieldLists(BOOL withUserFields) const {
    // The general fields come first, then those of the dog. Father and mother carry a second
    // field, since they are exchanged by name.
    std::vector<CExchangeField> fields = CRecord::DefaultFieldLists(withUserFields);
    fields.insert(fields.end(), {{500, field::Name},
                                 {kTitleFid, field::Title},
                                 {708, field::Breed},
                                 {706, field::Variety},
                                 {502, field::Sex},
                                 {505, field::Status},
                                 {-101, field::MissingAncestor},
                                 {802, field::Picture},
                                 {506, field::Father, field::Name},
                                 {507, field::Mother, field::Name},
                                 {509, field::DateOfBirth},
                                 {544, field::Tattoo},
                                 {530, field::RegistrationNo},
                                 {540, field::StudBookNo},
                                 {567, field::HipScore},
                                 {566, field::OfaNumber},
                                 {565, field::CerfNumber},
                                 {568, field::ElbowScore},
                                 {-102, field::DnaProfile}});
    return fields;
}

BOOL CAnimalRecord::WriteXmlFieldDecls(CXmlWriter &writer) const {
    return writer.WriteLine("<field name='Win' fid='%d' type='string'/>", kWinFid) &&
           writer.WriteLine("<field name='Notes' fid='%d' type='string'/>", kNotesFid);
}

BOOL CAnimalRecord::WriteXmlFieldValues(CXmlWriter &writer) const {
    for (const CPersonGroup &fids : kPersonGroups) {
        const int contact = GetReference(fids.link);
        // The contact's number belongs to the register that the link leads to, so the record is
        // fetched from there.
        if (contact != kNoRecord &&
            !WritePerson(writer, fids, GetRegister().LinkedRegister(fids.link)->GetRecord(contact)))
            return FALSE;
    }
    const CString notes = GetText(field::Notes);
    return notes.IsEmpty() || writer.WriteValue(kNotesFid, notes);
}

void CAnimalRecord::ReadXmlFieldValues(CXmlRecord &record) const {
    CString titles, notes;
    for (const CXmlElement &element : record.GetElements()) {
        if (element.fid == kTitleFid && element.isShort)
            AppendWithComma(titles, element.GetTrimmedText());
        // Both numbers are joined in the order of the elements: 803 with "Shy" and 804 with
        // "Black" give "Shy", a line break and "Black".
        if (element.fid == kCommentFid || element.fid == kNotesFid)
            notes += notes.IsEmpty() ? element.text : "\r\n" + element.text;
    }
    // Several short titles become one text, but a title that the record already has stays.
    if (!titles.IsEmpty() && !record.HasValue(field::Title))
        record.AddText(field::Title, titles);
    for (const CPersonGroup &fids : kPersonGroups)
        ReadPerson(record, fids);
    if (!notes.IsEmpty())
        record.AddText(field::Notes, notes);
}
