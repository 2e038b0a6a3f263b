/*
 * Turns exceptions into texts for the user and throws the program's own kinds. ReportFileError
 * picks the text by the exception's class and shows it as a warning together with the path.
 */
#include "core/program/errors.h"

#include "core/program/messages.h"

namespace {

// A format error with this id has an empty text, even when it carries a sub-code.
constexpr UINT kNoText = 8113;

CString DescribeException(const CException &exception, const CString &path, UINT defaultTextId) {
    // Asked first because only this class can put the path into its text.
    if (const auto *format = DynamicDownCast<CFileFormatException>(&exception))
        return format->GetErrorMessage(path);
    if (exception.IsKindOf(CArchiveException::kClass) || exception.IsKindOf(CFileException::kClass))
        return exception.GetErrorMessage();
    CString text;
    text.LoadString(defaultTextId);
    return text;
}

} // namespace

const CRuntimeClass CFileFormatException::kClass{"CFileFormatException", &CException::kClass};

CString CFileFormatException::GetErrorMessage(const CString &fileName) const {
    CString text;
    if (m_id == kNoText)
        return text;
    text.FormatMessage(m_id, {fileName.View()});
    // A negative sub-code is left out; 19 adds " (19)".
    if (m_subCode >= 0)
        text += " (" + CString(std::to_string(m_subCode)) + ")";
    return text;
}

void ThrowFileFormatError(UINT id, int subCode) { throw CFileFormatException(id, subCode); }

void ThrowFormattedText(const char *format, ...) {
    CString text;
    va_list arguments;
    va_start(arguments, format);
    text.FormatV(format, arguments);
    va_end(arguments);
    // A handler for CException does not catch this; it takes one for CString.
    throw text;
}

void ReportFileError(const CString &path, const CException &exception, BOOL saving, UINT defaultTextId) {
    const CString text = DescribeException(exception, path, defaultTextId);
    WarningBox(nullptr, 0, saving ? "Error saving %s. %s" : "Error loading %s. %s", path.GetString(), text.GetString());
}
