#pragma once

#include "core/containers/string_maps.h"

#include <functional>

class CRegistersDocument;

// Forms name their printer/paper configuration, so they follow when it is renamed: those of the database, and those
// that a window works on meanwhile, which has one of these as long as it does.
class CRenamedConfigListener {
public:
    using CFollow = std::function<void(const CString &before, const CString &name)>;
    explicit CRenamedConfigListener(CFollow follow);
    explicit CRenamedConfigListener(CNamedStringMap &formTexts);
    ~CRenamedConfigListener();
    CRenamedConfigListener(const CRenamedConfigListener &) = delete;
    CRenamedConfigListener &operator=(const CRenamedConfigListener &) = delete;

private:
    friend void FollowRenamedConfig(CRegistersDocument &document, const CString &before, const CString &name);
    CFollow m_follow;
};

void FollowRenamedConfig(CRegistersDocument &document, const CString &before, const CString &name);
void FollowRenamedConfig(CString &formText, const CString &before, const CString &name);
