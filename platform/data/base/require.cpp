/*
 * Ends an operation whose Require failed: with a crash log it records place and condition and
 * throws, without one it prints them and aborts the process.
 */
#include "platform/data/base/require.h"

#include "platform/data/base/exceptions.h"
#include "platform/data/system/crash_report.h"

#include <cstdio>
#include <cstdlib>

namespace {

// Known only here, so handlers catch it as CException, whose kClass it also reports.
class CBrokenRequirement : public CException {
public:
    CString GetErrorMessage() const override {
        return "The program has made a mistake, and stopped what it was doing. Your records are as they were before.";
    }
};

} // namespace

void FailRequirement(const char *condition, std::source_location place) {
    CString text;
    text.Format("%s:%u: Require(%s)", place.file_name(), place.line(), condition);
    if (!HasCrashLog()) {
        std::fprintf(stderr, "%s\n", text.GetString());
        std::abort();
    }
    AddToCrashLog(text);
    throw CBrokenRequirement();
}
