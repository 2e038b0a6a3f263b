#include "exchange/importers/compuped/import_compuped_dlg.h"

#include "core/texts/numbers.h"
#include "db/registers_document.h"
#include "exchange/importers/compuped/compuped_reader.h"
#include "exchange/importers/target_field_choices.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/windows/window_functions.h"

namespace {

enum : int { kImportContacts = 41464, kCountry, kIncludeCountry, kImportNotes = 41721 };
enum : int { kFirstContactText = 41782, kTag = 41787, kUserLetter, kUserDate, kFirstUserText };
constexpr CTargetFieldChoices::CLetterControls kGenes{41793, 41795, 41796, "Gene fields", "Gene"};

class CImportCompupedOptionsDlg : public CImportOptionsDlg {
public:
    CImportCompupedOptionsDlg(CImportCompupedOptions &options, const CRegistersDocument &document, CWnd *importer)
        : CImportOptionsDlg(850, options, importer), m_options(options), m_document(document) {}

    void DoDataExchange(CDataExchange *exchange) override {
        CImportOptionsDlg::DoDataExchange(exchange);
        DDX_Check(exchange, kImportContacts, m_options.m_importContacts);
        DDX_Check(exchange, kIncludeCountry, m_options.m_includeCountry);
        DDX_Check(exchange, kImportNotes, m_options.m_importNotes);
        DDX_DefaultCountry(exchange, kCountry, m_country, m_options.m_defaultCountry);
        ExchangeContactFields(exchange);
        ExchangeAnimalFields(exchange);
    }

    void UpdateControlStates() override {
        kGenes.Enable(*this);
        for (int i = 0; i < int(m_options.m_contactTexts.size()); ++i)
            EnableDlgItemOf(this, kFirstContactText + i, IsDlgButtonChecked(kImportContacts));
    }

private:
    void ExchangeContactFields(CDataExchange *exchange) {
        CTargetFieldChoices texts(exchange, m_document.GetRegister(kContactRegister), FieldGroup::Text,
                                  {field::Surname, field::Forenames, field::ContactTitle, field::Address,
                                   field::Country, field::Notes, field::Phone, field::Mobile, field::Fax});
        for (int i = 0; i < int(m_options.m_contactTexts.size()); ++i)
            texts.Exchange(kFirstContactText + i, m_options.m_contactTexts[i], "Contact User #" + FormatIntText(i + 1),
                           m_options.m_importContacts);
    }

    void ExchangeAnimalFields(CDataExchange *exchange) {
        const CRegister &animals = m_document.GetRegister(kAnimalRegister);
        CTargetFieldChoices dates(exchange, animals, FieldGroup::Date, {field::DateOfBirth});
        CTargetFieldChoices texts(exchange, animals, FieldGroup::Text,
                                  {field::Name, field::RegistrationNo, field::Breed, field::Title, field::Notes});
        texts.Exchange(kTag, m_options.m_tag, "Tag");
        texts.Exchange(kUserLetter, m_options.m_userLetter, "User letter");
        dates.Exchange(kUserDate, m_options.m_userDate, "User date");
        for (int i = 0; i < int(m_options.m_userTexts.size()); ++i)
            texts.Exchange(kFirstUserText + i, m_options.m_userTexts[i], "User #" + FormatIntText(i + 1));
        texts.Exchange(kGenes, m_options.m_genes);
    }

    CImportCompupedOptions &m_options;
    const CRegistersDocument &m_document;
    CMyComboBox m_country;
};

} // namespace

CImportCompupedDlg::CImportCompupedDlg(CRegistersDocument &document, const CStoredOptions &stored, CWnd *parent)
    : TImporterDlg(document, 848, kAnimalRegister, stored, parent) {
    m_fileKinds = {kCompupedFile};
    m_manner.showsSummary = FALSE;
    m_manner.showsFinalStatistics = TRUE;
}

std::unique_ptr<CImportOptionsDlg> CImportCompupedDlg::CreateOptionsDlg(CImportCompupedOptions &options) {
    return std::make_unique<CImportCompupedOptionsDlg>(options, m_document, this);
}

std::unique_ptr<CImportReader> CImportCompupedDlg::CreateReader() {
    return std::make_unique<CImportCompupedReader>(m_document, m_options);
}
