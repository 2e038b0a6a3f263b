#include "exchange/importers/compuped/compuped_reader.h"

#include "core/texts/postal_address.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"

#include <set>

namespace {

using CPlace = CFixedRecord::CPlace;

// The two bytes of a record that are 0 until it is deleted.
struct CDeletionMarks {
    bool AreSet(const CFixedRecord &record) const { return record.GetByte(first) || record.GetByte(second); }

    int first, second;
};

namespace crc {
constexpr int kSize = 256, kHeaderRecords = 4;
constexpr CPlace kFirstTitle{452, 11}; // in the header, for "A" to "Z" and "a" to "z"
constexpr CPlace kName{0, 41}, kRegistration{41, 19}, kVariety{60, 19}, kUserTexts[] = {{79, 11}, {90, 19}, {109, 19}};
constexpr int kTitle = 128, kSex = 129, kTag = 130, kUserLetter = 131, kGenes = 132, kBorn = 136, kUserDate = 144;
constexpr int kFather = 148, kMother = 156, kBreeder = 178, kOwner = 186, kFirstNote = 198, kLastNote = 202;
constexpr CDeletionMarks kDeleted{233, 243};

int GetIndex(int number) { return number - 1 + kHeaderRecords; }
} // namespace crc

namespace cow {
constexpr int kSize = 512;
constexpr CPlace kName{0, 43}, kLine1{43, 43}, kLine2{86, 43}, kTown{129, 19}, kCounty{148, 13}, kCountry{161, 19};
constexpr CPlace kPostcode{180, 13}, kPhone{198, 15}, kMobile{213, 15}, kFax{228, 15};
constexpr CPlace kUserTexts[] = {{243, 19}, {262, 13}, {275, 15}, {426, 18}, {444, 15}};
constexpr CPlace kNotes[] = {{290, 68}, {358, 68}};
constexpr CDeletionMarks kDeleted{496, 497};
} // namespace cow

namespace cnt {
constexpr int kSize = 100, kNext = 84, kAnimal = 92;
constexpr CPlace kText{0, 79};
constexpr CDeletionMarks kDeleted{96, 97};
} // namespace cnt

// Day, month and year; the first two may be unknown.
CSourceDate DecodeCompupedDate(const CFixedRecord &record, int offset) {
    const int day = record.GetByte(offset), month = record.GetByte(offset + 1), year = record.GetWord(offset + 2);
    CSourceDate result = MakeCompleteDate(year, month, day);
    result.date.Set(year, month <= 12 ? month : 0, day <= 31 ? day : 0, TRUE);
    return result;
}

} // namespace

// --- Opening

CString CImportCompupedReader::OpenSource() {
    if (m_options.m_importNotes)
        LoadNotes();
    if (m_options.m_importContacts && m_ownerFile.OpenCompanionFile(m_options.m_path, "cow") && !LoadOwners())
        return m_ownerFile.GetReadErrorText();
    if (!m_animalFile.OpenCompanionFile(m_options.m_path, "crc"))
        return FileErrorText(kOpenForReading, m_options.m_path);
    return LoadNames() ? CString() : m_animalFile.GetReadErrorText();
}

void CImportCompupedReader::LoadNotes() {
    CFixedRecordFile file;
    file.OpenCompanionFile(m_options.m_path, "cnt");
    for (CFixedRecord record; file.ReadFixedRecord(int(m_notes.size()), cnt::kSize, record);)
        m_notes.push_back({cnt::kDeleted.AreSet(record) ? 0 : record.GetInt(cnt::kAnimal), record.GetInt(cnt::kNext),
                           record.GetFixedTextField(cnt::kText)});
}

BOOL CImportCompupedReader::LoadOwners() {
    m_owners.resize(1);
    CFixedRecord record;
    for (int number = 1; number < m_ownerFile.CountRecords(cow::kSize); ++number) {
        if (!m_ownerFile.ReadFixedRecord(number, cow::kSize, record))
            return FALSE;
        m_owners.push_back(
            CPersonName::Split(cow::kDeleted.AreSet(record) ? CString() : record.GetFixedTextField(cow::kName)));
    }
    return TRUE;
}

BOOL CImportCompupedReader::LoadNames() {
    m_names.resize(1);
    CFixedRecord record;
    for (int number = 1; crc::GetIndex(number) < m_animalFile.CountRecords(crc::kSize); ++number) {
        if (!m_animalFile.ReadFixedRecord(crc::GetIndex(number), crc::kSize, record))
            return FALSE;
        m_names.push_back(crc::kDeleted.AreSet(record) ? CString() : record.GetFixedTextField(crc::kName));
    }
    return m_names.size() == 1 || m_animalFile.ReadAt(0, crc::kHeaderRecords * crc::kSize, m_header);
}

// --- Reading

BOOL CImportCompupedReader::NextPass(int pass) {
    m_readsOwners = m_options.m_importContacts && pass == 0;
    m_nextRecord = 1;
    return pass < (m_options.m_importContacts ? 2 : 1);
}

CImportReader::Result CImportCompupedReader::ReadRecord(CImportTarget &target) {
    const int count = int(m_readsOwners ? m_owners.size() : m_names.size());
    while (m_nextRecord < count && (m_readsOwners ? m_owners[m_nextRecord].IsEmpty() : m_names[m_nextRecord].IsEmpty()))
        ++m_nextRecord;
    if (m_nextRecord >= count)
        return Result::End;

    const int number = m_nextRecord++;
    CFixedRecord record;
    if (m_readsOwners && m_ownerFile.ReadFixedRecord(number, cow::kSize, record)) {
        SendContact(number, record, {target, m_document.GetRegister(kContactRegister)});
    } else if (!m_readsOwners && m_animalFile.ReadFixedRecord(crc::GetIndex(number), crc::kSize, record)) {
        SendAnimal(number, record, {target, m_document.GetRegister(kAnimalRegister)});
    } else {
        (m_readsOwners ? m_ownerFile : m_animalFile).ReportReadError();
        return Result::Cancelled;
    }
    return Result::Record;
}

void CImportCompupedReader::SendContact(int number, const CFixedRecord &record, const CValueSender &send) const {
    const auto get = [&](CPlace place) { return record.GetFixedTextField(place); };
    const auto [address, country] = FormatPostalAddress({get(cow::kLine1),
                                                         get(cow::kLine2),
                                                         {},
                                                         get(cow::kTown),
                                                         get(cow::kCounty),
                                                         get(cow::kPostcode),
                                                         NormaliseCountry(get(cow::kCountry))},
                                                        m_options.m_includeCountry, m_options.m_defaultCountry);
    send.PersonName(m_owners[number]);
    send.Text(field::Address, address);
    send.Text(field::Country, country);
    send.Text(field::Phone, get(cow::kPhone));
    send.Text(field::Mobile, get(cow::kMobile));
    send.Text(field::Fax, get(cow::kFax));
    for (std::size_t i = 0; i < m_options.m_contactTexts.size(); ++i)
        send.Text(m_options.m_contactTexts[i], get(cow::kUserTexts[i]));
    CString notes;
    for (CPlace line : cow::kNotes)
        AppendWithSeparator(notes, get(line), "\r\n");
    send.Text(field::Notes, notes);
}

void CImportCompupedReader::SendAnimal(int number, const CFixedRecord &record, const CValueSender &send) const {
    send.Text(field::Name, m_names[number]);
    send.Text(field::RegistrationNo, record.GetFixedTextField(crc::kRegistration));
    send.Text(field::Variety, record.GetFixedTextField(crc::kVariety));
    if (const char sex = record.GetChar(crc::kSex); sex == 'F' || sex == 'M' || sex == 'N' || sex == 'S') {
        send.Flag(field::Sex, sex == 'M' || sex == 'N');    // "N" is neutered
        send.Flag(field::Status, sex == 'F' || sex == 'M'); // "S" is spayed
    } else {
        send.LeaveOut(field::Sex, record.GetLetter(crc::kSex));
    }
    send.Date(field::DateOfBirth, DecodeCompupedDate(record, crc::kBorn));
    send.Date(m_options.m_userDate, DecodeCompupedDate(record, crc::kUserDate));
    const CString title = GetTitle(record.GetChar(crc::kTitle));
    send.Text(field::Title, title);
    if (title.IsEmpty())
        send.LeaveOut(field::Title, record.GetLetter(crc::kTitle));
    send.Linked(field::Breeder).PersonName(GetNumbered(m_owners, record.GetInt(crc::kBreeder)));
    send.Linked(field::Owner).PersonName(GetNumbered(m_owners, record.GetInt(crc::kOwner)));
    send.Linked(field::Father).GivenText(field::Name, GetNumbered(m_names, record.GetInt(crc::kFather)));
    send.Linked(field::Mother).GivenText(field::Name, GetNumbered(m_names, record.GetInt(crc::kMother)));
    send.GivenText(field::Notes, GetNotes(number, record.GetInt(crc::kFirstNote), record.GetInt(crc::kLastNote)));
    SendUserFields(record, send);
}

void CImportCompupedReader::SendUserFields(const CFixedRecord &record, const CValueSender &send) const {
    for (std::size_t i = 0; i < m_options.m_userTexts.size(); ++i)
        send.Text(m_options.m_userTexts[i], record.GetFixedTextField(crc::kUserTexts[i]));
    send.GivenText(m_options.m_tag, record.GetLetter(crc::kTag));
    send.GivenText(m_options.m_userLetter, record.GetLetter(crc::kUserLetter));

    const CLetterTargets &genes = m_options.m_genes;
    CString all;
    for (int i = 0; i < int(genes.separate.size()); ++i) {
        all += record.GetLetter(crc::kGenes + i);
        if (!genes.isMerged)
            send.GivenText(genes.separate[i], record.GetLetter(crc::kGenes + i));
    }
    if (genes.isMerged)
        send.Text(genes.merged, all);
}

CString CImportCompupedReader::GetTitle(char letter) const {
    const int place = letter >= 'A' && letter <= 'Z'   ? letter - 'A'
                      : letter >= 'a' && letter <= 'z' ? letter - 'a' + 26
                                                       : -1;
    const auto [offset, width] = crc::kFirstTitle;
    return place < 0 ? CString() : m_header.GetFixedTextField({offset + place * width, width});
}

// The lines of a dog form a chain; a damaged one may be a ring.
CString CImportCompupedReader::GetNotes(int animal, int first, int last) const {
    CString notes;
    std::set<int> seen;
    for (int i = first; GetNumbered(m_notes, i).animal == animal && seen.insert(i).second; i = m_notes[i].next) {
        notes += notes.IsEmpty() ? m_notes[i].text : "\r\n" + m_notes[i].text;
        if (i == last)
            break;
    }
    return notes;
}
