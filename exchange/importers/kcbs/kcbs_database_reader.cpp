/*
 * Reads the fixed-size records of a KCBS database and sends people and dogs to the import target.
 * OpenSource first loads the extra texts and the people's names, if the options ask for them, then
 * the names of the dogs, and checks the formats on the way. NextPass chooses between people and
 * dogs, and ReadRecord reads on from m_nextRecord until a record converts or none is left. The
 * converters turn numbers into names and texts through m_people, m_names and m_extras; their index
 * is the record number, so no entry may be dropped while loading.
 */
#include "exchange/importers/kcbs/kcbs_database_reader.h"

#include "core/texts/texts.h"

#include <set>

using CPlace = CFixedRecord::CPlace;

struct CImportKcbsDatabaseReader::CPersonLayout {
    CPersonName GetName(const CFixedRecord &record) const {
        // The title comes first here, though the surname lies first in the record.
        return {record.GetFixedTextField(title), record.GetFixedTextField(forenames),
                record.GetFixedTextField(surname)};
    }

    int size;
    CPlace surname, title, forenames, firstAddressLine, phone, notes[2];
};

namespace {

// "nam" exists in two sizes.
constexpr CImportKcbsDatabaseReader::CPersonLayout kPersonLayouts[] = {
    {388, {14, 30}, {44, 20}, {64, 6}, {70, 30}, {220, 24}, {{244, 72}, {316, 72}}},
    {412, {16, 30}, {46, 20}, {66, 30}, {96, 30}, {246, 24}, {{270, 72}, {342, 70}}},
};
constexpr int kAddressLines = 5;
constexpr int kDeletedPerson = 0xFFFF, kUnlinkedPerson = 0xFFFE; // in place of the number

namespace dtl {
constexpr int kSize = 135, kDeleted = -1;
constexpr int kSire = 4, kDam = 8, kFirstExtra = 24, kOwner = 36, kBreeder = 38;
constexpr int kDay = 44, kMonth = 45, kYear = 46, kSex = 48, kFlags = 49;
constexpr CPlace kColour{54, 4}, kTitle{58, 20}, kStudBook{83, 6}, kName{89, 45};
} // namespace dtl

namespace xtr {
constexpr int kSize = 50, kHeaderRecords = 10, kKind = 4, kNext = 6;
constexpr CPlace kText{10, 40};
} // namespace xtr

CString DescribeDamage(const char *kind, const CFixedRecordFile &file) {
    return CString(kind) + " file " + file.GetName() + " is in an unexpected format";
}

} // namespace

// --- Opening

CString CImportKcbsDatabaseReader::OpenSource() {
    const CString &path = m_options.m_path;
    // A file that can't be opened is passed over; only one that opens and doesn't fit stops the
    // import. It is needed just while loading, whereas the files of people and dogs are members
    // because ReadRecord reads them again.
    if (CFixedRecordFile file; m_options.m_importExtras && file.OpenCompanionFile(path, "xtr") && !LoadExtras(file))
        return DescribeDamage("XTR", file);
    // The import fails only if neither layout fits. Without the file m_people stays empty, and the
    // pass for people ends at once.
    if (m_options.m_importPeople && m_peopleFile.OpenCompanionFile(path, "nam") && !LoadPeople(kPersonLayouts[0]) &&
        !LoadPeople(kPersonLayouts[1]))
        return DescribeDamage("NAM", m_peopleFile);
    // Unlike the two files above, this one is required.
    if (!m_animalFile.OpenCompanionFile(path, "dtl"))
        return FileErrorText(kOpenForReading, path);
    if (!LoadNames())
        return DescribeDamage("DTL", m_animalFile);
    LoadColourTable();
    return {};
}

BOOL CImportKcbsDatabaseReader::LoadExtras(CFixedRecordFile &file) {
    constexpr int kMostNumber = 2'000'000, kMostKind = 16, kNoKind = 0xFFFF;
    const int count = file.CountRecords(xtr::kSize);
    if (!file.HasOnlyRecordsOf(xtr::kSize) || count < xtr::kHeaderRecords)
        return FALSE;
    // The header records are not read but keep their places, so that record 10 lands in
    // m_extras[10] and the links between records can serve as indexes.
    m_extras.resize(xtr::kHeaderRecords);
    for (CFixedRecord record; int(m_extras.size()) < count;) {
        if (!file.ReadFixedRecord(int(m_extras.size()), xtr::kSize, record))
            return FALSE;
        const int number = record.GetInt(0), kind = record.GetWord(xtr::kKind);
        // The number serves only to test the format and is not kept. The link to the next record
        // is not tested here, as SendExtras checks it before following it.
        if (number < -1 || number > kMostNumber || (kind > kMostKind && kind != kNoKind))
            return FALSE;
        m_extras.push_back({kind, record.GetInt(xtr::kNext), record.GetFixedTextField(xtr::kText)});
    }
    return TRUE;
}

BOOL CImportKcbsDatabaseReader::LoadPeople(const CPersonLayout &layout) {
    const int count = m_peopleFile.CountRecords(layout.size);
    // Person numbers are 16-bit words, so more than 65535 records can't be right.
    if (!m_peopleFile.HasOnlyRecordsOf(layout.size) || count > 0xFFFF)
        return FALSE;
    // Starts afresh, so that nothing remains from an attempt with the other layout. Record 0 keeps
    // an empty name.
    m_people.assign(count, {});
    CFixedRecord record;
    for (int i = 1; i < count; ++i) {
        if (!m_peopleFile.ReadFixedRecord(i, layout.size, record))
            return FALSE;
        const int number = record.GetWord(0);
        // A record repeats its own index, which helps to tell the layouts apart: with a wrong size
        // other bytes are read as the number, and FALSE lets OpenSource try the next layout. A
        // deleted person still gives a name to the dogs that refer to them; an unlinked one leaves
        // an empty entry.
        if (number == i || number == kDeletedPerson)
            m_people[i] = layout.GetName(record);
        else if (number != kUnlinkedPerson)
            return FALSE;
    }
    // Set only once every record has fitted. ReadRecord uses it only while m_people has entries,
    // so it is not touched when no people were loaded.
    m_personLayout = &layout;
    return TRUE;
}

// A deleted dog still gives its name to the parent of others.
BOOL CImportKcbsDatabaseReader::LoadNames() {
    const int count = m_animalFile.CountRecords(dtl::kSize);
    if (!m_animalFile.HasOnlyRecordsOf(dtl::kSize) || count == 0)
        return FALSE;
    // An empty name for record 0, so that the name of record i is m_names[i].
    m_names.resize(1);
    CFixedRecord record;
    for (int i = 1; i < count; ++i) {
        if (!m_animalFile.ReadFixedRecord(i, dtl::kSize, record) ||
            (record.GetInt(0) != i && record.GetInt(0) != dtl::kDeleted))
            return FALSE;
        m_names.push_back(record.GetFixedTextField(dtl::kName));
    }
    return TRUE;
}

// --- Reading

BOOL CImportKcbsDatabaseReader::NextPass(int pass) {
    // With people, pass 0 reads them and pass 1 the dogs; without, pass 0 already reads the dogs
    // and pass 1 returns FALSE.
    m_readsPeople = m_options.m_importPeople && pass == 0;
    m_nextRecord = 1;
    return pass < (m_options.m_importPeople ? 2 : 1);
}

CImportReader::Result CImportKcbsDatabaseReader::ReadRecord(CImportTarget &target) {
    CFixedRecordFile &file = m_readsPeople ? m_peopleFile : m_animalFile;
    for (CFixedRecord record; m_nextRecord < int(m_readsPeople ? m_people.size() : m_names.size());) {
        if (!file.ReadFixedRecord(m_nextRecord++, m_readsPeople ? m_personLayout->size : dtl::kSize, record)) {
            file.ReportReadError();
            return Result::Cancelled;
        }
        // A record that its converter refuses doesn't end the call: m_nextRecord has already moved
        // on, and the loop tries the next one.
        if (m_readsPeople ? ConvertContact(record, {target, m_contacts}) : ConvertAnimal(record, {target, m_animals}))
            return Result::Record;
    }
    return Result::End;
}

bool CImportKcbsDatabaseReader::ConvertContact(const CFixedRecord &record, const CValueSender &send) const {
    const CPersonLayout &layout = *m_personLayout;
    const CPersonName name = layout.GetName(record);
    if (record.GetWord(0) == kDeletedPerson || name.surname.IsEmpty())
        return false;
    CString address, notes;
    const auto [offset, width] = layout.firstAddressLine;
    // The address lines have equal widths and follow one another: from {70, 30} they begin at 70,
    // 100, 130, 160 and 190, and end at 220, where the phone starts.
    for (int i = 0; i < kAddressLines; ++i)
        AppendWithSeparator(address, record.GetFixedTextField({offset + i * width, width}), "\r\n");
    for (CPlace line : layout.notes)
        AppendWithSeparator(notes, record.GetFixedTextField(line), "\r\n");
    send.PersonName(name);
    send.Text(field::Address, address);
    send.Text(field::Phone, record.GetFixedTextField(layout.phone));
    send.Text(field::Notes, notes);
    return true;
}

bool CImportKcbsDatabaseReader::ConvertAnimal(const CFixedRecord &record, const CValueSender &send) const {
    const CString name = record.GetFixedTextField(dtl::kName);
    if (record.GetInt(0) == dtl::kDeleted || name.IsEmpty())
        return false;
    SendBasics(send, name, record.GetLetter(dtl::kSex),
               MakeCompleteDate(record.GetWord(dtl::kYear), record.GetByte(dtl::kMonth), record.GetByte(dtl::kDay)),
               record.GetFixedTextField(dtl::kColour));
    send.Text(field::Title, record.GetFixedTextField(dtl::kTitle));
    // Works also for a parent that comes later in the file, since LoadNames has read the names
    // beforehand.
    send.Linked(field::Father).GivenText(field::Name, GetNumbered(m_names, record.GetInt(dtl::kSire)));
    send.Linked(field::Mother).GivenText(field::Name, GetNumbered(m_names, record.GetInt(dtl::kDam)));
    send.Text(field::StudBookNo, record.GetFixedTextField(dtl::kStudBook));
    send.Linked(field::Breeder).PersonName(GetNumbered(m_people, record.GetWord(dtl::kBreeder)));
    send.Linked(field::Owner).PersonName(GetNumbered(m_people, record.GetWord(dtl::kOwner)));
    SendFlags(record, send);
    if (m_options.m_importExtras)
        SendExtras(record.GetInt(dtl::kFirstExtra), send);
    return true;
}

void CImportKcbsDatabaseReader::SendFlags(const CFixedRecord &record, const CValueSender &send) const {
    const CLetterTargets &targets = m_options.m_flags;
    CString all;
    // The flags lie one byte apart from 49 on and the colour begins at 54, so there is room for
    // five.
    for (int i = 0; i < int(targets.separate.size()); ++i) {
        all += record.GetLetter(dtl::kFlags + i);
        if (!targets.isMerged)
            send.Text(targets.separate[i], record.GetLetter(dtl::kFlags + i));
    }
    if (targets.isMerged)
        send.Text(targets.merged, all);
}

// The texts of a dog form a chain; a damaged one may be a ring.
void CImportKcbsDatabaseReader::SendExtras(int first, const CValueSender &send) const {
    std::map<int, CString> texts; // by kind, from 1
    std::set<int> seen;
    // The chain ends at a number outside the table or at a record met before: 12, 15, 12 stops at
    // the second 12, with two texts taken. If a kind occurs twice, the later text wins.
    for (int i = first; i > 0 && i < int(m_extras.size()) && seen.insert(i).second; i = m_extras[i].next)
        texts[m_extras[i].kind] = m_extras[i].text;
    // Element i takes kind i + 1, and the map supplies an empty text for a kind that the chain
    // lacks. Kinds beyond the list are not sent.
    for (int i = 0; i < int(m_options.m_extras.size()); ++i)
        send.Text(m_options.m_extras[i], texts[i + 1]);
}
