#pragma once

#include "platform/data/base/exceptions.h"

#include <vector>

// A file on the disk. Failures throw CFileException, except those of Open, which fills the one it is given.
class CFile : public CObject {
public:
    enum OpenFlags : UINT {
        modeRead = 0x0000,
        modeWrite = 0x0001,
        modeReadWrite = 0x0002,
        shareExclusive = 0x0010, // advisory locks, seen by whoever asks for one: alone with the file, or, when reading,
        shareDenyWrite = 0x0020, // with other readers
        modeCreate = 0x1000,
        modeNoTruncate = 0x2000,
        modeExclusive = 0x4000, // with modeCreate: fails when the file exists
    };
    enum SeekPosition { begin, current, end };

    CFile() = default;
    CFile(const CString &path, UINT flags); // throws when it cannot be opened
    ~CFile() override;                      // closes without throwing
    CFile(const CFile &) = delete;
    CFile &operator=(const CFile &) = delete;

    virtual BOOL Open(const CString &path, UINT flags, CFileException *error = nullptr);
    virtual UINT Read(void *buffer, UINT count); // less only at the end of the file
    virtual void Write(const void *buffer, UINT count);
    virtual std::int64_t Seek(std::int64_t offset, SeekPosition from);
    virtual std::int64_t GetPosition() const;
    virtual std::int64_t GetLength() const;
    virtual void Flush();
    virtual void Close();
    virtual void Abort(); // closes, whatever happens
    void SyncToDisk();    // returns when the disk has it

    void SeekToBegin() { Seek(0, begin); }
    virtual bool IsOpen() const { return m_descriptor >= 0; }
    const CString &GetFilePath() const { return m_strFileName; }
    bool HasItsName() const; // the path still leads to what was opened

    // A memory file lends its own buffer to an archive: reading, up to that many bytes from the position on (which
    // moves behind them); writing, room for that many, taken over by CommitLent. A disk file lends nothing.
    struct Lent {
        BYTE *start = nullptr, *end = nullptr;
    };
    virtual bool LendsBuffer() const { return false; }
    virtual Lent Lend(bool /*forWriting*/, UINT /*count*/) { return {}; }
    virtual void CommitLent(UINT /*count*/) {}

    static void Remove(const CString &path);
    // Fails when the target exists.
    static void Rename(const CString &from, const CString &to);
    // Takes the target's place in one step, with its access rights.
    static void Replace(const CString &from, const CString &to);
    // A second name for a file. FALSE where the file system has no such thing, or the name is taken.
    static BOOL Link(const CString &path, const CString &secondName);
    // Throws when the file may not be written to, or its folder lets only its owner replace it.
    static void CheckReplaceable(const CString &path);
    static void SyncFolder(const CString &folder); // returns when the disk has its names, if it can tell

protected:
    CString m_strFileName;
    int m_descriptor = -1;
};

// A file in the making, which nobody can read who can't read the model. It is alone with its name: one that a running
// program holds is refused, one that a dead program left is taken over. Unless it was renamed, it goes with the object.
class CNewFile : public CFile {
public:
    CNewFile(const CString &path, const CString &model);
    ~CNewFile() override;
};

// A file in memory, which grows as it is written.
class CMemFile : public CFile {
public:
    CMemFile() = default;
    CMemFile(const void *bytes, UINT count); // holds a copy

    UINT Read(void *buffer, UINT count) override;
    void Write(const void *buffer, UINT count) override;
    std::int64_t Seek(std::int64_t offset, SeekPosition from) override;
    std::int64_t GetPosition() const override { return m_position; }
    std::int64_t GetLength() const override { return std::int64_t(m_bytes.size()); }
    void Flush() override {}
    void Close() override {}
    void Abort() override {}
    bool IsOpen() const override { return true; }
    bool LendsBuffer() const override { return true; }
    Lent Lend(bool forWriting, UINT count) override;
    void CommitLent(UINT count) override;

    std::vector<BYTE> Detach();

private:
    std::vector<BYTE> m_bytes;
    std::vector<BYTE> m_lent; // room for writing, no part of the file before CommitLent
    std::int64_t m_position = 0;
};
