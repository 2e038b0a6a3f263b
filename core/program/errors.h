#pragma once

#include "platform/data/base/exceptions.h"

// Stored data that is damaged or newer than this program. The id is a text of the string table, 8000 to 8114; the
// sub-code tells the place in the reader, and none is negative.
class CFileFormatException : public CException {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    CFileFormatException(UINT id, int subCode) : m_id(id), m_subCode(subCode) {}

    CString GetErrorMessage() const override { return GetErrorMessage(CString()); }
    CString GetErrorMessage(const CString &fileName) const;

    UINT m_id;
    int m_subCode;
};

[[noreturn]] void ThrowFileFormatError(UINT id, int subCode);
// Throws a CString by value, for the caller to show.
[[noreturn]] void ThrowFormattedText(const char *format, ...) __attribute__((format(printf, 1, 2)));

// "Error loading x. Corrupt file (data buffer) (19)"; an exception without a text of its own gives the default one.
void ReportFileError(const CString &path, const CException &exception, BOOL saving, UINT defaultTextId);
