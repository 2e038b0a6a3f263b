/*
 * Moves bytes, counts and texts between a CFile and the objects that are stored or loaded. From
 * m_lpBufCur to m_lpBufMax lie the unread bytes when loading and the free room when storing. The
 * buffer belongs to the caller, to the archive, or to the file, which lends it; m_bDirectBuffer
 * marks that last kind. Within a section, Read and Write also feed a check value, which
 * EndCrcSection stores or compares. Close or Abort lets go of the file, after which the archive
 * can't move bytes any more.
 */
#include "platform/data/files/archive.h"

#include "platform/data/base/code_page.h"

#include <QString>

#include <climits>
#include <cstring>
#include <utility>

static constexpr int kLeastBufferSize = 128;

CArchive::CArchive(CFile *file, UINT mode, int bufferSize, void *buffer)
    : m_nMode(mode), m_pFile(file), m_strFileName(file->GetFilePath()),
      m_nBufSize(std::max(bufferSize, kLeastBufferSize)) {
    m_loaded.emplace_back(); // tag 0 is null
    // A buffer below the least size is passed over, because m_nBufSize has been raised to 128 and
    // would reach beyond it.
    if (buffer && bufferSize >= kLeastBufferSize) {
        m_lpBufStart = static_cast<BYTE *>(buffer);
    } else if (file->LendsBuffer()) {
        m_bDirectBuffer = true;
        // Storing needs room at once; loading borrows its bytes when ReadMore first asks for them.
        if (IsStoring())
            LendRoom();
        return;
    } else {
        m_ownBuffer.resize(m_nBufSize);
        m_lpBufStart = m_ownBuffer.data();
    }
    m_lpBufCur = m_lpBufStart;
    // Loading starts without unread bytes, so the first read fetches some; storing starts with the
    // whole buffer free.
    m_lpBufMax = IsStoring() ? m_lpBufStart + m_nBufSize : m_lpBufStart;
}

CArchive::~CArchive() {
    if (m_pFile && !(m_nMode & bNoFlushOnDelete)) {
        try {
            Close(); // whoever wants to know of a failure has called it before
        } catch (const CException &) {
        }
    }
    // Any derived part is gone by now, so the call names this class's own version.
    if (m_bProgress)
        CArchive::OnEndProgress();
}

void CArchive::Throw(CArchiveException::Cause cause) const { ThrowArchiveException(cause, m_strFileName); }

void CArchive::Close() {
    // If this throws, m_pFile stays set and the destructor tries again, unless Abort comes first
    // or the mode forbids it.
    Flush();
    m_pFile = nullptr;
}

// Bytes still in the buffer are dropped, and the destructor then leaves the file alone.
void CArchive::Abort() { m_pFile = nullptr; }

// Bytes.

void CArchive::LendRoom() {
    const CFile::Lent room = m_pFile->Lend(true, m_nBufSize);
    m_lpBufStart = m_lpBufCur = room.start;
    m_lpBufMax = room.end;
}

void CArchive::Flush() {
    if (IsLoading()) {
        const int unread = int(m_lpBufMax - m_lpBufCur);
        if (unread == 0)
            return;
        // The file is ahead of the reader by what was buffered: with 100 bytes fetched and 30
        // taken, it goes back 70. Progress goes back too, as these bytes count again when they are
        // fetched anew.
        m_pFile->Seek(-unread, CFile::current);
        m_lpBufCur = m_lpBufMax;
        if (m_bProgress)
            StepProgress(-unread);
        return;
    }
    const UINT count = UINT(m_lpBufCur - m_lpBufStart);
    // Lent room is handed back with the number of bytes used, and new room is taken at once so
    // that writing can go on.
    if (m_bDirectBuffer) {
        m_pFile->CommitLent(count);
        LendRoom();
    } else if (count > 0) {
        m_pFile->Write(m_lpBufStart, count);
        m_lpBufCur = m_lpBufStart;
    }
}

// Brings in what the file has next, behind the unread bytes; false at its end.
bool CArchive::ReadMore() {
    const int unread = int(m_lpBufMax - m_lpBufCur);
    int more;
    if (m_bDirectBuffer) {
        // Going back over the unread bytes makes the next loan begin with them, so they are taken
        // off when the new ones are counted.
        m_pFile->Seek(-unread, CFile::current);
        const CFile::Lent lent = m_pFile->Lend(false, m_nBufSize);
        more = int(lent.end - lent.start) - unread;
        m_lpBufCur = m_lpBufStart = lent.start;
        m_lpBufMax = lent.end;
    } else {
        // Both places lie in the same buffer and may overlap, hence memmove.
        std::memmove(m_lpBufStart, m_lpBufCur, unread);
        more = int(m_pFile->Read(m_lpBufStart + unread, m_nBufSize - unread));
        m_lpBufCur = m_lpBufStart;
        m_lpBufMax = m_lpBufStart + unread + more;
    }
    if (m_bProgress)
        StepProgress(more);
    return more > 0;
}

// Needs at most m_nBufSize bytes: once the archive's own buffer is full of unread bytes, ReadMore
// has no room left and reports the end.
void CArchive::FillBuffer(int needed) {
    while (m_lpBufMax - m_lpBufCur < needed)
        if (!ReadMore())
            Throw(CArchiveException::endOfFile);
}

// Gives less than count only when the file has no more; ReadExactly turns that into an exception.
UINT CArchive::Read(void *buffer, UINT count) {
    BYTE *const start = static_cast<BYTE *>(buffer), *const end = start + count;
    BYTE *next = start;
    while (true) {
        const std::size_t ready = std::min(end - next, m_lpBufMax - m_lpBufCur);
        if (ready > 0)
            std::memcpy(next, m_lpBufCur, ready);
        next += ready;
        m_lpBufCur += ready;
        if (next == end)
            break;
        // The buffer is used up here, so whole blocks can go straight to the target in the right
        // order. With a buffer of 4096 and 10000 bytes wanted, 8192 go directly and the last 1808
        // through the buffer, which then holds more for the next read.
        const UINT whole = UINT(end - next) / m_nBufSize * m_nBufSize;
        if (whole == 0 || m_bDirectBuffer) {
            if (!ReadMore())
                break;
            continue;
        }
        const UINT got = m_pFile->Read(next, whole); // past the buffer
        next += got;
        if (m_bProgress)
            StepProgress(int(got));
        if (got < whole)
            break;
    }
    // Fed at the end, so only bytes that really arrived count.
    if (m_nCrcDepth > 0)
        m_wCrc.FeedBytes(start, next - start);
    return UINT(next - start);
}

void CArchive::ReadExactly(void *buffer, UINT count) {
    if (Read(buffer, count) < count)
        Throw(CArchiveException::endOfFile);
}

void CArchive::Write(const void *buffer, UINT count) {
    const BYTE *next = static_cast<const BYTE *>(buffer), *const end = next + count;
    if (m_nCrcDepth > 0)
        m_wCrc.FeedBytes(next, count);
    while (next != end) {
        if (m_lpBufCur == m_lpBufMax)
            Flush();
        const UINT whole = UINT(end - next) / m_nBufSize * m_nBufSize;
        // Blocks may pass the buffer only while it is empty; otherwise they would reach the file
        // ahead of bytes written earlier.
        if (whole > 0 && m_lpBufCur == m_lpBufStart && !m_bDirectBuffer) {
            m_pFile->Write(next, whole);
            next += whole;
            continue;
        }
        const std::size_t room = std::min(end - next, m_lpBufMax - m_lpBufCur);
        std::memcpy(m_lpBufCur, next, room);
        m_lpBufCur += room;
        next += room;
    }
}

std::int64_t CArchive::GetBytesLeft() const {
    return m_lpBufMax - m_lpBufCur + std::max<std::int64_t>(m_pFile->GetLength() - m_pFile->GetPosition(), 0);
}

void CArchive::CheckBytesLeft(std::int64_t needed) const {
    // Bytes already in the buffer settle the matter without asking the file. Callers check before
    // they set memory aside, so a damaged length fails here and not in a huge allocation.
    if (needed > m_lpBufMax - m_lpBufCur && (needed > INT_MAX || needed > GetBytesLeft()))
        Throw(CArchiveException::endOfFile);
}

// Texts and counts.

static constexpr BYTE kLongText = 0xFF;
static constexpr WORD kWideText = 0xFFFE;
static constexpr WORD kLongCount = 0xFFFF;

// The length takes 1, 3 or 7 bytes: up to 254 a single byte, up to 65533 the mark 0xFF and a WORD,
// beyond that 0xFF, 0xFFFF and a DWORD. 65534 takes the longest form, since 0xFFFE in the WORD
// marks a wide text.
CArchive &CArchive::operator<<(const CString &text) {
    const DWORD length = text.GetLength();
    if (length < kLongText)
        *this << BYTE(length);
    else if (length < kWideText)
        *this << kLongText << WORD(length);
    else
        *this << kLongText << kLongCount << length;
    Write(text.GetString(), length);
    return *this;
}

CArchive &CArchive::operator>>(CString &text) {
    DWORD length = 0;
    bool isWide = false;
    // A wide mark is followed by the length from its beginning: 0xFF, 0xFFFE and 5 mean five units
    // of two bytes.
    for (bool again = true; again;) {
        length = Get<1>();
        if (length == kLongText)
            length = Get<2>();
        again = length == kWideText;
        isWide |= again;
    }
    if (length == kLongCount)
        length = Get<4>();
    CheckBytesLeft(std::int64_t(length) * (isWide ? 2 : 1));
    if (isWide) {
        std::u16string wide(length, u' ');
        ReadExactly(wide.data(), 2 * length); // raw bytes, for the check value
        TextFromUnicode(QString::fromStdU16String(wide), text);
        return *this;
    }
    char *const characters = text.GetBufferSetLength(int(length));
    ReadExactly(characters, length);
    // The length is given outright, so zero bytes within the text don't cut it short.
    text.ReleaseBuffer(int(length));
    return *this;
}

void CArchive::WriteCount(DWORD count) {
    // 65534 still fits in two bytes; 65535 is the mark itself, so it takes six.
    if (count < kLongCount)
        *this << WORD(count);
    else
        *this << kLongCount << count;
}

DWORD CArchive::ReadCount() {
    const DWORD count = Get<2>();
    return count == kLongCount ? Get<4>() : count;
}

int CArchive::ReadCountOf(int leastItemSize) {
    const DWORD count = ReadCount();
    // Refuses a count that the remaining bytes can't hold: with 100 left and at least 4 for an
    // item, 30 would need 120.
    CheckBytesLeft(std::int64_t(count) * leastItemSize);
    return int(count);
}

// Even an empty text takes one byte for its length, hence the least size of 1 when loading.
void SerializeTexts(CArchive &archive, CStringArray &texts) {
    if (archive.IsStoring())
        archive.WriteCount(texts.GetSize());
    else
        texts.SetSize(archive.ReadCountOf(1));
    for (CString &text : texts)
        SerializeValues(archive, text);
}

// Sections and progress.

void CArchive::BeginCrcSection() {
    if (m_nCrcDepth == kMaxSections)
        Throw(CArchiveException::generic);
    // The outer value waits on the stack, so bytes of an inner section don't enter it.
    m_wCrcStack[m_nCrcDepth++] = std::exchange(m_wCrc, {});
}

BOOL CArchive::EndCrcSection() {
    if (m_nCrcDepth == 0)
        Throw(CArchiveException::generic);
    // The outer value is back before the check word moves, so the word is no part of the section
    // it closes. When loading, a mismatch shows only in the return value, which the caller must
    // look at.
    const WORD value = std::exchange(m_wCrc, m_wCrcStack[--m_nCrcDepth]);
    if (IsLoading())
        return Get<2>() == value;
    *this << value;
    return TRUE;
}

void CArchive::BeginProgress(CObject &object) {
    if (IsLoading()) {
        m_nProgressTotal = int(std::min<std::int64_t>(m_pFile->GetLength(), INT_MAX));
    } else {
        m_nProgressDone = 0;
        // A total of -1 makes AddProgress merely add up, so CountArchiveSize finds the total
        // before anything is reported.
        m_nProgressTotal = -1;
        object.CountArchiveSize(*this);
        m_nProgressTotal = std::exchange(m_nProgressDone, 0);
    }
    m_nProgressStep = std::max(m_nProgressTotal / 500, 1);
    m_nProgressLast = 0;
    m_nProgressNext = m_nProgressStep;
    OnBeginProgress(m_nProgressDone, m_nProgressTotal);
    // Set last, so the destructor ends the progress only if it has really begun.
    m_bProgress = true;
}

void CArchive::AddProgress(int amount) {
    // Loading counts the bytes as they come from the file, so amounts given by objects would count
    // twice.
    if (IsLoading())
        return;
    if (m_nProgressTotal < 0)
        m_nProgressDone += amount;
    else
        StepProgress(amount);
}

void CArchive::StepProgress(int amount) {
    m_nProgressDone += amount;
    // With a total of 10000 the step is 20: after a report at 40, up to 60 nothing is said, and 61
    // reports again. Falling below the last report, as after a Flush while loading, reports too.
    if (m_nProgressDone >= m_nProgressLast && m_nProgressDone <= m_nProgressNext)
        return;
    m_nProgressLast = m_nProgressDone;
    m_nProgressNext = std::min(m_nProgressDone + m_nProgressStep, m_nProgressTotal);
    OnProgress(m_nProgressDone, m_nProgressTotal);
}
