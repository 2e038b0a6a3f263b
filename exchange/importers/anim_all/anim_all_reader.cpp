#include "exchange/importers/anim_all/anim_all_reader.h"

#include "db/schema/field_catalogue.h"
#include "exchange/import/text_source.h"
#include "persist/text_form.h"
#include "platform/data/base/code_page.h"

#include <algorithm>

namespace {

enum : int { kNextField = 4, kEndOfBlock = 5, kNextRecord = 6 };
constexpr int kBlockSizes[] = {10 << 10, 20 << 10, 40 << 10};

// "05/11/2001", with any separators.
CSourceDate ParseAnimAllDate(const CString &text) {
    return text.GetLength() == 10 ? MakeCompleteDate(text.Mid(6), text.Mid(3, 2), text.Left(2)) : CSourceDate{{}, text};
}

} // namespace

CTextForm CImportAnimAllOptions::GetTextForm() {
    return {{{"a", 2}}, {GetCommonItem(), CTextItem::Number(m_caseConversion)}};
}

CString CImportAnimAllReader::OpenSource() {
    m_file.reset(OpenFileStream(m_options.m_path, "rb"));
    if (!m_file)
        return FileErrorText(kOpenForReading, m_options.m_path);
    FindBlockSize();
    return {};
}

// The first record stands right behind the header.
void CImportAnimAllReader::FindBlockSize() {
    for (int size : kBlockSizes) {
        m_blockSize = size;
        GoToBlock(1);
        const int byte = getc(m_file.get());
        if (byte == kNextRecord || (byte == 0 && size == kBlockSizes[0]))
            return GoToBlock(1);
    }
    fseeko(m_file.get(), 0, SEEK_END);
}

void CImportAnimAllReader::GoToBlock(int number) {
    m_blockNumber = number;
    fseeko(m_file.get(), std::int64_t(m_blockSize) * number, SEEK_SET);
}

bool CImportAnimAllReader::ReadRawRecord() {
    FILE *file = m_file.get();
    if (const int first = getc(file); first != kNextRecord && first != 0)
        return false;
    m_texts.RemoveAll();
    m_texts.SetSize(m_fieldCount);
    int byte = 0;
    for (int index = 0; (byte = getc(file)) != kNextRecord && byte != kEndOfBlock;) {
        if (byte == EOF)
            return false;
        if (byte == kNextField && index < m_fieldCount)
            ++index;
        else if (byte >= ' ' && byte <= '~' && index < m_fieldCount)
            m_texts[index] += char(byte);
    }
    if (byte == kNextRecord)
        ungetc(byte, file);
    else // of the block in which the record ends
        GoToBlock(std::max(m_blockNumber, int((ftello(file) - 1) / m_blockSize)) + 1);

    const int mode = std::clamp<int>(m_options.m_caseConversion, kCaseUnchanged, kCaseToggle);
    for (int index = 0; index < m_fieldCount; ++index)
        if (ConvertsCase(index))
            m_texts[index] = ConvertTextCase(m_texts[index], mode);
    return true;
}

CImportReader::Result CImportAnimAllReader::ReadRecord(CImportTarget &target) {
    while (ReadRawRecord())
        if (Send({target, m_register}))
            return Result::Record;
    return ReportReadError(m_file.get(), m_options.m_path) ? Result::Cancelled : Result::End;
}

CString CImportAnimAllReader::GetTrimmed(int index) const {
    CString text = m_texts[index];
    text.Trim();
    return text;
}

// --- People

bool CImportAnimAllHumansReader::Send(const CValueSender &send) const {
    const CPersonName name = CPersonName::Split(GetTrimmed(kFullName));
    if (name.IsEmpty())
        return false;
    CString address;
    for (int line = kFirstAddressLine; line < kPhone; ++line)
        AppendWithSeparator(address, GetTrimmed(line), "\r\n");
    send.PersonName(name);
    send.Text(field::Address, address);
    send.Text(field::Phone, m_texts[kPhone]);
    send.Text(field::Prefixes, CapitaliseName(m_texts[kPrefix]));
    return true;
}

// --- Dogs

bool CImportAnimAllAnimalsReader::ConvertsCase(int index) const {
    return index == kName || index == kVariety || index == kFather || index == kMother || index == kTitle ||
           index == kBreed;
}

static void SendSexAndStatus(const CValueSender &send, const CString &letters) {
    const char sex = letters.GetLength() < 2 ? '\0' : UpperChar(letters[0]);
    if (sex != 'M' && sex != 'F' && sex != 'B')
        return send.LeaveOut(field::Sex, letters);
    send.Flag(field::Sex, sex == 'M');
    send.Flag(field::Status, UpperChar(letters[1]) != 'N');
}

bool CImportAnimAllAnimalsReader::Send(const CValueSender &send) const {
    if (GetTrimmed(kName).IsEmpty())
        return false;
    send.Text(field::Name, GetTrimmed(kName));
    SendSexAndStatus(send, m_texts[kSexAndStatus]);
    send.Text(field::RegistrationNo, ConvertTextCase(GetTrimmed(kRegistration), kCaseUpper));
    send.Text(field::Breed, m_texts[kBreed]);
    send.Text(field::Variety, m_texts[kVariety]);
    send.Date(field::DateOfBirth, ParseAnimAllDate(GetTrimmed(kBorn)));
    send.Linked(field::Breeder).PersonName(CPersonName::Split(GetTrimmed(kBreeder)));
    send.Linked(field::Owner).PersonName(CPersonName::Split(GetTrimmed(kOwner)));
    send.Linked(field::Father).GivenText(field::Name, GetTrimmed(kFather));
    send.Linked(field::Mother).GivenText(field::Name, GetTrimmed(kMother));
    send.Text(field::Title, GetTrimmed(kTitle));
    send.Text(field::UserText1, GetTrimmed(kUserText));
    send.Text(field::StudBookNo, GetTrimmed(kStudBook));
    send.GivenText(field::HipScore, GetTrimmed(kHipScore));
    return true;
}
