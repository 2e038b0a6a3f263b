/*
 * Tests how the forms of a wizard and of a built-in table reach two lists of the contacts
 * register, templates and forms. The fixture fills the shared catalogue first and then resets the
 * register, which takes the entries into its lists; the tests read names and texts back from
 * there. Counters in the wizard and in one table entry show when a text is really made.
 */
#include "db/schema/form_catalogue.h"

#include "core/program/machine.h"
#include "core/texts/texts.h"
#include "platform/data/base/scopes.h"
#include "tests/records/kennel.h"

namespace {

// Its texts tell what they were made from.
struct CPlainWizard : CFormDefinition {
    CPlainWizard() { m_name = "Card", m_categoryName = "~Animal~ Cards"; }
    CString GetDefaultLayoutKey() override { return "Plain"; }
    int GetLayoutItemId(const CString &) override { return 7; }
    CString BuildEntryText(CRegister &, const CFormEntry &entry, BOOL, int &itemId) override {
        ++m_built;
        itemId = 7;
        return entry.options + "/" + entry.printerPaperName;
    }
    int m_built = 0;
};

class FormCatalogue : public CKennelTest {
protected:
    FormCatalogue() {
        // Semicolons part the presets and colons their fields, except inside brackets: the first
        // has the options "(x:y)" and a name that ends in " - Long", without its last blank. The
        // third has no options, so its text begins with the wizard's default key: "Plain/Paper".
        m_catalogue.AddWizard(m_wizard, 4, "Small", "(x:y): - Long ;Short;::Paper:0::;Never:No::4");
        m_catalogue.SetFormDisplayName(m_wizard, "Card - Small - Long", "Mine", TRUE);
        m_catalogue.SetFormDisplayName(m_wizard, "Card - SmallNo", "Hidden");
        m_catalogue.SetBuiltInFormTables({{"Key", "Ready", [this] { return ++m_made, CString("ready"); }, 41},
                                          {"Key", "Dog Cards - Mine", [] { return CString("loses"); }, 41}});
        // The base class made its document before the catalogue was filled, so the lists need
        // another reset.
        m_contacts.OnReset();
    }
    // The catalogue outlives the test, but one of its table entries calls back into this object.
    ~FormCatalogue() override { m_catalogue = {}; }

    CFormCatalogue &m_catalogue = ContactForms();
    CPlainWizard &m_wizard =
        dynamic_cast<CPlainWizard &>(m_catalogue.AddFormCategory(std::make_unique<CPlainWizard>()));
    CFormList &m_forms = m_contacts.m_forms, &m_templates = m_contacts.m_templates;
    int m_made = 0;
};

TEST_F(FormCatalogue, PresetsBecomeTemplatesWhoseTextsAreMadeWhenAskedFor) {
    EXPECT_EQ(JoinStringArray(m_templates.GetNames(), ";"),
              "Card - Small;Card - Small - Long;Card - SmallShort;Dog Cards - Mine;Ready");
    EXPECT_EQ(m_wizard.m_built, 1); // the form below
    EXPECT_EQ(m_wizard.m_defaultStyle, 4);
    EXPECT_EQ(m_contacts.GetTemplateText("Card - Small"), "Plain/Paper");
    EXPECT_EQ(m_contacts.GetTemplateText("Card - SmallShort"), "Short/");
    EXPECT_EQ(m_contacts.GetTemplateText("ready"), "");
    EXPECT_EQ(m_templates.GetProtectedNames().GetSize(), m_catalogue.GetFormEntryCount());

    m_templates.SetItem("Card - Small", "changed", 1);
    m_contacts.OnReset();
    EXPECT_EQ(m_contacts.GetTemplateText("Card - Small"), "changed");
}

TEST_F(FormCatalogue, OnlyAnEmptyListGetsTheForms) {
    EXPECT_EQ(JoinStringArray(m_forms.GetNames(), ";"), "Dog Cards - Mine;Ready");
    EXPECT_EQ(m_catalogue.GetDefaultForm(), "Dog Cards - Mine");
    EXPECT_EQ(m_forms.GetFormText("Dog Cards - Mine"), "(x:y)/");
    EXPECT_EQ(m_made, 0);
    m_templates.SetItem("Ready", "a changed template", 1);
    // Two reads make the text once, and from the table, not from the changed template of the same
    // name.
    EXPECT_EQ(m_forms.GetFullText("Ready") + m_forms.GetFullText("Ready"), "readyready");
    EXPECT_EQ(m_made, 1);

    m_forms.RemoveItem("Ready");
    // The list still holds the other form, so it is not filled again.
    m_contacts.OnReset();
    EXPECT_FALSE(m_forms.HasItem("Ready"));
}

TEST_F(FormCatalogue, SomeFormsNeedANewerSystem) {
    const CValueScope older(OsClass, 4);
    EXPECT_TRUE(m_catalogue.IsFormAvailable(0x100));
    EXPECT_FALSE(m_catalogue.IsFormAvailable(0x200));
    EXPECT_FALSE(m_catalogue.IsFormAvailable(0x20000));
}

} // namespace
