#pragma once

#include "app/main_doc.h"
#include "ui/framework/commands/command_object.h"

// Writing to contacts and visiting their web sites. Each keeps a list of those that were used last:
//
//   a list of 5 texts: "a" | title | forenames | surname | the address as the contact has it

enum class EContactLink { mail, web };

// Opens an address that has been prepared (records/contact_addresses.h), and remembers whose it was.
void OpenContactLink(EContactLink kind, const CRecord &contact, const CString &address);

// Picks a contact or, by the arrow of its button, a recent address.
class CContactLinkCommand : public TCommandObject<CMainDoc> {
public:
    using TCommandObject::TCommandObject;
    BOOL IsEnabled() override;

protected:
    int DoExecute() override;
};
