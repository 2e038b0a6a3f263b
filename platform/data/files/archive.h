#pragma once

#include "platform/data/base/collections.h"
#include "platform/data/files/check_value.h"
#include "platform/data/files/file.h"

#include <array>
#include <memory>
#include <unordered_map>

class CDocument;

// The stream of every stored object: integers little-endian, texts and counts with length prefixes, objects behind
// tags.
//
//   text    BYTE length | FF WORD length | FF FFFF DWORD length, then the bytes; FF FFFE announces 16-bit characters
//   count   WORD | FFFF DWORD
//   object  0000 null | 0001..7FFE seen before | 8001..FFFE new, of a class seen before
//           FFFF WORD schema, WORD length, name: new, of a new class | 7FFF DWORD: an index beyond these, bit 31 =
//           class
//   section any bytes, then the WORD check value over them
//
// Sections nest. A check value takes integers with the high byte first, although the stream has the low byte first.
class CArchive {
public:
    enum Mode { store = 0, load = 1, bNoFlushOnDelete = 2 };
    static constexpr int kMaxSections = 20;
    static constexpr int kMaxObjectNesting = 100;

    CArchive(CFile *file, UINT mode, int bufferSize = 4096, void *buffer = nullptr);
    virtual ~CArchive();
    CArchive(const CArchive &) = delete;
    CArchive &operator=(const CArchive &) = delete;

    bool IsLoading() const { return m_nMode & load; }
    bool IsStoring() const { return !IsLoading(); }
    CFile *GetFile() const { return m_pFile; }
    const CString &GetFileName() const { return m_strFileName; }
    // The bytes that a loading archive can still deliver: what a length from the file is checked against.
    std::int64_t GetBytesLeft() const;

    UINT Read(void *buffer, UINT count); // less only at the end of the file
    void Write(const void *buffer, UINT count);
    void ReadExactly(void *buffer, UINT count); // end-of-file exception when there is less
    void Flush();
    void Close();
    void Abort();

    CArchive &operator<<(BYTE value) { return Put<1>(value); }
    CArchive &operator<<(char value) { return Put<1>(BYTE(value)); }
    CArchive &operator<<(WORD value) { return Put<2>(value); }
    CArchive &operator<<(short value) { return Put<2>(WORD(value)); }
    CArchive &operator<<(DWORD value) { return Put<4>(value); }
    CArchive &operator<<(LONG value) { return Put<4>(DWORD(value)); }
    CArchive &operator>>(BYTE &value) { return value = BYTE(Get<1>()), *this; }
    CArchive &operator>>(char &value) { return value = char(Get<1>()), *this; }
    CArchive &operator>>(WORD &value) { return value = WORD(Get<2>()), *this; }
    CArchive &operator>>(short &value) { return value = short(Get<2>()), *this; }
    CArchive &operator>>(DWORD &value) { return value = Get<4>(), *this; }
    CArchive &operator>>(LONG &value) { return value = LONG(Get<4>()), *this; }
    CArchive &operator<<(bool) = delete; // a width must be chosen
    CArchive &operator<<(const CString &text);
    CArchive &operator>>(CString &text);
    CArchive &operator<<(const CObject *object) { return WriteObject(object), *this; }

    void WriteCount(DWORD count);
    DWORD ReadCount();
    // A count whose items take at least that many bytes each; more than are left raise the end-of-file exception.
    int ReadCountOf(int leastItemSize);

    void WriteObject(const CObject *object);
    // An object whose reading fails is deleted.
    CObject *ReadObject(const CRuntimeClass &requested);
    // For whoever will delete the object: a damaged file must not hand out one that has an owner already.
    CObject *ReadOwnedObject(const CRuntimeClass &requested);
    template <class T> T *ReadObjectOf() { return static_cast<T *>(ReadObject(T::kClass)); }
    template <class T> std::unique_ptr<T> ReadOwnedObjectOf() {
        return std::unique_ptr<T>(static_cast<T *>(ReadOwnedObject(T::kClass)));
    }
    void WriteClass(const CRuntimeClass &type);
    const CRuntimeClass *ReadClass(const CRuntimeClass *requested = nullptr, UINT *schema = nullptr);
    // The stored schema of the object being read, once; -1 when there is none.
    UINT GetObjectSchema();
    void MapObject(const CObject *object);

    void BeginCrcSection();
    // Writes the check value, or reads it and tells whether it fits; what a mismatch means is the reader's business.
    BOOL EndCrcSection();
    // For those who move bytes by themselves, while a section is open.
    void UpdateCrcByte(BYTE value) { m_wCrc.FeedByte(value); }
    void UpdateCrcWord(WORD value) { m_wCrc.FeedWord(value); }
    void UpdateCrcDword(DWORD value) { m_wCrc.FeedDword(value); }

    // About 500 reports for one object and all in it. When storing, CountArchiveSize tells the total beforehand, and
    // whoever writes adds to it with AddProgress; a loading archive reports by itself.
    void BeginProgress(CObject &object);
    void AddProgress(int amount);
    void StepProgress(int amount);

    virtual void SetStatus(UINT /*textId*/) {}
    virtual void SetStatus(const CString & /*text*/) {}
    virtual void OnBeginProgress(int /*done*/, int /*total*/) {}
    virtual void OnProgress(int /*done*/, int /*total*/) {}
    virtual void OnEndProgress() {}

    CDocument *m_pDocument = nullptr;
    DWORD m_nFormatFlag = 0; // set by the reader of a file's header for the objects after it
    UINT m_nObjectSchema = UINT(-1);

private:
    template <int Size> CArchive &Put(DWORD value) {
        if (m_lpBufMax - m_lpBufCur < Size)
            Flush();
        BYTE *const bytes = m_lpBufCur;
        for (int i = 0; i < Size; ++i)
            bytes[i] = BYTE(value >> 8 * i);
        m_lpBufCur = bytes + Size;
        FeedCrc<Size>(value);
        return *this;
    }
    template <int Size> DWORD Get() {
        if (m_lpBufMax - m_lpBufCur < Size)
            FillBuffer(Size);
        const BYTE *const bytes = m_lpBufCur;
        DWORD value = 0;
        for (int i = 0; i < Size; ++i)
            value |= DWORD(bytes[i]) << 8 * i;
        m_lpBufCur += Size;
        FeedCrc<Size>(value);
        return value;
    }
    template <int Size> void FeedCrc(DWORD value) {
        if (m_nCrcDepth == 0)
            return;
        if constexpr (Size == 1)
            m_wCrc.FeedByte(BYTE(value));
        else if constexpr (Size == 2)
            m_wCrc.FeedWord(WORD(value));
        else
            m_wCrc.FeedDword(value);
    }
    void FillBuffer(int needed);
    bool ReadMore();
    void LendRoom();
    void CheckBytesLeft(std::int64_t needed) const;
    [[noreturn]] void Throw(CArchiveException::Cause cause) const;

    struct LoadedEntry {
        CObject *object = nullptr; // one of the two
        const CRuntimeClass *type = nullptr;
    };
    void WriteTag(DWORD index, DWORD classBit);
    DWORD ReadTag();
    const LoadedEntry &GetLoaded(DWORD tag) const;
    const CRuntimeClass *ReadClassOfTag(DWORD tag, UINT &schema);
    const CRuntimeClass *ReadNewClass(UINT &schema);
    CObject *ReadNewObject(DWORD tag, const CRuntimeClass &requested);
    DWORD NextIndex() const;

    UINT m_nMode;
    CFile *m_pFile;
    CString m_strFileName;

    bool m_bDirectBuffer = false; // the file's own memory
    std::vector<BYTE> m_ownBuffer;
    int m_nBufSize;
    BYTE *m_lpBufCur = nullptr, *m_lpBufMax = nullptr, *m_lpBufStart = nullptr;

    int m_nCrcDepth = 0;
    CCheckValue m_wCrc; // of the innermost section
    std::array<CCheckValue, kMaxSections> m_wCrcStack;

    int m_nObjectNesting = 0;
    std::vector<LoadedEntry> m_loaded;                         // by tag
    std::unordered_map<const void *, DWORD> m_stored;          // objects and classes, with their tags
    std::unordered_map<const CRuntimeClass *, UINT> m_schemas; // stored schemas that differ from the class's

    bool m_bProgress = false;
    int m_nProgressTotal = 0; // -1 while a counting pass runs
    int m_nProgressDone = 0, m_nProgressStep = 0;
    int m_nProgressLast = 0, m_nProgressNext = 0; // no report while done stays between these
};

void SerializeTexts(CArchive &archive, CStringArray &texts); // a count, then the texts

// Moves each value in turn, in the direction of the archive.
template <class... Values> void SerializeValues(CArchive &archive, Values &...values) {
    if (archive.IsStoring())
        (archive << ... << values);
    else
        (archive >> ... >> values);
}
