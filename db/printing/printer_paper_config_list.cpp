/*
 * Keeps the named printer/paper configurations of a database usable: it supplies the two built-in
 * ones, picks one for a form and reports those that fail a check. Configurations live as texts in
 * m_texts, and a temporary CPrinterPaperConfig is used to find out whether a text can be read.
 * AddDefaultItems has to run before FindForForm can count on its fallback being there.
 */
#include "db/printing/printer_paper_config_list.h"

#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"

static constexpr int kBuckets = 103;

CPrinterPaperConfigList::CPrinterPaperConfigList() : CConfigItemKind(kBuckets, CPrinterPaperConfig::kClass) {
    m_kindName = kKindName;
    m_pluralKindName = "Printer/Paper Configurations";
    m_hint = ExpandTerms(
        "A 'printer/paper configuration' describes a collection of printer settings: the name of a printer connected "
        "to your computer, its printer settings (paper size, tray, etc.), print margins, and paper orientation "
        "(portrait or landscape).\r\n\r\nThis list of standard configurations may be ~customised~ by selecting "
        "Printer/Paper Configurations... from the Configure menu.");
}

void CPrinterPaperConfigList::AddDefaultItems(CObject *) {
    for (const CString &name : GetProtectedNames()) {
        // A built-in configuration that can be read stays as the user has changed it; a missing or
        // unreadable one is written anew.
        if (CPrinterPaperConfig().LoadByName(m_texts, name))
            continue;
        CPrinterPaperConfig config;
        config.m_landscape = name == kDefaultLandscape;
        config.m_orientationChangeable = FALSE;
        SetItem(name, config.GetText(), config.m_itemId);
    }
}

CStringArray CPrinterPaperConfigList::GetProtectedNames() const { return {kDefaultPortrait, kDefaultLandscape}; }

CString CPrinterPaperConfigList::FindForForm(const CConfigItemListBase &configs, const CString &name) {
    // The fallback is returned by name without being looked up itself.
    return CPrinterPaperConfig().LoadByName(configs.m_texts, name) ? name : CString(kDefaultLandscape);
}

void CPrinterPaperConfigList::VerifyPrinterPaperConfigs() {
    CStringArray resetNames;
    for (const CString &name : GetNames())
        if (!g_engineHost.checkPrinterConfig(*m_texts.Find(name)))
            resetNames.Add(name);
    if (resetNames.IsEmpty())
        return;
    InfoBox(nullptr, 0,
            "The following printer/paper configuration(s) were found to be invalid:\n- %s.\n\n"
            "If you are seeing this error message after transferring your database to a new computer, or after "
            "reinstalling your system, probably what has happened is that your printer settings within ~AppName~ were "
            "specifically configured for the printer you were previously using.\n\n"
            "The faulty printer configurations have all been reset to use the system default printer.",
            JoinStringArray(resetNames, "\n- ").GetString());
}
