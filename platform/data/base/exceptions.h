/*
 * Gives one class for each kind of failure in the data layer, each derived from CException, with
 * its own kClass and usually its own sentence for the user. File and archive exceptions also carry
 * a cause and a file name, so that a handler can tell a missing file from a full disk. The Throw
 * functions at the end are declared noreturn, so a caller needs no return value after them.
 */
#pragma once

#include "platform/data/base/string.h"
#include "platform/data/objects/object.h"

// Thrown by value, caught by reference.
class CException : public CObject {
public:
    static const CRuntimeClass kClass;
    // Gives the class of the object itself even through a CException reference, since each class
    // below overrides it with its own kClass.
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    // One sentence for the user, by cause.
    virtual CString GetErrorMessage() const;
};

class CMemoryException : public CException {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    CString GetErrorMessage() const override;
};

class CNotSupportedException : public CException {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    CString GetErrorMessage() const override;
};

// Ends an operation that the user already knows to have failed.
class CUserException : public CException {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
};

// CArchive throws it with endOfFile when the data stops short of what was asked, and with generic
// when check sections nest too deep or end without a beginning.
class CArchiveException : public CException {
public:
    enum Cause { none, generic, readOnly, endOfFile, writeOnly, badIndex, badClass, badSchema };

    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    explicit CArchiveException(Cause cause, CString fileName = {})
        : m_cause(cause), m_strFileName(std::move(fileName)) {}
    CString GetErrorMessage() const override;

    Cause m_cause;
    CString m_strFileName;
};

class CFileException : public CException {
public:
    enum Cause {
        none,
        generic,
        fileNotFound,
        badPath,
        tooManyOpenFiles,
        accessDenied,
        invalidFile,
        badSeek,
        hardIO,
        sharingViolation,
        diskFull,
        endOfFile,
        alreadyExists
    };

    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    // With a default for each argument this is the default constructor too, and then the cause is
    // none. Being explicit, it keeps a bare Cause from turning into an exception unnoticed.
    explicit CFileException(Cause cause = none, int osError = 0, CString fileName = {})
        : m_cause(cause), m_lOsError(osError), m_strFileName(std::move(fileName)) {}
    static Cause CauseOfErrno(int error);
    CString GetErrorMessage() const override;

    Cause m_cause;
    int m_lOsError;
    CString m_strFileName;
};

[[noreturn]] void ThrowArchiveException(CArchiveException::Cause cause, const CString &fileName = {});
[[noreturn]] void ThrowFileException(CFileException::Cause cause, int osError = 0, const CString &fileName = {});
[[noreturn]] void ThrowMemoryException();
[[noreturn]] void ThrowNotSupportedException();
[[noreturn]] void ThrowUserException();
