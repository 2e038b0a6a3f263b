/*
 * Appends packed records to a temporary file and makes objects of them again. Write returns the
 * place at which an entry begins, and Read finds the entry by that place; m_end is where the next
 * one goes. The file is made by the first Write, and after Close the places given out are void.
 */
#include "db/storage/paging_file.h"

#include "core/program/messages.h"
#include "db/record/packed_record.h"
#include "db/register.h"
#include "persist/flex_buffer.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

enum HeadField { kRecordNo, kLinkCount, kLinkSize, kFieldSize, kHeadFields };
using Head = std::array<DWORD, kHeadFields>;

} // namespace

std::int64_t CPagingFile::Write(const CRecord &record) {
    if (!m_stream)
        m_stream.reset(OpenFileStream(m_file.emplace().GetName(), "w+b"));
    if (!m_stream)
        return -1;
    const std::span<const DWORD> links = record.m_backRefs.GetWords();
    CFlexBuffer entry;
    // Room for the head is left free, as the size of the fields is known only once they are
    // packed.
    entry.SetSize(sizeof(Head));
    entry.Append(links.data(), DWORD(links.size_bytes()));
    PackRecord(record, entry);
    const DWORD fieldSize = DWORD(entry.GetSize() - sizeof(Head) - links.size_bytes());
    const Head head{DWORD(record.GetRecordNo()), DWORD(record.m_backRefs.GetCount()), DWORD(links.size_bytes()),
                    fieldSize};
    std::copy_n(reinterpret_cast<const BYTE *>(head.data()), sizeof head, entry.GetData());
    FILE *const stream = m_stream.get();
    // m_end moves only after a full write and flush, so a failed entry is overwritten by the next
    // one. The seek is also what C demands between reading and writing on one stream.
    if (fseeko(stream, m_end, SEEK_SET) != 0 || fwrite(entry.GetData(), entry.GetSize(), 1, stream) != 1 ||
        fflush(stream) != 0)
        return -1;
    return std::exchange(m_end, m_end + entry.GetSize());
}

std::unique_ptr<CRecord> CPagingFile::Read(CRegister &reg, std::int64_t place, int firstError) {
    FILE *const stream = m_stream.get();
    Head head;
    // The sum is taken in 64 bits, so that two large sizes cannot wrap and pass. They are checked
    // before memory is taken for them.
    if (fseeko(stream, place, SEEK_SET) != 0 || fread(head.data(), sizeof head, 1, stream) != 1 ||
        std::int64_t(head[kLinkSize]) + head[kFieldSize] > m_end - place)
        FatalBox(nullptr, 0, "paging error[%d]", firstError);
    // The links in their packed form, which has their number in front.
    std::vector<BYTE> links(sizeof(DWORD) + head[kLinkSize]), fields(head[kFieldSize]);
    std::copy_n(reinterpret_cast<const BYTE *>(&head[kLinkCount]), sizeof(DWORD), links.begin());
    if (fread(links.data() + sizeof(DWORD), 1, head[kLinkSize], stream) != head[kLinkSize])
        FatalBox(nullptr, 0, "paging error[%d]", firstError + 1);
    if (fread(fields.data(), 1, fields.size(), stream) != fields.size())
        FatalBox(nullptr, 0, "paging error[%d]", firstError + 2);
    std::unique_ptr<CRecord> record = reg.Schema().m_makeRecord(reg);
    record->m_recordNo = int(head[kRecordNo]);
    if (!record->m_backRefs.Unpack(links) || !UnpackRecord(*record, fields))
        FatalBox(nullptr, 0, "Data corruption error (unpacking paged entry)[%da]", firstError + 2);
    return record;
}

void CPagingFile::Close() {
    m_stream.reset();
    m_file.reset(); // which may be large
    m_end = 0;
}
