/*
 * Carries the new name of a printer configuration into the forms that refer to it: those in the
 * registers of a document, and those that listeners look after.
 */
#include "formview/paper/renamed_configs.h"

#include "db/registers_document.h"
#include "forms/form/form.h"

#include <algorithm>

static std::vector<const CRenamedConfigListener *> g_listeners;

void FollowRenamedConfig(CString &formText, const CString &before, const CString &name) {
    CForm form;
    // The search spares most texts the parsing. The exact comparison is still needed, as "A4" may
    // also stand in a heading.
    if (formText.Find(before) < 0 || !form.SetText(formText) || form.m_pageDecoration.m_printerPaperName != before)
        return;
    form.m_pageDecoration.m_printerPaperName = name;
    formText = form.GetText();
}

static void FollowIn(CNamedStringMap &formTexts, const CString &before, const CString &name) {
    // The key is known to exist, so the assignment replaces a value and adds nothing to the map
    // during the walk.
    for (const auto &[formName, text] : formTexts)
        FollowRenamedConfig(formTexts[formName], before, name);
}

CRenamedConfigListener::CRenamedConfigListener(CFollow follow) : m_follow(std::move(follow)) {
    g_listeners.push_back(this);
}

CRenamedConfigListener::CRenamedConfigListener(CNamedStringMap &formTexts)
    : CRenamedConfigListener(
          [&formTexts](const CString &before, const CString &name) { FollowIn(formTexts, before, name); }) {}

// The list holds bare pointers, so a listener must leave it before it goes.
CRenamedConfigListener::~CRenamedConfigListener() { std::erase(g_listeners, this); }

void FollowRenamedConfig(CRegistersDocument &document, const CString &before, const CString &name) {
    for (int i = 0; i < document.GetRegisterCount(); ++i)
        for (CFormList *forms : {&document.GetRegister(i).m_forms, &document.GetRegister(i).m_templates})
            FollowIn(forms->m_texts, before, name);
    // A listener must not create or destroy others while it is called, since that would change the
    // list under this loop.
    for (const CRenamedConfigListener *listener : g_listeners)
        listener->m_follow(before, name);
}
