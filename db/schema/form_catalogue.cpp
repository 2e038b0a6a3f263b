/*
 * Gathers the ready-made forms of a kind of record from two sources. AddWizard splits preset
 * strings into entries with layout, style and names, while SetBuiltInFormTables takes over a
 * finished table whose texts are made on demand. ListBuiltInForms merges both into the list for a
 * new database, wizard entries first, and matches them by display name. Terms in presets are
 * expanded on entry, so later lookups compare expanded text.
 */
#include "db/schema/form_catalogue.h"

#include "core/program/machine.h"
#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/lists/form_list.h"

#include <algorithm>
#include <typeinfo>

namespace {

// The order of the parts in a preset. ComposeFormEntryText joins in the same order, so both must
// change together.
enum PresetPart { kOptions, kLabel, kPrinterPaper, kAvailability, kExtra, kDisplayName, kPresetParts };

CStringArray SplitOutsideBrackets(const CString &text, const char *separator, int flags) {
    CStringArray items;
    // Separators within round brackets do not split, so a layout key may carry its own colons or
    // semicolons there. Empty items are kept because a part is known by its place alone.
    SplitText(text, items, separator, kKeepEmptyItems | flags, -1, '(', ')');
    // Guarantees at least one item: empty presets still give AddWizard one entry, and AddFormEntry
    // can count on parts[0].
    if (items.IsEmpty())
        items.Add({});
    return items;
}

} // namespace

CString ComposeFormEntryText(const CString &options, const CString &label, const CString &printerPaperName,
                             UINT availability, const CString &extra, const CString &displayName) {
    // Nothing is escaped. A part that holds a colon outside round brackets would shift all parts
    // after it when the text is split again.
    return JoinStringArray({options, label, printerPaperName, FormatUIntText(availability), extra, displayName}, ":");
}

CString JoinWithSemicolons(const CStringArray &items) { return JoinStringArray(items, ";"); }

// Wizards.

CFormDefinition &CFormCatalogue::AddFormCategory(std::unique_ptr<CFormDefinition> wizard) {
    // The reference stays good when more wizards are added, since the vector moves just the
    // pointers.
    return *m_definitions.emplace_back(std::move(wizard));
}

// Null presets register the style without any entry, whereas an empty string makes one entry with
// the default layout.
void CFormCatalogue::AddWizard(CFormDefinition &wizard, int style, const CString &name, const char *presets) {
    const CString expandedName = ExpandTerms(name);
    m_styles.push_back({&wizard, style, expandedName});
    // A negative number means that no style is set yet, so the first style registered stays the
    // default.
    if (wizard.m_defaultStyle < 0)
        wizard.m_defaultStyle = style;
    if (presets)
        for (const CString &preset : SplitOutsideBrackets(presets, ";", kTrimItems))
            AddFormEntry(wizard, style, expandedName, preset);
}

void CFormCatalogue::AddFormEntry(CFormDefinition &wizard, int style, const CString &name, const CString &preset) {
    CStringArray parts = SplitOutsideBrackets(preset, ":", 0);
    // A preset without colons serves as layout and label alike. An empty one for style "Breed" of
    // "Pedigree" therefore gets the key "Pedigree - Breed" and, below, the default layout.
    if (parts.GetSize() == 1)
        parts.Add(preset);
    // Fills up missing parts at the end with empty texts and cuts off surplus ones, so that each
    // index of PresetPart is valid.
    parts.SetSize(kPresetParts);
    for (int i = 0; i < kPresetParts; ++i) {
        if (i != kLabel)
            parts[i].Trim();
        parts[i] = ExpandTerms(parts[i]);
    }
    UINT availability = 0;
    ParseUIntText(parts[kAvailability], availability);
    m_entries.push_back({.key = wizard.m_name + " - " + name + parts[kLabel],
                         .wizardName = wizard.m_name,
                         .options = parts[kOptions].IsEmpty() ? wizard.GetDefaultLayoutKey() : parts[kOptions],
                         .style = style,
                         .printerPaperName = parts[kPrinterPaper],
                         .availability = availability,
                         .extra = parts[kExtra],
                         .displayName = parts[kDisplayName]});
}

// Names an entry that AddWizard has already made; an unknown key is ignored. With category "Lists"
// and suffix "Short" the name becomes "Lists - Short", without a category just "Short".
void CFormCatalogue::SetFormDisplayName(const CFormDefinition &wizard, const CString &key, const CString &suffix,
                                        BOOL makeDefault) {
    const auto entry = std::ranges::find(m_entries, ExpandTerms(key), &CFormEntry::key);
    if (entry == m_entries.end())
        return;
    const CString &category = wizard.m_categoryName;
    entry->displayName = ExpandTerms(category.IsEmpty() ? suffix : category + " - " + suffix);
    if (makeDefault)
        m_defaultForm = entry->displayName;
}

CFormDefinition *CFormCatalogue::FindFormDefinition(const CString &name) const {
    const auto found = std::ranges::find(m_definitions, name, &CFormDefinition::m_name);
    return found != m_definitions.end() ? found->get() : nullptr;
}

// Compares the dynamic types, so styles of all definitions of exactly this class are listed, but
// not those of derived classes. Both outputs are emptied first and run in parallel.
void CFormCatalogue::ListWizardsOfClass(const CFormDefinition &wizard, std::vector<int> &styles,
                                        CStringArray &names) const {
    styles.clear();
    names.RemoveAll();
    for (const CStyle &style : m_styles)
        if (typeid(*style.wizard) == typeid(wizard)) {
            styles.push_back(style.number);
            names.Add(style.name);
        }
}

// The pointer leads into the vector of entries, so a later AddWizard may invalidate it.
const CFormEntry *CFormCatalogue::FindFormEntry(const CString &key) const {
    const auto found = std::ranges::find(m_entries, key, &CFormEntry::key);
    return found != m_entries.end() ? &*found : nullptr;
}

// Built-in forms.

void CFormCatalogue::SetBuiltInFormTables(std::vector<CBuiltInForm> forms) {
    m_builtInForms = std::move(forms);
    // One text for each form at the same index; replacing the table also discards the texts made
    // from the former one.
    m_builtInTexts.assign(m_builtInForms.size(), {});
}

int CFormCatalogue::FindBuiltInForm(const CString &displayName) const {
    const auto found = std::ranges::find(m_builtInForms, displayName, &CBuiltInForm::displayName);
    return found != m_builtInForms.end() ? int(found - m_builtInForms.begin()) : -1;
}

CString CFormCatalogue::GetBuiltInFormText(const CString &displayName) const {
    const int index = FindBuiltInForm(displayName);
    if (index < 0)
        return {};
    // An empty slot counts as not made yet. The cache is mutable so that this const method can
    // fill it.
    if (m_builtInTexts[index].IsEmpty())
        m_builtInTexts[index] = m_builtInForms[index].makeText();
    return m_builtInTexts[index];
}

// Both.

BOOL CFormCatalogue::IsFormAvailable(UINT availability) {
    // Either of these bits rules a form out whatever the system.
    constexpr UINT kNever = 0x4 | 0x20000;
    constexpr struct {
        UINT flag;
        int leastOsClass;
    } kNeeds[] = {{0x100, 2}, {0x200, 5}, {0x400, 7}};

    // Every flag that is set must be met. For 0x300 and an OsClass of 3, the 0x100 need (2) is met
    // but the 0x200 need (5) is not, so the form is unavailable.
    const auto isUnmet = [&](const auto &need) { return availability & need.flag && OsClass < need.leastOsClass; };
    return !(availability & kNever) && std::ranges::none_of(kNeeds, isUnmet);
}

void CFormCatalogue::ListBuiltInForms(CFormList &forms, const CFormList &templates) const {
    // Looks into the list being filled, so the first form with a display name wins and a wizard's
    // entry hides a built-in form of the same name.
    const auto isWanted = [&forms](const auto &form) {
        return !form.displayName.IsEmpty() && IsFormAvailable(form.availability) && !forms.HasItem(form.displayName);
    };
    forms.RemoveAll();
    for (int i = 0; i < GetFormEntryCount(); ++i)
        if (isWanted(m_entries[i])) {
            int itemId;
            CString text;
            // The index counts all entries, including those skipped here, so the templates must
            // stand in the same order as m_entries.
            templates.BuildTemplateTextByIndex(0, i, itemId, text);
            forms.SetItem(m_entries[i].displayName, text, itemId);
        }
    for (const CBuiltInForm &form : m_builtInForms)
        if (isWanted(form))
            forms.SetItem(form.displayName, {}, form.itemId);
}

// The alias is stored as given and expanded anew at each call. The index is not checked.
CDisplayAlias CFormCatalogue::GetDisplayAlias(int index) const {
    const CDisplayAlias &alias = m_aliases[index];
    return {ExpandTerms(alias.name), ExpandTerms(alias.displayName), ExpandTerms(alias.description)};
}
