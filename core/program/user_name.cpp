/*
 * Looks up the account of the real user id and takes its GECOS text up to the first comma, or else
 * the login name; without an account the result is empty.
 */
#include "core/program/user_name.h"

#include "platform/data/base/code_page.h"

#include <pwd.h>
#include <unistd.h>

CString GetUserFullName() {
    const passwd *account = getpwuid(getuid());
    if (!account)
        return {};
    const CString name = CString(account->pw_gecos).SpanExcluding(","); // room and telephones follow
    return TextFromUtf8(name.IsEmpty() ? account->pw_name : name.GetString());
}
