#pragma once

#include "app/main_doc.h"
#include "core/program/messages.h"
#include "db/engine_host.h"
#include "formview/window/form_view_host.h"
#include "platform/data/base/scopes.h"
#include "ui/controls/looks/text_sample_button.h"

// Answers what the folders below ask of the program, for as long as it runs.
class CProgramHost {
public:
    CProgramHost();

private:
    const CValueScope<CMessageHost> m_messages;
    const CValueScope<CConfigItemHost> m_configItems;
    const CValueScope<CTextSampleHost> m_textSamples;
    const CValueScope<CEngineHost> m_engine;
    const CValueScope<CFormViewHost> m_formView;
    const CValueScope<CMainDocHost> m_mainDoc;
};
