/*
 * Gives the exception classes their runtime records and messages, and holds the functions that
 * throw them. The message of a file or archive exception is picked from a table by its cause, and
 * TextOfCause puts in the file name. CauseOfErrno translates a system error into such a cause,
 * which can then go to ThrowFileException together with the number.
 */
#include "platform/data/base/exceptions.h"

#include <cerrno>

// Each record points to that of its base class. Only addresses are taken, so it doesn't matter
// which record is set up first.
const CRuntimeClass CException::kClass{"CException", &CObject::kClass};
const CRuntimeClass CMemoryException::kClass{"CMemoryException", &CException::kClass};
const CRuntimeClass CNotSupportedException::kClass{"CNotSupportedException", &CException::kClass};
const CRuntimeClass CUserException::kClass{"CUserException", &CException::kClass};
const CRuntimeClass CArchiveException::kClass{"CArchiveException", &CException::kClass};
const CRuntimeClass CFileException::kClass{"CFileException", &CException::kClass};

// %1 is the file's path or "The file".
static const char *const kArchiveTexts[] = {
    "No error occurred.",
    "%1 could not be read or written.",
    "%1 is being read and cannot be written to.",
    "%1 ends too early.",
    "%1 is being written and cannot be read.",
    "%1 has an invalid format.",
    "%1 contains an unknown kind of object.",
    "%1 was written by a newer version of the program.",
};
// GetErrorMessage uses the cause as index without a check of its range, so the rows must stay in
// step with the values of the enum, and a new cause needs its row here.
static const char *const kFileTexts[] = {
    "No error occurred.",
    "%1 could not be used.",
    "%1 was not found.",
    "%1 has an invalid path.",
    "%1 could not be opened because too many files are open.",
    "%1 cannot be used because access was denied.",
    "%1 is not open.",
    "%1 does not reach the place that was asked for.",
    "%1 could not be read or written because of a hardware error.",
    "%1 is in use by another program.",
    "%1 could not be written because the disk is full.",
    "%1 ends too early.",
    "%1 already exists.",
};

static CString TextOfCause(const char *format, const CString &fileName) {
    CString text;
    text.FormatMessage(format, {fileName.IsEmpty() ? std::string_view("The file") : fileName.View()});
    return text;
}

CString CException::GetErrorMessage() const { return "The operation could not be finished."; }
CString CMemoryException::GetErrorMessage() const { return "There is not enough memory."; }
CString CNotSupportedException::GetErrorMessage() const { return "This operation is not supported."; }
CString CArchiveException::GetErrorMessage() const { return TextOfCause(kArchiveTexts[m_cause], m_strFileName); }
CString CFileException::GetErrorMessage() const { return TextOfCause(kFileTexts[m_cause], m_strFileName); }

// Gives the cause of the first row that matches, so numbers that are equal on some platform can
// both be listed; as cases of a switch they would not compile.
CFileException::Cause CFileException::CauseOfErrno(int error) {
    static constexpr struct {
        int error;
        Cause cause;
    } kCauses[] = {
        {0, none},
        {ENOENT, fileNotFound},
        {ENOTDIR, badPath},
        {ENAMETOOLONG, badPath},
        {ELOOP, badPath},
        {EMFILE, tooManyOpenFiles},
        {ENFILE, tooManyOpenFiles},
        {EACCES, accessDenied},
        {EPERM, accessDenied},
        {EROFS, accessDenied},
        {EISDIR, accessDenied},
        {ETXTBSY, sharingViolation},
        {EBUSY, sharingViolation},
        {EWOULDBLOCK, sharingViolation},
        {EBADF, invalidFile},
        {EINVAL, badSeek},
        {ESPIPE, badSeek},
        {EIO, hardIO},
        {ENOSPC, diskFull},
        {EDQUOT, diskFull},
        {EFBIG, diskFull},
        {EEXIST, alreadyExists},
        {ENOTEMPTY, alreadyExists},
    };
    for (const auto &row : kCauses)
        if (row.error == error)
            return row.cause;
    // The number can't be told from this result, so a caller who needs it must keep it.
    return generic;
}

// Throws by value. Handlers should catch by reference, as a copy made as the base class would lose
// the cause and the name.
void ThrowArchiveException(CArchiveException::Cause cause, const CString &fileName) {
    throw CArchiveException(cause, fileName);
}
// Cause and number are both taken as given; neither is derived from the other here.
void ThrowFileException(CFileException::Cause cause, int osError, const CString &fileName) {
    throw CFileException(cause, osError, fileName);
}
// These carry no details, so the class alone tells a handler what happened.
void ThrowMemoryException() { throw CMemoryException(); }
void ThrowNotSupportedException() { throw CNotSupportedException(); }
void ThrowUserException() { throw CUserException(); }
